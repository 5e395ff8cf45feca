/*
 * Tests the sale of tickets from the form to the door, through HTTP calls to a test server and its
 * database. A test makes its own event with eventWith, sends forms with buy, answers them as the
 * leader with decide, and reads the outcome with ordersOf or typeOf. Where time has to pass, rows
 * are mostly moved into the past by SQL instead of waiting. Server, database and signed-in callers
 * are shared by the tests, so a change to a member or to whole tables reaches beyond the test that
 * makes it.
 */
import { readFile } from 'node:fs/promises';
import sharp from 'sharp';
import { expect, inject, test } from 'vitest';
import type { Row } from '../core/database';
import { runDueJobs } from '../core/jobs';
import { sql } from '../core/sql';
import { type Caller, startTestServer } from '../core/testServer';
import { takeOverEvents } from './takingOver';

const { address, database, signIn } = await startTestServer();
const [leader, leader2, ibo] = [await signIn('leader'), await signIn('leader2'), await signIn('ibo')];
const picture = await readFile('server/home/pictures/proof.webp');

/**
 * The UTC date one day ahead, cut to its ten characters, so that eventWith can add an hour and the
 * sale is still open.
 */
const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10);
/**
 * The first argument changes the one ticket type, not the event: a quantity of 1 leaves the price
 * at 250. Orders of up to ten tickets are allowed, which the tests with ten guests rely on.
 */
const eventWith = (type: Row = {}, by: Caller = leader): Promise<Row> =>
  by.post('/tickets/events.php', {
    action: 'save',
    title: 'Workshop',
    starts_at: `${tomorrow} 09:00:00`,
    pay_phone: '0911223344',
    max_per_order: 10,
    types: [{ name: 'Regular', price: 250, quantity: 100, ...type }],
  });
const person = (name: string, phone = '0911456789') => ({ name, phone });

/** What the app sends, or with no token a page. */
async function buy(
  { event, types }: Row,
  names: string[],
  more: Row = {},
  token = ibo.token,
  receipt: Buffer = picture,
) {
  const form = new FormData();
  const [buyer] = names;
  // The extra fields come last, so they can replace the phone or the payment number and add a
  // client_id, price or told value.
  const fields = { e: event.code, type_id: types[0].id, ...person(buyer as string), pay_ref: 'AAA 111', ...more };
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value));
  // No quantity is sent; the number of holders stands for it, so three names make an order for
  // three tickets.
  form.append('holders', JSON.stringify(names.map((name) => person(name))));
  form.append('receipt', new File([new Uint8Array(receipt)], 'receipt.webp'));
  // An empty token leaves the header out, as on a public page. Leaving the argument out altogether
  // signs the request as the ibo. English is asked for because the tests match English messages.
  const headers = { 'accept-language': 'en', ...(token && { authorization: `Bearer ${token}` }) };
  const response = await fetch(`${address}/api/v1/tickets/public.php`, { method: 'POST', headers, body: form });
  // The body is spread over the HTTP status. An accepted order therefore shows its own status,
  // such as pending, while a refusal whose body has none shows the number, such as 409.
  return { status: response.status, ...((await response.json()) as Row) } as Row;
}
/**
 * The newest order comes first; many tests take orders apart by position and depend on it.
 */
const ordersOf = async ({ event }: Row, by: Caller = leader): Promise<Row[]> =>
  (await by.get(`/tickets/orders.php?event_id=${event.id}`)).orders;
const decide = (fields: Row) => leader.post('/tickets/orders.php', fields);
const typeOf = async ({ event }: Row) => (await leader.get(`/tickets/events.php?id=${event.id}`)).types[0];
/** As if what was said had been read. */
const readOn = () => database.rows(sql`update tries set since = since - interval '3 seconds' where key like 'told %'`);

