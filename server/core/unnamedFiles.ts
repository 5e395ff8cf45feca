import { existsSync } from 'node:fs';
import { readdir, rm, stat } from 'node:fs/promises';
import type { Database } from './database';
import { everyDayAt } from './jobs';
import { dataPath } from './settings';
import { dropSmallPictures } from './smallPictures';
import { Sql, sql } from './sql';

const day = 24 * 3_600_000;

/** The files in a folder of `DATA_DIR` that have lain there for a day, by their paths in it. */
async function olderFiles(folder: string): Promise<string[]> {
  const names = await readdir(dataPath(folder), { recursive: true }).catch(() => []);
  const found: string[] = [];
  for (const name of names) {
    const file = await stat(dataPath(folder, name)).catch(() => undefined);
    if (file?.isFile() && file.mtimeMs < Date.now() - day) found.push(name);
  }
  return found;
}

/**
 * The names of files that stand anywhere in the database, at one moment. Whole rows are searched, of all tables there are:
 * so a new table or column that names files need not be told here.
 */
async function namesInRows(database: Database): Promise<Set<string>> {
  const tables = await database.rows(sql`
    select quote_ident(relname) as name from pg_class where relkind = 'r' and relnamespace = 'public'::regnamespace`);
  const rows = tables.map(({ name }) => `select whole_row::text as words from ${name} whole_row`).join(' union all ');
  const named = await database.rows(sql`
    select distinct name[1] as name from (${new Sql([rows], [])}) every_row, regexp_matches(words, '[0-9a-f]{32}(?=\\.)', 'g') name`);
  return new Set(named.map(({ name }) => name));
}

/** A server that died before its call was stored, or after, has left files that nobody finds any more. */
export async function clearUnnamedFiles(database: Database): Promise<void> {
  const kept = (
    await Promise.all(
      ['uploads', 'private'].map(async (folder) =>
        (
          await olderFiles(folder)
        ).map((path) => ({ folder, path, name: /^\w\w.([0-9a-f]{32})\.\w+$/.exec(path)?.[1] })),
      ),
    )
  )
    .flat()
    .filter(({ name }) => name);
  const named = await namesInRows(database);
  const unnamed = kept.filter(({ name }) => !named.has(name as string));
  // Started with another database, it must not take the files of the right one.
  if (unnamed.length > 20 && unnamed.length > kept.length / 2)
    throw new Error(
      `${unnamed.length} of ${kept.length} files in DATA_DIR are unknown to this database. None was removed.`,
    );
  for (const { folder, path } of unnamed) {
    await rm(dataPath(folder, path), { force: true });
    await dropSmallPictures(path);
  }
  for (const path of await olderFiles('small')) {
    const whole = path.replace(/^\d+./, '').replace(/\.webp(\.new)?$/, '');
    const isUsed =
      !path.endsWith('.new') && ['uploads', 'private'].some((folder) => existsSync(dataPath(folder, whole)));
    if (!isUsed) await rm(dataPath('small', path), { force: true });
  }
}
everyDayAt('04:20', 'clear files that nothing names', clearUnnamedFiles);
