/*
 * Ties the notifications page, imported on demand, to its list request.
 */
import { asking } from '../core/screens';

export const screens = {
  NotificationsPage: asking(() => import('./NotificationsPage'), '/v1/notifications/list.php?limit=50&unread_only=0'),
};
