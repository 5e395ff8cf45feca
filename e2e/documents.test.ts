import { expect, test } from 'vitest';
import { openApp } from './browser';

test('a film is played, jumped in and sped up; a PDF is drawn, and opens again without a network', async () => {
  const { page, context, problems } = await openApp('leader');
  const top = page.locator('main').last();
  await page.getByRole('button', { name: 'ሜኑ' }).click();
  await page.getByRole('button', { name: 'ዶኩመንቶች' }).click();

  await top.getByRole('heading', { name: '📚 ዶኩመንቶች' }).waitFor();
  const openFolder = (name: string) => top.locator('button:visible', { hasText: name }).last().click();
  await openFolder('የአመራር ቀን');
  await top.getByRole('button', { name: 'የአመራር ቀን.mp4' }).first().click();
  const film = top.locator('video');
  const stateOf = () =>
    film.evaluate((video: HTMLVideoElement) => ({
      at: video.currentTime,
      speed: video.playbackRate,
      rests: video.paused,
    }));
  await expect.poll(stateOf).toMatchObject({ rests: false, speed: 1 });
  await top.getByLabel('የደረሱበት ቦታ').fill('9');
  await expect.poll(async () => (await stateOf()).at).toBeGreaterThanOrEqual(9);
  await top.getByRole('button', { name: 'ፍጥነት' }).click();
  await page.getByRole('dialog').getByRole('button', { name: '1.5x' }).click();
  await expect.poll(stateOf).toMatchObject({ speed: 1.5 });
  await page.goBack();
  await page.goBack();

  const openPdf = async () => {
    await top.locator('button:visible', { hasText: 'የመጀመሪያ 30 ቀናት.pdf' }).last().click();
    const canvas = top.locator('canvas').first();
    // Its heading stands in gold on a dark ground, the rest is white.
    const colours = () =>
      canvas.evaluate((drawn: HTMLCanvasElement) => {
        const { data } = (drawn.getContext('2d') as CanvasRenderingContext2D).getImageData(
          0,
          0,
          drawn.width,
          drawn.height,
        );
        const found = new Set<number>();
        for (let at = 0; at < data.length; at += 4) found.add((data[at] ?? 0) >> 4);
        return found.size;
      });
    await expect.poll(colours).toBeGreaterThan(8);
    await page.goBack();
  };
  const other = top.locator('button:visible', { hasText: 'የአመራር ቀን' }).last();
  expect(await other.isVisible()).toBe(true);
  await openFolder('First days');
  await openPdf();
  expect(await other.isVisible()).toBe(false); // the folders lie below the open one
  expect(problems).toEqual([]);
  await context.setOffline(true);
  await openPdf();
  expect(problems.filter((problem) => !/net::ERR_/.test(problem))).toEqual([]);
  await context.close();
});

test('a leader fills a folder and reminds the team, and the reminder opens the document', async () => {
  const { page: leader, problems } = await openApp('leader');
  const top = leader.locator('main:not([inert])');
  await leader.getByRole('button', { name: 'ሜኑ' }).click();
  await leader.getByRole('button', { name: 'ዶኩመንቶች' }).click();
  await leader.getByRole('button', { name: 'አዲስ ፎልደር' }).click();
  const editor = leader.getByRole('dialog', { name: 'አዲስ ፎልደር' });
  await editor.getByLabel('ስም').fill('የሽያጭ ሳምንት');
  await editor.getByRole('button', { name: 'ፍጠር' }).click();
  await top.locator('button:visible', { hasText: 'የሽያጭ ሳምንት' }).last().click();
  await top.getByRole('heading', { name: 'የሽያጭ ሳምንት' }).waitFor();
  const chooser = leader.waitForEvent('filechooser');
  await leader.getByRole('button', { name: 'ጫን' }).click();
  const media = 'server/library/documents/media';
  await (await chooser).setFiles([`${media}/week.xlsx`, `${media}/checklist-om.txt`]);
  await leader.getByRole('dialog').getByRole('button', { name: 'ለሁሉም ቋንቋዎች' }).click();

  // A long press opens what can be done.
  await top.locator('button:visible', { hasText: 'checklist-om.txt' }).click({ button: 'right' });
  await leader.getByRole('button', { name: 'ማን አየው?' }).click();
  await leader.getByRole('button', { name: 'አስታውሳቸው' }).click();
  await leader.getByText('አስታዋሹ ተልኳል').waitFor();

  const { page: ibo, address } = await openApp('ibo');
  await ibo.goto(`${address}/notifications`);
  await ibo.locator('main:not([inert])').getByText('checklist-om.txt').click();
  await ibo.getByText('Tarree torbanii').first().waitFor();
  await ibo.goBack();
  await ibo.getByRole('heading', { name: 'የሽያጭ ሳምንት' }).waitFor();
  expect(problems).toEqual([]);
});
