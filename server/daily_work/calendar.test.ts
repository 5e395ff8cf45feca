import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { remindOfEntries } from './calendar';

const { database, signIn } = await startTestServer();
const leader = await signIn('leader@example.org');
const ibo = await signIn('ibo@example.org');
const trainee = await signIn('trainee@example.org');
const stranger = await signIn('leader2@example.org');
const admin = await signIn('admin@example.org');
await database.rows(sql`delete from calendar_entries`);
await database.rows(sql`update members set created_at = '2026-01-01'`);

type Member = typeof leader;
const entry = { title: 'ስልጠና', description: '', date: '2026-03-31', time: '23:30', reminder: true };
const add = async (member: Member, more: Row = {}): Promise<Row> =>
  (await member.post('/calendar/create.php', { ...entry, ...more })) as Row;
const titles = async (member: Member, month = '2026-03') =>
  ((await member.get(`/calendar/list.php?month=${month}`)).events as Row[]).map(({ title }) => title);

test('an entry stands in its own month in Addis Ababa, for its member alone, until it is deleted', async () => {
  const { event } = await add(ibo, { title: ' Call Hawi ' });
  expect(event).toMatchObject({ ...entry, title: 'Call Hawi', completed: false, is_mine: true, source: '' });
  expect(await titles(ibo)).toContain('Call Hawi');
  expect(await titles(ibo, '2026-04')).not.toContain('Call Hawi');
  expect(await titles(leader)).not.toContain('Call Hawi');
  for (const path of ['update', 'delete'])
    expect(await leader.post(`/calendar/${path}.php`, { id: event.id, completed: true })).toMatchObject({
      status: 404,
    });
  expect(await ibo.post('/calendar/delete.php', { id: event.id })).toMatchObject({ success: true });
  expect(await titles(ibo)).not.toContain('Call Hawi');
  for (const wrong of [{ title: ' ' }, { date: '2026-02-30' }, { date: '' }, { time: '25:00' }])
    expect(await add(ibo, wrong)).toMatchObject({ status: 400 });
});

test('a broadcast reaches the downline, or everybody; each ticks it for themselves, its author takes it back', async () => {
  expect(await add(ibo, { is_global: true })).toMatchObject({ status: 403 });
  const { event } = await add(leader, { title: 'Team day', is_global: true });
  expect(event.is_event).toBe(true);
  await add(admin, { title: 'Convention', is_global: true });
  for (const [member, expected] of [
    [leader, ['Team day', 'Convention']],
    [ibo, ['Team day', 'Convention']],
    [trainee, ['Team day', 'Convention']],
    [stranger, ['Convention']],
    [admin, ['Convention']],
  ] as const)
    expect(await titles(member)).toEqual(expected);

  const ticked = await ibo.post('/calendar/update.php', { id: event.id, completed: true });
  expect(ticked.event).toMatchObject({ completed: true, is_mine: false });
  const [seen] = (await trainee.get('/calendar/list.php?month=2026-03')).events as Row[];
  expect(seen).toMatchObject({ title: 'Team day', completed: false });
  expect(await ibo.post('/calendar/delete.php', { id: event.id })).toMatchObject({ status: 404 });

  // What was over before somebody joined is no task of theirs.
  await database.rows(sql`update members set created_at = '2026-04-01' where id = ${trainee.id}`);
  expect(await titles(trainee)).toEqual([]);

  const status = (now: string) => database.rows(sql`update members set status = ${now} where id = ${leader.id}`);
  await status('blocked');
  expect(await titles(ibo)).toEqual(['Convention']);
  await status('active');
  await leader.post('/calendar/delete.php', { id: event.id });
  expect(await titles(ibo)).toEqual(['Convention']);
});

