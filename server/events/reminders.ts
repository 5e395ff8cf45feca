/*
 * Looks every five minutes for events whose reminder has come due, marks them as reminded and
 * notifies the holders of sold tickets.
 */
import type { Database } from '../core/database';
import { asCall, everyMinutes } from '../core/jobs';
import { sql } from '../core/sql';
import { notify } from '../notifications/notify';
import { isSold } from './figures';
import { holdersOf, ticketNotice, timeAndPlace } from './holders';

/** Reminds the members who hold or bought tickets: a day before the event, and two hours before it. */
export const remindOfEvents = (database: Database): Promise<void> =>
  asCall(database, async (call) => {
    // A step is due once its moment has passed and the last reminder is older than that moment. An
    // event published 90 minutes before it starts has passed both steps, but gets one reminder:
    // reminded_at is then later than either.
    const due = await call.db.rows(sql`
      update events e set reminded_at = now()
      where status not in ('draft', 'cancelled') and starts_at > now() and exists (
        select from (values (interval '24 hours'), (interval '2 hours')) step (ahead)
        where starts_at - ahead <= now() and coalesce(reminded_at, '-infinity') < starts_at - ahead)
      returning id, title, venue, starts_at`);
    for (const event of due) {
      const members = await holdersOf(call.db, sql`o.event_id = ${event.id} and ${isSold}`);
      const notice = ticketNotice(event, { title: '⏰ {title}', message: timeAndPlace(event) });
      await notify(call, members, { ...notice, push: { urgent: true, seconds: 2 * 3600 } });
    }
  });
everyMinutes(5, 'remind of events', remindOfEvents);
