import * as shared from '../../../common/sharedWords';
import type { Connection, Database, Row } from '../../core/database';
import { idIn, oneOfIn, unreadable } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { asCall, everyMinutes, soon } from '../../core/jobs';
import { type Sql, sql } from '../../core/sql';
import { tell } from '../../messenger/messages';
import { checkMayWrite, heldRoom, type Room } from '../../messenger/rules';
import { carriesMedia, closeMediaRoom, mayEnter, mediaAccess } from '../media';
import { ring, ringSeconds, stopRinging } from './ringing';

const isOver = shared.callEnded;
const elsewhere = {
  am: 'ጥሪው በሌላ ስልክዎ ላይ ተነስቷል',
  en: 'Answered on your other phone',
  om: 'Bilbila kee kan biraatiin kaafameera',
  ti: 'ብኻልእ ስልክኹም ተላዒሉ',
};

const callerName = sql`(select full_name from members where id = caller_id)`;
const mediaRoom = (id: number) => `call:${id}`;

/** A call as one of its two sees it. */
async function readCall(db: Connection, me: number, id: number) {
  const call = await db.row(sql`
    select c.id, c.status, c.kind, c.callee_id = ${me} as incoming,
      jsonb_build_object('name', m.full_name, 'photo', coalesce(m.profile_photo, '')) as peer
    from calls c join members m on m.id in (c.caller_id, c.callee_id) and m.id <> ${me}
    where c.id = ${id} and ${me} in (c.caller_id, c.callee_id)`);
  if (!call) throw new Refusal(404, isOver);
  return call;
}

const accessFor = (call: Call, id: number) => {
  const { id: member, full_name: name } = call.me;
  return mediaAccess(call, { room: mediaRoom(id), identity: `u${member}`, name, rights: { publish: true } });
};

/** Whoever comes back after a break is heard of again. */
mayEnter('call', async (db, id, identity) => {
  const call = await db.row(sql`
    update calls set
      caller_seen_at = case ${identity} when 'u' || caller_id then now() else caller_seen_at end,
      callee_seen_at = case ${identity} when 'u' || callee_id then now() else callee_seen_at end
    where id = ${id} and ended_at is null and ${identity} in ('u' || caller_id, 'u' || callee_id) returning id`);
  return call && { publish: true };
});

/** "3:05", "1:02:05" */
const clock = (seconds: number) => {
  const [hours, rest] = [Math.floor(seconds / 3600), new Date(seconds * 1000).toISOString().slice(14, 19)];
  return hours ? `${hours}:${rest}` : rest.replace(/^0/, '');
};

/**
 * Ends those open calls `c`, with a line in both members' chat; phones that still ring stop. Where one of the two was gone
 * without a word, they talked until then.
 */
async function endCalls(call: Pick<Call, 'db' | 'later'>, which: Sql, status: Sql): Promise<void> {
  const ended = await call.db.rows(sql`
    update calls c set status = ${status}, ended_at = now() where ended_at is null and ${which}
    returning *, ${callerName} as caller, extract(epoch from greatest(accepted_at,
      case when ${isSilent} then least(caller_seen_at, callee_seen_at) else now() end) - accepted_at)::int as seconds`);
  for (const each of ended) {
    if (each.accepted_at) await tell(call.db, each.room_id, each.caller_id, 'called', clock(each.seconds));
    else
      await tell(call.db, each.room_id, each.caller_id, each.status === 'declined' ? 'call_declined' : 'call_missed');
    call.later((database) =>
      each.accepted_at
        ? closeMediaRoom(mediaRoom(each.id))
        : stopRinging(database, each, each.status === 'declined' ? 'ended' : 'missed'),
    );
  }
}

/** What it means that a member leaves a call, by how far it had come. */
const leave = (call: Pick<Call, 'db' | 'later'>, member: number, which: Sql) =>
  endCalls(
    call,
    which,
    sql`case when status = 'accepted' then 'ended' when caller_id = ${member} then 'cancelled' else 'declined' end`,
  );

/** Ends whatever call a member has at this moment. */
export const leaveCalls = (call: Pick<Call, 'db' | 'later'>, member: number) =>
  leave(call, member, sql`${member} in (caller_id, callee_id)`);

/**
 * True for open calls `c` that nobody has answered in time, or of which one phone has not been heard of any more. Those who
 * talk may lose the network for half a minute; nobody waits that long for a caller who has gone while it rang.
 */
const isSilent = sql`(case
  when status = 'ringing' and c.created_at <= now() - ${ringSeconds}::int * interval '1 second' then true
  when status = 'ringing' or c.caller_seen_at < c.accepted_at then c.caller_seen_at < now() - interval '10 seconds'
  else least(c.caller_seen_at, c.callee_seen_at) < now() - interval '40 seconds' end)`;

const endSilent = (call: Pick<Call, 'db' | 'later'>, which = sql`true`) =>
  endCalls(call, sql`${which} and ${isSilent}`, sql`case status when 'ringing' then 'missed' else 'ended' end`);