test('a form is one order with its last words, until somebody has decided', async () => {
  const made = await eventWith();
  const sent = { client_id: 'form 1', pay_ref: 'ONE-1' };
  // Three copies of one form arrive at the same time. One distinct pair of status and page means
  // that they all got the same order.
  const answers = await Promise.all([1, 2, 3].map(() => buy(made, ['Abebe'], sent)));
  expect(new Set(answers.map(({ status, page }) => `${status} ${page}`)).size).toBe(1);
  await buy(made, ['Abeba', 'Hana'], sent);
  const [order, ...others] = await ordersOf(made);
  expect(others).toEqual([]);
  // The same client_id replaced the names instead of adding an order, and the order's own payment
  // number does not count as used before.
  expect(order).toMatchObject({ attendee_names: ['Abeba', 'Hana'], pay_ref: 'ONE-1', used_in: '' });

  // Refused, it is looked at again; approved, it stands, and says so.
  await decide({ action: 'reject', id: order?.id, reason: 'Not found' });
  expect(await buy(made, ['Abeba'], { ...sent, pay_ref: 'ONE-3' })).toMatchObject({ status: 'pending' });
  await decide({ action: 'approve', id: order?.id });
  expect(await buy(made, ['Abeba'], { ...sent, pay_ref: 'ONE-3' })).toMatchObject({
    status: 'approved',
    stands: false,
  });
  // The repeat before this one matched the approved order, so nothing was held back. This one asks
  // for another name, which is not taken over, and the buyer is told so.
  expect(await buy(made, ['Chala'], { ...sent, pay_ref: 'ONE-3' })).toMatchObject({
    status: 'approved',
    stands: true,
    message: expect.stringContaining('as you first sent it'),
  });
  expect(await ordersOf(made)).toMatchObject([{ attendee_names: ['Abeba'], pay_ref: 'ONE-3', reject_reason: '' }]);

  // The leader's own sale for cash carries a client_id too, so a repeated form corrects the sale
  // instead of making a second one.
  const cash = { action: 'manual', event_id: made.event.id, type_id: made.types[0].id, client_id: 'sale 1' };
  const first = (await decide({ ...cash, buyer_name: 'Almaz', qty: 2 })).order;
  const codes = () => database.rows(sql`select code from tickets where order_id = ${first.id} order by id`);
  const [code] = await codes();
  // The quantity is left out and counts as 1. Of the two tickets the first keeps its code, so one
  // already handed over stays valid.
  expect((await decide({ ...cash, buyer_name: 'Almaaz' })).order).toMatchObject({ id: first.id, qty: 1 });
  expect(await codes()).toEqual([code]);
  // Another client_id is another sale, even for a buyer of the same name.
  expect((await decide({ ...cash, client_id: 'sale 2', buyer_name: 'Almaz' })).order.id).not.toBe(first.id);

  // A cancelled ticket is not handed out again, and one that is used can't become two.
  await database.rows(sql`update tickets set is_void = true where order_id = ${first.id}`);
  const anew = (await decide({ ...cash, buyer_name: 'Almaaz' })).order;
  expect(anew.id).not.toBe(first.id);
  await database.rows(sql`update ticket_orders set decided_at = now() where id = ${anew.id}`);
  expect((await decide({ ...cash, buyer_name: 'Almaaz' })).order.id).toBe(anew.id);
  // Going from one ticket to two under the same client_id is refused, with the error on client_id,
  // while the plain repeat above returned the same order.
  expect(await decide({ ...cash, buyer_name: 'Almaaz', qty: 2 })).toMatchObject({
    status: 409,
    errors: { client_id: expect.any(String) },
  });
});

// Both forms of a case carry the same client_id and no token. If either the name or the payment
// number is still the same, the first order is changed; if both differ, or the names differ on a
// free ticket, a second order is made. Expected are first names, newest order first.
test.each<[string, [name: string, pay_ref: string], [name: string, pay_ref: string], orders: string[]]>([
  ['the next payment of a family', ['Meron Kebede', 'FT27-4'], ['Dawit Kebede', 'FT27-5'], ['Dawit', 'Meron']],
  ['the payment’s number', ['Meron Kebede', 'FT27-6'], ['Meron Kebede', 'DHT82RL'], ['Meron']],
  ['a friend instead, for the same payment', ['Meron Kebede', 'FT27-7'], ['Sara Girma', 'ft277'], ['Sara']],
  ['the free ticket of a sister', ['Abeba Kebede', ''], ['Abebe Kebede', ''], ['Abebe', 'Abeba']],
])('a page can’t ask what its other words mean: %s', async (title, first, next, orders) => {
  // A case without a payment number gets a free event, since there is no payment to name.
  const made = await eventWith({ price: first[1] ? 250 : 0 });
  for (const [name, pay_ref] of [first, next])
    await buy(made, [name], { client_id: `${title} on a page`, pay_ref }, '');
  const names = (await ordersOf(made)).map(({ buyer_name }) => buyer_name.split(' ')[0]);
  expect(names).toEqual(orders);
});

