/*
 * Tries the admin pages over HTTP against a running test server and its database. Two made-up
 * tables are registered and created first: `shelves` with many kinds of fields, and `gardens`,
 * whose rows belong to their owners. The helpers send forms, sign in and read pages back as a
 * browser would, and the tests then compare the answers with what the database holds. The tests
 * share one database and build on their order: the early ones expect `shelves` to be empty, and
 * whoever changes the admin's role or password puts it back.
 */
import { expect, test, vi } from 'vitest';
import type { Row } from '../core/database';
import { hashOf } from '../core/http';
import { endSessions } from '../core/members';
import { sql } from '../core/sql';
import { fieldsIn } from '../core/testForm';
import { startTestServer } from '../core/testServer';
import { adminTable } from './tables';

// A field with `eachLanguage` is sent once per language, as `name_am` or `plan_om`, and is kept in
// `shelf_texts`. The others are columns of `shelves` itself. With `orLink`, a file field also
// takes an address, sent as `plan_am_link`.
adminTable('shelves', {
  title: 'Shelves',
  fields: {
    room: { label: 'Room', type: 'choice', choices: { hall: 'Hall', yard: 'Yard' }, required: true },
    width: { label: 'Width', type: 'sum', most: 300 },
    open: { label: 'Open', type: 'flag' },
    name: { label: 'Name', type: 'text', required: true, eachLanguage: true, longest: 20 },
    plan: {
      label: 'Plan',
      type: 'file',
      kinds: ['image'],
      megabytes: 1,
      orLink: true,
      nameIn: 'file',
      eachLanguage: true,
    },
  },
  columns: { room: true, width: true },
  texts: { table: 'shelf_texts', of: 'shelf_id' },
  ordered: 'room',
  actions: {
    open: {
      label: 'Open it',
      // Once the shelf is open the action no longer applies to it. The test below taps twice and
      // expects the second tap to end on the same page as the first.
      of: (row) => !row.open,
      run: ({ db }, row) => db.rows(sql`update shelves set open = true where id = ${row.id}`),
    },
  },
});

// Kept by leaders, too: each their own.
adminTable('gardens', {
  title: 'Gardens',
  may: ({ role }) => ['leader', 'super_admin'].includes(role),
  fields: { name: { label: 'Name', type: 'text', required: true } },
  columns: { name: true },
  // Ownership goes by the full name, which is what the rows below are filled with. Moving a row up
  // or down must also keep within this selection.
  rows: (_, me) => sql`select * from gardens where owner = ${me.full_name} order by place`,
  ordered: true,
});

const { address, database, signIn } = await startTestServer();
// `open` has no default, so a false in the tests was written by the save. The cascade takes a
// shelf's texts away with it, which the removal test relies on.
await database.script(`
  create table shelves (id int generated always as identity primary key, place int not null, room text, width numeric, open boolean);
  create table shelf_texts (shelf_id int references shelves on delete cascade, language text, name text, plan text, file text,
    primary key (shelf_id, language))`);

const host = new URL(address).host;
/**
 * The origin a browser would send from these pages. `send` uses it unless a test passes other
 * headers, so a test of foreign origins has to replace it.
 */
const ours = { origin: address };

/**
 * Posts a form and lays status, cookie and the fields of the JSON answer into one object, so that
 * one `toMatchObject` can check them together. Undefined fields are left out, as `FormData` would
 * turn them into the word "undefined".
 */
async function send(path: string, fields: Row, cookie = '', headers: Record<string, string> = ours) {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) if (value !== undefined) form.append(name, value);
  const response = await fetch(`${address}/admin/${path}`, {
    method: 'POST',
    headers: { accept: 'application/json', 'accept-language': 'en', cookie, ...headers },
    body: form,
  });
  return {
    status: response.status,
    cookie: response.headers.get('set-cookie'),
    ...((await response.json()) as Row),
  } as Row;
}
/**
 * `cookie` is cut down to the name and value that go back to the server, and `rules` keeps the
 * whole header with its attributes. A refused sign-in gives an empty `cookie`.
 */
async function enter(identifier = 'admin', headers?: Record<string, string>) {
  const answer = await send('sign-in', { identifier, password: 'demo1234' }, '', headers);
  return { ...answer, cookie: answer.cookie?.split(';')[0] ?? '', rules: answer.cookie } as Row;
}
const show = async (path: string, cookie = '') =>
  (await fetch(`${address}/admin/${path}?lang=en`, { headers: { cookie } })).text();
