/*
 * Walks a leader through the team analysis in two journeys: from the leg marked with a warning to
 * a shared PDF and the team's members, and from a missing goal to one that is set. Both go
 * straight to the address of the reports after signing in.
 */
import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp } from './browser';

test('a leader sees which leg to look after and whom to call there, and shares its report as a document', async () => {
  const { page, address, problems } = await openApp('leader');
  await page.goto(`${address}/team-reports`);
  const chosen = page.getByRole('tab', { selected: true });
  await expect.poll(() => chosen.textContent()).toContain('⚠️');
  await page
    .getByRole('button', { name: /^ደውል: / })
    .first()
    .waitFor();
  // Listened for before the click, since a download that starts at once would otherwise be missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'PDF አጋራ' }).click();
  const file = await download;
  expect(file.suggestedFilename()).toMatch(/^Team-Report-Leg-[A-D]-\d{4}-\d\d-\d\d\.pdf$/);
  // Latin-1 turns each byte into one character, so the font's name can be searched for in a binary
  // file.
  expect((await readFile(await file.path())).toString('latin1')).toContain('NotoSansEthiopic');

  await page.getByRole('tab').first().click();
  await page.getByRole('button', { name: 'የቡድን ዛፍ' }).click();
  await page.getByRole('tab', { selected: true }).filter({ hasText: 'አባላት' }).waitFor();
  expect(problems).toEqual([]);
});

test('a goal that is set from the analysis stands there on the way back', async () => {
  const { page, address, database } = await openApp('leader');
  // A goal that is already there could keep away the button with which this journey starts.
  await database.rows(sql`delete from goals`);
  await page.goto(`${address}/team-reports`);
  const set = page.getByRole('button', { name: 'ግብ አስቀምጥ' });
  await set.click();
  const month = page.getByLabel('የወሩ ግብ');
  await month.getByRole('button').first().click();
  await month.getByRole('textbox').nth(1).fill('5000');
  await month.getByRole('button', { name: 'አስቀምጥ' }).click();
  await month.getByText('5,000', { exact: true }).waitFor();
  await page.goBack();
  await expect.poll(() => set.count()).toBe(0);
});
