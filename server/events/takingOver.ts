import type { Database } from '../core/database';
import { asCall, everyMinutes } from '../core/jobs';
import { leaderInCharge, stillLeads } from '../core/members';
import { sql } from '../core/sql';
import { notify } from '../notifications/notify';
import { notices } from './events.texts';
import { endOf, owed } from './figures';

/**
 * The events of a leader who was blocked, or leads no more, go to the one who leads there now, with the orders that wait.
 * Nobody pays the former one any more: tickets that cost something are on sale again once the new one has said where to.
 */
export const takeOverEvents = (database: Database): Promise<void> =>
  asCall(database, async (call) => {
    const taken = await call.db.rows(sql`
      with left_alone as (
        select e.id, l.full_name as host, (select ${leaderInCharge} from members m where m.id = l.id) as leader,
          (select count(*)::int from ticket_orders where event_id = e.id and status = 'pending') as n,
          exists (select from ticket_types where event_id = e.id and price > 0) as is_paid
        from events e join members l on l.id = e.leader_id
        where not ${stillLeads} and (${endOf} > now() or exists (
          select from ticket_orders o where event_id = e.id and (o.status = 'pending' or ${owed} > 0)))
      )
      update events e set leader_id = leader,
        status = case when is_paid and status = 'published' then 'closed' else status end,
        pay_phone = case when is_paid then '' else pay_phone end, pay_name = '', pay_note = ''
      from left_alone a where a.id = e.id and leader is not null
      returning e.id, e.title, e.leader_id, a.host, a.n, a.is_paid`);
    for (const { id, leader_id, is_paid, ...values } of taken)
      await notify(call, leader_id, {
        type: 'ticket_order',
        title: notices.takenOver,
        message: is_paid ? notices.sayWhereToPay : notices.instead,
        values,
        link_type: 'ticket_order',
        link_id: id,
        icon: 'assignment',
      });
  });
everyMinutes(10, 'hand over events', takeOverEvents);
