import type { Row } from '../core/database';
import { oneOfIn, textIn } from '../core/fields';
import { type Call, get, Refusal } from '../core/http';
import { stillLeads } from '../core/members';
import { bounded, type Sql, sql } from '../core/sql';
import { writtenWith } from '../core/writtenOnce';
import { placesToKeep } from './buying';
import { comingFirst, eventColumns } from './events';
import { refusals } from './events.texts';
import {
  attendanceColumn,
  attendanceOf,
  endOf,
  isAtDoor,
  isKept,
  isOffered,
  isOpen,
  isSold,
  isWaiting,
  owed,
  ticketStatus,
  ticketsOf,
  typeList,
} from './figures';
import { ordersFor } from './orders';

type Reader = Pick<Call, 'db' | 'me' | 'site'>;

/** Events as buyers see them (`PublicEventView`); `which` chooses by an event `e`, its leader `l` and the reader `m`. */
export function offersFor({ db, me, site }: Reader, which: Sql): Promise<Row[]> {
  const soldByMe = (tickets: Sql) => sql`
    (select count(*)::int from ticket_orders o join tickets t on t.order_id = o.id
      where o.event_id = e.id and o.ref_id = m.id and ${tickets})`;
  return db.rows(
    bounded(sql`
      select ${eventColumns(site)}, ${typeList} as types, l.full_name as host_name, ${isOpen} as open,
        ${site}::text || '/event/' || e.code || coalesce('/' || m.handle, '') as my_link,
        ${soldByMe(isSold)} as my_sold, ${soldByMe(isWaiting)} as my_pending
      from events e join members l on l.id = e.leader_id left join members m on m.id = ${me.id}
      where e.status <> 'draft' and ${stillLeads} and ${which} order by ${comingFirst}`),
  );
}

/** The event of this code, for members and strangers alike. */
export async function offerOf(reader: Reader, code: string): Promise<Row | undefined> {
  return (await offersFor(reader, sql`e.code = ${code.toUpperCase()}`))[0];
}

/** Events of such tickets `t`, as JSON; none is sent twice where it can be helped, so without their types. */
const eventOf = (site: string) =>
  sql`(select row_to_json(e) from (select ${eventColumns(site)} from events e where e.id = t.event_id) e)`;

/** Tickets as their holders see them (`EventTicket`), the next event on top. `which` chooses by a ticket `t` and its order `o`. */
export const ticketsFor = ({ db, me, site }: Reader, which: Sql): Promise<Row[]> =>
  db.rows(
    bounded(sql`
      select t.code, 'QVLT:' || t.code as qr, t.holder_name, t.holder_phone, y.name as type_name, ${ticketStatus} as status,
        ${site}::text || '/ticket/' || t.code as ticket_url, coalesce(t.holder_id = ${me.id}, false) as is_mine,
        ${eventOf(site)} as event, ${attendanceColumn} as attendance
      from (${attendanceOf(sql`o.status = 'approved' and ${which}`)}) t
      join ticket_types y on y.id = t.type_id join events e on e.id = t.event_id
      order by ${comingFirst}, coalesce(t.holder_id = ${me.id}, false) desc, t.id limit 300`),
  );

/** Who has bought as a stranger and then joined: the number is theirs, and their phone has opened the order's secret link. */
async function takeOver({ db, me, query }: Call): Promise<void> {
  const keys = textIn(query, 'opened', 1000).split(',').filter(Boolean);
  if (!keys.length) return;
  const isTheirs = (phone: Sql) => sql`
    m.id = ${me.id} and o.key = any(${keys}::text[]) and length(m.phone_key) = 9
    and right(regexp_replace(${phone}, '[^0-9]', '', 'g'), 9) = m.phone_key`;
  await db.rows(sql`
    update ticket_orders o set member_id = m.id from members m
    where o.member_id is null and ${isTheirs(sql`o.buyer_phone`)}`);
  await db.rows(sql`
    update tickets t set holder_id = m.id from ticket_orders o, members m
    where t.order_id = o.id and t.holder_id is null and ${isTheirs(sql`t.holder_phone`)}`);
}

