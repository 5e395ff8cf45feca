/*
 * Drives the app in a browser and reads document.activeElement after signing in, opening a page
 * and going back. The login request is held open by a promise, so that the button can be examined
 * while it is at work and pressed a second time. Each step starts from the page that the step
 * before it left open.
 */
import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from './browser';

const hasFocus = (element: Locator) =>
  expect.poll(() => element.evaluate((it) => it === document.activeElement)).toBe(true);

test('the focus stays on a button at work, goes to the name of each page that opens, and back to what opened it', async () => {
  const { page, problems } = await openApp(undefined, { reducedMotion: 'reduce' });
  let answer = () => {};
  // The resolver is handed out through answer, so the route handler stays parked until answer() is
  // called below. Both presses of Enter come before that, and a count of 1 at the end shows that
  // the second one sent nothing.
  const answered = new Promise<void>((resolve) => (answer = resolve));
  let calls = 0;
  await page.route('**/auth/login.php', async (route) => {
    calls++;
    await answered;
    await route.continue();
  });
  await page.locator('input[autocomplete=username]').fill('leader@example.org');
  await page.locator('input[autocomplete=current-password]').fill('demo1234');
  const logIn = page.locator('button[type=submit]');
  await logIn.press('Enter');
  await page.locator('[type=submit][aria-busy]').waitFor();
  await logIn.press('Enter');
  await hasFocus(logIn);
  answer();
  await hasFocus(page.getByRole('heading', { name: 'Quorvella Pro' }));
  expect(calls).toBe(1);

  const menu = page.getByRole('button', { name: 'ሜኑ' });
  await menu.click();
  await page.getByRole('dialog', { name: 'ሜኑ' }).waitFor();
  await page.goBack();
  await hasFocus(menu);

  const opener = page.locator('main nav button').nth(1);
  await opener.click();
  await hasFocus(page.getByRole('heading', { name: 'ፕሮስፔክቶች' }));
  expect(await page.title()).toBe('ፕሮስፔክቶች');
  await page.goBack();
  await hasFocus(opener);
  expect(await page.title()).toBe('Quorvella Pro');
  expect(problems).toEqual([]);
});
