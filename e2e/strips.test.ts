/*
 * Follows one film from its post to the page opened over it and back, reading paused and muted
 * from the video elements themselves. The post and the film's answer are prepared before signing
 * in, so the home finds them at its first load.
 */
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp, signIn, theServer } from './browser';
import { recordFilm } from './film';

test('a post’s film sounds until its button is pressed, and rests while the feed plays it', async () => {
  const { database } = await theServer();
  // With one post there is one video on the home, as a locator that must match a single element
  // needs.
  await database.rows(sql`delete from posts`);
  await database.rows(sql`insert into posts (title, media) values ('Ours', '/uploads/film.webm')`);
  const { page, context, problems } = await openApp();
  const film = await recordFilm(page);
  await context.route('**/uploads/film.webm', (route) => route.fulfill({ body: film, contentType: 'video/webm' }));
  await signIn(page, 'ibo');

  const isPlaying = () => page.locator('video').evaluate((video: HTMLVideoElement) => !video.paused);
  const isMuted = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.muted);
  await page.getByText('Ours').scrollIntoViewIfNeeded();
  await expect.poll(isPlaying).toBe(true);
  expect(await isMuted()).toBe(false);
  await page.getByRole('button', { name: 'ድምፅ አጥፋ' }).click();
  await expect.poll(isMuted).toBe(true);

  await page.getByText('Ours').click();
  const paused = () =>
    page.locator('video').evaluateAll((films) => films.map((film) => (film as HTMLVideoElement).paused));
  // Two videos are in the document now: the post's own, at rest, and the one of the page opened
  // over it.
  await expect.poll(paused).toEqual([true, false]);
  await page.goBack();
  await expect.poll(isPlaying).toBe(true);
  expect(await isMuted()).toBe(true);
  expect(problems).toEqual([]);
});
