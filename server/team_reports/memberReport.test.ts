import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { startTestServer } from '../core/testServer';

const { signIn } = await startTestServer();
const [leader, leader2, ibo] = [await signIn('leader'), await signIn('leader2'), await signIn('ibo')];
const listed: Row[] = (await leader.get('/network/members.php')).data;
const report = (who: typeof leader, id: number) => who.get(`/network/members.php?action=report&user_id=${id}`);

test('a member’s report has the figures of every other screen, and what waits moves with what the member does', async () => {
  const row = listed.find((each) => each.email === 'ibo@example.org') as Row;
  const { data } = await report(leader, row.user_id);
  expect(data).toMatchObject(row);
  expect(data.handle).toBe('ibo');
  const { member } = await leader.get(`/network/leg_report.php?action=member&user_id=${row.user_id}`);
  expect(data.stats).toEqual(member.stats);

  await ibo.post('/ibo/todo_create.php', { title: 'Call the new ones' });
  await ibo.post('/prospect/create.php', {
    full_name: 'Wubit Just Met',
    phone: '0911 77 66 55',
    appointment_date: new Date(Date.now() + 60_000).toISOString(),
  });
  const after = (await report(leader, row.user_id)).data;
  expect(after).toMatchObject({
    open_tasks: data.open_tasks + 1,
    open_appointments: data.open_appointments + 1,
    prospects: data.prospects + 1,
  });
  expect(after.appointments.map((each: Row) => each.full_name)).toContain('Wubit Just Met');
});

test('only those above read it', async () => {
  const { user_id, sponsor_id } = listed.find((each) => each.email === 'ibo@example.org') as Row;
  expect(await report(leader2, user_id)).toMatchObject({ status: 403, message: 'This member is not in your team.' });
  expect((await report(ibo, sponsor_id)).status).toBe(403);
  expect((await report(ibo, user_id)).status).toBe(404);
});

test('a leg’s people have the figures of the members’ list, and what they reported in the chosen days', async () => {
  const hub = (days: number) => leader.get(`/network/member_reports.php?action=leg&leg=5&days=${days}`);
  const month = await hub(30);
  const active = listed.filter((each) => each.status === 'active');
  const here = active.filter((each) => each.leg_number === 5 && each.role === 'trainee');
  expect(here.length).toBeGreaterThan(2);
  expect(month.data).toHaveLength(here.length);
  for (const row of month.data as Row[]) {
    const { personal_reports, personal_performance, personal_sales } = here.find(
      (each) => each.user_id === row.user_id,
    ) as Row;
    expect(row).toMatchObject({ personal_reports, personal_performance, personal_sales });
  }
  const trainees = active.filter((each) => each.role === 'trainee').length;
  expect(month.summary).toMatchObject({ members: here.length, elsewhere: trainees - here.length });
  const today = await hub(1);
  expect(today.summary.reports).toBeLessThanOrEqual(here.length);
  expect({ ...month.summary, reports: 0, sales: 0 }).toEqual({ ...today.summary, reports: 0, sales: 0 });
  expect((await leader2.get('/network/member_reports.php?action=leg&leg=5')).data).not.toContainEqual(month.data[0]);
});
