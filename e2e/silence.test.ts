import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, signIn, theServer } from './browser';
import { silentNetwork } from './silentNetwork';

const waits = (page: Page) => page.getByText('ኢንተርኔት በመጠበቅ ላይ…');

async function openOverSilentNetwork(member: string) {
  const network = await silentNetwork((await theServer()).address);
  const { page } = await openApp();
  await page.goto(network.address);
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  await signIn(page, member);
  const openFromMenu = async (name: string) => {
    await page.getByRole('button', { name: 'ሜኑ', exact: true }).click();
    await page.getByRole('dialog').getByRole('button', { name, exact: true }).click();
  };
  const opened = (name: string) => page.locator('main:not([inert]) h1', { hasText: name }).waitFor();
  return { page, openFromMenu, opened, ...network };
}

test('a page that was not opened before waits for a connection that lives, and for the server', async () => {
  const { page, openFromMenu, opened, silence, setAway } = await openOverSilentNetwork('ibo');
  await page.getByRole('button', { name: 'ሜኑ', exact: true }).waitFor();
  await page.waitForTimeout(3000); // what is fetched ahead has arrived
  silence();
  await openFromMenu('የልማድ ግንባታ');
  await waits(page).waitFor();
  await opened('የልማድ ግንባታ');
  await waits(page).waitFor({ state: 'detached' });
  await page.goBack();

  setAway(true);
  await openFromMenu('ሜንታል ባንክ');
  await waits(page).waitFor();
  setAway(false);
  await opened('ሜንታል ባንክ');
});

test('a file whose connection dies on the way is there soon after', async () => {
  const { page, openFromMenu, opened, silenceAfter } = await openOverSilentNetwork('leader');
  await openFromMenu('ዶኩመንቶች');
  await opened('ዶኩመንቶች');
  const top = page.locator('main:not([inert])');
  await top.locator('button:visible', { hasText: 'የአመራር ቀን' }).last().click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'ጫን' }).click();
  silenceAfter(900_000);
  await (await chooser).setFiles({ name: 'long.txt', mimeType: 'text/plain', buffer: Buffer.alloc(1_000_000, 65) });
  await page.getByRole('dialog').getByRole('button', { name: 'ለሁሉም ቋንቋዎች' }).click();
  await top.locator('button:visible', { hasText: 'long.txt' }).waitFor({ timeout: 25_000 });
  expect(await waits(page).count()).toBe(0);
});
