export const screens = {
  BuyTicketScreen: () => import('./buy/BuyTicketScreen'),
  DoorCheckinScreen: () => import('./door/DoorCheckinScreen'),
  EventEditorScreen: () => import('./manage/EventEditorScreen'),
  EventScreen: () => import('./event/EventScreen'),
  EventsListScreen: () => import('./manage/EventsListScreen'),
  MyTicketsScreen: () => import('./mine/MyTicketsScreen'),
  TicketPage: () => import('./mine/TicketPage'),
};
