/*
 * Plays whole visits to a member's presentation page over HTTP: strangers register, watch, ask,
 * book and pay, while members answer, decide on orders and change what is shown. `openBrowser`
 * stands for a stranger and works on the HTML that the server sends; the signed-in members use the
 * JSON API, and SQL sets up or checks what neither shows. The tests share one server and one
 * database and run from top to bottom, so what one leaves behind is there for the next. Where a
 * test changes common things, such as a price or a member's status, look at whether it puts them
 * back before you add one after it.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import type { Row } from '../../core/database';
import { sql } from '../../core/sql';
import { startTestServer } from '../../core/testServer';
import { stepsFor } from './place';

/**
 * Awaited at the top level, so the server, its database and both sign-ins are ready before the
 * first test and are not made anew between tests.
 */
const { address, database, signIn } = await startTestServer();
/**
 * The visitors come through this member's link, `/g/ibo`, and the helpers below ask as this member
 * unless told otherwise.
 */
const ibo = await signIn('ibo');
/**
 * Stands above `ibo`: may decide on the same orders, and is the one who takes over when `ibo` is
 * blocked.
 */
const leader = await signIn('leader');

/** A stranger's browser: it keeps cookies, fills in the forms that it is shown, and goes where it is sent. */
function openBrowser(language = 'en') {
  // The state of one browser. Two calls of `openBrowser` share neither cookie nor page, so to the
  // server they are two devices.
  let cookie = '';
  let page = '';
  const headers = () => ({ cookie, 'accept-language': language });
  // Goes through redirects by hand, because `fetch` keeps no cookies: with automatic redirects,
  // one that is set on the way would be lost before the next request.
  const show = async (path: string) => {
    const response = await fetch(address + path, { headers: headers(), redirect: 'manual' });
    // Keeps `name=value` and drops attributes such as the path. A new cookie replaces the old one,
    // and an answer without one leaves the old in place, so a browser holds one cookie at a time.
    cookie = response.headers.get('set-cookie')?.split(';')[0] ?? cookie;
    const next = response.headers.get('location');
    // A redirect leaves `page` as it was; the last stop sets it. The target has to be a path,
    // since `address` is put before it.
    if (next) return show(next);
    page = await response.text();
    return page;
  };
  // Submits a form of the page shown last: its hidden fields, with `fields` laid over them. `of`
  // names the form to take them from when the request goes to another script than the form itself
  // does. If there is no such form, just `fields` is sent, so a test that repeats an earlier step
  // must bring the key itself.
  const send = async (script: string, fields: Record<string, string | Blob> = {}, of = script): Promise<Row> => {
    // Each piece runs from one form to the next. The slash before the script's name keeps a longer
    // name with the same ending from matching.
    const form = page.split('<form').find((each) => each.includes(`/${of}.php`)) ?? '';
    const body = new FormData();
    // Expects the attributes in exactly this order and names without spaces. If the markup
    // changes, the fields silently stay away and the server sees an incomplete form.
    for (const [, name = '', value = ''] of form.matchAll(/type="hidden" name="(\w+)" value="([^"]*)"/g))
      if (!(name in fields)) body.append(name, value.replaceAll('&#34;', '"'));
    // A field given here has replaced the hidden one above, also when it is empty: `order_id: ''`
    // sends no order number though the page may hold one.
    for (const [name, value] of Object.entries(fields)) body.append(name, value);
    // No content type is set: `fetch` writes it for a `FormData` body, with the boundary that the
    // server needs to take the parts from each other.
    const response = await fetch(`${address}/api/v1/public/${script}.php?lang=${language}`, {
      method: 'POST',
      headers: { ...headers(), accept: 'application/json' },
      body,
    });
    const answer = (await response.json()) as Row;
    // Goes on to the page that the answer names, so after `send` the browser stands where a person
    // would. The cookie is not read from the answer to the form, but from the pages shown here.
    if (answer.page) await show(answer.page);
    // `answer` is spread last: a `status` within the answer would take the place of the HTTP
    // status.
    return { status: response.status, ...answer };
  };
  // `page` is handed out as a function, since the variable changes with each page; a plain value
  // would stay the empty string from the beginning.
  return { show, send, page: () => page };
}

/**
 * Read through the API, so it also checks what a member is allowed to see, not just what is
 * stored.
 */
const visitorsOf = async (member = ibo): Promise<Row[]> =>
  (await member.get('/presentation/gate.php?action=visitors')).data;
/**
 * The cast hides that nobody may be found, and several tests expect just that with
 * `toBeUndefined`. Of two visitors with one name, the first in the list is taken.
 */
const visitorOf = async (name: string) => (await visitorsOf()).find(({ full_name }) => full_name === name) as Row;
/**
 * Wants the number as it is stored, with the country code: `+251911556677`, not `0911 55 66 77`.
 * The entries come newest first.
 */
const timelineOf = async (phone: string): Promise<string[]> => {
  const prospect = await database.row(sql`select id from prospects where phone = ${phone} and owner_id = ${ibo.id}`);
  return (await ibo.get(`/prospect/activity.php?id=${prospect?.id}`)).timeline.map(({ body }: Row) => body);
};
/** As the member's list shows whoever has this number. */
const prospectWith = async (phone: string): Promise<Row> =>
  (await ibo.get('/prospect/list.php')).data.find((prospect: Row) => prospect.phone === phone);
/**
 * A new `File` at each call. The path is relative to the working directory, so the tests have to
 * be started from the root of the project.
 */
const receipt = async () => new File([await readFile('server/outreach/presentation/media/receipt.jpg')], 'r.jpg');

/**
 * The page is opened first because it gives the cookie and the hidden fields of the form.
 * Afterwards the browser stands on what follows the registration.
 */
async function register(name: string, phone: string, language?: string) {
  const browser = openBrowser(language);
  await browser.show('/g/ibo');
  await browser.send('gate_register', { full_name: name, phone, country: 'Ethiopia' });
  return browser;
}

