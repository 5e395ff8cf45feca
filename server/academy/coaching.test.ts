/*
 * Exercises the coaching offer from both sides: a visitor who loads pages and sends forms without
 * an account, and a leader who is signed in. The first test asks only `freeTimes`, with a fixed
 * clock; the others go through one running server and its database. There, `formFor` reads a real
 * page and returns the fields that `send` posts, and `bookings` shows what the leader then sees.
 * Bookings stay from test to test, so each form gets the first time that is still free, and a test
 * that changes the service or the leader has to put them back for the next.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';
import { freeTimes } from './coachingTimes';

const { address, database, signIn } = await startTestServer();
const leader = await signIn('leader');
const hub = '/profile/hub.php';

/**
 * A Monday, eight in the morning at UTC+3. With two hours of notice the first time that day is
 * 10:00, though the hours begin at 09:00.
 */
const monday = Date.parse('2026-01-05T08:00+03:00');
/**
 * Weekdays count from 1 for Monday to 7 for Sunday. The day off, 2026-01-12, is the second Monday,
 * so the first case jumps from Sunday the 11th to Sunday the 18th. With 14 days ahead, the 19th is
 * still offered.
 */
const offer = {
  hours: [
    { weekday: 1, start: '09:00', end: '12:00' },
    { weekday: 7, start: '22:00', end: '23:30' },
  ],
  days_off: [{ day: '2026-01-12' }],
  notice_hours: 2,
  days_ahead: 14,
};

// Times follow each other by the length of the service and must end within the hours. On Sunday,
// 60 minutes fit at 22:00 but not at 23:00, because the hours end at 23:30; 120 minutes fit on no
// Sunday. In the third case 08:30Z to 08:45Z is 11:30 to 11:45 local time, which takes away the
// whole hour from 11:00.
test.each([
  ['in the order of the days', {}, 60, [], '05T10:00 05T11:00 11T22:00 18T22:00 19T09:00 19T10:00 19T11:00'],
  ['only where they end in time', {}, 120, [], '19T09:00'],
  ['not where even a part is taken', { days_ahead: 0 }, 60, [['2026-01-05T08:30Z', '2026-01-05T08:45Z']], '05T10:00'],
  ['from the first hour on without notice', { days_ahead: 0, notice_hours: 0 }, 90, [], '05T09:00 05T10:30'],
])('free times are %s', (_, changes, minutes, taken, times) => {
  const occupied = taken.map(([starts_at = '', ends_at = '']) => ({ starts_at, ends_at }));
  const found = freeTimes({ ...offer, ...changes }, minutes, occupied, monday);
  // Cuts off `2026-01-`, which leaves the day and the time, as in `05T10:00`.
  expect(found.map((time) => time.slice(8)).join(' ')).toBe(times);
});

/** What a visitor's browser sends, and what it is shown. */
const show = async (path: string) => (await fetch(`${address}${path}`)).text();
/**
 * Sends a form as a browser does and returns the HTTP status together with the fields of the JSON
 * answer. English is asked for because the tests compare messages. No content type is set, since
 * `fetch` has to add the boundary of the form itself.
 */
async function send(path: string, fields: Record<string, string | Blob>): Promise<Row> {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  const headers = { accept: 'application/json', 'accept-language': 'en' };
  const response = await fetch(`${address}/api/v1/public/${path}`, { method: 'POST', headers, body: form });
  return { status: response.status, ...((await response.json()) as Row) };
}
/**
 * Fills in the form from the page itself: the hidden `client_id`, and the first time that the page
 * offers. The field of a time carries its day in its name, as in `time 2026-01-05`, so `slice(5)`
 * gives the day. Two calls with no booking between them return the same time but not the same
 * `client_id`.
 */
async function formFor(title: string): Promise<Record<string, string>> {
  const service = await database.row(sql`select id from coaching_services where title = ${title}`);
  const page = await show(`/u/leader/coaching/${service?.id}?lang=en`);
  const [, client_id = ''] = /name="client_id" value="(\w+)"/.exec(page) ?? [];
  const [, name = '', time = ''] = /name="(time [\d-]+)" value="([\d:]+)"/.exec(page) ?? [];
  return {
    service: String(service?.id),
    handle: 'leader',
    client_id,
    day: name.slice(5),
    [name]: time,
    full_name: 'Liya',
    phone: '0911223344',
  };
}
const bookings = async (scope = 'pending') => (await leader.get(`${hub}?action=bookings&scope=${scope}`)).bookings;

