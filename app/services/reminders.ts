import { dayOf } from '../../common/clock';
import { sharedPreferences } from '../platform/preferences';

/** What members are reminded of: the to-do list in the morning, the daily report in the evening. */
export type Reminder = 'todo' | 'daily';

/** Under these keys page and service worker share what they know of a reminder. */
export const reminderKeys = {
  todo: {
    enabled: 'todo_reminder_enabled',
    minutes: 'todo_ring_duration',
    rangAt: 'ring_played_todo',
    doneOn: 'todo_checked',
  },
  daily: {
    enabled: 'daily_reminder_enabled',
    minutes: 'daily_ring_duration',
    rangAt: 'ring_played_daily',
    doneOn: 'daily_report_submitted',
  },
} as const;

export const reminderOf = (type: string): Reminder | undefined =>
  type === 'todo_ring' ? 'todo' : type === 'daily_report_ring' ? 'daily' : undefined;

const doneKey = (reminder: Reminder, member: number) => `${reminderKeys[reminder].doneOn}_${member}`;

/**
 * Called by the screens of the report and the to-do list: a reminder doesn't ring on a day when its work is done. The
 * member's other phones learn it from the server.
 */
export const setDoneToday = (reminder: Reminder, member: number, done = true) =>
  sharedPreferences.set(doneKey(reminder, member), done ? dayOf() : '');

export const isDoneToday = async (reminder: Reminder, member: number): Promise<boolean> =>
  (await sharedPreferences.get(doneKey(reminder, member))) === dayOf();

/** Whether a reminder should ring: it is not switched off, and its work not done today. */
export async function isWanted(reminder: Reminder, member: number): Promise<boolean> {
  const enabled = await sharedPreferences.get<boolean>(reminderKeys[reminder].enabled);
  return enabled !== false && !(await isDoneToday(reminder, member));
}
