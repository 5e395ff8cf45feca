/*
 * Tries out notices, pushes, reminders and planned notifications through the server's own
 * endpoints, with a local push service that records what each phone got. Jobs are called directly
 * instead of waiting for their timers, and time passes by moving timestamps in the tables. The
 * tests share one database and the same few members, so each has to clear away or allow for what
 * earlier ones left, and has to put back the settings it changes.
 */
import { expect, test, vi } from 'vitest';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { startPushService } from '../core/testPhones';
import { startTestServer } from '../core/testServer';
import { type Notice, notifyFromJob } from './notify';
import { pushPlanned } from './plan';
import { ringReminders } from './reminders';

const { database, signIn } = await startTestServer();

/**
 * The tests read the phones right after awaiting this, so they count on the push, which `notify`
 * puts off with `later`, being done by then.
 */
const tell = (members: number | number[], notice: Notice) => notifyFromJob(database, members, notice);

const { received, gone, port, phone } = await startPushService();

/**
 * `{name}` is filled from a notice's `values`; without them it stays in the text as it is, which
 * the push test expects.
 */
const hello = { am: 'ሰላም {name}', en: 'Hello {name}', om: 'Akkam {name}', ti: 'ሰላም {name}' };

test('a notice stands in the inbox of each member, in the language asked for, until it is read', async () => {
  const [ibo, trainee] = [await signIn('ibo'), await signIn('trainee')];
  // Without an id this marks everything read, so the unread count below starts from zero.
  await ibo.post('/notifications/mark_read.php', {});
  // `ibo` is named twice on purpose: `storeNotice` selects from the members table, so a repeated
  // id still gives one line and the count is 1.
  await tell([ibo.id, trainee.id, ibo.id], { type: 'rank', title: hello, values: { name: 'Abdi' }, link_type: 'rank' });
  const { data, unread_count } = await ibo.get('/notifications/list.php?limit=1&unread_only=0', 'om');
  expect(unread_count).toBe(1);
  expect(data).toMatchObject([
    { notification_type: 'rank', title: 'Akkam Abdi', message: '', link_type: 'rank', link_id: null, is_read: false },
  ]);
  expect(data[0].created_at).toMatch(/Z$/);

  // Not another member's, and nothing at all for what isn't an id.
  expect((await trainee.post('/notifications/mark_read.php', { id: data[0].id })).status).toBe(404);
  // An id of `x` is still an id that was given. Were it taken for none, everything would be
  // marked, and the count of 1 on the next line would fail.
  expect((await ibo.post('/notifications/mark_read.php', { id: 'x' })).status).toBe(404);
  expect((await ibo.get('/notifications/list.php?limit=1')).unread_count).toBe(1);
  expect((await ibo.post('/notifications/mark_read.php', { id: data[0].id })).success).toBe(true);
  expect((await ibo.get('/notifications/list.php?limit=1')).unread_count).toBe(0);
  expect((await trainee.get('/notifications/list.php?unread_only=1')).data[0].title).toBe('Hello Abdi');
});

