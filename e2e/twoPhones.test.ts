import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from './browser';

async function openAccounts(page: Page) {
  await page.reload(); // as most members open the app: signed in
  await page.getByRole('button', { name: 'ሜኑ' }).first().click();
  await page.getByText('Profile Hub').click();
  await page.getByRole('tab', { name: '🎯 ኮቺንግ' }).click();
  await page.getByRole('button', { name: /^💳/ }).click();
  await page.getByLabel('ቁጥር').first().waitFor();
}

test('an account that two phones change is quoted to the second, whose next tap replaces it', async () => {
  const [one, other] = [await openApp('leader'), await openApp('leader')];
  for (const { page } of [one, other]) await openAccounts(page);
  const save = async ({ page }: typeof one, number: string) => {
    await page.getByLabel('ቁጥር').first().fill(number);
    await page.getByRole('button', { name: '💾 አስቀምጥ' }).click();
  };
  // The page below is read anew as it is uncovered, and can be seen.
  const isBack = ({ page }: typeof one, number: string) => page.getByText(`telebirr ${number}`).waitFor();
  await save(one, '0911000111');
  await isBack(one, '0911000111');
  await save(other, '0922000222');
  await other.page.getByRole('alert').getByText('«0911000111»').waitFor();
  await save(other, '0922000222');
  await isBack(other, '0922000222');
  expect([...one.problems, ...other.problems]).toEqual([expect.stringContaining('409')]);
});