test('an appointment stands once, where it is now, and says what became of it', async () => {
  await database.rows(sql`delete from prospects where owner_id = ${ibo.id}`);
  const sent = { full_name: 'Hawi Tolosaa', phone: '0911223344', appointment_date: '2099-01-31T23:30:00' };
  const { id } = (await ibo.post('/prospect/create.php', sent)).data as Row;
  const shown = async (month: string) => (await ibo.get(`/calendar/auto.php?month=${month}`)).events as Row[];
  const change = (fields: Row) => ibo.post('/prospect/update.php', { id, ...fields });
  expect(await shown('2099-01')).toMatchObject([
    { title: 'Hawi Tolosaa', date: '2099-01-31', time: '23:30', source: 'appointment', link_id: id, completed: false },
  ]);
  const outcome = { action: 'outcome', id, result: 'thinking', next_at: '2099-02-01T00:00:00' };
  await ibo.post('/prospect/activity.php', outcome);
  expect(await shown('2099-01')).toEqual([]);
  expect(await shown('2099-02')).toMatchObject([{ date: '2099-02-01', time: '00:00', source: 'followup' }]);
  await change({ status: 'contacted' });
  expect(await shown('2099-02')).toMatchObject([{ completed: true }]);
  await change({ status: 'hold' });
  expect(await shown('2099-02')).toEqual([]);
});

test('a reminder rings once at its time, for everybody who has not ticked it', async () => {
  await database.rows(sql`delete from calendar_entries`);
  const { event } = await add(leader, { title: 'Team day', is_global: true });
  const { event: silent } = await add(leader, { title: 'Silent', reminder: false });
  await ibo.post('/calendar/update.php', { id: event.id, completed: true });
  const told = async () =>
    (
      await database.rows(
        sql`select member_id from notifications where title::text like '%Team day%' or title::text like '%Silent%'`,
      )
    ).map((row) => row.member_id);
  const at = (moment: ReturnType<typeof sql>) =>
    database.rows(sql`
      update calendar_entries set at = ${moment}, created_at = now() - interval '1 day' where id in (${event.id}, ${silent.id})`);
  for (const moment of [sql`now() + interval '5 minutes'`, sql`now() - interval '5 hours'`]) {
    await at(moment);
    await remindOfEntries(database);
    expect(await told()).toEqual([]);
  }
  await at(sql`now()`);
  await remindOfEntries(database);
  await remindOfEntries(database);
  const members = await told();
  expect(members).toEqual(expect.arrayContaining([leader.id, trainee.id]));
  expect(members).toHaveLength(new Set(members).size);
  for (const other of [ibo, stranger]) expect(members).not.toContain(other.id);
});

test('what is broadcast is told at once to those who see it, and leads to its day', async () => {
  const date = new Date(Date.now() + 40 * 86_400_000).toISOString().slice(0, 10);
  const { event } = await add(leader, { title: 'Team trip', date, is_global: true });
  const told = () =>
    database.rows(sql`
      select m.handle, n.is_read from notifications n join members m on m.id = n.member_id
      where n.type = 'calendar' and n.link_id = ${event.id} and m.handle in ('leader', 'ibo', 'trainee', 'leader2')
      order by m.handle`);
  expect(await told()).toEqual([
    { handle: 'ibo', is_read: false },
    { handle: 'trainee', is_read: false },
  ]);
  expect((await trainee.get(`/calendar/list.php?id=${event.id}`)).events).toMatchObject([{ title: 'Team trip', date }]);
  expect(await stranger.get(`/calendar/list.php?id=${event.id}`)).toMatchObject({ status: 404 });

  // It is moved: nobody is left with the old day, and who has read of that hears of the new one.
  await database.rows(sql`update notifications set is_read = true where type = 'calendar' and member_id = ${ibo.id}`);
  const lines = async () =>
    ((await ibo.get('/notifications/list.php')).data as Row[])
      .filter(({ link_id }) => Number(link_id) === event.id)
      .map(({ title, is_read }) => [title, Boolean(is_read)]);
  const change = (more: Row) =>
    leader.post('/calendar/create.php', { ...entry, date, is_global: true, id: event.id, ...more });
  await change({ title: 'Team trip', description: 'Bring water' });
  expect(await lines()).toEqual([['📅 Team trip', true]]);
  await change({ title: 'Trip to Adama', time: '11:00' });
  expect(await lines()).toEqual([['📅 Trip to Adama', false]]);
  await leader.post('/calendar/delete.php', { id: event.id });
  expect((await told()).every(({ is_read }) => is_read)).toBe(true);
});

test('nobody can fill the calendars of a whole team', async () => {
  const answers = [];
  for (let times = 0; times < 31; times++)
    answers.push(await add(stranger, { title: `${times}`, date: '2026-05-01', is_global: true }));
  expect(answers.filter(({ success }) => success)).toHaveLength(30);
  expect(answers.at(-1)).toMatchObject({ status: 429 });
});
