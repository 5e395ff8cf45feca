/*
 * A leader sends one message that holds a place for the name, and a member in a second browser
 * reads and answers it. The figures on the leader's side are what is followed: nobody has read it
 * at first, and after the reply the history shows one reader and one answer.
 */
import { expect, test } from 'vitest';
import { openApp } from './browser';

test('one message to many reaches each with the own name, and its writer sees who read it and replied', async () => {
  const { page, address, problems } = await openApp('leader');
  await page.goto(`${address}/communication-center`);
  await page.getByLabel('ስም፣ ስልክ ወይም ኢሜይል').fill('ዳዊት አለሙ');
  await page.getByRole('button', { name: 'ዳዊት አለሙ' }).click();
  const message = page.locator('textarea');
  await message.fill('ሰላም ! ደህና ነዎት?');
  // The greeting has three characters and a space, so position 4 is just before the exclamation
  // mark, and the name goes in there.
  await message.evaluate((field: HTMLTextAreaElement) => field.setSelectionRange(4, 4));
  await page.getByText('+ ስም').click();
  await page.getByText('👁 ሰላም ዳዊት! ደህና ነዎት?').waitFor();
  await page.getByText('ለ1 ሰው ላክ').click();
  await page.getByRole('dialog').getByText('አዎ').click();
  await page.getByText('👁 0 አንብበዋል').waitFor();

  const member = await openApp('ibo');
  await member.page.getByLabel('መልእክቶች').click();
  await member.page.getByText('ሰላም ዳዊት! ደህና ነዎት?').click();
  await member.page.locator('textarea').fill('ደህና ነኝ');
  await member.page.getByLabel('ላክ', { exact: true }).click();
  await expect
    .poll(async () => {
      // The page is loaded anew on each try, so the figures need not change by themselves while it
      // is open.
      await page.goto(`${address}/communication-center`);
      await page.getByRole('tab', { name: 'ታሪክ' }).click();
      return page.locator('main button', { hasText: '👥 1' }).innerText();
    })
    .toMatch(/👁 1 አንብበዋል\s+💬 1 መልሰዋል/);
  expect([...problems, ...member.problems]).toEqual([]);
});
