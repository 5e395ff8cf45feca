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

/** Puts an own recruit into a leg, 1 to 4, with everybody below; counts and ranks follow at once. */
export async function placeRecruit(call: Pick<Call, 'db' | 'me' | 'later'>, id: number, leg: number): Promise<void> {
  const { db, me } = call;
  await lockTree(db);
  const recruit = await db.row(sql`
    select cardinality(upline) as place from members where id = ${id} and sponsor_id = ${me.id} and role <> 'trainee'`);
  if (!recruit) throw new Refusal(403, notRecruited);
  await db.rows(sql`
    update members set legs[${recruit.place}::int] = ${leg}::int, leg = case when id = ${id} then ${leg}::int else leg end
    where id = ${id} or upline @> array[${id}::int]`);
  await tellWhoHasRisen(call);
}
