/*
 * Drives the ticket server over HTTP, from saving an event through orders, payment and scanning at
 * the door to refunds, announcements and reminders, and checks that the different views agree. One
 * server, database and set of signed-in members serve every test, so each test makes its own
 * events and puts back a role it has changed. The helpers send requests with defaults that a test
 * overrides. Time is not faked: moveTo or a direct update shifts the stored times against the real
 * clock, and SQL is also used for states that the requests would not give.
 */
import { readFile } from 'node:fs/promises';
import { afterAll, expect, inject, test } from 'vitest';
import { openDatabase, type Row } from '../core/database';
import { createServer } from '../core/http';
import { sql } from '../core/sql';
import { type Caller, startTestServer } from '../core/testServer';
import { remindOfEvents } from './reminders';

const { address, database, signIn, guestWith } = await startTestServer();
const leader = await signIn('leader');
const leader2 = await signIn('leader2');
const ibo = await signIn('ibo');
const trainee = await signIn('trainee');
const admin = await signIn('admin');
const picture = new Blob([new Uint8Array(await readFile('server/home/pictures/proof.webp'))]);

/**
 * The date is taken in UTC, so day(3) is the UTC date 72 hours from now.
 */
const day = (offset: number) => new Date(Date.now() + offset * 86_400_000).toISOString().slice(0, 10);
/**
 * With a price of 0 an order is approved at once, so tests that are not about money need no
 * payment step.
 */
const regular = { name: 'Regular', price: 0, quantity: 100 };
/**
 * The fields come last and so win over the defaults. With an id the same call changes an event,
 * but it still sends the default title, start and types unless they are given: a plain save of an
 * existing event replaces its types by a new free one.
 */
const save = (fields: Row, member: Caller = leader) =>
  member.post('/tickets/events.php', {
    action: 'save',
    title: 'Workshop',
    starts_at: `${day(3)} 09:00:00`,
    pay_phone: '0911 22 33 44',
    types: [regular],
    ...fields,
  });
const eventOf = (id: number, member: Caller = leader) => member.get(`/tickets/events.php?id=${id}`);
const order = (fields: Row, member: Caller = leader) => member.post('/tickets/orders.php', fields);
/**
 * The query is the attendance filter, such as not_arrived; left empty, it lists everybody.
 */
const attendeesOf = (id: number, query = '') =>
  leader.get(`/tickets/orders.php?event_id=${id}&view=attendees&q=&att=${query}`);

const hana = { name: 'Hana Girma', phone: '0911-45-67-89' };
const me = { name: 'Dawit Alemu', phone: '0911241031' };
/**
 * The first holder is also the buyer, whose name and phone stand at the top level of the request.
 * The type is the first in the given answer of a save, so pass a later answer to buy a later type.
 */
const buy = ({ event, types }: Row, holders: Row[], member: Caller = ibo, more: Row = {}) =>
  member.post('/tickets/public.php', { e: event.code, type_id: types[0].id, ...holders[0], holders, ...more });
/**
 * Sends a form because the receipt is a file; the holders therefore travel as a JSON string in one
 * field.
 */
async function pay({ event, types }: Row, holders: Row[], token: string, more: Row = {}): Promise<Row> {
  const form = new FormData();
  const fields = { e: event.code, type_id: types[0].id, ...holders[0], pay_ref: 'DFG45H78K', ...more };
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value));
  form.append('holders', JSON.stringify(holders));
  form.append('receipt', picture, 'receipt.webp');
  const headers = { authorization: `Bearer ${token}`, 'accept-language': 'en' };
  const response = await fetch(`${address}/api/v1/tickets/public.php`, { method: 'POST', headers, body: form });
  // The body is spread last, so its own status, such as 'pending', replaces the HTTP number. Where
  // the body has none, the number stays.
  return { status: response.status, ...((await response.json()) as Row) };
}
/**
 * An event_id of 0 or undefined adds nothing to the request, so a test can pass 0 to reach the
 * member argument without naming an event.
 */
const scan = (code: string, mode = 'in', event_id?: number, member: Caller = leader) =>
  member.post('/tickets/checkin.php', { code, mode, ...(event_id && { event_id }) });
/** Moves the sessions of an event in time with all that was in them, the first so many minutes from now. */
const moveTo = (event: number, minutes: number) =>
  database.rows(sql`
    with moved as (
      select id, now() + ${minutes}::int * interval '1 minute' - min(starts_at) over () as by
      from event_sessions where event_id = ${event}
    ), visits as (
      update ticket_visits v set in_at = in_at + by, left_at = left_at + by from moved where moved.id = session_id)
    update event_sessions s set starts_at = starts_at + by, ends_at = ends_at + by, started_at = started_at + by,
      ended_at = ended_at + by
    from moved where moved.id = s.id`);

