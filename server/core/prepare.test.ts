/*
 * Runs the start of the server against real databases and checks what it changes and when it
 * refuses. The first test alters the recorded hashes and runs the steps again, the second prepares
 * one database three times under other settings, and the third opens addresses that cannot serve.
 * The settings are one shared object, so they are set just before the call that reads them.
 */
import { expect, inject, test } from 'vitest';
import { openDatabase } from './database';
import { openReadyDatabase, prepared } from './prepare';
import { settings } from './settings';
import { sql } from './sql';
import { bringTablesUpToDate } from './steps';
import { startTestServer } from './testServer';

test('a table file that has changed since it was run is named, and nothing starts', async () => {
  const { database } = await startTestServer();
  const hashes = () => database.rows(sql`select name, hash from steps order by name`);
  const before = await hashes();
  // As databases are from before there were hashes.
  await database.rows(sql`update steps set hash = null`);
  // A null hash must not count as a change: this call has to fill in the same values again.
  await bringTablesUpToDate(database);
  expect(await hashes()).toEqual(before);

  // A row may be without a hash, so the last one that has one is taken.
  const changed = before.findLast(({ hash }) => hash)?.name;
  await database.rows(sql`update steps set hash = 'of another text' where name = ${changed}`);
  await expect(bringTablesUpToDate(database)).rejects.toThrow(`server/tables/${changed} has changed`);
});

test('a mistyped first administrator is put right by the settings, until somebody has signed in', async () => {
  const database = await openDatabase();
  const startWith = async (adminEmail: string) => {
    Object.assign(settings, { demo: false, adminEmail, adminPassword: 'our shop 27' });
    await prepared(database);
    return (await database.rows(sql`select email from members`)).map(({ email }) => email);
  };
  expect(await startWith('yuo@example.org')).toEqual(['yuo@example.org']);
  // The only member has never signed in, so the update applies, and the address is stored in lower
  // case.
  expect(await startWith('You@example.org')).toEqual(['you@example.org']);
  await database.rows(sql`update members set last_login_at = now()`);
  // With `last_login_at` set, the update matches no row and the old address stays.
  expect(await startWith('other@example.org')).toEqual(['you@example.org']);
  await database.close();
});

test.skipIf(!inject('postgres'))(
  'a PostgreSQL database that cannot hold the app is refused, with what to do',
  async () => {
    const { database } = await startTestServer();
    await database.script("create database unfit encoding 'SQL_ASCII' template template0");
    // It may log in but owns nothing, so preparing fails with a permission error, which
    // `openReadyDatabase` answers with how to create a database.
    await database.script('create role stranger login');
    const cases = [
      ['/unfit', "in SQL_ASCII, not in UTF-8. .* encoding 'UTF8'"],
      ['/missing', 'DATABASE_URL: database "missing" does not exist. .*create database'],
      ['/prepared?user=stranger', 'DATABASE_URL: permission denied .*owner'],
    ] as const;
    for (const [path, line] of cases) {
      settings.databaseUrl = inject('postgres') + path;
      await expect(openReadyDatabase()).rejects.toThrow(new RegExp(line));
    }
  },
);
