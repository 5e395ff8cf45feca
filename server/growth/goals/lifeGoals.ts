import { lifeAreas } from '../../../common/growth/lifeAreas';
import { horizons } from '../../../common/growth/lifeGoals';
import * as shared from '../../../common/sharedWords';
import { today } from '../../core/days';
import { idIn, oneOfIn, type Sent, textIn, wholeIn, wrongField } from '../../core/fields';
import { type Call, get, post, Refusal } from '../../core/http';
import { bounded, type Sql, sql } from '../../core/sql';

const words = {
  need: shared.writeGoal,
  notFound: {
    am: 'ይህ ግብ አልተገኘም።',
    en: 'This goal was not found.',
    om: 'Kaayyoon kun hin argamne.',
    ti: 'እዚ ዕላማ ኣይተረኽበን።',
  },
};

async function lifeGoalsOf({ db, me }: Pick<Call, 'db' | 'me'>) {
  const data = await db.rows(
    bounded(sql`
      select id, area, title, why, horizon, priority, progress, target_date,
        case progress when 100 then 'done' else 'active' end as status
      from life_goals where member_id = ${me.id} order by id`),
  );
  return { success: true, data };
}

get('/v1/trainee/life_goals.php', lifeGoalsOf);

const priorityIn = (body: Sent) => wholeIn(body, 'priority', 1, 3) ?? 2;

post('/v1/trainee/life_goals.php?action=create', async (call) => {
  const { db, me, body } = call;
  const title = textIn(body, 'title', 200);
  if (!title) throw wrongField('title', words.need);
  const area = oneOfIn(
    body,
    'area',
    lifeAreas.map(({ key }) => key),
  );
  const horizon = Number(oneOfIn(body, 'horizon', horizons.map(String)));
  await db.rows(sql`
    insert into life_goals (member_id, area, title, why, horizon, priority, target_date)
    values (${me.id}, ${area}, ${title}, ${textIn(body, 'why', 1000)}, ${horizon}, ${priorityIn(body)},
      make_date(extract(year from ${today})::int + ${horizon}::int, 12, 31))`);
  return lifeGoalsOf(call);
});

/** Changes one of the caller's goals and answers with them all. */
async function change(call: Call, work: (isIt: Sql) => Sql) {
  const { db, me, body } = call;
  const isIt = sql`id = ${idIn(body, 'id')} and member_id = ${me.id}`;
  if (!(await db.row(sql`${work(isIt)} returning id`))) throw new Refusal(404, words.notFound);
  return lifeGoalsOf(call);
}

post('/v1/trainee/life_goals.php?action=edit', (call) =>
  change(call, (isIt) => sql`update life_goals set priority = ${priorityIn(call.body)} where ${isIt}`),
);

post('/v1/trainee/life_goals.php?action=progress', (call) =>
  change(
    call,
    (isIt) => sql`update life_goals set progress = ${wholeIn(call.body, 'progress', 0, 100) ?? 0} where ${isIt}`,
  ),
);

post('/v1/trainee/life_goals.php?action=delete', (call) =>
  change(call, (isIt) => sql`delete from life_goals where ${isIt}`),
);