test('a payment that was put right on its page stays so when the form comes again with the old number', async () => {
  const made = await eventWith();
  const sent = { client_id: 'old form', pay_ref: 'Wrong-1' };
  const { page } = await buy(made, ['Abebe'], sent);
  // The page address ends in the key of the order, which is what the payment page asks for.
  const key = page.match(/ticket\/(\w+)/)[1];
  const put = (pay_ref: string) => ibo.post('/public/ticket_payment.php', { key, pay_ref });
  await put('RIGHT-1');
  // The old form still says Wrong-1, the number it was first sent with, so it has nothing new to
  // say and the corrected number stays.
  await buy(made, ['Abebe'], sent);
  expect(await ordersOf(made)).toMatchObject([{ pay_ref: 'RIGHT-1' }]);
  // The was field tells what the form had sent before, as JSON text and with the number in its
  // normalized spelling. Wrong-1 equals WRONG1, so just the names are new.
  await buy(made, ['Abeba', 'Hana'], { ...sent, was: '{"pay_ref":"WRONG1"}' });
  expect(await ordersOf(made)).toMatchObject([{ attendee_names: ['Abeba', 'Hana'], pay_ref: 'RIGHT-1' }]);
  // Now the number differs from what was sent before, so the buyer has really changed it and it
  // replaces even the corrected one.
  await buy(made, ['Abeba', 'Hana'], { ...sent, pay_ref: 'OTHER-1', was: '{"pay_ref":"WRONG1"}' });
  expect(await ordersOf(made)).toMatchObject([{ pay_ref: 'OTHER-1' }]);
});

test('a leader approves what stands on the screen, and nothing that the buyer has made of it since', async () => {
  const made = await eventWith();
  const sent = { client_id: 'seen', pay_ref: 'SEEN1' };
  await buy(made, ['Abebe'], sent);
  const [seen] = (await ordersOf(made)) as [Row];
  await buy(made, ['Abebe', 'Hana', 'Sara'], sent);
  // Sends along the quantity, amount and number that the leader had on the screen, for the server
  // to compare with the order as it is now.
  const approve = ({ id, qty, amount, pay_ref }: Row) =>
    decide({ action: 'approve', id, was: { qty, amount, pay_ref } });
  // The screen showed 1 ticket for 250; the order has since grown to 3 × 250 = 750. The refusal
  // names the new state, so that the leader can decide again.
  expect(await approve(seen)).toMatchObject({
    status: 409,
    message: expect.stringContaining('🎟️ 3 · 750 ETB · SEEN1'),
  });
  // Rejecting is checked in the same way, and one differing value is enough.
  const rejection = { action: 'reject', id: seen.id, was: { pay_ref: 'SEEN0' } };
  expect(await decide(rejection)).toMatchObject({ status: 409 });
  // Of several, those that have changed stay, and are named.
  await buy(made, ['Chala'], { pay_ref: 'SEEN2' });
  const [other, now] = (await ordersOf(made)) as [Row, Row];
  // The entries of was follow the order of ids. The first is out of date and stays waiting; the
  // second is as it was read and is rejected.
  const both = { action: 'reject', ids: [seen.id, other.id], was: [seen, other] };
  expect((await decide(both)).message).toBe(
    '❌ Orders rejected: 1 · ⏳ Changed by the buyer meanwhile, and still waiting: Abebe (🎟️ 3 · 750 ETB · SEEN1)',
  );
  expect(await approve(now)).toMatchObject({ success: true });
});

test('who has paid and comes again when the places are gone still has an order', async () => {
  const made = await eventWith({ quantity: 1 });
  const sent = { client_id: 'late', pay_ref: 'LATE-1' };
  await buy(made, ['Abebe'], sent);
  // Ends the hold and makes the order four hours old, so the only place is free for the next
  // buyer.
  await database.rows(sql`
    update ticket_orders set held_until = now(), created_at = now() - interval '4 hours' where event_id = ${made.event.id}`);
  await buy(made, ['Hana'], { pay_ref: 'FIRST-1' });
  const form = await ibo.get(`/tickets/mine.php?view=event&code=${made.event.code}&client_id=late`);
  // Opened with its own client_id, the form still shows one place, so the buyer can send it again
  // although somebody else now holds that place.
  expect(form.event.types[0].available).toBe(1);
  expect(await buy(made, ['Abeba'], sent)).toMatchObject({
    success: true,
    message: expect.stringContaining('the tickets ran out meanwhile'),
  });
  // Two orders wait for one place. Pending counts them both, while available stops at 0 and does
  // not become negative.
  expect(await typeOf(made)).toMatchObject({ pending: 2, available: 0 });
  // Asking for more tickets is accepted as well, but the order is marked late, and approving it
  // below fails for want of places.
  expect(await buy(made, ['Abeba', 'Sara'], sent)).toMatchObject({ success: true, is_late: true });
  const [late] = (await ordersOf(made)).filter(({ pay_ref }) => pay_ref === 'LATE-1') as [Row];
  expect(late).toMatchObject({ qty: 2, is_late: true });
  expect(await decide({ action: 'approve', id: late.id })).toMatchObject({ status: 409 });
});

