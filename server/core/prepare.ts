import { existsSync, renameSync, rmSync } from 'node:fs';
import { type Database, openDatabase } from './database';
import { fillWhenEmpty } from './demo';
import './features';
import { dataPath, settings } from './settings';
import { bringTablesUpToDate } from './steps';

const folder = dataPath('database');

async function prepared(database: Database): Promise<Database> {
  await bringTablesUpToDate(database);
  if (settings.demo) await fillWhenEmpty(database);
  return database;
}

export const needsCreating = (): boolean => !settings.databaseUrl && !existsSync(folder);

/** Makes the embedded database; whole or not at all, also when the start is broken off. */
export async function createDatabase(): Promise<void> {
  rmSync(`${folder}.new`, { recursive: true, force: true });
  await (await prepared(await openDatabase({ folder: `${folder}.new` }))).close();
  renameSync(`${folder}.new`, folder);
}

export const openReadyDatabase = async (): Promise<Database> =>
  prepared(await openDatabase(settings.databaseUrl ? { url: settings.databaseUrl } : { folder }));