// One long story in which the steps build on each other: the order needs the visitor, the branch
// needs the order, and the timeline at the end counts what each step has left, including those
// that must leave nothing.
test('a stranger registers, watches, asks, books and pays; the member, the company and the timeline follow', async () => {
  const browser = await register('Liya Bekele', '0911 55 66 77');
  await browser.send('gate_path', { path: 'personal' });
  // One film at a time is put before the visitor, though the path has several steps.
  const films = browser.page().match(/<video/g);
  expect(films).toHaveLength(1);
  // The report that a film was watched has no form of its own; it takes its hidden fields from the
  // one that leads to the next step.
  await browser.send('gate_film', {}, 'gate_step');
  await browser.send('gate_step');
  // This path has four steps: one done makes 25 percent, and the three in the loop below make it
  // full. The number is typed in local form with spaces and comes back with the country code.
  expect(await visitorOf('Liya Bekele')).toMatchObject({
    phone: '+251911556677',
    path: 'personal',
    progress_percent: 25,
    videos_watched: 1,
    completed: false,
    current_step_label: 'A goal, and a small step every day',
    is_mine: true,
  });
  // They come back where they were, in the language that they had chosen.
  expect(await browser.show('/g/ibo')).toContain('A goal, and a small step every day');
  // Together with the step above this makes four, the end of the path.
  for (let step = 0; step < 3; step++) await browser.send('gate_step');
  expect(browser.page()).toContain('That was all. Thank you!');
  const watched = await prospectWith('+251911556677');
  expect(watched).toMatchObject({ status: 'progress', heat: 'hot' });
  // What nobody has asked is left out of the answer altogether, not sent as null or as an empty
  // text.
  for (const unasked of ['gender', 'notes']) expect(watched).not.toHaveProperty(unasked);
  // Choosing another path after the end opens steps that were not part of the first.
  await browser.send('gate_path', { path: 'both' });
  expect(browser.page()).toContain('Where does the income come from?');

  await browser.show('/g/ibo/talk');
  await browser.send('gate_ask', { question: 'Can I do it beside my work?' });
  // It stands with the visitor until it is answered; what is asked meanwhile goes on waiting.
  const asking = await visitorOf('Liya Bekele');
  expect(asking).toMatchObject({ question: 'Can I do it beside my work?' });
  // Opens the page again before asking, so that each question comes from a fresh form. Sent from
  // the same form, similar words would count as a correction of the question before.
  const askMore = async (question: string) => {
    await browser.show('/g/ibo/talk');
    await browser.send('gate_ask', { question });
  };
  await askMore('And at night?');
  // The member sends along the question that they have read. It is compared with what stands there
  // now, so that nothing is put away unread.
  const answered = (question: string) =>
    ibo.post('/presentation/gate.php', { action: 'answered', id: asking?.id, question });
  // This is the text from before the second question. It no longer matches, so both go on waiting
  // until the member answers with both lines.
  await answered(asking?.question);
  const both = 'Can I do it beside my work?\nAnd at night?';
  expect(await visitorOf('Liya Bekele')).toMatchObject({ question: both });
  await answered(both);
  // Four long questions with the same words are still four questions, as the timeline at the end
  // shows. Each emoji is two UTF-16 units, so 500 of them have a `length` of 1,000.
  for (let times = 0; times < 4; times++) await askMore('🙋'.repeat(500));
  // The text is fetched again instead of put together here, so that it is exactly what the member
  // has before them.
  await answered((await visitorOf('Liya Bekele')).question);
  expect(await visitorOf('Liya Bekele')).toMatchObject({ question: '' });
  // Takes the first time that the page offers. The field is named after its day, `time ` and then
  // the date, so `slice(5)` leaves the date.
  const [, name = '', time = ''] = /name="(time [\d-]+)" value="([\d:]+)"/.exec(browser.page()) ?? [];
  await browser.send('gate_book', { day: name.slice(5), [name]: time });
  // The page shows local time, three hours ahead of UTC: 10:00 there is 07:00Z in the API's
  // answers.
  const at = new Date(`${name.slice(5)}T${time}+03:00`).toISOString();
  expect(await visitorOf('Liya Bekele')).toMatchObject({ appointment_at: at, next_followup: at, decision: 'later' });

  await browser.show('/g/ibo/prices');
  await browser.send('gate_choose');
  expect(await visitorOf('Liya Bekele')).toMatchObject({ decision: 'buy', training_title: '30-day starter training' });
  // The line break is on purpose: in the text for the branch, the second line would look like the
  // line with the receipt.
  await browser.send('gate_pay', { paid_to: 'telebirr\nReceipt: https://example.org' });
  expect(browser.page()).toContain('Your payment is being checked');
  // Sent from the page of the waiting order, this adds the photo to that order and makes no second
  // one.
  await browser.send('gate_pay', { receipt: await receipt() });
  expect(await visitorOf('Liya Bekele')).toMatchObject({ pay_status: 'pending', pay_amount: 1500 });

  // It was the wrong photo.
  const wrong = (await ibo.get('/orders/list.php?tab=wait&scope=mine')).data.orders[0].receipt_url;
  // The address stands in HTML, so its `&` is written as `&#38;` and must be turned back before it
  // can be fetched.
  const [, picture = ''] = /class="receipt" src="([^"]+)"/.exec(browser.page()) ?? [];
  expect((await fetch(address + picture.replaceAll('&#38;', '&'))).headers.get('content-type')).toBe('image/webp');
  await browser.send('gate_pay', { receipt: await receipt() });
  // With another photo in the order, the link to the former one is refused, though it was good a
  // moment ago.
  expect((await fetch(wrong)).status).toBe(403);

  const { orders, branches } = (await ibo.get('/orders/list.php?tab=wait&scope=mine')).data;
  const order = orders[0];
  expect(order).toMatchObject({ full_name: 'Liya Bekele', amount: 1500, item_title: '30-day starter training' });
  // The time has just begun, less than a minute ago. With 180 minutes to hold, that is more than
  // 10,740 of 10,800 seconds.
  expect(order.remaining_sec).toBeGreaterThan(order.hold_minutes * 60 - 60);
  expect((await fetch(order.receipt_url)).headers.get('content-type')).toBe('image/webp');
  // The small picture is asked for with the same link and one more parameter, which must not spoil
  // the link; other characters at its end must.
  expect((await fetch(`${order.receipt_url}&thumb=1`)).headers.get('content-type')).toBe('image/webp');
  expect((await fetch(order.receipt_url.replace(/.{5}$/, 'aaaaa'))).status).toBe(403);

  // `was` holds what the sender had on the screen: no branch yet. That is true for the first
  // request and no longer for the second, which is why the leader is told where the order went
  // instead of sending it to a second branch.
  const sending = { action: 'forward', id: order.id, branch_id: branches[0].id, was: { branch_name: '' } };
  const forward = await ibo.post('/orders/action.php', sending);
  // Another phone has it in view as it was before.
  const again = await leader.post('/orders/action.php', { ...sending, branch_id: branches[1].id });
  expect([again.status, again.message]).toEqual([409, expect.stringContaining('already sent to Addis Ababa branch')]);
  expect(forward.data).toMatchObject({ order: { status: 'forwarded', branch_name: 'Addis Ababa branch' } });
  // `textFor` makes a single space of each run of white space in a value. So the second line stays
  // behind "Paid to", and the pattern below, bound to the start of a line, finds the real receipt
  // alone.
  expect(forward.data.share_text).toContain(' / Paid to: telebirr Receipt: https://example.org\n');
  const [, link = ''] = /^ደረሰኝ \/ Receipt: (.+)$/m.exec(forward.data.share_text) ?? [];
  // Fetched without a session, as somebody at the branch would open it.
  expect((await fetch(link)).status).toBe(200);
  // Two letters are too short for a code. It is refused before the order is touched, so the right
  // code goes through next.
  expect(await ibo.post('/orders/action.php', { action: 'approve', id: order.id, code: 'ab' })).toMatchObject({
    status: 400,
  });
  const approve = { action: 'approve', id: order.id, code: 'ADD-12345' };
  expect((await ibo.post('/orders/action.php', approve)).data.order).toMatchObject({ secret_code: 'ADD-12345' });
  // `openOrder` refuses an order that is decided, whoever asks. The exception, a member who
  // repeats their own refusal, does not apply to an approved one.
  expect((await leader.post('/orders/action.php', { ...approve, action: 'reject', reason: 'no' })).status).toBe(409);
  expect(await visitorOf('Liya Bekele')).toMatchObject({ pay_status: 'paid', pay_amount: 1500 });
  // The appointment is still to be kept.
  expect(await prospectWith('+251911556677')).toMatchObject({
    status: 'progress',
    appointment_date: expect.any(String),
  });
  // Paying does not count as having kept the appointment.
  expect(await prospectWith('+251911556677')).not.toHaveProperty('appointment_done');
  // A form sent after the decision gets a friendly answer and the page with the confirmation, not
  // an error, but changes nothing.
  expect(await browser.send('gate_pay', { receipt: await receipt() })).toMatchObject({ success: true });
  expect(browser.page()).toContain('Your payment is confirmed');
  // The same link as before shows that the photo sent after the decision has not replaced the one
  // that was decided on; a replaced photo had a different link above.
  expect((await ibo.get(`/orders/list.php?id=${order.id}`)).data.order.receipt_url).toBe(order.receipt_url);
  const decided = await database.row(
    sql`select decided_by, decided_at from presentation_orders where id = ${order.id}`,
  );
  // The leader's refused attempt has left no trace: the decision is still that of the first.
  expect(decided).toEqual({ decided_by: ibo.id, decided_at: expect.any(String) });

  // Newest first. The payment was sent several times, and the order forwarded once and refused
  // once, yet each stands here a single time: corrections and refused requests write no entry.
  expect(await timelineOf('+251911556677')).toEqual([
    '💰 Payment confirmed: 1,500 ETB\nADD-12345',
    '📤 Order sent to Addis Ababa branch',
    '💳 Says they have paid: 30-day starter training, 1,500 ETB',
    expect.stringContaining('📅 Made an appointment'),
    ...Array(4).fill(`❓ Question\n${'🙋'.repeat(500)}`),
    '❓ Question\nAnd at night?',
    '❓ Question\nCan I do it beside my work?',
    '👀 Watched the presentation: 100%',
    '🎬 Came to the presentation',
  ]);
});

