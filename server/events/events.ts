/*
 * Serves the calls with which leaders list, read, save, publish, close, cancel, announce and
 * delete events and change their posters. A call that changes an event first fetches its row
 * through ownEvent, which both checks the caller's right and locks the row, so that everything
 * after it works on a state that nobody else is changing. Saving takes the longest path: it lays
 * the form over what is stored, checks the whole, writes the event, then its ticket types and
 * sessions, and only then tells others. That order matters, because whether an event takes orders
 * is worked out from its stored sessions. The answer is read from the database again.
 */
import { randomInt } from 'node:crypto';
import {
  eventFields,
  eventSessionFields,
  isApart,
  type ListedEvent,
  type ListedTicketType,
  ticketTypeFields,
  usualLength,
} from '../../common/events/event';
import { type FieldsOf, group, id, list, namesOf } from '../../common/fields';
import { isLeader } from '../../common/leaders';
import { phoneDigits } from '../../common/phones';
import { filled, say } from '../../common/words';
import { changesOn, refuseUnseen } from '../core/changes';
import type { Connection, Row } from '../core/database';
import { clock, momentInWords } from '../core/days';
import { flagIn, idIn, listIn, objectIn, oneOfIn, recordIn, type Sent, wrongField } from '../core/fields';
import { dropUpload, keepUpload, uploadOf } from '../core/files';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { postSwitch } from '../core/late';
import { dropPrivate } from '../core/privateFiles';
import { assigned, bounded, columns, ownColumns, putInto, type Sql, selected, sql, valuesOf } from '../core/sql';
import type { Takes } from '../core/uploads';
import { announce, retell } from './announcements';
import { refusals, words } from './events.texts';
import { endOf, isOpen, manages, sessionList, statsOf, typeList } from './figures';
import { tellHolders } from './holders';

/** Columns of an event `e` as the app reads it, whoever looks. */
export const eventColumns = (site: string): Sql =>
  selected<ListedEvent>({
    ...ownColumns('e', ['id', 'code', ...namesOf(eventFields), 'announced_at']),
    starts_at: clock(sql`e.starts_at`),
    ends_at: clock(sql`e.ends_at`),
    public_url: sql`${site}::text || '/event/' || e.code`,
    cover_url: sql`coalesce(${site}::text || e.cover, '')`,
    sessions: sessionList,
  });

/** An event that the caller manages, held until the call is done. */
export async function ownEvent(db: Connection, me: Me, id: number, lock = sql`for no key update`): Promise<Row> {
  // The right of the caller is part of the query, so an event of somebody else gives the same 404
  // as one that doesn't exist, and its row isn't locked. The default lock makes two changes of one
  // event wait for each other, yet still lets others insert rows with a foreign key to it.
  const event = await db.row(sql`select * from events e where e.id = ${id} and ${manages(me)} ${lock}`);
  if (!event) throw new Refusal(404, refusals.notFound);
  return event;
}

/** Who scans the tickets of an event `e`, beside its leaders, as JSON. */
const doorOf = sql`
  (select coalesce(json_agg(json_build_object('id', d.id, 'name', d.full_name) order by d.full_name, d.id), '[]')
    from event_doors join members d on d.id = member_id where event_id = e.id)`;

async function eventAnswer({ db, me, site }: Pick<Call, 'db' | 'me' | 'site'>, id: number) {
  const event = await db.row<ListedEvent & { types: ListedTicketType[]; stats: Row; door: Row[] }>(sql`
    select ${eventColumns(site)}, ${typeList} as types, ${statsOf} as stats, ${doorOf} as door
    from events e where e.id = ${id} and ${manages(me)}`);
  if (!event) throw new Refusal(404, refusals.notFound);
  // Types and door are taken out of the event and stand beside it, while sessions and stats stay
  // in it and are repeated beside it.
  const { types, door, ...rest } = event;
  return { success: true, event: rest, types, sessions: rest.sessions, stats: rest.stats, door };
}

/** What is to come first, the next on top; then what was, the latest on top. */
export const comingFirst = sql`
  ${endOf} < now(), case when ${endOf} >= now() then e.starts_at end, e.starts_at desc, e.id`;