test('a ticket from the order to the door; money, invited people and attendees tell the same', async () => {
  // A price written with a comma is refused with an error at that field, not rounded or cut to 1.
  const event = await save({ types: [{ ...regular, price: '1,5' }] });
  expect(event).toMatchObject({ status: 400, errors: { price: expect.any(String) } });
  const made = await save({ types: [{ ...regular, price: 250.5 }] });
  const { id, code } = made.event;
  // The type has a price, so an order without a payment number is turned down before anything is
  // sold.
  expect(await buy(made, [me])).toMatchObject({ status: 400, errors: { pay_ref: expect.any(String) } });
  const bought = await pay(made, [me, hana], ibo.token, { ref: 'trainee' });
  expect(bought).toMatchObject({ success: true, status: 'pending' });

  const pending = `/tickets/orders.php?event_id=${id}&status=pending`;
  const [waiting] = (await leader.get(pending)).orders;
  // Two tickets at 250.5 make 501, the sum that the order, the statistics and the report must all
  // show.
  const payment = { amount: 501, pay_method: 'telebirr', pay_ref: 'DFG45H78K' };
  expect(waiting).toMatchObject({ qty: 2, attendee_names: [me.name, hana.name], ...payment });
  expect(waiting.ticket_url).toBe(bought.ticket_url);
  expect((await fetch(waiting.receipt_url)).status).toBe(200);
  // Another leader gets an empty list for this event, not an error.
  expect((await leader2.get(pending)).orders).toEqual([]);
  expect((await ibo.get('/tickets/mine.php?view=tickets')).orders[0]).toMatchObject({ id: waiting.id });
  // Sorted by id, the first ticket is that of the first holder; it is scanned by its code further
  // down.
  const [ticket] = await database.rows(sql`select code from tickets where order_id = ${waiting.id} order by id`);
  // The sessions must have begun, so that the refusal below comes from the missing payment and not
  // from a closed door.
  await moveTo(id, -5);
  expect(await scan(ticket?.code)).toMatchObject({ result: 'unpaid' });

  // Neither another leader nor the buyer may approve the order.
  for (const member of [leader2, ibo])
    expect((await order({ action: 'approve', id: waiting.id }, member)).success).toBe(false);
  // Approving again gives the same answer and makes no further tickets, so a request sent twice
  // does no harm.
  for (let twice = 0; twice < 2; twice++)
    expect(await order({ action: 'approve', id: waiting.id })).toMatchObject({
      message: '✅ Approved. Tickets made: 2',
    });
  // An approved order can't be turned into a rejected one; the conflict leaves the tickets as they
  // are.
  expect(await order({ action: 'reject', id: waiting.id })).toMatchObject({ status: 409 });
  // One notice, although the order was approved twice, and it goes to the buyer alone: neither the
  // referrer nor the second holder has a row.
  const told = await database.rows(sql`
    select member_id from notifications where type = 'ticket' and link_id = ${id} and title->>'en' like '%Payment confirmed%'`);
  expect(told).toEqual([{ member_id: ibo.id }]);

  // The buyer's list covers all events, so it is narrowed to this one. Both tickets are in it, and
  // is_mine tells the buyer's own from the one bought for a friend.
  const mine: Row[] = (await ibo.get('/tickets/mine.php?view=tickets')).tickets.filter(
    (each: Row) => each.event.id === id,
  );
  expect(mine.map(({ holder_name, is_mine }) => [holder_name, is_mine])).toEqual([
    [me.name, true],
    [hana.name, false],
  ]);
  const { qr } = mine[0] as Row;
  expect(await scan(qr, 'in', id)).toMatchObject({ result: 'ok', holder_name: me.name, ref_name: 'Chaltu Bekele' });
  // A second scan on the way in is 'used' and does not raise the number of people checked in.
  expect(await scan(qr, 'in')).toMatchObject({ result: 'used', stats: { checked_in: 1, tickets: 2 } });
  expect(await scan(qr, 'out')).toMatchObject({ result: 'out', state: { counts: { left: 1 } } });
  // Scanning out again is no error and changes nothing.
  expect(await scan(qr, 'out')).toMatchObject({ result: 'out' });
  // By hand, the beginning of the code will do.
  const typed = `${ticket?.code.slice(0, 4)} ${ticket?.code.slice(4, 9)}`.toLowerCase();
  expect(await scan(typed)).toMatchObject({
    result: 'back',
    state: { counts: { inside: 1, not_arrived: 1, total: 2 } },
  });
  // Somebody who has not come in can't go out; the answer is 'outside' and the person still counts
  // as not arrived.
  expect(await scan(mine[1]?.code, 'out')).toMatchObject({ result: 'outside' });
  // A plus sign stands for the space in a query string. The search takes the same shortened code
  // as the door.
  const found = await leader.get(`/tickets/orders.php?event_id=${id}&view=attendees&att=&q=${typed.replace(' ', '+')}`);
  expect(found.attendees).toMatchObject([{ holder_name: me.name }]);

  const { stats, types } = await eventOf(id);
  // The person who went in, out and back counts once as checked in. Of 100 places two are sold,
  // which leaves 98 available.
  expect(stats).toEqual({ sold: 2, tickets: 2, pending: 0, checked_in: 1, revenue: 501, owed: 0, capacity: 100 });
  expect(types).toMatchObject([{ sold: 2, pending: 0, available: 98 }]);
  const spent = { action: 'expense_save', event_id: id, category: 'food', title: 'Tea', amount: 600.75, note: '' };
  const report = await leader.post('/tickets/report.php', spent);
  // The net may fall below zero: 501 - 600.75 = -99.75.
  expect(report.finance).toMatchObject({ revenue: 501, expenses: 600.75, net: -99.75, pending_amount: 0 });
  expect(report.finance.by_method).toEqual([{ method: 'telebirr', qty: 2, amount: 501 }]);
  const counted = { tickets: 2, inside: 1, not_arrived: 1 };
  // The tickets are credited to the member named as ref in the order, and this row must agree with
  // that member's own views below.
  expect(report.referrers).toEqual([
    { user_id: trainee.id, name: 'Chaltu Bekele', completed: 0, left: 0, pending: 0, ...counted },
  ]);
  const invited = await trainee.get('/tickets/mine.php?view=invited');
  expect(invited.groups.find((group: Row) => group.event.id === id).people).toHaveLength(2);
  expect((await trainee.get(`/tickets/mine.php?view=event&code=${code}`)).event).toMatchObject({
    my_sold: 2,
    my_pending: 0,
  });
  const expense = report.finance.expense_items[0].id;
  // For another leader the expense does not exist, so the answer is 404 and not 403.
  expect(await leader2.post('/tickets/report.php', { action: 'expense_delete', id: expense })).toMatchObject({
    status: 404,
  });
  expect((await leader.post('/tickets/report.php', { action: 'expense_delete', id: expense })).finance.expenses).toBe(
    0,
  );

  // Who is not let in any more leaves a place to somebody else, and no money.
  const { attendees } = await attendeesOf(id, 'not_arrived');
  expect(attendees).toMatchObject([{ holder_name: hana.name, status: 'valid' }]);
  // The void ticket takes its price with it: sold falls from 2 to 1 and revenue from 501 to 250.5.
  // It stays in the list of attendees, so the total there is still 2.
  await order({ action: 'void_ticket', ticket_id: attendees[0].id });
  expect(await scan(attendees[0].code)).toMatchObject({ result: 'void' });
  expect((await eventOf(id)).stats).toMatchObject({ sold: 1, revenue: 250.5 });
  expect((await attendeesOf(id)).counts).toEqual({ total: 2, inside: 1, void: 1 });
});

