import { expect, test } from 'vitest';
import { startOf, today } from './days';
import { everyDayAt, everyMinutes, runDueJobs } from './jobs';
import { sql } from './sql';
import { startTestServer } from './testServer';

test('days begin in Addis Ababa, wherever the database thinks it is', async () => {
  const { database } = await startTestServer();
  const here = new Date().toLocaleDateString('en-CA', { timeZone: 'Africa/Addis_Ababa' });
  // At any moment it is another day in one of these.
  for (const zone of ['Pacific/Kiritimati', 'Pacific/Pago_Pago'])
    await database.transaction(async (db) => {
      await db.rows(sql`select set_config('timezone', ${zone}, true)`);
      const row = await db.row(sql`select ${today} as day, ${startOf(today)} as start`);
      expect(row).toEqual({ day: here, start: new Date(`${here}T00:00:00+03:00`).toISOString() });
    });
});

test('what the server has missed is made up for, and what tells members only until its hour', async () => {
  const { database } = await startTestServer();
  const done: string[] = [];
  for (const [name, until] of [['clears'], ['tells', '24:00'], ['tells at night', '00:00']] as const)
    everyDayAt('00:00', name, async () => done.push(name), until);
  for (const _ of [1, 2]) {
    await runDueJobs(database);
    await database.rows(sql`update jobs set due_at = now() - interval '1 hour' where name ~ '^(clears|tells)'`);
  }
  expect(done).toEqual(['clears', 'tells']);
});

test('a clock that ran ahead and was put right holds up no job, and brings none forward', async () => {
  const { database } = await startTestServer();
  const done: string[] = [];
  everyMinutes(10, 'often', async () => done.push('often'));
  everyDayAt('00:00', 'daily', async () => done.push('daily'));
  await runDueJobs(database);
  for (const [ahead, expected] of [
    ['10 minutes', []],
    ['3 hours', ['often']],
    ['27 hours', ['often', 'daily']],
  ] as const) {
    done.length = 0;
    await database.rows(sql`
      update jobs set due_at = now() + ${ahead}::text::interval where name in ('often', 'daily')`);
    for (const _ of [1, 2]) await runDueJobs(database);
    expect(done).toEqual(expected);
  }
});