test('who pays while the last ticket is sold, or the sale ends, has an order; the leader finds a place or pays back', async () => {
  const made = await eventWith({ quantity: 1 });
  const answers = await Promise.all(
    ['Abebe', 'Hana', 'Sara'].map((name) => buy(made, [name], { pay_ref: `${name}1` }, '')),
  );
  // Any of the three may win the single place, so the answers are sorted before they are compared.
  // The other two are accepted as late orders and not turned away, because their buyers have
  // already paid.
  expect(answers.map(({ success, is_late }) => [success, is_late]).sort()).toEqual([
    [true, false],
    [true, true],
    [true, true],
  ]);
  await leader.post('/tickets/events.php', { action: 'status', id: made.event.id, status: 'closed' });
  expect(await buy(made, ['Meron'], { pay_ref: 'MERON1' })).toMatchObject({ success: true, is_late: true });
  const orders = await ordersOf(made);
  const late = orders.filter(({ is_late }) => is_late);
  // Late are the two that lost the race and the one sent after closing. They keep number and
  // receipt, without which the leader could not check the payment.
  expect(late.map(({ pay_ref, receipt_url }) => [pay_ref.length > 4, receipt_url !== ''])).toEqual(
    Array(3).fill([true, true]),
  );

  const types = [{ ...made.types[0], quantity: 2 }];
  const first = orders.find(({ is_late }) => !is_late) as Row;
  expect(await decide({ action: 'approve', id: first.id })).toMatchObject({ success: true });
  // The one place went to the first order, so this approval has to fail until the quantity is
  // raised to 2 below.
  expect(await decide({ action: 'approve', id: late[1]?.id })).toMatchObject({ status: 409 });
  await leader.post('/tickets/events.php', { action: 'save', id: made.event.id, types });
  expect(await decide({ action: 'approve', id: late[1]?.id })).toMatchObject({ success: true });

  const owed = async () =>
    (await leader.get(`/tickets/orders.php?event_id=${made.event.id}&status=owed`)).orders.map(
      (order: Row) => order.owed,
    );
  await decide({ action: 'reject', id: late[0]?.id, reason: 'No place', pays_back: true });
  await decide({ action: 'reject', id: late[2]?.id, reason: 'Not found' });
  // Both were rejected, but only the one with pays_back is owed its 1 × 250.
  expect(await owed()).toEqual([250]);
  const mine = async () =>
    (await ibo.get('/tickets/mine.php?view=tickets')).orders.find((order: Row) => order.pay_ref === 'MERON1');
  expect(await mine()).toMatchObject({ status: 'rejected', pays_back: true, owed: 250 });
  // Two phones tell of the same payment.
  await Promise.all([1, 2].map(() => decide({ action: 'paid_back', id: late[0]?.id, amount: 250 })));
  // Two reports of the same repayment must not add up: 250 is recorded, not 500, and nothing
  // remains owed.
  expect([await owed(), (await mine()).owed]).toEqual([[], 0]);
  const paid = await database.row(sql`select paid_back from ticket_orders where id = ${late[0]?.id}`);
  expect(Number(paid?.paid_back)).toBe(250);
});

test('who has paid as the sale ended is promised no ticket, though there are places', async () => {
  const made = await eventWith();
  await leader.post('/tickets/events.php', { action: 'status', id: made.event.id, status: 'closed' });
  const { is_late, message, page } = await buy(made, ['Abebe'], { pay_ref: 'ENDED1' }, '');
  // A closed sale makes the order late even with 100 places free; the page of the order has to say
  // the same as the answer.
  expect([is_late, message]).toEqual([true, expect.stringContaining('or sales have closed')]);
  expect(await (await fetch(address + page)).text()).toContain('or sales have closed');
  const [order] = (await ordersOf(made)) as [Row];
  // Being late does not prevent an approval as long as there is a place.
  expect(await decide({ action: 'approve', id: order.id })).toMatchObject({ success: true });
});

test('the promise to pay back stands, whatever another phone of the leader says, and keeps the event', async () => {
  const made = await eventWith();
  await buy(made, ['Abebe'], { pay_ref: 'BACK1' });
  // The last argument adds what the sending form believed about the earlier rejection. Without it
  // the form shows no knowledge of a promise to pay back.
  const [order] = (await ordersOf(made)) as [Row];
  const reject = (reason: string, pays_back: boolean, said: Row = {}) =>
    decide({ action: 'reject', id: order.id, reason, pays_back, was: { pay_ref: 'BACK1', ...said } });
  await reject('No plaec', true);
  // The form whose answer was lost puts its reason right; another one has never read it.
  expect(await reject('No place', true, { reason: 'No plaec', pays_back: true })).toMatchObject({ success: true });
  // Would withdraw the promise without having read it, so it is refused.
  expect(await reject('Not found', false)).toMatchObject({ status: 409 });
  // The order in was dates from before the rejection. The answer is not looked at here; the check
  // of reason and debt below shows that nothing was overwritten.
  await decide({ action: 'reject', ids: [order.id], reason: 'Not found', was: [order] });
  // An event with an open debt cannot be deleted, or the record of what is owed would go with it.
  expect(await leader.post('/tickets/events.php', { action: 'delete', id: made.event.id })).toMatchObject({
    deleted: false,
  });
  expect(await ordersOf(made)).toMatchObject([{ reject_reason: 'No place', owed: 250 }]);
  // The buyer reads it until it is paid, also when the event is long over.
  await database.rows(sql`
    update event_sessions set starts_at = now() - interval '40 days', ends_at = now() - interval '39 days'
    where event_id = ${made.event.id}`);
  const mine = (await ibo.get('/tickets/mine.php?view=tickets')).orders;
  expect(mine).toContainEqual(expect.objectContaining({ id: order.id, owed: 250 }));
});