// The stock has to be guarded in the database, because two server processes share no memory.
test('two buyers of the last ticket at two servers in the same instant: one is refused', async () => {
  const postgres = inject('postgres');
  const name = await database.row(sql`select current_database() as name`);
  // With a Postgres address, the second server gets its own connection to the same database.
  // Without one, both servers share the connection that is already open, and the race is between
  // requests.
  const second = postgres ? await openDatabase({ url: `${postgres}/${name?.name}` }) : database;
  const other = await createServer(second);
  afterAll(async () => {
    await other.close();
    if (postgres) await second.close();
  });
  // The list is used twice below, so four requests start together, two at each server.
  const addresses = [address, await other.listen({ port: 0, host: '127.0.0.1' })];
  // A race can end well by luck, so it is run five times, each with a new event.
  for (let round = 0; round < 5; round++) {
    const made = await save({ types: [{ ...regular, quantity: 3 }] });
    // Two of the three places go first, which leaves exactly one for the four buyers.
    await buy(made, [hana, hana]);
    const order = { e: made.event.code, type_id: made.types[0].id, phone: hana.phone };
    const answers = await Promise.all(
      [...addresses, ...addresses].map((each, place) =>
        fetch(`${each}/api/v1/tickets/public.php`, {
          method: 'POST',
          headers: { 'content-type': 'application/json' },
          body: JSON.stringify({ ...order, name: `Buyer ${place}` }),
        }),
      ),
    );
    // Sorted, because it doesn't matter who wins: one order succeeds, three get a conflict, and
    // the count ends at 3 and not above it.
    expect(answers.map(({ status }) => status).sort()).toEqual([200, 409, 409, 409]);
    expect((await eventOf(made.event.id)).types).toMatchObject([{ sold: 3, available: 0 }]);
  }
});

