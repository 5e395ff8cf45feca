import { existsSync } from 'node:fs';
import { afterEach, expect, test, vi } from 'vitest';
import { dataPath } from '../../../server/core/settings';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { ask } from '../../core/ask';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { today } from '../../core/today';
import { fetchDreams, toDreamStripItem } from '../../home/dreams';
import { DreamFormState } from './DreamForm.state';
import { type DreamRecord, parseDream, targetDateOf } from './dreams';

/**
 * Hoisted because vi.mock() calls are moved above the imports, and their factories refer to it.
 */
const picked = vi.hoisted(() => ({ photos: [] as File[], film: undefined as File | undefined }));
vi.mock('../../core/choosePicture', () => ({
  choosePictures: async (_: unknown, most: number, take: (photo: File) => void) => {
    picked.photos.slice(0, most).forEach(take);
    // The count includes photos beyond the room there was, as addPhotos() compares the two to say
    // that there were too many.
    return picked.photos.length;
  },
}));
// Without an answer set by a test, a question resolves to nothing, which counts as a no.
vi.mock('../../core/ask', () => ({ ask: vi.fn() }));
vi.mock('../../core/chooseFilm', () => ({ chooseFilm: async () => picked.film }));
afterEach(() => void vi.restoreAllMocks());

const { address, signIn } = await startTestServer();
// The address has to be set before login(), which goes through this client.
apiClient.base = `${address}/api`;
/**
 * Two ways in for one member: me sends bare requests, login() gives the app's own code its
 * session.
 */
const me = await signIn('ibo');
await login('ibo', 'demo1234');

/**
 * A GIF header followed by the name, so that each photo differs in content and in file name; the
 * latter is part of the mark by which the server knows it.
 */
const photo = (name: string) => new File([Buffer.from('GIF89a\x02\0\x02\0', 'latin1'), name], `${name}.gif`);
/**
 * The opening bytes of an MP4, then 4,194,304 zero bytes to give it a size worth uploading.
 */
const film = new File([Buffer.from('\0\0\0\x18ftypmp42\0\0\0\0mp42isom', 'latin1'), new Uint8Array(2 ** 22)], 'a.mp4');

function openForm(dream?: DreamRecord) {
  const close = vi.fn<(dream?: DreamRecord) => void>();
  // The sheet's close is a spy: its last call holds the dream that the form ended with, and no
  // call means that it stayed open.
  const form = createState(DreamFormState, new Page({ dream, sheet: new Page<object, DreamRecord>({}, close) }));
  const add = (...names: string[]) => {
    picked.photos = names.map(photo);
    return form.addPhotos();
  };
  return { form, add, close };
}
/**
 * Parsed as the form does it, so the two can be compared whole; undefined once the dream is gone.
 */
const stored = async (id: number) => (await fetchDreams()).map(parseDream).find((dream) => dream.id === id);

/** The answers to these uploads never arrive, counted from 1; what they brought does. */
function loseAnswers(...lost: number[]) {
  const { fetch } = globalThis;
  let uploads = 0;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    // The counter moves for uploads only, because && stops before it at other addresses.
    const isLost = String(url).endsWith('/upload.php') && lost.includes(++uploads);
    const answer = await fetch(url, request);
    // Thrown after the real request has been answered: the server has the file, and the app sees a
    // broken connection.
    if (isLost) throw new TypeError('No connection');
    return answer;
  });
}

