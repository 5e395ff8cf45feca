/*
 * Starts the app in a browser under conditions that differ from a plain first visit: a reload, no
 * network, a failing server, a direct address, files that are gone after an update. The tests
 * change what the browser gets through context routes and setOffline, then reload or tap, and read
 * the outcome from the screen. A route holds until it is lifted, so the order of route, reload and
 * unroute decides which load meets the fault.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp } from './browser';
import { openPhone } from './phone';

const goals = (page: Page) => page.getByRole('button', { name: 'ግቦች' }).first();
const goalsTitle = 'የተልዕኮ ግቦች';
const loginForm = 'input[autocomplete=username]';

test('signs in, opens a page once on a double tap, and goes back', async () => {
  const { page, problems } = await openApp('ibo@example.org');
  await goals(page).dblclick();
  await page.getByText(goalsTitle).waitFor();
  // One main is the home that stays underneath, the other the opened page. Had the second tap
  // opened it again, there would be three.
  expect(await page.locator('main').count()).toBe(2);
  await page.goBack();
  await goals(page).waitFor();
  await page.reload();
  await goals(page).waitFor();
  // The state outlives a reload, so the app starts with a depth far beyond the steps it can go
  // back, and must still show the home.
  await page.evaluate(() => history.replaceState({ depth: 60 }, '')); // of a history that the browser has cut
  await page.reload();
  await goals(page).waitFor();
  expect(problems).toEqual([]);
});

test('opens without a network, and goes on to the home when it is back', async () => {
  const { page, context } = await openApp('ibo@example.org');
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  await context.setOffline(true);
  await page.reload();
  await page.locator(loginForm).waitFor();
  await page.getByText('እንደገና መግባት አያስፈልግዎትም').waitFor();
  // The api is cut before the network returns. Otherwise an answer could come at once, and the
  // home could open before the recovery page is reached.
  await context.route('**/api/**', (route) => route.abort());
  await context.setOffline(false);
  await page.getByRole('button', { name: 'የይለፍ ቃል ረሳህ?' }).click();
  await page.getByText('Secure Recovery').waitFor();
  const answered = page.waitForResponse('**/auth/me.php');
  await context.unroute('**/api/**');
  await answered;
  // count() looks once and does not wait: at the moment of the answer the home must not have
  // pushed away the page being read. It is found one step back.
  expect(await goals(page).count()).toBe(0);
  await page.goBack();
  await goals(page).waitFor();

  // The server has failed at the start: the home that opens later knows nothing of that.
  await context.route('**/api/**', (route) => route.fulfill({ status: 500, json: {} }));
  await page.reload();
  await page.locator(loginForm).waitFor();
  await context.unroute('**/api/**');
  await page.locator('section', { hasText: 'የኔትወርክ አጠቃላይ እይታ' }).getByText('ላይቭ').waitFor();
});

test('the worker keeps no page of another build, and gets its own again when that was thrown away', async () => {
  const { page, context } = await openApp();
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  const kept = () => page.evaluate(async () => Boolean(await caches.match('/')));
  const throwAway = () =>
    page.evaluate(async () => {
      for (const name of await caches.keys()) await caches.delete(name);
    });
  // Of several servers that restart in turn, one still has the other build.
  const isPage = (url: URL) => url.pathname === '/';
  let asked = 0;
  await context.route(isPage, (route) => {
    // The visit itself goes through to the server, while a script's request for the same address
    // gets another page. So the running page and the one that the worker could keep disagree, and
    // asked counts just the latter requests.
    if (route.request().isNavigationRequest()) return route.continue();
    asked++;
    return route.fulfill({ body: '<script src="/other.js"></script>' });
  });
  await throwAway();
  await page.reload();
  await expect.poll(() => asked).toBe(1);
  // asked rises before the answer has been handed over. The pause gives a wrong copy time to land
  // in a cache; without it, false would prove little.
  await page.waitForTimeout(300);
  expect(await kept()).toBe(false);

  await context.unroute(isPage);
  await page.reload();
  await expect.poll(kept).toBe(true);
  await context.setOffline(true);
  await page.reload();
  await page.locator(loginForm).waitFor();
});

