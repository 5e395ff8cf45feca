/*
 * Draws a member's events, tickets and invited people as three tabs over one `MyTicketsState`. The
 * state's `tab` picks a component from `tabs`, which hands a `LongList` its own entry of
 * `state.loading`, its rows, and the `loadMyTickets` that the three tabs share. Cards and rows
 * keep nothing themselves: they work out labels and colours from the data passed in, and a tap
 * goes to the state, the navigator or a helper. Purchases without tickets and real tickets stand
 * in one list, purchases first, and are told apart by whether the item has a `code`.
 */
import type { ComponentChildren } from 'preact';
import Ticket from '~icons/ic/round-confirmation-number';
import ContentCopy from '~icons/ic/round-content-copy';
import Event from '~icons/ic/round-event';
import Groups from '~icons/ic/round-groups';
import LinkIcon from '~icons/ic/round-link';
import Scanner from '~icons/ic/round-qr-code-scanner';
import Share from '~icons/ic/round-share';
import Cart from '~icons/ic/round-shopping-cart';
import { inFours } from '../../../common/events/ticketWords';
import { signOf } from '../../../common/events/words';
import { leads } from '../../../common/leaders';
import { formatEtb, formatThousands } from '../../../common/money';
import * as shared from '../../../common/sharedWords';
import { apiClient } from '../../core/api';
import { contactMember } from '../../core/contacting';
import { Draft } from '../../core/Draft';
import { momentInWords } from '../../core/dates';
import { inAppLanguage, textOf } from '../../core/language';
import { smallPictureUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { openFileOrUrl } from '../../core/openFileOrUrl';
import { screen } from '../../core/page';
import { openLink } from '../../platform/links';
import { Button } from '../../ui/Button';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Picture } from '../../ui/Picture';
import { RefreshButton } from '../../ui/RefreshButton';
import { Tabs } from '../../ui/Tabs';
import { attendanceColour, attendanceLabel, isExpected, keptText, priceText, scanText, sessionTimes } from '../display';
import {
  type EventTicket,
  type InvitedPerson,
  isTicketTypeOnSale,
  orderDraft,
  type PublicEventView,
  type TicketEvent,
  type TicketOrder,
} from '../events';
import { QrCode } from '../QrCode';
import { shareEventPoster } from '../sharing';
import css from './MyTicketsScreen.module.css';
import { MyTicketsState, type TicketsTab } from './MyTicketsScreen.state';
import { ticketsText as text } from './MyTicketsScreen.texts';

/**
 * The one state instance goes down through tabs, cards and totals. A component that needs more
 * adds it with an intersection, as `Props & { ticket: EventTicket }` does.
 */
interface Props {
  state: MyTicketsState;
}

/**
 * Shared by the event cards and the group headings of the invited tab, so that an event carries
 * the same sign in both.
 */
const signed = ({ kind, title }: TicketEvent) => `${signOf(kind)} ${title}`;

/** "Free – 500 ETB"; nothing when no kind of ticket is on sale. */
function pricesText({ types }: TicketEvent): string {
  // Inactive kinds are left out, so their prices do not widen the range.
  const prices = types.filter((type) => type.is_active).map(({ price }) => price);
  // Without this return, the minimum and maximum of an empty list would be Infinity and -Infinity.
  // The empty string also makes the card leave out its price line.
  if (!prices.length) return '';
  const [least, most] = [Math.min(...prices), Math.max(...prices)];
  // Prices of 100, 250 and 500 give the range from 100 to 500, while 250 and 250 give a single
  // price. As long as no price is negative, zero can stand only at the lower end, so only that end
  // goes through `priceText`.
  return least === most ? priceText(least) : `${priceText(least)} – ${formatEtb(most)}`;
}

/**
 * What concerns the member, such as the own link and the counts bought through it, lies on the
 * view beside the event. The card therefore takes the whole view and passes it on to the state for
 * buying and for copying the link.
 */
