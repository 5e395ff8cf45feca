import { when } from 'mobx';
import { openCallFromPush } from '../calls/call/call';
import { apiClient } from '../core/api';
import { appLanguage } from '../core/language';
import { navigator } from '../core/navigator';
import { fetchMe } from '../core/session';
import { hideInAppBanner, showInAppBanner } from '../notifications/InAppBanner';
import { inbox } from '../notifications/inbox';
import { type AppNotification, loadNotifications } from '../notifications/notificationList';
import { buildNotificationPayload } from '../notifications/payload';
import { phoneCall } from '../platform/phoneCall';
import { preferences, sharedPreferences } from '../platform/preferences';
import { vibrate } from '../platform/sounds';
import { speak } from '../platform/speech';
import { showAppNotification } from './localNotifications';
import { letGo, News } from './news';
import { openChat } from './openChat';
import { areLiveAlertsOff, isAboutLive } from './pushMessages';
import { followDoneToday, ringReminder, silenceReminders } from './reminderRinger';
import { isWanted, reminderOf } from './reminders';

/**
 * Asks the server for news every 15 seconds, or all the time while it holds the questions open. This is for one member: an
 * answer that comes after a change of member is dropped.
 */
let timer: ReturnType<typeof setInterval> | undefined;
let polledFor: number | undefined;
/**
 * The newest message that is known. Those that waited when the app was opened get no banner, only the number on the
 * chat button.
 */
let lastMessage: number | undefined;
/** The member as the app has read them. */
let knownMember = '';
let news: News;
let underWay: { member: number; done: Promise<unknown> } | undefined;

export function startInAppPoller(): void {
  const member = apiClient.currentUser?.id;
  if (!member || member === polledFor) return;
  stopInAppPoller();
  polledFor = member;
  news = new News('/v1/notifications/list.php');
  timer = setInterval(() => pollInAppNotifications(true), 15_000);
  void pollInAppNotifications(true);
}
// A call may have rung meanwhile.
globalThis.addEventListener?.('focus', () => void pollInAppNotifications(true));

export function stopInAppPoller(): void {
  clearInterval(timer);
  polledFor = undefined;
  lastMessage = undefined;
  knownMember = '';
  letGo();
  hideInAppBanner();
}

/** Looks for news at once, or waits for the look that is already under way; with `wait` until there is something. */
export function pollInAppNotifications(wait = false): Promise<unknown> {
  const member = polledFor;
  if (!member) return Promise.resolve();
  if (underWay?.member !== member) {
    const done = announceNews(member, wait).finally(() => {
      if (underWay !== look) return;
      underWay = undefined;
      if (wait && news.goesOn) void pollInAppNotifications(true);
    });
    const look = { member, done };
    underWay = look;
  }
  return underWay.done;
}

async function announceNews(member: number, wait: boolean): Promise<void> {
  const isStillHere = () => member === polledFor && member === apiClient.currentUser?.id;
  try {
    const items = await loadNotifications(15, (limit) =>
      news.ask({ limit, unread_only: 0, open: openChat.roomId || undefined }, wait),
    );
    const lastId = `last_notified_id_${member}`;
    const seen = (await sharedPreferences.get<number>(lastId)) ?? 0;
    const newest = Math.max(seen, ...items.map((item) => item.id));
    if (!isStillHere()) return;
    // A call rings by a push message; phones that get none hear of it here.
    void openCallFromPush(inbox.call);
    announceMessage();
    void followMember().catch(() => {}); // the next look tries again
    await followDoneToday(inbox.doneToday, member);
    if (newest === seen) return;
    await sharedPreferences.set(lastId, newest);
    const fresh: AppNotification[] = [];
    for (const item of items)
      if (item.id > seen && !item.isRead && (await isToBeAnnounced(item, member))) fresh.push(item);
    if (fresh.length && isStillHere()) void announce(fresh, isStillHere);
  } catch (error) {
    console.warn('InApp poll error:', error);
  }
}

/** A new role has its own home, menu and rights, and everything shows the new name or photo. */
async function followMember(): Promise<void> {
  const { member } = inbox;
  if (knownMember && knownMember !== member) await fetchMe();
  knownMember = member;
}

/** A new message slides in over whatever else is open; the phone's own list has it from its push. */
function announceMessage(): void {
  const { id, room_id, title, text } = inbox.message;
  const isNew = lastMessage !== undefined && id > lastMessage;
  lastMessage = Math.max(lastMessage ?? 0, id ?? 0);
  if (isNew) inbox.newMessage = id;
  if (!isNew || room_id === openChat.roomId) return;
  vibrate();
  showInAppBanner({ type: 'chat', title, message: text, linkType: 'chat', linkId: room_id });
}

/**
 * False for reminders that are switched off or done today, and for live sessions when the member wants to hear of none.
 */
async function isToBeAnnounced({ type, linkType }: AppNotification, member: number): Promise<boolean> {
  const reminder = reminderOf(type);
  if (reminder) return isWanted(reminder, member);
  return !isAboutLive(type, linkType) || !(await areLiveAlertsOff());
}

/** One banner for all that is new: the newest ring, or else the newest notification. */
async function announce(fresh: AppNotification[], isStillHere: () => boolean): Promise<void> {
  // Whoever has just signed up is being greeted there; and nothing rings into a call.
  await when(() => navigator.top?.name !== 'account/SignUpPage' && !phoneCall.isOpen);
  if (!isStillHere()) return;
  const rings = fresh.filter((item) => reminderOf(item.type));
  const pick = (rings.length ? rings : fresh).reduce((one, other) => (other.id > one.id ? other : one));
  let answered = false;
  showInAppBanner(pick, () => {
    answered = true;
    silenceReminders();
  });
  const rung = rings.length > 0 && (await ringReminder(pick.type).catch(() => false));
  if (answered || !isStillHere()) silenceReminders();
  else if (!rung) await notify(fresh.length, pick).catch((error) => console.warn('Local notif error:', error));
}

/** Shows it in the phone's own list of notifications, and vibrates. */
async function notify(count: number, { id, type, title, message, linkType, linkId }: AppNotification): Promise<void> {
  vibrate();
  if (preferences.flag('voice_enabled') && !phoneCall.inRoom) speak(title, appLanguage.code);
  await showAppNotification({
    title: count > 1 ? `${title}  (+${count - 1})` : title,
    body: message,
    key: id,
    payload: buildNotificationPayload(type, linkType, linkId),
    member: apiClient.currentUser?.id,
  });
}