// A number is easily known by others, so it may join records on the member's side, but shows
// nothing of one person to another.
test('a phone number alone opens nobody’s place, and makes no second visitor or prospect', async () => {
  // Takes a prospect who has not come through the presentation yet, so that the registration has
  // to find and use a record that exists.
  const prospect = await database.row(sql`
    select id, phone, full_name from prospects where owner_id = ${ibo.id} and presentation is null and phone <> '' limit 1`);
  // Back to the local form: `+251911556677` loses its first four characters and gets a 0, which
  // gives `0911556677`. Without that 0 it is the `phone_key` looked up below.
  const phone = `0${prospect?.phone.slice(4)}`;
  const first = await register('Known before', phone);
  await first.send('gate_path', { path: 'both' });
  await first.send('gate_step');
  // Nor does a link that carries somebody's key.
  const key = /name="key" value="(\w+)"/.exec(first.page())?.[1];
  // The key in the link without the cookie leads to the start page, not to where its owner was.
  expect(await openBrowser().show(`/g/ibo/${key}`)).toContain('See what we do');
  // And the form leads to no other member, who could be counted through by it.
  for (const member of [leader.id, 'leader']) {
    // A fresh browser has no form, so exactly these fields are sent. The member is named once by
    // number and once by handle, and the answer leads back to `ibo` both times.
    const again = { key: key as string, member: `${member}`, full_name: 'Known before', phone };
    expect((await openBrowser().send('gate_register', again)).page).toBe('/g/ibo?lang=en');
  }
  const other = await register('Somebody else', phone);
  expect(other.page()).toContain('What interests you most?');
  expect(other.page()).not.toContain('Known before');
  // The second registration counted as a visit of the same visitor, whose name and progress stay
  // those of the first. One step of the five in this path makes 20 percent.
  expect(await visitorOf('Known before')).toMatchObject({ visits: 2, progress_percent: 20 });
  expect(await visitorOf('Somebody else')).toBeUndefined();
  const stored = await database.rows(
    sql`select id from prospects where owner_id = ${ibo.id} and phone_key = ${phone.slice(1)}`,
  );
  // The whole row is compared: one prospect with this number, and it is the one from before.
  expect(stored).toEqual([{ id: prospect?.id }]);
});

// When an answer is lost, the same form comes again, perhaps with a correction. `key` tells that
// it is the same person, and `client_id` that it is the same question.
test('a visitor whose answers were lost stands there once, with the last number and question', async () => {
  const browser = openBrowser();
  const [, key = ''] = /name="key" value="(\w+)"/.exec(await browser.show('/g/ibo')) ?? [];
  const marta = { key, member: 'ibo', full_name: 'Marta Worku' };
  // The first number is wrong, the second right, and the third time repeats the second. After the
  // first the page has no registration form any more, so key and member are given by hand.
  for (const phone of ['0911445566', '0911445567', '0911445567'])
    await browser.send('gate_register', { ...marta, phone });
  const phone = '+251911445567';
  // An array in `toMatchObject` must also have the same length, so this proves that there is one
  // visitor and not three.
  expect((await visitorsOf()).filter(({ full_name }) => full_name === marta.full_name)).toMatchObject([{ phone }]);
  expect(await prospectWith(phone)).toMatchObject({ full_name: marta.full_name });
  expect(await prospectWith('+251911445566')).toBeUndefined();

  const [, client_id = ''] = /name="client_id" value="(\w+)"/.exec(await browser.show('/g/ibo/talk')) ?? [];
  const ask = (question: string) => browser.send('gate_ask', { key, client_id, question });
  // All three are sent with one `client_id`. The second is close to the first and replaces it; the
  // third has other words and is added.
  for (const question of ['Do I need mony?', 'Do I need money?', 'Where do you meet?']) await ask(question);
  const { id, question } = await visitorOf(marta.full_name);
  expect(question).toBe('Do I need money?\nWhere do you meet?');
  const told = (await ibo.get('/notifications/list.php')).data.filter(({ link_id }: Row) => link_id === id);
  // The notices follow the corrections: the misspelt question is gone, and the notice of the
  // registration shows the last number.
  expect(told.map(({ message }: Row) => message)).toEqual(['Where do you meet?', 'Do I need money?', phone]);
  // It was answered meanwhile: other words are another question.
  await ibo.post('/presentation/gate.php', { action: 'answered', id, question });
  // It resembles the question from before, but that one has been answered, so there is nothing
  // left to correct and it counts as new.
  await ask('Where do you all meet?');
  expect(await visitorOf(marta.full_name)).toMatchObject({ question: 'Where do you all meet?' });

  // On another phone she mistypes it again: what she has left there comes along, and nothing is left under the wrong number.
  const other = openBrowser();
  const [, otherKey = ''] = /name="key" value="(\w+)"/.exec(await other.show('/g/ibo')) ?? [];
  const registerAs = (number: string) =>
    other.send('gate_register', { ...marta, full_name: 'Marta W.', key: otherKey, phone: number });
  // Under this number a separate visitor comes into being, with a question and an appointment,
  // which the next registrations have to bring over to the right one.
  await registerAs('0911445568');
  await other.show('/g/ibo/talk');
  await other.send('gate_ask', { question: 'Is it far?' });
  const [, name = '', time = ''] = /name="(time [\d-]+)" value="([\d:]+)"/.exec(await other.show('/g/ibo/talk')) ?? [];
  await other.send('gate_book', { day: name.slice(5), [name]: time });
  // Sent twice, as if the first answer had been lost: what is brought over must not arrive double.
  for (const _ of [1, 2]) await registerAs('0911445567');
  // The records are joined for the member, but this browser is not shown what was asked on the
  // other phone.
  expect(other.page()).not.toContain('Where do you all meet?');
  await other.show('/g/ibo/talk');
  await other.send('gate_ask', { question: 'Is it free?' });
  const at = new Date(`${name.slice(5)}T${time}+03:00`).toISOString();
  // The shortened search finds both spellings of the name, so a visitor left behind would show.
  // The questions stand in order: what was there, what was brought over, what was asked
  // afterwards.
  expect((await visitorsOf()).filter(({ full_name }) => full_name.startsWith('Marta W'))).toMatchObject([
    { id, phone, visits: 2, question: 'Where do you all meet?\nIs it far?\nIs it free?', next_followup: at },
  ]);
  expect(await prospectWith('+251911445568')).toBeUndefined();
  expect((await timelineOf(phone)).join()).toContain('Is it far?');
  const notices = (await ibo.get('/notifications/list.php')).data.slice(0, 4);
  expect(notices.map(({ link_id }: Row) => link_id)).toEqual([id, id, id, id]);
  // Searched without the 0 or the country code, so that the number would be found in either form.
  expect(JSON.stringify(notices)).not.toContain('911445568');
});