get(
  '/v1/tickets/events.php',
  async (call) => {
    const { db, me, query, site } = call;
    // The mere presence of id decides, so an empty id goes to idIn and doesn't bring the whole
    // list.
    if ('id' in query) return eventAnswer(call, idIn(query, 'id'));
    // With comingFirst as the order, the limit of 300 cuts off the events that began longest ago,
    // as long as fewer than 300 are still to come.
    const events = await db.rows<ListedEvent & { stats: Row }>(
      bounded(sql`
        select ${eventColumns(site)}, ${statsOf} as stats from events e where ${manages(me)}
        order by ${comingFirst} limit 300`),
    );
    return { success: true, events };
  },
  { may: isLeader },
);

/**
 * Field names serve as column names here, for reading as well as writing, so a field added to
 * eventSessionFields needs a column of the same name in event_sessions. The same goes for
 * typeNames and ticket_types.
 */
const sessionNames = namesOf(eventSessionFields);
const typeNames = namesOf(ticketTypeFields);

/**
 * Both times are plain strings, because sessionIn refuses a session that lacks one. An id that the
 * event doesn't have leads to a new row in saveSessions.
 */
interface Session extends FieldsOf<typeof eventSessionFields> {
  id: number;
  starts_at: string;
  ends_at: string;
}

function sessionIn(sent: Sent, field: string): Session {
  const session = objectIn(sent, field);
  const { starts_at, ends_at, ...more } = recordIn(session, eventSessionFields);
  // Equal times are refused too: a session from 10:00 to 10:00 has no length. The comparison is
  // one of strings, which follows time only while both are written in the same format and zone.
  if (!starts_at || !ends_at || ends_at <= starts_at) throw wrongField('sessions', refusals.sessionEnd);
  return { id: idIn(session, 'id'), ...more, starts_at, ends_at };
}

interface TicketType extends FieldsOf<typeof ticketTypeFields> {
  id: number;
}

function typeIn(sent: Sent, field: string): TicketType {
  // The default comes first so that a sent is_active replaces it; a type sent without the flag is
  // on sale.
  const type = { is_active: true, ...objectIn(sent, field) };
  const fields = recordIn(type, ticketTypeFields);
  if (!fields.name) throw wrongField('types', refusals.typeName);
  return { id: idIn(type, 'id'), ...fields };
}

/** What a form changes of an event. */
const editedFields = {
  ...eventFields,
  sessions: list(100, group({ id: id(), ...eventSessionFields })),
  types: list(50, group({ id: id(), ...ticketTypeFields })),
};

/**
 * Both calls that can bring a poster, save and cover, share this limit, and the key cover under
 * which they list it is the name that putCover reads.
 */
export const coverFile: Takes[string] = { kinds: ['image'], megabytes: 10 };

/** Puts the poster that came with the call in the place of the event's own, or takes that away. */
async function putCover(call: Call, { id, cover }: Row, isRemoved = false): Promise<void> {
  const path = isRemoved ? null : await keepUpload(uploadOf(call, 'cover'));
  await call.db.rows(sql`update events set cover = ${path} where id = ${id}`);
  // The path is the one from the row that was fetched before the update, so callers must read the
  // event first; afterwards the table no longer knows the old file.
  call.later(() => dropUpload(cover));
}

/** SQL for what the form of an event `e` holds in its lists. */
export const sessionsOfForm = sql`
  select id, ${columns(sessionNames)} from event_sessions
  where event_id = e.id and is_active and not is_whole order by starts_at, id`;
/**
 * Unlike sessionsOfForm, this leaves nothing out, so hidden types reach the form as well. Both
 * queries need an event with the alias e around them, which formList supplies with its lateral
 * join.
 */
export const typesOfForm = sql`select id, ${columns(typeNames)} from ticket_types where event_id = e.id order by place, id`;
/** Those that an event has, where a change of it doesn't mention them. */
const formList = <Item extends Row>(db: Connection, event: number, list: Sql) =>
  db.rows<Item>(sql`select part.* from events e, lateral (${list}) part where e.id = ${event}`);

/** Easily read aloud, and nobody finds one by trying. */
const newCode = () => Array.from({ length: 12 }, () => 'ABCDEFGHJKMNPQRSTVWXYZ23456789'[randomInt(30)]).join('');

