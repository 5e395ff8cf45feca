import { beforeEach, expect, test, vi } from 'vitest';
import type { Row } from '../../server/core/database';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { notifyFromJob } from '../../server/notifications/notify';
import { apiClient, apiPost } from '../core/api';
import { login } from '../core/session';
import { showInAppBanner } from '../notifications/InAppBanner';
import { showNotification } from '../platform/notifications';
import { phoneCall } from '../platform/phoneCall';
import { preferences, sharedPreferences } from '../platform/preferences';
import { playSound } from '../platform/sounds';
import { pollInAppNotifications, startInAppPoller, stopInAppPoller } from './inAppPoller';
import { openChat } from './openChat';
import { backgroundRingHandler, showPushMessage } from './pushMessages';
import { setDoneToday } from './reminders';
import {
  cancelNotification,
  initScheduledNotifications,
  type Scheduled,
  scheduleNotification,
  showDueNotifications,
} from './scheduledNotifications';

// What a phone shows and sounds.
vi.mock('../notifications/InAppBanner', () => ({ showInAppBanner: vi.fn(), hideInAppBanner() {} }));
vi.mock('../platform/notifications', async (original) => ({
  ...(await original<object>()),
  showNotification: vi.fn(async () => true),
  hideNotification: async () => {},
}));
vi.mock('../platform/sounds', () => ({
  playSound: vi.fn(() => ({ heard: Promise.resolve(true), stop() {} })),
  vibrate() {},
}));
vi.stubGlobal('document', { addEventListener() {}, documentElement: {} });
vi.stubGlobal('location', new URL('http://localhost'));

const { address, database, signIn: phoneOf } = await startTestServer();
apiClient.base = `${address}/api`;
const signIn = async (name: string) => (await login(name, 'demo1234')).id;
const tell = (member: number, type: string, title = type) => notifyFromJob(database, member, { type, title });

const banners = () => vi.mocked(showInAppBanner).mock.calls.map(([{ title }]) => title);
const shown = () => vi.mocked(showNotification).mock.calls.map(([notification]) => notification);
const titles = () => shown().map(({ title }) => title);

beforeEach(() => {
  vi.restoreAllMocks();
  vi.clearAllMocks();
  vi.useRealTimers();
});

/** Starts looking for news as this member, with all that was there before already seen. */
async function listenAs(name: string) {
  const member = await signIn(name);
  const newest = await database.row(sql`select max(id) as id from notifications`);
  await sharedPreferences.set(`last_notified_id_${member}`, newest?.id);
  startInAppPoller();
  await pollInAppNotifications();
  return member;
}

test('an open app follows when the member was given another role', async () => {
  const ibo = await listenAs('ibo');
  await database.rows(sql`update members set role = 'leader' where id = ${ibo}`);
  expect(apiClient.role).toBe('ibo');
  await pollInAppNotifications();
  await vi.waitFor(() => expect(apiClient.role).toBe('leader'));
  await database.rows(sql`update members set role = 'ibo' where id = ${ibo}`);
});

test('what is new is announced once, all of it by the newest', async () => {
  const ibo = await listenAs('ibo');
  await tell(ibo, 'rank', 'First');
  await tell(ibo, 'rank', 'Second');
  await pollInAppNotifications();
  await pollInAppNotifications();
  expect(banners()).toEqual(['Second']);
  await vi.waitFor(() => expect(shown()).toHaveLength(1));
  expect(shown()).toMatchObject([
    { title: 'Second  (+1)', payload: 'qvl|rank||', channel: 'qvl_alerts_v2', member: ibo },
  ]);
  stopInAppPoller();
});

test('a message slides in while another chat is open, unless it is muted; the ones that waited do not', async () => {
  const [ibo, leader] = [await listenAs('ibo'), await phoneOf('leader')];
  expect(banners()).toEqual([]);
  const open = (peer_id: number) => leader.post('/messenger/rooms.php', { action: 'open', peer_id });
  const room_id = (await open(ibo)).room.id;
  const hear = async (text: string) => {
    await leader.post('/messenger/msgs.php', { action: 'send', room_id, type: 'text', text });
    await pollInAppNotifications();
    await pollInAppNotifications();
    return vi.mocked(showInAppBanner).mock.calls.map(([{ message }]) => message);
  };
  expect(await hear('One')).toEqual(['One']);
  openChat.roomId = room_id;
  expect(await hear('Two')).toEqual(['One']);
  openChat.roomId = 0;
  await apiPost('/v1/messenger/rooms.php', { action: 'mute', id: room_id, value: true });
  expect(await hear('Three')).toEqual(['One']);
  stopInAppPoller();
});

