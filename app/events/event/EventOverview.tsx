/*
 * Draws the overview tab of one event, from its poster and figures to the sale link, sessions,
 * ticket types and the help at the door. EventOverview picks the parts by the event's status, by
 * isOver and by its stats, and hands state and event on to those that need them. What is shown
 * comes mostly from the event; only the busy marks and the attendance counts are read from the
 * state, and the parts that read these are observers themselves. Most taps go back to the state,
 * which opens another page, switches the tab or asks the server and then loads the page's data
 * anew.
 */
import AddPhoto from '~icons/ic/round-add-photo-alternate';
import ChevronRight from '~icons/ic/round-chevron-right';
import { formatEtb, formatThousands } from '../../../common/money';
import { momentInWords } from '../../core/dates';
import { inAppLanguage } from '../../core/language';
import { smallPictureUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { share } from '../../core/share';
import { showFloatingSnack } from '../../core/snack';
import { openLink } from '../../platform/links';
import { copyText } from '../../platform/sharing';
import { Button } from '../../ui/Button';
import { Card } from '../../ui/Card';
import { FigureTiles } from '../../ui/FigureTiles';
import { InParts } from '../../ui/InParts';
import look from '../../ui/look.module.css';
import { Picture } from '../../ui/Picture';
import {
  attendanceColour,
  attendanceLabel,
  formatClockTime,
  isOver,
  priceText,
  sessionTimes,
  timeAgoText,
} from '../display';
import type { EventSession, TicketEvent, TicketType } from '../events';
import { eventShareText } from '../sharing';
import { sellForCash } from './CashTicketSheet';
import { DoorHelpers } from './DoorHelpers';
import css from './EventOverview.module.css';
import { attendanceStates, type EventScreenState } from './EventScreen.state';
import { eventText as text } from './EventScreen.texts';

/**
 * The event is handed over beside the state because state.event is undefined until the first
 * answer: the parts can read its fields without checking. The state's own methods don't get this
 * event, they use their own id and event.
 */
interface Props {
  state: EventScreenState;
  event: TicketEvent;
}

/**
 * Without a cover_url, be it null or empty, the poster's place is taken by a button that opens the
 * event's editor through eventStatusMenu. With one, the page loads the address that
 * smallPictureUrl makes of it, while the viewer is given cover_url unchanged.
 */
const Poster = ({ state, event: { cover_url, title } }: Props) =>
  cover_url ? (
    <button
      type="button"
      class={css.poster}
      aria-label={text('poster')}
      onClick={() => void navigator.push('messenger/PhotoViewerPage', { address: cover_url, title })}
    >
      <Picture src={smallPictureUrl(cover_url, 320)} />
    </button>
  ) : (
    <button type="button" class={css.addPoster} onClick={() => void state.eventStatusMenu('edit')}>
      <AddPhoto />
      <span class={look.grow}>{text('add_poster')}</span>
      <ChevronRight />
    </button>
  );

const Figures = ({ event: { stats } }: Pick<Props, 'event'>) => {
  // The count comes first and the whole second: 40 sold with a capacity of 100 become 40 / 100.
  const part = (count: number, all: number) => `${formatThousands(count)} / ${formatThousands(all)}`;
  const sold = { label: text('sold'), value: part(stats.sold, stats.capacity), colour: 'var(--gold)' };
  const revenue = { label: text('revenue'), value: formatEtb(stats.revenue), colour: 'var(--green)' };
  // Red as soon as a single one is waiting, grey at 0, so that the tile stands out only when there
  // is something to decide.
  const pending = {
    label: text('pending'),
    value: formatThousands(stats.pending),
    colour: stats.pending ? 'var(--red)' : '#94a3b8',
  };
  // Measured against stats.tickets, not against the capacity as the sold ones are: the two
  // fractions have different wholes and can't be compared directly.
  const came = { label: text('checked_in'), value: part(stats.checked_in, stats.tickets), colour: 'var(--sky)' };
  return (
    <div class={css.figures}>
      <FigureTiles tiles={[sold, revenue]} />
      <FigureTiles tiles={[pending, came]} />
    </div>
  );
};

/**
 * The snack waits for copyText and appears only when its answer is truthy; otherwise nothing is
 * shown. The button doesn't wait for this promise.
 */
async function copyLink(link: string) {
  if (await copyText(link)) showFloatingSnack(text('copied'));
}

/**
 * Being over goes before the status: a published event that has passed gets the line that no more
 * is sold, not the hint to share. A closed one that is still to come gets neither line, but keeps
 * the link and its three buttons. Copying takes public_url as it is, whereas opening sends it
 * through inAppLanguage first.
 */
const BuyingLink = ({ event }: Pick<Props, 'event'>) => (
  <Card title={text('link')}>
    {isOver(event) ? (
      <p class={look.soft}>{text('link_over')}</p>
    ) : (
      event.status === 'published' && <p class={look.soft}>{text('link_hint')}</p>
    )}
    <p class={css.link}>{event.public_url}</p>
    <div class={`${look.answers} ${css.ways}`}>
      <Button onClick={() => void copyLink(event.public_url)}>{text('copy')}</Button>
      <Button kind="primary" onClick={() => void share(eventShareText(event))}>
        {text('share')}
      </Button>
      <Button onClick={() => void openLink(inAppLanguage(event.public_url))}>{text('open')}</Button>
    </div>
  </Card>
);

/**
 * The name 'announce' must stay the same as the one announceEventFromPage gives to act, since both
 * mean the same entry in state.busy. An empty announced_at gives the hint and the first-time
 * label; after a successful announcement the event is fetched again, which brings the new time
 * here.
 */
const Announcement = observer(({ state, event: { announced_at } }: Props) => (
  <section class={`${look.card} ${css.announcement}`}>
    <span class={css.sign}>📣</span>
    <span>
      <b>{text('announce')}</b>
      <br />
      <small class={look.soft}>
        {announced_at ? text('announced', { ago: timeAgoText(announced_at) }) : text('announce_hint')}
      </small>
    </span>
    <Button kind="outline" busy={state.busy.has('announce')} onClick={() => void state.announceEventFromPage()}>
      {text(announced_at ? 'again' : 'tell')}
    </Button>
  </section>
));

/**
 * Only these two states have a sign of their own; SessionRow falls back to the hourglass for
 * whatever else a session's state holds.
 */
const sessionSigns: Record<string, string> = { open: '🟢', closed: '🔒' };

/**
 * The planned times are followed by the actual ones. The end is shown only together with a start:
 * a session with just actual_start_at gets the ▶️ time alone, and one with just actual_end_at gets
 * neither.
 */
const SessionRow = ({ session, event }: Pick<Props, 'event'> & { session: EventSession }) => {
  // Here state is the session's own text, such as open or closed, not the EventScreenState that
  // the other parts get under this name.
  const { title, state, actual_start_at, actual_end_at } = session;
  return (
    <li>
      <span>{sessionSigns[state] ?? '⏳'}</span>
      <span class={look.grow}>
        <b>{title}</b>
        <small>
          {sessionTimes(session, event)}
          {actual_start_at && `  ▶️ ${formatClockTime(actual_start_at)}`}
          {actual_start_at && actual_end_at && ` ⏹ ${formatClockTime(actual_end_at)}`}
        </small>
      </span>
    </li>
  );
};

/**
 * Tapping one of the attendance buttons calls showAttendance, which filters the attendees by that
 * state and moves to their tab.
 */
const Sessions = observer(({ state, event }: Props) => {
  // These come with the attendees, not with the event: they are empty until reloadAttendees has
  // its first answer, and until then no buttons are drawn.
  const { counts } = state;
  // Going through attendanceStates keeps the order fixed, whatever order the counts have. Missing
  // and zero counts drop out: with inside 12 and late 0 there is one button, for inside.
  const present = attendanceStates.filter((each) => counts[each]);
  return (
    <Card title={text('sessions')}>
      <ul class={css.sessions}>
        {event.sessions.map((session) => (
          <SessionRow key={session.id} session={session} event={event} />
        ))}
      </ul>
      {present.length > 0 && (
        <div class={css.attendance}>
          {present.map((each) => (
            <button
              key={each}
              type="button"
              style={{ '--c': attendanceColour(each) }}
              onClick={() => void state.showAttendance(each)}
            >
              {attendanceLabel(each, event)} {formatThousands(counts[each] ?? 0)}
            </button>
          ))}
        </div>
      )}
    </Card>
  );
});

const TicketTypeSales = ({ type }: { type: TicketType }) => {
  const { name, is_active, price, currency, sold, pending, available, quantity } = type;
  // The share of the meter that is filled. A quantity of 0 or none gives 0 instead of a division
  // by zero, and the limits keep the bar within its frame: 30 sold of 120 give 0.25, so 25%, while
  // 130 of 120 stay at 100%. Pending ones are not counted in it.
  const part = quantity ? Math.min(1, Math.max(0, sold / quantity)) : 0;
  return (
    <article class={css.type}>
      <header>
        <b>{is_active ? name : text('hidden', { name })}</b>
        <span>{priceText(price, currency)}</span>
      </header>
      <i class={look.meter} style={{ '--v': `${part * 100}%`, '--c': 'var(--gold)' }} />
      <small>
        <InParts line={text('type_line', { sold, pending, available, quantity })} />
      </small>
    </article>
  );
};

/**
 * A cancelled event loses the link, the announcement, the cash sale and the door helpers, but
 * still shows what is owed to buyers. One that is over but not cancelled keeps the link and the
 * cash sale. Whatever status is neither published nor cancelled gets the closed note. The
 * comparisons with 0 matter: a bare number before && would be drawn as a 0 on the page.
 */
export const EventOverview = observer(({ state, event }: Props) => (
  <div class={`${look.part} ${css.part}`}>
    <Poster state={state} event={event} />
    <p class={css.when}>
      <b>{event.title}</b>
      <br />📅 <InParts line={momentInWords(event.starts_at)} />
      {event.venue && (
        <>
          <br />📍 {event.venue}
        </>
      )}
    </p>
    {event.status !== 'published' && <p class={look.note}>{text(event.status === 'cancelled' ? 'off' : 'closed')}</p>}
    {event.stats.owed > 0 && (
      <Button kind="outline" onClick={() => void state.showOwed()}>
        {text('owed', { sum: formatEtb(event.stats.owed) })}
      </Button>
    )}
    <Figures event={event} />
    {event.status !== 'cancelled' && <BuyingLink event={event} />}
    {event.status === 'published' && !isOver(event) && <Announcement state={state} event={event} />}
    {event.sessions.length > 0 && <Sessions state={state} event={event} />}
    <Card title={text('types')}>
      {event.types.map((type) => (
        <TicketTypeSales key={type.id} type={type} />
      ))}
    </Card>
    {event.status !== 'cancelled' && (
      <Button kind="outline" onClick={() => void sellForCash(state, event)}>
        {text('cash')}
      </Button>
    )}
    {event.status !== 'cancelled' && !isOver(event) && <DoorHelpers state={state} event={event} />}
  </div>
));
