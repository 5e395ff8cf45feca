import { randomBytes } from 'node:crypto';
import { mkdirSync, mkdtempSync, openAsBlob, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { afterAll, inject } from 'vitest';
import { dayOf } from '../../common/clock';
import { createPostgresDatabase } from '../../tools/postgres';
import { type Database, openDatabase, type Row } from './database';
import { fillWhenEmpty } from './demo';
import './features';
import { createServer } from './http';
import { dataPath, settings } from './settings';
import { sql } from './sql';
import { bringTablesUpToDate } from './steps';

const { dataFolder: sharedFolder } = settings;

/**
 * Its own copy of the prepared database: embedded, or in a PostgreSQL server. Once midnight has passed since, that has
 * nothing of today, and each test file makes its own.
 */
async function copyPrepared(): Promise<Database> {
  const postgres = inject('postgres');
  const isOfToday = inject('preparedOn') === dayOf();
  const name = `copy_${randomBytes(6).toString('hex')}`;
  const database = await openDatabase({
    url: postgres && (await createPostgresDatabase(postgres, name, isOfToday ? 'prepared' : undefined)),
    copyOf: !postgres && isOfToday ? await openAsBlob(inject('preparedDatabase')) : undefined,
  });
  if (!isOfToday) {
    settings.dataFolder = sharedFolder;
    await bringTablesUpToDate(database);
    await fillWhenEmpty(database);
  }
  return database;
}

const started: (() => Promise<void>)[] = [];

/** All that the file has started. It happens by itself after the last test. */
export async function closeTestServers(): Promise<void> {
  for (const close of started.splice(0)) await close();
}
afterAll(closeTestServers);

/** The real server on a free port, on its own copy of the prepared database unless it is given another. */
export async function startTestServer(appFolder?: string, given?: Database) {
  const database = given ?? (await copyPrepared());
  await useOwnDataFolder(database);
  const server = await createServer(database, appFolder);
  const address = await server.listen({ port: 0, host: '127.0.0.1' });
  const { dataFolder } = settings;
  started.push(async () => {
    await server.close();
    await database.close();
    rmSync(dataFolder, { recursive: true, maxRetries: 5 }); // a last mail may still be on its way there
  });
  return {
    address,
    database,
    signIn: (name: string) => signIn(address, name),
    /** Somebody without an account, with a token that the phone has made up or none. */
    guestWith: (token = '') => callerWith(address, token),
  };
}

export type Caller = ReturnType<typeof callerWith>;
function callerWith(address: string, token = '') {
  const call = async (path: string, body?: Row | FormData, language = 'en') => {
    const isForm = body instanceof FormData;
    const response = await fetch(`${address}/api/v1${path}`, {
      method: body ? 'POST' : 'GET',
      headers: {
        authorization: `Bearer ${token}`,
        'accept-language': language,
        ...(body && !isForm && { 'content-type': 'application/json' }),
      },
      ...(body && { body: isForm ? body : JSON.stringify(body) }),
    });
    return { status: response.status, ...((await response.json()) as Row) } as Row;
  };
  return {
    get: (path: string, language?: string) => call(path, undefined, language),
    post: (path: string, body: Row | FormData, language?: string) => call(path, body, language),
  };
}

/** A demo member who calls the server. */
async function signIn(address: string, name: string) {
  const member = { identifier: name, password: settings.demoPassword };
  const { token, user } = await callerWith(address).post('/auth/login.php', member);
  return { id: user.id as number, token: token as string, ...callerWith(address, token) };
}

const pictures = resolve(dataPath('uploads/made'));
const privateFiles = resolve(dataPath('private'));

/** Uploads and mails of its own, with the demo's files among them. */
async function useOwnDataFolder(database: Database) {
  mkdirSync(pictures, { recursive: true });
  settings.dataFolder = mkdtempSync(join(tmpdir(), 'test-'));
  mkdirSync(dataPath('uploads'));
  symlinkSync(pictures, dataPath('uploads/made'));
  for (const { name } of await database.rows(sql`select name from files`)) {
    mkdirSync(dataPath('private', name.slice(0, 2)), { recursive: true });
    symlinkSync(join(privateFiles, name.slice(0, 2), name), dataPath('private', name.slice(0, 2), name));
  }
}
