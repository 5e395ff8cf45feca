import { guestFields } from '../../../common/calls/guest';
import { isPhone, normalizePhone, phoneMatchKey } from '../../../common/phones';
import { crowd, guesses } from '../../core/crowds';
import type { Connection, Row } from '../../core/database';
import { cut, recordIn, type Sent, textIn, unreadable, wrongField } from '../../core/fields';
import { type Call, get, post, Refusal, tooOften, withinLimit } from '../../core/http';
import { sql } from '../../core/sql';
import { notify } from '../../notifications/notify';
import {
  addProspect,
  correctStranger,
  refusals as prospectRefusals,
  prospectWithNumber,
} from '../../prospects/prospects';
import { newCode, refusals, sessionFields } from './rules';

const texts = {
  unknown: {
    am: 'ይህ ኮድ አይሰራም። የጋበዘዎትን ሰው ይጠይቁ።',
    en: 'This code does not work. Ask the person who invited you.',
    om: 'Koodiin kun hin hojjetu. Nama si affeere gaafadhu.',
    ti: 'እዚ ኮድ ኣይሰርሕን። ነቲ ዝዓደመኩም ሰብ ሕተቱ።',
  },
  arrived: {
    am: '🎯 {name} በላይቭ ሊንክዎ ገብተዋል',
    en: '🎯 {name} came to the live through your link',
    om: '🎯 {name} liinkii keetiin live seenaniiru',
    ti: '🎯 {name} ብሊንክኩም ናብ ላይቭ ኣትዮም',
  },
};

const codeIn = (sent: Sent) => textIn(sent, 'code', 20).toUpperCase();

/** The session that an invitation leads to, and who sent it. Guests of somebody who is blocked would be nobody's. */
async function invitationIn(db: Connection, sent: Sent): Promise<Row> {
  const invitation = await db.row(sql`
    select ${sessionFields}, s.description, inviter.id as inviter_id, inviter.full_name as inviter_name
    from live_people p join live_sessions s on s.id = p.session_id join members h on h.id = s.host_id
    join members inviter on inviter.id = p.member_id
    where p.code = ${codeIn(sent)} and not p.kicked and s.type <> 'Leg Call'
      and 'blocked' not in (h.status, inviter.status)`);
  if (!invitation) throw new Refusal(404, texts.unknown);
  return invitation;
}

/** What somebody reads before they come in with a code. */
get(
  '/v1/live/guest.php',
  async ({ db, query, tokenHash }) => {
    const { inviter_id: _, pinned: __, cta: ___, ...session } = await invitationIn(db, query);
    const guest = await db.row(sql`
      select from live_people where session_id = ${session.id} and token_hash = ${tokenHash ?? null}::bytea and not kicked`);
    return { success: true, session, is_in: !!guest };
  },
  { open: true, limit: guesses },
);

/**
 * Comes into a session by an invitation. Who has no account gives name and phone, is known by the token that their
 * phone has made up for this room, and becomes a prospect of whoever invited them.
 */
post(
  '/v1/live/guest.php',
  async (call) => {
    const { db, me, body, tokenHash } = call;
    // Held before it is read who may come in: the host may be removing them in this instant.
    await db.rows(sql`
      select from live_sessions where id = (select session_id from live_people where code = ${codeIn(body)}) for share`);
    const session = await invitationIn(db, body);
    if (['ended', 'cancelled'].includes(session.status)) throw new Refusal(409, refusals.over);
    const onStage = session.type !== 'Broadcast';
    if (me.id) {
      await db.rows(sql`
        insert into live_people (session_id, member_id, inviter_id, code, on_stage)
        values (${session.id}, ${me.id}, ${session.inviter_id}, ${newCode()}, ${onStage}) on conflict do nothing`);
      return { success: true, session_id: session.id };
    }

    if (!tokenHash) throw new Refusal(400, unreadable);
    const { name, phone: typed } = recordIn(body, guestFields);
    const phone = normalizePhone(typed);
    if (name.length < 2) throw wrongField('name', prospectRefusals.name);
    const key = phoneMatchKey(phone);
    if (!isPhone(phone)) throw wrongField('phone', prospectRefusals.phone);
    const wasKicked = await db.row(sql`
      select from live_people p left join members m on m.id = p.member_id
      where p.session_id = ${session.id} and p.kicked and ${key} in (m.phone_key, right(p.guest_phone, 9))`);
    if (wasKicked) throw new Refusal(403, refusals.kicked);
    if (!(await withinLimit(db, `live guests of ${session.inviter_id}`, 500, 24 * 60)))
      throw new Refusal(429, tooOften);

    // Who never saw the answer may have put their name or number right, but not those of another guest.
    const before = await db.row(sql`
      select guest_name as full_name, guest_phone as phone, prospect_id, ${source}::text as source, s.created_at
      from live_people p join live_sessions s on s.id = p.session_id
      where token_hash = ${tokenHash} and not kicked
        and not exists (select from live_people where session_id = s.id and guest_phone = p.guest_phone and id <> p.id)
        and not exists (select from presentation_visitors where prospect_id = p.prospect_id)
      for update of p`);
    await db.rows(sql`
      insert into live_people (session_id, guest_name, guest_phone, token_hash, inviter_id, on_stage)
      values (${session.id}, ${name}, ${phone}, ${tokenHash}, ${session.inviter_id}, ${onStage})
      on conflict (token_hash) do update set guest_name = excluded.guest_name, guest_phone = excluded.guest_phone
        where not live_people.kicked`);
    const isCorrected = before && (await correctStranger(db, session.inviter_id, before, { full_name: name, phone }));
    const added = isCorrected ? undefined : await keepAsProspect(call, session, name, phone);
    if (added) await db.rows(sql`update live_people set prospect_id = ${added} where token_hash = ${tokenHash}`);
    return { success: true, session_id: session.id };
  },
  { open: true, limit: crowd(1000) },
);

const source = 'landing_page';
/** The number of the prospect that this has added; none for whom the inviter knows. */
async function keepAsProspect(call: Call, session: Row, full_name: string, phone: string): Promise<number | undefined> {
  const { db } = call;
  const owner = session.inviter_id;
  const isMember = await db.row(sql`select from members where phone_key = ${phoneMatchKey(phone)}`);
  if (isMember || (await prospectWithNumber(db, owner, phone))) return undefined;
  const id = await addProspect(db, owner, { full_name, phone, source, notes: `🔴 ${session.topic}` });
  await notify(call, owner, {
    type: 'prospect',
    title: texts.arrived,
    message: session.topic,
    values: { name: cut(full_name, 80) },
    link_type: 'prospect',
    link_id: id,
  });
  return id;
}
