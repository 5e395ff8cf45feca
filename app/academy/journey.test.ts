/*
 * Follows the academy from reading a journey to filling its lessons, with the real states, a test
 * server and its database. Choosing a film, asking the member and keeping the screen awake are
 * replaced, as they need a device. Some tests also put their own `fetch` in place, to delay, lose
 * or count requests. The pages read the journey from the shared journeyStore, so one load reaches
 * them all, and each test that needs a member signs in first.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient, clearSession } from '../core/api';
import { createState, Page } from '../core/page';
import { login, logout } from '../core/session';
import { snack } from '../core/snack';
import { parseHexColor } from '../ui/parseHexColor';
import { JourneyScreenState } from './JourneyScreen.state';
import { journeyStore, moduleDisplayTitle, readJourney, type TrainingModule } from './journey';
import { academyText } from './journey.texts';
import { ModuleScreenState } from './ModuleScreen.state';
import { fetchLessonWords, saveNewLesson } from './manage/calls';
import { LessonMediaEditorState } from './manage/LessonMediaEditor.state';

/**
 * Vitest moves the vi.mock calls above the imports, so what their factories use must be hoisted
 * too. A test sets `film` to decide which file is chosen next.
 */
const picked = vi.hoisted(() => ({ film: undefined as File | undefined }));
vi.mock('../core/chooseFilm', () => ({ chooseFilm: async () => picked.film }));
// Every question is answered with yes, so a replacement that asks first goes through.
vi.mock('../core/ask', () => ({ ask: async () => true }));
vi.mock('../platform/display', () => ({ keepScreenAwake: () => () => {} }));
// A `fetch` put in place by one test must not reach the next. The replaced modules stay, being
// plain functions and no spies.
afterEach(() => void vi.restoreAllMocks());

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;

test('a journey is read whatever is missing in it, and never from a summary that cannot be trusted', () => {
  // Wrong kinds of value become empty ones, and a missing summary is an empty one. A summary that
  // is there but is a list throws instead.
  expect(readJourney({ modules: 'none', next: [] })).toMatchObject({ modules: [], next: undefined, summary: {} });
  expect(() => readJourney({ summary: [] })).toThrow();
  // The first lesson has nothing set and shows the defaults; the second has its values as text, as
  // "4" for day 4.
  const lessons = [{}, { no_skip: '0', day: '4', lang: 'om', unlock_at: 'tomorrow' }];
  const [module] = readJourney({ modules: [{ icon: '', unlock_mode: 'daily', lessons }] }).modules;
  expect(module).toMatchObject({ icon: '🎓', is_daily: true, lock_reason: undefined, can_edit: false });
  // Skipping is forbidden unless the server says otherwise: a missing no_skip gives true, "0"
  // gives false.
  expect(module?.lessons).toMatchObject([
    { no_skip: true, day: undefined, lang: 'am', opens_tomorrow: false },
    { no_skip: false, day: 4, lang: 'om', opens_tomorrow: true },
  ]);
  // An icon repeated at the start of the title is dropped along with the spaces around it.
  expect(moduleDisplayTitle({ icon: '🌱', title: ' 🌱 First steps' })).toBe('First steps');
  // Six hex digits are accepted with or without the sign. Three digits, eight digits and other
  // letters all give the same gold.
  expect(['#1E88E5', '1E88E5', '#FFF', '#801E88E5', '#ZZZZZZ'].map(parseHexColor)).toEqual([
    '#1E88E5',
    '#1E88E5',
    '#D4AF37',
    '#D4AF37',
    '#D4AF37',
  ]);
});

