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

/** For the screens of the report and the to-do list: what is done does not ring today, here at once and elsewhere soon. */
export const setDoneToday = (reminder: Reminder, member: number, done = true) =>
  sharedPreferences.set(doneKey(reminder, member), done ? dayOf() : '');

export const isDoneToday = async (reminder: Reminder, member: number): Promise<boolean> =>
  (await sharedPreferences.get(doneKey(reminder, member))) === dayOf();

/** Neither switched off nor done: a ring is in place. */
export async function isWanted(reminder: Reminder, member: number): Promise<boolean> {
  const enabled = await sharedPreferences.get<boolean>(reminderKeys[reminder].enabled);
  return enabled !== false && !(await isDoneToday(reminder, member));
}