test('an address opens its page: for strangers the open ones, for members theirs over the home', async () => {
  const { page, address, problems } = await openApp();
  await page.goto(`${address}/signup-ref`);
  await page.getByText('ማን ጋበዘዎት?').waitFor();
  expect(await page.locator('main').count()).toBe(1);
  // The phone's back button takes back a step, also one that nobody has touched yet.
  await page.goto(`${address}/u/ibo?lang=am`);
  await page.locator('a[href*=signup-ref]').click();
  await page.getByLabel('መጀመሪያ ስም').click();
  // In the first round the step is already open and its field has been clicked, so '' presses
  // nothing. The second round enters it again with the button and goes back without touching a
  // field.
  for (const button of ['', 'ቀጣይ']) {
    if (button) await page.getByRole('button', { name: button }).click();
    await page.getByLabel('መጀመሪያ ስም').waitFor();
    await page.goBack();
    await page.getByText('ማን ጋበዘዎት?').waitFor();
  }
  await page.goto(`${address}/goals`);
  await page.locator(loginForm).waitFor();
  await page.goto(`${address}/Login`);
  await page.getByText('404 — ይህ ገጽ የለም').waitFor();
  await page.goBack();
  await page.locator(loginForm).waitFor();

  const member = (await openApp('ibo@example.org')).page;
  await member.goto(`${address}/goals`);
  await member.getByText(goalsTitle).waitFor();
  await member.goBack();
  await goals(member).waitFor();
  expect(problems).toEqual([]);
});

/** The server answers for `file` as after an update. */
const withoutFile = (context: BrowserContext, file: string) =>
  context.route(`**/assets/${file}*`, (route) => route.fulfill({ status: 404 }));

/** Asked by a script, the server shows the new build's page. */
const withNewPage = (context: BrowserContext) =>
  context.route(
    (url) => url.pathname === '/',
    (route) =>
      route.request().isNavigationRequest()
        ? route.continue()
        : route.fulfill({ body: '<script src="/new.js"></script>' }),
  );

test('a page whose parts are gone after an update reloads, once; without an update it says what is wrong', async () => {
  const { page, context } = await openApp('ibo@example.org', { serviceWorkers: 'block' });
  let loads = 0;
  page.on('load', () => loads++);
  await withoutFile(context, 'GoalsScreen');
  await goals(page).click();
  await page.getByText('ገጹ አልተከፈተም።').waitFor();
  expect(loads).toBe(0);

  await withNewPage(context);
  await page.waitForTimeout(600); // as a double tap it would not count
  await Promise.all([page.waitForEvent('load'), goals(page).click()]);
  // The new load still lacks the file and still meets the other page. The count staying at 1 shows
  // that this does not become an endless reload.
  await goals(page).click();
  await page.getByText('ገጹ አልተከፈተም።').waitFor();
  expect(loads).toBe(1);
});

test('nobody falls out of a room because a page is gone after an update', async () => {
  const { page, context } = await openPhone('leader', { serviceWorkers: 'block' });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await page.getByRole('button', { name: 'መልእክቶች' }).click();
  await page.locator('main').nth(1).getByText('ንስር ቡድን').click();
  await button('ቮይስ ቻት').click();
  await button('እሺ').click();
  await button('ጠፍቷል').waitFor();
  for (let step = 0; step < 3; step++) {
    await page.goBack();
    await page.waitForTimeout(300);
  }
  await withoutFile(context, 'GoalsScreen');
  await withNewPage(context);
  await goals(page).click();
  // Reloading would end the call, so a message takes its place. The room's own button, found again
  // afterwards, shows that it was not left.
  await page.getByText('አፑ ታድሷል።').waitFor();
  await button('VOICE').click();
  await button('ጠፍቷል').waitFor();
});

test('a reporter that cannot be fetched reports itself to nobody', async () => {
  const { page, context } = await openApp(undefined, { serviceWorkers: 'block' });
  let asked = 0;
  await context.route('**/assets/usageTracker*', (route) => {
    asked++;
    return route.abort();
  });
  await page.reload();
  await page.locator(loginForm).waitFor();
  // void keeps evaluate from waiting for the promise, which would make the failure the test's own;
  // it must stay unhandled in the page.
  await page.evaluate(() => void Promise.reject(new Error('lost')));
  await page.waitForTimeout(1000);
  // A failed fetch that reported itself would need the same file again, and so on. The second that
  // has passed gives such a circle time to go beyond five requests.
  expect(asked).toBeGreaterThan(0);
  expect(asked).toBeLessThan(5);
});

test('tells the server which screens are opened, and what went wrong', async () => {
  const { page, database, address } = await openApp('trainee@example.org');
  await page.evaluate(() => {
    setTimeout(() => {
      throw new Error('<b>lost</b>');
    });
    void Promise.reject(new Error('<b>lost</b>'));
  });
  const errors = () => database.rows(sql`select message, platform from client_errors where message like '%lost%'`);
  // The thrown error and the unhandled rejection carry the same text, and one row is expected for
  // the two.
  await expect.poll(errors).toEqual([{ message: 'Error: <b>lost</b>', platform: 'android' }]);

  await page.goto(`${address}/goals`);
  await page.getByText(goalsTitle).waitFor();
  await page.evaluate(() => Object.defineProperty(document, 'visibilityState', { value: 'hidden' }));
  const views = async () => {
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    return database.rows(sql`select screen, views from screen_views where screen = 'goals'`);
  };
  await expect.poll(views, { interval: 500 }).toEqual([{ screen: 'goals', views: 1 }]);
});