/**
 * Types that are left out go; those that were bought stay for their buyers, hidden. Held first, so that nobody buys one
 * while it goes.
 */
async function saveTypes(db: Connection, event: number, types: TicketType[]): Promise<void> {
  // Locking in the order of id keeps two transactions that each lock several types from blocking
  // each other crosswise. For a new event the list is empty.
  const before = (await db.rows(sql`select id from ticket_types where event_id = ${event} order by id for update`)).map(
    ({ id }) => id,
  );
  // Ids that don't belong to this event drop out, so a foreign one can't change another event's
  // type; it leads to a new row. With 4 and 7 stored and 7, 9 and a new type sent, kept is [7]:
  // type 4 is deleted or hidden, 7 is updated at place 0, and the other two are inserted at places
  // 1 and 2.
  const kept = types.map(({ id }) => id).filter((id) => before.includes(id));
  await db.rows(sql`
    delete from ticket_types y where event_id = ${event} and id <> all(${kept}::int[])
      and not exists (select from ticket_orders where type_id = y.id)`);
  // Runs after the delete, so the types it still finds outside the kept ones are those with
  // orders.
  await db.rows(sql`update ticket_types set is_active = false where event_id = ${event} and id <> all(${kept}::int[])`);
  for (const [place, { id, ...type }] of types.entries())
    await db.rows(
      putInto('ticket_types', before.includes(id) ? id : undefined, { event_id: event }, { ...type, place }),
    );
}

/**
 * The same for sessions. An event without any has one that stands for the whole of it. One whose times are moved is
 * opened and ended anew.
 */
async function saveSessions(db: Connection, event: Row, sessions: Session[]): Promise<void> {
  // Only active sessions count as existing. If a form sends the id of one that was hidden before,
  // a new session is inserted and the hidden one stays as it is.
  const before = await db.rows(sql`
    select * from event_sessions where event_id = ${event.id} and is_active order by id for update`);
  // Stands for the entire event when no sessions are sent, and follows its title and times. It
  // reuses the row from an earlier save; the id 0 matches none and so leads to an insert. Without
  // an end, the usual length is added to the start.
  const whole = {
    id: before.find(({ is_whole }) => is_whole)?.id ?? 0,
    title: event.title,
    starts_at: event.starts_at,
    ends_at: event.ends_at ?? new Date(Date.parse(event.starts_at) + usualLength).toISOString(),
  };
  const wanted = sessions.length ? sessions : [whole];
  // The kind must match as well as the id. When an event gets its first real sessions, the one for
  // the whole of it is not kept, even if its id were sent, and the same holds the other way round.
  const isKept = (id: number) => before.some((session) => session.id === id && session.is_whole === !sessions.length);
  const kept = wanted.map(({ id }) => id).filter(isKept);
  // Sessions with visits are left for the next statement, which only hides them. Their rows are
  // still needed: attendanceOf joins visits to hidden sessions too, and so still knows that a
  // holder has come.
  await db.rows(sql`
    delete from event_sessions s where event_id = ${event.id} and is_active and id <> all(${kept}::int[])
      and not exists (select from ticket_visits where session_id = s.id)`);
  await db.rows(sql`
    update event_sessions set is_active = false where event_id = ${event.id} and id <> all(${kept}::int[])`);
  for (const { id, ...session } of wanted) {
    const { starts_at, ends_at } = session;
    // Inside the cases, starts_at and ends_at mean the values before this update, even though the
    // same statement sets new ones. Say it is 11:00 and a session planned for 10:00 has been
    // started: moved to 10:30 it stays started, moved to 14:00 its started_at is cleared and it
    // waits again. A changed end clears ended_at, which would otherwise go on overriding the new
    // end.
    await db.rows(
      isKept(id)
        ? sql`
          update event_sessions set ${assigned(session, sessionNames)},
            started_at = case when starts_at = ${starts_at} or ${starts_at} <= now() then started_at end,
            ended_at = case when ends_at = ${ends_at} then ended_at end
          where id = ${id}`
        : sql`
          insert into event_sessions (event_id, is_whole, ${columns(sessionNames)})
          values (${event.id}, ${!sessions.length}, ${valuesOf(session, sessionNames)})`,
    );
  }
}

