import {
  eventSessionFields,
  type ListedSession,
  type ListedTicketType,
  ticketTypeFields,
} from '../../common/events/event';
import { namesOf } from '../../common/fields';
import { clock } from '../core/days';
import type { Me } from '../core/http';
import { stillLeads } from '../core/members';
import { columns, ownColumns, type Sql, selected, sql } from '../core/sql';

/** True for the events `e` that the caller manages: their own; super admins manage all. */
export const manages = (me: Me): Sql => (me.role === 'super_admin' ? sql`true` : sql`e.leader_id = ${me.id}`);

/** True for the events `e` at whose door the caller is on duty. */
export const isAtDoor = (me: Me): Sql =>
  sql`exists (select from event_doors where event_id = e.id and member_id = ${me.id})`;

/** True for those whose tickets the caller may scan: also leaders in the team of the event's leader, and who is on duty. */
export const mayScan = (me: Me): Sql => sql`
  (${manages(me)} or ${isAtDoor(me)}
    or ${me.role === 'leader'} and e.leader_id = any ((select upline from members where id = ${me.id})::int[]))`;

/** True for the events `e` that a member `m` is offered: what the leaders above them sell, and super admins to everybody. */
export const isOffered = sql`
  exists (select from members l where l.id = e.leader_id and ${stillLeads}
    and (l.id = m.id or l.role = 'super_admin' or m.upline @> array[l.id]))`;

/** When an event `e` is over, or was ended by hand. */
export const endOf = sql`(select max(coalesce(ended_at, ends_at)) from event_sessions where event_id = e.id and is_active)`;
/** True while an event `e` takes orders. */
export const isOpen = sql`(e.status = 'published' and ${endOf} > now())`;

/** Tickets `t` of orders `o` that are paid, and those that wait until the leader has decided. */
export const isSold = sql`(o.status = 'approved' and not t.is_void)`;
export const isWaiting = sql`(o.status = 'pending' and not t.is_void)`;
/** Those of them whose places nobody else gets meanwhile. */
export const isKept = sql`(${isWaiting} and o.held_until > now())`;

/**
 * True for orders `o` that wait though their places have gone to others, or that came when the sale of their event `e` had
 * ended: for those none were ever kept.
 */
export const isLate = sql`
  (o.status = 'pending' and coalesce(o.held_until, now()) <= now() and (o.held_until is null and not ${isOpen}
    or (select count(*) from tickets where order_id = o.id) > (
      select y.quantity - (
        select count(*) from ticket_orders o join tickets t on t.order_id = o.id where o.type_id = y.id and (${isSold} or ${isKept}))
      from ticket_types y where y.id = o.type_id)))`;

/**
 * What the seller of an event `e` has still to pay back for an order `o`: tickets that were cancelled, alone or with the event,
 * and a payment that came too late.
 */
export const owedWhere = (isOff: Sql): Sql => sql`
  greatest(0, o.price * (
    select count(*) from tickets where order_id = o.id and case o.status
      when 'approved' then is_void or ${isOff}
      when 'rejected' then o.pays_back else false end) - o.paid_back)`;
export const owed = owedWhere(sql`e.status = 'cancelled'`);

/** The tickets that a member holds or has bought. */
export const ticketsOf = (member: number): Sql => {
  const those = (which: Sql) => sql`
    select t.id, o.event_id, ${isSold} as is_sold from tickets t join ticket_orders o on o.id = t.order_id where ${which}`;
  return sql`${those(sql`t.holder_id = ${member}`)} union ${those(sql`o.member_id = ${member}`)}`;
};

/** True for the events `e` of a member `m`: what they sell, what they have tickets for, and what they could still go to. */
export const standsInCalendar = (me: Me): Sql => sql`
  (e.status <> 'cancelled' and (e.leader_id = m.id or e.status = 'published' and ${endOf} > now() and ${isOffered}
    or e.id in (select event_id from (${ticketsOf(me.id)}) own where is_sold)))`;

/**
 * The sessions of the events that `which` chooses, and what each is just now: "future", "open" for scans or "closed".
 * One opens an hour before it begins; after a shorter break than that, in the middle of it.
 */
export const sessionsOf = (which: Sql): Sql => sql`
  select *, case when state = 'closed' and started_at is not null then coalesce(ended_at, ends_at) end as closed_at
  from (
    select *, case
        when not is_active or coalesce(ended_at, ends_at) <= now() then 'closed'
        when started_at is not null or opens_at <= now() then 'open'
        else 'future' end as state
    from (
      select *, least(starts_at, greatest(starts_at - interval '1 hour', starts_at - (starts_at
          - max(coalesce(ended_at, ends_at)) over (partition by event_id, is_active order by starts_at, id
            rows between unbounded preceding and 1 preceding)) / 2)) as opens_at
      from event_sessions where ${which}) planned) sessions`;

/** Columns of a session `s` as the app reads it. */
export const sessionColumns = selected<ListedSession>({
  ...ownColumns('s', ['id', ...namesOf(eventSessionFields), 'state']),
  starts_at: clock(sql`s.starts_at`),
  ends_at: clock(sql`s.ends_at`),
  actual_start_at: clock(sql`s.started_at`),
  actual_end_at: clock(sql`s.closed_at`),
  opens_at: clock(sql`s.opens_at`),
});

/** The sessions of an event `e` that has any, as JSON. */
export const sessionList = sql`
  (select coalesce(json_agg(s order by s.starts_at, s.id), '[]') from (
    select ${sessionColumns} from (${sessionsOf(sql`event_id = e.id and is_active and not is_whole`)}) s) s)`;