/**
 * Stands in the page that is shown to somebody who is not let in, so finding it means that the
 * cookie did not open the page.
 */
const signInForm = 'action="/admin/sign-in';

/**
 * Reads the fields out of the page itself, hidden ones such as `version` included. A form fetched
 * before a change therefore stays as old as a tab left open, which the tests of conflicts need.
 */
const formOf = async (id: number | 'new', cookie: string, action?: 'save' | 'remove'): Promise<Row> =>
  fieldsIn(await show(`shelves/${id}`, cookie), action);
const shelves = () => database.rows(sql`select id, room, width, open from shelves order by room, place`);

test('only super admins come in, with a cookie for these pages alone', async () => {
  const { cookie, rules, page } = await enter('admin', { ...ours, referer: `${address}/admin/shelves?lang=en` });
  expect(rules).toMatch(/^admin=[0-9a-f]{64}; Path=\/admin\/; HttpOnly; SameSite=Strict$/);
  expect(page).toBe('/admin/shelves?lang=en');
  expect(await show('', cookie)).toContain('Shelves');
  // Behind a proxy that reports https, the cookie must be marked `Secure`. The origin has to
  // change along with it, because it is compared with the address of the site.
  const secure = await enter('admin', { origin: `https://${host}`, 'x-forwarded-proto': 'https' });
  expect(secure.rules).toMatch(/; Secure$/);

  // Shows that a refused sign-in leaves no session behind, besides giving no cookie.
  const count = () => database.row(sql`select count(*) from sessions`);
  const before = await count();
  expect(await enter('ibo')).toMatchObject({ status: 403, cookie: '' });
  expect(await count()).toEqual(before);
  // One stranger has no session, the other a valid one without the role. Both see the sign-in
  // form, but a post tells them apart: 401 for the first, 403 for the second.
  for (const stranger of ['', `admin=${(await signIn('ibo')).token}`]) {
    for (const path of ['', 'shelves', 'shelves/new']) expect(await show(path, stranger)).toContain(signInForm);
    expect((await send('shelves', { action: 'save', room: 'hall', name_am: 'x' }, stranger)).status).toBe(
      stranger ? 403 : 401,
    );
  }
  const leader = await signIn('leader');
  expect((await leader.post('/admin/tables/shelves.php', { action: 'save', room: 'hall', name_am: 'x' })).status).toBe(
    403,
  );
  expect(await shelves()).toEqual([]);
});

test('a table may be kept by others, each their own rows', async () => {
  // The order of the insert makes rows 1 and 2 the first leader's and 3 and 4 the second's, with
  // places 1 and 2 for both.
  await database.script(`
    create table gardens (id int generated always as identity primary key, place int, name text, owner text);
    insert into gardens (place, name, owner) select place, 'Garden ' || place, full_name
    from members, generate_series(1, 2) place where handle in ('leader', 'leader2') order by handle, place`);
  const { cookie } = await enter('leader');
  expect(await show('', cookie)).not.toContain('Shelves');
  // A table that is closed to this role is answered with the same words as one that does not
  // exist.
  for (const path of ['shelves', 'team_presentation/3'])
    expect(await show(path, cookie)).toContain('This is no longer there.');
  expect((await show('gardens', cookie)).match(/Garden \d/g)).toEqual(['Garden 1', 'Garden 2']);
  // Row 4 belongs to the other leader, so it is not found, whatever the action.
  for (const action of ['save', 'up', 'remove'])
    expect((await send('gardens', { action, id: 4, name: 'x', was: '' }, cookie)).status).toBe(404);
  expect(await show('gardens/4', cookie)).toContain('‹ Gardens</a><p>This is no longer there.');
  // What lies between them belongs to somebody else.
  await send('gardens', { action: 'down', id: 1 }, cookie);
  expect((await show('gardens', cookie)).match(/Garden \d/g)).toEqual(['Garden 2', 'Garden 1']);
  expect((await send('gardens', { action: 'save', id: 1, name: 'Mine', was: '' }, cookie)).status).toBe(200);
  // By id, rows 3 and 4 still bear their names: neither the refused actions nor the leader's own
  // save has touched them.
  expect((await database.rows(sql`select name from gardens order by id`)).map(({ name }) => name)).toEqual([
    'Mine',
    'Garden 2',
    'Garden 1',
    'Garden 2',
  ]);
});

