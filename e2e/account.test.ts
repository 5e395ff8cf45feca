/*
 * Drives the app in a browser through changed settings, a forgotten password and a logout. The
 * first two tests open the same account on two phones and check on one what was done on the other.
 * Buttons and fields are found by their Amharic or Oromo texts, so a changed translation fails
 * these tests too.
 */
import { expect, test } from 'vitest';
import { nextMailTo } from '../server/core/testOutbox';
import { openApp, signIn } from './browser';

/**
 * Matches only a `main` that can be used; an inert one stays in the document but is passed over.
 */
const onTop = 'main:not([inert])';

test('what is changed in the settings, also after the network was gone, is seen on another phone', async () => {
  const { page, context, problems } = await openApp('trainee@example.org');
  const other = await openApp('trainee@example.org');
  await page.locator('nav button', { hasText: 'ቅንብር' }).click();
  await page.getByRole('heading', { name: 'ቅንብር', exact: true }).waitFor();
  // The wait starts before the click, or the event could fire with nobody listening.
  const chosen = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'ፎቶ ቀይር' }).click();
  await (await chosen).setFiles('app/assets/images/logo.png');
  await page.getByText('✓ ፎቶ በተሳካ ሁኔታ ተጭኗል!').waitFor();
  await page.getByRole('button', { name: 'Afaan Oromoo' }).click();
  await page.getByRole('heading', { name: 'Maqaa liinkii' }).waitFor();
  expect(problems).toEqual([]);

  await context.setOffline(true);
  await page.getByRole('button', { name: 'Maqaa jijjiiri' }).click();
  await page.getByLabel('Maqaa kee guutuu galchi').fill('Chaltuu Haaraa');
  await page.getByRole('button', { name: "Olkaa'i" }).click();
  // Seen while still offline, this proves that the new name was waiting before the network came
  // back.
  await page.getByText('Interneetii eegaa jira…').waitFor();
  await context.setOffline(false);
  await page.getByText('✓ Maqaan kee jijjiirameera!').waitFor();

  await other.page.locator('nav button', { hasText: 'ቅንብር' }).click();
  await other.page.locator(`${onTop} b`, { hasText: 'Chaltuu Haaraa' }).waitFor();
  const photo = other.page.locator(`${onTop} img`).first();
  // `naturalWidth` is 0 until a picture has loaded, and stays 0 for a broken one, so being visible
  // would not be enough.
  await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);

  // The language stays chosen on this phone.
  await page.reload();
  await page.locator('nav button', { hasText: "Ba'i" }).waitFor();
});

test('a forgotten password is replaced with the mailed code; the other phone must sign in again, and loses nothing', async () => {
  const other = (await openApp('trainee@example.org')).page;
  await other.locator('nav button', { hasText: 'ቅንብር' }).click();
  await other.getByRole('button', { name: 'ስም ቀይር' }).click();
  const name = other.getByLabel('ሙሉ ስምዎን ያስገቡ');
  // Typed but not saved: the last line of this test looks for it after the new sign-in.
  await name.fill('Chaltuu');
  const { page, problems } = await openApp();
  await page.getByRole('button', { name: 'OM', exact: true }).click();
  await page.getByRole('button', { name: 'Jecha dagattee?' }).click();
  await page.locator(`${onTop} input[type=email]`).fill('trainee@example.org');
  await page.getByRole('button', { name: 'Koodii naaf ergi' }).click();
  const code = page.locator('input[autocomplete=one-time-code]');
  await code.waitFor();
  // A screen's own styles win over the shared ones, though these arrive last.
  expect(await code.evaluate((input) => getComputedStyle(input).fontSize)).toBe('30px');
  // A stray letter goes first, key by key, as in "x123456", and the code must still be accepted.
  await code.pressSequentially(`x${/\d{6}/.exec(await nextMailTo('trainee@example.org'))?.[0]}`);
  await page.locator('input[autocomplete=new-password]').first().fill('haaraa 2026');
  await page.locator('input[autocomplete=new-password]').last().fill('haaraa 2026');
  await page.getByRole('button', { name: 'Jecha darbii jijjiiri' }).click();
  await page.getByRole('button', { name: 'SEENI' }).last().click();
  await signIn(page, 'trainee', 'haaraa 2026');
  expect(problems).toEqual([]);

  await other.getByText('እባክዎ እንደገና ይግቡ።').last().waitFor();
  await signIn(other, 'trainee', 'haaraa 2026');
  // A locator looks its field up afresh, so this reads what is on the page after signing in.
  expect(await name.inputValue()).toBe('Chaltuu');
});

test('a page that arrives after the logout opens for nobody', async () => {
  // Requests that a service worker handles can pass by `page.route`, and the screen's script would
  // then not be held back.
  const { page } = await openApp('leader@example.org', { serviceWorkers: 'block' });
  let arrive = () => {};
  // The promise runs its function at once, so `arrive` already lets the script go when the route
  // is set.
  const held = new Promise<void>((go) => (arrive = go));
  await page.route(/TodoAgendaScreen.*\.js/, async (route) => {
    await held;
    await route.continue();
  });
  await page.getByRole('button', { name: 'የTo-Do ዝርዝር' }).click();
  await page.getByRole('button', { name: 'ሜኑ' }).click();
  await page.locator('dialog').getByRole('button', { name: 'ውጣ' }).click();
  await page.getByRole('button', { name: 'አዎ', exact: true }).click();
  await signIn(page, 'ibo@example.org');
  const arrived = page.waitForResponse(/TodoAgendaScreen.*\.js/);
  arrive();
  await arrived;
  // Nothing can be awaited for a screen that must not open, so it gets half a second to appear
  // wrongly.
  await page.waitForTimeout(500);
  // Inert ones count here as well: a late screen would make it two, even underneath.
  expect(await page.locator('main').count()).toBe(1);
});
