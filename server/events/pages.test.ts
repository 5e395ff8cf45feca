/*
 * Runs the sale pages against a started test server: a paid order from a member's link to a
 * cancelled ticket, then a free event and the pages that refuse. Steps go through real requests,
 * and the database is written to directly where a state has to be forced. Both tests share one
 * server and the data already in it, and within a test each step counts on what the earlier ones
 * left behind.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { qrSquares } from '../../common/events/qrSquares';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { address, database, signIn } = await startTestServer();
const leader = await signIn('leader');
const ibo = await signIn('ibo');
const receipt = new Blob([new Uint8Array(await readFile('server/home/pictures/proof.webp'))]);

const show = async (path: string, language = 'en') => {
  const response = await fetch(address + path, { headers: { 'accept-language': language } });
  return { status: response.status, text: await response.text() };
};

/** Sends the form on a page as a browser without scripts does, by a double tap; returns where that leads. */
async function fillIn(path: string, fields: Record<string, string | Blob>) {
  // Each load of an order form draws a new random client_id, so the page is read once and both
  // sends carry the same one.
  const { text } = await show(path);
  const body = new FormData();
  // The pattern needs type, name and value in exactly this order: a hidden field written otherwise
  // in the page would be left out here without an error.
  for (const [, name = '', value = ''] of text.matchAll(/type="hidden" name="(\w+)" value="([^"]*)"/g))
    body.append(name, value);
  for (const [name, value] of Object.entries(fields)) body.append(name, value);
  const send = async () => {
    const response = await fetch(`${address}/api/v1/tickets/public.php?lang=en`, {
      method: 'POST',
      headers: { accept: 'text/html', referer: address + path },
      redirect: 'manual',
      body,
    });
    // Redirects aren't followed, so success shows as a location. A form that is refused has none:
    // page is then '' and the text holds the message.
    return { page: response.headers.get('location') ?? '', text: await response.text() };
  };
  // Both are under way at once. Two orders would have two ticket pages, so equal locations show
  // that the double tap made one.
  const [first, second] = await Promise.all([send(), send()]);
  expect(second).toEqual(first);
  return first;
}

/**
 * Asked anew at each call, because sold, pending and my_pending change as a test goes on.
 */
const offer = async (code: string): Promise<Row> => (await ibo.get(`/tickets/mine.php?view=event&code=${code}`)).event;
const selam = { name: 'Selam Tadesse', phone: '0911 22 33 44' };

