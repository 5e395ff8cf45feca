export const screens = {
  EventsListScreen: () => import('./manage/EventsListScreen'),
  EventEditorScreen: () => import('./manage/EventEditorScreen'),
  EventScreen: () => import('./event/EventScreen'),
};