test('a number that was used before is pointed out to the buyer once, and to the leader, without others’ names', async () => {
  const [made, elsewhere] = [await eventWith(), await eventWith({}, leader2)];
  await buy(made, ['Abebe'], { pay_ref: 'dfg-45 h78k' });
  // The same number as before once capitals, spaces and dashes are set aside. The fixed client_id
  // makes the repeats one form, which matters because a warning belongs to the form that received
  // it.
  const again = (token = ibo.token) => buy(made, ['Hana'], { pay_ref: 'DFG45H78K', client_id: 'x'.repeat(32) }, token);
  expect((await again()).errors.pay_ref).toMatch(/used before \(Workshop · .+\)/);
  expect((await again()).status).toBe(409); // a double tap has read nothing
  await readOn();
  expect(await again()).toMatchObject({ success: true });
  // Without a token the warning leaves out the event and its date, which the signed-in buyer was
  // shown.
  expect((await again('')).errors.pay_ref).toMatch('used before. Please');
  // Within one event the leader reads the other buyer's name, and the note appears on both orders.
  expect(await ordersOf(made)).toMatchObject([
    { buyer_name: 'Hana', used_in: expect.stringContaining('too: Abebe · Workshop · ') },
    { buyer_name: 'Abebe', used_in: expect.stringContaining('too: Hana · Workshop · ') },
  ]);
  const other = () => buy(elsewhere, ['Chala'], { pay_ref: 'Dfg45h78k' });
  expect(await other()).toMatchObject({ status: 409 }); // another form has been told nothing
  await readOn();
  await other();
  // The other leader learns at which events the number was used, but no buyer's name; the end of
  // the pattern makes sure that nothing follows.
  expect((await ordersOf(elsewhere, leader2))[0]?.used_in).toMatch(/too: Workshop · [^·]+; Workshop · [^·]+$/);
  // The buyer's own list does not carry the leader's note.
  expect((await ibo.get('/tickets/mine.php?view=tickets')).orders[0].used_in).toBe('');
});

test('an event of a leader who was blocked goes to who leads there now, with its orders; nobody pays the former one', async () => {
  const made = await eventWith({}, leader2);
  await buy(made, ['Abebe'], { pay_ref: 'LEFT1' });
  await buy(made, ['Hana'], { pay_ref: 'LEFT2' });
  const admin = await signIn('admin');
  const become = (status: string) => database.rows(sql`update members set status = ${status} where id = ${leader2.id}`);
  await become('blocked');
  // Blocking the leader does not stop the sale at once; this third order still comes in and is
  // handed over with the others.
  expect(await buy(made, ['Sara'], { pay_ref: 'LEFT3' })).toMatchObject({ success: true });
  // Run twice to show that a repeat changes nothing: the new leader has one notification, not two.
  for (const _ of [1, 2]) await takeOverEvents(database);
  const told = async () =>
    (await admin.get('/notifications/list.php?limit=100')).data.filter(
      (each: Row) => each.link_type === 'ticket_order' && each.link_id === made.event.id,
    );
  expect(await told()).toMatchObject([
    { title: '🎟️ Workshop is yours now', message: expect.stringContaining('waiting: 3'), is_read: false },
  ]);
  const taken = await ordersOf(made, admin);
  // The orders remember the number they were paid to, even though the event itself loses it.
  expect(taken.map(({ paid_to }) => paid_to)).toEqual(Array(3).fill('0911223344'));
  for (const { id } of taken)
    expect(await admin.post('/tickets/orders.php', { action: 'approve', id })).toMatchObject({ success: true });
  // Restores the shared member, whom a later test needs as a working leader.
  await become('active');
  const open = (more: Row) => admin.post('/tickets/events.php', { id: made.event.id, ...more });
  expect((await admin.get(`/tickets/events.php?id=${made.event.id}`)).event).toMatchObject({
    status: 'closed',
    pay_phone: '',
  });
  // The takeover closed the event and emptied its payment phone. Until the new leader enters one,
  // publishing is refused, since buyers would have nowhere to pay.
  expect(await open({ action: 'status', status: 'published' })).toMatchObject({ status: 409 });
  await open({ action: 'save', pay_phone: '0922334455' });
  expect(await open({ action: 'status', status: 'published' })).toMatchObject({ success: true });
  expect(await told()).toMatchObject([{ is_read: true }]);
});

