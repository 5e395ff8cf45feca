import { expect, test } from 'vitest';
import { openApp } from './browser';

test('an event that was begun is back, poster and all, after the phone has ended the app; once left, it is gone', async () => {
  const { page, problems } = await openApp('leader');
  const top = page.locator('main:not([inert])');
  const openForm = async () => {
    await page.getByRole('button', { name: 'ሜኑ', exact: true }).click();
    await page.getByRole('dialog').getByText('ትኬቶች').click();
    await top.getByRole('button', { name: 'አዲስ ዝግጅት' }).click();
    await top.getByLabel('የዝግጅቱ ስም').waitFor();
  };
  await openForm();
  await top.getByLabel('የዝግጅቱ ስም').fill('የአዳማ ስልጠና');
  const chooser = page.waitForEvent('filechooser');
  await top.getByRole('button', { name: 'ፖስተር' }).first().click();
  await (await chooser).setFiles('server/home/pictures/travel.webp');
  await top.locator('img[src^=blob]').waitFor();
  await page.waitForTimeout(500); // another app is open for longer

  await page.reload();
  await openForm();
  await page.getByRole('status').filter({ hasText: 'ያስገቡት ተመልሷል' }).waitFor();
  await top.locator('img[src^=blob]').waitFor();
  expect(await top.getByLabel('የዝግጅቱ ስም').inputValue()).toBe('የአዳማ ስልጠና');

  await page.goBack();
  await page.getByRole('dialog').getByRole('button', { name: 'አዎ' }).click();
  await top.getByRole('button', { name: 'አዲስ ዝግጅት' }).click();
  expect(await top.getByLabel('የዝግጅቱ ስም').inputValue()).toBe('');
  expect(await top.locator('img[src^=blob]').count()).toBe(0);
  expect(problems).toEqual([]);
});
