/*
 * Runs the editor for works, the moving of works and the testimonials against a real test server,
 * without drawing anything. The pickers and the questions to the member are replaced, so each test
 * decides through `picked.file` what is chosen, and a deletion is always confirmed. Tests share
 * one server and one account, so what one leaves behind the next can see; several compare whole
 * lists and depend on earlier works being deleted or being of another kind.
 */
import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { setAppLanguage } from '../../core/language';
import { createState, Page, type PageState } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { AddTestimonialPageState } from './AddTestimonialPage.state';
import { HubChange } from './HubChange';
import { HubItemEditorState } from './HubItemEditor.state';
import { fetchProfileHub, type HubItem, readHubItem } from './profileHub';

/**
 * Vitest lifts `vi.mock` above the imports, so the object its factories refer to has to be lifted
 * as well.
 */
const picked = vi.hoisted(() => ({ file: undefined as File | undefined }));
vi.mock('../../core/choosePicture', () => ({
  choosePicture: async ({ chosen }: { chosen: () => void }) => {
    // The real caller passes `chosen` to learn that a file is coming; it is called before the file
    // is returned, as the states under test expect both.
    chosen();
    return picked.file;
  },
}));
vi.mock('../../core/chooseFilm', () => ({ chooseFilm: async () => picked.file }));
vi.mock('../../core/chooseSound', () => ({ chooseSound: async () => picked.file }));
vi.mock('../../core/askToLeave', () => ({ askToLeave: async () => true }));
vi.mock('./confirmHubDelete', () => ({ confirmHubDelete: async () => true }));

const { address } = await startTestServer();
apiClient.base = `${address}/api`;
// The messages compared below are the English ones.
setAppLanguage('en');
await login('ibo', 'demo1234');

const picture = new File([Buffer.from('GIF89a\x02\0\x02\0', 'latin1')], 'book.gif');
const sound = new File([Buffer.from('RIFF\0\0\0\0WAVE', 'latin1')], 'voice.wav');

/** A page that closes as the navigator closes it: its answer is there at once. */
function open<State extends PageState>(StateClass: new (page: Page<any, any>) => State, props = {}) {
  // The callback refers to `close` before its declaration, which works because it runs only once
  // the page is answered.
  const page: Page<any, any> = new Page(props, (answer) => {
    page.answer = answer;
    close(answer);
  });
  const close = vi.fn();
  const state = createState(StateClass, page);
  state.start?.();
  return { state, close };
}
const edit = (item: HubItem) => open(HubItemEditorState, { item });
const works = async () => (await fetchProfileHub()).items;
/** What is sent arrives, and its answer is lost on the way back. */
function losingAnswers() {
  // Taken before the spy is set; otherwise the replacement would call itself without end.
  const real = globalThis.fetch;
  return vi.spyOn(globalThis, 'fetch').mockImplementation(async (...sent) => {
    // The request is carried out to its end first, so the server has stored the change although
    // the app sees a failure.
    await real(...sent);
    throw new TypeError('The connection broke');
  });
}

