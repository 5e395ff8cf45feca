import { resolve } from 'node:path';
import { expect, test } from 'vitest';
import { openApp } from './browser';

test('a proof travels to the leader, and the approval changes the rank on the member’s phone by itself', async () => {
  const [own, leaders] = await Promise.all([openApp('ibo'), openApp('leader')]);
  const { page } = own;
  await page.getByRole('button', { name: '🏢 NTB' }).click();
  await page.getByRole('button', { name: '🏢 የኩባንያ ደረጃ' }).click();
  const sheet = page.getByRole('dialog');
  await sheet.getByRole('combobox').selectOption({ label: 'CA · Associate' });
  const chooser = page.waitForEvent('filechooser');
  await sheet.getByRole('button', { name: '📷 ምስል ይምረጡ' }).click();
  await (await chooser).setFiles(resolve('server/home/pictures/proof.webp'));
  await sheet.locator('img').waitFor();
  await sheet.getByRole('button', { name: 'አስገባ' }).click();
  await page.getByText('⏳ CA · Associate — በማፅደቅ ላይ').waitFor();

  const review = leaders.page;
  await review.getByRole('button', { name: '🏢 GEB' }).click();
  await review.getByRole('button', { name: '✅ የደረጃ ጥያቄዎች' }).click();
  const request = review.locator('main:last-of-type article', { hasText: 'ዳዊት አለሙ' });
  await request.scrollIntoViewIfNeeded();
  const proof = request.getByRole('button', { name: '📷' }).locator('img');
  await expect.poll(() => proof.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(100);
  await request.getByRole('button', { name: 'አፅድቅ' }).click();
  await review.getByRole('dialog').getByRole('button', { name: 'አፅድቅ' }).click();
  await request.waitFor({ state: 'detached' });

  await page.getByRole('alert').getByText('🎉 የኩባንያ ደረጃዎ ፀድቋል፦ CA').waitFor();
  await page.getByText('CA · Associate ✓').waitFor();
  await page.goBack();
  await page.getByRole('button', { name: '🏢 CA' }).waitFor();
  expect([...own.problems, ...leaders.problems]).toEqual([]);
});
