/*
 * Plays a browser over HTTP against one started server that both tests share. formOf reads a
 * form's fields out of a rendered page, the test alters them as plain properties, and send posts
 * them; the outcome is then read back through the app's own calls, the pages or the database.
 * Sending one form object twice stands for an answer that got lost, and holding one back while
 * another is sent stands for two people editing at once. Steps within a test build on each other's
 * rows, so their order matters.
 */
import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { fieldsIn } from '../core/testForm';
import { startTestServer } from '../core/testServer';

const { address, database, signIn } = await startTestServer();
const [admin, leader, leader2, ibo] = [
  await signIn('admin'),
  await signIn('leader'),
  await signIn('leader2'),
  await signIn('ibo'),
];
type Member = typeof admin;

/**
 * What stands before the main tag, such as the menu, is cut away, so a text that is found comes
 * from the page's own content. A page without that tag gives an empty text.
 */
async function show(path: string, { token }: Member = leader): Promise<string> {
  const page = await fetch(`${address}/admin/${path}?lang=en`, { headers: { cookie: `admin=${token}` } });
  return (await page.text()).split('<main>')[1] ?? '';
}
/**
 * The form is read from the page and not written out here, so values the tests never type, such as
 * client_id, go back as they were rendered.
 */
const formOf = async (path: string, action?: 'save' | 'remove', member = leader): Promise<Row> =>
  fieldsIn(await show(path, member), action);
async function send(table: string, fields: Row, { token }: Member = leader): Promise<Row> {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  // The origin header is what isOurForm falls back on when sec-fetch-site is absent. The accept
  // header asks for JSON, which the next lines parse.
  const headers = { origin: address, accept: 'application/json', 'accept-language': 'en', cookie: `admin=${token}` };
  const response = await fetch(`${address}/admin/${table}`, { method: 'POST', headers, body: form });
  const answer = (await response.json()) as Row;
  return { status: response.status, ...answer };
}
const eventOf = async (id: number) => leader.get(`/tickets/events.php?id=${id}`);
const picture = new File(['GIF89a'], 'poster.gif');