test('a push reaches the phone of the member who is signed in on it, and says no more than a locked phone may', async () => {
  const [ibo, trainee, leader] = [await signIn('ibo'), await signIn('trainee'), await signIn('leader')];
  const [shared, lost] = [phone('/shared'), phone('/lost')];
  const message = { am: 'ሚስጥር', en: 'Secret', om: 'Iccitii', ti: 'ምስጢር' };
  const notice = { type: 'chat', title: hello, message, link_type: 'chat', link_id: 42 };
  // An uncompressed P-256 key has 65 bytes, which make 87 characters in base64url without padding.
  expect((await ibo.get('/notifications/register_token.php')).public_key).toMatch(/^[\w-]{87}$/);
  await ibo.post('/notifications/register_token.php', { token: shared.token, platform: 'web', device_name: 'web' });
  await leader.post('/notifications/register_token.php', { token: lost.token });
  gone.add('/lost');
  // The lost phone is tried this once. The answer that it is gone makes `sendPush` delete its
  // address, so the second notice to the leader never reaches it and its count stays at 1.
  await tell([ibo.id, leader.id], notice);
  const { data } = await ibo.get('/notifications/list.php?limit=1');
  // The notice is not marked `openly`, so its message stays in the inbox and the push has an empty
  // body.
  expect(shared.read()).toEqual([
    { type: 'chat', link_type: 'chat', link_id: 42, id: data[0].id, to: ibo.id, title: 'Hello {name}', body: '' },
  ]);
  expect(received[0]?.headers.authorization).toMatch(/^vapid t=/);
  await tell(leader.id, notice);
  expect(lost.read()).toHaveLength(1);

  // The next member on this phone: the first one's messages stay away.
  await trainee.post('/notifications/register_token.php', { token: shared.token });
  // Registering the same endpoint removed the row of `ibo`, so of these two members only the
  // trainee is reached here.
  await tell([ibo.id, trainee.id], { ...notice, openly: true });
  // `toMatchObject` compares the length of arrays too, so this also proves that nothing for `ibo`
  // arrived.
  expect(shared.read().slice(1)).toMatchObject([{ to: trainee.id, body: 'Secret' }]);
  // With the session goes the phone.
  await trainee.post('/auth/logout.php', {});
  await tell(trainee.id, notice);
  expect(shared.read()).toHaveLength(2);
});

test('takes no address that leads into the own network', async () => {
  const ibo = await signIn('ibo');
  // `sendPush` logs a failed delivery instead of throwing, so the log is where the refusal can be
  // seen.
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  const register = async (endpoint: string) => {
    // The keys are those of a usable phone and only the endpoint differs, so a 400 is due to the
    // address alone.
    const token = JSON.stringify({ ...JSON.parse(phone('').token), endpoint });
    return (await ibo.post('/notifications/register_token.php', { token })).status;
  };
  settings.pushToLocal = false;
  for (const address of [
    'http://push.example.org/a',
    'https://127.0.0.1/a',
    'https://[::ffff:10.0.0.1]/a',
    'https://0x7f.1/a',
    'https://169.254.169.254/a',
    'file:///etc/passwd',
    'nothing',
  ])
    expect([address, await register(address)]).toEqual([address, 400]);
  // A name is looked up when something is sent.
  expect(await register(`https://localhost:${port}/inside`)).toBe(200);
  await tell(ibo.id, { type: 'rank', title: hello });
  expect(errors.mock.calls.flat()).toContain('leads into the own network');
  // Logging out removes the registered address with its session, so later notices to `ibo` do not
  // try it again.
  await ibo.post('/auth/logout.php', {});
  settings.pushToLocal = true;
  errors.mockRestore();
});

test('reminder settings come in the form that the app reads', async () => {
  await database.rows(sql`update reminders set enabled = false where kind = 'todo'`);
  const { settings: answer } = await (await signIn('ibo')).get('/notifications/settings.php');
  expect(answer).toMatchObject({
    daily_report_enabled: '1',
    todo_reminder_enabled: '0',
    todo_ring_duration: 5,
    daily_report_start_eth: '3:30',
    daily_report_end_eth: '5:00',
    todo_start_eth: '5:00',
    todo_end_eth: '6:30',
  });
  expect(answer.daily_report_sound_url).toMatch(/qvl_alarm.*\.wav/);
});

