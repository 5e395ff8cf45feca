import { existsSync, renameSync, rmSync } from 'node:fs';
import { type Database, DatabaseAway, openDatabase } from './database';
import { fillWhenEmpty } from './demo';
import './features';
import { addMember } from './members';
import { hashPassword } from './passwords';
import { dataPath, settings } from './settings';
import { sql } from './sql';
import { bringTablesUpToDate } from './steps';

const folder = dataPath('database');

async function prepared(database: Database): Promise<Database> {
  await bringTablesUpToDate(database);
  if (settings.demo) await fillWhenEmpty(database);
  if (settings.adminEmail && settings.adminPassword) await makeFirstMember(database);
  return database;
}

async function makeFirstMember(database: Database): Promise<void> {
  const password = await hashPassword(settings.adminPassword);
  await database.transaction(async (db) => {
    await db.rows(sql`select pg_advisory_xact_lock(2)`);
    if (!(await db.row(sql`select 1 from members limit 1`)))
      await addMember(db, { full_name: 'Admin', email: settings.adminEmail, password, role: 'super_admin' });
  });
}

export const needsCreating = (): boolean => !settings.databaseUrl && !existsSync(folder);

/** Makes the embedded database; whole or not at all, also when the start is broken off. */
export async function createDatabase(): Promise<void> {
  rmSync(`${folder}.new`, { recursive: true, force: true });
  await (await prepared(await openDatabase({ folder: `${folder}.new` }))).close();
  renameSync(`${folder}.new`, folder);
}

/** After a restart of the machine the database may come up later than this server, which waits for it. */
export async function openReadyDatabase(): Promise<Database> {
  if (!settings.databaseUrl) return prepared(await openDatabase({ folder }));
  const database = await openDatabase({ url: settings.databaseUrl });
  for (;;) {
    try {
      return await prepared(database);
    } catch (error) {
      if (!(error instanceof DatabaseAway)) throw error;
      await new Promise((resolve) => setTimeout(resolve, 1000));
    }
  }
}
