import { apiClient } from '../core/api';
import { showInAppBanner } from '../notifications/InAppBanner';
import { readNotificationPayload } from '../notifications/payload';
import { hideNotification, type LocalNotification, showNotification } from '../platform/notifications';
import { preferences } from '../platform/preferences';

const day = 86_400_000;

/** A notification for later. The same number again takes the place of the earlier one. */
export interface Scheduled extends Omit<LocalNotification, 'tag' | 'member'> {
  /** The moment, as milliseconds since 1970. */
  at: number;
  /** Every day at that time of day in Addis Ababa, which never changes its clocks. */
  daily?: boolean;
}
/** As it is kept on the phone: members who share one each have a plan of their own. */
type Planned = Scheduled & { member: number };

const plan = (): Planned[] => JSON.parse(preferences.text('scheduled_notifications') ?? '[]');
const keep = (planned: Planned[]) => preferences.set('scheduled_notifications', JSON.stringify(planned));
const me = () => apiClient.currentUser?.id ?? 0;
const isMine = (number: number) => (each: Planned) => each.number === number && each.member === me();

let timer: ReturnType<typeof setTimeout> | undefined;
let started = false;

/**
 * A browser does not wake a closed app at a given time. So the plan lies on the phone: it rings while the app is open,
 * and what fell due meanwhile shows once at the next start, unless it is more than a day old.
 */
export function initScheduledNotifications(): void {
  if (started) return;
  started = true;
  document.addEventListener('visibilitychange', showDueNotifications);
  showDueNotifications();
}

export function scheduleNotification(scheduled: Scheduled): void {
  keep([...plan().filter((each) => !isMine(scheduled.number)(each)), { ...scheduled, member: me() }]);
  wait();
}

/** Takes back one that is planned, or away one that is shown. */
export function cancelNotification(number: number): void {
  keep(plan().filter((each) => !isMine(number)(each)));
  hideNotification(number).catch(() => {});
}

export function showDueNotifications(): void {
  const now = Date.now();
  const due: Planned[] = [];
  const later = plan().flatMap((each) => {
    if (each.at > now) return [each];
    // Another member's wait until that one is back.
    if (each.member !== me()) return each.daily || now - each.at < day ? [each] : [];
    const last = each.daily ? now - ((now - each.at) % day) : each.at;
    if (now - last < day) due.push(each);
    return each.daily ? [{ ...each, at: last + day }] : [];
  });
  if (due.length) keep(later);
  for (const each of due) void show(each);
  wait();
}

async function show({ at, daily, ...notification }: Planned): Promise<void> {
  const shown = await showNotification(notification).catch(() => false);
  if (shown) return;
  const [type = '', linkType, linkId] = readNotificationPayload(notification.payload ?? '') ?? [];
  showInAppBanner({ type, title: notification.title, message: notification.body, linkType, linkId: Number(linkId) });
}

/** Looks again when the next one is due, and every minute meanwhile, for the phone's clock may be set or stand still. */
function wait(): void {
  clearTimeout(timer);
  const mine = plan().filter((each) => each.member === me());
  const next = Math.min(...mine.map((each) => each.at));
  if (started && Number.isFinite(next))
    timer = setTimeout(showDueNotifications, Math.min(Math.max(next - Date.now(), 0), 60_000));
}
