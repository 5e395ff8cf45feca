import { type Database, openDatabase } from './database';
import { fillWhenEmpty } from './demo';
import './features';
import { dataPath, settings } from './settings';
import { bringTablesUpToDate } from './steps';

export async function openReadyDatabase(): Promise<Database> {
  const database = await openDatabase(
    settings.databaseUrl ? { url: settings.databaseUrl } : { folder: dataPath('database') },
  );
  await bringTablesUpToDate(database);
  if (settings.demo) await fillWhenEmpty(database);
  return database;
}
