import { existsSync, mkdirSync, readdirSync, utimesSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { Row } from './database';
import { dataPath } from './settings';
import { sql } from './sql';
import { startTestServer } from './testServer';
import { clearUnnamedFiles, markEmptyFolder } from './unnamedFiles';

const { address, database, signIn } = await startTestServer();
const { token } = await signIn('ibo@example.org');

async function send(path: string, field: string, fields: Row = {}): Promise<Row> {
  const body = new FormData();
  for (const [name, value] of Object.entries(fields)) body.set(name, value);
  body.set(field, new File(['GIF89a\x01\0\x01\0\0\0\0;'], 'photo.gif'));
  const headers = { authorization: `Bearer ${token}` };
  return (await fetch(`${address}/api/v1${path}`, { method: 'POST', headers, body })).json() as Promise<Row>;
}
const uploaded = () =>
  ['uploads', 'private'].flatMap((folder) =>
    readdirSync(dataPath(folder), { recursive: true, withFileTypes: true })
      .filter((file) => file.isFile() && file.name.endsWith('.gif'))
      .map((file) => `${file.parentPath}/${file.name}`),
  );
const age = (path: string, days = 2) =>
  utimesSync(path, Date.now() / 1000 - days * 86_400, Date.now() / 1000 - days * 86_400);

test('a file that nothing names is put aside after a day, in the folder of this database only', async () => {
  await send('/profile/upload_photo.php', 'photo');
  await send('/messenger/media.php', 'media', { media_type: 'image' }); // no message names it yet
  const { data: dream } = await (await signIn('ibo@example.org')).post('/dream/create.php', { title: 'House' });
  await send('/dream/upload.php', 'photo', { dream_id: dream.id });
  const kept = uploaded();
  expect(kept).toHaveLength(3);

  const name = (digit: string) => `${digit.repeat(2)}/${digit.repeat(32)}.gif`;
  const put = (path: string, days?: number) => {
    mkdirSync(dirname(dataPath(path)), { recursive: true });
    writeFileSync(dataPath(path), 'GIF89a');
    age(dataPath(path), days);
    return dataPath(path);
  };
  const stray = ['uploads', 'private', 'small/160'].map((folder) =>
    put(`${folder}/${name('a')}${folder.startsWith('small') ? '.webp' : ''}`),
  );
  const stays = [put(`uploads/${name('b')}`, 0.9), put(`private/${name('c')}`), put(`small/160/${name('c')}.webp`)];
  // Of a feature that comes later, deep in what it stores.
  await database.script(`create table later_feature (t jsonb)`);
  await database.rows(
    sql`insert into later_feature values (${JSON.stringify({ before: [{ file: `/x/${name('c')}?a` }] })}::jsonb)`,
  );
  const gone = () => [...kept, ...stays, ...stray].filter((path) => !existsSync(path));
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const told = vi.spyOn(console, 'log').mockImplementation(() => {});

  // Without a mark, and the oldest file is another's. A start does not mark a folder that has files.
  for (const path of kept) age(path, 1.5);
  await markEmptyFolder(database);
  await clearUnnamedFiles(database);
  expect(gone()).toEqual([]);
  // Its own, as it was before there were marks.
  for (const path of kept) age(path, 3);
  await clearUnnamedFiles(database);
  expect(gone()).toEqual(stray);
  expect(told.mock.calls).toEqual([[expect.stringMatching(/^2 files .*unnamed/)]]);

  // Another database.
  await database.rows(sql`update data_folder set mark = 'other'`);
  put(`uploads/${name('d')}`);
  await clearUnnamedFiles(database);
  expect(existsSync(dataPath('uploads', name('d')))).toBe(true);
  expect(log.mock.calls).toEqual(Array(2).fill([expect.stringContaining('another database')]));

  // The newer database is back, and names one of them; the others go when their time is over.
  writeFileSync(dataPath('database-mark'), 'other\n');
  await database.rows(sql`insert into later_feature values (${JSON.stringify(name('a'))}::jsonb)`);
  put(`unnamed/2026-01-31/uploads/${name('e')}`);
  await clearUnnamedFiles(database);
  expect(gone()).toEqual([stray[2]]); // it is made again when somebody looks
  expect(existsSync(dataPath('unnamed/2026-01-31'))).toBe(false);
  expect(existsSync(dataPath('uploads', name('d')))).toBe(false);
});
