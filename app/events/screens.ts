/*
 * Maps screen names to dynamic imports, so that a screen's module is loaded on demand; `asking`
 * pairs some of them with the API paths they need.
 */
import { asking } from '../core/screens';

/**
 * A path function may yield a falsy value, as the door's does without an `eventId`.
 */
export const screens = {
  BuyTicketScreen: () => import('./buy/BuyTicketScreen'),
  DoorCheckinScreen: asking(
    () => import('./door/DoorCheckinScreen'),
    ({ eventId }) => eventId && `/v1/tickets/checkin.php?event_id=${eventId}`,
  ),
  EventEditorScreen: () => import('./manage/EventEditorScreen'),
  EventScreen: asking(
    () => import('./event/EventScreen'),
    ({ id }) => `/v1/tickets/events.php?id=${id}`,
    ({ id, tab }) => tab === 'orders' && `/v1/tickets/orders.php?event_id=${id}&status=pending&limit=100`,
  ),
  EventsListScreen: asking(() => import('./manage/EventsListScreen'), '/v1/tickets/events.php'),
  MyTicketsScreen: asking(
    () => import('./mine/MyTicketsScreen'),
    ({ tab = 'events' }) => `/v1/tickets/mine.php?view=${tab}`,
  ),
  TicketPage: () => import('./mine/TicketPage'),
};