test('rings within the hours set, again after the pause, for those alone who have not done it', async () => {
  const [ibo, leader] = [await signIn('ibo'), await signIn('leader')];
  const rings = async (member: typeof ibo, type: string) =>
    (await member.get('/notifications/list.php')).data.filter((row: Row) => row.notification_type === type).length;
  // From here to the tasks, each member is left with exactly one thing to do: `ibo` lacks the
  // report and has no open task, the leader has the report and an open task that is due.
  await database.rows(sql`delete from daily_reports where day = ${today} and member_id = ${ibo.id}`);
  await database.rows(sql`insert into daily_reports (member_id, day, form) values (${leader.id}, ${today}, 'ibo')
    on conflict do nothing`);
  await database.rows(sql`update tasks set completed_at = now() where member_id = ${ibo.id} and completed_at is null`);
  await database.rows(sql`insert into tasks (member_id, title, due_at) values (${leader.id}, 'Call', now())`);
  const shared = phone('/rings');
  await ibo.post('/notifications/register_token.php', { token: shared.token });

  // Equal start and end leave no time to ring in. Ending at 24:00 then covers the whole day, so
  // the outcome does not depend on the hour at which the test runs.
  await database.rows(sql`update reminders set enabled = true, rung_at = null, starts = '00:00', ends = '00:00'`);
  await ringReminders(database);
  expect(await rings(ibo, 'daily_report_ring')).toBe(0);
  await database.rows(sql`update reminders set ends = '24:00'`);
  await ringReminders(database);
  // The second look falls into the pause after the first and must add nothing.
  await ringReminders(database);
  expect(await Promise.all([rings(ibo, 'daily_report_ring'), rings(ibo, 'todo_ring')])).toEqual([1, 0]);
  expect(await Promise.all([rings(leader, 'daily_report_ring'), rings(leader, 'todo_ring')])).toEqual([0, 1]);
  expect(shared.read()).toMatchObject([{ type: 'daily_report_ring', body: "Please send today's report now" }]);

  // Whom the own phone has just told is rung the next time.
  const evening = { number: 88888, at: Date.now() - 60_000, title: 'Report' };
  await ibo.post('/notifications/plan.php', { words: [evening] });
  await database.rows(sql`delete from notifications where member_id = ${ibo.id}`);
  // Lifts the pause, so that what the phone has just shown is the only reason left for silence.
  // Once the plan lies 30 minutes back, the same call rings.
  await database.rows(sql`update reminders set rung_at = null`);
  await ringReminders(database);
  expect(await rings(ibo, 'daily_report_ring')).toBe(0);
  await database.rows(sql`update planned_notifications set at = at - interval '30 minutes'`);
  await database.rows(sql`update reminders set rung_at = null`);
  await ringReminders(database);

  // The inbox keeps one line of them, and its number grows so that the app rings again.
  const [{ id }] = (await ibo.get('/notifications/list.php?limit=1')).data;
  await database.rows(sql`update reminders set rung_at = now() - interval '30 minutes'`);
  await ringReminders(database);
  expect(await rings(ibo, 'daily_report_ring')).toBe(1);
  expect((await ibo.get('/notifications/list.php?limit=1')).data[0].id).toBeGreaterThan(id);

  // It is read with the day, or with its work.
  const isUnread = async () => {
    const [all, unread] = [
      await ibo.get('/notifications/list.php'),
      await ibo.get('/notifications/list.php?unread_only=1'),
    ];
    // The counter and the filtered list must agree with the newest line: both 0 when it is read,
    // both 1 when not. Other lines have to be read beforehand, or the counts would be higher.
    expect([all.unread_count, unread.data.length]).toEqual(Array(2).fill(all.data[0].is_read ? 0 : 1));
    return !all.data[0].is_read;
  };
  await database.rows(
    sql`update notifications set is_read = true where member_id = ${ibo.id} and type not like '%_ring'`,
  );
  expect(await isUnread()).toBe(true);
  await database.rows(sql`update notifications set created_at = created_at - interval '1 day'`);
  expect(await isUnread()).toBe(false);
  await database.rows(sql`update notifications set created_at = now()`);
  await database.rows(sql`insert into daily_reports (member_id, day, form) values (${ibo.id}, ${today}, 'ibo')`);
  expect(await isUnread()).toBe(false);
});

