import { dayOf } from '../../common/clock';
import { toObjects } from '../../common/json';
import { apiClient, apiPost } from '../core/api';
import { textTable } from '../core/language';
import { showInAppBanner } from '../notifications/InAppBanner';
import { buildNotificationPayload, readNotificationPayload } from '../notifications/payload';
import { onLifeCycle } from '../platform/lifeCycle';
import { hideNotification, type LocalNotification, showNotification } from '../platform/notifications';
import { pause } from '../platform/pause';
import { preferences } from '../platform/preferences';
import { isFirst, readScheduled, type Scheduled, showScheduled } from './planned';

export type { Scheduled } from './planned';

const day = 86_400_000;
/** So long after its time nobody is told any more that it has come. */
const late = 15 * 60_000;

const text = textTable({
  appointment: {
    am: '{n} ቀጠሮ አልፏል',
    en: '{n} appointment{s} missed',
    om: 'Beellama {n} darbeera',
    ti: '{n} ቆጸራ ሓሊፉ',
  },
  task: { am: '{n} ተግባር ጊዜው አልፏል', en: '{n} task{s} overdue', om: 'Hojii {n} yeroon darbeera', ti: '{n} ዕማም ግዜኡ ሓሊፉ' },
  where: {
    am: 'በዝርዝርዎ አናት ላይ ያገኟቸዋል።',
    en: 'You find this at the top of your list.',
    om: 'Tarree kee gubbaatti argatta.',
    ti: 'ኣብ ላዕሊ ዝርዝርኩም ትረኽብዎም።',
  },
});

/** A line of the plan as this phone keeps it. Members who share the phone each have a plan of their own. */
interface Line {
  member: number;
  number: number;
  /** Missing when it was cancelled. */
  scheduled?: Scheduled | undefined;
  /** When this phone has changed it; missing once the server knows. */
  changedAt?: number;
}

let read = { text: '[]', lines: [] as Line[] };
/** The stored plan. Another window may change it, so it is looked at each time, and only parsed when it has changed. */
function plan(): Line[] {
  const text = preferences.text('notification_plan') ?? '[]';
  if (text !== read.text) read = { text, lines: JSON.parse(text) };
  return read.lines;
}
const keep = (lines: Line[]) => preferences.set('notification_plan', JSON.stringify(lines));
const me = () => apiClient.currentUser?.id ?? 0;
const mine = () => plan().filter((line) => line.member === me());
const isServerBehind = () => mine().some((line) => line.changedAt);

let started = false;
let nextLook: ReturnType<typeof setTimeout> | undefined;
let nextExchange: ReturnType<typeof setTimeout> | undefined;

/**
 * A browser does not wake a closed app at a given time. So the plan lies on the server too, which pushes what is due to
 * all of the member's phones. The phone's own copy rings while the app is open, with or without a network, and makes up
 * at the next start for what no push has brought, unless it is more than a day old.
 */
export function initScheduledNotifications(): void {
  if (started) return;
  started = true;
  onLifeCycle((state) => {
    if (state === 'resumed') void showDueNotifications();
    else if (isServerBehind()) void exchangePlan();
  });
  globalThis.addEventListener?.('online', () => void (isServerBehind() && exchangePlan()));
  void showDueNotifications();
}

/**
 * Plans a notification on every phone of the member, also without a network: the server hears of it when that is back.
 * One whose time has passed is not shown; it only cancels what was planned under its number for another time.
 */
export function scheduleNotification(scheduled: Scheduled): void {
  const wanted = readScheduled(scheduled);
  const known = mine().find((line) => line.number === wanted.number)?.scheduled;
  const isAhead = wanted.daily || wanted.at > Date.now();
  if (isAhead && JSON.stringify(known) !== JSON.stringify(wanted)) change(wanted.number, wanted);
  else if (!isAhead && known && known.at !== wanted.at) change(wanted.number);
}

/** Takes back one that is planned, or away one that is shown. */
export function cancelNotification(number: number): void {
  change(number);
  hideNotification(number).catch(() => {});
}

function change(number: number, scheduled?: Scheduled): void {
  const others = plan().filter((line) => line.member !== me() || line.number !== number);
  keep([...others, { member: me(), number, scheduled, changedAt: Date.now() }]);
  wait();
  exchangeSoon();
}

/** After a moment, because a screen plans many at once. */
function exchangeSoon(): void {
  clearTimeout(nextExchange);
  nextExchange = setTimeout(exchangePlan, 500);
}

let underWay: Promise<void> | undefined;

/** Tells the server what has changed here and takes over what has changed on the member's other phones. */
function exchangePlan(): Promise<void> {
  underWay ??= exchange()
    .catch((error) => console.warn('Notification plan:', error))
    .finally(() => (underWay = undefined));
  return underWay;
}

