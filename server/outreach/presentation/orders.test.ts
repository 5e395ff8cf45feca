import { expect, test } from 'vitest';
import type { Row } from '../../core/database';
import { startTestServer } from '../../core/testServer';

const { signIn } = await startTestServer();
const leader = await signIn('leader');
const ibo = await signIn('ibo');
const trainee = await signIn('trainee');

const visitorsOf = async (member: typeof ibo): Promise<Row[]> =>
  (await member.get('/presentation/gate.php?action=visitors')).data;
const ordersOf = async (member: typeof ibo, query = 'tab=wait&scope=mine') =>
  (await member.get(`/orders/list.php?${query}`)).data;

test('members see their own visitors and orders, leaders the team’s too', async () => {
  const own = await visitorsOf(ibo);
  expect(own.length).toBeGreaterThan(3);
  expect(own.every(({ is_mine }) => is_mine)).toBe(true);
  const all = await visitorsOf(leader);
  expect(all.filter(({ is_mine }) => !is_mine).length).toBeGreaterThan(own.length);
  expect(await ordersOf(ibo, 'tab=wait&scope=team')).toMatchObject({
    counts: { wait: 2, done: 1, closed: 2 },
    can_team: false,
  });
  expect((await ordersOf(leader, 'tab=wait&scope=team')).orders).toHaveLength(4);
  expect(await ordersOf(trainee)).toMatchObject({ orders: [], counts: { wait: 0 } });
});
