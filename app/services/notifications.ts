import { reaction } from 'mobx';
import { apiClient } from '../core/api';
import { navigator } from '../core/navigator';
import { onBeforeLogout } from '../core/session';
import { keepAlive } from '../platform/keepAlive';
import { clearNotifications } from '../platform/notifications';
import { preferences, sharedPreferences } from '../platform/preferences';
import { startInAppPoller, stopInAppPoller } from './inAppPoller';
import { initPush, openTapped, registerPushDevice, removePushToken } from './pushService';
import { silenceReminder } from './reminderRinger';
import { initScheduledNotifications, showDueNotifications } from './scheduledNotifications';

/** What a reminder rings for. */
const reminderScreens: Record<string, 'todo' | 'daily'> = {
  'daily_work/TodoAgendaScreen': 'todo',
  'daily_work/IboDailyReportScreen': 'daily',
  'daily_work/TraineeDailyReportScreen': 'daily',
};

export function startNotifications(): void {
  onBeforeLogout(removePushToken);
  navigator.watch((event, name) => {
    const reminder = event === 'push' && reminderScreens[name];
    if (reminder) silenceReminder(reminder);
  });
  initPush();
  initScheduledNotifications();
  keepAlive.stop().catch(() => {}); // of an app that was ended while a room was open
  // Followed, so that a session that ends by itself counts as well.
  reaction(() => apiClient.isLoggedIn && apiClient.currentUser?.id, onAuthUserChanged, { fireImmediately: true });
}

function onAuthUserChanged(member: number | false | undefined): void {
  if (member === undefined) return; // still to be read from the server
  if (!member) {
    stopInAppPoller();
    // Unless another window has signed in the next one, whose notifications go on.
    if (preferences.text('auth_token')) return;
    void sharedPreferences.set('signed_in_user', 0);
    clearNotifications(true).catch(() => {});
    return;
  }
  void sharedPreferences.set('signed_in_user', member);
  void openTapped();
  clearNotifications().catch(() => {});
  startInAppPoller();
  void registerPushDevice();
  void showDueNotifications();
}
