import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, inject, test } from 'vitest';
import { type Connection, openDatabase } from './database';
import { bounded, sql } from './sql';
import { startTestServer } from './testServer';

test('a failed query leaves the database usable', async () => {
  const { database } = await startTestServer();
  const count = () => database.row(sql`select count(*)::int as count from members`);
  const before = await count();
  await expect(database.rows(sql`select nothing from members`)).rejects.toThrow('nothing');
  expect(await count()).toEqual(before);
});

test.skipIf(!inject('postgres'))('two transactions that wait for each other both succeed', async () => {
  const { database } = await startTestServer();
  const [one, other] = (await database.rows(sql`select id from members order by id limit 2`)).map(({ id }) => id);
  const touch = (...ids: number[]) =>
    database.transaction(async (db) => {
      for (const id of ids) {
        await db.rows(sql`update members set city = city || '.' where id = ${id}`);
        await new Promise((resolve) => setTimeout(resolve, 100));
      }
    });
  await Promise.all([touch(one, other), touch(other, one)]);
  const cities = await database.rows(sql`select city from members where id in (${one}, ${other})`);
  expect(cities.map(({ city }) => city.slice(-2))).toEqual(['..', '..']);
});

test('of two that store the same for the first time, the second finds it', async () => {
  const { database } = await startTestServer();
  const add = () =>
    database.transaction(async (db) => {
      if (await db.row(sql`select from handles where handle = 'same'`)) return 'found';
      await new Promise((resolve) => setTimeout(resolve, 100));
      await db.rows(sql`insert into handles (handle, member_id) select 'same', min(id) from members`);
      return 'added';
    });
  expect((await Promise.all([add(), add()])).sort()).toEqual(['added', 'found']);
});

test('queries go on after another server has brought the tables up to date', async () => {
  const { database } = await startTestServer();
  await database.script('create table things (word text); insert into things values (1)');
  const read = (db: Connection) => db.rows(sql`select * from things`);
  // Each on a connection of its own, where there are several.
  const all = () => Promise.all([1, 2, 3, 4, 5].flatMap(() => [database.transaction(read), read(database)]));
  await all();
  await database.script('alter table things add more int');
  expect(await all()).toEqual(Array(10).fill([{ word: '1', more: null }]));
});

test('a list ends where its texts would be too much at once', async () => {
  const { database } = await startTestServer();
  const rows = await database.rows(
    bounded(sql`select n, repeat('ሰ', 10000) as text from generate_series(1, 500) n order by n desc limit 400`),
  );
  expect(rows.map(({ n }) => n)).toEqual(Array.from({ length: 33 }, (_, place) => 500 - place));
});

test.skipIf(inject('postgres'))('an embedded database belongs to one process at a time', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'database-'));
  const first = await openDatabase({ folder });
  await first.script('create table kept (word text)');
  await first.rows(sql`insert into kept values (${'ሰላም'})`);
  await expect(openDatabase({ folder })).rejects.toThrow('Another process is using the database');
  await first.close();
  const second = await openDatabase({ folder });
  expect(await second.rows(sql`select word from kept`)).toEqual([{ word: 'ሰላም' }]);
  await second.close();
  rmSync(folder, { recursive: true });
});
