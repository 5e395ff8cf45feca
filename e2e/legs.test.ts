/*
 * Names both legs and gives one of them a photo while requests to the legs' addresses are held for
 * a second each, and leaves the settings without waiting for the last of them. The changes are
 * then looked for on the home, in the table and on the page of the invitation, where a save
 * dropped on leaving would be missing.
 */
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp } from './browser';

test('names and a photo given on a slow network arrive although the settings are left at once, and the home shows them', async () => {
  const { page, address, database, problems } = await openApp('ibo');
  await page.route('**/legs/*.php', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await route.continue();
  });
  await page.getByRole('button', { name: 'የሌግ ቅንብር' }).first().click();
  const name = page.getByLabel('የቲም ስም');
  await name.fill('አንበሳ');
  await page.getByRole('tab', { name: 'ሌግ B' }).click();
  // The same locator now means the field of leg B. The name of the first leg was left by changing
  // the tab, with no button pressed to save it.
  await name.fill('Urjii');
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'ፎቶ ይጫኑ' }).click();
  // A picture of the page itself serves as the photo. It goes in as a PNG, while the path stored
  // in the end has to end in .jpg.
  const buffer = await page.screenshot({ scale: 'css', clip: { x: 0, y: 0, width: 360, height: 740 } });
  await (await chooser).setFiles({ name: 'team.png', mimeType: 'image/png', buffer });
  await page.getByRole('button', { name: 'ፎቶ ያጥፉ' }).waitFor();
  await page.goBack();

  const leg = page.locator('article', { hasText: 'Urjii' });
  await page.locator('article', { hasText: 'አንበሳ' }).waitFor();
  await leg.locator('img').waitFor();
  await leg.getByRole('button', { name: 'የሌግ ቅንብር' }).click();
  // Opened from the card of Urjii, the settings must start at that leg and not at the first one.
  await expect.poll(() => name.inputValue()).toBe('Urjii');
  await page.goBack();
  const stored = () =>
    database.rows(sql`
      select l.leg, team_name, photo from leg_settings l join members m on m.id = member_id where handle = 'ibo' order by leg`);
  const photo = expect.stringMatching(/^\/uploads\/.*\.jpg$/);
  await expect.poll(stored).toEqual([
    { leg: 1, team_name: 'አንበሳ', photo: null },
    { leg: 2, team_name: 'Urjii', photo },
  ]);
  await page.goto(`${address}/j/ibo/B`);
  await page.locator('p', { hasText: 'B · Urjii' }).locator('img').waitFor();
  expect(problems).toEqual([]);
});
