/*
 * Starts a test server and plays the sending in, deciding and reading of books over HTTP, as a
 * super admin, an IBO, a trainee and a leader. The first test follows one book through its states,
 * and each step builds on the one before, so their order matters. The second makes requests that
 * must be refused and then tries two unusual forms: a book of a file alone and a very long one.
 * Both use the same server and database.
 */
import { expect, test } from 'vitest';
import type { Row } from '../../core/database';
import { sql } from '../../core/sql';
import { startTestServer } from '../../core/testServer';

const { address, database, signIn } = await startTestServer();
const admin = await signIn('admin@example.org');
const ibo = await signIn('ibo@example.org');
const trainee = await signIn('trainee@example.org');
type Member = typeof admin;

/**
 * The content type is not set by hand, since `fetch` has to add the boundary of the form itself.
 * The status is put beside the fields of the answer, so that one object can be matched for both.
 */
async function upload(member: Member, upload_type: 'book' | 'cover', file: File): Promise<Row> {
  const form = new FormData();
  form.append('upload_type', upload_type);
  form.append('file', file);
  const headers = { authorization: `Bearer ${member.token}` };
  const response = await fetch(`${address}/api/v1/library/upload.php`, { method: 'POST', headers, body: form });
  return { status: response.status, ...((await response.json()) as Row) };
}
const pdf = new File(['%PDF-1.7\n the whole book'], 'book.pdf');
const picture = new File([Buffer.from('ffd8ffe000104a464946', 'hex')], 'cover.jpg');

const titles = async (member: Member) =>
  (await member.get('/library/books.php')).books.map(({ title }: Row) => title) as string[];
const read = (member: Member, id: number) => member.get(`/library/books.php?action=read&id=${id}`);
const statusOf = async (file: string, member: Member) =>
  (await fetch(file, { headers: { authorization: `Bearer ${member.token}` } })).status;

/** What a super admin does on the site's pages. */
const decide = (action: string, id: number, note = '') => admin.post('/admin/tables/books.php', { action, id, note });
/**
 * Asked for anew before a decision, since each sending in changes the number and the admin page
 * knows a book by it alone.
 */
const submissionOf = async (id: number): Promise<number> =>
  (await database.row(sql`select submission from books where id = ${id}`))?.submission;
/**
 * In the order in which they were made, so that the tests can compare them by position.
 */
const notices = (member: Member, id: number) =>
  database.rows(sql`
    select title ->> 'en' as title, message ->> 'en' as message, is_read from notifications
    where member_id = ${member.id} and link_type = 'book' and link_id = ${id} order by id`);

