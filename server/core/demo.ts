import type { Connection, Database } from './database';
import { sql } from './sql';

type Fill = (db: Connection) => Promise<unknown>;
const fills: { place: number; fill: Fill }[] = [];

/**
 * Adds a feature's part of the demo organisation. Places order the parts: 0 makes the members, the rest builds on them.
 * Dates are relative to today, and nothing is random that is not the same at every start.
 */
export const demoData = (place: number, fill: Fill) => void fills.push({ place, fill });

export async function fillWhenEmpty(database: Database): Promise<void> {
  await database.transaction(async (db) => {
    await db.rows(sql`select pg_advisory_xact_lock(2)`);
    if (await db.row(sql`select 1 from members limit 1`)) return;
    for (const { fill } of fills.sort((one, other) => one.place - other.place)) await fill(db);
  });
}

/** Numbers between 0 and 1 that look random and are the same at every start. */
export function steadyRandom(seed: number): () => number {
  let state = seed >>> 0;
  return () => {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}
