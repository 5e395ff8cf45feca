import type { Page } from 'playwright-core';
import type { Bench } from './bench';
import { appUrl } from './machine';
import { bareList, newPhone, nodesOf, slowPage, tapUntil } from './phones';
import { comparedWith, rounds } from './rounds';

const loginForm = 'input[autocomplete=username]';
const prospects = 'nav button:nth-child(2)';
const row = 'main:has([inputmode=search]) article';

/** Kilobytes of script that have arrived so far, as they travelled; the world behind the login form comes after it. */
const scriptWeight = (page: Page) =>
  page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ name }) => /\.js$/.test(name) && !/\/(sw|World|worldMap)[^/]*$/.test(name))
      .reduce((sum, { encodedBodySize }) => sum + encodedBodySize / 1000, 0),
  );

/** The prospects of a member who has 5,000, beside the opening of a plain page with 22 rows. */
export async function measureList({ browser, token, add }: Bench) {
  // Without the worker, whose answers don't tell how much has travelled.
  const newcomer = await newPhone(browser, '', { serviceWorkers: 'block' });
  // Not slowed: what is fetched ahead in a quiet moment is no part of the way there.
  const quick = await newcomer.newPage();
  await quick.goto(appUrl);
  await quick.locator(loginForm).waitFor();
  const login = await scriptWeight(quick);
  add('Script until the login form works, packed', `${login.toFixed(1)} kB`, '40 kB', login <= 40);
  await quick.evaluate((token) => localStorage.setItem('auth_token', token), token);
  await quick.goto(appUrl);
  await quick.locator(prospects).waitFor();
  await tapUntil(quick, prospects, row);
  const list = await scriptWeight(quick);
  add('The same up to the first list', `${list.toFixed(1)} kB`, '95 kB', list <= 95);

  const open = async (what: string, button: string, row: string) => {
    const page = await slowPage(await newPhone(browser, token, { serviceWorkers: 'block' }));
    return { what, button, row, page, times: [] as number[] };
  };
  const lists = [
    await open('Tap until the first rows of 5,000 records', prospects, row),
    await open(
      'The same for the agenda, with 300 tasks beside them',
      'main button[style*="10b981"]',
      'article input[type=checkbox]',
    ),
  ];
  const openBare = await bareList(browser);
  const bare: number[] = [];
  for (let round = 0; round < rounds; round++) {
    await Promise.all(
      lists.map(async ({ page }) => {
        await page.goto(appUrl);
        await page.locator(prospects).waitFor();
        await page.waitForTimeout(4000); // the home is at rest
      }),
    );
    for (const { page, button, row, times } of lists) times.push(await tapUntil(page, button, row));
    bare.push(await openBare());
  }
  for (const { what, times } of lists) add(what, ...comparedWith('bare list', bare, times, 1.5));
  const { page } = lists[0] as (typeof lists)[0];
  await page.goto(`${appUrl}/prospects`);
  await page.locator(row).first().waitFor();
  await page.waitForTimeout(5000); // until the rest of the list has arrived
  const nodes = [await nodesOf(page)];
  await page
    .locator(row)
    .first()
    .evaluate((found) => {
      const list = found.parentElement?.parentElement?.parentElement;
      list?.scrollTo(0, list.scrollHeight);
    });
  await page.waitForTimeout(1000);
  nodes.push(await nodesOf(page));
  add('Nodes of that list, at its top and its end', nodes.join(', '), '500', Math.max(...nodes) <= 500);
}