test('a work is saved once, whole, and opens again as it was', async () => {
  const { state, close } = edit(readHubItem({ kind: 'book' }));
  expect(state.links).toEqual([{ label: 'Amazon', url: '' }]);
  // False for an editor in which nothing was entered: there is nothing to hold the member back
  // for.
  expect(state.page.beforeBack?.()).toBe(false);
  await state.saveHubItem();
  expect(snack.message).toBe('⚠️ Title / name');

  // Chosen to be tidied on saving: the title has spaces around it, and the end year 2017
  // contradicts `isCurrent`, which wins, so `end_year` is stored empty.
  Object.assign(state, { title: ' Small steps ', fromYear: '2015', toYear: '2017', isCurrent: true, visible: false });
  picked.file = picture;
  const choosing = state.chooseMainImage();
  expect(state.form.busy).toBe(true); // nothing is saved without a picture that is on its way
  await choosing;
  for (let n = 0; n < 12; n++) await state.addImage();
  // The same file is sent 13 times, once as main image and 12 times for the album, and each upload
  // must get an address of its own.
  expect(new Set([state.mainImage, ...state.images]).size).toBe(13);
  state.images.splice(3, 1);
  state.links.push({ label: 'Shop', url: ' example.org/book ' }, { label: 'Empty', url: ' ' });
  // Two savings at once and a third after closing must together give one work and one closing.
  await Promise.all([state.saveHubItem(), state.saveHubItem()]);
  await state.saveHubItem(); // while the page is going
  expect(close).toHaveBeenCalledExactlyOnceWith(true);

  const [item, ...others] = await works();
  expect(others).toEqual([]);
  expect(item).toMatchObject({
    title: 'Small steps',
    start_year: '2015',
    end_year: '',
    is_current: true,
    visible: false,
    image_raw: state.mainImage,
    images_raw: [...state.images],
    links: [{ label: 'Shop', url: 'https://example.org/book' }],
  });

  const again = edit(item as HubItem);
  expect(again.state.page.beforeBack?.()).toBe(false);
  await again.state.deleteHubItem();
  expect(again.close).toHaveBeenCalledExactlyOnceWith(true);
  expect(await works()).toEqual([]);
});

test('a picture needs no title, and a placeholder is none', async () => {
  // The 📷 title counts as no title. The photo can be saved with it, since for this kind the
  // picture is what is required; the server returns the sign, and the editor shows an empty field
  // instead.
  const { state, close } = edit(readHubItem({ kind: 'photo', title: '📷' }));
  await state.saveHubItem();
  expect(snack.message).toBe('⚠️ 🖼 Main image (cover/logo)');
  picked.file = picture;
  await state.chooseMainImage();
  await state.saveHubItem();
  expect(close).toHaveBeenCalledExactlyOnceWith(true);
  const [item] = await works();
  expect(item?.title).toBe('📷');
  const again = edit(item as HubItem).state;
  expect(again.title).toBe('');
  await again.deleteHubItem();

  // For a video the link is what must be there. The error sits on `media_url` and goes away as
  // soon as `videoLink` is filled, without another attempt to save.
  const film = edit(readHubItem({ kind: 'video' }));
  await film.state.saveHubItem();
  expect(snack.message).toBe('⚠️ 🎬 Video (YouTube/TikTok link)');
  const { saving } = film.state.form;
  expect(saving.errors).toEqual({ media_url: 'This field is required' });
  film.state.videoLink = 'https://example.org/film';
  expect(saving.errors).toEqual({});
});

test('a lost network keeps what was entered and chosen; the same sent again is there once', async () => {
  const { state, close } = edit(readHubItem({ kind: 'award' }));
  state.title = 'Best team';
  picked.file = picture;
  await state.chooseMainImage();
  const { mainImage } = state;

  const network = losingAnswers();
  // Both uploads lose their answers, so the form must keep the main image it had and add nothing
  // to the album.
  await state.chooseMainImage();
  await state.addImage();
  expect([state.mainImage, state.images.length]).toEqual([mainImage, 0]);
  // Leaving is held back while the saving is under way.
  const saving = state.saveHubItem();
  expect(state.page.beforeBack?.()).toBe(true);
  await saving;
  expect(state.form.saving.error).toMatch(/^No connection/);
  expect(close).not.toHaveBeenCalled();
  network.mockRestore();

  // The first attempt had already reached the server, so this is the second arrival of the same
  // work. One title in the list shows that it was recognised and not stored twice.
  await state.saveHubItem();
  expect((await works()).map(({ title }) => title)).toEqual(['Best team']);
});