test('another price than the one on the form is told first; what was ordered keeps its own', async () => {
  const made = await eventWith();
  const sent = { price: 250, client_id: 'early' };
  await buy(made, ['Abebe'], { ...sent, pay_ref: 'PRICE1' });
  const types = [{ ...made.types[0], price: 400 }];
  await leader.post('/tickets/events.php', { action: 'save', id: made.event.id, types });
  // The form still shows 250 while the type now costs 400.
  const late = () => buy(made, ['Hana'], { price: 250, client_id: 'late form', pay_ref: 'PRICE2' });
  expect((await late()).errors.price).toBe(
    'One ticket now costs 400 ETB; you had seen 250 ETB. If you agree, send again.',
  );
  await readOn();
  expect(await late()).toMatchObject({ success: true });
  // The answer never came: nobody has read the price, nor that the number was used, until the form says so.
  const unread = (told: string) =>
    buy(made, ['Meron'], { price: 250, client_id: 'unread', pay_ref: 'PRICE2', told }, ibo.token);
  // The refusal carries a value that the form sends back as told, as proof that its answer
  // arrived.
  const { told } = (await unread('')).errors;
  await readOn();
  // Time alone is not enough here: with an empty told the price is reported again, although readOn
  // has passed.
  expect((await unread('')).errors.price).toMatch('now costs 400 ETB');
  // Having read the price, the form meets the next warning, as PRICE2 belongs to an earlier order.
  // The new told value covers both warnings; the old one keeps failing on the number.
  const both = (await unread(told)).errors;
  expect(both.pay_ref).toMatch('used before');
  await readOn();
  expect((await unread(told)).errors.pay_ref).toMatch('used before');
  expect(await unread(both.told)).toMatchObject({ success: true });
  await buy(made, ['Abeba'], { ...sent, pay_ref: 'PRICE1' });
  // Changing the name kept the old price of 250, but a second ticket is a new purchase and brings
  // up the price of 400.
  expect((await buy(made, ['Abeba', 'Sara'], { ...sent, pay_ref: 'PRICE1' })).errors.price).toMatch(
    'now costs 400 ETB',
  );
  expect((await ordersOf(made)).map(({ buyer_name, amount }) => [buyer_name, amount])).toEqual([
    ['Meron', 400],
    ['Hana', 400],
    ['Abeba', 250],
  ]);
});

test('invented orders sell out nothing; those whose time is over are approved while there is room', async () => {
  const made = await eventWith({ quantity: 30 });
  const ten = Array.from({ length: 10 }, (_, n) => `Guest ${n}`);
  for (let n = 0; n < 6; n++)
    expect(await buy(made, ten, { pay_ref: `FAKE${n}` }, '')).toMatchObject({ success: true });
  // Six orders of ten are waiting, 60 in all, yet 20 of 30 places are still available, so just one
  // order holds its places.
  expect(await typeOf(made)).toMatchObject({ pending: 60, available: 20 });
  const orders = await ordersOf(made);
  // Newest first, so the last entry is the first order made, the one that was given a hold.
  expect(orders.map(({ held_until }) => held_until !== null)).toEqual([false, false, false, false, false, true]);

  await buy(made, ten, { pay_ref: 'REAL1' });
  const [real] = (await ordersOf(made)) as [Row];
  await database.rows(sql`update ticket_orders set held_until = now() where id = ${real.id}`);
  // Orders without a hold can be approved while there is room: two take 20 places, and the first
  // order still holds 10. That makes 30, so the real order, whose hold has ended, finds 0 left.
  for (const { id } of orders.slice(0, 2))
    expect(await decide({ action: 'approve', id })).toMatchObject({ success: true });
  expect(await decide({ action: 'approve', id: real.id })).toMatchObject({
    status: 409,
    message: expect.stringContaining('Tickets left: 0'),
  });
  // Three orders without a hold and the one with it. Rejecting them frees the last ten places.
  const ids = orders.slice(2).map(({ id }) => id);
  // Another leader gets 404, and the orders stay as they are for the rejection that follows.
  expect(await leader2.post('/tickets/orders.php', { action: 'reject', ids })).toMatchObject({ status: 404 });
  expect(await decide({ action: 'reject', ids, reason: 'Never paid' })).toMatchObject({
    message: '❌ Orders rejected: 4',
  });
  expect(await decide({ action: 'approve', id: real.id })).toMatchObject({ success: true });
  expect(await typeOf(made)).toMatchObject({ sold: 30, pending: 0, available: 0 });
});

