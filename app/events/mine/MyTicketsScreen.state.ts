/*
 * Keeps what a member sees under tickets: events to buy for, own tickets and orders, and the
 * people invited. start() first shows the tickets kept from earlier, then loadMyTickets reads the
 * three views side by side. The answers are copied onto the state by field name, so their keys
 * must match the fields here. Buying a ticket runs the same load again.
 */
import type { TicketHolder } from '../../../common/events/order';
import { phoneDigits } from '../../../common/phones';
import { contactMember } from '../../core/contacting';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { share } from '../../core/share';
import { showFloatingSnack } from '../../core/snack';
import { soughtFirst } from '../../core/soughtFirst';
import { copyText } from '../../platform/sharing';
import { isExpected } from '../display';
import {
  type AttendanceCounts,
  type EventTicket,
  fetchEventsForMe,
  fetchInvitedPeople,
  fetchMyTickets,
  keptTickets,
  type MyEventView,
  type PublicEventView,
  type TicketOrder,
} from '../events';
import { ticketsText } from './MyTicketsScreen.texts';

export type TicketsTab = 'events' | 'tickets' | 'invited';

interface Props {
  tab?: TicketsTab;
  /** Whom a notification is about: it stands first. */
  eventId?: number | undefined;
}

export class MyTicketsState {
  static readonly replaced = ['events', 'doors', 'tickets', 'orders', 'groups', 'totals'] as const;

  tab: TicketsTab;
  events: PublicEventView[] = [];
  /** Events at whose doors the member scans tickets. */
  doors: { id: number; title: string }[] = [];
  /** Whom the buying form offers as the first holder. */
  private me: TicketHolder = { name: '', phone: '' };
  tickets: EventTicket[] = [];
  /** Purchases that wait for the leader, were refused, or are paid back. */
  orders: TicketOrder[] = [];
  groups: MyEventView[] = [];
  totals: AttendanceCounts = {};
  /**
   * One for each tab, so that every list has a loading state of its own.
   */
  readonly loading: Record<TicketsTab, Loading>;

  constructor(readonly page: Page<Props>) {
    this.tab = page.props.tab ?? 'events';
    this.loading = { events: new Loading(page), tickets: new Loading(page), invited: new Loading(page) };
  }

  start() {
    const kept = keptTickets();
    // Kept tickets can be shown before the network answers; marking the loading as done lets them
    // count as loaded while the new reading runs.
    if (kept) {
      Object.assign(this, kept);
      this.loading.tickets.done = true;
    }
    onSeenAgain(this.page, this.loadMyTickets);
    return this.loadMyTickets();
  }

  async loadMyTickets() {
    const { events, tickets, invited } = this.loading;
    const path = '/v1/tickets/mine.php';
    // Two views go through readAgain with a path of their own; the tickets use run, since start()
    // has already put their kept copy in place.
    await Promise.all([
      readAgain(events, `${path}?view=events`, (answer) => Object.assign(this, answer), fetchEventsForMe),
      tickets.run(fetchMyTickets, (answer) => void Object.assign(this, answer)),
      readAgain(invited, `${path}?view=invited`, (answer) => Object.assign(this, answer), fetchInvitedPeople),
    ]);
  }

  get shownEvents(): PublicEventView[] {
    const { eventId } = this.page.props;
    // Without an eventId in the props no event matches.
    return soughtFirst(this.events, ({ event }) => event.id === eventId);
  }

  total(...names: string[]): number {
    // A name without a figure counts as 0: with totals { not_arrived: 2 }, asking for
    // 'not_arrived' and one unknown name gives 2.
    return names.reduce((sum, name) => sum + (this.totals[name] ?? 0), 0);
  }

  /** Who hasn't come to an event that has begun. */
  get missed(): number {
    // Groups whose guests may still be expected drop out first. Of the others, people count who
    // have paid and are marked not_arrived; someone unpaid or without attendance does not.
    return this.groups
      .filter(({ event }) => !isExpected('not_arrived', event))
      .flatMap(({ people }) => people)
      .filter(({ paid, attendance }) => paid && attendance?.status === 'not_arrived').length;
  }

  async openBuyTicket(view: PublicEventView) {
    if (!(await navigator.push('events/BuyTicketScreen', { view, me: this.me }))) return;
    // Loaded before the tab changes, so the new purchase is already there when the tickets come
    // into view.
    await this.loadMyTickets();
    this.tab = 'tickets';
  }

  async copyMyEventLink({ my_link }: PublicEventView) {
    // When copying fails the link itself is shown instead of the confirmation.
    showFloatingSnack((await copyText(my_link)) ? ticketsText('copied') : my_link);
  }

  /** To whom it was bought for: in WhatsApp where there is a number, else however the member likes. */
  async shareMyTicket({ holder_name, holder_phone, event, ticket_url }: EventTicket) {
    const words = ticketsText('yours', { name: holder_name, title: event.title, link: ticket_url });
    // Fewer than nine digits cannot be a full number: 0911 leads to the general sharing.
    if (phoneDigits(holder_phone).length < 9) await share(words);
    else await contactMember({ phone: holder_phone }, 'whatsapp', words);
  }
}
