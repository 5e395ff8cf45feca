/*
 * Runs the member lists against a test server with a database and checks that figures reached by
 * different routes agree. Requests go through a session signed in as `leader`, while the tests put
 * reports and member states straight into the database and then ask again. Session and database
 * are shared by the tests here, so what one leaves behind is there for the next.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { database, signIn } = await startTestServer();
const leader = await signIn('leader');

const idOf = async (handle: string) =>
  (await database.row(sql`select id from members where handle = ${handle}`))?.id as number;

/** The member's only reports, by how many days ago they were for; 0 % are those on which nothing was done. */
async function setReports(id: number, reports: Record<number, number>, question = '') {
  // Old reports go first, so `reports` is the member's whole history afterwards and `{}` means
  // none at all.
  await database.rows(sql`delete from daily_reports where member_id = ${id}`);
  // `created_at` moves back with the day, so each report looks sent on its own day; the streak
  // depends on that.
  for (const [ago, performance] of Object.entries(reports))
    await database.rows(sql`
      insert into daily_reports (member_id, day, form, performance, training, question, created_at)
      values (${id}, ${today} - ${Number(ago)}::int, 'trainee', ${performance}, true, ${question},
        now() - ${Number(ago)}::int * interval '1 day')`);
  // The lists read stored figures from `member_figures`, so rows written by hand would go
  // unnoticed without this refresh.
  await database.rows(sql`select refresh_figures(array[${id}::int])`);
}

test('the list of members is whole in parts, short, and agrees with the home; a member’s own row has the same figures', async () => {
  const path = '/network/members.php?list=1&role=all&status=all';
  const { total, summary, data } = await leader.get(path);
  // The second part has no limit and brings all the rest; put together they match the full list
  // only if the order is the same on each request.
  const parts = [await leader.get(`${path}&limit=10`), await leader.get(`${path}&offset=10`)];
  expect(parts.flatMap((part) => part.data)).toEqual(data);
  expect([parts[0]?.data.length, data.length]).toEqual([10, total]);

  const home = (await leader.get('/network/stats.php')).data;
  expect(summary).toMatchObject({
    ibo: home.total_ibo,
    trainees: home.total_trainee,
    sales: home.total_sales,
    members: home.scores.members,
  });
  for (const leg of home.legs) {
    // A leg without active members may be missing from the summary, which counts as 0.
    expect(summary.legs[leg.leg_number] ?? 0).toBe(leg.members);
    const listed = data.filter((row: Row) => row.leg_number === leg.leg_number && row.status === 'active');
    expect(listed).toHaveLength(leg.members);
  }

  const all: Row[] = (await leader.get('/network/members.php')).data;
  // Someone with people both above and below: the answer for one member must load the ones above
  // to get the depth right and the ones below for the team's sums.
  const deep = all.find((row) => row.depth > 1 && row.sub_members) as Row;
  expect((await leader.get(`/network/members.php?user_id=${deep.user_id}`)).data).toEqual([deep]);
  // Short rows leave out empty values, so the whole row is matched against the short one and not
  // the other way round.
  expect(deep).toMatchObject(data.find((row: Row) => row.user_id === deep.user_id));
});

test('who has been silent for days or did nothing for a week is to be called, the latest first', async () => {
  const [ibo, trainee] = [await idOf('ibo'), await idOf('trainee')];
  const calls = async () => {
    const rows: Row[] = (await leader.get('/network/members.php?list=1')).data;
    // As text "false" sorts before "true", so this holds only when everybody with a reason to be
    // called stands before everybody without.
    expect(rows.map((row) => !row.call_for)).toEqual(rows.map((row) => !row.call_for).sort());
    return [ibo, trainee].map((id) => rows.find((row) => row.user_id === id)?.call_for);
  };
  // Days ago and performance, then the reason expected. A last report 2 days old is fine, one 3
  // days old is silence; work done 6 days ago still counts, 7 days ago no longer.
  const cases: [Record<number, number>, string | undefined][] = [
    [{ 0: 50 }, undefined],
    [{ 2: 50 }, undefined],
    [{ 3: 50 }, 'report'],
    [{}, 'report'],
    [{ 0: 0, 1: 0, 6: 10 }, undefined],
    [{ 0: 0, 1: 0, 7: 10 }, 'work'],
  ];
  for (const [reports, reason] of cases) {
    await setReports(ibo, reports);
    await setReports(trainee, { 0: 80 });
    // The reports stand on both sides so that a failure shows which case it was.
    expect([reports, await calls()]).toEqual([reports, [reason, undefined]]);
  }
  // Newcomers have days to begin; who is not active is not called.
  await setReports(ibo, {});
  await database.rows(sql`update members set created_at = now() - interval '1 day' where id = ${ibo}`);
  expect(await calls()).toEqual([undefined, undefined]);
  await database.rows(
    sql`update members set created_at = now() - interval '9 days', status = 'pending' where id = ${ibo}`,
  );
  expect(await calls()).toEqual([undefined, undefined]);
  // Only the status is put back; the changed `created_at` and the empty reports stay.
  await database.rows(sql`update members set status = 'active' where id = ${ibo}`);
});

test('a leader sees today’s reports and the last questions of the own trainees only', async () => {
  const trainee = await idOf('trainee');
  const own = async () => {
    const { data, total, summary } = await leader.get('/trainee/my_trainees.php');
    expect(data).toHaveLength(total);
    expect(data.filter((row: Row) => row.status === 'active')).toHaveLength(summary.total);
    expect(data.filter((row: Row) => row.today)).toHaveLength(summary.reported_today);
    return data.find((row: Row) => row.id === trainee);
  };
  // Day 3 is missing, so four reports make a streak of only three: days 0, 1 and 2.
  await setReports(trainee, { 0: 50, 1: 50, 2: 50, 4: 50 }, 'How do I begin?');
  expect(await own()).toMatchObject({
    reports_30: 4,
    avg_30: 50,
    streak: 3,
    today: { done: 1, training: true, sport: false },
    question: 'How do I begin?',
  });
  // What comes late counts for its day, and builds no streak.
  await database.rows(sql`
    update daily_reports set created_at = now() where member_id = ${trainee} and day = ${today} - 2`);
  await database.rows(sql`select refresh_figures(array[${trainee}::int])`);
  expect(await own()).toMatchObject({ reports_30: 4, streak: 2 });
  // Nothing for today yet, but the streak up to yesterday still stands.
  await setReports(trainee, { 1: 50, 2: 50 });
  expect(await own()).toMatchObject({ streak: 2 });
  expect(Object.keys(await own())).not.toContain('today');
  await setReports(trainee, { 3: 50 }, 'Too long ago');
  expect(await own()).toMatchObject({ streak: 0 });
  // The key has to be gone altogether, which `toMatchObject` could not show.
  expect(Object.keys(await own())).not.toContain('question');

  const home = (await leader.get('/network/stats.php')).data;
  expect(await leader.get('/trainee/my_trainees.php')).toMatchObject({
    summary: { total: home.total_trainee },
    total: home.total_trainee + home.total_trainee_inactive,
  });

  const stranger = await signIn('leader2');
  expect((await stranger.get('/trainee/my_trainees.php')).data.map((row: Row) => row.id)).not.toContain(trainee);
  // Somebody else's member and an id that is no number get the same refusal.
  for (const path of [
    `/network/members.php?user_id=${trainee}`,
    '/network/members.php?user_id=x',
    `/trainee/daily_report.php?period=month&trainee_id=${trainee}`,
  ])
    expect([path, (await stranger.get(path)).status]).toEqual([path, 403]);
});
