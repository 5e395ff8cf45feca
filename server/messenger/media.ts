import type { Call } from '../core/http';
import { dropPrivate } from '../core/privateFiles';
import { sql } from '../core/sql';

/** Removes files that no message holds any more; forwarded ones share theirs. */
export async function dropMedia(call: Pick<Call, 'db' | 'later'>, paths: (string | null)[]): Promise<void> {
  const free = await call.db.rows(sql`
    select distinct path from unnest(${paths}::text[]) path
    where path is not null and not exists (select from chat_messages where media = path)`);
  for (const { path } of free) await dropPrivate(call, path);
}