test('what was sold or visited stays when a save leaves it out; the rest goes', async () => {
  const sessions = [
    { title: 'Morning', starts_at: `${day(3)} 09:00:00`, ends_at: `${day(3)} 12:00:00` },
    { title: 'Afternoon', starts_at: `${day(3)} 13:00:00`, ends_at: `${day(3)} 17:00:00` },
  ];
  // Nobody is called for an hour when the door has closed.
  const late = await save({ sessions, starts_at: `${day(3)} 18:00:00` });
  // The message names the time of the first session, which tells the leader what to correct.
  expect(late.errors.starts_at).toMatch(/^The first session begins at another time: \w+ \d+, 9:00 AM$/);
  // The right hour on the wrong day is refused too.
  expect((await save({ sessions, starts_at: `${day(2)} 09:00:00` })).errors).toHaveProperty('starts_at');
  const made = await save({ sessions, types: [regular, { ...regular, name: 'VIP' }] });
  const { id } = made.event;
  // This buys the first type, Regular. VIP stays unsold, which decides what happens to each when
  // the save below leaves both out.
  await buy(made, [me]);
  const [{ code }] = (await attendeesOf(id)).attendees;
  // The morning began half an hour ago, so the scan is recorded as a visit to it.
  await moveTo(id, -30);
  await scan(code);
  const saved = await save({
    id,
    types: [{ ...regular, name: 'New' }],
    sessions: [{ ...made.sessions[1], title: 'Late' }],
  });
  // Regular has a sale and stays, switched off; VIP had none and is gone. Types sent without an id
  // are added as new ones.
  expect(saved.types).toMatchObject([
    { name: 'Regular', is_active: false, sold: 1 },
    { name: 'New', is_active: true },
  ]);
  // The session sent with its id keeps that id under the new title. The visited morning is no
  // longer in this list, but the attendance below still shows it.
  expect(saved.sessions).toMatchObject([{ id: made.sessions[1].id, title: 'Late' }]);
  // Posted without the helper, and so without its defaults: what a save does not mention keeps its
  // value.
  const noted = await leader.post('/tickets/events.php', { action: 'save', id, pay_note: 'By noon' });
  expect(noted).toMatchObject({ event: { ...saved.event, pay_note: 'By noon' }, types: saved.types });
  expect((await attendeesOf(id)).attendees[0].attendance.sessions).toMatchObject([{ title: 'Morning' }]);
  // The answer of the first save still names Regular, which is switched off by now, so the order
  // meets a conflict.
  expect(await buy(made, [me])).toMatchObject({ status: 409 });

  // An end two days after the start on day 3 falls on day 5. Saving with an empty end leaves it
  // there.
  await database.rows(sql`update events set ends_at = starts_at + interval '2 days' where id = ${id}`);
  expect((await save({ id, ends_at: '' })).event.ends_at).toMatch(day(5));
  // An event with sales is not deleted but closed, so its tickets and money stay on record. The
  // unsold one below really goes, though for its own leader alone.
  expect(await leader.post('/tickets/events.php', { action: 'delete', id })).toMatchObject({ deleted: false });
  expect((await eventOf(id)).event.status).toBe('closed');
  const unsold = await save({});
  expect(await leader2.post('/tickets/events.php', { action: 'delete', id: unsold.event.id })).toMatchObject({
    status: 404,
  });
  expect(await leader.post('/tickets/events.php', { action: 'delete', id: unsold.event.id })).toMatchObject({
    deleted: true,
  });
  // In turn: a blank title, no ticket types, a price with an incomplete phone for payment, and a
  // session that ends the moment it starts.
  for (const wrong of [
    { title: ' ' },
    { types: [] },
    { types: [{ ...regular, price: 5 }], pay_phone: '0911' },
    { sessions: [{ ...sessions[0], ends_at: `${day(3)} 09:00:00` }] },
  ])
    expect(await save(wrong)).toMatchObject({ status: 400 });
  // A member who is no leader may not make events at all.
  expect(await save({}, ibo)).toMatchObject({ status: 403 });
});

