import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp, signIn, theServer } from './browser';

/** A short film with sound, made on the spot. */
async function recordFilm(page: Page): Promise<Buffer> {
  const bytes = await page.evaluate(async () => {
    const canvas = document.createElement('canvas');
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
    const sound = new AudioContext();
    const tone = sound.createOscillator();
    const ear = sound.createMediaStreamDestination();
    tone.connect(ear);
    tone.start();
    const camera = new MediaRecorder(
      new MediaStream([...canvas.captureStream(10).getTracks(), ...ear.stream.getTracks()]),
      { mimeType: 'video/webm' },
    );
    const film = new Promise<Blob>((resolve) => {
      camera.ondataavailable = ({ data }) => resolve(data);
    });
    camera.start();
    for (let frame = 0; frame < 4; frame++) {
      pen.fillStyle = `hsl(${frame * 90} 70% 50%)`;
      pen.fillRect(0, 0, 300, 150);
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
    camera.stop();
    return [...new Uint8Array(await (await film).arrayBuffer())];
  });
  return Buffer.from(bytes);
}

test('a post’s film sounds until its button is pressed, and rests while another page covers the home', async () => {
  const { database } = await theServer();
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
  expect(await isMuted()).toBe(true);

  await page.getByText('Ours').click();
  await page.getByText('ይህ ክፍል ገና እየተሰራ ነው።').waitFor();
  expect(await isPlaying()).toBe(false);
  await page.goBack();
  await expect.poll(isPlaying).toBe(true);
  expect(await isMuted()).toBe(true);
  expect(problems).toEqual([]);
});