const typeColumns = selected<ListedTicketType>({
  ...ownColumns('y', ['id', ...namesOf(ticketTypeFields)]),
  ...ownColumns('n', ['sold', 'pending']),
  currency: sql`'ETB'`,
  available: sql`greatest(0, y.quantity - n.sold - n.kept)`,
});
/** The ticket types of an event `e`, as JSON. */
export const typeList = sql`
  (select coalesce(json_agg(y order by y.place, y.id), '[]') from (
    select y.place, ${typeColumns}
    from ticket_types y, lateral (
      select count(*) filter (where ${isSold})::int as sold, count(*) filter (where ${isWaiting})::int as pending,
        count(*) filter (where ${isKept})::int as kept
      from ticket_orders o join tickets t on t.order_id = o.id where o.type_id = y.id) n
    where y.event_id = e.id) y)`;

/** The figures of an event `e` (`EventStats`), as JSON. */
export const statsOf = sql`
  (select json_build_object('sold', n.sold, 'tickets', n.sold, 'pending', n.pending, 'checked_in', n.checked_in,
      'revenue', n.revenue, 'owed', (select coalesce(sum(${owed}), 0) from ticket_orders o where o.event_id = e.id), 'capacity', greatest(n.sold, (
        select sum(quantity) from ticket_types where event_id = e.id and is_active)))
    from (
      select count(*) filter (where ${isSold}) as sold, count(distinct o.id) filter (where ${isWaiting}) as pending,
        count(*) filter (where ${isSold} and (select min(in_at) from ticket_visits where ticket_id = t.id) is not null)
          as checked_in,
        coalesce(sum(o.price) filter (where ${isSold}), 0) as revenue
      from ticket_orders o join tickets t on t.order_id = o.id where o.event_id = e.id) n)`;

/**
 * Tickets that `which` chooses, by a ticket `t` and its order `o`, with how it stands with their holders. What a scan does
 * depends on the session that is open, and on whether the holder is in it:
 *
 *     session                          scanned in                           scanned out
 *     none is open                     closed                               closed
 *     they have not been in it yet     ok; back, when in an earlier one     refused
 *     they are inside                  used                                 out
 *     they have left it                back                                 out (again: nothing changes)
 *
 * Between scans the clock goes on. The last session that they were in tells the rest; the first line that fits:
 *
 *     void           the ticket was cancelled, or the event
 *     not_arrived    there is none
 *     left           they were scanned out of it
 *     inside         it is still open
 *     away           another one that ends later has begun, and they are not back
 *     on_break       another one is to come
 *     late           it was the last one, and they first came half an hour after the beginning, or later
 *     completed      it was the last one
 */
export const attendanceOf = (which: Sql): Sql => sql`
  with chosen as materialized (
    select ${columns(['id', 'order_id', 'code', 'holder_name', 'holder_phone', 'holder_id'], 't')}, o.event_id, o.type_id,
      o.status as order_status, o.member_id, o.ref_id, o.buyer_phone, o.price,
      t.is_void or exists (select from events where id = o.event_id and status = 'cancelled') as is_void
    from tickets t join ticket_orders o on o.id = t.order_id where ${which}
  ), s as materialized (${sessionsOf(sql`event_id in (select event_id from chosen)`)}
  ), planned as (
    select event_id, bool_and(state = 'closed') as is_over, min(greatest(starts_at, started_at)) as begun_at,
      max(ends_at) filter (where state = 'closed' or state = 'open' and starts_at <= now()) as until
    from s where is_active group by event_id
  ), visited as (
    select distinct on (v.ticket_id) v.ticket_id, v.in_at, v.left_at, s.ends_at, s.state,
      min(v.in_at) over (partition by v.ticket_id) as first_in
    from ticket_visits v join s on s.id = v.session_id join chosen on chosen.id = v.ticket_id
    order by v.ticket_id, s.starts_at desc, s.id desc
  )
  select chosen.*, v.ticket_id is not null as has_come, case
      when is_void then 'void'
      when v.ticket_id is null then 'not_arrived'
      when v.left_at is not null then 'left'
      when v.state = 'open' then 'inside'
      when v.ends_at < p.until then 'away'
      when not p.is_over then 'on_break'
      when v.first_in >= p.begun_at + interval '30 minutes' then 'late'
      else 'completed' end as attendance,
    coalesce('⬇ ' || to_char(${clock(sql`v.left_at`)}, 'HH24:MI'), '⬆ ' || to_char(${clock(sql`v.in_at`)}, 'HH24:MI'), '')
      as note
  from chosen join planned p on p.event_id = chosen.event_id left join visited v on v.ticket_id = chosen.id`;

/** How it stands with the holder of such a ticket `t` (`Attendance`), as JSON. */
export const attendanceColumn = sql`
  json_build_object('status', t.attendance, 'note', t.note, 'sessions', (
    select coalesce(json_agg(json_build_object('title', s.title, 'in_at', ${clock(sql`v.in_at`)},
      'out_at', ${clock(sql`coalesce(v.left_at, s.closed_at)`)}, 'out_reason', case when v.left_at is not null then 'left' else '' end)
      order by s.starts_at, s.id), '[]')
    from ticket_visits v join (${sessionsOf(sql`event_id = t.event_id`)}) s on s.id = v.session_id
    where v.ticket_id = t.id))`;

/** Whether a ticket `t` has been used. */
export const ticketStatus = sql`case when t.is_void then 'void' when t.has_come then 'used' else 'valid' end`;