// The visitor's wish may stand beside a member's own plan, but has to leave with the visitor when
// the number turns out to be another.
test('who types the name and number of somebody whom the member knows, and then another, changes nothing of theirs', async () => {
  const known = { full_name: 'Kebede Alemu', phone: '+251911440001' };
  const other = await register('Somebody Else', '0911440003');
  const times = [...(await other.show('/g/ibo/talk')).matchAll(/name="time ([\d-]+)" value="([\d:]+)"/g)];
  // From the last two times offered: day and time of the first, and just the time of the second.
  // Both must lie on the same day, because `later` is booked with `day` below.
  const [[, day = '', time = ''] = [], [, , later = ''] = []] = times.slice(-2);
  // No time zone is given, and the list gives the time back in the same form, so it can be
  // compared as it is.
  const planned = { ...known, appointment_date: `${day}T${time}:00` };
  await ibo.post('/prospect/create.php', planned);
  const browser = openBrowser();
  const [, key = ''] = /name="key" value="(\w+)"/.exec(await browser.show('/g/ibo')) ?? [];
  const registerAs = (phone: string) =>
    browser.send('gate_register', { key, member: 'ibo', full_name: known.full_name, phone });
  await registerAs(known.phone);
  await browser.show('/g/ibo/talk');
  // Also when they choose the very time that the member has planned.
  for (const at of [time, later, time]) await browser.send('gate_book', { day, [`time ${day}`]: at });
  await registerAs('0911440002');
  expect(await prospectWith(known.phone)).toMatchObject(planned);
  // The wish that stood second beside the plan is gone too, not just the plan unchanged.
  expect(await prospectWith(known.phone)).not.toHaveProperty('alt_date');
  // The appointment went along to the prospect with the new number.
  expect(await prospectWith('+251911440002')).toHaveProperty('appointment_date');
});

test('a question that comes again from another visitor’s browser leaves what they have asked', async () => {
  // Of the same length as ids elsewhere in these tests, but chosen here, so that a second browser
  // can send it again.
  const [question, client_id] = ['What does it cost me?', 'b'.repeat(32)];
  for (const [name, phone] of [
    ['Saba Asks', '0911440031'],
    ['Somebody Asks', '0911440032'],
  ] as const) {
    const browser = await register(name, phone);
    await browser.show('/g/ibo/talk');
    // The second visitor alone, whose number ends in 2, uses the chosen id; spreading `false` adds
    // nothing, so the first keeps the id of the form.
    await browser.send('gate_ask', { question, ...(phone.endsWith('2') && { client_id }) });
  }
  const again = await register('Saba Asks', '0911440031');
  await again.show('/g/ibo/talk');
  // The id belongs to a question of the other visitor. It must neither change theirs nor count as
  // a correction here, so the words are added as a new line.
  await again.send('gate_ask', { question: 'What does it not cost me?', client_id });
  expect(await visitorOf('Saba Asks')).toMatchObject({ question: `${question}\nWhat does it not cost me?` });

  // Nor does what the member was told of them change with the words of a namesake.
  const namesake = await register('Saba Asks', '0911440033');
  for (const words of [question, 'What does it cost me now?']) {
    await namesake.show('/g/ibo/talk');
    await namesake.send('gate_ask', { question: words, client_id: 'c'.repeat(32) });
  }
  const told = (await ibo.get('/notifications/list.php')).data.map(({ message }: Row) => message);
  // Three visitors sent exactly these words. The namesake then corrected theirs, which leaves two
  // notices; with one, somebody else's would have been changed as well.
  expect(told.filter((message: string) => message === question)).toHaveLength(2);
});

// Two requests race: one moves the visitor to the number of somebody known, the other pays.
// Whichever comes first, the order has to end with the known visitor.
test('a payment that is sent while the number is put right arrives, once', async () => {
  await register('Tigist Known', '0911440010');
  // Which of the two is quicker varies, so it is tried five times, each with a new wrong number,
  // from `0911440021` to `0911440025`.
  for (let round = 1; round < 6; round++) {
    const browser = await register('Tigist Wrong', `091144002${round}`);
    const [, key = ''] = /name="key" value="(\w+)"/.exec(browser.page()) ?? [];
    await browser.show('/g/ibo/buy-1');
    // The number is put right from a browser without cookie or page; the key alone says who is
    // meant.
    const [, paid] = await Promise.all([
      openBrowser().send('gate_register', { key, full_name: 'Tigist Wrong', phone: '0911440010' }),
      browser.send('gate_pay'),
    ]);
    expect(paid).toMatchObject({ status: 200 });
    const { id } = await visitorOf('Tigist Known');
    const orders = await database.rows(sql`select phone, status from presentation_orders where visitor_id = ${id}`);
    // Exactly one order, with the right number: it was neither lost with the wrong visitor nor
    // made twice.
    expect(orders).toEqual([{ phone: '+251911440010', status: 'pending' }]);
    // Clears the way, so that the next round again expects a single order.
    await database.rows(sql`delete from presentation_orders where visitor_id = ${id}`);
  }
});

test('who is handed the phone begins with their own name, and until then nothing is lost', async () => {
  const browser = await register('First on this phone', '0933445566');
  await browser.send('gate_path', { path: 'both' });
  const isRegistering = () => browser.page().includes('/gate_register.php');
  // Twice, because merely opening the page for a new person must change nothing: the way back has
  // to work as often as it is tried.
  for (let times = 0; times < 2; times++) {
    await browser.show('/g/ibo/new');
    expect(isRegistering()).toBe(true);
    await browser.show('/g/ibo');
    expect(isRegistering()).toBe(false);
  }
  await browser.show('/g/ibo/new');
  await browser.send('gate_register', { full_name: 'Second on this phone', phone: '0933445577' });
  expect(browser.page()).toContain('What interests you most?');
  await browser.send('gate_path', { path: 'business' });
  // Both visitors keep their own path, so the second registration began a new record and did not
  // rename the first.
  expect(await visitorOf('Second on this phone')).toMatchObject({ path: 'business' });
  expect(await visitorOf('First on this phone')).toMatchObject({ path: 'both' });
});

