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

/** The screens on which the work is done that a reminder rings for: opening one stops the ringing. */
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
  keepAlive.stop().catch(() => {}); // the phone may have ended the app during a call, and its notification still be there
  // Not only at login and logout: a session can also end by itself.
  reaction(() => apiClient.isLoggedIn && apiClient.currentUser?.id, onAuthUserChanged, { fireImmediately: true });
}

function onAuthUserChanged(member: number | false | undefined): void {
  if (member === undefined) return; // signed in, but the member's profile is still on its way
  if (!member) {
    stopInAppPoller();
    // Another window may have signed in somebody else already, whose notifications go on.
    if (preferences.text('auth_token')) return;
    void sharedPreferences.remove('signed_in_user'); // a phone without room would keep it if it were changed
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
