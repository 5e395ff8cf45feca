/*
 * Fills an event with tickets straight in the database, then checks them in through the API at a
 * fixed pace. Each round yields its slowest answer, and the quickest of those is held against the
 * budget.
 */
import type { Bench } from './bench';
import { call, query, tokenOfTop } from './machine';
import { quickest, rounds, within } from './rounds';

/** Four phones at the doors of an event with 2,000 tickets scan ten a second. */
export async function measureDoor({ add }: Bench) {
  const token = await tokenOfTop();
  const { event, types } = await call(token, 'tickets/events.php', {
    action: 'save',
    title: 'Convention',
    starts_at: new Date(Date.now() + 1_800_000).toISOString(),
    types: [{ name: 'Regular', price: 0, quantity: 2000 }],
  });
  // 1,000 orders with two tickets each; the number in the hash gives the two different codes.
  const tickets = await query(
    `with orders as (
      insert into ticket_orders (event_id, type_id, key, buyer_name, buyer_phone, price, pay_method, status)
      select $1, $2, 'ORDER' || n, 'Buyer ' || n, '', 0, 'free', 'approved' from generate_series(1, 1000) n returning id)
    insert into tickets (order_id, code, holder_name, holder_phone)
    select id, left(upper(md5(id || '-' || n)), 26), 'Holder ' || n, '' from orders, generate_series(1, 2) n returning code`,
    [event.id, types[0].id],
  );
  const slowest: number[] = [];
  for (let round = 0; round < rounds; round++) {
    // `splice` takes 40 tickets out, so none is scanned twice; 2,000 last for 50 rounds.
    const scans = tickets.splice(0, 40).map(async ({ code }, place) => {
      // The first scan goes at once, the last after 3.9 seconds, whether or not earlier ones are
      // answered.
      await new Promise((resolve) => setTimeout(resolve, place * 100));
      const sent = performance.now();
      const { result } = await call(token, 'tickets/checkin.php', { code, mode: 'in', event_id: event.id });
      if (result !== 'ok') throw new Error(`A ticket is ${result}`);
      return performance.now() - sent;
    });
    slowest.push(Math.max(...(await Promise.all(scans))));
  }
  add('Ten scans a second at the door, with 2,000 tickets', ...within(quickest(slowest), 100, ' at most'));
}
