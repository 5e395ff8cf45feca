/*
 * Lets two sides change the same data and checks what the slower one sees. The first test signs
 * one account in on two phones and has both open the form before either saves, so the second save
 * starts from an outdated state. The other puts new rows straight into the database and wakes the
 * page with visibilitychange, then compares the scroll and the row's position with those before.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp, theServer } from './browser';

async function openAccounts(page: Page) {
  await page.reload(); // as most members open the app: signed in
  await page.getByRole('button', { name: 'ሜኑ' }).first().click();
  await page.getByText('Profile Hub').click();
  await page.getByRole('tab', { name: '🎯 ኮቺንግ' }).click();
  await page.getByRole('button', { name: /^💳/ }).click();
  await page.getByLabel('ቁጥር').first().waitFor();
}

test('an account that two phones change is quoted to the second, whose next tap replaces it', async () => {
  const [one, other] = await Promise.all([openApp('leader'), openApp('leader')]);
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
  // One 409 from both phones together: the first attempt of the second phone is refused, and its
  // repetition goes through.
  expect([...one.problems, ...other.problems]).toEqual([expect.stringContaining('409')]);
});

test('a list stays where it is read when the other phone puts somebody above', async () => {
  const { database } = await theServer();
  // The time rises by a minute with n, and so decides the order: 150 falls on 02:30 in two days,
  // while 1 to 3 come before 100 and land above the row being read.
  const add = (name: string, from: number, to: number) =>
    database.rows(sql`
      insert into prospects (owner_id, full_name, created_at, next_at)
      select id, ${name} || ' ' || n, now(), current_date + 2 + n * interval '1 minute'
      from members, generate_series(${from}::int, ${to}::int) n where handle = 'leader'`);
  await database.rows(sql`delete from prospects where owner_id = (select id from members where handle = 'leader')`);
  await add('Person', 100, 200);
  const { page, problems } = await openApp('leader');
  await page.locator('nav button:nth-child(2)').click();
  const row = page.locator('article', { hasText: 'Person 150' });
  await page.locator('article', { hasText: 'Person 200' }).waitFor();
  await page.locator('main:not([inert]) [class*=rows_]').evaluate((list) => list.parentElement?.scrollTo(0, 5400));
  const place = async () => (await row.boundingBox())?.y;
  await expect.poll(place).toBeDefined();
  const before = await place();
  await add('Somebody', 1, 3);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  const scrolled = () =>
    page.locator('main:not([inert]) [class*=rows_]').evaluate((list) => list.parentElement?.scrollTop);
  await expect.poll(scrolled, { timeout: 10_000 }).toBeGreaterThan(5500);
  // A precision of -1 allows a difference under 5 pixels. To keep the row there, the scroll has
  // had to grow by more than 100 on its own, from 5400 to over 5500.
  expect(await place()).toBeCloseTo(before as number, -1);
  expect(problems).toEqual([]);
});
