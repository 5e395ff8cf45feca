import { stat } from 'node:fs/promises';
import type { Database } from './database';
import { dropUpload } from './files';
import { asCall, everyMinutes } from './jobs';
import { dropPrivate, placeOnDisk } from './privateFiles';
import { joined, type Sql, sql } from './sql';
import { freeMegabytes } from './uploads';

const megabyte = 1024 * 1024;

/**
 * What anybody can send in, such as receipts, and nobody has answered yet: each feature names its own, as rows of `path`.
 * There is no limit to how many, for a whole mobile network may share one address. Where the disk gets full, the largest go.
 */
const unanswered: Sql[] = [];
export const waitsForAnswer = (paths: Sql): void => void unanswered.push(paths);

/** So much of them stays in any case, the smallest first: thousands of receipts as phones send them. */
const stays = 1024 * megabyte;

export async function dropLargest(database: Database): Promise<void> {
  const free = await freeMegabytes();
  if (free > 4000) return;
  const named = await database.rows(sql`select path from (${joined(unanswered, ' union all ')}) f where path <> ''`);
  const files = await Promise.all(
    named.map(async ({ path }) => ({ path, size: (await stat(placeOnDisk(path)).catch(() => undefined))?.size ?? 0 })),
  );
  let bytes = 0;
  const gone = files
    .sort((one, other) => one.size - other.size)
    .filter(({ size }) => {
      bytes += size;
      return size > 0 && bytes > stays;
    })
    .map(({ path }) => path);
  if (!gone.length) return;
  console.error(`Only ${free} MB are free: the ${gone.length} largest files that waited for an answer were removed.`);
  await asCall(database, (call) => dropPrivate(call, gone));
  for (const path of gone) await dropUpload(path);
}
everyMinutes(1, 'keep the disk free of what strangers send', dropLargest);
