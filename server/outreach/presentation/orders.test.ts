/*
 * Checks, against a test server with the demo data, who sees which visitors and orders, and what
 * happens when an order's time ends or its member is blocked. Both tests share one database. The
 * first counts the demo orders as they were made, and the second changes their states and blocks a
 * member, so their order matters.
 */
import { expect, test } from 'vitest';
import type { Row } from '../../core/database';
import { runDueJobs } from '../../core/jobs';
import { sql } from '../../core/sql';
import { startTestServer } from '../../core/testServer';
import { passOnOrders, undecided } from './orders';

const { database, signIn } = await startTestServer();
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
  // These are the five demo orders: pending and forwarded wait, approved is done, expired and
  // rejected are closed. Asking for the team gives a member without one only their own.
  expect(await ordersOf(ibo, 'tab=wait&scope=team')).toMatchObject({
    counts: { wait: 2, done: 1, closed: 2 },
    can_team: false,
  });
  expect((await ordersOf(leader, 'tab=wait&scope=team')).orders).toHaveLength(4);
  expect(await ordersOf(trainee)).toMatchObject({ orders: [], counts: { wait: 0 } });
});

test('an order whose time is over tells its member once, and can still go to the company', async () => {
  const [order] = (await ordersOf(ibo)).orders;
  await runDueJobs(database); // notes when each is due
  // Both times must be moved: the job has to be due to run at all, and the order's time has to be
  // over for the job to act on it.
  const endTime = async () => {
    await database.rows(sql`update presentation_orders set held_until = now() where id = ${order.id}`);
    await database.rows(sql`update jobs set due_at = now() where name = 'end the time of orders'`);
    await runDueJobs(database);
  };
  await endTime();
  await endTime();
  const told = await database.rows(sql`
    select title->>'en' as title from notifications where type = 'pres_order' and link_id = ${order.id}`);
  // `endTime` ran twice, so a list of exactly one notice proves that the second run stayed silent.
  expect(told).toEqual([{ title: `⏰ Time is up for order ${order.ref}: ${order.full_name}` }]);
  expect((await ordersOf(ibo, 'tab=closed&scope=mine')).orders).toContainEqual(
    expect.objectContaining({ id: order.id, status: 'expired', remaining_sec: 0 }),
  );
  const { data } = await ibo.post('/orders/action.php', { action: 'forward', id: order.id, branch_id: 1 });
  expect(data.order.status).toBe('forwarded');
  // Forwarding gives the expired order new time; it had 0 seconds left before.
  expect(data.order.remaining_sec).toBeGreaterThan(60);

  // The buyers of a blocked member are not left alone, also those whose time was over before: whoever leads above hears of
  // them at once, and who approves an order there calls the buyer.
  await database.rows(sql`update members set status = 'blocked' where id = ${ibo.id}`);
  const waiting = await database.rows(sql`
    select phone from presentation_orders where member_id = ${ibo.id} and ${undecided}`);
  await passOnOrders(database, ibo.id);
  await endTime();
  const news = await database.rows(sql`
    select title->>'en' as title, message->>'en' as message from notifications
    where member_id = ${leader.id} and type = 'pres_order'`);
  // Matching an array also checks its length: the leader gets one notice for all buyers together,
  // and the `endTime` after it adds none.
  expect(news).toMatchObject([{ title: `⏰ Buyers waiting for you: ${waiting.length}` }]);
  for (const { phone } of waiting) expect(news[0]?.message).toContain(phone);
  for (const above of [leader, await signIn('admin')])
    expect(await ordersOf(above, `id=${order.id}`)).toMatchObject({ order: { is_mine: true } });
});
