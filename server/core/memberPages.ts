import type { FastifyRequest } from 'fastify';
import { waitForTurn } from './crowds';
import type { Database, Row } from './database';
import { isWithinLimit, networkOf, Refusal, tooOften, withinLimit } from './http';
import { anyoneOfLink } from './members';

/**
 * Whose page somebody opens, blocked members included. Who tries out names soon waits for each answer, whether there is such
 * a member or not. So does everybody at the same address, but every link opens.
 */
export async function ownerOfPage(db: Database, request: FastifyRequest, name: string): Promise<Row | undefined> {
  const member = await anyoneOfLink(db, name);
  const from = networkOf(request.ip);
  // Nobody has a number for a name. Links that end in one are old, not guessed.
  const isGuessed = !member && !/^\d*$/.test(name);
  const isWithin = (isGuessed ? withinLimit : isWithinLimit)(db, `guessed links ${from}`, 100, 10);
  if (!(await isWithin) && !(await waitForTurn(from))) throw new Refusal(429, tooOften);
  return member;
}
