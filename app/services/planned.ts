import { toDate } from '../../common/clock';
import { type Json, toIntOrZero, toText } from '../../common/json';
import { type Channel, channels, type LocalNotification, showNotification } from '../platform/notifications';
import { sharedPreferences } from '../platform/preferences';

/** A notification for later. The same number again takes the place of the earlier one. */
export interface Scheduled extends Omit<LocalNotification, 'tag' | 'member'> {
  /** The moment, as milliseconds since 1970. */
  at: number;
  /** Every day at that time of day in Addis Ababa, which never changes its clocks. */
  daily?: boolean;
}

/**
 * Reads one from the server. It may come from another phone of the member, whose newer app has channels that this one
 * lacks.
 */
export function readScheduled(json: Json): Scheduled {
  const channel = toText(json.channel);
  return {
    number: toIntOrZero(json.number),
    at: toDate(json.at)?.getTime() ?? 0,
    daily: json.daily === true,
    title: toText(json.title),
    body: toText(json.body),
    channel: channel in channels ? (channel as Channel) : 'qvl_alerts_v2',
    payload: toText(json.payload),
    insistent: json.insistent === true,
    lasts: toIntOrZero(json.lasts),
  };
}

const day = 86_400_000;

/** True once on this phone for each notification: both the phone's own plan and the server's push bring it. */
export async function isFirst({ at, number }: Scheduled, member: number): Promise<boolean> {
  const key = `${member} ${number}`;
  let shown = false;
  await sharedPreferences.change<Record<string, number>>('shown_reminders', (before = {}) => {
    shown = before[key] === at;
    const recent = Object.entries(before).filter(([, each]) => each > Date.now() - 2 * day);
    return { ...Object.fromEntries(recent), [key]: at };
  });
  return !shown;
}

/** Shows a notification whose time has come. False when the member does not let the app notify. */
export async function showScheduled(scheduled: Scheduled, member: number): Promise<boolean> {
  if (!(await isFirst(scheduled, member))) return true;
  const { daily, ...notification } = scheduled;
  return showNotification({ ...notification, member });
}
