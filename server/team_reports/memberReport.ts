import { idIn } from '../core/fields';
import { get, Refusal } from '../core/http';
import { memberInSight } from '../core/members';
import { sql } from '../core/sql';
import { peopleAround } from '../network/members';
import { lastQuestion } from '../network/trainees';
import { peopleIn, statsOf } from './people';
import { prospectsOf } from './teamProspects';

const notBelow = {
  am: 'ይህ አባል በቡድንዎ ውስጥ የለም።',
  en: 'This member is not in your team.',
  om: 'Miseensi kun garee kee keessa hin jiru.',
  ti: 'እዚ ኣባል ኣብ ጉጅለኹም የለን።',
};

/** So many of the nearest appointments travel along. */
const nearest = 50;

/** How one member of the team does: the own figures, and what is to be done. */
get('/v1/network/members.php?action=report', async (call) => {
  const { db, me, query } = call;
  const { id, handle, city } = await memberInSight(db, me, idIn(query, 'user_id'));
  const { people, rowOf } = await peopleAround(call, id);
  const member = people.find((each) => each.id === id);
  if (!member) throw new Refusal(404, notBelow);
  const own = sql`m.id = ${id}`;
  const appointments = await prospectsOf(db, own, { order: 'appt' });
  const tasks = await db.row(sql`
    select count(*)::int as open from tasks where member_id = ${id} and completed_at is null`);
  return {
    success: true,
    data: {
      ...rowOf(member),
      handle,
      city,
      stats: statsOf(await peopleIn(db, me, own)),
      ...(await db.row(lastQuestion(id))),
      open_tasks: tasks?.open,
      open_appointments: appointments.total,
      appointments: appointments.prospects.slice(0, nearest),
    },
  };
});