test('an answer that comes after a change of member is dropped', async () => {
  const ibo = await listenAs('ibo');
  await tell(ibo, 'rank', 'For the IBO');
  const underWay = pollInAppNotifications();
  apiClient.currentUser = { ...apiClient.currentUser, id: 1 } as never;
  await underWay;
  const trainee = await listenAs('trainee');
  await tell(trainee, 'rank', 'For the trainee');
  await pollInAppNotifications();
  expect(banners()).toEqual(['For the trainee']);
  stopInAppPoller();
});

test('a ring sounds and goes before newer news; what is done or switched off makes no sound at all', async () => {
  const ibo = await listenAs('ibo');
  const task = (done: Date | null) =>
    database.rows(sql`update tasks set completed_at = ${done?.toISOString() ?? null} where member_id = ${ibo}`);
  await task(null);
  await database.rows(sql`delete from daily_reports where member_id = ${ibo}`);
  await tell(ibo, 'todo_ring');
  await tell(ibo, 'rank');
  await pollInAppNotifications();
  expect(banners()).toEqual(['todo_ring']);
  await vi.waitFor(() => expect(playSound).toHaveBeenCalledOnce());

  // Done on another phone.
  await task(new Date());
  await sharedPreferences.set('daily_reminder_enabled', false);
  await tell(ibo, 'todo_ring');
  await tell(ibo, 'daily_report_ring');
  await pollInAppNotifications();
  expect(banners()).toEqual(['todo_ring']);

  // Where the phone has just rung while the app was closed, the banner alone is enough.
  await task(null);
  await sharedPreferences.set('ring_played_todo', Date.now() - 300_000);
  await tell(ibo, 'todo_ring');
  await pollInAppNotifications();
  expect(banners()).toEqual(['todo_ring', 'todo_ring']);
  // Nothing rings into a live or a voice chat.
  await sharedPreferences.remove('ring_played_todo');
  phoneCall.inRoom = true;
  await tell(ibo, 'todo_ring');
  await pollInAppNotifications();
  expect(banners()).toHaveLength(3);
  phoneCall.inRoom = false;
  expect(playSound).toHaveBeenCalledOnce();
  expect(shown()).toEqual([]);
  stopInAppPoller();
});

test('push messages become notifications of their own kind', async () => {
  await showPushMessage({ type: 'chat', link_id: 3, msg_id: '250007', title: 'Abdi' });
  await showPushMessage({ type: 'voice_chat', link_id: '5' });
  await showPushMessage({ type: 'rank_request', link_type: 'rank_request', id: 12, title: 'A request', to: 4 });
  await showPushMessage({ type: 'call', link_id: 9, title: '📞 Abdi' });
  await showPushMessage({
    type: 'call_over',
    call_id: 9,
    link_type: 'chat',
    link_id: 3,
    title: 'Missed',
    missed: true,
  });
  preferences.set('live_alerts_disabled', true);
  await showPushMessage({ type: 'live_call', link_id: 5 });
  preferences.set('live_alerts_disabled', false);
  await showPushMessage({ type: 'live_call', link_id: 5 });
  expect(shown()).toMatchObject([
    { tag: 'qvl_700007', title: 'Abdi', payload: 'qvl|chat|chat|3', channel: 'qvl_chat_v3' },
    { tag: 'qvl_690005', title: '🎙️', payload: 'qvl|voice_chat|voice_chat|5' },
    { tag: 'qvl_12', payload: 'qvl|rank_request|rank_request|', channel: 'qvl_alerts_v2', member: 4 },
    { tag: 'qvl_call_9', channel: 'qvl_call_v1', insistent: true, payload: 'qvl|call|call|9' },
    { tag: 'qvl_call_9', title: 'Missed', payload: 'qvl|call_over|chat|3', quietChange: true },
    { tag: 'qvl_680005', title: '🔴 LIVE', payload: 'qvl|live_call|live|5' },
  ]);
});