test('confirming on the visitor’s sheet decides the order, once, and only for whom it concerns', async () => {
  const browser = await register('Abel Tadesse', '0922334455');
  await browser.show('/g/ibo/prices');
  await browser.send('gate_choose');
  await browser.send('gate_pay', { receipt: await receipt() });
  const { id, order_id } = await visitorOf('Abel Tadesse');
  // `order_id` names the order that is meant; without it the confirmation would be for a payment
  // beside the orders.
  const confirm = { action: 'pay_confirm', id, ok: true, order_id };
  const stranger = await signIn('leader2');
  // The answer is 404 and not 403, so a leader of another team does not even learn that there is
  // such a visitor.
  expect((await stranger.post('/presentation/gate.php', confirm)).status).toBe(404);
  // A visitor with a waiting order cannot be deleted; at the end of this test, when nothing waits,
  // it works.
  expect((await ibo.post('/presentation/gate.php', { action: 'visitor_delete', id })).status).toBe(409);
  expect((await leader.post('/presentation/gate.php', confirm)).success).toBe(true);
  expect((await ibo.post('/presentation/gate.php', confirm)).status).toBe(409);
  const order = await database.row(
    sql`select id, status, decided_by from presentation_orders where visitor_id = ${id}`,
  );
  // Decided by the leader, not by `ibo`, whose later confirmation was refused.
  expect(order).toMatchObject({ status: 'approved', decided_by: leader.id });

  // Of two who decide at once, one is told that the other was quicker; what was paid before stays paid.
  for (let round = 0; round < 3; round++) {
    // A new order in each round, since one that is decided cannot be raced for again.
    await browser.show('/g/ibo/buy-1');
    await browser.send('gate_pay');
    const next = (await visitorOf('Abel Tadesse')).order_id;
    // `openOrder` locks the visitor first and then the order. The slower request waits, then finds
    // the order decided and gets 409. Taking the locks in another order could leave the two
    // waiting for each other.
    const both = await Promise.all([
      ibo.post('/orders/action.php', { action: 'reject', id: next, reason: 'Not received' }),
      leader.post('/presentation/gate.php', { ...confirm, order_id: next }),
    ]);
    // Sorted, because either may win.
    expect(both.map(({ status }) => status).sort()).toEqual([200, 409]);
    // Also when the refusal wins: `endOrder` looks for the latest approved order, and the one
    // confirmed by the leader above is still there.
    expect((await visitorOf('Abel Tadesse')).pay_status).toBe('paid');
  }

  // A follow-up stands in the agenda, whoever comes through which screen.
  const next_followup = '2027-06-01 10:00:00';
  // Local time, so 10:00 has to come back as 07:00Z below.
  const status = { action: 'status', id, status: 'thinking', next_followup, notes: 'Evenings' };
  expect((await ibo.post('/presentation/gate.php', status)).success).toBe(true);
  const saved = { status: 'thinking', notes: 'Evenings', next_followup: '2027-06-01T07:00:00.000Z' };
  expect(await visitorOf('Abel Tadesse')).toMatchObject(saved);
  const prospect = await database.row(
    sql`select next_at from prospects where owner_id = ${ibo.id} and phone_key = '922334455'`,
  );
  // The visitor's sheet and the prospect in the agenda must name the same moment, though the date
  // was entered in one place.
  expect(prospect?.next_at).toBe(saved.next_followup);
  // Who wants no more is called no more, whichever list one works with; until it turns out otherwise.
  for (const [status, next_followup, became] of [
    ['not_interested', null, 'not_joined'],
    ['joined', null, 'joined'],
    ['interested', null, 'called'],
  ]) {
    // Just the status is sent. With "not interested", the follow-up saved above has to disappear
    // by itself.
    await ibo.post('/presentation/gate.php', { action: 'status', id, status });
    const { prospect_id, ...visitor } = await visitorOf('Abel Tadesse');
    expect(visitor).toMatchObject({ status, next_followup });
    // The words differ between the two lists: who is `interested` as a visitor is `called` as a
    // prospect.
    expect(await ibo.get(`/prospect/activity.php?id=${prospect_id}`)).toMatchObject({ prospect: { status: became } });
    if (became !== 'called') continue;
    // Now the other way round: an outcome entered with the prospect has to change the visitor.
    await ibo.post('/prospect/activity.php', { action: 'outcome', id: prospect_id, result: 'joined' });
    expect(await visitorOf('Abel Tadesse')).toMatchObject({ status: 'joined' });
  }

  expect((await ibo.post('/presentation/gate.php', { action: 'visitor_delete', id })).success).toBe(true);
  expect(await visitorOf('Abel Tadesse')).toBeUndefined();
  // Orders keep their own copy of the name, and `ordersFor` joins the visitor loosely, so an order
  // can be read after its visitor is deleted.
  expect((await ibo.get(`/orders/list.php?id=${order?.id}`)).data.order.full_name).toBe('Abel Tadesse');
});

/** What the form to pay has in it, to send it again after its answer was lost. */
const paymentForm = async (browser: ReturnType<typeof openBrowser>, offer: number) => {
  const form = (await browser.show(`/g/ibo/buy-${offer}`))
    .split('<form')
    .find((each) => each.includes('/gate_pay.php'));
  // `slice(1)` drops the whole match and leaves pairs of name and value, as `Object.fromEntries`
  // wants them.
  const fields = [...(form ?? '').matchAll(/type="hidden" name="(\w+)" value="([^"]*)"/g)].map((at) => at.slice(1));
  // The form's own `order_id` comes later and wins where it has one. Otherwise the empty one stays
  // and keeps `send` from filling in a number from the page.
  return { order_id: '', ...Object.fromEntries(fields) }; // not that of the page which is shown by then
};
/**
 * Oldest first, so a test can tell by the place which order is which.
 */
const ordersOf = (id: number) =>
  database.rows(sql`
    select id, status, email, paid_to, amount, pay_ref, reject_reason from presentation_orders where visitor_id = ${id} order by id`);
/** As if what was said had been read. */
const readOn = () => database.rows(sql`update tries set since = since - interval '3 seconds' where key like 'told %'`);

