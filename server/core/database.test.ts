import { expect, test } from 'vitest';
import { sql } from './sql';
import { startTestServer } from './testServer';

test('a failed query leaves the database usable', async () => {
  const { database } = await startTestServer();
  const count = () => database.row(sql`select count(*)::int as count from members`);
  const before = await count();
  await expect(database.rows(sql`select nothing from members`)).rejects.toThrow('nothing');
  expect(await count()).toEqual(before);
});
