import { phoneNow } from './clock';
import { inTurn } from './inTurn';
import { playSound, sounds, vibrate } from './sounds';
import { isTalking } from './talk';
import { runningWorker } from './worker';

/**
 * Kinds of notifications, each with its own sound, vibration (milliseconds off, on, off …) and light. Members see name
 * and description in the phone's settings, so they stay as they are; a channel that must change gets a new id. A browser
 * has no channels: its notifications sound as the phone is set for that browser, and the open page plays alarms itself.
 */
export const channels = {
  qvl_alerts_v2: {
    name: 'Quorvella Pro ማሳወቂያዎች',
    description: 'New sign-ups, prospects, messages and reminders',
    sound: 'qvl_msg',
    vibration: [0, 250, 150, 250],
    lights: '#D4AF37',
    usage: 'notification',
  },
  qvl_alerts_v3: {
    name: 'Quorvella Pro ማሳወቂያዎች',
    description: 'New sign-ups, prospects, messages and reminders',
    sound: 'qvl_msg',
    vibration: [0, 250, 150, 250],
    lights: undefined,
    usage: 'notification',
  },
  qvl_chat_v3: {
    name: '💬 Messenger',
    description: 'Messenger messages and calls',
    sound: 'qvl_msg',
    vibration: [0, 250, 150, 250],
    lights: '#3B82F6',
    usage: 'notification',
  },
  qvl_call_v1: {
    name: '📞 Calls',
    description: 'Incoming messenger voice and video calls',
    sound: 'qvl_ring',
    vibration: [0, 800, 500, 800, 500, 800],
    lights: '#10B981',
    usage: 'ringtone',
  },
  qvl_alarm_v2: {
    name: '⏰ Alarms (To-Do · Daily report)',
    description: 'Morning To-Do and evening daily-report alarms',
    sound: 'qvl_alarm',
    vibration: [0, 600, 300, 600, 300, 600],
    lights: '#7C3AED',
    usage: 'alarm',
  },
  qvl_stay_on_v1: {
    name: '🔴 Live / 🎙️ Voice',
    description: 'Keeps live sessions and voice chats connected',
    sound: undefined,
    vibration: [],
    lights: undefined,
    usage: 'notification',
  },
  appointment_channel: {
    name: 'Appointments',
    description: 'የቀጠሮ ማስታወሻዎች',
    sound: 'qvl_msg',
    vibration: [0, 250, 150, 250],
    lights: undefined,
    usage: 'notification',
  },
  overdue_channel: {
    name: 'Overdue Tasks',
    description: 'ያለፉ ተግባራት ማስጠንቀቂያ',
    sound: 'qvl_msg',
    vibration: [0, 250, 150, 250],
    lights: undefined,
    usage: 'notification',
  },
} as const;
export type Channel = keyof typeof channels;

export interface LocalNotification {
  channel: Channel;
  /** The same number and tag again replace the older notification. */
  number: number;
  tag?: string;
  title: string;
  body: string;
  /** Handed back when it is tapped. */
  payload?: string;
  /** Whom it is for: nobody else's tap opens it. */
  member?: number | undefined;
  /** Goes by itself after so many milliseconds. */
  lasts?: number;
  /** Stays on the screen until it is handled. */
  insistent?: boolean;
  /** Where it takes the place of an older one, no sound tells of the change. */
  quietChange?: boolean;
  /** The moment that it is about, as milliseconds since 1970; now, unless told. */
  at?: number;
}
/** What lies with a shown notification. */
export interface NotificationData {
  payload: string;
  member: number | undefined;
  until: number | undefined;
}

/** The service worker shows them, whether the page or the worker itself asks for it. */
const registration = async () =>
  (globalThis as unknown as ServiceWorkerGlobalScope).registration ?? (await runningWorker());

/**
 * A browser that is asked for the shown notifications while it is showing one forgets that one, and its tap does nothing.
 * So page and worker, which both do both, wait for each other.
 */
const inOurTurn = <Answer>(step: () => Promise<Answer>): Promise<Answer> => inTurn('notifications', step);
const closeShown = async (which: (shown: Notification) => boolean, tag?: string): Promise<void> => {
  const shower = await registration();
  if (shower)
    await inOurTurn(async () => {
      for (const shown of await shower.getNotifications(tag ? { tag } : {})) if (which(shown)) shown.close();
    });
};

const nameOf = (number: number, tag?: string) => tag ?? String(number);

/** False when the member does not let the app notify. */
export async function showNotification(notification: LocalNotification): Promise<boolean> {
  const {
    channel,
    number,
    tag,
    title,
    body,
    payload = '',
    member,
    lasts,
    insistent = false,
    quietChange = false,
    at = Date.now(),
  } = notification;
  const { sound, vibration, usage } = channels[channel];
  const talks = await isTalking();
  const isSilent = !sound || (talks && usage === 'alarm');
  const shower = await registration();
  const allowed = shower && Notification.permission === 'granted';
  const inView = typeof document !== 'undefined' && document.visibilityState === 'visible';
  // A page sounds on a silenced phone as well. That is right for alarms; for the rest the phone decides where it can.
  const isOurs = !isSilent && !talks && inView && (usage === 'alarm' || !allowed);
  const heard = isOurs && (await playSound(sounds[sound]).heard);
  const pattern = vibration.slice(1);
  if (heard) vibrate(pattern);
  if (!allowed) return false;
  const data: NotificationData = { payload, member, until: lasts && phoneNow() + lasts };
  const options: NotificationOptions & { vibrate?: number[]; renotify: boolean; timestamp: number } = {
    body,
    tag: nameOf(number, tag),
    renotify: !heard && !quietChange,
    silent: isSilent || heard,
    ...(!isSilent && !heard && { vibrate: pattern }),
    requireInteraction: insistent,
    timestamp: at,
    icon: '/icon-192.png',
    badge: '/badge.png',
    data,
  };
  await inOurTurn(() => shower.showNotification(title, options));
  if (lasts) setTimeout(clearNotifications, lasts + 100);
  return true;
}

export const hideNotification = (number: number, tag?: string): Promise<void> =>
  closeShown(() => true, nameOf(number, tag));

/** Takes away those whose time is over: the worker that would have done it may have been asleep. Or all of them. */
export const clearNotifications = (all = false): Promise<void> =>
  closeShown((shown) => {
    const { until } = (shown.data ?? {}) as Partial<NotificationData>;
    return all || (!!until && until <= phoneNow());
  });
