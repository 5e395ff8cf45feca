import type { Call } from '../core/call';
import { textIn } from '../core/fields';
import { get } from '../core/http';
import { sql } from '../core/sql';

/**
 * Whether the form with this `client_id` has made something. After a lost answer the app asks before other words follow:
 * they may put the first ones right, or mean another thing.
 */
async function isMade({ db, me, query }: Call): Promise<unknown> {
  const made = await db.row(sql`
    select from written
    where member_id = ${me.id} and client_id = ${textIn(query, 'client_id', 100)} and record_id is not null`);
  return { success: true, made: made !== undefined };
}
get('/v1/made.php', isMade, { open: true });
