/*
 * Runs the states of the library's screens against a test server, without drawing anything. The
 * server starts once and serves all the tests, so a book sent in by one is there for those after
 * it. Only moving between screens, choosing a picture and opening a file are replaced; requests
 * take their real way except where a test replaces fetch.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { choosePicture } from '../../core/choosePicture';
import { setAppLanguage } from '../../core/language';
import { navigator } from '../../core/navigator';
import { openFileOrUrl } from '../../core/openFileOrUrl';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { BookDetailScreenState } from './BookDetailScreen.state';
import { BookReaderScreenState } from './BookReaderScreen.state';
import { BooksLibraryScreenState } from './BooksLibraryScreen.state';
import { BookUploadFormState } from './BookUploadForm.state';
import { filterBooks, parseLibraryBook } from './books';

// These replacements are lifted above the imports, so the states already get them when they load.
vi.mock('../../core/choosePicture', () => ({ choosePicture: vi.fn() }));
// A push gives undefined, as if the opened screen had closed without a result.
vi.mock('../../core/navigator', () => ({ navigator: { layers: [], push: vi.fn() } }));
vi.mock('../../core/openFileOrUrl', () => ({ openFileOrUrl: vi.fn() }));

const { address } = await startTestServer();
// Must be set before the first login, which already asks this server.
apiClient.base = `${address}/api`;
setAppLanguage('en');
// Brings back the real fetch after the test that replaces it; the one that follows needs the
// server again.
afterEach(() => void vi.restoreAllMocks());

async function openList() {
  const state = createState(BooksLibraryScreenState, new Page({}));
  await state.start();
  return state;
}

test("members see approved books and their own, and a flag is true only for JSON's true", () => {
  // The fourth has its id as text, which becomes a number, and flags that look true but are not.
  // Where the status is missing, the book counts as approved.
  const books = [
    { id: 1 },
    { id: 2, review_status: 'pending' },
    { id: 3, review_status: 'rejected', is_mine: true },
    { id: '4', is_mine: 1, is_featured: '1', has_pdf: 'true' },
  ].map(parseLibraryBook);
  // The pending book of someone else is left out, while the member's own stays even though it is
  // rejected.
  expect(filterBooks(books, 'all').map(({ id }) => id)).toEqual([1, 3, 4]);
  expect(filterBooks(books, 'mine').map(({ id }) => id)).toEqual([3]);
  expect(books[3]).toMatchObject({ is_mine: false, is_featured: false, has_pdf: false, review_status: 'approved' });
});

test('a book opens at a tapped chapter, or where the member stopped, in the size that all books have', async () => {
  await login('trainee', 'demo1234');
  const list = await openList();
  // These counts rest on the books that the test server begins with.
  expect([list.featured.length, list.approvedCount, list.hasOwn, list.mayUpload]).toEqual([2, 4, false, false]);
  const [tapped] = list.featured;
  if (!tapped) throw new Error('No book');
  const detail = createState(BookDetailScreenState, new Page({ id: tapped.id, book: tapped }));
  // start has not run, so opening has to fetch the chapters first and then go to the one asked
  // for.
  await detail.openBookReader(1); // before its chapters are there
  const [name, props] = vi.mocked(navigator.push).mock.lastCall as [string, { book: typeof tapped; start: number }];
  expect([name, props.book.chapters.length, props.start]).toEqual(['library/BookReaderScreen', 3, 1]);

  // A new state each time, as when the screen is opened again: it shows what was stored, not what
  // a reader still holds.
  const read = (start: number) => createState(BookReaderScreenState, new Page({ book: props.book, start }));
  expect([read(1).chapter, read(-1).chapter]).toEqual([1, 0]);
  const reader = read(1);
  // There are three chapters, so 2 is taken, while 3 and -1 lie outside and change nothing.
  for (const place of [2, 3, -1]) reader.goToChapter(place);
  expect([reader.chapter, read(-1).chapter, read(0).chapter]).toEqual([2, 2, 0]);
  // Stored as 2.25. Going on gives chapter 2 and part 0.25, but asking for chapter 2 itself begins
  // at its top.
  reader.rememberPart(0.25);
  expect([read(-1), read(2)]).toMatchObject([
    { chapter: 2, part: 0.25 },
    { chapter: 2, part: 0 },
  ]);
  // With two chapters left the stored 2.25 points past the end, and the book begins again at 0.
  const shorter = { ...props.book, chapters: props.book.chapters.slice(0, 2) };
  expect(createState(BookReaderScreenState, new Page({ book: shorter, start: -1 })).chapter).toBe(0);
  // From 17 it takes eleven taps to reach 28; the other nine must not go beyond.
  for (let taps = 0; taps < 20; taps++) reader.resize(1);
  reader.switchNight();
  expect(read(0)).toMatchObject({ fontSize: 28, night: false });
});

test('the full book is fetched under its name before the dash, as what it is', async () => {
  for (const [title, pdf_url, name] of [
    ['Ten minutes — a day', `${address}/api/v1/files/1.pdf`, 'Ten minutes.pdf'],
    [' Alone ', `${address}/api/v1/files/1.epub`, 'Alone.epub'],
  ] as const) {
    // The first title is cut at its dash, the second has none and only loses its spaces. The
    // ending comes from the address.
    const book = parseLibraryBook({ id: 1, title, pdf_url });
    await createState(BookDetailScreenState, new Page({ id: 1, book })).openBookPdf();
    expect(openFileOrUrl).toHaveBeenLastCalledWith(pdf_url, name);
  }
});

test('without the server a book that was read opens again, and no other one as if it were empty', async () => {
  await login('trainee', 'demo1234');
  // The second book must not have been opened by an earlier test, or a kept answer could open it
  // here.
  const [read, unread] = (await openList()).books.slice(-2).map((book) => new Page({ id: book.id, book }));
  if (!read || !unread) throw new Error('No books');
  await createState(BookDetailScreenState, read).start();
  // Calls from earlier tests would otherwise count in the checks below.
  vi.mocked(navigator.push).mockClear();
  // Makes a new response for each call, because a body can be read only once.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ message: 'Away' }, { status: 500 }));
  await createState(BookDetailScreenState, unread).openBookReader();
  expect(snack.message).toBe('⚠️ Away');
  expect(navigator.push).not.toHaveBeenCalled();
  // A new state on the same page, so the chapters can only come from the answer kept by the first.
  await createState(BookDetailScreenState, read).openBookReader();
  expect(navigator.push).toHaveBeenCalledOnce();
});

test('a member sends in a book and changes it, and nothing that was there is lost', async () => {
  await login('ibo', 'demo1234');
  // Each call is a form opened afresh, with a page whose close can be checked.
  const openForm = async (id?: number) => {
    const page = new Page<{ id?: number }, true>(id ? { id } : {}, vi.fn());
    const form = createState(BookUploadFormState, page);
    await form.start();
    return form;
  };
  const form = await openForm();
  expect([form.fields.language, form.chapters]).toEqual(['Amharic', [{ title: 'ምዕራፍ 1', content: '' }]]);
  // A space is no title. The message names both title and cover, whichever of them is lacking.
  form.type('title', ' ');
  await form.submitBook();
  expect(snack.message).toBe('Book title * · 🖼 Cover image *');

  // Takes the place of the phone's own chooser: it reports that something was chosen and hands
  // over a small file.
  vi.mocked(choosePicture).mockImplementation(async ({ chosen }) => {
    chosen?.();
    return new File([Buffer.from('ffd8ffe000104a464946', 'hex')], 'cover.jpg');
  });
  await form.pickBookCover();
  form.type('title', 'Mine');
  form.addChapter();
  form.addChapter();
  // Takes out the second of three. The next one is numbered by how many there are then, two and
  // one more, so two chapters bear the number 3.
  form.removeChapter(1);
  form.addChapter();
  expect(form.chapters.map(({ title }) => title)).toEqual(['ምዕራፍ 1', 'ምዕራፍ 3', 'ምዕራፍ 3']);
  Object.assign(form.chapters[0] ?? {}, { content: 'Text' });
  await form.submitBook();
  expect(form.page.close).toHaveBeenCalledWith(true);

  const { books } = await openList();
  const mine = books.find(({ title }) => title === 'Mine');
  expect(mine).toMatchObject({ is_mine: true, review_status: 'pending', chapters_count: 3 });
  // Now filled from the server: all three chapters are back, the empty ones too, with the cover as
  // it was sent.
  const again = await openForm(mine?.id);
  expect([again.chapters.length, again.chapters[0], again.cover]).toEqual([
    3,
    { title: 'ምዕራፍ 1', content: 'Text' },
    form.cover,
  ]);
  again.type('title', 'Better');
  // Typed but never sent, so a form opened later can only have it from what was kept on the phone.
  Object.assign(again.chapters[1] ?? {}, { content: 'A long evening' });
  // The phone has ended the app.
  await vi.waitFor(async () => expect((await openForm(mine?.id)).chapters[1]?.content).toBe('A long evening'));
  // Sends the kept changes from yet another form; the new title arrives and no chapter is lost.
  await (await openForm(mine?.id)).submitBook();
  expect((await openList()).books.find(({ id }) => id === mine?.id)).toMatchObject({
    title: 'Better',
    chapters_count: 3,
  });
});
