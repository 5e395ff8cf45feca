import { when } from 'mobx';
import { type Json, toObject, toText } from '../../common/json';
import { apiGet } from '../core/api';
import { resolveMediaUrl } from '../core/media';
import { phoneNow } from '../platform/clock';
import { hideNotification } from '../platform/notifications';
import { phoneCall } from '../platform/phoneCall';
import { preferences, sharedPreferences } from '../platform/preferences';
import { type Playing, playSound } from '../platform/sounds';
import { alarmNumbers } from './pushMessages';
import { isDoneToday, type Reminder, reminderKeys, reminderOf, setDoneToday } from './reminders';

/** The names of the server's settings for each reminder, and under which key this phone keeps its sound. */
const settingKeys = {
  todo: {
    enabled: 'todo_reminder_enabled',
    sound: 'todo_sound_url',
    minutes: 'todo_ring_duration',
    keptSound: 'todo_sound_url',
  },
  daily: {
    enabled: 'daily_report_enabled',
    sound: 'daily_report_sound_url',
    minutes: 'daily_report_ring_duration',
    keptSound: 'daily_sound_url',
  },
} as const;

let settingsLoaded = false;
let refreshTimer: ReturnType<typeof setInterval> | undefined;
const ringing = new Map<Reminder, Playing>();

/** Takes the server's settings over to this phone, where the service worker reads them as well. */
export async function loadReminderSettings(): Promise<void> {
  try {
    const answer = await apiGet('/v1/notifications/settings.php');
    const settings = toObject(answer.settings);
    for (const reminder of ['todo', 'daily'] as const) {
      const { enabled, sound, minutes, keptSound } = settingKeys[reminder];
      await sharedPreferences.set(reminderKeys[reminder].enabled, (settings[enabled] ?? '1') === '1');
      await sharedPreferences.set(reminderKeys[reminder].minutes, Number.parseInt(toText(settings[minutes]), 10) || 5);
      preferences.set(keptSound, toText(settings[sound]));
    }
    settingsLoaded = true;
  } catch {
    // The settings that were read last still hold, and the next ring asks again.
  }
}

/**
 * Rings for "todo_ring" and "daily_report_ring", up to five times. True when that is taken care of: it rings, this phone
 * rang less than ten minutes ago, or others would hear it. False when nothing can be heard.
 */
export async function ringReminder(type: string): Promise<boolean> {
  const reminder = reminderOf(type);
  if (!reminder) return false;
  if (phoneCall.isTalking) return true;
  const { keptSound } = settingKeys[reminder];
  if (!settingsLoaded || !preferences.text(keptSound)) await loadReminderSettings();
  const sound = preferences.text(keptSound);
  if (!sound) return false;
  const rangAt = (await sharedPreferences.get<number>(reminderKeys[reminder].rangAt)) ?? 0;
  if (phoneNow() - rangAt < 600_000) return true;
  silenceReminder(reminder);
  const ring = playSound(resolveMediaUrl(sound), { times: 5 });
  ringing.set(reminder, ring);
  void when(() => phoneCall.isTalking).then(ring.stop);
  return ring.heard;
}

/** For when the member has answered: by opening what it rang for, or by waving it away. */
export function silenceReminder(reminder: Reminder): void {
  ringing.get(reminder)?.stop();
  ringing.delete(reminder);
  hideNotification(alarmNumbers[reminder]).catch(() => {});
}

/** Takes over what the member has done on another phone, or what has come up again. */
export async function followDoneToday(doneToday: Json, member: number): Promise<void> {
  for (const reminder of ['todo', 'daily'] as const) {
    const done = doneToday[reminder];
    if (typeof done !== 'boolean' || done === (await isDoneToday(reminder, member))) continue;
    await setDoneToday(reminder, member, done);
    if (done) silenceReminder(reminder);
  }
}

export function silenceReminders(): void {
  for (const reminder of ringing.keys()) silenceReminder(reminder);
}

/** The home keeps the settings fresh while it is there. */
export async function startAlarmRefresh(): Promise<void> {
  if (refreshTimer) return;
  refreshTimer = setInterval(loadReminderSettings, 1_800_000);
  await loadReminderSettings();
}

export function stopAlarmRefresh(): void {
  clearInterval(refreshTimer);
  refreshTimer = undefined;
  silenceReminders();
}
