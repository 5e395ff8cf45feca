/*
 * Runs the real back-up and restore scripts against a Postgres server of its own and checks rows
 * and files together. Steps build on each other: three back-ups are made, restored out of order,
 * then refused where folder, database or copy don't belong together, and at last thinned out and
 * tried without a server. `set` rewrites the settings that the scripts read, `query` looks into
 * the database, and `copied` lists what lies in the folder of copies.
 */
import { execFileSync, spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, inject, test } from 'vitest';
import { type Postgres, startPostgres } from '../../tools/postgres';

const folder = mkdtempSync(join(tmpdir(), 'backup-'));
let postgres: Postgres | undefined;
// Where the test was skipped no server was started, but the folder is there all the same.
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
    // The space and the `&` in the folder's name break a script that leaves a path unquoted.
    const [data, copies, settings] = [
      join(folder, 'of members & us'),
      join(folder, 'copies'),
      join(folder, 'settings'),
    ];
    mkdirSync(data);
    const host = new URL(postgres.url).hostname;
    // Each line is a trap for a script that would run the settings as shell code: a commented-out
    // folder, a command in `MAIL_FROM`, a password with `&`, `$` and percent codes, a space at the
    // end.
    const set = (database: string, folder = data) =>
      writeFileSync(
        settings,
        `# DATA_DIR=/old\nDATA_DIR="${folder}"\nMAIL_FROM=$(exit 1) & <a@b>\nDATABASE_URL=postgresql://quorvella:a%25b%5C&$c@${host}/${database}?application_name=copy \n`,
      );
    const env = {
      PATH: `${process.env.POSTGRES_BIN}:${process.env.PATH}`,
      LD_LIBRARY_PATH: process.env.LD_LIBRARY_PATH,
      SETTINGS: settings,
      COPIES: copies,
    };
    // A script that ends with an error throws here, with its error output in the message; the
    // refusals below are matched against that.
    const run = (program: string, ...options: string[]) =>
      execFileSync(program, options, { env, encoding: 'utf8', stdio: 'pipe' }).trim();
    // `mkdtempSync` makes a folder that only its owner can enter, and the server runs as another
    // user.
    run('chmod', '755', folder);
    run('chown', 'postgres', data); // who may also open the server's socket
    const query = (text: string, database = 'our-members') =>
      run('psql', '-qAtd', `${postgres?.url}/${database}`, '-c', text);
    const copied = () => readdirSync(copies).filter((name) => name !== 'lock');

    query('create role quorvella login createdb', 'postgres');
    // The mark in each database is its own name, and the file `database-mark` says the same of the
    // data folder. The refusals below come from making these two differ.
    for (const database of ['our-members', 'others']) {
      query(`create database "${database}" owner quorvella`, 'postgres');
      query(`set role quorvella; create table photos (name text); create table data_folder (mark text)`, database);
      query(`insert into data_folder values ('${database}')`, database);
    }
    writeFileSync(join(data, 'database-mark'), 'our-members');
    set('our-members');
    // Copy n holds the first n names, as rows and as files: the second has `one` and `two`.
    const names = ['one', 'two', 'three'];
    for (const name of names) {
      writeFileSync(join(data, name), name);
      query(`insert into photos values ('${name}')`);
      run('tools/backup.sh');
    }
    expect(copied()).toHaveLength(3);

    // Back, forward, back again and the same once more. The files are deleted first, so those
    // found afterwards come from the copy. The last round leaves two photos, on which the count
    // further down relies.
    for (const count of [1, 3, 2, 2]) {
      for (const name of names) rmSync(join(data, name), { force: true });
      run('tools/restore.sh', join(copies, copied()[count - 1] as string));
      const there = query('select name from photos').split('\n');
      expect(there).toEqual(names.slice(0, count));
      expect(there.map((name) => readFileSync(join(data, name), 'utf8'))).toEqual(there);
    }

    // Files of one system with the database of another are no back-up, and none is made of them.
    set('others');
    expect(() => run('tools/backup.sh')).toThrow(/belongs to another database/);
    set('our-members', join(folder, 'missing'));
    expect(() => run('tools/backup.sh')).toThrow(/missing/);
    set('our-members');
    const mixed = join(copies, copied()[0] as string);
    writeFileSync(join(mixed, 'files/database-mark'), 'others');
    expect(() => run('tools/restore.sh', mixed)).toThrow(/belong to another database/);
    // The refused restore has left no half-made database behind, and the rows of the last good one
    // still stand.
    expect(query("select count(*) from pg_database where datname like '%new'")).toBe('0');
    expect(query('select count(*) from photos')).toBe('2');

    // The clock was years ahead for a while: the newest copy stays, though its name is the oldest.
    for (let day = 10; day < 40; day++) mkdirSync(join(copies, `2999-01-${day}`));
    // Three real copies, thirty invented ones and this new one make 34, of which thirty may stay.
    run('tools/backup.sh');
    expect(copied()).toHaveLength(30);
    expect(copied()[0]).toMatch(/^20/);

    postgres.halt();
    // A back-up that fails neither leaves a partial copy nor costs an older one its place.
    expect(() => run('tools/backup.sh')).toThrow(/connection/);
    expect(copied()).toHaveLength(30);
  },
);
