import { reaction } from 'mobx';
import { apiClient } from '../core/api';
import { unanswered } from '../core/saves';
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
    if (key.startsWith('unsent_message')) import('../messenger/outbox').catch(() => {});
  });
  const sendLeft = () => import('../core/leftSaves').then((left) => left.sendLeft()).catch(() => {});
  // What was saved and could not be sent yet goes with the first chance, whatever page is open.
  reaction(
    () => apiClient.reachable && unanswered.left.length > 0,
    (isLeft) => void (isLeft && sendLeft()),
    { fireImmediately: true },
  );
  reaction(
    () => apiClient.reachable && apiClient.currentUser?.id,
    (member) => {
      if (member) void worker.then(keepVoiceEncoder); // strangers speak to nobody
      const has = (...names: string[]) => names.some((name) => preferences.text(`${name}_${member}`));
      // Of apps from before.
      const stores = ['ticks', 'contacts', 'focus_sessions', 'social_sessions', 'finished_lessons'];
      if (preferences.text('saves') || has(...stores, 'saves', 'prospect_draft', 'begun_task')) void sendLeft();
      if (has('social_session'))
        import('../outreach/social/usage').then(({ socialUsage }) => socialUsage.endLeftSession()).catch(() => {});
      if (has('unsent_messages') || preferences.allWith(`"unsentOf":${member},`).length)
        import('../messenger/outbox').catch(() => {});
      if (member && preferences.text('group_invitation'))
        import('../messenger/groups/invitation').then(({ openInvitation }) => openInvitation()).catch(() => {});
    },
    { fireImmediately: true },
  );
}
