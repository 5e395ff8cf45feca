import { expect, test } from 'vitest';
import { dayOf } from '../../../common/clock';
import { sql } from '../../core/sql';
import { startTestServer } from '../../core/testServer';

const { database, signIn } = await startTestServer();
const lifeGoals = '/trainee/life_goals.php';

test('reports and new IBOs move the goals of the week, the month and the year that they fall into', async () => {
  const ibo = await signIn('ibo');
  await database.rows(sql`delete from daily_reports where member_id = ${ibo.id}`);
  await database.rows(
    sql`update members set ibo_since = now() - interval '2 years', begun_at = null where sponsor_id = ${ibo.id}`,
  );
  const report = { sales_actual_usd: 12.5, points: 3, actual_data: { prospect: 2 } };
  const days = [0, 6, 7, 29, 30];
  const day = (ago: number) => new Date(Date.now() + 3 * 3_600_000 - ago * 86_400_000).toISOString().slice(0, 10);
  for (const ago of days)
    expect(await ibo.post('/ibo/daily_report.php', { ...report, report_date: day(ago) })).toMatchObject({
      status: 200,
    });
  await database.rows(sql`
    update members set sponsor_id = ${ibo.id}, role = 'ibo', status = 'active', ibo_since = now() - interval '10 days',
      begun_at = now() - interval '8 days'
    where id = (select max(id) from members where email like 'member%')`);
  // The week began on Monday, the month on the 1st and the year on January 1.
  const monday = day((new Date(day(0)).getUTCDay() + 6) % 7);
  const reachedSince = (first: string) => {
    const reports = days.filter((ago) => day(ago) >= first).length;
    return { sales: 12.5 * reports, points: 3 * reports, prospects: 2 * reports, recruits: day(8) >= first ? 1 : 0 };
  };
  const { actuals } = await ibo.get('/goals/list.php');
  expect(actuals).toEqual({
    weekly: reachedSince(monday),
    monthly: reachedSince(`${day(0).slice(0, 7)}-01`),
    yearly: reachedSince(`${day(0).slice(0, 4)}-01-01`),
  });

  // The analysis reads the same figures, whatever the phone says that they are.
  const { sales, points } = actuals.weekly;
  const sent = { goals: { weekly: { sales: 2 * sales, income: 2 * points } }, week: { sales: 9999, points: 9999 } };
  const { data, is_ai } = await ibo.post('/ai/goal_analysis.php', sent);
  expect(is_ai).toBe(false);
  expect(data.summary).toBe('This week you have reached 50% of your sales goal and 50% of your points goal.');
  expect(data.diagnosis).toMatch(`$${sales.toFixed(2)}`);
});

test('a bonus and its proof stand beside the figures of their own month only', async () => {
  const ibo = await signIn('ibo');
  const save = async (goal: object) =>
    (await ibo.post('/goals/save.php', { goal_type: 'monthly', was: {}, ...goal })).data;
  expect((await save({ sales: 300, bonus_earned: 40 })).monthly).toMatchObject({ sales: 300, bonusEarned: 40 });
  expect((await save({ awards: 'Dubai' })).monthly).toMatchObject({ bonusEarned: 40 });
  await database.rows(sql`
    update goals set bonus_on = bonus_on - 31, bonus_screenshot = '/last' where member_id = ${ibo.id}`);
  const gone = { sales: 300, bonusEarned: 0, bonus_screenshot_url: null };
  expect((await ibo.get('/goals/list.php')).data.monthly).toMatchObject(gone);
  expect((await save({ awards: '' })).monthly).toMatchObject(gone);
});

test('life goals belong to one member; at 100 % they are reached', async () => {
  const [leader, trainee] = [await signIn('leader'), await signIn('trainee')];
  const goal = { action: 'create', area: 'health', horizon: 5, title: ' Run ', why: '' };
  expect((await leader.post(lifeGoals, { ...goal, title: ' ' })).errors).toHaveProperty('title');
  for (const wrong of [{ area: 'money' }, { horizon: 3 }, { priority: 4 }])
    expect((await leader.post(lifeGoals, { ...goal, ...wrong })).status).toBe(400);
  const year = Number(dayOf().slice(0, 4)) + 5;
  const [created] = (await leader.post(lifeGoals, goal)).data;
  expect(created).toMatchObject({
    title: 'Run',
    priority: 2,
    progress: 0,
    status: 'active',
    target_date: `${year}-12-31`,
  });

  const { id } = created;
  for (const change of [{ action: 'edit', priority: 1 }, { action: 'progress', progress: 50 }, { action: 'delete' }])
    expect((await trainee.post(lifeGoals, { id, ...change })).status).toBe(404);
  await leader.post(lifeGoals, { action: 'edit', id, priority: 1 });
  const { data } = await leader.post(lifeGoals, { action: 'progress', id, progress: 100 });
  expect(data).toMatchObject([{ priority: 1, status: 'done' }]);
  expect((await leader.post(lifeGoals, { action: 'delete', id })).data).toEqual([]);
});
