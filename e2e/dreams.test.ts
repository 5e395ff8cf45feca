import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp, theServer } from './browser';
import { recordFilm } from './film';

const pictures = ['house', 'travel', 'car'].map((name) => `server/home/pictures/${name}.webp`);

test('a dream with three photos and a film survives a break of the network, plays, and stands on the home', async () => {
  const { database } = await theServer();
  await database.rows(sql`delete from dreams`);
  const { page, context, problems } = await openApp('ibo');
  await page.getByRole('button', { name: 'ምንም ህልም የለም' }).click();
  await page.getByRole('button', { name: 'ህልም ፍጠር' }).last().click();

  const sheet = page.getByRole('dialog', { name: 'አዲስ ህልም ፍጠር' });
  const choose = async (button: string) => {
    const chooser = page.waitForEvent('filechooser');
    await sheet.getByRole('button', { name: button }).click();
    return chooser;
  };
  await (await choose('ምስል ጨምር')).setFiles(pictures);
  await sheet.getByText('ምስሎች (3/10)').waitFor();
  await page.waitForTimeout(1000); // sooner it would pass for a double tap
  // So large that it goes in pieces.
  const buffer = Buffer.concat([await recordFilm(page), Buffer.alloc(6_000_000)]);
  await (await choose('ቪድዮ ጨምር')).setFiles({ name: 'home.webm', mimeType: 'video/webm', buffer });
  await sheet.getByLabel('የህልሙ ስም *').fill('የራሴ ቤት');
  let pieces = 0;
  await context.route('**/dream/upload.php', async (route) => {
    if (route.request().postDataBuffer()?.includes('chunk_index') && ++pieces === 2) {
      await context.setOffline(true);
      setTimeout(() => void context.setOffline(false), 3000);
    }
    await route.continue();
  });
  await sheet.getByRole('button', { name: 'መዝግብ' }).click();
  await sheet.waitFor({ state: 'detached' });

  await page.getByRole('button', { name: 'የራሴ ቤት' }).click();
  await page.locator('main:not([inert]) video').evaluate((video: HTMLVideoElement) => video.play());
  expect(await page.getByRole('button', { name: /^የራሴ ቤት \d/ }).count()).toBe(3);
  await page.goBack();
  await page.goBack();
  await page.getByRole('heading', { name: 'የራሴ ቤት' }).waitFor();
  expect(problems.filter((problem) => !/INTERNET_DISCONNECTED|ERR_FAILED/.test(problem))).toEqual([]);
});
