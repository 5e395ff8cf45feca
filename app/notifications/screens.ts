export const screens = {
  NotificationsPage: () => import('./NotificationsPage'),
};