test('of two visitors who take the same time one is refused, and a form that comes twice books once', async () => {
  expect(await show('/u/leader?lang=en')).toContain('የ90 ቀን እቅድ');
  // Both pages are read before either form is sent; otherwise the second would no longer offer the
  // time that the first one took.
  const [one, other] = [await formFor('የ90 ቀን እቅድ'), await formFor('የ90 ቀን እቅድ')];
  const answers = await Promise.all([send('coaching_book.php', one), send('coaching_book.php', other)]);
  expect(answers.map(({ status }) => status).sort()).toEqual([200, 409]);
  // Which of the two wins is left open: it is the one whose answer has a `page`.
  const [won, page] = answers[0]?.page ? [one, answers[0].page] : [other, answers[1]?.page];
  expect(await send('coaching_book.php', won)).toMatchObject({ status: 200, page });
  expect((await bookings()).filter((booking: Row) => booking.full_name === 'Liya')).toHaveLength(1);

  // Sent again with another time and name, because its answer was lost, it is still one booking.
  const next = await formFor('የ90 ቀን እቅድ');
  // The first free time must have moved on by now. With the same time in both forms, the next step
  // would not show that a booking can move.
  expect(next).not.toMatchObject({ ...one, client_id: next.client_id });
  // The `client_id` decides which booking is meant, so the winner's id with a new time and name
  // changes the booking that is there.
  const moved = { ...next, client_id: won.client_id as string, full_name: 'Liyana' };
  expect(await send('coaching_book.php', moved)).toMatchObject({ status: 200, page });
  const own = (await bookings()).filter((booking: Row) => booking.full_name.startsWith('Liya'));
  // An array has to match in length too, so this also proves that no second booking was made. The
  // leader sees local time with seconds: `10:00` in the form becomes `10:00:00` here.
  expect(own).toMatchObject([{ full_name: 'Liyana', starts_at: `${next.day} ${next[`time ${next.day}`]}:00` }]);
  // Nor does it become another leader's, with their hours and prices.
  const theirs = await database.row(sql`
    select s.id, handle from coaching_services s join members m on m.id = member_id where member_id <> ${leader.id} limit 1`);
  expect(
    await send('coaching_book.php', { ...moved, service: String(theirs?.id), handle: theirs?.handle }),
  ).toMatchObject({ errors: { client_id: 'This page has changed. Open it again.' } });
  // What the leader makes of the service then is no longer what was agreed, not even for that hour.
  const service = sql`id = ${next.service}::int`;
  await database.rows(sql`update coaching_services set title = 'A whole day', price = 9000 where ${service}`);
  // The form says 500 while the service now costs 9000, so the visitor is told the new price and
  // nothing is booked at it unseen.
  expect((await send('coaching_book.php', { ...moved, price: '500' })).errors?.price).toMatch('It now costs 9,000 ETB');
  // Put back because `formFor` finds the service by its title.
  await database.rows(sql`update coaching_services set title = 'የ90 ቀን እቅድ', price = 500 where ${service}`);
  // Another service of the same name has its own price, also for a form that has booked the first.
  const dear = await database.row(sql`
    insert into coaching_services (member_id, place, title, description, duration, price, mode, active)
    select member_id, 99, title, description, duration, 9000, mode, true from coaching_services where id = ${next.service}::int
    returning id`);
  // The same `client_id` with another service of the same leader changes the booking and keeps its
  // page, and the price becomes that of the new service.
  expect(await send('coaching_book.php', { ...moved, service: String(dear?.id), price: '9000' })).toMatchObject({
    page,
  });
  expect(await bookings()).toContainEqual(expect.objectContaining({ full_name: 'Liyana', price: 9000 }));
  // With two services of one title, `formFor` could pick either of them.
  await database.rows(sql`delete from coaching_services where id = ${dear?.id}`);
  // A new form books one more time.
  const second = await send('coaching_book.php', await formFor('የ90 ቀን እቅድ'));
  expect([second.status, second.page === page]).toEqual([200, false]);
  // The form still has only the field `time` of its first day, so for this other day no time was
  // chosen.
  expect((await send('coaching_book.php', { ...next, day: '2031-01-01' })).message).toBe('Choose a day and a time');
  const { client_id: key = '', ...older } = next; // as from a page that was open during an update
  expect((await send('coaching_book.php', { ...older, key })).message).toBe('This page has changed. Open it again.');
  expect((await fetch(`${address}/booking/${'0'.repeat(32)}`)).status).toBe(404);
});