test('attendance goes on with the clock, from the morning over lunch to the end', async () => {
  const at = (time: string) => `${day(1)} ${time}:00`;
  // The talk lies inside the morning. Nobody is scanned for it separately, and that must not count
  // as an absence at the end.
  const made = await save({
    starts_at: at('09:00'),
    sessions: [
      { title: 'Morning', starts_at: at('09:00'), ends_at: at('12:00') },
      { title: 'Talk', starts_at: at('10:00'), ends_at: at('11:00') },
      { title: 'Afternoon', starts_at: at('13:00'), ends_at: at('17:00') },
    ],
  });
  const { id } = made.event;
  // The names say what each person will do and also serve as keys for the codes, so they must
  // differ.
  const people = ['stays', 'late', 'leaves', 'misses lunch', 'never comes'].map((name) => ({ ...hana, name }));
  await buy(made, people);
  const codes = Object.fromEntries((await attendeesOf(id)).attendees.map((each: Row) => [each.holder_name, each.code]));
  const states = async () =>
    Object.fromEntries(
      (await attendeesOf(id)).attendees.map((each: Row) => [each.holder_name, each.attendance.status]),
    );
  // Scans one after another, so the results come in the order of the names.
  const enter = async (...names: string[]) => {
    const results = [];
    for (const name of names) results.push((await scan(codes[name], 'in', id)).result);
    return results;
  };

  // Ninety minutes before the first session the door is still closed; at fifty it is open.
  await moveTo(id, 90);
  expect(await enter('stays')).toEqual(['closed']);
  await moveTo(id, 50);
  expect(await enter('stays', 'leaves', 'misses lunch')).toEqual(['ok', 'ok', 'ok']);
  // Forty minutes into the morning: the newcomer is let in but will count as late, and whoever was
  // in already gets 'used'.
  await moveTo(id, -40);
  expect(await enter('late', 'stays')).toEqual(['ok', 'used']);
  await scan(codes.leaves, 'out', id);
  const inside = {
    stays: 'inside',
    late: 'inside',
    leaves: 'left',
    'misses lunch': 'inside',
    'never comes': 'not_arrived',
  };
  expect(await states()).toEqual(inside);

  await moveTo(id, -200); // at lunch
  // 200 minutes after nine is 12:20, between the morning's end and the afternoon's start. The door
  // is closed, and those who were inside are on a break without a scan, while 'leaves' stays
  // 'left'.
  expect(await enter('stays')).toEqual(['closed']);
  expect(await states()).toEqual({ ...inside, stays: 'on_break', late: 'on_break', 'misses lunch': 'on_break' });
  // 250 minutes after nine is 13:10, so the afternoon is running. Those who are scanned come
  // 'back'; the one who is not turns from 'on_break' to 'away'.
  await moveTo(id, -250);
  expect(await enter('stays', 'late')).toEqual(['back', 'back']);
  expect(await states()).toEqual({ ...inside, 'misses lunch': 'away' });

  const { current } = await leader.get(`/tickets/checkin.php?event_id=${id}`);
  expect(current).toMatchObject({ title: 'Afternoon' });
  // The id is kept from before the end, because afterwards current is null and the session could
  // not be looked up for the resume.
  const end = { action: 'session', event_id: id, session_id: current.id, op: 'end' };
  expect(await ibo.post('/tickets/checkin.php', end)).toMatchObject({ status: 404 });
  // Ending twice gives the same answer. The five people fall into five different counts: 'stays'
  // has completed, 'late' is late, 'leaves' has left, 'misses lunch' is away and 'never comes' has
  // not arrived.
  for (let twice = 0; twice < 2; twice++)
    expect(await leader.post('/tickets/checkin.php', end)).toMatchObject({
      current: null,
      counts: { completed: 1, late: 1, left: 1, away: 1, not_arrived: 1, total: 5 },
    });
  expect(await enter('misses lunch')).toEqual(['closed']);
  // A wrong tap is taken back.
  await leader.post('/tickets/checkin.php', { ...end, op: 'resume' });
  // The scan works again after the resume, and the person who was away is let in.
  expect(await enter('misses lunch')).toEqual(['back']);
  await leader.post('/tickets/checkin.php', end);
  // Once the last session is over, the event can be neither sold nor announced.
  expect(await buy(made, [hana])).toMatchObject({ status: 409 });
  expect(await leader.post('/tickets/events.php', { action: 'announce', id })).toMatchObject({ status: 409 });
});