/** Nobody is called to an event that is over. */
const takesOrders = (db: Connection, id: number) => db.row(sql`select from events e where e.id = ${id} and ${isOpen}`);

export async function saveEvent(call: Call) {
  const { db, me, language } = call;
  const before = 'id' in call.body ? await ownEvent(db, me, idIn(call.body, 'id')) : undefined;
  const stands = before && {
    sessions: await formList<Session>(db, before.id, sessionsOfForm),
    types: await formList<TicketType>(db, before.id, typesOfForm),
  };
  const body = before ? changesOn({ ...before, ...stands }, call.body, editedFields) : call.body;
  const event = recordIn(body, eventFields, before);
  if (!event.title) throw wrongField('title', refusals.title);
  // A change that leaves a list out keeps the stored one, which still goes through the checks
  // below. For a new event both lists must be read from the body.
  const sessions = stands && !('sessions' in body) ? stands.sessions : listIn(body, 'sessions', 100, sessionIn);
  // The first session has to be the earliest one, in whatever order the form sent them, since the
  // start of the event is compared with it or taken from it.
  sessions.sort((a, b) => (a.starts_at < b.starts_at ? -1 : 1));
  const types = stands && !('types' in body) ? stands.types : listIn(body, 'types', 50, typeIn);
  if (!types.length) throw wrongField('types', refusals.types);
  // One type with a price is enough to require a number of at least nine digits; an event with
  // only free types needs none.
  if (types.some(({ price }) => price > 0) && phoneDigits(event.pay_phone).length < 9)
    throw wrongField('pay_phone', refusals.payPhone);

  const [first] = sessions;
  // The event's own start wins; the earliest session fills in only where there is none.
  const starts_at = event.starts_at ?? first?.starts_at;
  if (!starts_at) throw wrongField('starts_at', refusals.start);
  const isOther = first && isApart(new Date(starts_at), new Date(first.starts_at));
  // The two times are compared only when this call touches one of them. An event whose times
  // already disagree can therefore still get a new title.
  if (isOther && ('starts_at' in body || 'sessions' in body)) {
    const times = { start: momentInWords(starts_at), time: momentInWords(first.starts_at) };
    // The form shows the time from before somebody else has moved the event.
    throw 'starts_at' in body
      ? wrongField('starts_at', filled(refusals.otherTime, times))
      : wrongField('sessions', filled(refusals.moved, times));
  }
  // An end that isn't after the start is dropped. If an event from 10:00 to 12:00 is moved to
  // 15:00 and no new end is sent, the old 12:00 no longer fits and null is stored; without
  // sessions, saveSessions then works out an end from the usual length.
  const wanted: string | null = event.ends_at ?? before?.ends_at ?? null;
  const ends_at = wanted && wanted > starts_at ? wanted : null;

  // A limit of 0 counts as not given and becomes 5, like an empty one.
  const stored = { ...event, starts_at, ends_at, max_per_order: event.max_per_order || 5 };
  const saved = await db.row(putInto('events', before?.id, {}, stored, { code: newCode(), leader_id: me.id }));
  const id: number = saved?.id;
  if (uploadOf(call, 'cover')) await putCover(call, { id, cover: before?.cover });
  // Being the same array means that the form didn't touch the types, so they are neither locked
  // nor rewritten. A new event has nothing to compare with and gets them saved.
  if (types !== stands?.types) await saveTypes(db, id, types);
  // Runs even when no session was changed, because the session for the whole event must follow a
  // new title or time. It has to stand before takesOrders, which reads the end of the event from
  // these rows and would find a new event without any.
  await saveSessions(db, { ...stored, id }, sessions);
  // Whom a first try has told, the next one doesn't tell again.
  const isTold = flagIn(body, 'announce') && !before?.announced_at && !!(await takesOrders(db, id));
  await retell(db, id);
  // Gets the row as it was before this save, since the table already holds the new values.
  if (before) await tellHolders(call, before);
  const message = isTold ? await announce(call, id, flagIn(body, 'viral')) : words.saved;
  return { ...(await eventAnswer(call, id)), message: say(message, language) };
}
post('/v1/tickets/events.php?action=save', saveEvent, {
  may: isLeader,
  makes: { id: ({ event }) => event.id },
  files: { cover: coverFile },
});

