import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { TestProject } from 'vitest/node';
import { dayOf } from '../../common/clock';
import { createPostgresDatabase, startPostgres } from '../../tools/postgres';
import { openDatabase } from './database';
import { fillWhenEmpty } from './demo';
import './features';
import { bringTablesUpToDate } from './steps';

declare module 'vitest' {
  interface ProvidedContext {
    /** A file with the embedded database, for each test file to copy. */
    preparedDatabase: string;
    /** The address of a PostgreSQL server with the database `prepared`; empty for tests on the embedded one. */
    postgres: string;
    /** The day, in Addis Ababa, that is today in it. */
    preparedOn: string;
  }
}

/** Once per test run: a database with all tables and the demo organisation. */
export default async function prepare(project: TestProject) {
  project.provide('preparedOn', dayOf());
  return project.name === 'postgresql' ? preparePostgres(project) : prepareEmbedded(project);
}

async function prepareEmbedded(project: TestProject) {
  const database = await openDatabase();
  await bringTablesUpToDate(database);
  await fillWhenEmpty(database);
  const folder = await mkdtemp(join(tmpdir(), 'prepared-'));
  const file = join(folder, 'database.tar');
  await writeFile(file, Buffer.from(await ((await database.copy()) as Blob).arrayBuffer()));
  await database.close();
  project.provide('preparedDatabase', file);
  project.provide('postgres', '');
  return () => rm(folder, { recursive: true });
}

async function preparePostgres(project: TestProject) {
  const { url, stop } = await startPostgres();
  const database = await openDatabase({ url: await createPostgresDatabase(url, 'prepared') });
  await bringTablesUpToDate(database);
  await fillWhenEmpty(database);
  await database.close();
  project.provide('preparedDatabase', '');
  project.provide('postgres', url);
  return stop;
}