test('a picture that was on its way when the phone ended the app is in its form after the next start', async () => {
  const item = readHubItem({ kind: 'company' });
  picked.file = picture;
  // A promise that never settles stands for a request cut off when the app ends: neither an answer
  // nor an error arrives.
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  const ended = edit(item).state;
  ended.title = 'Sheger';
  void ended.addImage();
  await new Promise((resolve) => setTimeout(resolve, 300)); // until the draft is written
  network.mockRestore();
  // A second editor for the same new work plays the next start. It finds the title in the draft
  // and sends the waiting picture by itself, with no call to `addImage`.
  const { state } = edit(item);
  await vi.waitFor(() => expect(state.images).toEqual([expect.stringMatching(/^\/uploads\//)]));
  expect([state.title, state.form.busy]).toEqual(['Sheger', false]);
  await state.saveHubItem();
  expect((await works()).find(({ title }) => title === 'Sheger')?.images_raw).toEqual([...state.images]);
  for (const { page } of [state, ended]) page.closed();
});

test('one tap moves a work by one place, and the next one waits until the new order is seen', async () => {
  // A new work goes to the front of its kind, so saving them in reverse makes the list read first,
  // second, third.
  for (const title of ['third', 'second', 'first']) {
    const { state } = edit(readHubItem({ kind: 'product' }));
    state.title = title;
    await state.saveHubItem();
    state.page.closed();
  }
  let shown: HubItem[] = [];
  const reload = vi.fn(async () => (shown = (await works()).filter(({ kind }) => kind === 'product')));
  const titles = () => shown.map(({ title }) => title);
  await reload();
  expect(titles()).toEqual(['first', 'second', 'third']);

  const change = new HubChange(reload);
  const [first, second] = shown.map(({ id }) => id as number) as [number, number];
  const moving = change.moveHubItem(first, 1);
  // The id is set before the first wait, which is what lets the calls that follow at once be
  // turned away.
  expect(change.id).toBe(first);
  // Only the first of the three moves takes effect: first, second, third becomes second, first,
  // third. The other two are dropped, not queued; were the repeated one also carried out, "first"
  // would end up last.
  await Promise.all([moving, change.moveHubItem(first, 1), change.moveHubItem(second, 1)]);
  expect(titles()).toEqual(['second', 'first', 'third']);

  reload.mockClear();
  // A work that no longer exists still causes one reading, so the list catches up, and the id
  // returns to 0 so that moving is possible again.
  await change.moveHubItem(999_999, 1);
  expect(snack.message).toBe('⚠️ This is no longer on your page.');
  expect([reload.mock.calls.length, change.id]).toEqual([1, 0]);
});

test('a testimonial for somebody else carries the file of its own kind; hidden, it waits for approval again', async () => {
  const { state, close } = open(AddTestimonialPageState);
  // One letter remains after trimming, which is too short for a name; "Al" below is accepted.
  state.authorName = ' A ';
  await state.addTestimonial();
  expect(snack.message).toBe('⚠️ Author name');

  Object.assign(state, { authorName: ' Al ', text: 'She listens.', rating: 3, kind: 'audio' });
  picked.file = sound;
  await state.pickTestimonialMedia();
  const recorded = state.media.audio;
  expect(recorded).not.toBe('');
  // A picture offered as a film is refused, and the recording chosen before stays, because `media`
  // keeps one address per kind. What is sent is the one belonging to the kind selected at the end.
  picked.file = picture; // no film
  state.kind = 'video';
  await state.pickTestimonialMedia();
  expect(state.media).toEqual({ text: '', audio: recorded, video: '' });
  state.kind = 'audio';
  await Promise.all([state.addTestimonial(), state.addTestimonial()]);
  expect(close).toHaveBeenCalledExactlyOnceWith(true);

  const testimonials = async () => (await fetchProfileHub()).testimonials;
  const [added] = await testimonials();
  const { id = 0 } = added ?? {};
  expect(await testimonials()).toEqual([
    expect.objectContaining({ author_name: 'Al', kind: 'audio', media: recorded, rating: 3, status: 'approved' }),
  ]);
  const change = new HubChange(testimonials);
  // Going back to pending keeps the testimonial in the list; rejecting it from there takes it out.
  await change.setTestimonialStatus({ id, status: 'approved' }, 'pending');
  expect(await testimonials()).toEqual([expect.objectContaining({ id, status: 'pending' })]);
  await change.setTestimonialStatus({ id, status: 'pending' }, 'rejected');
  expect(await testimonials()).toEqual([]);
});