test('the app opens these pages signed in, with a ticket that is good once and as long as its session', async () => {
  const app = await signIn('admin');
  const ticketOf = async () => (await app.post('/admin/ticket.php', {})).ticket;
  // Redirects are not followed, since the cookie comes with the redirect itself. An empty string
  // means that the ticket opened nothing.
  const enter = async (ticket: string, method = 'GET') => {
    const answer = await fetch(`${address}/admin/enter?lang=en&ticket=${ticket}`, { method, redirect: 'manual' });
    return answer.headers.get('set-cookie')?.split(';')[0] ?? '';
  };
  const ticket = await ticketOf();
  // A HEAD request, as link checkers send, must not use up the ticket: the GET after it still gets
  // a cookie.
  await enter(ticket, 'HEAD');
  const cookie = await enter(ticket);
  expect(await show('shelves', cookie)).toContain('<h1>Shelves');
  // The pages get a session of their own, so the app's token does not end up in the browser's
  // cookie.
  expect(cookie).not.toContain(app.token);
  expect(await enter(ticket)).toBe('');

  const late = await ticketOf();
  await database.rows(sql`update admin_tickets set expires_at = now()`);
  expect(await enter(late)).toBe('');
  const last = await ticketOf();
  // Logging out in the app ends two things at once: the ticket not used yet, and the page session
  // that an earlier ticket opened.
  await app.post('/auth/logout.php', {});
  expect(await enter(last)).toBe('');
  expect(await show('shelves', cookie)).toContain(signInForm);
  expect((await (await signIn('ibo')).post('/admin/ticket.php', {})).status).toBe(403);
});

test('a ticket that is used while the password changes opens nothing that stays', async () => {
  const app = await signIn('admin');
  const { ticket } = await app.post('/admin/ticket.php', {});
  // Holds up each new session for 0.3 seconds. The password change starts after 0.1 and so falls
  // between the use of the ticket and the storing of its session.
  await database.script(`
    create function wait() returns trigger language plpgsql as 'begin perform pg_sleep(0.3); return new; end';
    create trigger wait before insert on sessions for each row execute function wait()`);
  // Not awaited here, so that the change below runs while this request still hangs in the trigger.
  const entering = fetch(`${address}/admin/enter?ticket=${ticket}`, { redirect: 'manual' });
  await new Promise((done) => setTimeout(done, 100));
  // Does what a password change does to the database: it writes the member's row and ends their
  // sessions. The value stays the same, so later tests can still sign in.
  await database.transaction(async (db) => {
    await db.rows(sql`update members set password = password where id = ${app.id}`);
    await endSessions(db, app.id);
  });
  await entering;
  // `cascade` drops the trigger along with its function; otherwise later sign-ins would stay slow.
  await database.script('drop function wait cascade');
  // The select names no columns, so a session left over would show as an empty object in the list.
  expect(await database.rows(sql`select from sessions where member_id = ${app.id}`)).toEqual([]);
});

test('guesses here and in the app count together', async () => {
  const log = vi.spyOn(console, 'warn').mockReturnValue();
  // The guesses come from one address and the login below from another, so what slows that login
  // is the count for the member and not for the place.
  const headers = { ...ours, 'x-forwarded-for': '197.156.1.1' };
  const guess = () => send('sign-in', { identifier: 'ibo', password: 'guess' }, '', headers);
  for (let times = 0; times < 18; times++) expect((await guess()).status).toBe(400);
  const before = Date.now();
  const inApp = await fetch(`${address}/api/v1/auth/login.php`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'x-forwarded-for': '197.156.1.2' },
    body: JSON.stringify({ identifier: 'ibo', password: 'demo1234' }),
  });
  // The right password still works after 18 wrong guesses, but takes more than 2 seconds: guessing
  // slows a member's sign-in without locking them out.
  expect([inApp.status, Date.now() - before > 2000]).toEqual([200, true]);
  log.mockRestore();
});