test('with the app closed a reminder rings as long as it is set to, unless it is off or done today', async () => {
  const minute = 60_000;
  const ring = async (minutes: number | undefined) => {
    await sharedPreferences.set('daily_ring_duration', minutes);
    await backgroundRingHandler('daily', { type: 'daily_report_ring', title: ' ', to: 4 });
  };
  await sharedPreferences.remove('daily_reminder_enabled');
  for (const minutes of [undefined, 12, 90]) await ring(minutes);
  expect(shown().map(({ lasts }) => lasts)).toEqual([5 * minute, 12 * minute, 30 * minute]);
  expect(shown()[0]).toMatchObject({
    number: 7101,
    title: '📝 የዕለት ሪፖርት ሰዓት ደርሷል!',
    payload: 'qvl|daily_report_ring|daily_report|',
    insistent: true,
  });
  await setDoneToday('daily', 4);
  await ring(5);
  await setDoneToday('daily', 4, false);
  await sharedPreferences.set('daily_reminder_enabled', false);
  await ring(5);
  expect(shown()).toHaveLength(3);
});

const hour = 3_600_000;
const reminder = { body: '', channel: 'appointment_channel' } as const;

test('without a network a planned notification comes at its time, or once at the next start, and only to its member', async () => {
  const start = Date.parse('2025-03-01T02:00:00Z');
  vi.useFakeTimers({ now: start });
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('no network'));
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The server is asked before anything rings: that takes a moment.
  const pass = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);
  const plan = (title: string, hours: number, number: number, more: Partial<Scheduled> = {}) =>
    scheduleNotification({ ...reminder, title, number, at: start + hours * hour, ...more });
  const me = (id: number) => (apiClient.currentUser = { ...apiClient.currentUser, id } as never);
  me(7);
  initScheduledNotifications();
  plan('Moved', 1, 1);
  plan('At six', 1, 1);
  plan('Every morning', 2, 99999, { daily: true });
  plan('Moved into the past', 1, 2);
  plan('Moved into the past', -1, 2);
  plan('Cancelled', 2, 3);
  cancelNotification(3);
  await pass(hour - 1);
  expect(titles()).toEqual([]);
  await pass(3001);
  expect(titles()).toEqual(['At six']);
  await pass(25 * hour);
  expect(titles()).toEqual(['At six', 'Every morning', 'Every morning']);

  // The app is closed for three days; another member opens it first.
  plan('Too late', 30, 4);
  for (const number of [5, 6]) plan('Appointment', 90, number, { payload: 'qvl|appointment|todo|' });
  plan('In 15 minutes', 89.75, 7, { payload: 'qvl|appointment_soon|todo|' });
  me(8);
  vi.setSystemTime(start + 98 * hour);
  await pass(hour);
  expect(titles()).toHaveLength(3);
  me(7);
  void showDueNotifications();
  void showDueNotifications();
  await pass(3000);
  expect(titles().slice(3)).toEqual(['2 ቀጠሮ አልፏል']);
  // What is late, and only tells that its time has come, still does on the same day.
  vi.setSystemTime(start + 124 * hour);
  void showDueNotifications();
  await pass(3000);
  expect(titles().slice(4)).toEqual(['Every morning']);
});

test('what one phone plans, moves and cancels holds on the other, and no phone shows it twice', async () => {
  const member = await signIn('leader');
  const other = await phoneOf('leader');
  const atServer = async () => (await other.post('/notifications/plan.php', {})).plan.map(({ title }: Row) => title);
  const at = Date.now() + hour;
  for (const number of [1, 2, 3]) scheduleNotification({ ...reminder, title: `Reminder ${number}`, number, at });
  await vi.waitFor(async () => expect(await atServer()).toEqual(['Reminder 1', 'Reminder 2', 'Reminder 3']));
  const words = [{ number: 2 }, { ...reminder, number: 3, title: 'Later', at: at + hour }];
  await other.post('/notifications/plan.php', { words });

  vi.useFakeTimers({ now: at + 1, toFake: ['Date'] });
  await showDueNotifications();
  await vi.waitFor(() => expect(titles()).toEqual(['Reminder 1']));
  // The server's push of the same, and one that this phone has not shown yet.
  await showPushMessage({ ...reminder, type: 'planned', to: member, number: 1, title: 'Reminder 1', at });
  await showPushMessage({ ...reminder, type: 'planned', to: member, number: 3, title: 'Later', at: at + hour });
  vi.setSystemTime(at + hour + 1);
  await showDueNotifications();
  expect(titles()).toEqual(['Reminder 1', 'Later']);
});
