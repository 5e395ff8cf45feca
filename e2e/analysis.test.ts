import { readFile } from 'node:fs/promises';
import { expect, test } from 'vitest';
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
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'PDF አጋራ' }).click();
  const file = await download;
  expect(file.suggestedFilename()).toMatch(/^Team-Report-Leg-[A-D]-\d{4}-\d\d-\d\d\.pdf$/);
  expect((await readFile(await file.path())).toString('latin1')).toContain('NotoSansEthiopic');

  await page.getByRole('tab').first().click();
  await page.getByRole('button', { name: 'የቡድን ዛፍ' }).click();
  await page.getByRole('tab', { selected: true }).filter({ hasText: 'አባላት' }).waitFor();
  expect(problems).toEqual([]);
});
