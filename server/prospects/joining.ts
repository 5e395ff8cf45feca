import type { Connection, Row } from '../core/database';
import { sql } from '../core/sql';
import { changeProspect } from './prospects';
import { closedStatuses } from './rules';

/** Who has signed up below members that had their number in the list has joined there: nobody needs to invite them any more. */
export async function joinAsProspect(db: Connection, newcomer: number): Promise<void> {
  const known = await db.rows(sql`
    select p.* from prospects p join members m on p.owner_id = any(m.upline) and p.phone_key = m.phone_key
    where m.id = ${newcomer} and length(m.phone_key) = 9
      and (p.status = 'not_joined' or p.status <> all(${closedStatuses}::text[]))
    order by p.id for update of p`);
  for (const prospect of known) await changeProspect({ db, me: { id: newcomer } }, prospect, { status: 'joined' });
}

/** They had mistyped their number, or whose invitation it was: whoever was meant by that is as before. */
export async function unjoinAsProspect(db: Connection, newcomer: number): Promise<void> {
  const changes = await db.rows(sql`
    delete from prospect_entries where author_id = ${newcomer} and type = 'status' returning prospect_id, detail`);
  for (const { prospect_id, detail } of changes) {
    const prospect = (await db.row(sql`select * from prospects where id = ${prospect_id} for update`)) as Row;
    const done_from = prospect.done_from === detail.from ? null : prospect.done_from;
    if (prospect.status === detail.to)
      await changeProspect({ db, me: { id: newcomer } }, prospect, { status: detail.from, done_from }, true);
  }
}
