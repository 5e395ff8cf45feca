/*
 * Turns scanned ticket codes into visits and lets the people at a door steer its sessions. A scan
 * passes through `ticketOf`, which finds and locks the ticket, then `scan`, which judges it and
 * writes `ticket_visits`, and last `stateOf`, so that the answer already counts the guest.
 * Starting or ending a session by hand works on the same `event_sessions` rows that a first entry
 * starts by itself. Permission is checked before anything is written: by `mayScan` for the door,
 * and by `ownEvent` where helpers are named.
 */
import { timeInWords } from '../../common/dates';
import { isLeader } from '../../common/leaders';
import { say, type Values } from '../../common/words';
import type { Connection, Row } from '../core/database';
import { clock, momentInWords } from '../core/days';
import { flagIn, idIn, oneOfIn, textIn } from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { postSwitch } from '../core/late';
import { memberInSight } from '../core/members';
import { sql } from '../core/sql';
import { notify } from '../notifications/notify';
import { codeOf } from './buying';
import { ownEvent } from './events';
import { notices, refusals, verdicts } from './events.texts';
import { mayScan, sessionColumns, sessionsOf } from './figures';
import { ticketNotice, timeAndPlace } from './holders';
import { countsOf } from './orders';

/** An event as its door sees it (`CheckinState`). */
async function stateOf(db: Connection, event: number): Promise<Row> {
  const sessions = await db.rows(sql`
    select ${sessionColumns} from (${sessionsOf(sql`event_id = ${event} and is_active`)}) s order by s.starts_at, s.id`);
  // Also true for an event without sessions; `actual_end_at` is still null then, because `times`
  // finds nothing to take the last of.
  const isOver = sessions.every(({ state }) => state === 'closed');
  const times = (name: string) =>
    sessions
      .map((session) => session[name])
      .filter(Boolean)
      .sort();
  return {
    sessions,
    current: sessions.find(({ state }) => state === 'open') ?? null,
    counts: await countsOf(db, event),
    actual_start_at: times('actual_start_at')[0] ?? null,
    actual_end_at: (isOver && times('actual_end_at').at(-1)) || null,
  };
}

/**
 * Hands the id back so that calls can be chained on it. An event that doesn't exist and one the
 * caller may not scan get the same 404.
 */
async function eventAtDoor(db: Connection, me: Me, id: number): Promise<number> {
  if (!(await db.row(sql`select from events e where e.id = ${id} and ${mayScan(me)}`)))
    throw new Refusal(404, refusals.notFound);
  return id;
}

get('/v1/tickets/checkin.php', async ({ db, me, query }) => ({
  success: true,
  ...(await stateOf(db, await eventAtDoor(db, me, idIn(query, 'event_id')))),
}));

/** Starts or ends a session by hand, or goes on with one that was ended too early. A second tap changes nothing. */
post('/v1/tickets/checkin.php?action=session', async ({ db, me, body }) => {
  const event = await eventAtDoor(db, me, idIn(body, 'event_id'));
  const session = sql`id = ${idIn(body, 'session_id')}`;
  // Evaluated inside the update itself. It ties the session to the checked event, so a
  // `session_id` of another event matches no row.
  const isOpen = sql`
    id in (select id from (${sessionsOf(sql`event_id = ${event} and is_active`)}) s where ${session} and state = 'open')`;
  // All three statements are built, but only the chosen one is run. `resume` can't ask for an open
  // session, so it goes by the planned end: with `ends_at` 18:00, a session ended at 17:10 can go
  // on at 17:30, while at 18:05 no row matches and nothing changes.
  await db.rows(
    {
      start: sql`update event_sessions set started_at = coalesce(started_at, now()) where ${isOpen}`,
      end: sql`update event_sessions set ended_at = now() where ${isOpen}`,
      resume: sql`update event_sessions set ended_at = null where event_id = ${event} and ${session} and ends_at > now()`,
    }[oneOfIn(body, 'op', ['start', 'end', 'resume'])],
  );
  return { success: true, ...(await stateOf(db, event)) };
});

