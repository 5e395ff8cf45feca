import type { Call } from '../core/http';
import { type Sql, sql } from '../core/sql';

/** SQL about people `p` in voice rooms and live sessions: members, and guests without an account. */

/** Who they are in the media room: "u5" for a member, "g12" for a guest. */
export const identity = sql`coalesce('u' || p.member_id, 'g' || p.id)`;

/** Whether one is who calls. A guest is known by the token that the phone has made up. */
export const isCaller = ({ me, tokenHash }: Pick<Call, 'me' | 'tokenHash'>): Sql =>
  me.id ? sql`p.member_id = ${me.id}` : sql`p.token_hash = ${tokenHash ?? null}::bytea`;