test('a visitor pays, the leader alone sees the receipt and confirms, and the visitor finds the meeting', async () => {
  const { page } = await send('coaching_book.php', { ...(await formFor('የ90 ቀን እቅድ')), full_name: 'Hanna' });
  // The key in the page's path is all that a visitor needs in order to pay.
  const key = /\/booking\/(\w+)/.exec(page)?.[1] as string;
  expect(await show(page)).toContain('1000123456789');
  // Neither a receipt nor a payment number is sent, and one of them is required.
  expect(await send('coaching_pay.php', { key, method: 'CBE' })).toMatchObject({ status: 400 });
  const receipt = new File(['GIF89a'], 'receipt.gif');
  // A number that already paid for a ticket, in small letters, so that it is found only if case
  // does not count.
  const ticket = await database.row(sql`
    select lower(pay_ref) as pay_ref from ticket_orders where pay_ref <> '' and status = 'approved' limit 1`);
  // Sent twice unchanged: the first time the visitor is warned that the number was used before,
  // the second time it is accepted.
  const pay = () => send('coaching_pay.php', { key, method: 'CBE', receipt, pay_ref: ticket?.pay_ref });
  expect(await pay()).toMatchObject({ status: 409, message: expect.stringContaining('used before. Please check') });
  // Dates the warning back by three seconds, as if the visitor had taken the time to read it
  // before sending the same number again.
  await database.rows(sql`update tries set since = since - interval '3 seconds' where key like 'told %'`);
  expect(await pay()).toMatchObject({ page });
  expect(await show(page)).toContain('is checking your payment');

  const booking = (await bookings()).find((each: Row) => each.full_name === 'Hanna');
  // Of 500 the organisation keeps 50, which leaves 450 for the leader.
  expect(booking).toMatchObject({ pay_status: 'pending', pay_method: 'CBE', price: 500, leader_amount: 450 });
  // The visitor got through with a number that was used before, so the leader has to be told.
  expect(booking.used_in).toContain('stands here, too: ');
  // The receipt comes as a full link, and `show` puts the address in front itself.
  expect(await show(booking.receipt.slice(address.length))).toBe('GIF89a');
  // A wrong letter is put right, and the receipt stays.
  const opened = await show(page);
  expect(opened).toContain('Put it right here');
  await send('coaching_pay.php', { key, method: 'CBE', pay_ref: 'HANNA7' });
  // The page was open twice: what the other one has not changed stays.
  const [, was = ''] = /name="was" value="([^"]*)"/.exec(opened) ?? [];
  // The second page still has the old number, and its `was` says that this is what it was opened
  // with. The number therefore counts as unchanged, and HANNA7 stays.
  await send('coaching_pay.php', {
    key,
    method: 'CBE',
    receipt,
    pay_ref: ticket?.pay_ref,
    was: was.replaceAll('&#34;', '"'),
  });
  expect((await bookings()).find(({ id }: Row) => id === booking.id)).toMatchObject({ pay_ref: 'HANNA7', used_in: '' });
  const { receipt: added } = (await bookings()).find(({ id }: Row) => id === booking.id);
  expect(await show(added.slice(address.length))).toBe('GIF89a');
  const stored = new URL(added).pathname.replace('/api/v1', '');
  // Another leader gets 404, the same answer as for a file that does not exist.
  expect((await (await signIn('leader2')).get(stored)).status).toBe(404);

  const update = (changes: Row) => leader.post(hub, { action: 'booking_update', id: booking.id, ...changes });
  // A booking with a price cannot be confirmed before its payment is.
  expect((await update({ status: 'confirmed' })).status).toBe(409);
  // The leader decides by the number that they have read, or by the one that they are told then.
  const seen = { status: 'pending', pay_status: 'pending', pay_method: 'CBE', pay_ref: ticket?.pay_ref };
  // `seen` still has the first number while HANNA7 stands now, so the decision is refused and the
  // answer says what stands.
  const refused = await update({ pay: 'rejected', was: seen });
  expect(refused.message).toContain('It is now: 500 ETB · CBE · HANNA7');
  const { earned } = (await leader.get(`${hub}?action=me`)).data.insights;
  // `stands` from the refusal replaces the outdated values, which makes it a decision on what the
  // leader has now been told.
  await update({ pay: 'paid', was: { ...seen, ...refused.stands } });
  await update({ status: 'confirmed' });
  expect(await show(page)).toContain('https://meet.example.org/coaching');
  expect((await leader.get(`${hub}?action=me`)).data.insights.earned).toBe(earned + 450);
  // The booking was confirmed after the payment, so the payment cannot be taken back any more.
  expect((await update({ pay: 'undone' })).status).toBe(409);
  // The newest notice comes first: the payment, then the booking.
  const notices = (await leader.get('/notifications/list.php')).data.filter(
    (notice: Row) => notice.link_id === booking.id,
  );
  expect(notices.map((notice: Row) => notice.title)).toEqual([
    '💳 500 ETB paid: Hanna',
    '📅 New booking: Hanna · የ90 ቀን እቅድ',
  ]);
  expect(notices[1].message).toContain('once the payment has arrived');
});

