import { toIntOrZero, toText } from '../../common/json';
import { apiClient, apiGet, apiPost } from '../core/api';
import { onNotificationTap, openNotificationTarget } from '../notifications/targets';
import { phoneNow } from '../platform/clock';
import { hideNotification, type NotificationData } from '../platform/notifications';
import { phoneCall } from '../platform/phoneCall';
import { preferences, sharedPreferences } from '../platform/preferences';
import { onWorkerMessage, type PushData, push } from '../platform/push';
import { type Playing, playSound, sounds } from '../platform/sounds';
import { pollInAppNotifications } from './inAppPoller';
import { openChat } from './openChat';
import { callTag, showPushMessage } from './pushMessages';

export function initPush(): void {
  onWorkerMessage((message) => {
    // Pages without a member run this, too (an invitation, a questionnaire, the login page): they leave it to the
    // worker.
    if (!apiClient.currentUser) return false;
    if (message.kind === 'push') onForegroundPush(message.data);
    else if (message.kind === 'tap') void openTapped();
    else void registerPushDevice();
    return true;
  });
}

/**
 * Opens what a tapped notification is about. The service worker stores the tap, for the app may still be starting;
 * after five minutes it no longer counts.
 */
export async function openTapped(): Promise<void> {
  const tapped = await sharedPreferences.get<NotificationData & { at: number }>('tapped_notification');
  await sharedPreferences.remove('tapped_notification');
  if (tapped && phoneNow() - tapped.at < 300_000) await onNotificationTap(tapped.payload, tapped.member);
}

/**
 * For a push message that comes while the app is open. What also stands in the inbox is announced by the poller, the
 * rest here.
 */
export function onForegroundPush(data: PushData): void {
  void pollInAppNotifications();
  const type = toText(data.type);
  const room = toIntOrZero(data.link_id);
  if (type === 'call') {
    if (room > 0) openNotificationTarget('call', 'call', String(room));
  } else if (type === 'call_over' && data.missed !== true) void hideNotification(0, callTag(toIntOrZero(data.call_id)));
  else if (type === 'chat' && room > 0 && room === openChat.roomId) playMessageSound();
  else if (['planned', 'call_over', 'voice_chat', 'live_call', 'chat'].includes(type)) void showPushMessage(data);
}

let message: Playing | undefined;
export function playMessageSound(): void {
  if (phoneCall.isTalking) return;
  message?.stop();
  message = playSound(sounds.qvl_msg, { volume: 0.8 });
}

/** Tells the server where to reach this phone, and with what, if the member lets the app notify. */
export async function registerPushDevice(): Promise<void> {
  try {
    const serverKey = async () => toText((await apiGet('/v1/notifications/register_token.php')).public_key);
    const token = apiClient.isLoggedIn ? await push.token(serverKey) : undefined;
    if (token)
      await apiPost(
        '/v1/notifications/register_token.php',
        {
          token,
          platform: push.platform,
          device_name: `${push.platform} ${push.system()}`.slice(0, 90),
          live_alerts_disabled: preferences.flag('live_alerts_disabled'),
        },
        { background: true },
      );
  } catch (error) {
    console.warn('⚠️ Push register error:', error);
  }
}

/**
 * At a logout: the next member on this phone gets nothing of this one's, even if the server cannot be told. Otherwise it
 * forgets the phone with the session.
 */
export const removePushToken = (): Promise<void> => push.forget();
