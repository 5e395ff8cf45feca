/*
 * Runs the state behind the lesson screen against a started test server and its database, without
 * drawing anything. `openFirst` gives each of the tests that need lessons its own training, logs
 * the same member in and starts the state on the first lesson. From there a test acts as the
 * member would, and reads labels, countdown, messages and the journey that came back.
 * `journeyStore`, `apiClient` and the snack are shared by the whole file, so a test that changes
 * the address or `fetch` puts it back itself.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { ApiException, apiClient } from '../core/api';
import { setAppLanguage } from '../core/language';
import { createState, Page } from '../core/page';
import { login } from '../core/session';
import { snack } from '../core/snack';
import { journeyStore } from './journey';
import { LessonPlayerScreenState, parseLessonDuration } from './LessonPlayerScreen.state';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;
beforeEach(() => void vi.stubGlobal('open', () => null)); // no other app takes the link: it counts all the same

/** A training of lessons on YouTube and another site, 10 minutes each; opens the first for a member who has done none. */
async function openFirst(mode: 'order' | 'daily') {
  const module = (await database.row(sql`insert into academy_modules (unlock_mode) values (${mode}) returning id`))?.id;
  const lessons = await database.rows(sql`
    insert into academy_lessons (module_id, place) select ${module}, place from generate_series(1, 3) place returning id`);
  // By place, the second lesson is the one on the other site; the first and the third are on
  // YouTube. '10:00' is read as 600 seconds, on which the waiting times below rest.
  await database.rows(sql`
    insert into academy_lesson_texts (lesson_id, language, title, duration, video_url)
    select id, 'am', 'Lesson ' || place, '10:00',
      case place when 2 then 'https://example.org/watch/7' else 'https://youtu.be/abcdefghijk' end
    from academy_lessons where module_id = ${module}`);
  await login('ibo', 'demo1234');
  const [first, second, third] = lessons.map(({ id }) => id as number) as [number, number, number];
  const page = new Page({ moduleId: module as number, lessonId: first });
  const state = createState(LessonPlayerScreenState, page);
  await state.start();
  return { state, page, first, second, third };
}

test('a length is read from what is shown of it', () => {
  // Colons count up to hours: 1:05:07 is 3600 + 300 + 7 = 3907. A bare number is minutes, whatever
  // word follows it, and a text without a number gives 0.
  const texts = ['10:00', ' 1:05:07 ', '8 min', '12ደቂቃ', 'short', ''];
  expect(texts.map(parseLessonDuration)).toEqual([600, 3907, 480, 720, 0, 0]);
});

test('a lesson that plays elsewhere is done once most of its length has passed; what is chosen meanwhile is not', async () => {
  setAppLanguage('en');
  // The labels below are compared in English, though the lessons have only texts in 'am'.
  const { state, page, first, second, third } = await openFirst('order');
  expect(state.waitingLabel).toBe('Open the video first ▶️');
  state.openFilmPage(state.currentLesson as never);
  const unlocksLater = '⏳ Unlocks after you finish the video (9 min)';
  expect(state.waitingLabel).toBe(unlocksLater);
  // The phone may close the app meanwhile, and have no network at first.
  journeyStore.server.known = undefined;
  // With the known journey gone and every request failing, the second state starts with nothing
  // but the page's props, as after a restart of the app.
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  const reopened = createState(LessonPlayerScreenState, new Page({ ...page.props }));
  await reopened.start();
  away.mockRestore();
  apiClient.reachable = true;
  // The journey comes only after the connection is back, hence the waiting. That the label is the
  // same shows that the opening of the film was remembered outside the first state.
  await vi.waitFor(() => expect(reopened.waitingLabel).toBe(unlocksLater));
  reopened.page.closed();
  // `now` is in milliseconds: 510 seconds are 85% of the 600, and enough to end the wait that was
  // shown as 9 minutes.
  state.now += 510_000;
  expect(state.waitingLabel).toBe('');

  await state.markLessonComplete();
  expect([state.countdown, state.nextUnlockedLesson(first)?.id]).toEqual([5, second]);
  state.openLessonById(third);
  expect(state.lessonId).toBe(first); // still locked
  // Choosing a lesson by hand stops the countdown. The second one has its own film to open, so
  // what was opened for the first doesn't count for it.
  state.openLessonById(second);
  expect([state.lessonId, state.countdown, state.waitingLabel]).toEqual([second, 0, 'Open the video first ▶️']);

  // Not awaited yet: the member goes back to the first lesson while the second is being saved. The
  // late answer must neither start a countdown nor show a message there.
  const saving = state.markLessonComplete();
  state.openLessonById(first);
  await saving;
  expect([state.lessonId, state.countdown, state.endMessage]).toEqual([first, 0, '']);
  // This opens now, where it was refused before: the second lesson was saved although the member
  // had left it.
  state.openLessonById(third);
  await state.markLessonComplete();
  expect([state.module?.is_complete, state.countdown, state.endMessage]).toEqual([true, 0, 'module_done']);
  page.closed();
});

test('what was finished without a network is done once there is one, also when the page was left', async () => {
  const { state, page, first, second } = await openFirst('order');
  const { base } = apiClient;
  // Nothing is expected to listen on this port, so the request itself fails, without a stubbed
  // `fetch`.
  apiClient.base = 'http://127.0.0.1:1/api';
  await state.markLessonComplete();
  expect(state.saving.error).not.toBe('');
  page.closed();
  apiClient.base = base;
  // `load` sends what waits for the progress address before it asks for the list, so this one
  // answer already has the first lesson done and the second open.
  await journeyStore.server.load();
  const lessons = journeyStore.findModule(page.props.moduleId)?.lessons;
  expect(lessons?.map(({ id, is_completed }) => is_completed && id)).toEqual([first, false, false]);
  expect(lessons?.find(({ id }) => id === second)?.is_unlocked).toBe(true);
});

test('after the lesson of the day, the next one waits for tomorrow', async () => {
  const { state, page } = await openFirst('daily');
  // The player stands at its end, 600 of 600 seconds, as after listening to the whole lesson.
  Object.assign(state.player, { position: 600, duration: 600 });
  // What failed at first is no longer said once it is saved.
  vi.spyOn(journeyStore, 'saveLessonProgress').mockRejectedValueOnce(new ApiException('No connection'));
  await state.markLessonComplete();
  expect(snack.message).toMatch(/^⚠️/);
  // Only one rejection was set up, so this second try reaches the server.
  await state.markLessonComplete();
  expect([state.countdown, state.endMessage, snack.message]).toEqual([0, 'tomorrow', '']);
  await state.openLesson(); // read again, it does not begin again
  expect([state.player.position, state.endMessage]).toEqual([600, 'tomorrow']);
  page.closed();
});
