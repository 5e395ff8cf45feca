import { toDate } from '../../common/clock';
import type { Row } from '../core/database';
import { idIn } from '../core/fields';
import { get, Refusal } from '../core/http';
import { memberInSight, notBelow } from '../core/members';
import { sql } from '../core/sql';
import { streak } from '../network/figures';
import { peopleAround } from '../network/members';
import { lastQuestion } from '../network/trainees';
import { peopleIn, statsOf } from './people';
import { prospectsOf } from './teamProspects';

/** The appointments nearest to now, in their order. */
function nearest(appointments: Row[]): Row[] {
  const away = ({ appointment }: Row) => Math.abs((toDate(appointment)?.getTime() ?? 0) - Date.now());
  const chosen = appointments.toSorted((one, other) => away(one) - away(other)).slice(0, 5);
  return appointments.filter((each) => chosen.includes(each));
}

/** How one member of the team does: the own figures, and what is to be done. */
get('/v1/network/members.php?action=report', async (call) => {
  const { db, me, query } = call;
  const { id, handle, city } = await memberInSight(db, me, idIn(query, 'user_id'));
  const { people, rowOf } = await peopleAround(call, id);
  const member = people.find((each) => each.id === id);
  if (!member) throw new Refusal(404, notBelow);
  const own = sql`m.id = ${id}`;
  const appointments = await prospectsOf(db, own, { order: 'appt' });
  const work = await db.row(sql`
    select (select count(*)::int from tasks where member_id = ${id} and completed_at is null) as open_tasks,
      coalesce(${streak}, 0) as streak
    from members m left join member_figures f on f.member_id = m.id where ${own}`);
  return {
    success: true,
    data: {
      ...rowOf(member),
      is_new: member.status === 'active' && !member.rated,
      handle,
      city,
      stats: statsOf(await peopleIn(db, me, own)),
      ...(await db.row(lastQuestion(id))),
      ...work,
      open_appointments: appointments.total,
      appointments: nearest(appointments.prospects),
    },
  };
});
