import { existsSync, renameSync, rmSync } from 'node:fs';
import pg from 'pg';
import { type Database, DatabaseAway, openDatabase, type Row, takeFolder } from './database';
import { fillWhenEmpty } from './demo';
import './features';
import { addMember } from './members';
import { hashPassword } from './passwords';
import { CannotStart, dataPath, settings } from './settings';
import { sql } from './sql';
import { bringTablesUpToDate } from './steps';
import { markEmptyFolder } from './unnamedFiles';

const folder = dataPath('database');

const howToCreate =
  "This makes the right one for a user quorvella: create database quorvella owner quorvella encoding 'UTF8' locale 'C.UTF-8' template template0";

/** In any other encoding than UTF-8, Ethiopic texts are cut within a letter, and can't be read any more. */
async function checkDatabase(database: Database): Promise<void> {
  const { encoding, version } = (await database.row(sql`
    select current_setting('server_encoding') as encoding, current_setting('server_version') as version`)) as Row;
  if (encoding !== 'UTF8')
    throw new CannotStart(`The database of DATABASE_URL keeps its texts in ${encoding}, not in UTF-8. ${howToCreate}`);
  if (Number.parseInt(version, 10) < 15)
    throw new CannotStart(`DATABASE_URL leads to PostgreSQL ${version}. It has to be 15 or later.`);
}

/** A database that is ready for members, by the settings: with the demo organisation, or with a first administrator. */
export async function prepared(database: Database): Promise<Database> {
  await checkDatabase(database);
  await bringTablesUpToDate(database);
  await markEmptyFolder(database);
  if (settings.demo) await fillWhenEmpty(database);
  if (settings.adminEmail && settings.adminPassword) await makeFirstMember(database);
  return database;
}

/** Who has mistyped the settings corrects them: they count until somebody has signed in. */
async function makeFirstMember(database: Database): Promise<void> {
  const password = await hashPassword(settings.adminPassword);
  await database.transaction(async (db) => {
    await db.rows(sql`select pg_advisory_xact_lock(2)`);
    const email = settings.adminEmail.toLowerCase();
    if (!(await db.row(sql`select 1 from members limit 1`)))
      await addMember(db, { full_name: 'Admin', email, password, role: 'super_admin' });
    else
      await db.rows(sql`
        update members set email = ${email}, password = ${password}
        where last_login_at is null and (select count(*) from members) = 1`);
  });
}

export const needsCreating = (): boolean => !settings.databaseUrl && !existsSync(folder);

/** Makes the embedded database; whole or not at all, also when the start is broken off. */
export async function createDatabase(): Promise<void> {
  const leaveFolder = await takeFolder(folder);
  if (needsCreating()) {
    rmSync(`${folder}.new`, { recursive: true, force: true });
    await (await prepared(await openDatabase({ folder: `${folder}.new` }))).close();
    renameSync(`${folder}.new`, folder);
  }
  await leaveFolder();
}

/** After a restart of the machine the database may come up later than this server, which waits for it. */
export async function openReadyDatabase(): Promise<Database> {
  if (!settings.databaseUrl) return prepared(await openDatabase({ folder }));
  const database = await openDatabase({ url: settings.databaseUrl });
  for (;;) {
    try {
      return await prepared(database);
    } catch (error) {
      const code = error instanceof pg.DatabaseError ? error.code : '';
      if (code?.startsWith('28')) throw new CannotStart(`DATABASE_URL: ${(error as Error).message}.`);
      // There is no such database, or it belongs to somebody else.
      if (code === '3D000' || code === '42501')
        throw new CannotStart(`DATABASE_URL: ${(error as Error).message}. ${howToCreate}`);
      if (!(error instanceof DatabaseAway)) throw error;
      await new Promise((resolve) => setTimeout(resolve, 1000));
    }
  }
}
