/*
 * Keeps what the permissions sheet shows: the status of each permission, and whether a request or
 * a sound test is under way. Statuses are read from the platform and replaced as a whole, and the
 * two getters derive from them what the button says. The sound test sends three notifications with
 * pauses between them.
 */
import { makeAutoObservable } from 'mobx';
import { showFailure, showFloatingSnack } from '../core/snack';
import { showNotification } from '../platform/notifications';
import { pause } from '../platform/pause';
import { mayNotify, type PermissionStatuses, permissionStatusMap, requestPermissions } from '../platform/permissions';
import { preferences } from '../platform/preferences';
import { showAlarmNotification } from '../services/localNotifications';
import { registerPushDevice } from '../services/pushService';
import { permissionsText } from './PermissionsSheet.texts';
import { buildNotificationPayload } from './payload';

/** Asks for all that is missing; from then on the server reaches this phone while the app is closed, too. */
export async function requestAllPermissions(): Promise<PermissionStatuses> {
  await requestPermissions();
  preferences.set('qvl_perm_asked', Date.now());
  // Not awaited, so that the new statuses do not wait for the registration.
  void registerPushDevice();
  return permissionStatusMap();
}

/** A message, a call and an alarm, one after the other, each as it would really come. */
async function testNotificationSounds(): Promise<void> {
  const body = permissionsText('snd_body');
  const lasts = 20_000;
  await showNotification({ channel: 'qvl_chat_v3', number: 990001, title: permissionsText('snd_msg'), body, lasts });
  await pause(4000);
  await showNotification({ channel: 'qvl_call_v1', number: 990002, title: permissionsText('snd_call'), body, lasts });
  await pause(6000);
  await showAlarmNotification({
    number: 990003,
    title: permissionsText('snd_alarm'),
    body,
    minutes: 1,
    payload: buildNotificationPayload('todo', 'todo'),
  });
}

export class PermissionsSheetState {
  /**
   * Undefined until the first answer; both getters are false until then.
   */
  statuses: PermissionStatuses | undefined = undefined;
  busy = false;
  testing = false;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  /** What is known of them is allowed, and nothing is left to ask for. */
  get nothingMissing(): boolean {
    // Only a plain `false` counts as missing. With one permission `true` and another `undefined`,
    // this is true while `allGranted` is false.
    return !!this.statuses && Object.values(this.statuses).every((status) => status !== false);
  }
  get allGranted(): boolean {
    return !!this.statuses && Object.values(this.statuses).every((status) => status === true);
  }

  async loadPermissionStatuses() {
    this.statuses = await permissionStatusMap();
  }

  async allowAll() {
    this.busy = true;
    this.statuses = await requestAllPermissions();
    this.busy = false;
    if (!this.nothingMissing) showFloatingSnack(permissionsText('still'));
  }

  async testSounds() {
    const isAllowed = await mayNotify();
    // Runs beside the test, so the list is brought up to date even when the test is refused.
    void this.loadPermissionStatuses();
    // Looked at after the await, with no other await before `testing` is set: of two quick taps,
    // only one starts a test.
    if (this.testing) return;
    if (!isAllowed) {
      showFailure(`${permissionsText('snd_denied')}\n${permissionsText('snd_where')}`, { seconds: 8 });
      return;
    }
    this.testing = true;
    showFloatingSnack(permissionsText('snd_testing'));
    // A failed test is only logged, so that `testing` is reset below and the button works again.
    await testNotificationSounds().catch((error) => console.warn('Sound test:', error));
    this.testing = false;
  }
}
