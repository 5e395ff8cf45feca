import { expect, test } from 'vitest';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { database, signIn } = await startTestServer();
const path = '/deep_work/sessions.php';
const minute = 60;
const day = 24 * 60 * minute;

test('a session counts once, on the day on which it was done, and with no more minutes than there were', async () => {
  const phone = await signIn('ibo');
  await database.rows(sql`delete from focus_sessions where member_id = ${phone.id}`);
  /** Sends one and returns the minutes of the last seven days. */
  const record = async (key: string, began_ago: number, ended_ago: number, actual_min: number) => {
    const session = { key, task: ' Calls ', planned_min: 25, actual_min, completed: true, began_ago, ended_ago };
    const { data } = await phone.post(path, session);
    return data.days.map((each: { minutes: number }) => each.minutes);
  };
  await record('a', 4 * day + 25 * minute, 4 * day, 25);
  expect(await record('a', 4 * day + 25 * minute, 4 * day, 25)).toEqual([0, 0, 25, 0, 0, 0, 0]);
  // An hour around the first has 35 minutes left, and then none.
  await record('b', 4 * day + 60 * minute, 4 * day, 60);
  expect(await record('c', 4 * day + 50 * minute, 4 * day + 10 * minute, 40)).toEqual([0, 0, 60, 0, 0, 0, 0]);
  expect(await record('d', 3 * day + 15 * minute, 3 * day, 25)).toEqual([0, 0, 60, 15, 0, 0, 0]);

  const before = await phone.get(path);
  expect(before.data).toMatchObject({ today: { minutes: 0, sessions: 0 }, week: { minutes: 75 }, streak: 0 });
  expect(before.data.recent.map((each: { actual_min: number }) => each.actual_min)).toEqual([15, 35, 25]);
  expect(before.data.recent[0].started_at).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/);

  // Yesterday's keeps the run alive until today is over; another member's don't count.
  for (const ago of [2, 1]) await record(`${ago}`, ago * day + 25 * minute, ago * day, 25);
  expect((await phone.get(path)).data).toMatchObject({ streak: 4 });
  const { data } = await phone.post(path, { actual_min: 25 });
  expect(data).toMatchObject({ today: { minutes: 25, sessions: 1 }, streak: 5 });
  expect((await (await signIn('trainee')).get(path)).data.recent[0]).not.toEqual(data.recent[0]);
});