test('a payment is one order with its last words until somebody has decided, also when every answer is lost', async () => {
  const browser = await register('Ruth Alemu', '0911667788');
  const form = await paymentForm(browser, 1);
  const pay = (words: Row = {}) => browser.send('gate_pay', { ...form, pay_ref: 'RUTH-1', ...words });
  // Three at once from one form, as when a button is pressed again and again. They have to become
  // one order, whichever is stored first.
  await Promise.all([pay(), pay(), pay({ paid_to: 'telebirr' })]);
  await pay({ email: 'ruth@example.org', paid_to: 'CBE' });
  const { id, order_id } = await visitorOf('Ruth Alemu');
  const once = { id: order_id, status: 'pending', email: 'ruth@example.org', paid_to: 'CBE', amount: 1500 };
  expect(await ordersOf(id)).toMatchObject([once]);

  // What was ordered keeps its price; what is ordered now has the one that the buyer is told.
  await database.rows(sql`update presentation_offers set price = 1800 where id = 1`);
  // The order was made at 1,500, so sending its form again keeps that sum, though the offer now
  // costs 1,800.
  await pay({ paid_to: 'telebirr' });
  expect(await ordersOf(id)).toMatchObject([{ ...once, paid_to: 'telebirr' }]);
  const act = (fields: Row) => ibo.post('/orders/action.php', { id: order_id, ...fields });
  // The first answer was lost, and the reason put right; the same once more is nothing new.
  await act({ action: 'reject', reason: 'Not fuond' });
  // No order is named, so this confirms money beside the refused order. The next refusals must not
  // overwrite it.
  await ibo.post('/presentation/gate.php', { action: 'pay_confirm', id, ok: true, amount: 700 }); // in cash, since
  // The first of these changes the reason, which `openOrder` allows to the member who refused. The
  // second finds status and reason alike, and `decideOrder` returns before it writes or tells
  // anything.
  for (const reason of ['Not found', 'Not found']) await act({ action: 'reject', reason });
  // `endOrder` leaves the visitor's payment alone when the order was already rejected; else the
  // 700 paid since would be lost with the corrected reason.
  expect(await visitorOf('Ruth Alemu')).toMatchObject({ pay_status: 'paid', pay_amount: 700 });
  expect(await ordersOf(id)).toMatchObject([{ status: 'rejected', reject_reason: 'Not found' }]);
  const refusals = await database.rows(sql`
    select body from prospect_entries join presentation_visitors v using (prospect_id)
    where v.id = ${id} and detail->>'event' = 'unpaid' order by prospect_entries.id`);
  // Two entries for three refusals: the corrected reason is told, the repeated one is not.
  expect(refusals).toEqual([{ body: 'Not fuond' }, { body: 'Not found' }]);
  await pay({ pay_ref: 'RUTH-2' });
  // After a refusal the same form brings the same order back to waiting, with the new number,
  // instead of making a second.
  expect(await ordersOf(id)).toMatchObject([{ id: order_id, status: 'pending', pay_ref: 'RUTH-2' }]);
  await act({ action: 'approve', code: 'ADD-777' });
  // After the approval the answer is friendly, but the number stays that which was approved.
  expect(await pay({ pay_ref: 'RUTH-3' })).toMatchObject({ success: true });
  expect(await ordersOf(id)).toMatchObject([{ status: 'approved', pay_ref: 'RUTH-2' }]);
  expect(browser.page()).toContain('Your payment is confirmed');

  const other = await register('Marta Alemu', '0911667799');
  // `price` is what the buyer had seen before it changed. `ruth 2` is to be recognised as
  // `RUTH-2`, in spite of case and hyphen.
  const seen = { ...(await paymentForm(other, 1)), price: '1500', pay_ref: 'ruth 2' };
  // The buyer is stopped once for the price and once for the used number, and may then go on.
  // `readOn` moves the time of each warning back by three seconds, since a form that comes again
  // at once does not count as an answer to it.
  expect((await other.send('gate_pay', seen)).errors.price).toMatch('now costs 1,800 ETB; you had seen 1,500 ETB');
  await readOn();
  expect((await other.send('gate_pay', seen)).errors.pay_ref).toMatch('was used before');
  await readOn();
  expect(await other.send('gate_pay', seen)).toMatchObject({ success: true });
  const [order] = (await ibo.get('/orders/list.php?tab=wait&scope=mine')).data.orders;
  // It is accepted at the new price, but the member sees in whose order the number stood before.
  expect(order).toMatchObject({ amount: 1800, pay_ref: 'ruth 2', used_in: expect.stringMatching(/: Ruth Alemu · P-/) });
  // Later tests count on 1,500 again.
  await database.rows(sql`update presentation_offers set price = 1500 where id = 1`);
});

test('another browser with the same number pays for itself; what was refused is put right there, what waits is withdrawn', async () => {
  const [phone, name] = ['0911667733', 'Helen Girma'];
  const pay = async (browser: ReturnType<typeof openBrowser>) => {
    await browser.show('/g/ibo/buy-1');
    expect(await browser.send('gate_pay', { receipt: await receipt() })).toMatchObject({ success: true });
  };
  const first = await register(name, phone);
  await pay(first);
  const { id, order_id } = await visitorOf(name);
  const other = await register('Somebody else', phone);
  // A browser that knows just the number makes its own order instead of changing the one that is
  // there; both belong to one visitor.
  await pay(other);
  const statuses = async () => (await ordersOf(id)).map(({ status }) => status);
  expect(await statuses()).toEqual(['pending', 'pending']);
  // The number alone changes nothing of the other's order.
  for (const script of ['gate_pay', 'gate_withdraw'])
    await other.send(script, { order_id, pay_ref: 'MINE' }, 'gate_pay');
  expect((await ordersOf(id))[0]).toMatchObject({ id: order_id, status: 'pending', pay_ref: '' });

  await ibo.post('/orders/action.php', { action: 'reject', id: order_id, reason: 'The photo is too dark' });
  expect(await first.show('/g/ibo/order')).toContain('The photo is too dark');
  await first.send('gate_pay', { pay_ref: 'HELEN-1' });
  // The empty object fits whatever the second order is, but the array still demands exactly two.
  expect(await ordersOf(id)).toMatchObject([{ status: 'pending', pay_ref: 'HELEN-1', reject_reason: '' }, {}]);
  expect(first.page()).toContain('Your payment is being checked');
  // The same payment is not taken for a second one.
  const third = await register(name, phone);
  const again = { ...(await paymentForm(third, 1)), pay_ref: 'helen 1' };
  // The number is the same but for its case and the hyphen, and that payment still waits, so the
  // third browser is told so and no order is made.
  expect((await third.send('gate_pay', again)).errors.pay_ref).toContain('Your payment is being checked');
  expect(await statuses()).toEqual(['pending', 'pending']);

  await first.send('gate_withdraw');
  // A withdrawn order is stored as `rejected`. That nobody is signed in is what makes `endOrder`
  // speak of a withdrawal and not of a refusal.
  expect(await statuses()).toEqual(['rejected', 'pending']);
  expect(await first.show('/g/ibo/order')).not.toContain('P-');
  const [told] = (await ibo.get('/notifications/list.php')).data;
  expect(told.title).toMatch(/^↩️ Order P-\d+ was withdrawn: Helen Girma$/);
  const { prospect_id } = await visitorOf(name);
  const { timeline } = await ibo.get(`/prospect/activity.php?id=${prospect_id}`);
  expect(timeline[0].body).toMatch(/^↩️ Withdrew their order/);
  // One order is withdrawn, but the other still waits, and a waiting order decides the state.
  // After the second withdrawal nothing was ever paid, so it becomes `none`.
  expect(await visitorOf(name)).toMatchObject({ pay_status: 'pending' });
  await other.show('/g/ibo/order');
  await other.send('gate_withdraw');
  expect(await visitorOf(name)).toMatchObject({ pay_status: 'none' });
});

