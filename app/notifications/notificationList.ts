/*
 * Fetches the member's notifications, turns the server's loose JSON into typed items and marks
 * them read. Each answer also carries counts and states that are written into the shared `inbox`,
 * from which other screens read. Marking changes the unread count there only after the server has
 * accepted it.
 */
import { toDate } from '../../common/clock';
import { isObject, type Json, toBoolLoose, toIntOrZero, toObject, toText } from '../../common/json';
import { apiClient, apiGet, apiPost } from '../core/api';
import { notices } from '../core/seenAgain';
import { inbox } from './inbox';

export interface AppNotification {
  id: number;
  type: string;
  title: string;
  message: string;
  /** Names from the sets below. */
  icon: string;
  color: string;
  linkType: string | undefined;
  linkId: number | undefined;
  isRead: boolean;
  createdAt: Date;
}

/**
 * Used where the server sends no icon or colour. A type without an entry gets `gold` and `bell`.
 */
const looks: Record<string, [color: string, icon: string]> = {
  prospect: ['emerald', 'person_add'],
  prospect_overdue: ['red', 'bell'],
  todo: ['orange', 'checklist'],
  report: ['purple', 'assignment'],
  viral: ['red', 'campaign'],
  event: ['cyan', 'event'],
  message: ['cyan', 'chat'],
  chat: ['cyan', 'chat'],
  approval: ['emerald', 'check_circle'],
  approved: ['emerald', 'check_circle'],
  rejection: ['red', 'cancel'],
  rejected: ['red', 'cancel'],
};

/** Numbers only: a notification whose ids are of another kind cannot be marked or opened, so it fails. */
function numberIn(json: Json, ...keys: string[]): number | undefined {
  // Null is passed over like a missing key, so a null `link_id` still lets `linkId` count; 0 is a
  // value and is kept.
  const value = keys.map((key) => json[key]).find((each) => each !== undefined && each !== null);
  if (value !== undefined && typeof value !== 'number') throw new TypeError(`${keys[0]} is not a number`);
  // Undefined and 0 pass through as they are; 12.9 becomes 12.
  return value && Math.trunc(value);
}

export function parseAppNotification(json: Json): AppNotification {
  // Lowered because `looks` is keyed in lower case: 'PROSPECT' finds its entry.
  const type = toText(json.notification_type ?? json.type ?? 'general').toLowerCase();
  const [color, icon] = looks[type] ?? ['gold', 'bell'];
  return {
    id: numberIn(json, 'id') ?? 0,
    type,
    title: toText(json.title),
    message: toText(json.message ?? json.body),
    icon: toText(json.icon).trim() || icon,
    color: toText(json.color).trim() || color,
    linkType: toText(json.link_type ?? json.linkType) || undefined,
    linkId: numberIn(json, 'link_id', 'linkId'),
    isRead: toBoolLoose(json.is_read ?? json.isRead ?? json.read),
    createdAt: toDate(json.created_at ?? json.createdAt) ?? new Date(),
  };
}

const fetchNotificationList = (limit: number): Promise<Json | undefined> =>
  apiGet('/v1/notifications/list.php', { limit, unread_only: 0 });

/** So many the inbox shows. */
export const mostListed = 50;

/** The newest ones, newest first; what cannot be read is left out. None when `ask` finds nothing new. */
export async function loadNotifications(limit = mostListed, ask = fetchNotificationList): Promise<AppNotification[]> {
  // Remembered before the request: if the token has changed by the time the answer comes, the
  // answer must not fill the inbox of whoever is signed in then. The items are returned all the
  // same.
  const { token } = apiClient;
  const answer = await ask(limit);
  // Leaves before the inbox is touched, so what was known there stays.
  if (!answer) return [];
  const { data, unread_count, done_today, new_message, ringing_call, own_live, member } = answer;
  const items = (Array.isArray(data) ? data : []).flatMap((item) => {
    try {
      if (!isObject(item)) throw new TypeError('not an object');
      return [parseAppNotification(item)];
    } catch (error) {
      console.warn('⚠️ Notification left out:', error);
      return [];
    }
  });
  if (token === apiClient.token) {
    // Those that waited when the app was opened are no news for its pages.
    if (inbox.member && items.some(({ id, type }) => id > (inbox.newest[type] ?? 0))) notices.come++;
    // Everything from here on is stored after the check for news, which needs the old `newest` and
    // `member`. The first answer finds `member` empty and so announces nothing.
    inbox.unread = toIntOrZero(unread_count);
    inbox.doneToday = toObject(done_today);
    inbox.message = toObject(new_message);
    inbox.call = toIntOrZero(ringing_call);
    inbox.live = toIntOrZero(own_live);
    inbox.member = toText(member);
    // Keeps the highest id per type, whatever the order: 9 and then 5 leave 9, and the same list
    // read again is no news.
    for (const { id, type } of items) inbox.newest[type] = Math.max(id, inbox.newest[type] ?? 0);
  }
  return items;
}

const markPath = '/v1/notifications/mark_read.php';

/** Beside opening it. False when the server did not take it. */
export async function markNotificationRead(id: number): Promise<boolean> {
  try {
    await apiPost(markPath, { id }, { background: true });
    // Stops at 0, as the count may already have been lowered by another answer.
    inbox.unread = Math.max(0, inbox.unread - 1);
    return true;
  } catch (error) {
    console.warn('⚠️ markRead failed:', error);
    return false;
  }
}

/**
 * Unlike marking a single one, this lets a failure through to the caller, and the count then stays
 * as it was.
 */
export async function markAllNotificationsRead(): Promise<void> {
  await apiPost(markPath);
  inbox.unread = 0;
}
