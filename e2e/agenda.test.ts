/*
 * Takes one task through its life on a touch phone: added, ticked, unticked, then renamed and
 * given an hour in its sheet. Ten older tasks are put straight into the database, so that the end
 * of the journey can tick the first row of a known order and see that the list keeps its place
 * when it is read again. Notices and rows are awaited between the changes.
 */
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp } from './browser';

test('a task is added with one line, ticked where it stands, and moved with its sheet', async () => {
  const { page, database, problems } = await openApp('trainee', { timezoneId: 'Africa/Addis_Ababa', hasTouch: true });
  const trainee = sql`(select id from members where handle = 'trainee')`;
  await database.rows(sql`delete from prospects where owner_id = ${trainee}`);
  await database.rows(sql`delete from tasks where member_id = ${trainee}`);
  await database.rows(sql`delete from calendar_entries`);
  // Task 1 is due a day ago plus one minute and Task 10 a day ago plus ten, so all are overdue and
  // Task 2 comes right after Task 1.
  await database.rows(sql`
    insert into tasks (member_id, title, due_at)
    select ${trainee}, 'Task ' || n, now() - interval '1 day' + n * interval '1 minute' from generate_series(1, 10) n`);
  await page.getByRole('button', { name: 'To-Do', exact: true }).tap();
  const top = page.locator('main').last();
  const row = (title: string) => top.locator('article', { hasText: title });
  await top.getByLabel('አዲስ ተግባር').fill('ዳዊትን ደውል');
  await top.getByRole('button', { name: 'ነገ' }).tap();
  await top.getByRole('button', { name: 'ጨምር' }).tap();
  await row('ዳዊትን ደውል').waitFor();
  expect(await top.getByRole('tab', { selected: true }).textContent()).toMatch(/^ቀጣይ/);

  await row('ዳዊትን ደውል').getByRole('checkbox').tap();
  await page.getByText('✅ ተጠናቋል — ተቀምጧል').waitFor();
  expect(await row('ዳዊትን ደውል').getByRole('checkbox').isChecked()).toBe(true);
  await page.waitForTimeout(500); // a double tap would tick it once
  await row('ዳዊትን ደውል').getByRole('checkbox').tap();
  await page.getByText('↩️ ወደ ያልተጠናቀቀ ተመልሷል').waitFor();

  await row('ዳዊትን ደውል').getByRole('button').first().tap();
  await page.getByRole('button', { name: 'አስተካክል' }).tap();
  const sheet = page.getByRole('dialog');
  await sheet.getByLabel('ርዕስ').fill('ዳዊትን ጎብኝ');
  // Beside it: the keyboard goes, what was written stays. Just above, since news come down at the top.
  await page.touchscreen.tap(180, 140);
  await sheet.getByRole('button', { name: 'ማታ' }).tap();
  await sheet.getByRole('button', { name: 'አስቀምጥ' }).tap();
  await row('ዳዊትን ጎብኝ').getByText('7:00 PM').waitFor();

  // Read again, the list puts the ticked row at its end, and does not run after it.
  await top.getByRole('tab', { name: 'ዛሬ' }).tap();
  // Looked up anew at each use: it is Task 1 when ticked, and Task 2 once the list has been read
  // again.
  const first = top.locator('article').first();
  const place = await first.boundingBox();
  await first.getByRole('checkbox').tap();
  await page.getByText('✅ ተጠናቋል — ተቀምጧል').waitFor();
  // Stands for coming back to the app, upon which it reads the list again.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await first.getByText('Task 2').waitFor();
  await page.waitForTimeout(300);
  // Had the page scrolled along with Task 1 to the end, the first row would stand at another
  // height.
  expect(await first.boundingBox()).toMatchObject({ y: place?.y });
  expect(problems).toEqual([]);
});