test('two doors at once let a ticket in once; only who leads there, or is on duty, may scan', async () => {
  const made = await save({});
  const { id } = made.event;
  await buy(made, [me]);
  await moveTo(id, -5);
  const [{ code }] = (await attendeesOf(id)).attendees;
  // Two members scan the same code twice each at the same time. One request wins, and the others
  // must see the visit it has written.
  const results = await Promise.all([leader, admin, leader, admin].map((member) => scan(code, 'in', id, member)));
  expect(results.map(({ result }) => result).sort()).toEqual(['ok', 'used', 'used', 'used']);
  // People without rights at this door hear 'unknown', as for a code that does not exist, and so
  // learn nothing about the ticket.
  expect(await scan(code, 'in', 0, leader2)).toMatchObject({ result: 'unknown' });
  expect(await scan(code, 'in', 0, ibo)).toMatchObject({ result: 'unknown' });
  const duty = (on: boolean, member_id = ibo.id) =>
    leader.post('/tickets/events.php', { action: 'door', id, member_id, on });
  // The other leader is not in this leader's team and can't be put on duty.
  expect(await duty(true, leader2.id)).toMatchObject({ status: 403 });
  await duty(true);
  expect((await eventOf(id)).door).toMatchObject([{ id: ibo.id }]);
  // Who ends the event by mistake still finds the way back.
  const { current } = await ibo.get(`/tickets/checkin.php?event_id=${id}`);
  const session = (op: string) =>
    ibo.post('/tickets/checkin.php', { action: 'session', event_id: id, session_id: current.id, op });
  await session('end');
  // The event stays in the helper's list of doors after the end, which is how the resume can be
  // reached.
  expect((await ibo.get('/tickets/mine.php?view=events')).doors).toMatchObject([{ id }]);
  await session('resume');
  // The ticket went in before, so 'used' shows that the helper now reaches it, where it was
  // 'unknown' without the duty.
  expect(await scan(code, 'in', 0, ibo)).toMatchObject({ result: 'used' });
  // Duty at the door opens the scanner but not the list of orders.
  expect(await ibo.get(`/tickets/orders.php?event_id=${id}`)).toMatchObject({ status: 403 });
  await duty(false);
  // Whoever has lost the duty is told so in words, which explains why the scanner has stopped
  // working.
  expect(await scan(code, 'in', id, ibo)).toMatchObject({ message: expect.stringContaining('You no longer scan') });
  // A leader in the team helps at the door, and sees nothing of the money.
  await database.rows(sql`update members set role = 'leader' where id = ${ibo.id}`);
  expect(await scan(code, 'out', id, ibo)).toMatchObject({ result: 'out' });
  expect(await ibo.get(`/tickets/report.php?event_id=${id}`)).toMatchObject({ status: 404 });
  // The same member signs in for the later tests, so the role has to be put back.
  await database.rows(sql`update members set role = 'ibo' where id = ${ibo.id}`);
  const other = await save({ title: 'Other' });
  // At the wrong event the ticket is not accepted, but the message names the event it belongs to,
  // so the leader can send the person there.
  expect(await scan(code, 'in', other.event.id)).toMatchObject({
    result: 'unknown',
    message: expect.stringMatching('Workshop'),
  });
  expect(await scan('QVLT:ABCDEFGHJK')).toMatchObject({ result: 'unknown' });
});

test('strangers buy what is open, within its limits; drafts and closed sales are out of reach', async () => {
  const made = await save({ max_per_order: 2 });
  const guest = guestWith();
  // No account is needed. The ticket is free and so approved at once, and the answer carries the
  // page where the guest finds it.
  expect(await buy(made, [hana], guest, { ref: 'ibo' })).toMatchObject({
    status: 'approved',
    page: expect.stringMatching('/ticket/'),
  });
  // Each list of holders breaks one rule and names the field that must carry the error: three
  // tickets where two are allowed, a name of one letter, and a short phone of the second holder,
  // whose field ends in that holder's number.
  for (const [holders, field] of [
    [[hana, hana, hana], 'qty'],
    [[{ ...hana, name: 'H' }], 'name'],
    [[hana, { ...hana, phone: '0911 22' }], 'phone 2'],
  ] as const)
    expect(await buy(made, [...holders], guest)).toMatchObject({
      status: 400,
      errors: { [field]: expect.any(String) },
    });
  const offers = async (member: Caller) =>
    (await member.get('/tickets/mine.php?view=events')).events.map(({ id }: Row) => id);
  // The event is offered to the leader's team, and another leader does not see it.
  expect(await offers(ibo)).toContain(made.event.id);
  expect(await offers(leader2)).not.toContain(made.event.id);

  // Three tickets exceed the limit of two, and the phone is empty. The leader's own sale for cash
  // is accepted all the same, even after sales have closed.
  const cash = {
    action: 'manual',
    event_id: made.event.id,
    type_id: made.types[0].id,
    qty: 3,
    buyer_name: 'Abebe',
    buyer_phone: '',
  };
  await leader.post('/tickets/events.php', { action: 'status', id: made.event.id, status: 'closed' });
  expect(await buy(made, [hana], guest)).toMatchObject({ status: 409 });
  // One name is given for three tickets, so the others are numbered from 2.
  expect((await order(cash)).order).toMatchObject({
    status: 'approved',
    attendee_names: ['Abebe', 'Abebe #2', 'Abebe #3'],
  });
  await save({ id: made.event.id, status: 'draft' });
  // A draft answers 404 to everybody who might buy, while a closed sale gave 409: the draft does
  // not show that it exists.
  expect(await buy(made, [hana], guest)).toMatchObject({ status: 404 });
  expect(await ibo.get(`/tickets/mine.php?view=event&code=${made.event.code}`)).toMatchObject({ status: 404 });
});