postSwitch(
  '/v1/tickets/events.php?action=status',
  async (call) => {
    const { db, me, body } = call;
    const event = await ownEvent(db, me, idIn(body, 'id'));
    const status = oneOfIn(body, 'status', ['published', 'closed', 'cancelled']);
    // Only publishing asks for the number; an event without one can still be closed or cancelled,
    // or be published while none of its active types costs anything.
    const isUnpayable = status === 'published' && phoneDigits(event.pay_phone).length < 9;
    // Whoever has taken over the event says first where buyers pay.
    if (
      isUnpayable &&
      (await db.row(sql`select from ticket_types where event_id = ${event.id} and is_active and price > 0 limit 1`))
    )
      throw new Refusal(409, refusals.payPhone);
    await db.rows(sql`update events set status = ${status} where id = ${event.id}`);
    await retell(db, event.id);
    // This row was read before the update and still carries the former status.
    await tellHolders(call, event);
    return { success: true };
  },
  { may: isLeader },
);

/** Where somebody has paid, only the sale ends: holders still come, and what is owed stands there. */
export async function deleteEvent(call: Call) {
  const { db, me, body, later, language } = call;
  // The stronger lock also holds off inserts of rows with a foreign key to the event, so that none
  // slips in between the look at the orders and the delete.
  const { id, cover, post_id } = await ownEvent(db, me, idIn(body, 'id'), sql`for update`);
  const orders = await db.rows(sql`select status, pays_back, receipt from ticket_orders where event_id = ${id}`);
  // An event goes only if each order was rejected and has nothing to pay back; one without orders
  // goes too. A single pending order is enough to keep it.
  if (orders.some(({ status, pays_back }) => status !== 'rejected' || pays_back)) {
    // A cancelled event stays cancelled, because what its seller owes for approved orders is
    // counted by that status; as merely closed, it would owe nothing for tickets that aren't void.
    await db.rows(sql`update events set status = 'closed' where id = ${id} and status <> 'cancelled'`);
    return { success: true, deleted: false, message: say(words.kept, language) };
  }
  // The post, the receipts and the poster are reached through values read above, so those reads
  // must stay before this delete.
  await db.rows(sql`delete from events where id = ${id}`);
  await db.rows(sql`delete from posts where id = ${post_id}`);
  const receipts: string[] = orders.map(({ receipt }) => receipt);
  await dropPrivate(call, receipts);
  later(() => dropUpload(cover));
  return { success: true, deleted: true };
}
post('/v1/tickets/events.php?action=delete', deleteEvent, { may: isLeader });

post(
  '/v1/tickets/events.php?action=announce',
  async (call) => {
    const { id } = await ownEvent(call.db, call.me, idIn(call.body, 'id'));
    // The query selects no columns, so only whether a row comes back counts. None does for an
    // event that isn't published or is over. Unlike saveEvent, this call doesn't look at
    // announced_at itself.
    if (!(await takesOrders(call.db, id))) throw new Refusal(409, refusals.closed);
    return { success: true, message: say(await announce(call, id, flagIn(call.body, 'viral')), call.language) };
  },
  { may: isLeader },
);

/** Changes only the poster that was seen there. */
export async function changeCover(call: Call, isRemoved = false) {
  const { db, me, body } = call;
  const event = await ownEvent(db, me, idIn(body, 'id'));
  // Compares under the lock that ownEvent took, so the poster can't be replaced between this check
  // and the update in putCover.
  refuseUnseen({ cover: event.cover }, body);
  await putCover(call, event, isRemoved);
  await retell(db, event.id);
  return eventAnswer(call, event.id);
}

post('/v1/tickets/events.php?action=cover', (call) => changeCover(call), {
  may: isLeader,
  files: { cover: coverFile },
});
// Takes no file: with the flag set, putCover stores null in place of the path.
post('/v1/tickets/events.php?action=cover_remove', (call) => changeCover(call, true), { may: isLeader });
