import { legLetter } from '../../common/network/legWords';
import { refuseUnseen } from '../core/changes';
import type { Connection } from '../core/database';
import { type Call, Refusal } from '../core/http';
import { lockTree } from '../core/members';
import { sql } from '../core/sql';
import { tellWhoHasRisen } from './ranks';

const notRecruited = {
  am: 'በሌግ ውስጥ ማስገባት የሚችሉት ራስዎ የመለመሉትን IBO ብቻ ነው።',
  en: 'You can only place IBOs whom you recruited yourself.',
  om: 'Leg keessa galchuu kan dandeessu IBO ofii kee galchite qofa.',
  ti: 'ኣብ ሌግ ከተእትውዎም እትኽእሉ ባዕልኹም ዝመልመልኩምዎም IBO ጥራይ እዮም።',
};

/**
 * Puts an own recruit into a leg, 1 to 4, with everybody below; counts and ranks follow at once. Not out of one where the
 * caller hasn't seen them.
 */
export async function placeRecruit(call: Call, id: number, leg: number): Promise<void> {
  const { db, me, body } = call;
  await lockTree(db);
  const recruit = await db.row(sql`
    select leg from members where id = ${id} and sponsor_id = ${me.id} and role <> 'trainee'`);
  if (!recruit) throw new Refusal(403, notRecruited);
  if (recruit.leg !== leg) refuseUnseen({ leg: legLetter(recruit.leg) }, body);
  await moveBranch(db, id, { sponsor: me.id, leg });
  await tellWhoHasRisen(call);
}

/**
 * Puts a member below a sponsor who stands elsewhere than in this branch, or below nobody, with everybody who stands below.
 * The tree must be locked.
 */
export const moveBranch = (
  db: Connection,
  id: number,
  { sponsor, leg }: { sponsor: number | null; leg: number | null },
) =>
  db.rows(sql`
    update members m set upline = place.upline || m.upline[place.depth + 1 :], legs = place.legs || m.legs[place.depth + 1 :],
      sponsor_id = case when m.id = ${id} then ${sponsor}::int else m.sponsor_id end,
      leg = case when m.id = ${id} then ${leg}::int else m.leg end
    from (
      select cardinality(top.upline) as depth, case when s.id is null then '{}' else s.upline || s.id end as upline,
        case when s.id is null then '{}' else s.legs || ${leg}::int end as legs
      from members top left join members s on s.id = ${sponsor}::int where top.id = ${id}) place
    where m.id = ${id} or m.upline @> array[${id}::int]`);