test('who has a ticket hears that the event is moved, called off or on again; who has paid gets the money back', async () => {
  const made = await save({ title: 'Long way', venue: 'Adama', types: [{ ...regular, price: 100 }] });
  const { id } = made.event;
  // The client_id marks the sale as the same one when it is sent again; the later steps use it to
  // tell a repeat from a new sale.
  const cash = { action: 'manual', event_id: id, type_id: made.types[0].id, buyer_name: 'Zenebe', client_id: 'cash' };
  await order(cash);
  const { ticket_url } = await pay(made, [me, hana], ibo.token, { pay_ref: 'LONGWAY1' });
  // The newest order comes first, so this is the payment and not the sale for cash.
  const [waiting] = (await leader.get(`/tickets/orders.php?event_id=${id}`)).orders;
  await order({ action: 'approve', id: waiting.id });
  // In the order they were written. The first is the confirmed payment, which the comparisons
  // below cut off.
  const told = async () =>
    (
      await database.rows(sql`
      select title->>'en' as title from notifications where member_id = ${ibo.id} and link_id = ${id} and type = 'ticket' order by id`)
    ).map(({ title }) => title);
  const page = async () => (await fetch(ticket_url, { headers: { 'accept-language': 'en' } })).text();
  const become = (status: string) => leader.post('/tickets/events.php', { action: 'status', id, status });

  // Only the note on payment differs in what the ticket holder would have to know, so no notice
  // goes out and the ticket page shows no change.
  await save({ id, title: 'Long way', venue: 'Adama', pay_note: 'By noon' });
  expect((await told()).slice(1)).toEqual([]);
  expect(await page()).not.toContain('has changed');
  await save({ id, title: 'Long way', venue: 'Hawassa' });
  expect(await page()).toMatch(/has changed.*Before: .* · Adama/s);
  const { attendees } = await attendeesOf(id);
  // Voiding twice owes the price once: 100, not 200.
  for (const _ of [1, 2]) await order({ action: 'void_ticket', ticket_id: attendees[0].id });
  const owed = async () => (await leader.get(`/tickets/events.php?id=${id}`)).stats.owed;
  expect(await owed()).toBe(100);

  // The second call must send no second notice, as the list at the end of the test shows.
  for (const _ of [1, 2]) await become('cancelled');
  // What was sold for cash grows no more.
  expect(await order({ ...cash, qty: 2 })).toMatchObject({ status: 409 });
  const sold = (await leader.get(`/tickets/orders.php?event_id=${id}&status=owed`)).orders.at(-1);
  expect(sold).toMatchObject({ qty: 1, owed: 100 });
  // Another phone puts the event on again while the buyer gets the money.
  await database.rows(sql`update events set status = 'published' where id = ${id}`);
  // Paid back twice with the same request, it counts once. The ticket becomes void even though the
  // event is on again at this moment, because the request says that the money goes back for an
  // event called off.
  for (const _ of [1, 2]) await order({ action: 'paid_back', id: sold.id, amount: 100, is_off: true });
  expect(await database.rows(sql`select is_void from tickets where order_id = ${sold.id}`)).toEqual([
    { is_void: true },
  ]);
  await database.rows(sql`update events set status = 'cancelled' where id = ${id}`);
  // Called off, the event owes 100 for the cash and 200 for the two tickets paid for together. The
  // cash has been paid back, so 200 remain.
  expect(await owed()).toBe(200);
  expect(await page()).toMatch(/called off.*pays back/s);
  expect(await scan(attendees[1].code)).toMatchObject({ result: 'void' });
  await database.rows(sql`update events set starts_at = now() + interval '1 hour' where id = ${id}`);
  // The event is an hour away and would be due for a reminder, but it is called off; the list at
  // the end shows that none was sent.
  await remindOfEvents(database);
  expect(await order({ ...cash, client_id: 'new' })).toMatchObject({ status: 409 });
  // A payment that arrives after the event is called off is still recorded, so the money can be
  // seen, but it can't be approved into a ticket.
  expect(await pay(made, [hana], ibo.token, { pay_ref: 'LONGWAY2' })).toMatchObject({ status: 'pending' });
  const [late] = (await leader.get(`/tickets/orders.php?event_id=${id}&status=pending`)).orders;
  expect(await order({ action: 'approve', id: late.id })).toMatchObject({ status: 409 });
  await order({ action: 'paid_back', id: waiting.id, amount: 200 });
  expect(await owed()).toBe(0);
  // Putting the event on again does not revive tickets whose money has gone back.
  await become('published');
  // Who has the money back has no ticket.
  expect(await scan(attendees[1].code)).toMatchObject({ result: 'void' });
  // Who was paying while it moved has read the former place.
  await save({ id, title: 'Long way', venue: 'Jimma' });
  // The time and place the buyer had on the screen go along with the order. The server can compare
  // them with the event as it is now and tell this buyer of the change.
  const shown = { for_time: `${day(3)} 09:00:00`, for_venue: 'Hawassa' };
  // The saves above have added new types behind the sold one, so the last is the one on sale.
  const moved = await pay({ ...made, types: (await eventOf(id)).types.slice(-1) }, [hana], trainee.token, {
    ...shown,
    pay_ref: 'LONGWAY3',
  });
  expect(await (await fetch(moved.ticket_url, { headers: { 'accept-language': 'en' } })).text()).toMatch(
    /Before: .* · Hawassa/,
  );
  const heard = (await trainee.get('/notifications/list.php')).data.find((notice: Row) => notice.link_id === id);
  expect(heard).toMatchObject({
    title: expect.stringContaining('has changed'),
    message: expect.stringContaining('Jimma'),
  });

  // One notice for each thing that happened, in order, although several requests were sent twice.
  // The amount of 200 is for the whole order, including the ticket voided earlier.
  expect((await told()).slice(1)).toEqual([
    '📅 Long way: the day or place has changed',
    '🚫 Long way: a ticket was cancelled',
    '🚫 Long way is called off',
    '↩️ 200 ETB was paid back to you',
    '✅ Long way takes place after all',
    '📅 Long way: the day or place has changed',
  ]);
});