function EventCard({ state, view }: Props & { view: PublicEventView }) {
  const { event, host_name, my_link, my_sold, my_pending, open } = view;
  const prices = pricesText(event);
  // An event counts as sold out only while it is open; once closed it reads as closed or called
  // off, whatever is left. An open event without any kinds also counts as sold out, since `some`
  // is false for an empty list.
  const isSoldOut = open && !event.types.some(isTicketTypeOnSale);
  // Who was paying as it ended still sends the payment.
  const isBegun = new Draft(orderDraft(event.code)).read() !== undefined;
  // The main button is disabled only when the event is not open and no draft of an order is stored
  // for its code. Selling out takes away its primary look and the cart, but it can still be
  // pressed. Its label is settled in order: sold out, open, cancelled, closed. An event that is
  // open with nothing on sale thus says sold out, not buy.
  return (
    <article class={css.event}>
      {event.cover_url && (
        <button
          type="button"
          class={css.cover}
          aria-label={event.title}
          onClick={() => void openFileOrUrl(event.cover_url, event.title)}
        >
          <Picture src={smallPictureUrl(event.cover_url, 320)} />
        </button>
      )}
      <div class={css.about}>
        <h2>{signed(event)}</h2>
        <p>
          📅 {momentInWords(event.starts_at)}
          {event.venue && (
            <>
              <br />📍 {event.venue}
            </>
          )}
          {host_name && (
            <>
              <br />👤 {host_name}
            </>
          )}
        </p>
        {event.sessions.length > 1 && (
          <div class={css.chips}>
            {event.sessions.map((session) => (
              <span key={session.id} class={look.state}>
                {session.title} {sessionTimes(session, event)}
              </span>
            ))}
          </div>
        )}
        {event.description && (
          <p class={look.lines} style={{ '--lines': 4 }}>
            {event.description}
          </p>
        )}
        {prices && <b class={css.price}>💰 {prices}</b>}
        <div class={css.buttons}>
          <Button
            {...(!isSoldOut && { kind: 'primary' })}
            icon={open && !isSoldOut && <Cart />}
            disabled={!open && !isBegun}
            onClick={() => void state.openBuyTicket(view)}
          >
            {text(isSoldOut ? 'soldOut' : open ? 'buy' : event.status === 'cancelled' ? 'off' : 'closed')}
          </Button>
          <Button icon={<Share />} onClick={() => void shareEventPoster(event, my_link)}>
            {text('share')}
          </Button>
        </div>
        <button type="button" class={css.link} onClick={() => void state.copyMyEventLink(view)}>
          <LinkIcon />
          <span class={look.grow}>
            {text('link')}
            <b>
              {text('bought', { n: formatThousands(my_sold) })}
              {my_pending > 0 && ` · ${text('waiting', { n: formatThousands(my_pending) })}`}
            </b>
          </span>
          <ContentCopy />
        </button>
      </div>
    </article>
  );
}

/** A purchase that has no tickets yet, or never will, or whose money comes back. */
function OrderCard({ order }: { order: TicketOrder }) {
  // The order's status splits the card in two: a pending one is amber and links to `ticket_url`,
  // any other is red and tells how it was decided. Both `waiting` and `decided` are worked out for
  // either case, but only the fitting one is shown.
  const { qty, type_name, event_title, amount, status, reject_reason, held_until, ticket_url, owed, host_name } = order;
  const waits = status === 'pending';
  // Being off wins over being late when both are set. Only the plain `toCome` case shows how long
  // the tickets are kept, so `held_until` is not shown for a late order or an event that is off.
  const waiting = order.is_off ? 'offAsPaid' : order.is_late ? 'late' : 'toCome';
  // Money still owed comes before `pays_back`: an order with 500 owed reads `paysBack`, and the
  // same order with 0 owed reads `paidBack` if `pays_back` is set. With neither, it was refused.
  const decided = owed ? 'paysBack' : order.pays_back ? 'paidBack' : 'refused';
  // For a decided order the text is a list joined by dashes. With nothing owed the middle part is
  // `false`, and a missing reason is falsy too; `filter(Boolean)` drops both, so that no dash is
  // left hanging.
  return (
    <div class={css.order} style={{ '--c': waits ? 'var(--amber)' : 'var(--red)' }}>
      <i>{waits ? '⏳' : decided === 'refused' ? '❌' : '↩️'}</i>
      <span>
        <b>
          {qty} × {type_name} · {formatEtb(amount)}
        </b>
        <small>{event_title}</small>
        {waits
          ? text(waiting, { host: host_name })
          : [text(decided), owed > 0 && `${formatEtb(owed)} · 👤 ${host_name}`, reject_reason]
              .filter(Boolean)
              .join(' — ')}
        {waits && waiting === 'toCome' && <small>{keptText(held_until)}</small>}
        {waits && (
          <Button kind="link" onClick={() => void openLink(inAppLanguage(ticket_url))}>
            {textOf(shared.correctPayment)}
          </Button>
        )}
      </span>
    </div>
  );
}

