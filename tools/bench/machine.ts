import { type ChildProcess, spawn } from 'node:child_process';
import { chmodSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import pg from 'pg';
import { createPostgresDatabase, type Postgres, startPostgres } from '../postgres';

/** So that several can measure beside each other, in folders of their own. */
async function freePort(): Promise<number> {
  const server = createServer();
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  const { port } = server.address() as AddressInfo;
  await new Promise((done) => server.close(done));
  return port;
}
export const appPort = await freePort();
const barePort = await freePort();
export const appUrl = `http://127.0.0.1:${appPort}`;
export const bareUrl = `http://127.0.0.1:${barePort}`;

let postgres: Postgres | undefined;
let databaseUrl = '';
const servers = new Set<ChildProcess>();

/**
 * Starts the app's server and the bare one, on a database of their own; returns the process of the first. All of them end
 * with this process, however it ends. So does the browser by itself: started before, it is gone when the folder is removed.
 */
export async function startServers(): Promise<number> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  chmodSync(folder, 0o755); // the database runs as another user
  process.env.TMPDIR = folder;
  process.once('exit', () => {
    for (const { pid } of servers) process.kill(-(pid as number), 'SIGKILL');
    postgres?.stop();
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  });

  postgres = await startPostgres();
  databaseUrl = await createPostgresDatabase(postgres.url, 'bench');
  const settings = { DATABASE_URL: databaseUrl, PORT: String(appPort), DATA_DIR: folder, DEMO: '1' };
  const first = await startServer('dist/server/start.js', settings);
  // Making the demo organisation takes memory that is not to be measured.
  await new Promise((ended) => first.once('exit', ended).kill());
  const { pid } = await startServer('dist/server/start.js', settings);
  await startServer('tools/bench/bareServer.mjs', { DATABASE_URL: databaseUrl, PORT: String(barePort) });
  await fill('members.sql');
  return pid as number;
}

async function startServer(script: string, settings: { PORT: string } & NodeJS.ProcessEnv): Promise<ChildProcess> {
  const server = spawn(process.execPath, [script], {
    env: { ...process.env, ...settings },
    stdio: ['ignore', 'ignore', 'inherit'],
    detached: true, // it ends as a group, with what it has started
  });
  servers.add(server);
  server.once('exit', (code) => {
    servers.delete(server);
    if (code) throw new Error(`${script} has failed`);
  });
  const answers = () =>
    fetch(`http://127.0.0.1:${settings.PORT}`).then(
      () => true,
      () => false,
    );
  while (!(await answers())) await new Promise((resolve) => setTimeout(resolve, 100));
  return server;
}

async function fill(file: string) {
  await query(readFileSync(`tools/bench/${file}`, 'utf8'));
}

export async function query(text: string, values?: unknown[]): Promise<any[]> {
  const database = new pg.Client(databaseUrl);
  await database.connect();
  const { rows } = await database.query(text, values);
  await database.end();
  return rows;
}

/** Asks the app's server for something, or posts it something, as the member to whom the token belongs. */
export async function call(token: string, path: string, body?: object): Promise<any> {
  const isForm = body instanceof FormData;
  const answer = await fetch(`${appUrl}/api/v1/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { authorization: `Bearer ${token}`, ...(!isForm && { 'content-type': 'application/json' }) },
    body: isForm ? body : JSON.stringify(body),
  });
  if (!answer.ok) throw new Error(`${path}: ${await answer.text()}`);
  return answer.json();
}

export async function tokenOf(name: string): Promise<string> {
  const identifier = `${name}@example.org`;
  return (await call('', 'auth/login.php', { identifier, password: 'demo1234' })).token;
}

let top: Promise<string> | undefined;
/** The token of who leads 5,000 members. They come when they are first needed: the server's jobs look after them, too. */
export const tokenOfTop = () => (top ??= fill('team.sql').then(() => tokenOf('top')));
