import { createHash } from 'node:crypto';
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from 'node:fs';
import { join, resolve } from 'node:path';
import type { TestProject } from 'vitest/node';
import { dayOf } from '../../common/clock';
import { createPostgresDatabase, startPostgres } from '../../tools/postgres';
import { type Database, openDatabase } from './database';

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

const folder = resolve('node_modules/.tests/prepared');

/**
 * A database with all tables and the demo organisation stays for later runs: as long as the code that made it is the same,
 * and for an hour, since its times are relative to when it was made.
 */
function nameNow(): string {
  const hash = createHash('sha256').update(new Date().toISOString().slice(0, 13));
  const filesIn = (part: string) =>
    (readdirSync(part, { recursive: true }) as string[]).map((file) => join(part, file));
  for (const file of ['package-lock.json', ...['server', 'common'].flatMap(filesIn).sort()])
    if (statSync(file).isFile() && !file.endsWith('.test.ts')) hash.update(file).update(readFileSync(file));
  return join(folder, hash.digest('hex').slice(0, 16));
}

/** Those with which no run has begun for half an hour: another one may be under way. */
function dropOld(): void {
  for (const file of readdirSync(folder).map((name) => join(folder, name))) {
    const used = statSync(file, { throwIfNoEntry: false })?.mtimeMs;
    if (used && used < Date.now() - 30 * 60_000) rmSync(file, { recursive: true, force: true });
  }
}
const noteUse = (file: string) => utimesSync(file, new Date(), new Date());

async function fill(database: Database): Promise<void> {
  try {
    // Only now: whoever finds one made need not load the whole server.
    const { bringTablesUpToDate } = await import('./steps');
    const { fillWhenEmpty } = await import('./demo');
    await import('./features');
    await bringTablesUpToDate(database);
    await fillWhenEmpty(database);
  } catch (error) {
    // The test runner would say that it has found no tests.
    console.error('Without a demo organisation there are no tests, and it could not be made:', error);
    console.log('0 passed, 1 failed');
    process.exit(1);
  }
}

/** Before each test run. */
export default async function prepare(project: TestProject) {
  project.provide('preparedOn', dayOf());
  const name = nameNow();
  mkdirSync(folder, { recursive: true });
  dropOld();
  return project.name === 'postgresql' ? preparePostgres(project, name) : prepareEmbedded(project, `${name}.tar`);
}

async function prepareEmbedded(project: TestProject, file: string) {
  project.provide('preparedDatabase', file);
  project.provide('postgres', '');
  if (existsSync(file)) return noteUse(file);
  const database = await openDatabase();
  await fill(database);
  // What each copy would carry for nothing: templates for other databases, and a spare log.
  const steps = ['update pg_database set datistemplate = false', 'drop database template0', 'drop database template1'];
  for (const step of [...steps, 'set wal_recycle = off', 'select pg_switch_wal()', 'checkpoint'])
    await database.script(step);
  // Another run may be making the same.
  const written = `${file}.${process.pid}`;
  writeFileSync(written, Buffer.from(await ((await database.copy()) as Blob).arrayBuffer()));
  renameSync(written, file);
  await database.close();
}

async function preparePostgres(project: TestProject, kept: string) {
  const postgres = await startPostgres(kept);
  if (existsSync(kept)) noteUse(kept);
  else {
    const database = await openDatabase({ url: await createPostgresDatabase(postgres.url, 'prepared') });
    await fill(database);
    await database.close();
    postgres.keep(kept);
  }
  project.provide('preparedDatabase', '');
  project.provide('postgres', postgres.url);
  return postgres.stop;
}
