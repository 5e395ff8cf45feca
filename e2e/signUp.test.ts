import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp } from './browser';

test('a friend’s link leads through a lost network and a reload into the leader’s leg B, and on to the first steps', async () => {
  const { page, context, address, database, problems } = await openApp(undefined, { hasTouch: true });
  await database.rows(sql`
    with terms as (insert into agreements (kind) values ('terms') returning id)
    insert into agreement_texts select id, 'am', 'እርስ በርስ እንከባበራለን።' from terms`);
  await page.goto(`${address}/j/leader/B?lang=en`);
  await page.getByRole('link', { name: 'Sign up' }).click();
  await page.getByText('Invited by').waitFor();
  const type = (label: string, text: string) => page.getByLabel(label, { exact: true }).fill(text);
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await type('First Name', 'Liya');
  await type('Last Name', 'Tesfaye');
  await type('Username', 'Liya_T');
  await type('Phone Number', '0922334455');
  await page.getByLabel('Gender').selectOption('F');
  await page.reload();
  await type('Password', 'my shop 7');
  await type('Confirm Password', 'my shop 7');
  await press('Continue');
  await type('Email Address', 'liya@example.org');
  await type('City', 'Adama');
  await press('Continue');
  await page.getByText('I agree to the Quorvella Terms').tap();
  expect(await page.getByLabel('I agree to the Quorvella Terms').isChecked()).toBe(true);
  await press('Read');
  await page.getByText('እርስ በርስ እንከባበራለን።').waitFor();
  await press('Close');
  expect(await page.getByRole('checkbox').count()).toBe(1);
  expect(problems).toEqual([]);
  await context.setOffline(true);
  await press('Activate Account');
  await page.getByText('Waiting for the internet…').waitFor();
  await context.setOffline(false);
  await page.getByText('Welcome, Liya!').waitFor();
  await press('Start');
  await page.locator('nav button', { hasText: 'Daily Report' }).waitFor();
  await page.reload();
  await page.locator('nav button', { hasText: 'Daily Report' }).waitFor();
  await page.getByText('Add your dream').click();
  // An empty board offers it twice.
  await page.getByRole('button', { name: 'Create a dream', exact: true }).first().click();
  await type('Title *', 'My own shop');
  await press('Save dream');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page.goBack();
  await page.getByText('At least 150 prospects').waitFor();
  const found = await database.rows(sql`
    select s.handle as sponsor, m.leg, m.role from members m join members s on s.id = m.sponsor_id where m.handle = 'liya_t'`);
  expect(found).toEqual([{ sponsor: 'leader', leg: 2, role: 'ibo' }]);
});