test('a stranger buys through a member’s link; the tickets stand on the page once the payment is found', async () => {
  const event = await offer('GEBEYA26');
  const { pathname } = new URL(event.my_link);
  const sale = await show(pathname);
  expect(sale.text).toContain(event.title);
  expect(sale.text).toContain('250 ETB');

  const form = `${pathname}?lang=en&type=${event.types[0].id}&qty=2`;
  expect((await show(form)).text).toContain('Send — 500 ETB');
  // The small letters and the markup are deliberate: the number must come back in capitals, and
  // the name must be stored as typed but escaped on the page.
  const paid = { ...selam, 'name 2': '<b>Dawit</b>', pay_ref: 'dfg45h78k' };
  expect((await fillIn(form, paid)).text).toContain('Add the payment receipt');
  const { page } = await fillIn(form, { ...paid, receipt });
  const waiting = await show(page);
  expect(waiting.text).toContain('Your payment is being checked');
  expect(waiting.text).not.toContain('<svg');
  // A wrong letter is put right until somebody has decided; the receipt stays.
  const key = /\/ticket\/(\w+)/.exec(page)?.[1] as string;
  const correct = (pay_ref: string, was?: string) =>
    fetch(`${address}/api/v1/public/ticket_payment.php?lang=en`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ key, pay_ref, was }),
    });
  // Three characters, one fewer than the form's minlength of 4.
  expect((await correct('dfg')).status).toBe(400);
  await correct('dfg45h78l');
  // The page was open twice: the other one only adds a receipt.
  const was = /name="was" value="([^"]*)"/.exec(waiting.text)?.[1]?.replaceAll('&#34;', '"');
  await correct('DFG45H78K', was);
  expect((await show(page)).text).toContain('Transaction number: DFG45H78L');
  const after = await offer('GEBEYA26');
  // Who comes back from paying as the last ones are gone still sends the payment, and nobody else pays.
  const setQuantity = (quantity: number) =>
    database.rows(sql`update ticket_types set quantity = ${quantity} where id = ${event.types[0].id}`);
  const [{ sold, pending }] = after.types;
  // Leaves exactly one: with 3 sold and 2 pending the quantity becomes 6.
  await setQuantity(sold + pending + 1);
  const few = (await show(form)).text;
  // Two were wanted and one is left: the page links to an order for one, while its own form still
  // sends 2 for whoever has paid for both.
  expect(few).toMatch(/only 1\..*qty=1">.*name="qty" value="2"/s);
  expect(few).not.toContain(event.pay_phone);
  await setQuantity(0);
  const late = (await show(form)).text;
  expect(late).toContain('Do not pay now!');
  expect(late).not.toContain(event.pay_phone);
  const { page: latePage } = await fillIn(form, { ...paid, name: 'Late Comer', pay_ref: 'LATE1234', receipt });
  expect((await show(latePage)).text).toContain('the tickets ran out meanwhile');
  await setQuantity(event.types[0].quantity);
  // The second reading was made before the late order, so just the two tickets of the first one
  // are added.
  expect(after.my_pending).toBe(event.my_pending + 2);

  const { orders } = await leader.get(`/tickets/orders.php?event_id=${event.id}&status=pending`);
  // The late order is pending too, hence the search by name.
  const order = orders.find(({ buyer_name }: Row) => buyer_name === selam.name);
  expect(order).toMatchObject({ amount: 500, pay_ref: 'DFG45H78L', attendee_names: [selam.name, '<b>Dawit</b>'] });
  expect(page).toContain(new URL(order.ticket_url).pathname);
  await leader.post('/tickets/orders.php', { action: 'approve', id: order.id });

  // Sorted by id, so that tickets[1] is the second holder's, Dawit's.
  const tickets = await database.rows(sql`select code from tickets where order_id = ${order.id} order by id`);
  const ready = (await show(page)).text;
  for (const { code } of tickets) expect(ready).toContain(qrSquares(`QVLT:${code}`).path);
  expect(ready).not.toContain('<b>Dawit</b>');
  const single = (await show(`/ticket/${tickets[1]?.code}`)).text;
  expect(single).toContain('&#60;b&#62;Dawit');
  expect(single).not.toContain(selam.name);
  expect(single).not.toContain('⬆');

  const visit = sql`
    insert into ticket_visits (ticket_id, session_id, in_at)
    select t.id, (select min(id) from event_sessions where event_id = ${event.id}), '2026-03-05T09:12+03:00'
    from tickets t where code = ${tickets[1]?.code}`;
  await database.rows(visit);
  expect((await show(`/ticket/${tickets[1]?.code}`)).text).toContain('⬆ 9:12 AM');

  // Who was cancelled reads it, and nobody sends such a ticket on.
  expect(ready).toMatch(/Send to .*Dawit/);
  expect(ready).toContain('after lunch');
  await database.rows(sql`update tickets set is_void = true where code = ${tickets[1]?.code}`);
  await database.rows(sql`
    delete from event_sessions where event_id = ${event.id} and id > (select min(id) from event_sessions where event_id = ${event.id})`);
  const left = (await show(page)).text;
  // Without the s flag a dot stops at a line break, so the name and the word must stand on one
  // line of the page.
  expect(left).toMatch(/Dawit.*Cancelled.*<\/summary>/);
  expect(left).toMatch(/Your money comes back to you.*If you have a question, ask /s);
  expect(left).not.toMatch(/Send to .*Dawit|after lunch/);
});

test('what is free is there at once; what cannot be had says so in the reader’s language', async () => {
  const event = await offer('JIMMA26');
  const { page } = await fillIn(`/event/JIMMA26?type=${event.types[0].id}`, selam);
  expect((await show(page)).text).toContain('<svg');

  // Whoever joins later finds it in the app: by their number, and by the link that their phone has opened.
  const trainee = await signIn('trainee');
  const isFound = async (opened = '') =>
    (await trainee.get(`/tickets/mine.php?view=tickets&opened=${opened}`)).tickets.some(
      ({ holder_name, is_mine }: Row) => holder_name === selam.name && is_mine,
    );
  const key = /\/ticket\/(\w+)/.exec(page)?.[1];
  expect(await isFound(key)).toBe(false);
  await database.rows(sql`update members set phone = ${selam.phone} where id = ${trainee.id}`);
  // The calls run from left to right, and the order counts: the number alone doesn't find the
  // ticket, the number with the key does, and from then on it is found without the key.
  expect([await isFound(), await isFound(key), await isFound()]).toEqual([false, true, true]);

  // Selam holds one already, so a quantity of 1 leaves none.
  await database.rows(sql`update ticket_types set quantity = 1 where id = ${event.types[0].id}`);
  const soldOut = await show(`/event/JIMMA26?type=${event.types[0].id}`, 'om');
  expect(soldOut.text).toContain('Tikeetiin dhumeera');
  await database.rows(sql`update events set status = 'closed' where id = ${event.id}`);
  expect((await show('/event/jimma26', 'ti')).text).toContain('ተዓጽዩ');
  await database.rows(sql`update events set status = 'draft' where id = ${event.id}`);
  // A draft answers just as a code that doesn't exist.
  for (const path of ['/event/JIMMA26', '/event/NONE', '/ticket/NONE']) expect((await show(path)).status).toBe(404);

  const refused = await database.row(
    sql`select key, m.handle from ticket_orders o join members m on m.id = o.ref_id where o.status = 'rejected' limit 1`,
  );
  const { text } = await show(`/ticket/${refused?.key}`);
  expect(text).toContain('The payment was not confirmed');
  expect(text).toContain('የግብይት ቁጥሩ አልተገኘም');
  expect(text).toContain(`/${refused?.handle}?lang=en">Buy again`);
});
