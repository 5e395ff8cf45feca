/*
 * Draws the leader's list of events as cards, with buttons for the member's own tickets, the door
 * scanner and a new event. Data comes from EventsListState: its `events` fill the rows and its
 * `loading` tells the list how the reading goes. Pulling anew and retrying both run the same
 * loadEventsList. Opening and creating also go through the state, while the two buttons at the top
 * navigate directly.
 */
import Add from '~icons/ic/round-add';
import Ticket from '~icons/ic/round-confirmation-number';
import Scanner from '~icons/ic/round-qr-code-scanner';
import { formatEtb, formatThousands } from '../../../common/money';
import { momentInWords } from '../../core/dates';
import { smallPictureUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { screen } from '../../core/page';
import { Button } from '../../ui/Button';
import { InParts } from '../../ui/InParts';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Picture } from '../../ui/Picture';
import type { TicketEvent } from '../events';
import css from './EventsListScreen.module.css';
import { EventsListState, eventNotice } from './EventsListScreen.state';
import { listText as text } from './EventsListScreen.texts';

/**
 * One event as a single large button. Pending orders change the look of the whole card and add a
 * chip with their number; a notice from eventNotice goes below the chips when there is one.
 */
function EventCard({ event, open }: { event: TicketEvent; open: () => unknown }) {
  const { title, starts_at, venue, cover_url, stats } = event;
  const notice = eventNotice(event);
  // The colour doubles as the key of its chip, so a further figure needs a colour not used here
  // yet. With 40 sold of 100 the first chip reads 🎟️ 40/100.
  const figures = [
    [`🎟️ ${formatThousands(stats.sold)}/${formatThousands(stats.capacity)}`, 'var(--gold)'],
    [`💰 ${formatEtb(stats.revenue)}`, 'var(--green)'],
    [text('came', { n: formatThousands(stats.checked_in) }), 'var(--sky)'],
  ] as const;
  // The chip tests `pending > 0` instead of the bare number, since a bare 0 would be drawn as the
  // text "0".
  return (
    <button type="button" class={stats.pending ? css.waiting : css.card} onClick={() => void open()}>
      {cover_url && (
        <span class={css.cover}>
          <Picture src={smallPictureUrl(cover_url, 80)} />
        </span>
      )}
      <span class={look.grow}>
        <b class={look.lines}>{title}</b>
        <span class={css.when}>
          📅 <InParts line={momentInWords(starts_at)} />
          {venue && (
            <>
              <br />📍 {venue}
            </>
          )}
        </span>
        <span class={css.chips}>
          {stats.pending > 0 && <i class={css.receipts}>{text('receipts', { n: stats.pending })}</i>}
          {figures.map(([label, colour]) => (
            <i key={colour} class={look.state} style={{ '--c': colour }}>
              {label}
            </i>
          ))}
        </span>
        {notice && <small>{text(notice)}</small>}
      </span>
    </button>
  );
}

/**
 * Stands in place of the list while there are no events: four steps in the order of the array,
 * then the button that starts the first event.
 */
const NoEvents = ({ create }: { create: () => unknown }) => (
  <section class={css.empty}>
    <span>🎟️</span>
    <h2>{text('empty')}</h2>
    <ol>
      {(['step1', 'step2', 'step3', 'step4'] as const).map((step) => (
        <li key={step}>{text(step)}</li>
      ))}
    </ol>
    <Button kind="primary" icon={<Add />} onClick={() => void create()}>
      {text('create')}
    </Button>
  </section>
);

/** A leader's events, and the ways to a new one and to the door. */
export default screen(EventsListState, ({ state }) => {
  const { events, loading } = state;
  // The floating button appears once there is at least one event; before that NoEvents offers the
  // same action, so the two are not shown together. `added` names the same path that
  // loadEventsList reads.
  return (
    <PageFrame
      fills
      title={text('title')}
      actions={
        <>
          <button
            type="button"
            class={look.tool}
            aria-label={text('mine')}
            onClick={() => void navigator.push('events/MyTicketsScreen')}
          >
            <Ticket />
          </button>
          <button
            type="button"
            class={look.tool}
            aria-label={text('scan')}
            onClick={() => void navigator.push('events/DoorCheckinScreen', {})}
          >
            <Scanner />
          </button>
        </>
      }
      fab={
        events.length > 0 && (
          <button type="button" onClick={() => void state.createEventFromList()}>
            <Add />
            <span>{text('create')}</span>
          </button>
        )
      }
      refresh={state.loadEventsList}
    >
      <LongList
        of={loading}
        retry={state.loadEventsList}
        items={events}
        row={(event) => <EventCard key={event.id} event={event} open={() => state.openEventFromList(event.id)} />}
        added={{ path: '/v1/tickets/events.php', about: { action: 'save', id: '' } }}
        empty={<NoEvents create={state.createEventFromList} />}
        isWhole
        chosenBy=""
      />
    </PageFrame>
  );
});