test('a leader keeps the pages of their own events, with tickets and sessions, and nobody else’s', async () => {
  const form: Row = {
    ...(await formOf('events/new')),
    title: 'Open day',
    starts_at: '2030-03-05T09:00',
    types_0_name: 'Regular',
    types_0_price: '1,500.50',
  };
  // These values come from the empty form itself: the test has typed none of them.
  expect(form).toMatchObject({ kind: 'training', types_0_is_active: '1', announce: '1', status: 'published' });
  expect((await send('events', { ...form, types_0_name: '', types_0_price: '' })).message).toBe(
    'Enter at least one ticket type',
  );
  expect((await send('events', form)).errors).toHaveProperty('pay_phone');
  // The two refused attempts above carried the same client_id as this one, and it can still be
  // used to make the event.
  const first = await send('events', { ...form, pay_phone: '0911223344', cover: picture });
  const [kept] = (await eventOf(first.id)).types;
  // Its answer was lost, and the price wrong.
  const { id, page } = await send('events', { ...form, pay_phone: '0911223344', types_0_price: '500' });
  // The second sending changes the event the first one made: same id, one ticket type, and a price
  // of 500 in place of 1,500.50. The returned address carries the client_id, which the list page
  // passes to forgetForm when it is opened.
  expect([id, page]).toEqual([first.id, `/admin/events?lang=en&form=${form.client_id}#row${id}`]);
  const { event, types } = await eventOf(id);
  expect(event).toMatchObject({
    title: 'Open day',
    starts_at: '2030-03-05 09:00:00',
    announced_at: expect.any(String),
  });
  expect(event.cover_url).toMatch(/\.gif$/);
  // The type keeps its id across the repeat, so it was altered in place and not deleted and made
  // again.
  expect(types).toMatchObject([{ id: kept.id, name: 'Regular', price: 500, quantity: 100, is_active: true }]);
  expect(await (await fetch(event.public_url)).text()).toContain('Open day');

  // Two have it open: one adds sessions, the other moves it.
  const [one, other, third] = [
    await formOf(`events/${id}`),
    await formOf(`events/${id}`),
    await formOf(`events/${id}`),
  ];
  const session = { title: 'Morning', starts_at: '2030-03-05T10:00', ends_at: '2030-03-05T12:00' };
  for (const [name, value] of Object.entries(session)) one[`sessions_0_${name}`] = value;
  expect((await send('events', one)).success).toBe(true);
  // The event was saved for 09:00 and its first session begins at 10:00, so the event's start has
  // followed the session.
  expect((await eventOf(id)).event.starts_at).toBe('2030-03-05 10:00:00');
  // This form was read before the session was added and still knew 09:00. Moving the start from
  // there is refused, and the message names the time that now holds.
  expect((await send('events', { ...third, starts_at: '2030-03-07T09:00' })).message).toContain('Mar 5, 10:00 AM');
  // This form is just as old but leaves the start alone, so it is accepted. The type marked as
  // gone is removed without its price being judged: "?" would not do for one that stays.
  expect((await send('events', { ...other, types_0_gone: '1', types_0_price: '?', types_1_name: 'VIP' })).success).toBe(
    true,
  );
  const now = await formOf(`events/${id}`);
  expect((await send('events', { ...now, starts_at: '2030-03-07T11:00' })).success).toBe(true);
  const moved = await eventOf(id);
  expect(moved.types.map(({ name }: Row) => name)).toEqual(['VIP']);
  // Moving the event takes its sessions along by the same distance. From March 5, 10:00 to March
  // 7, 11:00 is two days and one hour, so 10:00 to 12:00 becomes 11:00 to 13:00 and the length
  // stays two hours.
  expect(moved.sessions).toMatchObject([{ starts_at: '2030-03-07T11:00:00', ends_at: '2030-03-07T13:00:00' }]);
  // The form from before the move is sent again, now with another name in its first ticket row.
  // That row is VIP, which is why the list further down has Student and no VIP.
  expect((await send('events', { ...now, types_0_name: 'Student' })).message).toBeUndefined();
  // Each adds a type: both are there.
  const [mine, theirs] = [await formOf(`events/${id}`), await formOf(`events/${id}`)];
  for (const form of [
    { ...mine, types_1_name: 'Early' },
    { ...theirs, types_1_name: 'Late' },
  ])
    expect((await send('events', form)).message).toBeUndefined();
  // Both forms used row 1 for their new type, so a save that went by row number alone would lose
  // one of them. Sorting keeps the check free of the order in which they are stored.
  const names = (await eventOf(id)).types.map(({ name }: Row) => name);
  expect(names.sort()).toEqual(['Early', 'Late', 'Student']);

  // Nobody buys for what is over, though the sale was never closed.
  const listed = async () => (await show('events')).split(`<tr id="row${id}">`)[1]?.split('</tr>')[0];
  expect(await listed()).toContain('On sale');
  // The times are set directly in the database, leaving the sale's status as it was. The label
  // must therefore change because of the sessions' end alone.
  await database.rows(sql`
    update event_sessions set starts_at = now() - interval '3 hours', ends_at = now() - interval '1 hour' where event_id = ${id}`);
  expect(await listed()).toContain('Past event');

  const programme = await formOf(`events/${id}`);
  // Row 0 already holds the moved session, so places 1 to 19 make twenty sessions, which one save
  // has to take.
  for (let place = 1; place < 20; place++)
    for (const [name, value] of Object.entries({ id: 0, ...session })) programme[`sessions_${place}_${name}`] = value;
  expect((await send('events', programme)).message).toBeUndefined();

  const removal = await formOf(`events/${id}`, 'remove');
  for (const stranger of [leader2, ibo]) {
    expect(await show('events', stranger)).not.toContain('Open day');
    // Both an old edit form and a removal form are tried. Either status will do, since a stranger
    // may be stopped at the table or at the row.
    for (const fields of [now, removal]) expect([403, 404]).toContain((await send('events', fields, stranger)).status);
  }
  expect(await show('events', admin)).toContain('Open day');
  // The strangers' attempts with this same form removed nothing, so it still works for the owner.
  expect((await send('events', removal)).success).toBe(true);
  expect((await eventOf(id)).status).toBe(404);

  // Of one whose tickets were sold only the sale ends.
  const sold = await database.row(sql`
    select id from events e where leader_id = ${leader.id} and exists (
      select from ticket_orders where event_id = e.id and status = 'approved') limit 1`);
  const refused = await send('events', await formOf(`events/${sold?.id}`, 'remove'));
  expect(refused.message).toBe('Tickets were sold or ordered, so the event stays. Ticket sales are now closed.');
  // The removal is refused and yet leaves a change behind: the status is read back to show that
  // closing the sale was kept.
  expect((await eventOf(sold?.id)).event.status).toBe('closed');
});

