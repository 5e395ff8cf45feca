import { expect, test } from 'vitest';
import { openApp } from './browser';

test.each(['leader', 'ibo', 'trainee'])(
  'what a screen of the menu asks for with the tap is read once: %s',
  async (who) => {
    const { page } = await openApp(`${who}@example.org`);
    let asked: string[] = [];
    page.on('request', (request) => {
      const { pathname, search } = new URL(request.url());
      if (request.method() === 'GET' && pathname.startsWith('/api/')) asked.push(pathname + search);
    });
    const openMenu = () => page.getByRole('button', { name: 'ሜኑ' }).click();
    await openMenu();
    // All but the home itself and what opens outside the app.
    const labels = page.locator('dialog nav button:not(:has(svg + span + svg)) span');
    await labels.first().waitFor();
    const places = (await labels.allInnerTexts()).slice(1);
    await page.goBack();
    const found: Record<string, unknown> = {};
    for (const place of places) {
      await openMenu();
      asked = [];
      await page.locator('dialog nav').getByRole('button', { name: place, exact: true }).click();
      await page.locator('main').nth(1).waitFor();
      await page.locator('main:not([inert]) [class*=waiting] [role=progressbar]').first().waitFor({ state: 'hidden' });
      const left = await page.evaluate(async () => {
        const asked = () => Object.keys(appStart.early);
        // Some are taken a moment later.
        for (let tries = 0; tries < 30 && asked().length; tries++) await new Promise((next) => setTimeout(next, 100));
        return asked();
      });
      const twice = asked.filter((path, at) => asked.indexOf(path) < at);
      if (left.length || twice.length) found[place] = { left, twice };
      await page.goBack();
      await page.locator('main').nth(1).waitFor({ state: 'detached' });
    }
    expect(found).toEqual({});
  },
);
