import { asking } from '../core/screens';

export const screens = {
  BuyTicketScreen: () => import('./buy/BuyTicketScreen'),
  DoorCheckinScreen: () => import('./door/DoorCheckinScreen'),
  EventEditorScreen: () => import('./manage/EventEditorScreen'),
  EventScreen: () => import('./event/EventScreen'),
  EventsListScreen: asking(() => import('./manage/EventsListScreen'), '/v1/tickets/events.php'),
  MyTicketsScreen: asking(() => import('./mine/MyTicketsScreen'), '/v1/tickets/mine.php?view=tickets'),
  TicketPage: () => import('./mine/TicketPage'),
};