test('an answer that is no longer asked for, or comes for a member who has left, is not kept', async () => {
  await login('ibo', 'demo1234');
  // Holds one function per request, which answers it when called, so the test decides the order of
  // the answers.
  const answers: (() => void)[] = [];
  vi.spyOn(globalThis, 'fetch').mockImplementation(
    () =>
      new Promise((resolve) => {
        // The code is the request's place, from "0" on, and tells later which answer was kept.
        const rank_code = `${answers.length}`;
        answers.push(() => resolve(Response.json({ success: true, rank_code, modules: [] })));
      }),
  );
  const { load } = journeyStore.server;
  const asked = [load(), load()];
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  // The newer request is answered first. The older answer then comes too late, and "1" must stay.
  answers[1]?.();
  await asked[1];
  answers[0]?.();
  await asked[0];
  expect(journeyStore.journey?.rank_code).toBe('1');
  const late = load();
  await vi.waitFor(() => expect(answers).toHaveLength(3));
  // Not awaited, since a request made on the way out would wait for an answer that nobody gives
  // here.
  void logout();
  answers[2]?.();
  await late;
  expect(journeyStore.journey).toBeUndefined();
});

test('the journey and its lessons say why something is closed, and follow what is finished', async () => {
  await login('trainee', 'demo1234');
  expect(journeyStore.journey).toBeUndefined();
  const journey = createState(JourneyScreenState, new Page({}));
  await journey.start();
  const [first, second] = (journey.journey?.modules ?? []) as [TrainingModule, TrainingModule];
  await journey.openModule(second);
  // The second module is closed until the first is finished, so the message names the first.
  expect(snack.message).toBe(academyText('lock_prereq_msg', { t: first.title }));

  const module = createState(ModuleScreenState, new Page({ moduleId: first.id }));
  void module.start();
  // `start` wasn't awaited: the journey is already in the store, so the module is there at once.
  expect([journeyStore.server.loading.done, module.module?.id]).toEqual([true, first.id]);
  const [one, two] = first.lessons;
  if (!one || !two) throw new Error('there are more');
  await module.openLesson(two);
  expect(snack.message).toBe(academyText('lesson_locked'));
  await journeyStore.saveLessonProgress(one.id, 20, 20, true);
  // Neither page is loaded again, yet both show the lesson as unlocked, because they read the same
  // store.
  await journeyStore.server.load();
  expect(module.module?.lessons[1]?.is_unlocked).toBe(true);
  expect(journey.journey?.next?.lesson_id).toBe(two.id);

  // A session that ended by itself leaves the open pages to whoever signs in again.
  clearSession();
  await login('trainee', 'demo1234');
  expect(module.module?.id).toBe(first.id);
});

