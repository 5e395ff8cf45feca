/*
 * Turns push data into notifications. showPushMessage picks channel, texts and key by the
 * message's type, and what fits no branch becomes a plain app notification under its own id.
 * backgroundRingHandler first asks the stored settings and today's done mark, then notes the time
 * and raises the alarm. The tags and numbers given here are also how the open app finds a
 * notification again to hide it.
 */
import { toIntOrZero, toText } from '../../common/json';
import { buildNotificationPayload } from '../notifications/payload';
import { phoneNow } from '../platform/clock';
import { showNotification } from '../platform/notifications';
import { sharedPreferences } from '../platform/preferences';
import type { PushData } from '../platform/push';
import { showAlarmNotification, showAppNotification } from './localNotifications';
import { readScheduled, showScheduled } from './planned';
import { isWanted, type Reminder, reminderKeys } from './reminders';

/** Members can switch off what tells them of live sessions; whoever never touched the switch hears of them. */
export const areLiveAlertsOff = async () => (await sharedPreferences.get('live_alerts_disabled')) === true;
export const isAboutLive = (type: string, linkType = '') => type.startsWith('live') || linkType === 'live';

/**
 * A ringing call and its call_over notice both use number 0 with this tag, and onForegroundPush
 * hides by the same pair, so all must build it alike: call 42 gives qvl_call_42.
 */
export const callTag = (id: number) => `qvl_call_${id}`;

/** Shows a push message as a notification; the page and the service worker do it alike. */
export async function showPushMessage(data: PushData): Promise<void> {
  const type = toText(data.type || data.notification_type);
  const id = toIntOrZero(data.link_id);
  const title = toText(data.title);
  const shown = { body: toText(data.body), member: toIntOrZero(data.to) || undefined };
  const payload = (linkType: string) => buildNotificationPayload(type, linkType, id);
  // The switch is read from storage only for messages about live sessions; others go on without
  // that wait.
  if (isAboutLive(type, toText(data.link_type)) && (await areLiveAlertsOff())) return;

  if (type === 'planned') await showScheduled(readScheduled(data), toIntOrZero(data.to));
  else if (type === 'call')
    await showNotification({
      ...shown,
      title: title || '📞',
      payload: payload('call'),
      channel: 'qvl_call_v1',
      number: 0,
      tag: callTag(id),
      insistent: true,
      lasts: 60_000,
    });
  else if (type === 'call_over')
    await showNotification({
      ...shown,
      title,
      payload: payload('chat'),
      channel: 'qvl_chat_v3',
      number: 0,
      tag: callTag(toIntOrZero(data.call_id)),
      quietChange: true,
      ...(data.missed !== true && { lasts: 10_000 }),
    });
  else if (type === 'voice_chat')
    await showAppNotification({
      ...shown,
      title: title || '🎙️',
      payload: payload('voice_chat'),
      key: 690_000 + id,
      chat: true,
    });
  else if (type === 'live_call')
    await showAppNotification({
      ...shown,
      title: title || '🔴 LIVE',
      payload: payload('live'),
      key: 680_000 + id,
      chat: true,
    });
  else if (type === 'chat') {
    const message = toIntOrZero(data.msg_id);
    // Message 1250123 gives 700000 + 123 = 700123, so the same message keeps its key when it comes
    // twice. Without a message id, room 12 at second 30 gives 700000 + 84 + 30 = 700114, and a
    // later second gives another key.
    const key = 700_000 + (message >= 1 ? message % 250_000 : 7 * id + new Date().getSeconds());
    await showAppNotification({ ...shown, title: title || '💬', payload: payload('chat'), key, chat: true });
  } else {
    // A missing link_id stays undefined in the payload, where id would already have made it 0.
    const linkId = data.link_id === undefined ? undefined : id;
    await showAppNotification({
      ...shown,
      title,
      payload: buildNotificationPayload(type, toText(data.link_type), linkId),
      key: toIntOrZero(data.id),
    });
  }
}

const ringTexts = {
  todo: { title: '📋 የዛሬ ስራዎችዎ ይጠብቁዎታል!', body: 'To-Do ይክፈቱ', link: 'todo', number: 7102 },
  daily: {
    title: '📝 የዕለት ሪፖርት ሰዓት ደርሷል!',
    body: 'እባክዎ የዛሬውን ሪፖርት አሁን ያስገቡ',
    link: 'daily_report',
    number: 7101,
  },
} as const;
export const alarmNumbers: Record<Reminder, number> = { todo: ringTexts.todo.number, daily: ringTexts.daily.number };

/** The alarm of a reminder that arrives while the app is closed, unless it is switched off or done today. */
export async function backgroundRingHandler(reminder: Reminder, data: PushData): Promise<void> {
  const member = toIntOrZero(data.to);
  if (!(await isWanted(reminder, member))) return;
  // Missing, unreadable or zero minutes become 5.
  const minutes = toIntOrZero(await sharedPreferences.get(reminderKeys[reminder].minutes)) || 5;
  // ringReminder reads this time and starts no sound of its own for ten minutes after it. It is
  // written after the isWanted check, so a reminder that was skipped leaves no mark.
  await sharedPreferences.set(reminderKeys[reminder].rangAt, phoneNow());
  const texts = ringTexts[reminder];
  await showAlarmNotification({
    title: toText(data.title).trim() || texts.title,
    body: toText(data.body).trim() || texts.body,
    number: texts.number,
    minutes,
    payload: buildNotificationPayload(toText(data.type), toText(data.link_type) || texts.link),
    member,
  });
}
