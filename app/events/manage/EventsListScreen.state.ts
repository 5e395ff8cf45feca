/*
 * Loads the events for the list, opens the editor or an event, and decides which notice a card
 * carries. start() registers a reload for when the page is seen again and then does the first
 * load; both run loadEventsList, which puts the answer into `events`. That method is handed on as
 * a bare function, so `this` must be bound to the state.
 */
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { isOver } from '../display';
import { eventClock, fetchEvents, type TicketEvent } from '../events';

export class EventsListState {
  static readonly replaced = ['events'] as const;
  events: TicketEvent[] = [];
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    onSeenAgain(this.page, this.loadEventsList);
    return this.loadEventsList();
  }

  async loadEventsList() {
    await readAgain(this.loading, '/v1/tickets/events.php', (events) => (this.events = events), fetchEvents);
  }

  async createEventFromList() {
    const created = await navigator.push('events/EventEditorScreen');
    if (created && this.page.shown) await this.openEventFromList(created.id);
  }

  async openEventFromList(id: number) {
    await navigator.push('events/EventScreen', { id });
  }
}

/** What the card says about an event of which nobody can buy a ticket. */
export function eventNotice(event: TicketEvent): 'closed' | 'cancelled' | 'past' | 'draft' | 'soldOut' | undefined {
  const { status, starts_at, stats } = event;
  // These two win over the date: a cancelled event from last year still says 'cancelled'.
  if (status === 'closed' || status === 'cancelled') return status;
  // Some last for days.
  if (starts_at.getTime() < eventClock().getTime() - 12 * 3_600_000 && isOver(event)) return 'past';
  if (status !== 'published') return 'draft';
  // Without `sold > 0`, an event with 0 sold of 0 would count as sold out.
  return stats.sold > 0 && stats.sold >= stats.capacity ? 'soldOut' : undefined;
}