test('what a bad network has held up goes out with the next save, and nothing twice', async () => {
  const { form, add, close } = openForm();
  // Neither the missing title nor the year 1999 gets past the checks at the start of save(), so no
  // dream exists yet.
  await form.save();
  expect(form.problem).toBe('ርዕስ ያስፈልጋል');
  Object.assign(form, { title: ' የራሴ ቤት ', year: '1999', category: 'house' });
  await form.save();
  expect(form.problem).toMatch('2001');
  form.year = '2031';
  await add('one', 'two', 'three');
  picked.film = film;
  await form.chooseFilm();

  // The first upload is confirmed, the next three are not. The sheet must stay open, and the
  // second save has to carry the new title along with the files still missing.
  loseAnswers(2, 3, 4);
  await form.save();
  expect(close).not.toHaveBeenCalled();
  expect(form.problem).toContain('እንደገና ይመዝግቡ');
  form.title = 'ቤት';
  await form.save();
  expect(form.problem).toBe('');
  const dream = close.mock.lastCall?.[0] as DreamRecord;
  expect(dream).toMatchObject({ title: 'ቤት', targetYear: '2031', category: 'house' });
  expect(dream.imagePaths).toEqual(form.photos.map(({ path }) => path));
  // Three photos were picked, so three different paths show that none was lost or stored twice.
  expect(new Set(dream.imagePaths).size).toBe(3);
  expect((await fetch(dream.videoUrl)).headers.get('content-length')).toBe(String(film.size));
  expect(await stored(dream.id)).toEqual(dream);
  // The strip at home takes the first photo as its picture, with the server's address before the
  // path.
  const [first] = (await fetchDreams()).map(toDreamStripItem);
  expect(first).toMatchObject({ title: 'ቤት', imageUrl: address + dream.imagePaths[0] });
});

test.each([
  [true, 8],
  [undefined, 0],
] as const)(
  'a year that has passed may be one of the Ethiopian calendar: its member says so (%s)',
  async (isMeant, more) => {
    // Three years back is still a year the form accepts, but one that has passed. In 2026 it would
    // be 2023: a yes makes it 2031, and no answer leaves 2023.
    const year = Number(today().slice(0, 4)) - 3;
    const { form, close } = openForm();
    Object.assign(form, { title: 'Car', year: String(year) });
    vi.mocked(ask).mockResolvedValueOnce(isMeant);
    await form.save();
    expect(close.mock.lastCall?.[0]?.targetYear).toBe(String(year + more));
  },
);

