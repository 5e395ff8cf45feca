import { makeAutoObservable, observableRef } from 'mobx';
import { ask } from '../../core/ask';
import { showChoices } from '../../core/choices';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { oneTap } from '../../core/oneTap';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { onTyped } from '../../core/typing';
import {
  type AttendanceCounts,
  announceEvent,
  deleteEvent,
  type EventReport,
  fetchAttendees,
  fetchEvent,
  fetchEventReport,
  fetchTicketOrders,
  type Part,
  setEventStatus,
  type TicketEvent,
} from '../events';
import { eventText as text } from './EventScreen.texts';

export const eventTabs = ['overview', 'orders', 'attendees', 'finance'] as const;
export type EventTab = (typeof eventTabs)[number];

/** In which the holders of tickets can be, in the overview's order. */
export const attendanceStates = ['completed', 'late', 'inside', 'on_break', 'away', 'left', 'not_arrived'] as const;

type MenuAction = 'edit' | 'close' | 'open' | 'delete';

/** So many come at once. */
const partSize = 100;

/** What the server has answered under one filter, a part at a time: under another one, nothing of it is shown. */
class Filtered<Answer extends { items: { id: number }[]; total: number }> {
  items: Answer['items'] = [];
  /** The latest one: its figures are of everything that was found. */
  answer: Answer | undefined = undefined;
  /** How many have come, also those that were here already. */
  private sent = 0;
  private ask: ((part: Part) => Promise<Answer>) | undefined = undefined;
  readonly loading: Loading;

  constructor(
    page: Page<any>,
    readonly filter: string,
  ) {
    this.loading = new Loading(page);
    makeAutoObservable<this, 'ask'>(
      this,
      { items: observableRef, answer: observableRef, ask: false },
      { autoBind: true },
    );
  }

  get isWhole(): boolean {
    return this.sent >= (this.answer?.total ?? 0);
  }

  /** All that is shown, anew. */
  load(ask: (part: Part) => Promise<Answer>): Promise<boolean> {
    return this.loading.run(
      () => ask({ limit: Math.max(this.sent, partSize) }),
      (answer) => {
        this.ask = ask;
        this.items = answer.items;
        this.sent = answer.items.length;
        this.answer = answer;
      },
    );
  }

  /** The next part of it, whatever has been typed since. */
  async loadMore(): Promise<void> {
    await this.loading.run(
      async () => this.ask?.({ offset: this.sent, limit: partSize }),
      (answer) => {
        if (!answer) return;
        const known = new Set(this.items.map(({ id }) => id));
        this.items = [...this.items, ...answer.items.filter(({ id }) => !known.has(id))];
        this.sent += answer.items.length;
        this.answer = answer;
      },
    );
  }
}

/** What the four parts of an event's page show, and what is done with the event as a whole. */
export class EventScreenState {
  static readonly replaced = ['event', 'report'] as const;
  tab: EventTab;
  event: TicketEvent | undefined = undefined;
  readonly eventLoading: Loading;

  /** By status; or `all`. */
  orders: Filtered<Awaited<ReturnType<typeof fetchTicketOrders>>>;

  /** Those that are to be rejected together; nothing while each is decided alone. */
  chosen: number[] | undefined = undefined;

  /** By where they are; empty for everybody. */
  attendees: Filtered<Awaited<ReturnType<typeof fetchAttendees>>>;
  counts: AttendanceCounts = {};
  search = '';

  report: EventReport | undefined = undefined;
  readonly reportLoading: Loading;

  /** What the server is being asked to do, by the names that `act` is given. */
  readonly busy = new Set<string | number>();

  constructor(readonly page: Page<{ id: number; tab?: EventTab }>) {
    this.tab = page.props.tab ?? 'overview';
    this.eventLoading = new Loading(page);
    this.orders = new Filtered(page, 'pending');
    this.attendees = new Filtered(page, '');
    this.reportLoading = new Loading(page);
  }

  get id(): number {
    return this.page.props.id;
  }

  start() {
    onTyped(this.page, () => this.search, this.reloadAttendees, 500);
    onSeenAgain(this.page, this.loadEventPage);
    return this.loadEventPage();
  }

  async loadEventPage() {
    const { id } = this;
    await Promise.all([
      this.eventLoading.run(
        () => fetchEvent(id),
        (event) => (this.event = event),
      ),
      this.reloadOrders(),
      this.reloadAttendees(),
      this.loadReport(),
    ]);
  }

  loadReport() {
    return this.reportLoading.run(() => fetchEventReport(this.id), this.keepReport);
  }

  keepReport(report: EventReport) {
    this.report = report;
  }

