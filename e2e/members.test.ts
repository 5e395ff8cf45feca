import { expect, test } from 'vitest';
import { openApp } from './browser';

test('a leader finds a member in two taps and a few letters, one more tap calls, and another tells how they do', async () => {
  const { page, problems } = await openApp('leader');
  await page.getByRole('button', { name: /^\d+ IBO$/ }).click();
  const cards = page.locator('main:has([inputmode=search]) article');
  await cards.nth(3).waitFor();
  // The home below rests: whatever moved there would cost the battery, and the list its frames.
  const moving = () =>
    page.evaluate(() =>
      document.getAnimations().flatMap(({ playState, effect }) => {
        const { target } = effect as KeyframeEffect;
        return (playState === 'running' && target?.closest('[inert]')?.className) || [];
      }),
    );
  await expect.poll(moving).toEqual([]);
  const name = (await cards.nth(3).locator('b').textContent()) as string;
  await page.getByRole('textbox').click();
  await page.keyboard.type(name.slice(0, 6));
  await expect.poll(() => cards.first().locator('b').textContent()).toContain(name.slice(0, 6));
  await page.getByRole('button', { name: `ደውል: ${name}` }).waitFor();
  await cards.filter({ hasText: name }).locator('b').click();
  await page.getByRole('heading', { name, exact: true }).waitFor();
  await page.getByRole('definition').filter({ hasText: '@example.org' }).waitFor();
  expect(problems).toEqual([]);
});

test('trainees that cannot be loaded are no empty list, and the invitation is copied all the same', async () => {
  const { page, address } = await openApp('leader', { permissions: ['clipboard-read', 'clipboard-write'] });
  await page.getByRole('button', { name: /^\d+ ሰልጣኞች$/ }).waitFor();
  await page.route('**/my_trainees.php*', (route) => route.fulfill({ status: 500, json: {} }));
  await page.getByRole('button', { name: /^\d+ ሰልጣኞች$/ }).click();
  await page.getByRole('button', { name: 'የሰልጣኝ ሊንክ ኮፒ' }).click();
  await page.getByText('✓ ሊንኩ ተቀድቷል · አዲስ ጀማሪዎች').waitFor();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(`${address}/j/leader/trainee`);
  const again = page.getByRole('button', { name: 'እንደገና ሞክር' });
  await again.waitFor();
  expect(await page.getByText('ገና ሰልጣኝ የለዎትም').count()).toBe(0);

  await page.unroute('**/my_trainees.php*');
  await again.click();
  // Which tasks are done is told by more than colours.
  await page.getByRole('img', { name: '/6: ' }).first().waitFor();
  await page.locator('main:has([inputmode=search]) article').first().locator('b').click();
  await page.getByRole('tab', { name: 'ሪፖርቶች', selected: true }).waitFor();
  await page.getByText('/6 · ').first().waitFor();
  await page.getByRole('listitem').getByText('✓ ተከናውኗል').first().waitFor();
});

test('a second tap on “I have answered” leaves the next trainee’s question alone', async () => {
  const { page } = await openApp('leader', { hasTouch: true });
  await page.getByRole('button', { name: /^\d+ ሰልጣኞች$/ }).tap();
  const answered = page.getByRole('button', { name: '✓ መልሻለሁ' });
  await answered.nth(1).waitFor();
  await answered.first().scrollIntoViewIfNeeded();
  const before = await answered.count();
  const { x, y } = (await answered.first().boundingBox()) as { x: number; y: number };
  await page.touchscreen.tap(x + 40, y + 20);
  await page.getByRole('button', { name: '✓ ተከናውኗል' }).waitFor();
  await page.waitForTimeout(700);
  await page.touchscreen.tap(x + 40, y + 20);
  await page.waitForTimeout(300);
  expect(await answered.count()).toBe(before - 1);
});