/**
 * The card is one large button that opens the ticket, and sending is a second button beside it,
 * because HTML allows no button inside another.
 */
function TicketCard({ state, ticket }: Props & { ticket: EventTicket }) {
  // `is_mine` and `status` decide what is offered: the own ticket gets the hint to tap, somebody
  // else's gets the send button unless it is void. A void ticket of another holder can still be
  // opened.
  const { code, qr, holder_name, type_name, is_mine, event, attendance, status } = ticket;
  // The whole ticket goes along to `TicketPage`, which draws from it without loading anything.
  return (
    <article class={css.ticket}>
      <button type="button" onClick={() => void navigator.push('events/TicketPage', { ticket })}>
        <span class={css.head}>
          <small class={look.oneLine}>
            🎟️ {type_name} · {event.title}
          </small>
          <b>{holder_name}</b>
          <small>📅 {momentInWords(event.starts_at)}</small>
        </span>
        <span class={css.body}>
          <QrCode text={qr} class={css.qr} />
          <span class={look.grow}>
            <b class={css.code}>{inFours(code)}</b>
            {!isExpected(attendance.status, event) && (
              <b class={css.state} style={{ '--c': attendanceColour(attendance.status) }}>
                {attendanceLabel(attendance.status)}
              </b>
            )}
            {attendance.note && <small>{scanText(attendance.note)}</small>}
            {is_mine && <small>{text('tap')}</small>}
          </span>
        </span>
      </button>
      {!is_mine && status !== 'void' && (
        <button type="button" class={css.send} onClick={() => void state.shareMyTicket(ticket)}>
          {text('sendTo', { name: holder_name })}
        </button>
      )}
    </article>
  );
}

/**
 * Calls the person when tapped. The row is disabled without a phone number, so the handler does
 * not run with an empty one.
 */
function PersonRow({ event, person }: { event: TicketEvent; person: InvitedPerson }) {
  const { holder_name, holder_phone, type_name, paid, attendance } = person;
  // Payment comes before attendance: who has not paid is `pending` even if attendance is present,
  // and who has paid but has no attendance yet counts as `not_arrived`. The value `pending` does
  // not reach `attendanceColour` or `attendanceLabel`, because both uses below ask for `paid`
  // first.
  const shown = paid ? (attendance?.status ?? 'not_arrived') : 'pending';
  return (
    <button
      type="button"
      class={css.person}
      style={{ '--c': paid ? attendanceColour(shown) : 'var(--amber)' }}
      disabled={!holder_phone}
      onClick={() => void contactMember({ phone: holder_phone }, 'call')}
    >
      <span class={look.grow}>
        <b>{holder_name}</b>
        <small>
          {type_name} · <span>📱 {holder_phone}</span>
        </small>
        {attendance?.note && <small>{scanText(attendance.note)}</small>}
      </span>
      <em>{paid ? attendanceLabel(shown, event) : text('unpaid')}</em>
    </button>
  );
}

const Totals = observer(({ state }: Props) => {
  // Each entry holds a text key, a count and a colour. Some chips add up two states: with 3
  // `inside` and 1 `on_break`, the inside chip says 4. `as const` keeps the keys as literal types,
  // so that `text(key, …)` accepts them.
  const chips = [
    ['waiting', state.total('pending'), 'var(--amber)'],
    ['inside', state.total('inside', 'on_break'), attendanceColour('inside')],
    ['finished', state.total('completed', 'late'), attendanceColour('completed')],
    ['away', state.total('away'), attendanceColour('away')],
    ['left', state.total('left'), attendanceColour('left')],
    ['notArrived', state.missed, attendanceColour('not_arrived')],
  ] as const;
  // The number bought is shown even when it is zero, as happens when all are still waiting; the
  // other chips appear only above zero.
  return (
    <div class={`${css.chips} ${css.totals}`}>
      <span class={look.state} style={{ '--c': 'var(--gold)' }}>
        {text('bought', { n: state.total('tickets') })}
      </span>
      {chips
        .filter(([, count]) => count > 0)
        .map(([key, n, colour]) => (
          <span key={key} class={look.state} style={{ '--c': colour }}>
            {text(key, { n })}
          </span>
        ))}
    </div>
  );
});