test('a book is for its writer alone until a super admin has approved what was sent in last', async () => {
  const { url: cover_url } = await upload(ibo, 'cover', picture);
  const { url: book_url } = await upload(ibo, 'book', pdf);
  const chapters = [{ title: 'One', content: 'Text' }, { title: 'Two' }];
  const book = { action: 'submit', id: 0, client_id: 'mine', title: ' Mine ', cover_url, book_url, chapters };
  expect(await ibo.post('/library/books.php', book)).toMatchObject({ status: 200, message: expect.any(String) });
  const [mine] = (await ibo.get('/library/books.php')).books;
  expect(mine).toMatchObject({
    title: 'Mine',
    is_mine: true,
    review_status: 'pending',
    has_pdf: true,
    chapters_count: 2,
  });
  const { id, pdf_url } = mine;

  // The three ways to a book: the list, its text and its file. The list is searched for the first
  // title, "Mine".
  const isOpen = async () => [
    (await titles(trainee)).includes('Mine'),
    (await read(trainee, id)).status,
    await statusOf(pdf_url, trainee),
  ];
  expect(await isOpen()).toEqual([false, 404, 404]);
  // The super admin may read it before the decision. The second chapter was sent without content
  // and comes back with an empty one.
  expect((await read(admin, id)).book.chapters).toEqual([chapters[0], { title: 'Two', content: '' }]);
  expect(await notices(admin, id)).toMatchObject([{ is_read: false }]);

  const show = async (path: string) =>
    (await fetch(address + path, { headers: { cookie: `admin=${admin.token}`, 'accept-language': 'en' } })).text();
  const [link = ''] = /\/admin\/books\/\d+/.exec(await show('/admin/books')) ?? []; // what waits comes first
  const page = await show(link);
  expect(page).toContain('<summary>1. One</summary><p>Text</p>');
  const [, file = ''] = /href="([^"]+ticket=[^"]+)"/.exec(page) ?? [];
  // Fetched without any header, so the ticket in the address must be enough. In the page `&` is
  // written as `&#38;` and has to be turned back first.
  expect((await fetch(file.replace('&#38;', '&'))).status).toBe(200);

  const first = await submissionOf(id);
  // A correction: the empty `book_url` must keep the file, and the cover, now with the server's
  // address in front, must be known as the same picture.
  await ibo.post('/library/books.php', { ...book, id, title: 'Changed', cover_url: address + cover_url, book_url: '' });
  // The change gave the book a new number, so the approval of the earlier text is refused.
  expect((await decide('approve', first)).status).toBe(409);
  // The writer cannot approve the book, even with the right number.
  expect((await ibo.post('/admin/tables/books.php', { action: 'approve', id: await submissionOf(id) })).status).toBe(
    403,
  );
  // The second reason corrects the first and is told; the third is the same as the second and must
  // not be.
  for (const note of ['Too shrt', 'Too short', 'Too short']) await decide('reject', await submissionOf(id), note);
  expect((await read(ibo, id)).book).toMatchObject({ review_status: 'rejected', review_note: 'Too short', pdf_url });
  await decide('approve', await submissionOf(id));
  // This is the form with id 0 and the old title again. Its `client_id` is known, so it must
  // neither bring the title back nor make the approved book pending.
  await ibo.post('/library/books.php', book); // the first answer was lost
  expect((await read(ibo, id)).book).toMatchObject({ title: 'Changed', review_status: 'approved', review_note: '' });
  // The first is false only because the book is now called "Changed"; its text and file are open.
  expect(await isOpen()).toEqual([false, 200, 200]);
  expect(await titles(trainee)).toContain('Changed');
  // Three rejections and an approval make three notices, because the repeated rejection sends
  // none.
  expect(await notices(ibo, id)).toMatchObject([
    { title: '❌ “Changed” was not approved', message: 'Too shrt' },
    { title: '❌ “Changed” was not approved', message: 'Too short' },
    { title: '🎉 “Changed” is approved' },
  ]);
  // The correction sent the super admin news again, and the decisions settled that as well.
  expect((await notices(admin, id)).every(({ is_read }) => is_read)).toBe(true);
});

test('nobody sends in what is not theirs, and a book of a file alone has no chapters', async () => {
  const { url: cover_url } = await upload(ibo, 'cover', picture);
  const { url: book_url } = await upload(ibo, 'book', new File(['%PDF-1.7\n other'], 'other.pdf'));
  const leader = await signIn('leader@example.org');
  const { url: own } = await upload(leader, 'cover', picture);
  // A book that the leader can see but did not write. Sending in under its id must answer 404, as
  // if it did not exist.
  const [theirs] = (await leader.get('/library/books.php')).books.filter((book: Row) => !book.is_mine);
  const book = { action: 'submit', title: 'x', cover_url: own };
  // The leader's requests each spoil one thing: a cover or file that somebody else uploaded, no
  // cover, a blank title, another's book, a PDF as the cover. Each refusal must come with a
  // message.
  for (const [status, answer] of [
    [400, await leader.post('/library/books.php', { ...book, cover_url })],
    [400, await leader.post('/library/books.php', { ...book, book_url })],
    [400, await leader.post('/library/books.php', { ...book, cover_url: '' })],
    [400, await leader.post('/library/books.php', { ...book, title: ' ' })],
    [404, await leader.post('/library/books.php', { ...book, id: theirs.id })],
    [403, await trainee.post('/library/books.php', book)],
    [400, await upload(trainee, 'book', pdf)],
    [415, await upload(leader, 'cover', pdf)],
  ] as const)
    expect(answer).toMatchObject({ status, message: expect.any(String) });

  // The content is only a space, which counts as empty, so the chapter is dropped although it has
  // a title.
  const chapters = [{ title: 'ምዕራፍ 1', content: ' ' }];
  await ibo.post('/library/books.php', { ...book, cover_url, book_url, chapters });
  // The reader's own books come first and the newest of them leads, so this is the one just sent.
  const [alone] = (await ibo.get('/library/books.php')).books;
  expect(alone).toMatchObject({ chapters_count: 0, has_pdf: true, pdf_url: address + book_url });

  // Six times 200,000 letters of three bytes each in UTF-8 make 3.6 million bytes, which the 8
  // megabytes of the form have to let through.
  const long = Array.from({ length: 6 }, (_, number) => ({ title: `${number}`, content: 'ሀ'.repeat(200_000) }));
  expect(await leader.post('/library/books.php', { ...book, chapters: long })).toMatchObject({ status: 200 });
});
