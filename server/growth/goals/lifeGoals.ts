import { namesOf } from '../../../common/fields';
import { type ListedLifeGoal, lifeGoalFields } from '../../../common/growth/lifeGoals';
import * as shared from '../../../common/sharedWords';
import { changesOn } from '../../core/changes';
import { today } from '../../core/days';
import { idIn, recordIn, wrongField } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { assigned, bounded, columns, putInto, sql } from '../../core/sql';

const words = {
  need: shared.writeGoal,
  notFound: {
    am: 'ይህ ግብ አልተገኘም።',
    en: 'This goal was not found.',
    om: 'Kaayyoon kun hin argamne.',
    ti: 'እዚ ዕላማ ኣይተረኽበን።',
  },
};

const names = namesOf(lifeGoalFields);

async function lifeGoalsOf({ db, me }: Pick<Call, 'db' | 'me'>) {
  const data = await db.rows<ListedLifeGoal>(
    bounded(sql`
      select id, ${columns(names)}, target_date, case progress when 100 then 'done' else 'active' end as status
      from life_goals where member_id = ${me.id} order by id`),
  );
  return { success: true, data };
}

get('/v1/trainee/life_goals.php', lifeGoalsOf);

const endOf = (horizon: number) => sql`make_date(extract(year from ${today})::int + ${horizon}::int, 12, 31)`;

async function create(call: Call) {
  const { db, me, body } = call;
  const goal = recordIn(body, lifeGoalFields);
  if (!goal.title) throw wrongField('title', words.need);
  const row = { ...goal, target_date: endOf(goal.horizon) };
  const added = await db.row(putInto('life_goals', 0, { member_id: me.id }, row));
  return { ...(await lifeGoalsOf(call)), added: added?.id };
}

/** Changes what is sent of one of the caller's goals; the answer has them all. */
async function edit(call: Call) {
  const { db, me, body } = call;
  const goal = await db.row(sql`
    select id, target_date, ${columns(names)} from life_goals
    where id = ${idIn(body, 'id')} and member_id = ${me.id} for update`);
  if (!goal) throw new Refusal(404, words.notFound);
  const changed = recordIn(changesOn(goal, body, lifeGoalFields), lifeGoalFields, goal);
  if (!changed.title) throw wrongField('title', words.need);
  const end = changed.horizon === goal.horizon ? goal.target_date : endOf(changed.horizon);
  await db.rows(sql`update life_goals set ${assigned(changed)}, target_date = ${end} where id = ${goal.id}`);
  return { ...(await lifeGoalsOf(call)), added: goal.id };
}
post('/v1/trainee/life_goals.php?action=create', create, { makes: { id: ({ added }) => added, change: edit } });
post('/v1/trainee/life_goals.php?action=edit', edit);
post('/v1/trainee/life_goals.php?action=progress', edit);

post('/v1/trainee/life_goals.php?action=delete', async (call) => {
  const { db, me, body } = call;
  const gone = await db.row(sql`
    delete from life_goals where id = ${idIn(body, 'id')} and member_id = ${me.id} returning id`);
  if (!gone) throw new Refusal(404, words.notFound);
  return lifeGoalsOf(call);
});