test('a village that shares an address has its places; one account or network can’t hold a whole event', async () => {
  const made = await eventWith({ quantity: 300 });
  const kept = async () => (await ordersOf(made)).filter(({ held_until }) => held_until).length;
  for (let n = 0; n < 12; n++) await buy(made, ['Guest'], { phone: `09110000${10 + n}`, pay_ref: `VILLAGE${n}` }, '');
  // Twelve buyers with their own phones and one ticket each, sent from the same address without an
  // account: all of them keep their places.
  expect(await kept()).toBe(12);
  const ten = Array.from({ length: 10 }, (_, n) => `Guest ${n}`);
  for (let n = 0; n < 5; n++) await buy(made, ten, { pay_ref: `TEAM${n}` });
  // Of five orders of ten from one account, three get a hold. The others are still accepted, just
  // without kept places.
  expect(await kept()).toBe(12 + 3);
  expect(await ibo.get(`/tickets/mine.php?view=event&code=${made.event.code}`)).toMatchObject({ keeps: 0 });
  for (let n = 0; n < 12; n++) await buy(made, ten, { phone: `09220000${10 + n}`, pay_ref: `FAKE${n}` }, '');
  // Changing the phone each time does not help without limit: eight of twelve large orders are
  // held. Together that is 12 + 30 + 80 = 122 of 300 places.
  expect(await kept()).toBe(12 + 3 + 8);
  const page = await (
    await fetch(`${address}/event/${made.event.code}?type=${made.types[0].id}&qty=10&lang=en`)
  ).text();
  expect(page).toContain('No places are kept now');

  const small = await eventWith({ quantity: 40 });
  for (let n = 0; n < 4; n++) await buy(small, ten, { phone: `09330000${10 + n}`, pay_ref: `FEW${n}` }, '');
  // The limit follows the size of the event: of 40 places, two orders of ten are held, which is
  // half.
  expect((await ordersOf(small)).filter(({ held_until }) => held_until)).toHaveLength(2);
});

test('forty at once want the last tickets while the time of others runs out: none is sold twice', async () => {
  const made = await eventWith({ quantity: 12 });
  const early = Array.from({ length: 10 }, (_, n) => n);
  for (const n of early) await buy(made, ['Early'], { pay_ref: `EARLY${n}` });
  const waiting = await ordersOf(made);
  // Spreads the ends of the holds over 0 to 360 milliseconds, so that they run out while buyers
  // and approvals arrive.
  await database.rows(sql`
    update ticket_orders set held_until = clock_timestamp() + (id % 10) * interval '40 milliseconds'
    where event_id = ${made.event.id}`);
  // Thirty purchases start 15 milliseconds apart, from 0 to 435.
  const buyers = Array.from({ length: 30 }, (_, n) => async () => {
    await new Promise((resolve) => setTimeout(resolve, n * 15));
    const { success } = await buy(made, ['Late'], { pay_ref: `LATE${n}` });
    return success;
  });
  // Ten approvals start between 90 and 450 milliseconds, the oldest order first, because the list
  // is newest first.
  const leaders = waiting.map(({ id }, n) => async () => {
    await new Promise((resolve) => setTimeout(resolve, 450 - n * 40));
    return (await decide({ action: 'approve', id })).success;
  });
  const results = await Promise.all([...buyers, ...leaders].map((act) => act()));
  expect(results).toContain(false);
  // Approves whatever is still possible and ignores refusals. Sold must then equal the quantity:
  // more would be a double sale, less a lost place.
  for (const { id } of await ordersOf(made)) await decide({ action: 'approve', id });
  const { sold, quantity } = await typeOf(made);
  expect(sold).toBe(quantity);
});

test.skipIf(!inject('postgres'))(
  'an approval that began while places were kept, and had to wait, sees that they were sold meanwhile',
  async () => {
    const made = await eventWith({ quantity: 1 });
    await buy(made, ['Early'], { pay_ref: 'WAITS1' });
    const [order] = (await ordersOf(made)) as [Row];
    const cash = { action: 'manual', event_id: made.event.id, type_id: made.types[0].id, buyer_name: 'Almaz' };
    // Long enough for the approval to begin while the place is kept, short enough to run out
    // during the 1200 milliseconds below.
    await database.rows(sql`
      update ticket_orders set held_until = now() + interval '1 second' where id = ${order.id}`);
    const { approval } = await database.transaction(async (db) => {
      // Locks the order, so the approval starts but has to wait until this transaction ends.
      // Meanwhile the hold runs out and the cash sale takes the only place.
      await db.rows(sql`select from ticket_orders where id = ${order.id} for update`);
      const approval = decide({ action: 'approve', id: order.id });
      await new Promise((resolve) => setTimeout(resolve, 1200));
      expect(await decide(cash)).toMatchObject({ success: true });
      // Wrapped in an object on purpose: a bare promise would be awaited before the transaction
      // could end, while the approval itself waits for that end, and neither would finish.
      return { approval };
    });
    expect(await approval).toMatchObject({ status: 409 });
  },
);

