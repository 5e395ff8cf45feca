import type { FastifyRequest } from 'fastify';
import type { Database, Row } from './database';
import { networkOf, Refusal, tooOften, withinLimit } from './http';
import { anyoneOfLink } from './members';
import { sql } from './sql';

/**
 * Whose page somebody opens, blocked members included. Who tries out names soon finds nobody more. All phones of a mobile
 * network may share one address with them, so links that are in use stay open to everybody.
 */
export async function ownerOfPage(db: Database, request: FastifyRequest, name: string): Promise<Row | undefined> {
  const member = await anyoneOfLink(db, name);
  if (Date.parse(member?.link_used_at) > Date.now() - 30 * 86_400_000) return member;
  // Nobody has a number for a name. Links that end in one are old, not guessed.
  if (/^\d*$/.test(name)) return undefined;
  const guesses = member ? 0 : 1;
  if (!(await withinLimit(db, `guessed links ${networkOf(request.ip)}`, 100, 10, guesses)))
    throw new Refusal(429, tooOften);
  if (member) await db.rows(sql`update members set link_used_at = now() where id = ${member.id}`);
  return member;
}
