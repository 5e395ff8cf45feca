import { execFileSync, spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, inject, test } from 'vitest';
import { type Postgres, startPostgres } from '../../tools/postgres';

const folder = mkdtempSync(join(tmpdir(), 'backup-'));
let postgres: Postgres | undefined;
afterAll(() => {
  postgres?.stop();
  rmSync(folder, { recursive: true });
});

// As on a server: root runs them.
const canRun = inject('postgres') && process.getuid?.() === 0 && spawnSync('rsync', ['--version']).status === 0;

test.skipIf(!canRun)(
  'back-ups are whole, and restored as often as one likes, rows and files are as they were',
  async () => {
    postgres = await startPostgres();
    const [data, copies] = [join(folder, 'data'), join(folder, 'copies')];
    mkdirSync(data);
    const env = {
      PATH: `${process.env.POSTGRES_BIN}:${process.env.PATH}`,
      PGHOST: decodeURIComponent(new URL(postgres.url).hostname),
      PGUSER: 'postgres',
      DATA_DIR: data,
      COPIES: copies,
    };
    const run = (program: string, ...options: string[]) =>
      execFileSync(program, options, { env, encoding: 'utf8', stdio: 'pipe' }).trim();
    const query = (text: string, database = 'quorvella') => run('psql', '-qAtd', database, '-c', text);
    const copied = () => readdirSync(copies).filter((name) => name !== 'lock');

    query('create role quorvella login', 'postgres');
    query('create database quorvella owner quorvella', 'postgres');
    query('set role quorvella; create table photos (name text)');
    const names = ['one', 'two', 'three'];
    for (const name of names) {
      writeFileSync(join(data, name), name);
      query(`insert into photos values ('${name}')`);
      run('tools/backup.sh');
    }
    expect(copied()).toHaveLength(3);

    for (const count of [1, 3, 2, 2]) {
      for (const name of names) rmSync(join(data, name), { force: true });
      run('tools/restore.sh', join(copies, copied()[count - 1] as string));
      const there = query('select name from photos').split('\n');
      expect(there).toEqual(names.slice(0, count));
      expect(there.map((name) => readFileSync(join(data, name), 'utf8'))).toEqual(there);
    }

    postgres.halt();
    expect(() => run('tools/backup.sh')).toThrow(/pg_dump/);
    expect(copied()).toHaveLength(3);
  },
);
