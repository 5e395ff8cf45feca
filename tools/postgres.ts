import { spawnSync } from 'node:child_process';
import { existsSync, renameSync, rmSync } from 'node:fs';
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import pg from 'pg';

export interface Postgres {
  url: string;
  /** Ends the server as a crash does; `start` goes on with the same data. */
  halt: () => void;
  start: () => void;
  /** Puts a copy of all that it holds there, for servers to begin with. */
  keep: (kept: string) => void;
  /** For good. */
  stop: () => void;
}

/**
 * A PostgreSQL server of its own, for tests and measurements, reached over a socket in its folder. It begins with what was
 * `kept`, if there is something.
 */
export async function startPostgres(kept = ''): Promise<Postgres> {
  const folder = await mkdtemp(join(tmpdir(), 'postgres-'));
  // PostgreSQL refuses to run as root.
  const asUser = process.getuid?.() === 0 ? ['runuser', '-u', 'postgres', '--'] : [];
  const runAs = (user: string[], ...command: string[]) => {
    const [program = '', ...rest] = [...user, ...command];
    const { status, stderr } = spawnSync(program, rest, { stdio: ['ignore', 'ignore', 'pipe'] });
    if (status !== 0) throw new Error(`${command[0]}: ${stderr}`);
  };
  const run = (name: string, ...options: string[]) =>
    runAs(asUser, join(process.env.POSTGRES_BIN ?? '', name), ...options);
  if (asUser.length) spawnSync('chown', ['postgres', folder]);
  const data = join(folder, 'data');
  const copy = (from: string, to: string) => runAs([], 'cp', '-a', from, to); // with its owner
  if (existsSync(kept)) copy(kept, data);
  else run('initdb', '-D', data, '-U', 'postgres', '-A', 'trust', '-E', 'UTF8', '--locale=C');
  const options = `-k ${folder} -c listen_addresses= -c fsync=off -c max_connections=300`;
  const start = () => run('pg_ctl', '-D', data, '-l', join(folder, 'log'), '-w', '-o', options, 'start');
  const halt = () => run('pg_ctl', '-D', data, '-m', 'immediate', 'stop');
  start();
  const stop = () => {
    if (existsSync(join(data, 'postmaster.pid'))) halt();
    rmSync(folder, { recursive: true, force: true });
  };
  process.once('exit', stop); // also when something has failed before
  return {
    url: `postgresql://postgres@${encodeURIComponent(folder)}`,
    halt,
    start,
    keep(kept) {
      run('pg_ctl', '-D', data, '-m', 'fast', 'stop');
      const copied = `${kept}.${process.pid}`;
      copy(data, copied);
      if (existsSync(kept)) rmSync(copied, { recursive: true });
      else renameSync(copied, kept);
      start();
    },
    stop,
  };
}

export async function createPostgresDatabase(url: string, name: string, template = 'template1'): Promise<string> {
  const client = new pg.Client(`${url}/postgres`);
  await client.connect();
  await client.query(`create database ${name} template ${template}`);
  await client.end();
  return `${url}/${name}`;
}
