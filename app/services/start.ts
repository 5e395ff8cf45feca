import { reaction } from 'mobx';
import { apiClient } from '../core/api';
import { readAppInfo } from '../platform/appInfo';
import { lockPortrait } from '../platform/display';
import { preferences } from '../platform/preferences';
import { keepVoiceEncoder, startWorker } from '../platform/worker';
import { appUpdateChecker } from './appUpdate';
import { tellOfLongPastes } from './longPastes';
import { startNotifications } from './notifications';
import { usageTracker } from './usageTracker';

/**
 * Begins what lives as long as the app. It is loaded once the first screen is there, so that nothing here can hold that
 * screen up; a failure ends only the service that failed.
 */
export function startServices(): void {
  lockPortrait();
  tellOfLongPastes();
  readAppInfo().then(
    ({ version, build }) => usageTracker.startUsageTracker(`${version}+${build}`),
    () => usageTracker.startUsageTracker(),
  );
  const worker = startWorker().catch((error) => console.error('Worker:', error));
  void worker.then(startNotifications);
  appUpdateChecker.start();
  // What another window writes goes out by this one when that is closed before.
  preferences.onOtherWindow((key) => {
    if (key === `unsent_messages_${apiClient.currentUser?.id}`) import('../messenger/outbox').catch(() => {});
  });
  // Ticks, sessions, contacts, messages and finished lessons that could not be sent yet go with the first chance, whatever page is open.
  reaction(
    () => apiClient.reachable && apiClient.currentUser?.id,
    (member) => {
      if (member) void worker.then(keepVoiceEncoder); // strangers speak to nobody
      if (preferences.text(`ticks_${member}`))
        import('../core/ticks').then(({ sendLeftTicks }) => sendLeftTicks()).catch(() => {});
      if (preferences.text(`focus_sessions_${member}`)) import('../daily_work/focus/focusLog').catch(() => {});
      if (preferences.text(`contacts_${member}`)) import('../prospects/contacting').catch(() => {});
      if (preferences.text(`social_sessions_${member}`)) import('../outreach/social/usage').catch(() => {});
      if (preferences.text(`social_session_${member}`))
        import('../outreach/social/usage').then(({ socialUsage }) => socialUsage.endLeftSession()).catch(() => {});
      if (preferences.text(`unsent_messages_${member}`)) import('../messenger/outbox').catch(() => {});
      if (preferences.text(`finished_lessons_${member}`))
        import('../academy/journey').then(({ journeyStore }) => journeyStore.fetchJourney()).catch(() => {});
      if (member && preferences.text('group_invitation'))
        import('../messenger/groups/invitation').then(({ openInvitation }) => openInvitation()).catch(() => {});
    },
    { fireImmediately: true },
  );
}
