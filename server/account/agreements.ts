import { type Agreement, agreementNames, type WrittenAgreement } from '../../common/account/agreements';
import type { Connection } from '../core/database';
import { oneOfIn } from '../core/fields';
import { get, post } from '../core/http';
import { sql } from '../core/sql';
import { firstOf } from '../core/texts';

const kindsOf = (role: string): Agreement[] => ['terms', role === 'trainee' ? 'trainee' : 'ibo'];

/** What there is for a newcomer of this role to agree to. */
export const agreementsFor = async (db: Connection, role: string): Promise<Agreement[]> =>
  (await db.rows(sql`select kind from agreements where kind = any(${kindsOf(role)}::text[])`)).map(({ kind }) => kind);

/** One of them, for whoever signs up; otherwise those of the member who asks. */
get(
  '/v1/auth/agreements.php',
  async ({ db, me, query, language }) => {
    const kinds = 'kind' in query ? [oneOfIn(query, 'kind', agreementNames)] : kindsOf(me.role);
    const agreements = await db.rows<WrittenAgreement>(sql`
      select a.kind, ${firstOf(sql`t.content`, language)} as content
      from agreements a join agreement_texts t on t.agreement_id = a.id
      where a.kind = any(${kinds}::text[]) group by a.id order by a.kind = 'terms' desc`);
    return { success: true, agreements };
  },
  { open: true },
);

/** Whoever has become an IBO agrees to their conduct. */
post('/v1/auth/agreements.php', async ({ db, me }) => {
  await db.rows(sql`update members set conduct_agreed_at = now() where id = ${me.id}`);
  return { success: true };
});