/** Whoever holds an event names those of their team who scan its tickets. */
postSwitch(
  '/v1/tickets/events.php?action=door',
  async (call) => {
    const { db, me, body } = call;
    const event = await ownEvent(db, me, idIn(body, 'id'));
    const member = idIn(body, 'member_id');
    // Taking somebody off doesn't go through `memberInSight`, so it doesn't depend on whether the
    // caller still sees that member.
    if (!flagIn(body, 'on')) {
      await db.rows(sql`delete from event_doors where event_id = ${event.id} and member_id = ${member}`);
      return { success: true };
    }
    const { id } = await memberInSight(db, me, member);
    // Returns no row if the member was named already, so switching on twice notifies once.
    const isNew = await db.row(sql`
      insert into event_doors (event_id, member_id) values (${event.id}, ${id}) on conflict do nothing returning member_id`);
    if (isNew)
      await notify(call, id, {
        type: 'event_door',
        title: notices.atDoor,
        message: timeAndPlace(event),
        values: ticketNotice(event, {}).values,
        link_type: 'event_door',
        link_id: event.id,
        icon: 'event',
        openly: true,
      });
    return { success: true };
  },
  { may: isLeader },
);

/**
 * The ticket of this code, if the caller may scan it. It is held until the call is done: at two doors at once, the second
 * finds what the first has done.
 */
async function ticketOf(db: Connection, me: Me, code: string): Promise<Row | undefined> {
  if (!/^[0-9A-Z]{8,26}$/.test(code)) return undefined;
  // A search by prefix: K7M2Q9XT finds the codes from K7M2Q9XT up to K7M2Q9XT~, which relies on ~
  // sorting after digits and capitals. Two rows are enough to see that a beginning is ambiguous,
  // and then no ticket is returned. Tickets of a cancelled event come out as void.
  const found = await db.rows(sql`
    select t.id, t.code, t.is_void or e.status = 'cancelled' as is_void, t.holder_name, t.holder_phone, o.event_id, o.status, e.title, y.name as type_name,
      coalesce(r.full_name, '') as ref_name
    from tickets t join ticket_orders o on o.id = t.order_id join events e on e.id = o.event_id
    join ticket_types y on y.id = o.type_id left join members r on r.id = o.ref_id
    where t.code >= ${code} and t.code < ${`${code}~`} and ${mayScan(me)} limit 2 for no key update of t`);
  return found.length === 1 ? found[0] : undefined;
}

/**
 * `result` chooses the sentence in `verdicts` and `values` fills its gaps. `session` is a title,
 * left out when the scan was settled before an open session was found.
 */
interface Verdict {
  result: keyof typeof verdicts;
  values?: Values;
  session?: string;
}

/**
 * What a scan does, by the table at `attendanceOf`. A phone that reads the same ticket once more, because the answer was
 * lost or the guest still stands there, is told so: at another door, or later, it is a second guest with a copy.
 */
