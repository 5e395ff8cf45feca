import { existsSync } from 'node:fs';
import { mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import type { Database, Row } from './database';
import { everyDayAt } from './jobs';
import { dataPath } from './settings';
import { Sql, sql } from './sql';

const daysAgo = (days: number) => new Date(Date.now() - days * 24 * 3_600_000);

/** The files in folders of `DATA_DIR`, by their paths in it, the oldest first. */
async function filesIn(...folders: string[]) {
  const found: { path: string; name: string; changed: Date }[] = [];
  for (const folder of folders)
    for (const each of await readdir(dataPath(folder), { recursive: true }).catch(() => [])) {
      const path = join(folder, each);
      const file = await stat(dataPath(path)).catch(() => undefined);
      const name = /\b\w\w[\\/]([0-9a-f]{32})\.\w+$/.exec(path)?.[1] ?? '';
      if (file?.isFile()) found.push({ path, name, changed: file.mtime });
    }
  return found.sort((one, other) => Number(one.changed) - Number(other.changed));
}
const keptFiles = async () => (await filesIn('uploads', 'private')).filter(({ name }) => name);

/**
 * The names of files that stand anywhere in the database, at one moment. Whole rows are searched, of all tables there are
 * but those of numbers, days and ticks alone: so a new table or column that names files need not be told here.
 */
async function namesInRows(database: Database): Promise<Set<string>> {
  const tables = await database.rows(sql`
    select quote_ident(relname) as name from pg_class c where relkind = 'r' and relnamespace = 'public'::regnamespace
      and exists (
        select from pg_attribute a join pg_type t on t.oid = a.atttypid
        where a.attrelid = c.oid and a.attnum > 0 and t.typcategory not in ('N', 'D', 'B'))`);
  const rows = tables.map(({ name }) => `select whole_row::text as words from ${name} whole_row`).join(' union all ');
  const named = await database.rows(sql`
    select distinct name[1] as name from (${new Sql([rows], [])}) every_row, regexp_matches(words, '[0-9a-f]{32}(?=\\.)', 'g') name`);
  return new Set(named.map(({ name }) => name));
}

const markFile = () => dataPath('database-mark');
const markOf = async (database: Database) => ((await database.row(sql`select mark from data_folder`)) as Row).mark;

/** A folder without files belongs to the database that the server is started with. */
export async function markEmptyFolder(database: Database): Promise<void> {
  if (!(await keptFiles()).length) await writeFile(markFile(), await markOf(database));
}

async function move(path: string, to: string): Promise<void> {
  await mkdir(dirname(dataPath(to)), { recursive: true });
  await rename(dataPath(path), dataPath(to));
}

/**
 * A server that died before its call was stored, or after, has left files that nobody finds any more. They are first put
 * aside, for an older database may have been restored. What is named again comes back.
 */
export async function clearUnnamedFiles(database: Database): Promise<void> {
  const kept = await keptFiles();
  const named = await namesInRows(database);
  const mark = await markOf(database);
  // Folders from before there were marks: were they another database's, their oldest file would be unknown here.
  if (!existsSync(markFile()) && kept[0] && named.has(kept[0].name)) await writeFile(markFile(), mark);
  if ((await readFile(markFile(), 'utf8').catch(() => '')).trim() !== mark) {
    console.error(
      `DATA_DIR seems to belong to another database: none of its files is cleared. If it is right, write ${mark} into ${markFile()}`,
    );
    return;
  }

  for (const { path, name } of await filesIn('unnamed'))
    if (named.has(name)) await move(path, path.replace(/^unnamed.[^\\/]+./, ''));
  for (const date of await readdir(dataPath('unnamed')).catch(() => []))
    if (date < daysAgo(30).toISOString()) await rm(dataPath('unnamed', date), { recursive: true });

  const unnamed = kept.filter(({ name, changed }) => !named.has(name) && changed < daysAgo(1));
  const aside = join('unnamed', new Date().toISOString().slice(0, 10));
  for (const { path } of unnamed) await move(path, join(aside, path));
  if (unnamed.length)
    console.log(
      `${unnamed.length} files that nothing in the database names now lie in ${dataPath(aside)}, for 30 days.`,
    );

  for (const { path, changed } of await filesIn('small')) {
    const whole = path.replace(/^small.\d+./, '').replace(/\.webp(\.new)?$/, '');
    const isUsed =
      !path.endsWith('.new') && ['uploads', 'private'].some((folder) => existsSync(dataPath(folder, whole)));
    if (!isUsed && changed < daysAgo(1)) await rm(dataPath(path), { force: true });
  }
}
everyDayAt('04:20', 'clear files that nothing names', clearUnnamedFiles);
