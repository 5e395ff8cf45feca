/*
 * Runs the first steps against a test server and its database: the stages of a newcomer, the daily
 * tasks of a trainee and the reminders. Time passes by moving dates in the database back, not by
 * waiting. The signed-in members and the database are shared by all tests, so what one test
 * changes, such as the age of every member, is still there for the next.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { addMember } from '../core/members';
import { hashPassword } from '../core/passwords';
import { settings } from '../core/settings';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { remindOfDreams } from './firstSteps';

const { database, signIn } = await startTestServer();
const leader = await signIn('leader');
const leader2 = await signIn('leader2');
const ibo = await signIn('ibo');
const trainee = await signIn('trainee');
const path = '/onboarding/status.php';

/**
 * Adds an IBO below the leader, so that the leader's team view includes them, and signs them in.
 * The password is the hashed demo password because signIn is given nothing but the address.
 */
const join = async (name: string) => {
  const password = await hashPassword(settings.demoPassword);
  const id = await addMember(database, {
    full_name: name,
    email: `${name}@example.org`,
    password,
    role: 'ibo',
    sponsor_id: leader.id,
    leg: 2,
  });
  return { ...(await signIn(`${name}@example.org`)), id };
};

test('a newcomer moves on with what was really entered, the leader sees where, and who has long begun sees nothing', async () => {
  const newcomer = await join('hanna');
  const stage = async () => (await newcomer.get(path)).me.stage;
  const home = async (member: typeof leader) => (await member.get('/network/stats.php')).data.first_steps;
  const row = async () => (await leader.get(`${path}?team=1`)).members.find((each: Row) => each.id === newcomer.id);
  expect([await home(newcomer), await home(leader), await home(ibo)]).toEqual([true, true, false]);
  expect(await stage()).toBe('dream');
  expect(await row()).toMatchObject({ active_today: false, inactive_today: false });
  // Both dates move, because stuck_days counts from the latest of joining, becoming an IBO, dream
  // and prospect; one left at today would keep it at 0.
  await database.rows(
    sql`update members set created_at = now() - interval '9 days', ibo_since = now() - interval '9 days' where id = ${newcomer.id}`,
  );
  expect(await row()).toMatchObject({ stage: 'dream', stuck_days: 9, active_today: false, inactive_today: true });

  await database.rows(sql`insert into dreams (member_id, title) values (${newcomer.id}, 'A house')`);
  // A dream entered now is both the step and today's activity, so the 9 stuck days fall back to 0.
  expect(await stage()).toBe('prospects');
  expect(await row()).toMatchObject({ stage: 'prospects', stuck_days: 0, active_today: true });
  await database.rows(sql`
    insert into prospects (owner_id, full_name) select ${newcomer.id}, 'P' || n from generate_series(1, 150) n`);
  // 150 is exactly the target, and the stage stays at prospects only below it.
  expect(await stage()).toBe('goal');
  await database.rows(sql`insert into goals (member_id, period) values (${newcomer.id}, 'weekly')`);
  await database.rows(sql`insert into tasks (member_id, title, completed_at) values (${newcomer.id}, 'Call', now())`);
  expect((await newcomer.get(path)).me).toMatchObject({
    stage: 'daily',
    dream: 'A house',
    steps: { prospects: { done: true, count: 150 }, daily: { report: false, todo: true } },
  });
  // With the steps behind them a few reports are enough, and many without any step.
  const other = await join('liya');
  // Reports start yesterday and go back one day each. Days already there are skipped, so asking
  // for 2 and then 3 leaves 3 reports, not 5.
  const shownAfter = async (member: typeof newcomer, reports: number) => {
    await database.rows(sql`
      insert into daily_reports (member_id, day, form)
      select ${member.id}, ${today} - n, 'ibo' from generate_series(1, ${reports}::int) n on conflict do nothing`);
    return home(member);
  };
  // The newcomer has dream, goal and 150 prospects, so the third report ends the card; liya has
  // none of these and needs the twentieth. Each pair must run in this order, as the second call
  // builds on the first.
  expect([await shownAfter(newcomer, 2), await shownAfter(newcomer, 3)]).toEqual([true, false]);
  expect([await shownAfter(other, 19), await shownAfter(other, 20)]).toEqual([true, false]);
  // The way to the whole team's path stays when nobody is new.
  await database.rows(sql`update members set created_at = created_at - interval '60 days'`);
  expect(await home(leader)).toBe(true);
});