async function exchange(): Promise<void> {
  const member = me();
  if (!member) return;
  const told = plan()
    .filter((line) => line.member === member && line.changedAt)
    .slice(0, 500);
  const words = told.map(({ number, scheduled, changedAt = 0 }) => ({
    number,
    ago: Date.now() - changedAt,
    ...scheduled,
  }));
  const answer = await apiPost('/v1/notifications/plan.php', { words }, { background: true });
  const isTold = ({ number, changedAt }: Line) =>
    told.some((line) => line.number === number && line.changedAt === changedAt);
  const before = plan();
  const kept = before.filter((line) => line.member !== member || (line.changedAt && !isTold(line)));
  const taken = toObjects(answer.plan).flatMap((json): Line[] => {
    const scheduled = readScheduled(json);
    const { number, daily } = scheduled;
    if (kept.some((line) => line.member === member && line.number === number)) return [];
    const mine = before.find((line) => line.member === member && line.number === number)?.scheduled;
    // The server has moved a daily one on to tomorrow, but this phone has not shown today's yet: it still does.
    if (mine && daily && mine.at < scheduled.at && (scheduled.at - mine.at) % day === 0) scheduled.at = mine.at;
    // One whose time has passed is still shown on phones that had it in their plan, and not added to others.
    return scheduled.at > Date.now() || mine?.at === scheduled.at ? [{ member, number, scheduled }] : [];
  });
  keep([...kept, ...taken]);
  wait();
  if (isServerBehind()) exchangeSoon(); // changed meanwhile
}

/** Another phone may have moved or cancelled what is due here, so the server is asked first, but not waited for long. */
export async function showDueNotifications(): Promise<void> {
  await Promise.race([exchangePlan(), pause(3000)]);
  const now = Date.now();
  const due: Scheduled[] = [];
  const lines = plan();
  const later = lines.flatMap((line): Line[] => {
    const { scheduled, member } = line;
    if (!scheduled || scheduled.at > now) return [line];
    const { at, daily } = scheduled;
    // Those of another member who uses this phone wait until that one signs in.
    if (member !== me()) return daily || now - at < day ? [line] : [];
    const last = daily ? now - ((now - at) % day) : at;
    if (now - last < day) due.push({ ...scheduled, at: last });
    return daily ? [{ ...line, scheduled: { ...scheduled, at: last + day } }] : [];
  });
  if (due.length || later.length < lines.length) keep(later);
  for (const scheduled of due) if (now - scheduled.at <= late) void show(scheduled, showScheduled(scheduled, me()));
  void showMissed(due.filter(({ at }) => now - at > late)).catch(() => {});
  wait();
}

const typeOf = ({ payload = '' }: Scheduled) => readNotificationPayload(payload)?.[0];

/** One notice for all that came while the app was closed: what was missed, or else the newest that still holds today. */
async function showMissed(due: Scheduled[]): Promise<void> {
  const missed: Scheduled[] = [];
  for (const each of due) if (await isFirst(each, me())) missed.push(each);
  const counts = (['appointment', 'task'] as const).flatMap((type) => {
    const n = missed.filter((each) => typeOf(each) === type).length;
    return n ? [text(type, { n })] : [];
  });
  const [newest] = missed
    .filter((each) => typeOf(each) !== 'appointment_soon' && dayOf(new Date(each.at)) === dayOf())
    .sort((one, other) => other.at - one.at);
  const notice: LocalNotification | undefined = counts.length
    ? {
        number: 99_997,
        title: counts.join(' · '),
        body: text('where'),
        channel: 'appointment_channel',
        payload: buildNotificationPayload('todo', 'todo'),
      }
    : newest;
  if (notice) await show(notice, showNotification({ ...notice, member: me() }));
}

/** As a banner, where the phone's own list may not have it. */
async function show({ title, body, payload }: LocalNotification, isShown: Promise<boolean>): Promise<void> {
  if (await isShown.catch(() => false)) return;
  const [type = '', linkType, linkId] = readNotificationPayload(payload ?? '') ?? [];
  showInAppBanner({ type, title, message: body, linkType, linkId: Number(linkId) });
}

/** Looks again when the next one is due, and every minute meanwhile, for the phone's clock may be set or stand still. */
function wait(): void {
  clearTimeout(nextLook);
  const lines = mine();
  if (!started || !lines.length) return;
  const next = Math.min(...lines.map((line) => line.scheduled?.at ?? Number.POSITIVE_INFINITY));
  nextLook = setTimeout(
    () => void (next <= Date.now() || isServerBehind() ? showDueNotifications() : wait()),
    Math.min(Math.max(next - Date.now(), 0), 60_000),
  );
}
