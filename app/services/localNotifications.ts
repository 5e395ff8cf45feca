import { showNotification } from '../platform/notifications';

interface Shown {
  title: string;
  body: string;
  payload: string;
  member?: number | undefined;
}

/** One of the app's ordinary notifications. The same key again replaces the older one. */
export const showAppNotification = ({ key, chat = false, ...shown }: Shown & { key: number; chat?: boolean }) =>
  showNotification({ ...shown, channel: chat ? 'qvl_chat_v3' : 'qvl_alerts_v2', number: 0, tag: `qvl_${key}` });

/** Rings until it is handled, for 1 to 30 minutes. */
export const showAlarmNotification = ({ minutes, ...shown }: Shown & { number: number; minutes: number }) =>
  showNotification({
    ...shown,
    channel: 'qvl_alarm_v2',
    insistent: true,
    lasts: Math.min(30, Math.max(1, minutes)) * 60_000,
  });