test('a leader keeps their own documents, which only those read for whom they are meant', async () => {
  const folder = { ...(await formOf('document_folders/new')), name: 'Letters', audience: 'leader' };
  const { id } = await send('document_folders', folder);
  expect((await send('document_folders', folder)).id).toBe(id); // its answer was lost
  const form = { ...(await formOf('documents/new')), folder_id: String(id), lang: 'en' };
  expect((await send('documents', form)).message).toContain('File');
  const letter = (text: string) => new File([text], 'letter.txt');
  const made = await send('documents', { ...form, file: letter('Dear all') });
  // Its answer was lost. With another file the form means another document.
  const second = await send('documents', { ...form, file: letter('Dear everybody') });
  expect(second.id).not.toBe(made.id);

  // The names are read through the app's call and not the admin pages, so this shows what a reader
  // of the documents gets.
  const files = async (member: Member) =>
    (await member.get(`/documents/list.php?type=files&folder_id=${id}&lang=all`)).data.files.map(
      ({ name }: Row) => name,
    );
  // The leader has two files of the same name, because the second sending made a document of its
  // own. The folder's audience is leader, so ibo gets an empty list and not an error.
  expect([await files(leader), await files(ibo)]).toEqual([['letter.txt', 'letter.txt'], []]);
  const [, link = ''] = /<article><a class="button" href="([^"]+)"/.exec(await show(`documents/${made.id}`)) ?? [];
  // The address was cut out of HTML, so its escaped ampersands are turned back first. No cookie is
  // sent with it. The text also shows that the second letter did not replace the first.
  expect(await (await fetch(link.replaceAll('&#38;', '&'))).text()).toBe('Dear all');

  const kept = await formOf(`documents/${made.id}`);
  expect((await send('documents', { ...kept, name: 'First letter' })).success).toBe(true);
  expect((await send('documents', { ...kept, name: '' })).status).toBe(400);
  // The form gave a name without an ending, and the file's own ending was put back on.
  expect(await files(leader)).toContain('First letter.txt');

  // Nothing of others, and nothing into their folders.
  const theirs = await database.row(sql`select id from document_folders where owner_id = ${leader2.id} limit 1`);
  expect((await send('documents', { ...kept, folder_id: theirs?.id })).errors).toHaveProperty('folder_id');
  // The removal form is read here, while the folder holds two documents, and is used again below
  // once a third has come in.
  const [change, removal] = [await formOf(`document_folders/${id}`), await formOf(`document_folders/${id}`, 'remove')];
  for (const fields of [change, removal]) expect((await send('document_folders', fields, leader2)).status).toBe(404);
  expect((await send('documents', kept, leader2)).status).toBe(404);
  expect(await show('documents', leader2)).not.toContain('letter');

  // Whoever deletes a folder has seen how much is in it.
  await send('documents', { ...(await formOf('documents/new')), folder_id: String(id), file: letter('One more') });
  expect((await send('document_folders', removal)).status).toBe(409);
  // A removal form read afresh counts the third document too and is accepted. The documents go
  // with their folder, as the next line checks.
  expect((await send('document_folders', await formOf(`document_folders/${id}`, 'remove'))).success).toBe(true);
  expect(await show('documents')).not.toContain('letter');
});
