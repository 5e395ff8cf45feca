import type { Connection, Database } from './database';
import { type Sent, wholeIn } from './fields';
import { sql } from './sql';

/**
 * What a phone could not send at once, because it ended the app or had no network, comes at its next start, and says how many
 * seconds `ago` the member has tapped. It counts for that moment, and leaves alone what has been done since.
 */
export const secondsLate = (body: Sent): number => Math.min(wholeIn(body, 'ago') ?? 0, 30 * 86_400);

/**
 * A call's transaction. One that comes late and would delete what somebody has written since its tap is undone as a whole,
 * and answered with `instead`. The tables notice it, whatever feature deletes there: those with the triggers `note_written`
 * and `keep_newer` (`350-written-since.sql`).
 */
export async function keepingNewer<Answer>(
  database: Database,
  body: Sent,
  work: (db: Connection) => Promise<Answer>,
  instead: () => Answer,
): Promise<Answer> {
  const ago = secondsLate(body);
  if (!ago) return database.transaction(work);
  const late = async (db: Connection) => {
    await db.rows(sql`select set_config('app.ago', ${String(ago)}, true)`);
    return work(db);
  };
  return database.transaction(late).catch((error) => {
    if (error.code !== 'NEWER') throw error;
    return instead();
  });
}