test('no other site can send a form in an admin’s name', async () => {
  const { cookie } = await enter();
  // Cookie and fields would pass by themselves, so the 403 can come from the headers alone.
  const fields = { action: 'save', room: 'hall', name_am: 'x' };
  // In turn: no origin, another site, the word "null", a name that merely begins with ours, and
  // our own origin contradicted by what the browser says of the request. The fourth would pass a
  // check that compares beginnings.
  for (const headers of [
    {},
    { origin: 'https://example.com' },
    { origin: 'null' },
    { origin: `${address}.example.com` },
    { ...ours, 'sec-fetch-site': 'cross-site' },
    { ...ours, 'sec-fetch-site': 'same-site' },
  ]) {
    expect((await send('shelves', fields, cookie, headers as Record<string, string>)).status).toBe(403);
    expect((await enter('admin', headers as Record<string, string>)).cookie).toBe('');
  }
  expect(await shelves()).toEqual([]);
});

test('a session ends with the log-out, a new password or another role', async () => {
  const comes = async (cookie: string) => !(await show('shelves', cookie)).includes(signInForm);
  const one = await enter();
  expect(await send('sign-out', {}, one.cookie)).toMatchObject({
    page: '/admin/',
    cookie: expect.stringMatching('Max-Age=0'),
  });
  expect(await comes(one.cookie)).toBe(false);

  const { cookie } = await enter();
  // Writes straight to the database, past any code that would end sessions. The cookie fails and
  // later works again, so the role is looked up anew on each request and not kept in the session.
  const roleOf = (role: string) => database.rows(sql`update members set role = ${role} where handle = 'admin'`);
  await roleOf('ibo');
  expect(await comes(cookie)).toBe(false);
  expect((await send('shelves', { action: 'save' }, cookie)).status).toBe(403);
  await roleOf('super_admin');
  expect(await comes(cookie)).toBe(true);

  const phone = await signIn('admin');
  const passwords = { current_password: 'demo1234', new_password: 'የኔ ቁልፍ 27', confirm_password: 'የኔ ቁልፍ 27' };
  // The stored hash is kept and put back at the end, because the tests after this one sign in with
  // the first password again.
  const { password } = (await database.row(sql`select password from members where handle = 'admin'`)) as Row;
  expect((await phone.post('/auth/change_password.php', passwords)).status).toBe(200);
  expect(await comes(cookie)).toBe(false);
  // 401, where the wrong role above gave 403: here the session itself is gone.
  expect((await send('shelves', { action: 'save' }, cookie)).status).toBe(401);
  await database.rows(sql`update members set password = ${password} where handle = 'admin'`);
});

