/*
 * Thirty writers keep saving prospects while PostgreSQL is halted and started again twice, and the
 * test notes each id acknowledged with 200 and the last message of each other status. Before each
 * halt a second member opens a request for news, which must outlast the outage. At the end the
 * noted ids are compared with the table.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { afterAll, expect, inject, test } from 'vitest';
import { createPostgresDatabase, type Postgres, startPostgres } from '../../tools/postgres';
import { notifyFromJob } from '../notifications/notify';
import { openReadyDatabase } from './prepare';
import { settings } from './settings';
import { sql } from './sql';
import { startTestServer } from './testServer';

let postgres: Postgres | undefined;
afterAll(() => postgres?.stop());

test.skipIf(!inject('postgres'))(
  'PostgreSQL stops under load and comes back: 503 meanwhile, nothing acknowledged is missing, and who waits for news gets them',
  async () => {
    postgres = await startPostgres();
    Object.assign(settings, { databaseUrl: await createPostgresDatabase(postgres.url, 'outage'), demo: true });
    // Halted before anything connects, so `openReadyDatabase` has to wait for the start that
    // follows.
    postgres.halt();
    const opening = openReadyDatabase(); // waits
    await pause(100);
    postgres.start();
    const { address, database, signIn } = await startTestServer(undefined, await opening);
    const { get, post } = await signIn('ibo@example.org');

    let loaded = true;
    // Shared by all writers: `phone++` runs without an await in between, so no two send the same
    // number.
    let phone = 911_000_000;
    const appointment_date = `${new Date().getFullYear() + 1}-01-01T10:00:00`;
    const kept: number[] = [];
    const refused = new Map<number, string>();
    const save = async () => {
      while (loaded) {
        const prospect = { full_name: 'ሄኖክ በቀለ', phone: `+251${phone++}`, appointment_date };
        const { status, data, message } = await post('/prospect/create.php', prospect);
        if (status === 200) kept.push(data.id);
        else refused.set(status, message);
        await pause(100); // quick machines would reach the limit for what a member saves
      }
    };
    const load = Array.from({ length: 30 }, save);
    const other = await signIn('office@example.org');
    const inbox = '/notifications/list.php?limit=1&known=';
    for (let outage = 1; outage <= 2; outage++) {
      const before = kept.length;
      await database.rows(sql`delete from tries`);
      // In the second round this also shows that saving goes on after the first outage.
      await expect.poll(() => kept.length, { timeout: 20_000 }).toBeGreaterThan(before + 100);
      refused.clear();
      // The inner call fetches the current `mark`; sent back as `known`, it leaves the outer
      // request nothing new to answer with.
      const news = other.get(inbox + (await other.get(inbox)).mark);
      await pause(1000); // the server holds it
      postgres.halt();
      await expect.poll(() => refused.size).toBeGreaterThan(0);
      expect(await get('/prospect/list.php', 'am')).toMatchObject({ status: 503, message: /ትንሽ ቆይተው ይሞክሩ/ });
      const page = await fetch(`${address}/u/ibo?lang=en`);
      expect([page.status, await page.text()]).toEqual([503, expect.stringContaining('<h1>The server cannot answer')]);
      postgres.start();
      await expect.poll(async () => (await get('/prospect/list.php')).status).toBe(200);
      // Keyed by status, so this one entry proves that no writer got anything but 503 since the
      // `clear`.
      expect([...refused]).toEqual([[503, expect.stringContaining('try again')]]);
      await notifyFromJob(database, other.id, { type: 'news', title: `Outage ${outage}` });
      expect(await news).toMatchObject({ data: [{ title: `Outage ${outage}` }] });
    }
    loaded = false;
    // Answers still under way may add to `kept`, so the comparison waits for them.
    await Promise.all(load);
    // Rows saved without an acknowledgement don't count here: only ids in `kept` are looked for.
    const missing = await database.rows(sql`
      select id from unnest(${kept}::int[]) id where id not in (select id from prospects)`);
    expect(missing).toEqual([]);
  },
);
