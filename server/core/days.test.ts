import { expect, test } from 'vitest';
import { startOf, today } from './days';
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
