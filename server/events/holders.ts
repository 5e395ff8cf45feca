import { toDate } from '../../common/clock';
import type { Connection, Row } from '../core/database';
import { momentInWords } from '../core/days';
import type { Call } from '../core/http';
import { type Sql, sql } from '../core/sql';
import { type Notice, notify } from '../notifications/notify';
import { notices } from './events.texts';
import { endOf, isSold, isWaiting } from './figures';

/** The members who hold or have bought tickets `t` of orders `o` that `which` chooses. */
export const holdersOf = async (db: Connection, which: Sql): Promise<number[]> =>
  (
    await db.rows(sql`
      select distinct member.id from ticket_orders o join tickets t on t.order_id = o.id,
        lateral (values (o.member_id), (t.holder_id)) member (id)
      where ${which} and member.id is not null`)
  ).map(({ id }) => id);

/** What they read of their tickets. */
export const ticketNotice = (event: Row, { title, message = '', values, icon = 'event' }: Partial<Notice>): Notice => ({
  type: 'ticket',
  title: title ?? '',
  message,
  values: { title: event.title, venue: event.venue, time: momentInWords(event.starts_at), ...values },
  link_type: 'tickets',
  link_id: event.id,
  icon,
  openly: true,
});

/** Whether an event has another day or place than `before`. Forms know a moment to its minute. */
export function isMoved(before: Row, now: Row): boolean {
  const [one, other] = [before, now].map(({ starts_at }) => toDate(starts_at)?.getTime() ?? 0) as [number, number];
  return Math.abs(one - other) >= 60_000 || before.venue !== now.venue;
}

/** "Mar 5, 9:00 AM · 📍 Adama" */
export const timeAndPlace = ({ venue }: Row): string => (venue ? '{time} · 📍 {venue}' : '{time}');

/**
 * Who has a ticket, or has paid for one, hears at once that the event, which was as `before`, is called off or elsewhere. The
 * pages of strangers say it, too.
 */
export async function tellHolders(call: Pick<Call, 'db' | 'later'>, before: Row): Promise<void> {
  const now = (await call.db.row(sql`
    select e.*, l.full_name as host, ${endOf} > now() as is_to_come,
      exists (select from ticket_orders where event_id = e.id and price > 0) as is_paid
    from events e join members l on l.id = e.leader_id where e.id = ${before.id}`)) as Row;
  const [wasOff, isOff] = [before, now].map(({ status }) => status === 'cancelled');
  if (!now.is_to_come || (wasOff === isOff && (isOff || !isMoved(before, now)))) return;
  const said = isOff
    ? { title: notices.off, message: now.is_paid ? notices.moneyBack : '', values: { host: now.host }, icon: 'cancel' }
    : { title: wasOff ? notices.onAgain : notices.moved, message: timeAndPlace(now) };
  const members = await holdersOf(call.db, sql`o.event_id = ${now.id} and (${isSold} or ${isWaiting})`);
  await notify(call, members, ticketNotice(now, said));
}
