import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, inject, test } from 'vitest';
import { openDatabase } from './database';
import { bounded, sql } from './sql';
import { startTestServer } from './testServer';

test('a failed query leaves the database usable', async () => {
  const { database } = await startTestServer();
  const count = () => database.row(sql`select count(*)::int as count from members`);
  const before = await count();
  await expect(database.rows(sql`select nothing from members`)).rejects.toThrow('nothing');
  expect(await count()).toEqual(before);
});

test('a list ends where its texts would be too much at once', async () => {
  const { database } = await startTestServer();
  const rows = await database.rows(
    bounded(sql`select n, repeat('ሰ', 10000) as text from generate_series(1, 500) n order by n desc limit 400`),
  );
  expect(rows.map(({ n }) => n)).toEqual(Array.from({ length: 33 }, (_, place) => 500 - place));
});

test.skipIf(inject('postgres'))(
  'an embedded database belongs to one process at a time',
  async () => {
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
  },
  60_000,
);