  reloadOrders() {
    const { orders } = this;
    return orders.load((part) => fetchTicketOrders(this.id, orders.filter, part));
  }

  reloadAttendees() {
    const { attendees } = this;
    const sought = this.search.trim();
    return attendees.load(async (part) => {
      const answer = await fetchAttendees(this.id, attendees.filter, sought, part);
      this.counts = answer.counts; // of everybody, whatever is sought
      return answer;
    });
  }

  /** What others have done meanwhile is there, too: buyers send receipts, and the door lets people in. */
  showTab(tab: EventTab) {
    this.tab = tab;
    return this.loadEventPage();
  }

  chooseOrders(ids: number[] | undefined) {
    this.chosen = ids;
  }

  chooseOrder(id: number) {
    const others = this.chosen?.filter((each) => each !== id) ?? [];
    this.chosen = others.length === this.chosen?.length ? [...others, id] : others;
  }

  showOrders(status: string) {
    this.chosen = undefined;
    if (status !== this.orders.filter) this.orders = new Filtered(this.page, status);
    return this.reloadOrders();
  }

  /** Whom to pay back. */
  showOwed() {
    this.tab = 'orders';
    return this.showOrders('owed');
  }

  showAttendance(state: string) {
    if (state !== this.attendees.filter) this.attendees = new Filtered(this.page, state);
    this.tab = 'attendees';
    return this.reloadAttendees();
  }

  /** The answer is for who is still on the page. */
  async act<Answer>(
    what: string | number,
    work: () => Promise<Answer>,
    about = this.event?.title,
  ): Promise<Answer | undefined> {
    const answer = await oneTap(this.busy, what, about, work);
    return this.page.shown ? answer : undefined;
  }

  async openEventMenu() {
    if (!this.event) return;
    const { title, status } = this.event;
    const sale = status === 'published' ? 'close' : 'open';
    const chosen = await showChoices<MenuAction>(title, [
      { key: 'edit', label: text('menu_edit') },
      { key: sale, label: text(`menu_${sale}`) },
      { key: 'delete', label: text('menu_delete'), colour: 'var(--red-light)' },
    ]);
    if (chosen && this.page.shown) await this.eventStatusMenu(chosen);
  }

  async eventStatusMenu(action: MenuAction) {
    const { event } = this;
    if (!event) return;
    if (action === 'edit') await navigator.push('events/EventEditorScreen', { event });
    else if (action === 'delete') await this.deleteWholeEvent();
    else if (event.status !== 'cancelled' || (await this.isOnAgain()))
      await this.setStatus(action === 'close' ? 'closed' : 'published');
  }

  /** Who has a ticket was told that the event is called off, and hears the contrary at once. */
  private isOnAgain() {
    return ask({
      title: text('on_again_title'),
      text: text('on_again_text'),
      no: text('no'),
      yes: text('on_again_yes'),
      kind: 'primary',
    });
  }

  private async setStatus(status: 'published' | 'closed' | 'cancelled') {
    if (await this.act('status', () => setEventStatus(this.id, status))) await this.loadEventPage();
  }

  private async deleteWholeEvent() {
    const { stats, status } = this.event ?? {};
    // It stays for who has a ticket or gets money back: what is to become of that?
    if (status !== 'cancelled' && (stats?.sold || stats?.pending || stats?.owed)) return this.endSale(status);
    const isSure = await ask({
      title: text('delete_title'),
      text: text('delete_text'),
      no: text('no'),
      yes: text('delete'),
    });
    const answer = isSure && (await this.act('delete', () => deleteEvent(this.id)));
    if (!answer) return;
    if (answer.deleted) return this.page.close();
    showFloatingSnack(answer.message);
    await this.loadEventPage();
  }

  private async endSale(status?: string) {
    const chosen = await showChoices(text('has_tickets'), [
      ...(status === 'published' ? [{ key: 'closed', label: text('only_close') } as const] : []),
      { key: 'cancelled', label: text('call_off'), colour: 'var(--red-light)' },
    ]);
    if (!chosen || !this.page.shown) return;
    const isSure =
      chosen === 'closed' ||
      (await ask({
        title: text('call_off_title'),
        text: text('call_off_text'),
        no: text('no'),
        yes: text('call_off_yes'),
      }));
    if (isSure) await this.setStatus(chosen);
  }

  async announceEventFromPage() {
    const message = await this.act('announce', () => announceEvent(this.id));
    if (message === undefined) return;
    showFloatingSnack(message);
    await this.loadEventPage();
  }

  async openDoorCheckinFromEvent() {
    await navigator.push('events/DoorCheckinScreen', { eventId: this.id, eventTitle: this.event?.title ?? '' });
  }
}