async function scan({ db, tokenHash }: Call, ticket: Row, mode: 'in' | 'out'): Promise<Verdict> {
  if (ticket.is_void) return { result: 'void' };
  if (ticket.status !== 'approved') return { result: ticket.status === 'pending' ? 'unpaid' : 'refused' };
  // The left join keeps sessions this ticket hasn't visited, with `in_at` null. `just_now` is set
  // only if the same login scanned the ticket within the last five minutes.
  const sessions = await db.rows(sql`
    select s.id, s.title, s.state, s.opens_at, v.in_at, v.left_at, to_char(${clock(sql`v.in_at`)}, 'HH24:MI') as since,
      case when v.scanned_by = ${tokenHash} and v.scanned_at > now() - interval '5 minutes'
        then to_char(${clock(sql`v.scanned_at`)}, 'HH24:MI') end as just_now
    from (${sessionsOf(sql`event_id = ${ticket.event_id}`)}) s
    left join ticket_visits v on v.session_id = s.id and v.ticket_id = ${ticket.id}
    order by s.starts_at, s.id`);
  const session = sessions.find(({ state }) => state === 'open');
  if (!session) {
    const next = sessions.find(({ state }) => state === 'future');
    return next ? { result: 'early', values: { time: momentInWords(next.opens_at) } } : { result: 'closed' };
  }
  const { id, title, in_at, left_at, since, just_now } = session;
  const visit = sql`ticket_id = ${ticket.id} and session_id = ${id}`;
  if (mode === 'out') {
    if (!in_at) return { result: 'outside', session: title };
    // A second scan on the way out gets the same answer but keeps the first `left_at`.
    if (!left_at) await db.rows(sql`update ticket_visits set left_at = now() where ${visit}`);
    return { result: 'out', session: title };
  }
  // Must come before the check for `used`, which would match too. In at 18:00 on one phone: that
  // phone gets `again` at 18:03 and `used` at 18:06, another phone gets `used` at once.
  if (just_now && !left_at) return { result: 'again', values: { time: timeInWords(just_now) }, session: title };
  if (in_at && !left_at) return { result: 'used', values: { time: timeInWords(since) }, session: title };
  // Coming in again reuses the visit's row: `in_at` stays, while `scanned_at` moves on, so the
  // five minutes start anew.
  if (in_at)
    await db.rows(sql`
      update ticket_visits set left_at = null, scanned_at = now(), scanned_by = ${tokenHash} where ${visit}`);
  else {
    await db.rows(sql`
      insert into ticket_visits (ticket_id, session_id, scanned_at, scanned_by)
      values (${ticket.id}, ${id}, now(), ${tokenHash})`);
    await db.rows(sql`update event_sessions set started_at = now() where id = ${id} and started_at is null`);
  }
  // `sessions` was read before the visit was written, so `in_at` tells of earlier visits only. The
  // first entry is `ok`; a guest of day one who comes on day two is `back`. Reading the sessions
  // again here would make everyone `back`.
  return { result: sessions.some((each) => each.in_at) ? 'back' : 'ok', session: title };
}

post(
  '/v1/tickets/checkin.php',
  async (call) => {
    const { db, me, body, language } = call;
    const event = idIn(body, 'event_id');
    const mode = oneOfIn(body, 'mode', ['in', 'out'], 'in');
    const ticket = await ticketOf(db, me, codeOf(textIn(body, 'code', 200)));
    // Stops before `scan`, so a ticket for another event leaves no visit behind.
    const isElsewhere = ticket && event && ticket.event_id !== event;
    if (!ticket || isElsewhere) {
      // Asked only when no ticket was found: `ticketOf` also finds nothing for a caller who may
      // not scan the event, and this tells that apart from an unknown code.
      const isOffDuty =
        !ticket && event && !(await db.row(sql`select from events e where e.id = ${event} and ${mayScan(me)}`));
      const message = isOffDuty ? verdicts.offDuty : ticket ? verdicts.elsewhere : verdicts.unknown;
      return { success: true, result: 'unknown', message: say(message, language, { title: ticket?.title }) };
    }
    const { result, values, session = '' } = await scan(call, ticket, mode);
    const { holder_name, holder_phone, type_name, ref_name } = ticket;
    const state = await stateOf(db, ticket.event_id);
    // Cancelled tickets count on neither side: of 120 with 5 void and 40 not arrived, `tickets` is
    // 115 and `checked_in` 75.
    const { total, void: gone = 0, not_arrived = 0 } = state.counts;
    return {
      success: true,
      result: { early: 'closed', again: 'used' }[result as string] ?? result,
      message: say(verdicts[result], language, values),
      ...{ holder_name, holder_phone, type_name, session, ref_name },
      // Nothing of the money: leaders who help at the door have no part in it.
      stats: { tickets: total - gone, checked_in: total - gone - not_arrived },
      state,
    };
  },
  // Ten phones at one leader's doors, without a pause.
  { limit: { times: 10_000, minutes: 10 } },
);
