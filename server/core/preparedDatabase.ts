import { spawnSync } from 'node:child_process';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import pg from 'pg';
import type { TestProject } from 'vitest/node';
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
  }
}

/** Once per test run: a database with all tables and the demo organisation. */
export default async function prepare(project: TestProject) {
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

/** A PostgreSQL server of the tests' own, reached over a socket in its folder. */
async function preparePostgres(project: TestProject) {
  const folder = await mkdtemp(join(tmpdir(), 'postgres-'));
  // PostgreSQL refuses to run as root.
  const asUser = process.getuid?.() === 0 ? ['runuser', '-u', 'postgres', '--'] : [];
  const run = (...command: string[]) => {
    const [program = '', ...rest] = [...asUser, ...command];
    const { status, stderr } = spawnSync(program, rest, { stdio: ['ignore', 'ignore', 'pipe'] });
    if (status !== 0) throw new Error(`${command[0]}: ${stderr}`);
  };
  if (asUser.length) spawnSync('chown', ['postgres', folder]);
  const programs = process.env.POSTGRES_BIN ?? '';
  run(
    join(programs, 'initdb'),
    '-D',
    join(folder, 'data'),
    '-U',
    'postgres',
    '-A',
    'trust',
    '-E',
    'UTF8',
    '--locale=C',
  );
  const options = `-k ${folder} -c listen_addresses= -c fsync=off -c max_connections=300`;
  run(join(programs, 'pg_ctl'), '-D', join(folder, 'data'), '-l', join(folder, 'log'), '-w', '-o', options, 'start');
  const url = `postgresql://postgres@${encodeURIComponent(folder)}`;
  const client = new pg.Client(`${url}/postgres`);
  await client.connect();
  await client.query('create database prepared');
  await client.end();
  const database = await openDatabase({ url: `${url}/prepared` });
  await bringTablesUpToDate(database);
  await fillWhenEmpty(database);
  await database.close();
  project.provide('preparedDatabase', '');
  project.provide('postgres', url);
  return async () => {
    run(join(programs, 'pg_ctl'), '-D', join(folder, 'data'), '-m', 'immediate', 'stop');
    await rm(folder, { recursive: true, force: true });
  };
}
