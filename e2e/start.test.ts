import { expect, test } from 'vitest';
import { openApp } from './browser';

test('signs in, opens a page once on a double tap, and goes back', async () => {
  const { page, problems } = await openApp('ibo@example.org');
  await page.getByRole('button', { name: 'Goals' }).dblclick();
  await page.getByText('ይህ ክፍል ገና እየተሰራ ነው።').waitFor();
  expect(await page.locator('main').count()).toBe(2);
  await page.goBack();
  await page.getByRole('button', { name: 'Goals' }).waitFor();
  await page.reload();
  await page.getByRole('button', { name: 'Goals' }).waitFor();
  expect(problems).toEqual([]);
});
