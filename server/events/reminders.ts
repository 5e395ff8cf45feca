import type { Database } from '../core/database';
import { momentInWords } from '../core/days';
import { asCall, everyMinutes } from '../core/jobs';
import { sql } from '../core/sql';
import { notify } from '../notifications/notify';
import { isSold } from './figures';

/** Reminds the members who hold or bought tickets: a day before the event, and two hours before it. */
export const remindOfEvents = (database: Database): Promise<void> =>
  asCall(database, async (call) => {
    const due = await call.db.rows(sql`
      update events e set reminded_at = now()
      where status <> 'draft' and starts_at > now() and exists (
        select from (values (interval '24 hours'), (interval '2 hours')) step (ahead)
        where starts_at - ahead <= now() and coalesce(reminded_at, '-infinity') < starts_at - ahead)
      returning id, title, venue, starts_at`);
    for (const { id, title, venue, starts_at } of due) {
      const members = await call.db.rows(sql`
        select distinct member.id from ticket_orders o join tickets t on t.order_id = o.id,
          lateral (values (o.member_id), (t.holder_id)) member (id)
        where o.event_id = ${id} and ${isSold} and member.id is not null`);
      await notify(
        call,
        members.map((member) => member.id),
        {
          type: 'ticket',
          title: '⏰ {title}',
          message: venue ? '{time} · 📍 {venue}' : '{time}',
          values: { title, venue, time: momentInWords(starts_at) },
          link_type: 'tickets',
          link_id: id,
          icon: 'event',
          openly: true,
          push: { urgent: true, seconds: 2 * 3600 },
        },
      );
    }
  });
everyMinutes(5, 'remind of events', remindOfEvents);