test('an edit keeps what it does not touch, and the photos that stay in their order', async () => {
  const { form: first, add, close } = openForm();
  Object.assign(first, { title: 'Car', year: '2031', category: 'car' });
  await add('one', 'two', 'three');
  await first.save();
  const before = close.mock.lastCall?.[0] as DreamRecord;
  const [one, two, three] = before.imagePaths as [string, string, string];

  const edit = openForm(before);
  // The emptied year is left out of the changes, so the stored 2031 must survive.
  Object.assign(edit.form, { title: 'Red car', year: '' });
  await edit.form.save();
  expect(await stored(before.id)).toEqual({ ...before, title: 'Red car' });

  const now = { ...before, title: 'Red car' };
  const ended = openForm(now).form; // with the app, before it was saved
  ended.start();
  ended.removePhoto(0);
  ended.title = 'Blue car';
  // Gives the draft time to be stored before another form looks for it.
  await new Promise((resolve) => setTimeout(resolve, 300));
  const again = openForm(now);
  again.form.start();
  // The dream passed in still lists three photos. The draft brings back the title and the removed
  // paths, and start() then filters out the first photo.
  expect(again.form).toMatchObject({ title: 'Blue car', photos: [{ path: two }, { path: three }] });
  await again.add('four');
  await again.form.save();
  const after = again.close.mock.lastCall?.[0] as DreamRecord;
  expect(after.imagePaths).toEqual([two, three, expect.stringMatching(/^\/uploads\//)]);
  // Polled, as the file may leave the disk only after the save has been answered.
  await expect.poll(() => existsSync(dataPath(one))).toBe(false);

  loseAnswers(1, 2, 3);
  await again.add('lost');
  await again.form.save();
  // The server has this photo, but the form never learned its path. It goes into removed by size,
  // time and name instead, which must be enough for the server to find it.
  again.form.removePhoto(3);
  await again.form.save();
  expect((await stored(before.id))?.imagePaths).toEqual(after.imagePaths);

  // Three photos leave room for seven, so the last of these eight is not taken.
  await again.add(...'abcdefgh');
  expect(again.form.photos).toHaveLength(10);
  await again.form.save();
  expect((await stored(before.id))?.imagePaths).toHaveLength(10);
});

test('only what was taken out of the sheet goes: not what another phone has added since', async () => {
  const { form, add, close } = openForm();
  form.title = 'Travel';
  await add('one', 'two');
  picked.film = film;
  await form.chooseFilm();
  // The film has arrived, which the phone doesn't learn before the member gives up.
  loseAnswers(5, 6, 7, 8, 9);
  const saving = form.save();
  // Before the words are saved the form has no dream, and 0 finds none. The poll ends when the
  // server lists a film that the form still counts as unsent.
  await expect.poll(async () => (await stored(form.dream?.id ?? 0))?.videoUrl).toBeTruthy();
  form.saving.cancel();
  await saving;
  const { id } = form.dream as DreamRecord;
  const [one, two] = form.photos.map(({ path }) => path);

  // The second device starts from the stored dream, so its photo is unknown to the sheet still
  // open on the first.
  const tablet = openForm(await stored(id));
  await tablet.add('three');
  await tablet.form.save();
  form.removePhoto(0);
  form.removeFilm();
  // The save names what to take out, not what is to stay; a list of the remaining photos would
  // drop the tablet's.
  await form.save();
  const left = close.mock.lastCall?.[0] as DreamRecord;
  expect(left).toMatchObject({ imagePaths: [two, expect.not.stringContaining(one as string)], videoUrl: '' });
  expect(left).toEqual(await stored(id));

  // The same film comes back, and goes again from a sheet that only knows its address.
  const again = openForm(left);
  // It has the same mark as the film just removed, and must still be stored again in full.
  await again.form.chooseFilm();
  await again.form.save();
  const { videoUrl } = (await stored(id)) as DreamRecord;
  expect((await fetch(videoUrl)).headers.get('content-length')).toBe(String(film.size));
  const last = openForm(await stored(id));
  last.form.removeFilm();
  await last.form.save();
  expect(await stored(id)).toEqual(left);
});

test('a dream takes its own photos only, and only its member changes it', async () => {
  const make = async (name: string) => {
    const { form, add, close } = openForm();
    form.title = name;
    await add(name);
    await form.save();
    return close.mock.lastCall?.[0] as DreamRecord;
  };
  const [mine, other] = [await make('mine'), await make('other')];
  const [own, foreign] = [mine.imagePaths[0], other.imagePaths[0] as string];
  // Another dream's photo, the bare folder and an empty name: none of them may cost this dream its
  // photo or touch the other's.
  const named = { id: mine.id, title: 'mine', removed: [foreign, '/uploads/', ''] };
  const { data } = await me.post('/dream/update.php', named);
  expect(parseDream(data).imagePaths).toEqual([own]);

  const stranger = await signIn('leader');
  // Both names for the dream are sent because uploads call it dream_id and the other two id.
  // Another member gets the same 404 from all three.
  for (const call of ['update', 'upload', 'delete'])
    expect(
      await stranger.post(`/dream/${call}.php`, { id: mine.id, dream_id: mine.id, title: 'x', removed: [own] }),
    ).toMatchObject({ status: 404 });
  expect(await stored(mine.id)).toEqual(mine);

  expect(await me.post('/dream/delete.php', { id: mine.id })).toMatchObject({ success: true });
  expect(await stored(mine.id)).toBeUndefined();
  await expect.poll(() => existsSync(dataPath(own as string))).toBe(false);
  // The other dream's photo outlives both the update that named it and the deletion.
  expect(existsSync(dataPath(foreign))).toBe(true);
});

// The years 2001 to 2099 are accepted, with spaces around them ignored, and each stands for its
// last day. Anything else gives undefined, the empty text included, which is why callers check for
// that apart.
test.each([
  ['2001', '2001-12-31'],
  [' 2030 ', '2030-12-31'],
  ['2099', '2099-12-31'],
  ['2000', undefined],
  ['2100', undefined],
  ['20a0', undefined],
  ['', undefined],
])('the year "%s" aims at %s', (year, date) => expect(targetDateOf(year)).toBe(date));