test('two payments from two tabs are two orders, each with its own receipt, decided one after the other', async () => {
  const browser = await register('Hana Girma', '0911667711');
  // Both forms are read before either is sent, as with two open tabs; each has its own hidden
  // fields.
  const tabs = [await paymentForm(browser, 1), await paymentForm(browser, 3)];
  for (const [place, form] of tabs.entries())
    await browser.send('gate_pay', { ...form, pay_ref: `HANA-${place}`, receipt: await receipt() });
  const { id, order_id, pay_amount } = await visitorOf('Hana Girma');
  const orders = await ordersOf(id);
  // While several wait, the visitor's sheet shows the oldest.
  expect(orders).toMatchObject([{ id: order_id, amount: pay_amount, pay_ref: 'HANA-0' }, { pay_ref: 'HANA-1' }]);
  const receipts = await database.rows(sql`select distinct receipt from presentation_orders where visitor_id = ${id}`);
  expect(receipts).toHaveLength(2);
  for (const { ref } of (await ibo.get('/orders/list.php?tab=wait&scope=mine')).data.orders.slice(0, 2))
    expect(browser.page()).toContain(ref);

  // A third tab tells of the same payment; a wrong letter is put right until somebody has decided.
  await browser.send('gate_pay', { ...tabs[0], client_id: 'a'.repeat(32), pay_ref: 'hana 0' });
  // Its time was over: whoever puts it right waits again.
  const endTime = sql`update presentation_orders set status = 'expired', held_until = now() where id = ${order_id}`;
  await database.rows(endTime);
  // Whoever corrects an expired order makes it wait again with new time, so more than a minute
  // must remain.
  await browser.send('gate_pay', { order_id, pay_ref: 'HANA-7' });
  const { order: held } = (await ibo.get(`/orders/list.php?id=${order_id}`)).data;
  expect([held.status, held.remaining_sec > 60]).toEqual(['pending', true]);
  const was = JSON.stringify({ pay_ref: 'HANA-0' });
  // This and the next request bring the first number again, from pages older than the correction.
  // Neither may undo `HANA-7`.
  await browser.send('gate_pay', { order_id, pay_ref: 'HANA-0', was, receipt: await receipt() });
  await browser.send('gate_pay', { ...tabs[0], pay_ref: 'HANA-0', receipt: await receipt() });
  expect(await ordersOf(id)).toMatchObject([{ pay_ref: 'HANA-7' }, { pay_ref: 'HANA-1' }]);

  // Nobody decides by the number that was put right since they have read it.
  const seen = { order_id, amount: 1500, pay_ref: 'HANA-0' };
  // What a member had read before the correction. Each of the three ways to decide has to compare
  // it and name the present sum and number; none of them may decide.
  for (const [path, decision] of [
    ['/presentation/gate.php', { action: 'pay_confirm', id, ok: false }],
    ['/orders/action.php', { action: 'reject', id: order_id, reason: 'Not found' }],
    ['/orders/action.php', { action: 'approve', id: order_id, code: 'ADD-1' }],
  ] as const)
    expect((await ibo.post(path, { ...decision, was: seen })).message).toContain('It is now: 1,500 ETB · HANA-7');

  const confirm = (order: number) =>
    ibo.post('/presentation/gate.php', { action: 'pay_confirm', id, ok: true, order_id: order });
  await confirm(order_id);
  // The first is paid, but the visitor still counts as pending, and sheet, sum and receipt pass on
  // to the second order.
  expect(await visitorOf('Hana Girma')).toMatchObject({
    pay_status: 'pending',
    order_id: orders[1]?.id,
    pay_amount: orders[1]?.amount,
    has_receipt: true,
  });
  await confirm(orders[1]?.id);
  expect(await visitorOf('Hana Girma')).toMatchObject({ pay_status: 'paid', order_id: null });
});

test('who watches, orders and pays alone still waits for a call, and has not joined by that', async () => {
  const phone = '+251944556600';
  const browser = await register('Selam Girma', phone);
  await browser.send('gate_path', { path: 'both' });
  // Goes on until the page offers no further step, so the test does not depend on how many there
  // are.
  while (browser.page().includes('/gate_step.php')) await browser.send('gate_step');
  const { id } = await prospectWith(phone);
  // Whether this prospect stands among those whom the member has yet to call today.
  const waits = async () =>
    (await ibo.get('/prospect/activity.php?action=today')).uncalled.some((row: Row) => row.id === id);
  expect([await prospectWith(phone), await waits()]).toMatchObject([{ status: 'progress' }, true]);
  expect(await prospectWith(phone)).not.toHaveProperty('called');

  await browser.show('/g/ibo/buy-1');
  await browser.send('gate_pay');
  const { id: visitor, order_id } = await visitorOf('Selam Girma');
  // Another sum than was ordered, with cents and as text. It is kept beside the ordered one, and
  // whoever reads the order gets the sum that was paid.
  await ibo.post('/presentation/gate.php', {
    action: 'pay_confirm',
    id: visitor,
    ok: true,
    order_id,
    amount: '500.50',
  });
  expect(await prospectWith(phone)).toMatchObject({ status: 'progress', heat: 'hot' });
  expect(await waits()).toBe(true);
  const { ai } = await ibo.post('/prospect/activity.php', { action: 'ai', id });
  expect(ai.next_step).toBe('The payment is confirmed: call and register them today.');
  // Everybody reads what was really paid.
  expect((await ibo.get(`/orders/list.php?id=${order_id}`)).data.order.amount).toBe(500.5);
  expect(await browser.show('/g/ibo/order')).toContain('500.50 ETB');
  expect((await timelineOf(phone)).join()).toContain('500.50 ETB');

  // The call that the member notes takes the prospect off the list; the payment did not.
  await ibo.post('/prospect/activity.php', { action: 'contact', id, channel: 'call' });
  expect([(await prospectWith(phone)).called, await waits()]).toEqual([true, false]);
});

test('who has only looked at prices has paid what the member says, and a mistake can be taken back', async () => {
  const browser = await register('Meron Tesfaye', '0911889900');
  for (const offer of [1, 2]) {
    await browser.show('/g/ibo/prices');
    await browser.send('gate_choose', { offer: String(offer) });
  }
  const { id, price, pay_status } = await visitorOf('Meron Tesfaye');
  // Two offers are chosen, so the sum is above the 1,500 of the first, but choosing alone is not
  // yet a payment.
  expect([price > 1500, pay_status]).toEqual([true, 'none']);
  const gate = (action: string, more: Row = {}) => ibo.post('/presentation/gate.php', { action, id, ...more });
  // There is no order to take a sum from, and the prices looked at are not taken for it: the
  // member must enter one.
  expect((await gate('pay_confirm', { ok: true })).errors.amount).toBe('Enter what was really paid');
  // The comma separates thousands: this is 1000, not 1.
  await gate('pay_confirm', { ok: true, amount: '1,000' });
  expect(await visitorOf('Meron Tesfaye')).toMatchObject({ pay_status: 'paid', pay_amount: 1000, can_undo: true });
  expect(await prospectWith('+251911889900')).toMatchObject({ status: 'progress' });
  expect(await gate('pay_undo')).toMatchObject({ success: true });
  expect(await visitorOf('Meron Tesfaye')).toMatchObject({ pay_status: 'none', pay_amount: null, can_undo: false });
  expect(await prospectWith('+251911889900')).toMatchObject({ status: 'progress' });

  // An order waits again; what went on since stands.
  await browser.show('/g/ibo/buy-1');
  await browser.send('gate_pay');
  const { order_id } = await visitorOf('Meron Tesfaye');
  // Less than the 1,500 ordered. Taking it back has to remove this sum again, as the check of
  // `pay_amount` below shows.
  await gate('pay_confirm', { ok: true, order_id, amount: 1200 });
  expect(await visitorOf('Meron Tesfaye')).toMatchObject({ pay_amount: 1200, order_id: null });
  expect(await gate('pay_undo', { ago: 60 })).toMatchObject({ status: 409 }); // it was for the first confirmation
  await gate('pay_undo');
  // `reopenOrder` clears the sum paid, so the ordered 1,500 counts again, and the order waits
  // under its old number.
  expect(await visitorOf('Meron Tesfaye')).toMatchObject({ pay_status: 'pending', pay_amount: 1500, order_id });
  await gate('pay_confirm', { ok: true, order_id });
  // Moves the prospect on after the confirmation. `canUndo` compares their status with what it
  // became then; since it differs, the payment can no longer be taken back.
  await database.rows(sql`update prospects set status = 'ibo' where phone = '+251911889900'`);
  expect((await visitorOf('Meron Tesfaye')).can_undo).toBe(false);
  expect(await gate('pay_undo')).toMatchObject({ status: 409 });
});