test('an hour is kept for a time that is said, few for one visitor; then whoever is confirmed first has it', async () => {
  await leader.post(hub, { action: 'save', coaching_enabled: true });
  const early = await formFor('የ90 ቀን እቅድ');
  const { page } = await send('coaching_book.php', { ...early, full_name: 'Early' });
  expect(await show(page)).toMatch('The time is kept for you until');
  // Held until long after its own beginning, to show that the page never promises the time for
  // longer than until the appointment starts.
  await database.rows(
    sql`update coaching_bookings set held_until = starts_at + interval '9 hours' where full_name = 'Early'`,
  );
  const [, when] = /<h1>\w+ · (.+)<\/h1>/.exec(await show(page)) ?? [];
  expect(await show(page)).toMatch(`kept for you until ${when}.`);
  // Another `client_id` is another visitor, for whom the time is taken as long as it is held.
  expect((await send('coaching_book.php', { ...early, client_id: 'a'.repeat(32) })).status).toBe(409);
  // From here on the time is not kept, though the booking still stands as pending.
  await database.rows(sql`update coaching_bookings set held_until = now() where full_name = 'Early'`);
  expect(await show(page)).toMatch('whoever is confirmed first');
  const late = await send('coaching_book.php', {
    ...early,
    client_id: 'b'.repeat(32),
    full_name: 'Late',
    price: '450',
  });
  // The price that the visitor saw is compared even when it was lower than the present one.
  expect(late.errors.price).toMatch('It now costs 500 ETB; you had seen 450 ETB.');
  // This visitor waits for more than three hours already.
  await database.rows(sql`update coaching_bookings set sent_from = '' where sent_from <> ''`);
  // Nobody holds the time now, so the second visitor gets it, and the first one's page says so and
  // takes no payment.
  await send('coaching_book.php', { ...early, client_id: 'b'.repeat(32), full_name: 'Late', phone: '0911999888' });
  expect(await show(page)).toMatch('has just been taken');
  const key = /\/booking\/(\w+)/.exec(page)?.[1] as string;
  expect((await send('coaching_pay.php', { key, pay_ref: 'EARLY1' })).status).toBe(409);
  const { id } = (await bookings()).find((each: Row) => each.full_name === 'Early');
  // This visitor never said that they have paid.
  expect((await leader.post(hub, { action: 'booking_update', id, pay: 'paid' })).errors).toHaveProperty('amount');
  // The leader may still record money for a booking whose time is gone; only confirming it is
  // refused, because the other booking keeps that time.
  await leader.post(hub, { action: 'booking_update', id, pay: 'paid', amount: '500' });
  expect((await leader.post(hub, { action: 'booking_update', id, status: 'confirmed' })).status).toBe(409);

  // One after another, so that each form already sees the booking before it and takes a new time.
  for (let times = 0; times < 4; times++)
    await send('coaching_book.php', { ...(await formFor('የ90 ቀን እቅድ')), full_name: 'Many', phone: '0911777666' });
  const many = sql`select held_until is not null as kept from coaching_bookings where full_name = 'Many' order by id`;
  // The last of the four is accepted, but its time is not held: `held_until` is null.
  expect((await database.rows(many)).map(({ kept }) => kept).at(-1)).toBe(false);
});

test('who hides the coaching takes no bookings, and who is blocked or leads no more no money', async () => {
  const { page } = await send('coaching_book.php', await formFor('የ90 ቀን እቅድ'));
  const key = /\/booking\/(\w+)/.exec(page)?.[1] as string;
  // Changes the member directly in the database, without what the server would do along with it.
  const become = (status: string, role: string) =>
    database.rows(sql`update members set status = ${status}, role = ${role} where id = ${leader.id}`);
  for (const [status, role] of [
    ['blocked', 'leader'],
    ['active', 'ibo'],
  ] as const) {
    await become(status, role);
    expect(await show(page)).toContain('not offered any more');
    expect(await show(page)).toMatch(/Ask .* about your booking now/);
    // The account that an earlier test finds on such a page must be gone, so that nobody sends
    // money to a leader who cannot coach.
    expect(await show(page)).not.toContain('1000123456789');
    expect((await send('coaching_pay.php', { key, method: 'CBE', pay_ref: '1' })).status).toBe(409);
  }
  await become('active', 'leader');

  // Read before the coaching is hidden, like a page that stayed open: hiding it must also stop
  // forms that are already out.
  const form = await formFor('የመጀመሪያ ውይይት');
  await leader.post(hub, { action: 'save', coaching_enabled: false });
  expect(await show('/u/leader')).not.toContain('የመጀመሪያ ውይይት');
  expect((await send('coaching_book.php', form)).status).toBe(404);
});
