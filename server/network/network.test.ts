/*
 * Checks the team scores on made-up counts, then the report route against the member list on a
 * test server. The second test takes one person from a leg and follows them through single
 * reports, sums and the list, which must all agree.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { startTestServer } from '../core/testServer';
import { teamScores } from './figures';

const { signIn } = await startTestServer();

test('a team’s activity and health follow from how many work and how well', () => {
  /** Each member's performance, and whether there were sales or prospects. */
  const scores = (...team: [performance: number, works?: boolean][]) => {
    // Someone at 0 % with sales or prospects is working but not performing; strong begins at 70 %.
    const { activity, health } = teamScores([
      {
        members: team.length,
        rated: team.length,
        performing: team.filter(([performance]) => performance > 0).length,
        strong: team.filter(([performance]) => performance >= 70).length,
        working: team.filter(([performance, works]) => performance > 0 || works).length,
        performance_sum: team.reduce((sum, [performance]) => sum + performance, 0),
      },
    ]);
    return [activity, health];
  };
  // An empty team has no score at all, which differs from a score of 0.
  expect(scores()).toEqual([null, null]);
  expect(scores([80], [0])).toEqual([65, 50]);
  expect(scores([0, true], [0, true])).toEqual([50, 0]);
  // Performance above 100 must not lift a score beyond 100.
  expect(scores([150])).toEqual([100, 100]);
});

test('a leader reads the reports of one leg or one member, each or added up, and of nobody else', async () => {
  const leader = await signIn('leader');
  const reports = async (query: string): Promise<Row[]> =>
    (await leader.get(`/network/member_reports.php?${query}`)).data;
  const members: Row[] = (await leader.get('/network/members.php?role=all&status=active&leg_id=2')).data;
  const leg = await reports('days=30&leg_id=2');
  // Members without reports have no rows. The sets match only while no days are cut: 3000 rows
  // allow 30 full days for up to 100 people.
  expect(new Set(leg.map((row) => row.user_id))).toEqual(
    new Set(members.filter((member) => member.personal_reports).map((member) => member.user_id)),
  );

  const [{ user_id }] = leg as [Row];
  const own = await reports(`days=365&user_id=${user_id}`);
  // The longer period may bring older reports as well, so the count can only be equal or higher.
  expect(own.length).toBeGreaterThanOrEqual(leg.filter((row) => row.user_id === user_id).length);
  const sum = (key: string) => leg.filter((row) => row.user_id === user_id).reduce((all, row) => all + row[key], 0);
  const member = members.find((each) => each.user_id === user_id);
  expect((await reports('days=30&leg_id=2&sums=1')).find((row) => row.user_id === user_id)).toMatchObject({
    reports: member?.personal_reports,
    performance: member?.personal_performance,
    sales: member?.personal_sales,
    prospects: sum('prospects'),
    sales_actual_usd: sum('sales_actual_usd'),
  });

  const leader2 = await signIn('leader2');
  // Refused outright, not answered with an empty list.
  expect((await leader2.get(`/network/member_reports.php?user_id=${user_id}`)).status).toBe(403);
});
