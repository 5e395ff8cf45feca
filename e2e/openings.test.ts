import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type App, rowPlaces, takeApp } from './anyScreen';
import { openApp } from './browser';

declare const app: App;

/** Opens a page from the home, and returns what it has asked for twice, or in vain. */
function watchOpenings(page: Page) {
  let asked: string[] = [];
  page.on('request', (request) => {
    const { pathname, search } = new URL(request.url());
    if (request.method() === 'GET' && pathname.startsWith('/api/')) asked.push(pathname + search);
  });
  return async (open: () => Promise<void>) => {
    asked = [];
    await open();
    await page.locator('main').nth(1).waitFor();
    await page.locator('main:not([inert]) [class*=waiting] [role=progressbar]').first().waitFor({ state: 'hidden' });
    const left = await page.evaluate(async () => {
      const asked = () => Object.keys(appStart.early);
      // Some are taken a moment later.
      for (let tries = 0; tries < 30 && asked().length; tries++) await new Promise((next) => setTimeout(next, 100));
      return asked();
    });
    return { left, twice: asked.filter((path, at) => asked.indexOf(path) < at) };
  };
}
const nothing = { left: [], twice: [] };

test.each(['leader', 'ibo', 'trainee'])(
  'what a screen of the menu asks for with the tap is read once: %s',
  async (who) => {
    const { page } = await openApp(`${who}@example.org`);
    const watched = watchOpenings(page);
    const openMenu = () => page.getByRole('button', { name: 'ሜኑ' }).click();
    await openMenu();
    // All but the home itself and what opens outside the app.
    const labels = page.locator('dialog nav button:not(:has(svg + span + svg)) span');
    await labels.first().waitFor();
    const places = (await labels.allInnerTexts()).slice(1);
    await page.goBack();
    for (const place of places) {
      await openMenu();
      const button = page.locator('dialog nav').getByRole('button', { name: place }).first(); // "Messages" has their number
      // At once: what the home asks for while the menu still slides in is another thing.
      expect.soft(await watched(() => button.dispatchEvent('click')), place).toEqual(nothing);
      await page.goBack();
      await page.locator('main').nth(1).waitFor({ state: 'detached' });
    }
  },
);

test('so is what a page asks for that a row or a notice opens', async () => {
  const { page } = await openApp('leader@example.org');
  const watched = watchOpenings(page);
  await page.evaluate(takeApp);
  for (const [screen, props] of rowPlaces) {
    const open = () =>
      page.evaluate(([screen, props]) => void app.navigator.push(screen as 'account/NotFoundPage', props), [
        screen,
        props,
      ] as const);
    expect.soft(await watched(open), screen).toEqual(nothing);
    await page.evaluate(() => app.navigator.keep(1));
    await page.locator('main').nth(1).waitFor({ state: 'detached' });
  }
});
