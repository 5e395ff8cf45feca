import type { Call } from '../core/call';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { notifyOfStranger } from '../notifications/notify';
import { changeProspect } from './prospects';
import { closedStatuses } from './rules';

const hasJoined = {
  am: '🎉 ፕሮስፔክትዎ ተቀላቅለዋል፦ {name}',
  en: '🎉 Your prospect has joined: {name}',
  om: '🎉 Prospect kee makamaniiru: {name}',
  ti: '🎉 ፕሮስፔክትኩም ተጸንቢሮም፦ {name}',
};

/** The prospect `p` is the member `m`, in the list of somebody above them. Abroad, another number can end in the same way. */
const isMember = sql`(p.owner_id = any(m.upline) and p.phone_key = m.phone_key
  and not (p.phone like '+%' and m.phone like '+%' and left(p.phone, 4) <> left(m.phone, 4)))`;

/**
 * Who has signed up below members that had their number in the list has joined there: nobody needs to invite them any more.
 * For whenever a member's number or place has changed, too.
 */
export async function joinAsProspect(call: Pick<Call, 'db' | 'later'>, member: number): Promise<void> {
  const { db } = call;
  const by = { db, me: { id: member } };
  // What changes in the first month was mistyped: whoever was meant by that is as before. Later it is a new number.
  const mistaken = await db.rows(sql`
    delete from prospect_entries e using prospects p, members o, members m
    where m.id = ${member} and length(m.phone_key) = 9 and m.created_at > now() - interval '30 days'
      and e.author_id = m.id and e.type = 'status' and e.detail->>'to' = 'joined' and p.id = e.prospect_id
      and o.id = p.owner_id and o.id <> m.id and not o.upline @> array[m.id] and not ${isMember}
    returning p.id, e.detail->>'from' as status`);
  for (const { id, status } of mistaken) {
    const prospect = (await db.row(sql`select * from prospects where id = ${id} for update`)) as Row;
    const done_from = prospect.done_from === status ? null : prospect.done_from;
    if (prospect.status === 'joined') await changeProspect(by, prospect, { status, done_from }, true);
    await db.rows(sql`
      delete from notifications where type = 'new_member' and link_type = 'prospect' and link_id = ${id}`);
  }

  const known = await db.rows(sql`
    select p.*, m.sponsor_id from prospects p join members m on ${isMember}
    where m.id = ${member} and length(m.phone_key) = 9
      and (p.status = 'not_joined' or p.status <> all(${closedStatuses}::text[]))
    order by p.id for update of p`);
  for (const { sponsor_id, ...prospect } of known) {
    await changeProspect(by, prospect, { status: 'joined' });
    // The sponsor hears of everybody who is new in their team.
    if (prospect.owner_id !== sponsor_id)
      await notifyOfStranger(call, prospect.owner_id, {
        type: 'new_member',
        title: hasJoined,
        values: { name: prospect.full_name },
        link_type: 'prospect',
        link_id: prospect.id,
        icon: 'person_add',
      });
  }
}