test.skipIf(!inject('postgres'))('nobody gets a ticket at the moment at which the sale is closed', async () => {
  const made = await eventWith({ price: 0 });
  const { buying } = await database.transaction(async (db) => {
    // The closing is not committed yet when the purchase arrives, so the purchase has to wait for
    // it and then see the new status.
    await db.rows(sql`update events set status = 'closed' where id = ${made.event.id}`);
    const buying = buy(made, ['Late'], { pay_ref: 'LATE1' });
    await new Promise((resolve) => setTimeout(resolve, 500));
    return { buying };
  });
  // The ticket is free, so nobody has paid and there is no late order to keep: the buyer is simply
  // refused.
  expect(await buying).toMatchObject({ status: 409 });
});

test('receipts are kept small, and those of refused orders for some weeks', async () => {
  const made = await eventWith();
  // Random noise compresses badly, which makes the PNG large and the comparison of sizes below
  // meaningful.
  const noise = { width: 1500, height: 1000, channels: 3, noise: { type: 'gaussian', mean: 128, sigma: 60 } } as const;
  const receipt = await sharp({ create: { ...noise, background: '#fff' } })
    .png()
    .toBuffer();
  for (const pay_ref of ['KEPT1', 'GONE1']) await buy(made, [pay_ref], { pay_ref }, ibo.token, receipt);
  const files = () =>
    database.rows(sql`
      select buyer_name, bytes, f.name from ticket_orders o join files f on o.receipt like '%' || f.name
      where event_id = ${made.event.id} order by o.id`);
  const [, gone] = await files();
  expect(gone).toMatchObject({ buyer_name: 'GONE1', name: expect.stringContaining('.webp') });
  expect(gone?.bytes).toBeLessThan(receipt.length / 4);
  const [order] = await ordersOf(made);
  await decide({ action: 'reject', id: order?.id });
  // Makes the files themselves old enough, so that what decides from here on is the state of their
  // orders.
  await database.rows(sql`update files set created_at = now() - interval '60 days'`);
  const runJobs = async () => {
    await runDueJobs(database);
    // Makes the clearing job due at once, whatever time it was planned for, so the second run
    // carries it out.
    await database.rows(sql`update jobs set due_at = now() where name like 'forget files%'`);
    await runDueJobs(database);
  };
  await runJobs();
  // The refusal is fresh, so both files stay although they are 60 days old.
  expect(await files()).toHaveLength(2);
  await database.rows(sql`update ticket_orders set decided_at = now() - interval '31 days' where id = ${order?.id}`);
  await runJobs();
  // With the refusal 31 days back its file goes, while the receipt of the order still waiting
  // stays, however old.
  expect(await files()).toMatchObject([{ buyer_name: 'KEPT1' }]);
  expect(await ordersOf(made)).toMatchObject([{ status: 'rejected', receipt_url: '' }, {}]);
});

test('a phone that scans the same guest once more is told so; a copy at another door was used', async () => {
  const made = await eventWith({ price: 0 });
  await ibo.post('/tickets/public.php', { e: made.event.code, type_id: made.types[0].id, ...person('Abebe') });
  // Lets the session begin now, so that the ticket is scanned during its event.
  await database.rows(sql`
    update event_sessions set starts_at = now(), ends_at = now() + interval '1 hour' where event_id = ${made.event.id}`);
  const ticket = await database.row(sql`
    select code from tickets t join ticket_orders o on o.id = order_id where event_id = ${made.event.id}`);
  const scan = (by: Caller) => by.post('/tickets/checkin.php', { code: ticket?.code, mode: 'in' });
  // The same leader signed in once more, which stands for a second phone at another door.
  const other = await signIn('leader');
  expect((await scan(leader)).result).toBe('ok');
  // The result is used in both cases; the message tells a double scan by the same phone from a
  // ticket that came in elsewhere.
  expect(await scan(leader)).toMatchObject({ result: 'used', message: expect.stringContaining('just let them in') });
  expect(await scan(other)).toMatchObject({ result: 'used', message: expect.stringContaining('Already used') });
  // Six minutes later the same phone no longer gets the mild answer, since this may be a copy of
  // the ticket.
  await database.rows(sql`update ticket_visits set scanned_at = scanned_at - interval '6 minutes'`);
  expect((await scan(leader)).message).toContain('Already used');
});