test('what a phone plans reaches all phones of its member when it is due, and the newest word holds', async () => {
  // Two sessions of the same leader, each with a phone of its own, and another member who must see
  // none of their plan.
  const [first, second, other] = [await signIn('leader'), await signIn('leader'), await signIn('trainee')];
  const phones = [first, second, other].map((_, index) => phone(`/plan${index}`));
  for (const [index, member] of [first, second, other].entries())
    await member.post('/notifications/register_token.php', { token: phones[index]?.token });
  const at = (minutes: number) => Date.now() + minutes * 60_000;
  // Gives the titles of the member's whole plan, sorted by time, not just of the words sent.
  // Without words it merely reads the plan.
  const say = async (member: typeof first, ...words: Row[]) =>
    (await member.post('/notifications/plan.php', { words })).plan.map((row: Row) => row.title);
  const call = { title: 'Call Abdi', body: '0911', channel: 'appointment_channel', payload: 'qvl|todo|todo|' };

  await say(first, { ...call, number: 5, at: at(60) }, { ...call, number: 6, at: at(60), title: 'Cancelled' });
  // The second phone had no network when it planned this: the first one has spoken since.
  expect(await say(second, { number: 5, at: at(30), title: 'Old', ago: 60_000 })).toEqual(['Call Abdi', 'Cancelled']);
  // No time means cancelled. The row stays behind with the moment it was said, which is how the
  // next line's word, a minute older, is known to be outdated.
  expect(await say(second, { number: 6 })).toEqual(['Call Abdi']);
  expect(await say(first, { number: 6, at: at(60), title: 'Older than its end', ago: 60_000 })).toEqual(['Call Abdi']);
  expect(await say(other)).toEqual([]);
  // The server's clock ran ahead when this was planned.
  await say(first, { number: 9, at: at(60), title: 'Planned tomorrow' });
  // A moment said more than a minute in the future gives way to any new word; otherwise this entry
  // could not be cancelled until tomorrow.
  await database.rows(sql`update planned_notifications set said_at = now() + interval '1 day' where number = 9`);
  expect(await say(first, { number: 9 })).toEqual(['Call Abdi']);
  const morning = { number: 7, at: at(-24 * 60), title: 'Morning', daily: true };
  const missed = { number: 8, at: at(-3 * 60), title: 'Due while the server was down' };
  // The missed one is still listed, as the plan reaches back a day, but it is three hours late and
  // pushes stop at two.
  expect(await say(second, morning, missed)).toEqual(['Morning', missed.title, 'Call Abdi']);

  const pass = (minutes: number) =>
    database.rows(sql`update planned_notifications set at = at - ${minutes}::int * interval '1 minute'`);
  const sent = () => phones.map((each) => each.read().map(({ title }) => title));
  // The push runs after the answer has gone out, hence the waiting. `Morning`, planned 24 hours
  // back, moves on by two days to tomorrow, and the push carries that time less 24 hours, which is
  // about now and so not late.
  await vi.waitFor(() => expect(sent()).toEqual([['Morning'], ['Morning'], []]));
  // The call planned in 60 minutes is now due since one. The first look sends and closes it, so
  // the second finds nothing.
  await pass(61);
  await pushPlanned(database);
  await pushPlanned(database);
  expect(sent()).toEqual([['Morning', 'Call Abdi'], ['Morning', 'Call Abdi'], []]);
  expect(phones[0]?.read()[1]).toMatchObject({ ...call, type: 'planned', number: 5, to: first.id });
  // Tomorrow's `Morning` was already brought 61 minutes nearer, so a further day makes it 61
  // minutes late, which is still within the two hours.
  await pass(24 * 60);
  await pushPlanned(database);
  expect(sent()[0]).toEqual(['Morning', 'Call Abdi', 'Morning']);
});

test('nothing of live sessions is sent to a phone that wants none', async () => {
  const ibo = await signIn('ibo');
  const quiet = phone('/quiet');
  await ibo.post('/notifications/register_token.php', { token: quiet.token, live_alerts_disabled: true });
  // The first is held back for its type, which begins with `live`, the second for its link; the
  // plain event passes.
  for (const notice of [{ type: 'live_call' }, { type: 'event', link_type: 'live' }, { type: 'event' }])
    await tell(ibo.id, { ...notice, title: notice.type });
  expect(quiet.read()).toMatchObject([{ type: 'event' }]);
});