test('an event is announced to the team and in the channel, stands in calendars, and reminds who has a ticket', async () => {
  const made = await save({ title: 'Big day', venue: 'Adama', announce: true, viral: true });
  const { id, code } = made.event;
  // The two digits ask for at least ten people notified.
  expect(made.message).toMatch(/^📣 People notified: \d\d/);
  const told = async (type: string) =>
    (await database.rows(sql`select member_id from notifications where link_id = ${id} and type = ${type}`)).map(
      (row) => row.member_id,
    );
  const team = await told('event');
  expect(team).toEqual(expect.arrayContaining([ibo.id, trainee.id]));
  expect(team).not.toContain(leader2.id);
  // A post is tied to its event by a mark with the code in its text, so it can be found whatever
  // its title.
  const posts = async () =>
    (await ibo.get('/viral/list.php')).data.filter(({ description }: Row) => description.includes(`[[TKT:${code}]]`));
  const [{ id: post_id, description }] = await posts();
  const { message } = (await ibo.get('/notifications/list.php')).data.find((notice: Row) => notice.link_id === id);
  for (const text of [description, message]) expect(text).toMatch(/^📅 \w+ \d+, 9:00 AM/);
  // The comment shows below that the post is updated in place: a post made anew would have none.
  await ibo.post('/viral/comment.php', { post_id, content: 'See you there' });
  await leader.post('/tickets/events.php', { action: 'announce', id, viral: true });
  // A new title reaches both the post in the channel and the notices already sent. The set folds
  // several notices into one title, so no notice may keep the old one.
  const changed = await save({ id, title: 'Bigger day', announce: true });
  expect(await posts()).toMatchObject([{ title: 'Bigger day', comments: 1 }]);
  const noted = (await ibo.get('/notifications/list.php')).data.filter((notice: Row) => notice.link_id === id);
  expect(new Set(noted.map(({ title }: Row) => title))).toEqual(new Set(['🎟️ Bigger day: get your ticket']));

  // Whoever was invited reads that it is called off.
  const become = (status: string) => leader.post('/tickets/events.php', { action: 'status', id, status });
  await become('cancelled');
  const { title } = (await ibo.get('/notifications/list.php')).data.find((notice: Row) => notice.link_id === id);
  // The newest notice tells of the cancellation, and the post is gone from the channel.
  expect([title, await posts()]).toEqual(['🚫 Bigger day is called off', []]);
  await become('published');

  // Nobody pays a leader who leads no more, and the channel doesn't ask for it.
  await database.rows(sql`update members set role = 'ibo' where id = ${leader.id}`);
  expect(await posts()).toEqual([]);
  // The event is out of reach for buyers as well, though its own status has not changed.
  expect(await ibo.get(`/tickets/mine.php?view=event&code=${code}`)).toMatchObject({ status: 404 });
  await database.rows(sql`update members set role = 'leader' where id = ${leader.id}`);

  const calendar = await trainee.get(`/calendar/auto.php?month=${day(3).slice(0, 7)}`);
  expect(calendar.events).toContainEqual(
    expect.objectContaining({ source: 'ticket', link_id: id, date: day(3), time: '09:00' }),
  );

  // Uses the answer of the second save, as that save has replaced the unsold type of the first.
  await buy(changed, [me]);
  // Hours until the start and the number of reminders sent so far: one comes within the last day
  // and another shortly before the start. Going from 20 hours to 3 moves reminded_at back by 17,
  // so the first reminder appears as old as it would be had the time really passed.
  for (const [hours, reminders] of [
    [30, 0],
    [20, 1],
    [3, 1],
    [1, 2],
  ]) {
    // The clock goes on by as much as the event comes nearer.
    await database.rows(sql`
      update events set starts_at = now() + ${hours}::int * interval '1 hour',
        reminded_at = reminded_at - (starts_at - now() - ${hours}::int * interval '1 hour') where id = ${id}`);
    await remindOfEvents(database);
    // The second run must add nothing, because the job comes round again while the same reminder
    // is still due.
    await remindOfEvents(database);
    // The hours stand in the comparison so that a failure shows at which step it happened.
    expect([hours, (await told('ticket')).length]).toEqual([hours, reminders]);
  }
});
