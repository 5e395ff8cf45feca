import { toIntOrZero, toText } from '../../common/json';
import { phoneNow } from '../platform/clock';
import { clearNotifications, type NotificationData } from '../platform/notifications';
import { sharedPreferences } from '../platform/preferences';
import type { PushData, WorkerMessage } from '../platform/push';
import { backgroundRingHandler, showPushMessage } from '../services/pushMessages';
import { reminderOf } from '../services/reminders';
import { worker } from './scope';

const openPages = () => worker.clients.matchAll({ type: 'window', includeUncontrolled: true });

/** True when this page is the app with its member signed in, and takes the message. */
function takes(page: WindowClient, message: WorkerMessage): Promise<boolean> {
  const { port1, port2 } = new MessageChannel();
  return new Promise((resolve) => {
    port1.onmessage = () => resolve(true);
    setTimeout(() => resolve(false), 1000);
    page.postMessage(message, [port2]);
  });
}

/** A page in front shows messages its own way. */
async function pageInFrontTakes(message: WorkerMessage): Promise<boolean> {
  const inFront = (await openPages()).filter((page) => page.visibilityState === 'visible');
  return (await Promise.all(inFront.map((page) => takes(page, message)))).includes(true);
}

async function onPush(data: PushData): Promise<void> {
  const member = toIntOrZero(data.to);
  // Sent before its member signed out of this phone: the next one must not see it.
  if (member && member !== (await sharedPreferences.get('signed_in_user'))) return;
  if (await pageInFrontTakes({ kind: 'push', data })) return;
  const reminder = reminderOf(toText(data.type));
  if (reminder) await backgroundRingHandler(reminder, data);
  else await showPushMessage(data);
  // The app need not announce again what has been shown here.
  const seen = `last_notified_id_${member}`;
  const id = toIntOrZero(data.id);
  if (id > toIntOrZero(await sharedPreferences.get(seen))) await sharedPreferences.set(seen, id);
}

worker.addEventListener('push', (event) => {
  event.waitUntil(onPush(event.data?.json() ?? {}).finally(() => clearNotifications()));
});

/** The tap lies ready for an app that still has to start, or whose member has to sign in first. */
async function onTap({ payload, member }: NotificationData): Promise<void> {
  await sharedPreferences.set('tapped_notification', { payload, member, at: phoneNow() });
  const pages = await openPages();
  for (const page of pages) if (await takes(page, { kind: 'tap' })) return void (await page.focus());
  const app = pages.find((page) => new URL(page.url).pathname === '/');
  await (app ? app.focus() : worker.clients.openWindow('/'));
}

worker.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(onTap(event.notification.data));
});

worker.addEventListener('pushsubscriptionchange', (event) => {
  const tell = async () => {
    for (const page of await openPages()) page.postMessage({ kind: 'token' } satisfies WorkerMessage);
  };
  (event as ExtendableEvent).waitUntil(tell());
});
