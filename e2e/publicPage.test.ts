import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp } from './browser';

test('a visitor leaves a number and a spoken word, which the next one hears', async () => {
  const { page, context, address, database, problems } = await openApp();
  await context.grantPermissions(['microphone']);
  await page.goto(`${address}/u/leader?lang=en`);
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(360);

  const lead = page.locator('.lead').first();
  await lead.getByLabel('Full name').fill('Liya Tesfaye');
  await lead.getByLabel('Phone number').fill('0922334455');
  expect(problems).toEqual([]);
  await context.setOffline(true);
  await lead.getByRole('button').click();
  await lead.getByText('Waiting for the internet…').waitFor();
  await context.setOffline(false);
  await lead.getByText('has received your number').waitFor();

  await page.locator('a.picture').first().click();
  await page.locator('dialog img').waitFor();
  await page.keyboard.press('Escape');
  await page.locator('dialog').waitFor({ state: 'detached' });

  await page.getByText('Leave a testimonial').click();
  const form = page.locator('.testify');
  await form.getByLabel('Full name').fill('Liya Tesfaye');
  await form.getByText('🎙 Voice').click();
  await form.getByRole('button', { name: 'Record' }).click();
  await form.getByRole('button', { name: 'Stop · 0:01' }).waitFor();
  await form.getByRole('button', { name: 'Send' }).click(); // which ends the recording
  await form.getByText('has received your testimonial').waitFor();

  await database.rows(sql`update testimonials set status = 'approved' where author_name = 'Liya Tesfaye'`);
  await page.reload();
  const seconds = await page
    .locator('blockquote', { hasText: 'Liya' })
    .locator('audio')
    .evaluate(async (player: HTMLAudioElement) => {
      await player.play();
      return player.duration;
    });
  expect(seconds).toBeGreaterThan(0.8);
});

test('a film goes on where the connection broke', async () => {
  const { page, address, database } = await openApp();
  await page.goto(`${address}/u/ibo?lang=am`);
  await page.getByText('ምስክርነት ይስጡ').click();
  const form = page.locator('.testify');
  const name = form.getByLabel('ሙሉ ስም');
  await form.getByRole('button', { name: 'ላክ' }).click();
  expect(await name.evaluate((field: HTMLInputElement) => field.validationMessage)).toBe('ይህ መስክ ያስፈልጋል');
  await name.fill('ሊያ ተስፋዬ');
  await form.getByText('🎬 ቪድዮ').click();
  const buffer = Buffer.alloc(7_000_000);
  buffer.write('\x1aE\xdf\xa3\x9fB\x82\x84webm\x86\x85V_VP8', 'latin1');
  await form.locator('input[name=video]').setInputFiles({ name: 'film.webm', mimeType: 'video/webm', buffer });
  await form.getByText('✓ film.webm').waitFor();
  let pieces = 0;
  await page.route('**/testimonial.php*', (route) => (++pieces === 3 ? route.abort() : route.continue()));
  await form.getByRole('button', { name: 'ላክ' }).click();
  await form.getByText('ምስክርነትዎ ለዳዊት አለሙ ደርሷል').waitFor();
  // A question how far it got, four pieces, and the one that was lost.
  expect(pieces).toBe(6);
  const sent = await database.row(sql`select media from testimonials where author_name = 'ሊያ ተስፋዬ'`);
  expect((await (await fetch(address + sent?.media)).arrayBuffer()).byteLength).toBe(buffer.length);
});

test('without scripts the forms of a page work as well', async () => {
  const { page, address, database } = await openApp(undefined, { javaScriptEnabled: false });
  await page.goto(`${address}/u/trainee?lang=ti`);
  await page.locator('.lead input[name=full_name]').fill('Abel');
  await page.locator('.lead input[name=phone]').fill('0922334466');
  await page.locator('.lead button').click();
  await page.getByText('ቁጽሪ ስልክኹም ናብ Chaltu Bekele በጺሑ').waitFor();
  await page.getByRole('link', { name: 'ናብቲ ገጽ ተመለስ' }).click();
  await page.locator('.testify summary').click();
  await page.locator('input[name=author_name]').fill('Abel');
  await page.locator('textarea').fill('ብትዕግስቲ ትምህር።');
  await page.locator('.testify button').click();
  await page.getByText('ምስክርነትኩም ናብ Chaltu Bekele በጺሑ').waitFor();
  expect(await database.row(sql`select status, rating from testimonials where author_name = 'Abel'`)).toEqual({
    status: 'pending',
    rating: 5,
  });
});
