/*
 * Walks a stranger through a member's link to the last question, with a refusal, a bad phone
 * number and a step back on the way, and then reads the stored row to see whose list it joined.
 * Nobody signs in here: the owner comes from the address /p/ibo alone.
 */
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp } from './browser';

test('a stranger follows a member’s link, answers, and stands in that member’s list', async () => {
  const { page, address, database, problems } = await openApp();
  await page.goto(`${address}/p/ibo`);
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click();
  const entries = () => page.evaluate(() => history.length);
  const before = await entries();
  await press('EN');
  expect(await entries()).toBe(before); // the phone's back button would first lead to this same page
  await press('START');
  await press('No');
  await press('TRY AGAIN');
  await press('START');
  for (const place of [0, 1, 2]) await page.getByRole('button', { name: 'Yes' }).nth(place).click();
  await press('NEXT');
  // The tags have to come through as plain characters: the field must still hold them after the
  // step back, and the query at the end looks for the very same text.
  await page.getByLabel('Full Name').fill('Liya <i>Tesfaye</i>');
  // Nine digits, one short, so the form must stay at this step. The full number 0922 33 44 55 is
  // stored as +251922334455, with the country code in place of the leading zero.
  await page.getByLabel('Phone Number').fill('0922 33 44 5');
  await press('NEXT');
  await page.getByText('Please enter a valid phone!').first().waitFor();
  await page.getByLabel('Phone Number').fill('0922 33 44 55');
  await press('NEXT');
  await page.locator('input[type=date]').first().waitFor();
  await page.goBack(); // one step, with all that was typed
  expect(await page.getByLabel('Full Name').inputValue()).toBe('Liya <i>Tesfaye</i>');
  await press('NEXT');
  // One day is 86,400,000 milliseconds, and the first ten characters of the ISO string are the
  // date, in the form that a date field accepts.
  const tomorrow = new Date(Date.now() + 86_400_000).toISOString().slice(0, 10);
  await page.locator('input[type=date]').first().fill(tomorrow);
  await page.locator('input[type=time]').first().fill('10:00');
  await press('NEXT');
  await page.getByLabel('biggest dream').fill('My own shop');
  await page.getByLabel('biggest challenge').fill('No time');
  await press('SUBMIT');
  await page.getByText('Congratulations!').waitFor();
  const found = await database.rows(sql`
    select m.handle, p.phone, p.intake->'answers'->0->>'a' as answer from prospects p
    join members m on m.id = p.owner_id where p.full_name = 'Liya <i>Tesfaye</i>'`);
  expect(found).toEqual([{ handle: 'ibo', phone: '+251922334455', answer: 'Yes' }]);
  expect(problems).toEqual([]);
});
