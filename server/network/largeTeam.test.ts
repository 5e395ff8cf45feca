import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { today } from '../core/days';
import { sql } from '../core/sql';
import { rowsRead } from '../core/testRows';
import { startTestServer } from '../core/testServer';
import { prospectCounts } from '../prospects/rules';

const { database, signIn } = await startTestServer();
const size = 1500;

/** Below the demo's leader: two more below each, in all four legs, each with ten days of reports and five prospects. */
async function growTeam() {
  await database.rows(sql`
    insert into members (id, full_name, email, password, referral_code, role, sponsor_id, leg, upline, legs)
    overriding system value
    with recursive tree as (
      select n, upline || id as upline, legs || n as legs, id as sponsor, n as place
      from members, generate_series(1, 4) n where handle = 'leader'
      union all
      select child, upline || (10000 + n), legs || below.place, 10000 + n, below.place
      from tree, lateral (values (2 * n + 3, 1), (2 * n + 4, 2)) below (child, place) where child <= ${size}::int)
    select 10000 + n, 'Member ' || n, 'large' || n || '@example.org', '', 'L' || n,
      case when n % 3 = 0 then 'trainee' else 'ibo' end, sponsor, place, upline, legs from tree order by n`);
  await database.rows(sql`
    insert into daily_reports (member_id, day, form, performance)
    select id, ${today} - n, 'ibo', 50 from members, generate_series(0, 9) n where email like 'large%'`);
  await database.rows(sql`
    insert into prospects (owner_id, full_name, created_at)
    select id, 'P', now() - n * interval '5 days' from members, generate_series(1, 5) n where email like 'large%'`);
  await database.script('vacuum analyze');
}

test('a home reads what its own team needs, however large the organisation is', async () => {
  await growTeam();
  const leader = await signIn('leader');
  const leader2 = await signIn('leader2');
  expect((await leader.get('/network/members.php?role=all&status=active')).data.length).toBeGreaterThan(size);

  // Members and their figures, a few times over, but never their reports.
  for (const path of ['/network/stats.php', '/network/members.php?role=all&status=active'])
    expect(await rowsRead(database, () => leader.get(path)), path).toBeLessThan(7 * size);
  for (const path of [
    '/network/stats.php',
    '/network/members.php?role=all&status=active',
    '/network/leg_report.php?action=overview',
    '/admin/overview.php',
  ])
    expect(await rowsRead(database, () => leader2.get(path)), path).toBeLessThan(size / 2);
  // A month of reports would be ten for each member.
  const reports = '/network/member_reports.php?days=30';
  expect(await rowsRead(database, () => leader.get(reports))).toBeLessThan(6 * size);
  // What does not fit is not passed over in silence.
  const { complete_from, data } = await leader.get(reports);
  expect(data.at(-1).date).toBe(complete_from);
  expect(complete_from > (await leader2.get(reports)).complete_from).toBe(true);
  const sums: Row[] = (await leader.get(`${reports}&sums=1`)).data;
  expect(sums.find((row) => row.user_id === 10_001)).toMatchObject({ reports: 10, performance: 50 });
  expect(await rowsRead(database, () => leader2.get('/recognition/list.php?period=day'))).toBeLessThan(6 * size);
});

test('all that leaders’ reports count of prospects lies in an index: none is opened for it', async () => {
  const plan = await database.rows(sql`
    explain select m.id, p.* from members m, lateral (select ${prospectCounts} from prospects p where p.owner_id = m.id) p`);
  expect(plan.map((line) => line['QUERY PLAN']).join('\n')).toMatch(/Index Only Scan using \w+ on prospects p\b/);
});