test('rows are added, changed by one admin at a time, pushed, acted on and removed', async () => {
  const { cookie } = await enter();
  const save = (fields: Row) => send('shelves', { action: 'save', ...fields }, cookie);
  const plan = new File(['GIF89a'], 'plan.gif');
  const first = await save({ room: 'hall', width: '120', name_am: 'ትልቅ', name_en: '<b>"Big"</b>', plan_am: plan });
  // The answer to a save leads to the row's place in the list, and the tests learn the new id from
  // there.
  const id = Number(/^\/admin\/shelves\?lang=en#row(\d+)$/.exec(first.page)?.[1]);
  expect(await shelves()).toEqual([{ id, room: 'hall', width: 120, open: false }]);
  const texts = async () =>
    (await database.rows(sql`select * from shelf_texts where shelf_id = ${id} order by language`)) as Row[];
  // Sorted by language, `am` comes first, so index 0 is the Amharic text here and below.
  expect((await texts())[0]).toMatchObject({ name: 'ትልቅ', file: 'plan.gif' });
  const path = (await texts())[0]?.plan;
  expect(await (await fetch(address + path)).text()).toBe('GIF89a');
  expect(await show(`shelves/${id}`, cookie)).toContain('value="&#60;b&#62;&#34;Big&#34;&#60;/b&#62;"');

  // Two have opened it. The second to save loses nothing of the first, and reads what both have changed.
  const { version } = await formOf(id, cookie, 'remove');
  // Three copies of the same state, with width 120. Each keeps what it was opened with, whatever
  // the others save meanwhile.
  const [one, other, third] = [await formOf(id, cookie), await formOf(id, cookie), await formOf(id, cookie)];
  expect(one).toMatchObject({ room: 'hall', width: '120' });
  expect((await save({ ...one, name_en: 'Large', plan_am_link: 'example.org/plan' })).success).toBe(true);
  // This form is older than the save before it but changes another field, so both changes stand.
  expect((await save({ ...other, width: '90' })).success).toBe(true);
  // Only the width is reported: it went from 120 to 90 since this form was opened, while nobody
  // else has touched the room.
  const refused = await save({ ...third, width: '80', room: 'yard' });
  expect(refused).toMatchObject({
    status: 409,
    message: 'Width: This was changed elsewhere meanwhile: “90”. Save again to put yours in its place.',
    errors: { width: expect.any(String) },
  });
  expect((await shelves())[0]).toMatchObject({ width: 90 });
  // Only what was read is replaced.
  const seen = JSON.stringify(refused.stands);
  expect((await save({ ...other, width: '95', room: 'yard' })).success).toBe(true);
  expect((await save({ ...third, width: '80.50 ETB', seen })).message).toContain('“95”');
  expect((await save({ ...other, width: '90', room: 'hall' })).success).toBe(true);
  // The unit and the trailing zero are dropped: “80.50 ETB” is stored as 80.5.
  expect((await save({ ...third, width: '80.50 ETB', seen })).success).toBe(true);
  expect((await shelves())[0]).toMatchObject({ width: 80.5 });
  expect((await save({ ...one, room: 'yard', width: '1' })).message).toContain('“80.5”');
  // This version was read before the saves above. Nobody may remove a row in a state they have not
  // seen.
  expect((await send('shelves', { id, version, action: 'remove' }, cookie)).status).toBe(409);
  expect((await texts()).map(({ name }) => name)).toEqual(['ትልቅ', 'Large', '', '']);
  expect((await texts())[0]).toMatchObject({ plan: 'https://example.org/plan', file: '' });
  // The replaced file may go a moment after the answer, hence the polling.
  await expect.poll(async () => (await fetch(address + path)).status).toBe(404);

  // Each case starts from a freshly read form, so its one bad field is the sole cause of the
  // refusal. 301 is just above `most`, and 21 signs are just above `longest`. The last file is
  // named like an image, but its contents decide.
  for (const [fields, message] of [
    [{ room: 'roof' }, 'Room: This choice is not known.'],
    [{ width: '301' }, 'Width: Enter a valid number'],
    [{ name_en: 'x'.repeat(21) }, 'Name, English: This text is too long.'],
    [{ name_am: ' ', name_en: '' }, 'Name: This field is required'],
    [{ plan_om_link: 'javascript:alert(1)' }, 'Plan, Afaan Oromoo: “javascript:alert(1)” is not a link.'],
    [{ plan_om: new File(['<script>'], 'plan.gif') }, 'This kind of file cannot be used here.'],
  ] as const)
    expect(await save({ ...(await formOf(id, cookie)), ...fields })).toMatchObject({ success: false, message });

  expect((await save({ ...(await formOf(id, cookie)), name_am: '', name_en: '' })).errors).toHaveProperty('name_en');

  // New lines, which browsers send as two signs, count as one.
  await save({ room: 'yard', name_om: `Dirree\r\n${'x'.repeat(13)}` });
  const second = Number((await save({ room: 'hall', name_am: 'ትንሽ' })).page.split('#row')[1]);
  const inHall = async () => (await shelves()).filter(({ room }) => room === 'hall').map((row) => row.id);
  expect(await inHall()).toEqual([id, second]);
  // The second move finds nothing above the shelf in its room and must leave the order as it is.
  for (let times = 0; times < 2; times++) await send('shelves', { action: 'up', id: second }, cookie);
  expect(await inHall()).toEqual([second, id]);

  const open = () => send('shelves', { action: 'open', id: second, search: 'hall' }, cookie);
  // On a slow network people tap twice.
  for (let times = 0; times < 2; times++)
    expect((await open()).page).toBe(`/admin/shelves?lang=en&search=hall#row${second}`);
  expect((await send('shelves', { action: 'open', id: 0 }, cookie)).status).toBe(409);

  // With a freshly read version the removal goes through, unlike the one above that got 409.
  expect((await send('shelves', await formOf(id, cookie, 'remove'), cookie)).page).toBe('/admin/shelves?lang=en');
  expect(await inHall()).toEqual([second]);
  expect(await texts()).toEqual([]);
  // Saving a removed row must not bring it back as a new one.
  expect(await save({ id, version: '', room: 'hall', name_am: 'x' })).toMatchObject({ status: 404 });
});

test('a form whose answer was lost adds one row, and still changes its own words', async () => {
  const { cookie } = await enter();
  const save = (fields: Row) => send('shelves', { action: 'save', ...fields }, cookie);
  const named = async () =>
    (await database.rows(sql`select name from shelf_texts where name like '%shelf%' order by shelf_id`)).map(
      ({ name }) => name,
    );
  // The hidden fields of this one blank form go along with every save that spreads it, and by them
  // the repeats are known as the same form.
  const form = { ...(await formOf('new', cookie)), room: 'yard' };
  const [first, second] = await Promise.all(
    ['Low shelf 1001', 'Low shelf 1002'].map((name_en) => save({ ...form, name_en })),
  );
  // Sent at the same moment, both lead to one row. Which name came last is open, so names are
  // compared only after the third save.
  expect(first?.page).toBe(second?.page);
  await save({ ...form, name_en: 'Low shelf 1003', width: '7' });
  expect(await named()).toEqual(['Low shelf 1003']);

  const id = Number(first?.page.split('#row')[1]);
  const [mine, theirs] = [await formOf(id, cookie), await formOf(id, cookie)];
  // The form still holds the state it was opened with, yet its own earlier saves do not count as
  // conflicts, not even on the way back to the first name.
  for (const name_en of ['My shelf', 'My own shelf', 'Low shelf 1003', 'My shelf'])
    expect((await save({ ...mine, name_en })).success).toBe(true);
  // What somebody else has made of it since is theirs.
  expect((await save({ ...theirs, width: '8' })).success).toBe(true);
  // `theirs` may change the width, which nobody else touched, but not the name, which `mine` has
  // changed since `theirs` was opened.
  expect(await save({ ...theirs, room: 'hall', name_en: 'Their shelf' })).toMatchObject({ status: 409 });
  expect((await save({ ...(await formOf(id, cookie)), name_en: 'Their shelf' })).success).toBe(true);
  // Repeats what `mine` saved last. It is answered as done but writes nothing, so the newer “Their
  // shelf” stays; new words from the same form are refused in the line after.
  expect((await save({ ...mine, name_en: 'My shelf' })).success).toBe(true);
  expect(await named()).toEqual(['Their shelf']);
  expect((await save({ ...mine, name_en: 'My only shelf' })).message).toContain('“Their shelf”');

  // Once its answer was seen, the same form means another thing.
  await fetch(address + first?.page, { headers: { cookie } });
  await save({ ...form, name_en: 'Top shelf' });
  expect(await named()).toEqual(['Their shelf', 'Top shelf']);
});

test('a browser without scripts is led on, or told on a page what is wrong', async () => {
  const { token } = await signIn('admin');
  // Asks for HTML as a plain form does, so the answer is a redirect or a page instead of JSON. The
  // session cookie stands behind another one and must still be found.
  const submit = (fields: Record<string, string>) => {
    const form = new FormData();
    for (const [name, value] of Object.entries({ action: 'save', ...fields })) form.append(name, value);
    const headers = { ...ours, accept: 'text/html', cookie: `other=1; admin=${token}` };
    return fetch(`${address}/admin/shelves?lang=en`, { method: 'POST', headers, body: form, redirect: 'manual' });
  };
  expect((await submit({ room: 'hall', name_en: 'New' })).headers.get('location')).toMatch(
    /^\/admin\/shelves\?lang=en#row/,
  );
  const refused = await submit({ room: 'hall' });
  expect([refused.status, await refused.text()]).toEqual([
    400,
    expect.stringContaining('Name: This field is required'),
  ]);
  // The table holds a hash of the token, so the lookup hashes it first. The refusal has not ended
  // the session.
  expect(await database.row(sql`select from sessions where token_hash = ${hashOf(token)}`)).toBeDefined();

  // What others have changed is told with all that was typed, to be saved once more.
  const { id } = (await shelves()).at(-1) as Row;
  const [first, second] = [await formOf(id, `admin=${token}`), await formOf(id, `admin=${token}`)];
  expect((await submit({ ...first, width: '90' })).status).toBe(303);
  // The quotation marks would cut the value short if the page did not escape them when it fills
  // the form again.
  const name_en = 'Quite "new"';
  let page = await submit({ ...second, width: '80', name_en });
  expect(page.status).toBe(409);
  const again = await page.text();
  expect(again).toContain('“90”');
  expect((await shelves()).at(-1)).toMatchObject({ width: 90 });
  // Sends just what the refusal page offers. It passes because that page carries what was typed
  // and also what the admin has now been shown.
  page = await submit(fieldsIn(again));
  expect(page.status).toBe(303);
  expect(await formOf(id, `admin=${token}`)).toMatchObject({ width: '80', name_en });
});
