/*
 * Plays a real film in the browser and compares it with what lesson_progress holds: no leaping
 * ahead, the next lesson after the end, and going on from the stored place. seed writes the
 * training, its lessons and a notification, and returns a function that reads the progress of a
 * lesson by its title. openLesson goes from that notification to a running film, so seed has to
 * come first. The helpers for the film act on the main element that is not inert, which is the
 * page on top.
 */
import { copyFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { dataPath } from '../server/core/settings';
import { sql } from '../server/core/sql';
import { openApp, theServer } from './browser';

/** One training with lessons that show the film of 12 seconds beside this file. */
async function seed(titles: string[], notes = '') {
  const { database } = await theServer();
  copyFileSync('e2e/lesson.mp4', dataPath('uploads/lesson.mp4'));
  // Both tests use the same titles, so each begins without the trainings of the other.
  await database.rows(sql`delete from academy_modules`);
  const module = await database.row(sql`insert into academy_modules default values returning id`);
  await database.rows(sql`
    insert into academy_module_texts (module_id, language, title) values (${module?.id}, 'am', 'የመጀመሪያ ቀን')`);
  // The index of a title becomes the place of its lesson, so the order of the array is the order
  // of the lessons.
  for (const [place, title] of titles.entries())
    await database.rows(sql`
      with lesson as (insert into academy_lessons (module_id, place) values (${module?.id}, ${place}) returning id)
      insert into academy_lesson_texts (lesson_id, language, title, video_url, content)
      select id, 'am', ${title}, '/uploads/lesson.mp4', ${notes} from lesson`);
  await database.rows(sql`
    insert into notifications (member_id, type, title, message, link_type)
    select id, 'academy', '"ስልጠና ይጠብቅዎታል"', '""', 'academy' from members where handle = 'ibo'`);
  const progress = (title: string) =>
    database.row(sql`
      select position, completed_at is not null as is_done from lesson_progress join academy_lesson_texts using (lesson_id)
      where title = ${title}`);
  return progress;
}

const film = (page: Page) => page.locator('main:not([inert]) video');
const place = (page: Page) => film(page).evaluate((video: HTMLVideoElement) => video.currentTime);
const leap = (page: Page, to: number) =>
  film(page).evaluate((video: HTMLVideoElement, to) => void (video.currentTime = to), to);

/** As phones do it: the screen goes dark, and the film is stopped; or somebody looks again. */
const setScreen = (page: Page, isDark: boolean) =>
  film(page).evaluate((video: HTMLVideoElement, isDark) => {
    const dark = { hidden: true, visibilityState: 'hidden' };
    // Properties set on document itself cover the getters of its prototype, and deleting them
    // brings the real values back. They have to be configurable, or the deletion would fail.
    for (const [name, value] of Object.entries(dark))
      if (isDark) Object.defineProperty(document, name, { value, configurable: true });
      else Reflect.deleteProperty(document, name);
    if (isDark) video.pause();
    document.dispatchEvent(new Event('visibilitychange'));
  }, isDark);

/** From the notification to the lesson that comes next. */
async function openLesson(page: Page, address: string, title: string) {
  await page.goto(`${address}/notifications`);
  await page.locator('main:not([inert])').getByText('ስልጠና ይጠብቅዎታል').first().click();
  await page
    .getByRole('button', { name: /የመጀመሪያ ቀን/ })
    .last()
    .click();
  await page.locator('main:not([inert]) li').getByRole('button', { name: title }).first().click();
  // A time above 0 proves that the film has really begun, so callers can leap or measure at once.
  await expect.poll(() => place(page)).toBeGreaterThan(0);
}

test('a lesson is watched to its end before the next one opens, and goes on where it was left on any phone', async () => {
  const progress = await seed(['ሰላም ማለት', 'ክትትል', 'ሪፖርት']);
  const { page, address, problems } = await openApp('ibo');
  await openLesson(page, address, 'ሰላም ማለት');
  await leap(page, 11);
  // The leap to second 11 of 12 has to be undone: the place falls back below 5. No row of progress
  // exists yet, so the lesson does not count as begun by it either.
  await expect.poll(() => place(page)).toBeLessThan(5);
  expect(await progress('ሰላም ማለት')).toBeUndefined();

  await page.getByText('ቀጣዩ በ5 ሰከንድ…').waitFor();
  expect(await progress('ሰላም ማለት')).toEqual({ position: 12, is_done: true });
  await page.getByRole('button', { name: 'ሙሉ ስክሪን', exact: true }).click();
  // The film before stood at its end, at 12, so a place below 4 can only belong to one that has
  // just begun.
  await expect.poll(() => place(page)).toBeLessThan(4); // the next film, in full screen still
  const isFull = () => page.evaluate(() => document.fullscreenElement !== null);
  expect(await isFull()).toBe(true);
  await page.goBack();
  await expect.poll(isFull).toBe(false);
  await page.getByRole('heading', { name: 'ክትትል' }).waitFor();

  await setScreen(page, true);
  const dark = await place(page);
  await page.waitForTimeout(3000);
  // The picture stands still through the three dark seconds. A place more than 1.5 seconds further
  // on, once the screen is lit again, shows that the film has caught up with its sound.
  expect(await place(page)).toBe(dark);
  await setScreen(page, false);
  await expect.poll(() => place(page)).toBeGreaterThan(dark + 1.5); // its sound went on
  await expect.poll(() => place(page)).toBeGreaterThan(4);
  await page.reload();
  // The place must be stored before the second phone opens the lesson, or that one could start
  // from the beginning.
  await expect.poll(async () => (await progress('ክትትል'))?.position).toBeGreaterThan(2);

  const other = await openApp('ibo');
  await openLesson(other.page, address, 'ክትትል');
  expect(await place(other.page)).toBeGreaterThan(2.9);
  expect([...problems, ...other.problems]).toEqual([]);
});

test('the next lesson waits for whoever has scrolled to the notes', async () => {
  const line = 'የመጨረሻው መስመር';
  // Forty lines of notes put the last one far below the film, so scrolling to it takes the reader
  // away from the top of the lesson.
  await seed(['ሰላም ማለት', 'ክትትል'], `${'ማስታወሻ\n'.repeat(40)}${line}`);
  const { page, address, database, problems } = await openApp('ibo');
  // A stored place of 8 in a film of 12 seconds leaves about four seconds to play before its end.
  await database.rows(sql`
    insert into lesson_progress (member_id, lesson_id, position, duration)
    select m.id, lesson_id, 8, 12 from members m, academy_lesson_texts where handle = 'ibo' and title = 'ሰላም ማለት'`);
  await openLesson(page, address, 'ሰላም ማለት');
  await page.getByText(line).scrollIntoViewIfNeeded();
  await page.getByText('ቀጣዩ ትምህርት').waitFor({ state: 'attached', timeout: 30_000 });
  // Six seconds are more than the countdown of five, so a next lesson that did not wait would have
  // opened by now, and the heading looked for below would be gone.
  await page.waitForTimeout(6000);
  await page.getByRole('heading', { name: 'ሰላም ማለት' }).scrollIntoViewIfNeeded();
  await page.getByRole('heading', { name: 'ክትትል' }).waitFor();
  expect(problems).toEqual([]);
});