async function myTickets(call: Call) {
  const { id } = call.me;
  await takeOver(call);
  return {
    tickets: await ticketsFor(call, sql`t.id in (select id from (${ticketsOf(id)}) own)`),
    // What was refused is over with the event; what is owed is not.
    orders: await ordersFor(
      call,
      sql`o.member_id = ${id} and (o.status = 'pending' or ${owed} > 0 or o.status = 'rejected' and ${endOf} > now())`,
    ),
  };
}

/** Who bought through the caller's links. */
async function invited({ db, me, site }: Call) {
  const rows = await db.rows(
    bounded(sql`
      select t.event_id, t.holder_name, t.holder_phone, y.name as type_name, t.order_status = 'approved' as paid,
        ${attendanceColumn} as attendance
      from (${attendanceOf(sql`o.ref_id = ${me.id} and (${isSold} or ${isWaiting})`)}) t
      join ticket_types y on y.id = t.type_id join events e on e.id = t.event_id
      order by ${comingFirst}, t.order_status = 'approved' desc, t.holder_name, t.id`),
  );
  const total: Record<string, number> = { tickets: 0, pending: 0 };
  const count = (name: string) => (total[name] = (total[name] ?? 0) + 1);
  for (const { paid, attendance } of rows) {
    count(paid ? 'tickets' : 'pending');
    if (paid) count(attendance.status);
  }
  const ids = [...new Set(rows.map((row) => row.event_id as number))];
  const events = await db.rows(sql`select ${eventColumns(site)} from events e where e.id = any(${ids}::int[])`);
  return {
    groups: ids.map((id) => {
      const event = events.find((each) => each.id === id) as Row;
      const people = rows.filter((row) => row.event_id === id).map(({ event_id, ...person }) => person);
      return { event, sessions: event.sessions, people };
    }),
    total,
  };
}

get('/v1/tickets/mine.php', async (call) => {
  const { db, me, query } = call;
  const view = oneOfIn(query, 'view', ['tickets', 'invited', 'events', 'event']);
  if (view === 'tickets') return { success: true, ...(await myTickets(call)) };
  if (view === 'invited') return { success: true, ...(await invited(call)) };
  const buyer = await db.row(sql`select full_name as name, phone from members where id = ${me.id}`);
  if (view === 'events') {
    const events = await offersFor(call, sql`${endOf} > now() and ${isOffered}`);
    // Also when its last session was ended by hand: until its time is over, a wrong tap is taken back there.
    const doors = await db.rows(sql`
      select id, title from events e where ${isAtDoor(me)} and status <> 'cancelled'
        and exists (select from event_sessions where event_id = e.id and is_active and ends_at > now())
      order by starts_at, id`);
    return { success: true, me: buyer, events, doors };
  }
  const event = await offerOf(call, textIn(query, 'code', 40));
  if (!event) throw new Refusal(404, refusals.notFound);
  // What the form has ordered already, if its answer was lost, it may order still, also when its time is over.
  const order = await writtenWith(db, me, '/v1/tickets/public.php', query);
  const own = await db.row(sql`
    select o.type_id, count(*)::int as tickets, (count(*) filter (where ${isSold} or ${isKept}))::int as taken
    from ticket_orders o join tickets t on t.order_id = o.id
    where o.id = ${order} and (${isSold} or ${isWaiting}) group by o.type_id`);
  for (const type of event.types)
    if (type.id === own?.type_id)
      Object.assign(type, { available: Math.max(own?.tickets, type.available + own?.taken), is_active: true });
  const keeps = await placesToKeep(db, { event_id: event.id, member_id: me.id }, order);
  return { success: true, me: buyer, event, keeps };
});