test('a trainee who becomes an IBO has the first steps before them, whatever they reported until then', async () => {
  const member = await join('meron');
  // 25 would be more than the 20 that end the first steps, but for an IBO only reports of another
  // form than the trainee's count, so this member stands at 0.
  await database.rows(sql`
    insert into daily_reports (member_id, day, form) select ${member.id}, ${today} - n, 'trainee' from generate_series(1, 25) n`);
  await database.rows(sql`
    update members set created_at = now() - interval '40 days', ibo_since = now() - interval '2 days' where id = ${member.id}`);
  expect((await member.get(path)).me).toMatchObject({ stage: 'dream', has_begun: false });
  expect((await member.get('/network/stats.php')).data.first_steps).toBe(true);
  const { members } = await leader.get(`${path}?team=1`);
  // Counted from ibo_since 2 days ago, not from the joining 40 days ago, as the later date wins.
  expect(members.find((each: Row) => each.id === member.id).stuck_days).toBe(2);
});

test('a trainee who ends a lesson or closes the day in the Mental Bank has done that task, before any report', async () => {
  const missing = async () => (await trainee.get(path)).me.missing;
  // A report for today could already mark training and mental as done, so it has to go before the
  // list is complete.
  await database.rows(sql`delete from daily_reports where member_id = ${trainee.id} and day = ${today}`);
  expect(await missing()).toEqual(['training', 'report', 'mental']);
  const activities = Array.from('1234567');
  const covenant = { last_year_income: 1, future_target: 1, activities, full_name: 'Chaltu', is_agreed: 1 };
  await trainee.post('/mental_bank/save.php', covenant);
  // The record of today alone clears the mental task; the report is still missing.
  await trainee.post('/mental_bank/daily.php', { hours: [1] });
  expect(await missing()).toEqual(['training', 'report']);
  const { next } = await trainee.get('/academy/list.php?lang=en');
  // Completing a lesson today clears training in the same way. Only a row in daily_reports clears
  // the report itself.
  await trainee.post('/academy/progress.php', { lesson_id: next.lesson_id, position: 9, duration: 9, completed: true });
  expect(await missing()).toEqual(['report']);
});

test('a reminder goes out once a day, to the own team only', async () => {
  const { id, get } = await join('abdi');
  const remind = (member: typeof leader, user_id = id) => member.post(path, { action: 'remind', user_id });
  const told = async () =>
    (await get('/notifications/list.php')).data
      .filter((notice: Row) => notice.notification_type === 'onboarding')
      .map((notice: Row) => notice.title);
  // leader2 leads, but not this member; the other two may not remind anybody.
  for (const other of [leader2, ibo, trainee]) expect((await remind(other)).status).toBe(403);
  expect((await remind(leader, leader2.id)).status).toBe(403);
  expect((await ibo.get(`${path}?team=1`)).status).toBe(403);
  expect(await told()).toEqual([]);

  // Both requests run at once, yet the upsert returns the member to only one of them, so one
  // answer is new and one is not. Sorting makes the result independent of which came first.
  expect((await Promise.all([remind(leader), remind(leader)])).map((answer) => answer.is_new).sort()).toEqual([
    false,
    true,
  ]);
  expect(await told()).toEqual(['🌟 Your next step: add your dream']);
  const { members, summary } = await leader.get(`${path}?team=1`);
  expect(members.find((member: Row) => member.id === id).reminded_today).toBe(true);
  // The leader's own page and the team view must give the same numbers.
  expect((await leader.get(path)).summary).toEqual(summary);
  expect(summary.members).toBe(members.length);

  // In the evening the own dream is the reminder, for those who had none.
  await database.rows(sql`
    insert into dreams (member_id, title, created_at) values (${id}, 'A farm', now() - interval '2 days')`);
  // The dream is dated two days back, or it would count as activity today and rule the member out
  // anyway. So it is the leader's reminder of today that keeps this run silent.
  await remindOfDreams(database);
  expect(await told()).toHaveLength(1);
  // With the reminders moved to yesterday the first run sends one and marks today, and the second
  // finds the mark: 1 + 1 = 2 notices, not 3.
  await database.rows(sql`update first_step_reminders set day = day - 1`);
  await remindOfDreams(database);
  await remindOfDreams(database);
  expect(await told()).toHaveLength(2);
  expect((await get('/notifications/list.php')).data[0].message).toBe('A farm');
});
