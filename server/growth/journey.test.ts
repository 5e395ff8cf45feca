/*
 * Checks over HTTP that a journey of ninety days keeps its start, its routines and their daily
 * counts right when phones send stale, repeated or unreadable data. One server and one database
 * serve the three tests, so a test may meet rows that were there before it. Time passes by moving
 * `started_on` back in the table, after which the next request reads a later day.
 */
import { expect, test } from 'vitest';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { database, signIn } = await startTestServer();
const routinesPath = '/journey90/routines.php';
const journey = {
  target_bonus: '100,000',
  target_rank: 'Gold',
  target_ibo: '20',
  signature: 'Hana',
  material_ready: true,
  schedule_set: true,
  completed_days: [],
};
/** As if this member had started so many days earlier. */
const move = (member: number, days: number) =>
  database.rows(sql`update journeys set started_on = started_on - ${days}::int where member_id = ${member}`);

test('the calendar counts the days, and a phone that knows of no running journey changes nothing', async () => {
  const phone = await signIn('ibo');
  const { data: before } = await phone.get('/journey/get.php');
  expect(before).toMatchObject({ is_locked: false, start_date: null, current_day: 1, completed_days: [] });

  const { data: written } = await phone.post('/journey/save.php', { ...journey, is_locked: false });
  expect(written).toMatchObject({ ...journey, is_locked: false, start_date: null, current_day: 1 });
  const { data: started } = await phone.post('/journey/save.php', { ...journey, is_locked: true });
  const { start_date } = started;
  expect(started).toMatchObject({
    ...journey,
    is_locked: true,
    start_date: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    current_day: 1,
    total_participants: before.total_participants + 1,
  });
  await move(phone.id, 10);
  // `start_date` is the date from before the move and no longer matches the row. It is enough,
  // because the server only asks whether a first day was sent. The second 3 is dropped, and ten
  // days after the start make day 11.
  const saved = { ...journey, is_locked: true, start_date, completed_days: [3, 1, 11, 3] };
  expect((await phone.post('/journey/save.php', saved)).data).toMatchObject({
    completed_days: [3, 1, 11],
    current_day: 11,
  });
  // With neither `start_date` nor `was` in the body, the condition of the update is false for a
  // running journey. The answer is still a normal one that carries the kept state.
  for (const is_locked of [false, true]) {
    const { data } = await phone.post('/journey/save.php', { is_locked, signature: 'Other' });
    expect(data).toMatchObject({ is_locked: true, signature: 'Hana', completed_days: [3, 1, 11], current_day: 11 });
  }
  await move(phone.id, 110);
  const { data: after } = await phone.get('/journey/get.php');
  // The start now lies 120 days back, which would be day 121, but the calendar stops at 90.
  // Participants are counted from starts within the last 90 days, so this member has dropped out
  // of the total again.
  expect(after).toMatchObject({ current_day: 90, total_participants: before.total_participants });
  expect((await phone.post('/journey/save.php', { ...saved, completed_days: [91] })).status).toBe(400);
});

const routine = {
  routine_key: 'prospect',
  name: 'Find',
  icon_key: 'person_add',
  color_key: 'emerald',
  target_count: 3,
};

test('a journey starts with its routines, or neither is locked', async () => {
  const phone = await signIn('leader');
  await database.rows(sql`delete from journeys where member_id = ${phone.id}`);
  await database.rows(sql`delete from journey_routines where member_id = ${phone.id}`);
  const start = (changes: object) =>
    phone.post('/journey/save.php', { ...journey, is_locked: true, was: {}, routines: [routine], ...changes });
  const areLocked = async () =>
    Promise.all(['/journey/get.php', routinesPath].map(async (path) => (await phone.get(path)).data.is_locked));
  // The routines are written before the signature is read, and its 201 characters are refused.
  // That both stay unlocked below shows that the refusal also undoes the routines.
  expect((await start({ signature: 'x'.repeat(201) })).status).toBe(400);
  expect((await start({ routines: [] })).status).toBe(400);
  expect(await areLocked()).toEqual([false, false]);
  expect(await start({})).toMatchObject({ data: { is_locked: true }, routines: { routines: [routine] } });
  expect(await areLocked()).toEqual([true, true]);
});

test('routines are saved once, and their counts belong to one member and one day', async () => {
  const [phone, other] = [await signIn('trainee'), await signIn('leader')];
  const save = (routines: object[]) => phone.post(routinesPath, { action: 'save', routines });
  expect((await save([])).status).toBe(400);
  expect((await phone.get(routinesPath)).data).toMatchObject({ routines: [], is_locked: false });

  const { data } = await save([routine, { ...routine, routine_key: 'custom_1', name: 'Read', target_count: 1 }]);
  expect(data).toMatchObject({
    is_locked: true,
    routines: [routine, { name: 'Read', sort_order: 1, is_locked: true }],
  });
  // Whoever missed the answer sends them again, and can go on.
  const [again, together] = await Promise.all([save([routine]), save([routine, routine, routine])]);
  expect([again.data, together.data]).toEqual([data, data]);

  await phone.post('/journey/save.php', { ...journey, is_locked: true });
  const [{ id }] = data.routines;
  const log = (day_number: number, count: number, by = phone) =>
    by.post(routinesPath, { action: 'log', routine_id: id, day_number, count });
  // `count` is the new total of the day and not a step: 1 and then 2 leave 2. The 9 for day 2 is
  // cut to the routine's target of 3.
  await log(1, 1);
  await log(1, 2);
  await log(2, 9);
  expect((await log(1, 3, other)).status).toBe(404);
  expect((await log(0, 1)).status).toBe(400);
  const counts = async () => {
    const { today_completions: now, later_completions: later } = (await phone.get(routinesPath)).data;
    return { now, later };
  };
  expect(await counts()).toEqual({ now: { [id]: 2 }, later: { 2: { [id]: 3 } } });
  await move(phone.id, 1);
  // Day 2 is now the current one: its 3 moves from later to now, and the 2 of day 1 is no longer
  // listed.
  expect(await counts()).toEqual({ now: { [id]: 3 }, later: {} });
});