test('an appointment stands until the member has dealt with it, and notes alone change nothing about it', async () => {
  const browser = await register('Hana Girma', '0944556677');
  const book = async () => {
    await browser.show('/g/ibo/talk');
    const [, name = '', time = ''] = /name="(time [\d-]+)" value="([\d:]+)"/.exec(browser.page()) ?? [];
    await browser.send('gate_book', { day: name.slice(5), [name]: time });
    return visitorOf('Hana Girma');
  };
  const { id, appointment_at, next_followup } = await book();
  const save = (values: Row) => ibo.post('/presentation/gate.php', { action: 'status', id, ...values });
  // Fields that are not sent stay as they are: the appointment must outlive a change to the notes.
  await save({ notes: 'Evenings' });
  expect(await visitorOf('Hana Girma')).toMatchObject({ notes: 'Evenings', appointment_at, next_followup });
  // Beside what the member had planned, the visitor's wish stands second.
  await database.rows(sql`update prospects set alt_at = next_at + interval '1 hour' where phone_key = '944556677'`);
  // An empty text, unlike a missing field, clears the follow-up, and with it the visitor's wish
  // that stands second.
  await save({ next_followup: '' });
  expect(await database.rows(sql`select alt_at from prospects where phone_key = '944556677'`)).toEqual([
    { alt_at: null },
  ]);
  const none = { notes: 'Evenings', appointment_at: null, next_followup: null };
  expect(await visitorOf('Hana Girma')).toMatchObject(none);
  expect(await browser.show('/g/ibo/talk')).not.toContain('Your appointment');

  await book();
  // A piece of SQL and not a value: each statement that contains it works out the time for itself.
  const past = sql`now() - interval '1 hour'`;
  await database.rows(sql`update presentation_visitors set appointment_at = ${past} where id = ${id}`);
  await database.rows(sql`update prospects set next_at = ${past} where phone_key = '944556677'`);
  // That its time is over does not end an appointment. It ends when the prospect is marked as
  // dealt with, which the update below does.
  expect((await visitorOf('Hana Girma')).appointment_at).not.toBeNull();
  await database.rows(sql`update prospects set done_from = 'new' where phone_key = '944556677'`);
  expect(await visitorOf('Hana Girma')).toMatchObject(none);
});

test('a link tells a group from a member, and a blocked member’s is closed kindly', async () => {
  // Does not follow redirects, since where a link leads is the very thing to check. Where there is
  // none, the heading of the page stands for it.
  const follow = async (path: string) => {
    const response = await fetch(`${address}/g/${path}`, { redirect: 'manual', headers: { 'accept-language': 'en' } });
    return [response.status, response.headers.get('location') ?? /<h1>([^<]+)/.exec(await response.text())?.[1]];
  };
  // The same path serves both kinds of link: sixteen hexadecimal characters are taken for a
  // group's code, other words for a member's handle.
  expect(await follow('0123456789abcdef')).toEqual([302, '/join-group?c=0123456789abcdef']);
  expect(await follow('ibo')).toEqual([200, 'See what we do, in a few minutes']);
  expect(await follow('nobody-here')).toEqual([404, 'This link does not work']);
  const trainee = await signIn('trainee');
  // This is not put back: the trainee stays blocked for the tests that follow.
  await database.rows(sql`update members set status = 'blocked' where id = ${trainee.id}`);
  expect(await follow('trainee')).toEqual([403, '🔒 This page is closed for now']);

  // Who has paid still sees that, and who calls now.
  const buyer = await register('Meron Tilahun', '0911 33 44 55');
  await buyer.show('/g/ibo/buy-1');
  await buyer.send('gate_pay', { receipt: await receipt() });
  const become = (status: string) => database.rows(sql`update members set status = ${status} where id = ${ibo.id}`);
  await become('blocked');
  const page = await buyer.show('/g/ibo');
  // Put back before the checks, so that one that fails does not leave the member blocked for the
  // rest of the tests.
  await become('active');
  expect(page).toContain('Your payment is being checked');
  expect(page).toContain('ሰላማዊት ተስፋዬ checks it');
  // The buyer can read how things stand, but has nothing left to send.
  expect(page).not.toContain('<form');
});

test('folders show their photos on the page when their owner wants it', async () => {
  const browser = await register('Sara Alemu', '0933445566');
  const page = await browser.show('/g/ibo/company');
  const pictures = [...page.matchAll(/<img src="(\/api[^"]+)"/g)].map(([, path = '']) => path.replaceAll('&#38;', '&'));
  expect(pictures).toHaveLength(3);
  expect((await fetch(address + pictures[0])).headers.get('content-type')).toBe('image/webp');
  // Another team's leader may open a folder to all members, not put it before this member's visitors.
  const owned = (handle: string) =>
    database.rows(sql`
      update document_folders set is_global = true, owner_id = (select id from members where handle = ${handle})
      where show_in_pres`);
  // The folders are open to all members, but their owner is from another team, and that alone
  // keeps them from this page. With the own leader as owner they appear.
  await owned('leader2');
  expect(await browser.show('/g/ibo/company')).not.toContain('gate_file');
  await owned('leader');
  expect(await browser.show('/g/ibo/company')).toContain('gate_file');
  await database.rows(sql`update document_folders set show_in_pres = false`);
  expect(await browser.show('/g/ibo/company')).not.toContain('gate_file');
  // The link from before is dead as well: switching a folder off closes its pictures, not just the
  // page's view of them.
  expect((await fetch(address + pictures[0])).status).toBe(404);
});

test('a leader changes the presentation for their own team alone, and has the ready-made one back without their steps', async () => {
  // Asks `stepsFor` directly, so that the teams can be compared without registering a visitor in
  // each.
  const titles = async (handle: string) => {
    const { id } = (await database.row(sql`select id from members where handle = ${handle}`)) as Row;
    return (await stepsFor(database, id, 'both', 'en')).map(({ title }) => title);
  };
  const keep = (table: string, action: string, fields: Row) =>
    leader.post(`/admin/tables/${table}.php`, { action, ...fields });
  const readyMade = await titles('ibo');
  const [main] = await database.rows(sql`select id from presentation_steps order by id`);
  // This step belongs to the ready-made presentation, so for a leader it does not exist: changing
  // it would change it for other teams.
  expect((await keep('presentation_steps', 'save', { id: main?.id, title_en: 'Mine', was: '' })).status).toBe(404);
  await keep('team_presentation', 'take_over', { id: leader.id });
  // Taking over copies the steps, so at first nothing looks different.
  expect(await titles('ibo')).toEqual(readyMade);
  // Who simply adds a step keeps the others, too.
  await database.rows(sql`delete from presentation_steps where owner_id = ${leader.id}`);
  // The leader has no steps of their own at this moment. If the new one alone were stored, it
  // would replace the whole presentation; so the ready-made ones are copied with it.
  expect((await keep('presentation_steps', 'save', { title_en: 'Our team' })).success).toBe(true);
  expect(await titles('ibo')).toEqual([...readyMade, 'Our team']);
  // The other team still sees the ready-made steps.
  expect(await titles('leader2')).toEqual(readyMade);
  const become = (status: string) => database.rows(sql`update members set status = ${status} where id = ${leader.id}`);
  await become('blocked');
  // The steps of a blocked leader do not count, and the team falls back to the ready-made ones
  // until the leader is active again.
  expect(await titles('ibo')).toEqual(readyMade);
  await become('active');
  await database.rows(sql`delete from presentation_steps where owner_id = ${leader.id}`);
  expect(await titles('ibo')).toEqual(readyMade);
});

test('where nothing is shown, the member’s word takes its place', async () => {
  // Takes away the steps of everybody and does not bring them back, so a test that needs them has
  // to stand before this one.
  await database.rows(sql`delete from presentation_steps`);
  const browser = await register('Mulu Haile', '0955667788');
  expect(browser.page()).toMatch(/will tell you about it in person/);
  // Neither the choice of a path nor the closing words may appear, as both would speak of films
  // that are not there.
  expect(browser.page()).not.toMatch(/What interests you|That was all/);
});