test('a manager fills a new lesson; what was not saved stays in the sheet, with the reason', async () => {
  await login('admin', 'demo1234');
  await journeyStore.server.load();
  const { modules = [] } = journeyStore.journey ?? {};
  // The lesson must exist on the server before its media can be saved under its id.
  const id = await saveNewLesson(modules[0]?.id as number, { title: 'አዲስ' });
  const sheet = new Page({});
  const lesson = { id, title: 'አዲስ', descriptions: { om: 'Barnoota' } };
  const editor = createState(LessonMediaEditorState, new Page({ lesson, sheet }));
  // Ordered by language, so the Amharic row comes first and the Oromo row second.
  const texts = () =>
    database.rows(sql`
      select language, video_url, description from academy_lesson_texts where lesson_id = ${id} order by language`);

  // Only a web address counts as a link, so there is nothing to save yet.
  editor.link = 'javascript:alert(1)';
  expect(editor.hasLink).toBe(false);
  editor.link = ' https://youtu.be/abc_-123456 ';
  expect(editor.hasLink).toBe(true);
  await editor.saveLink();
  // After saving, the field is empty again and the spaces around the address are gone from what is
  // stored.
  expect([editor.link, editor.saved.video]).toEqual(['', true]);

  editor.language = 'om';
  editor.descriptions.om += ' haaraa ';
  await editor.saveDescription();
  // The link went to the language chosen before, the description to the one chosen since. The
  // failures below must leave both rows like this.
  const saved = [
    { language: 'am', video_url: 'https://youtu.be/abc_-123456', description: '' },
    { language: 'om', video_url: '', description: 'Barnoota haaraa' },
  ];
  expect(await texts()).toEqual(saved);

  picked.film = new File(['no film'], 'film.mp4');
  await editor.addFilm(false);
  // A file that is no film ends with a reason, and no sending is left under way.
  expect([editor.saving.error, editor.saving.sent]).toEqual([expect.stringMatching(/./), undefined]);
  expect(await texts()).toEqual(saved);

  picked.film = new File(
    [Buffer.from('\0\0\0\x18ftypmp42\0\0\0\0mp42isom', 'latin1'), new Uint8Array(5e6)],
    'film.mp4',
  );
  // It is still on its way when the member calls it off.
  const way = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(
      (_, request) =>
        new Promise((_, end) => request?.signal?.addEventListener('abort', () => end(request.signal?.reason))),
    );
  const sending = editor.addFilm(false);
  // Cancelling makes sense only once the sending has begun.
  await vi.waitFor(() => expect(editor.saving.sent).toBeDefined());
  // While a film is being sent, the sheet holds back the step back.
  expect(sheet.beforeBack?.()).toBe(true);
  editor.saving.cancel();
  await sending;
  // Put back before `fetch` is taken below, which would otherwise be the one that never answers.
  way.mockRestore();
  // Calling it off is no failure, so there is no message.
  expect([editor.saving.error, await texts()]).toEqual(['', saved]);
  // The network goes when the film has arrived and its lesson is still to learn of it: then the film isn't sent again.
  const { fetch } = globalThis;
  // Requests with a text body are lost three times, enough for the first addFilm to end with an
  // error. Those with another body, like the film itself, pass and are counted.
  let [lost, forms] = [0, 0];
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    if (typeof request?.body !== 'string') forms++;
    else if (++lost <= 3) throw new TypeError('No connection');
    return fetch(url, request);
  });
  await editor.addFilm(false);
  expect(editor.saving.error).toMatch(/./);
  const sent = forms;
  await editor.addFilm(false);
  // The count hasn't grown, so the second attempt only told the lesson of the film that had
  // already arrived.
  expect([editor.saving.error, forms]).toEqual(['', sent]);
  expect((await texts())[1]?.video_url).toMatch(/^\/uploads\/.+\.mp4$/);
  // Another one takes its place, and days later the server has it no more: then it is sent anew.
  editor.link = 'https://youtu.be/other';
  await editor.saveLink();
  // Now the server no longer knows the film. The next attempt fails, and the one after it succeeds
  // by sending the film again.
  await database.rows(sql`delete from academy_files`);
  await editor.addFilm(false);
  expect(editor.saving.error).toMatch(/./);
  await editor.addFilm(false);
  expect(editor.saving.error).toBe('');
});

test('a film that another phone has put into the lesson meanwhile is told before it is replaced', async () => {
  await login('admin', 'demo1234');
  await journeyStore.server.load();
  const { modules = [] } = journeyStore.journey ?? {};
  const id = await saveNewLesson(modules[0]?.id as number, { title: 'ሁለት ስልኮች' });
  const lesson = { id, title: '', descriptions: {} };
  // Read once, before either editor saves, so both start from a lesson without a film.
  const { media } = await fetchLessonWords(id);
  const open = () => createState(LessonMediaEditorState, new Page({ lesson, media, sheet: new Page({}) }));
  const [one, other] = [open(), open()];
  const film = async () => (await fetchLessonWords(id)).media.am.video_url;
  one.link = 'https://youtu.be/first';
  await one.saveLink();
  other.link = 'https://youtu.be/second';
  await other.saveLink();
  // The first attempt is refused and names the link it would have replaced. Having been told, the
  // member can save once more and that goes through.
  expect([other.saving.error, await film()]).toEqual([
    expect.stringContaining('«https://youtu.be/first»'),
    'https://youtu.be/first',
  ]);
  await other.saveLink();
  expect(await film()).toBe('https://youtu.be/second');
  // A file that has arrived isn't sent again: the member is asked at once.
  picked.film = new File([Buffer.from('\0\0\0\x18ftypmp42\0\0\0\0mp42isom', 'latin1')], 'film.mp4');
  // This editor still knows its own first link, while the lesson holds the second by now. The
  // question is answered with yes, so one call is enough.
  await one.addFilm(false);
  expect(await film()).toMatch(/\.mp4$/);
});
