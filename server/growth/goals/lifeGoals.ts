import { namesOf } from '../../../common/fields';
import { type ListedLifeGoal, lifeGoalFields } from '../../../common/growth/lifeGoals';
import * as shared from '../../../common/sharedWords';
import { today } from '../../core/days';
import { idIn, recordIn, wrongField } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { assigned, bounded, columns, type Sql, sql, valuesOf } from '../../core/sql';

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

post('/v1/trainee/life_goals.php?action=create', async (call) => {
  const { db, me, body } = call;
  const goal = recordIn(body, lifeGoalFields);
  if (!goal.title) throw wrongField('title', words.need);
  await db.rows(sql`
    insert into life_goals (member_id, target_date, ${columns(names)})
    values (${me.id}, make_date(extract(year from ${today})::int + ${goal.horizon}::int, 12, 31), ${valuesOf(goal, names)})`);
  return lifeGoalsOf(call);
});

/** Changes one of the caller's goals and answers with them all. */
async function change(call: Call, work: (isIt: Sql) => Sql) {
  const { db, me, body } = call;
  const isIt = sql`id = ${idIn(body, 'id')} and member_id = ${me.id}`;
  if (!(await db.row(sql`${work(isIt)} returning id`))) throw new Refusal(404, words.notFound);
  return lifeGoalsOf(call);
}

const { priority, progress } = lifeGoalFields;

post('/v1/trainee/life_goals.php?action=edit', (call) =>
  change(call, (isIt) => sql`update life_goals set ${assigned(recordIn(call.body, { priority }))} where ${isIt}`),
);

post('/v1/trainee/life_goals.php?action=progress', (call) =>
  change(call, (isIt) => sql`update life_goals set ${assigned(recordIn(call.body, { progress }))} where ${isIt}`),
);

post('/v1/trainee/life_goals.php?action=delete', (call) =>
  change(call, (isIt) => sql`delete from life_goals where ${isIt}`),
);