/** What stands in a tab: a list that may be long, for who sells a lot. */
const tabs: Record<TicketsTab, (props: Props) => ComponentChildren> = {
  events: observer(({ state }: Props) => (
    <LongList
      of={state.loading.events}
      retry={state.loadMyTickets}
      items={state.shownEvents}
      row={(view) => (
        <div key={view.event.id} class={css.row}>
          <EventCard state={state} view={view} />
        </div>
      )}
      // Leaders are not told of what others sell.
      empty={
        <Empty icon={<Event />} title={text('noEvents')} {...(!leads(apiClient) && { text: text('noEvents_h') })} />
      }
      isWhole
      chosenBy=""
    />
  )),
  tickets: observer(({ state }: Props) => (
    <LongList
      of={state.loading.tickets}
      retry={state.loadMyTickets}
      items={[...state.orders, ...state.tickets]}
      row={(item) => (
        <div key={'code' in item ? item.code : item.id} class={css.row}>
          {'code' in item ? <TicketCard state={state} ticket={item} /> : <OrderCard order={item} />}
        </div>
      )}
      empty={<Empty icon={<Ticket />} title={text('noTickets')} text={text('noTickets_h')} />}
      isWhole
      chosenBy=""
    />
  )),
  invited: observer(({ state }: Props) => (
    <LongList
      of={state.loading.invited}
      retry={state.loadMyTickets}
      items={state.groups.flatMap(({ event, people }) => [
        event,
        ...people.map((person, place) => ({ event, person, key: `${event.id} ${place}` })),
      ])}
      row={(item) =>
        'id' in item ? (
          <h2 key={`event ${item.id}`} class={css.group}>
            {signed(item)} · <span>{momentInWords(item.starts_at)}</span>
          </h2>
        ) : (
          <PersonRow key={item.key} event={item.event} person={item.person} />
        )
      }
      top={
        state.total('tickets', 'pending') ? (
          <Totals state={state} />
        ) : (
          <Empty icon={<Groups />} title={text('nobody')} text={text('nobody_h')} />
        )
      }
      empty={null}
      isWhole
      chosenBy=""
    />
  )),
};

/** A member's side of events: what is on sale, the own tickets, and who bought through the own link. */
export default screen(MyTicketsState, ({ state }) => {
  const { tab, tickets } = state;
  // The components in `tabs` are made once, outside this function, so a new render keeps the list
  // that is mounted, and only a change of tab replaces it. The lists tell their rows apart by
  // property: in the invited tab an `id` marks an event heading, so a person's row must not get an
  // `id` of its own at the top level.
  const Shown = tabs[tab];
  // Twelve tickets put "(12)" after the name, and zero leaves the name bare. The tickets tab
  // counts tickets and not the purchases listed above them, while the invited tab counts those
  // bought and those pending together.
  const counted = (name: TicketsTab, count: number) =>
    count ? `${text(name)} (${formatThousands(count)})` : text(name);
  // The refresh button follows the loading of the tab in view, so it changes its `of` with the tab
  // while its `load` stays the same. A door's `id` is passed on as `eventId`, the name by which
  // the entry for `DoorCheckinScreen` builds its request.
  return (
    <PageFrame
      fills
      title={text('title')}
      actions={<RefreshButton of={state.loading[tab]} load={state.loadMyTickets} />}
      refresh={state.loadMyTickets}
    >
      <div class={look.above}>
        <Tabs
          tabs={[
            ['events', text('events'), <Event key="events" />],
            ['tickets', counted('tickets', tickets.length), <Ticket key="tickets" />],
            ['invited', counted('invited', state.total('tickets', 'pending')), <Groups key="invited" />],
          ]}
          value={tab}
          onValue={(value) => (state.tab = value)}
        />
        {state.doors.map(({ id, title }) => (
          <Button
            key={id}
            kind="outline"
            icon={<Scanner />}
            onClick={() => void navigator.push('events/DoorCheckinScreen', { eventId: id, eventTitle: title })}
          >
            {textOf(shared.scanAtDoor)} · {title}
          </Button>
        ))}
      </div>
      <Shown state={state} />
    </PageFrame>
  );
});