export const endSilentCalls = (database: Database) => asCall(database, (call) => endSilent(call));
everyMinutes(1, 'end silent calls', endSilentCalls);

/** Takes an open call on the phone that asks; the member's others stop ringing. */
async function take({ db, me, tokenHash, later }: Call, which: Sql): Promise<boolean> {
  const taken = await db.row(sql`
    update calls c set status = 'accepted', accepted_at = coalesce(accepted_at, now()), callee_seen_at = now(),
      answered_by = ${tokenHash}
    where ended_at is null and callee_id = ${me.id} and ${which}
    returning *, ${callerName} as caller, accepted_at = now() as is_new`);
  if (taken?.is_new) later((database) => stopRinging(database, taken, 'answered'));
  return !!taken;
}

/** Calls the other one of a direct chat. */
async function begin(call: Call, room: Room, kind: string): Promise<number> {
  const { db, me, later } = call;
  const callee = room.peer_id;
  // Whoever calls somebody has left what was before, perhaps without a word.
  await leaveCalls(call, me.id);
  const busy = await db.row(sql`
    select from calls c where ended_at is null and ${callee} in (caller_id, callee_id) and not ${isSilent}`);
  const { id } = (await db.row(sql`
    insert into calls (room_id, caller_id, callee_id, kind) values (${room.id}, ${me.id}, ${callee}, ${kind})
    returning id`)) as Row;
  if (busy) await endCalls(call, sql`id = ${id}`, sql`'busy'`);
  else
    later((database) => {
      soon(ringSeconds * 1000, 'End of a ring', () => endSilentCalls(database));
      return ring(database, { id, callee_id: callee, caller: me.full_name });
    });
  return id;
}

/**
 * Where the two have an open call, it goes on: both may have called at once, or one of them comes back after the app has
 * closed.
 */
post(
  '/v1/messenger/call.php?action=start',
  async (call) => {
    const { db, me, body } = call;
    // One begins after the other: of two who call the same member at once, the second finds them busy.
    await db.rows(sql`select pg_advisory_xact_lock(120)`);
    const room = await heldRoom(db, me.id, idIn(body, 'room_id'));
    if (room.type !== 'dm') throw new Refusal(400, unreadable);
    checkMayWrite(room);
    // Nobody's phone rings for what can't come about.
    if (!(await carriesMedia())) return { success: true, url: '', token: '' };
    const kind = oneOfIn(body, 'kind', ['voice', 'video'], 'voice');
    await endSilent(call, sql`room_id = ${room.id}`);
    const open = await db.row(sql`select id from calls where room_id = ${room.id} and ended_at is null`);
    if (open) await take(call, sql`id = ${open.id}`);
    const id = open?.id ?? (await begin(call, room, kind));
    return { success: true, call: await readCall(db, me.id, id), ...(await accessFor(call, id)) };
  },
  { secret: true },
);

post(
  '/v1/messenger/call.php?action=accept',
  async (call) => {
    const id = idIn(call.body, 'id');
    // The same phone may ask again, when the answer has not arrived.
    const taken = await take(call, sql`id = ${id} and (status = 'ringing' or answered_by = ${call.tokenHash})`);
    // Read only now: both phones may have taken it at the same moment.
    if (!taken)
      throw new Refusal(409, (await readCall(call.db, call.me.id, id)).status === 'accepted' ? elsewhere : isOver);
    return { success: true, ...(await accessFor(call, id)) };
  },
  { secret: true },
);

/** Hangs up, declines or gives up. On a phone that has not taken the call there is nothing to end once it is answered. */
post('/v1/messenger/call.php?action=end', async (call) => {
  const { me, body, tokenHash } = call;
  const mine = sql`(caller_id = ${me.id} or callee_id = ${me.id} and (status = 'ringing' or answered_by = ${tokenHash}))`;
  await leave(call, me.id, sql`id = ${idIn(body, 'id')} and ${mine}`);
  return { success: true };
});

/** Asked every few seconds by both, which says that they are still there. */
get('/v1/messenger/call.php?action=state', async ({ db, me, query, tokenHash, later }) => {
  const id = idIn(query, 'id');
  const open = await db.row(sql`
    update calls c set
      caller_seen_at = case caller_id when ${me.id} then now() else caller_seen_at end,
      callee_seen_at = case answered_by when ${tokenHash} then now() else callee_seen_at end
    where id = ${id} and ended_at is null and ${me.id} in (caller_id, callee_id) returning ${isSilent} as silent`);
  if (open?.silent) later(endSilentCalls);
  return { success: true, call: await readCall(db, me.id, id) };
});

/** The call that rings for a member: an open app asks for it too, for not every phone gets push messages. */
export const ringingCall = async (db: Connection, me: number): Promise<number | undefined> =>
  (
    await db.row(sql`
    select id from calls c where ended_at is null and status = 'ringing' and callee_id = ${me} and not ${isSilent}`)
  )?.id;
