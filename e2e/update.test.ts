/*
 * Plays the server that offers a newer package, and watches the dialog, the download and what
 * stays in the browser's storage. offers must come before the reload, since the app asks soon
 * after it starts; called again, it takes the place of the earlier answers, because the newest
 * route is asked first.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from './browser';

/**
 * The download is measured against size: 'part' has 4 bytes and counts as failed, 'whole!' has 6.
 * The slashes in version must not reach the file name, where it becomes 2.0..x.
 */
const offer = { success: true, version: '2.0/../x', build: '42', min_build: 0, notes: 'Faster', size: 6 };
/** The server's offer, and the package behind it. */
async function offers(page: Page, record: object, file: { status?: number; body: string }) {
  await page.route('**/app/version.php', (route) =>
    route.fulfill({ json: { ...offer, url: `${new URL(page.url()).origin}/app/package/new.apk`, ...record } }),
  );
  await page.route('**/new.apk', (route) => route.fulfill(file));
}
const laterButton = 'በኋላ';

test('a newer version is offered, downloaded whole or not at all, and "Later" holds for a day', async () => {
  const { page } = await openApp('leader@example.org');
  await offers(page, {}, { body: 'part' });
  await page.reload(); // soon after the start it asks
  const dialog = page.getByRole('dialog');
  await dialog.getByText('Faster').waitFor();
  const update = dialog.getByRole('button', { name: 'አሁን አዘምን' });
  await update.click();
  await dialog.getByText('ማውረድ አልተሳካም').waitFor();
  expect(await dialog.innerText()).not.toContain('100%');

  await offers(page, {}, { body: 'whole!' });
  const download = page.waitForEvent('download');
  await update.click();
  expect((await download).suggestedFilename()).toBe('QuorvellaPro-2.0..x-b42.apk');
  await dialog.getByText('✓ 100%').waitFor();
  await dialog.getByRole('button', { name: laterButton }).click();
  await dialog.waitFor({ state: 'detached' });

  const asked = page.waitForResponse('**/app/version.php');
  await page.reload();
  await asked;
  await page.waitForTimeout(300);
  // The answer has arrived and the dialog has had 300 ms to open, so a count of 0 means that it
  // was held back.
  expect(await dialog.count()).toBe(0);
});

test('what packages must have locks nobody out of a browser, and a saved package leaves its store', async () => {
  const { page } = await openApp('leader@example.org');
  await offers(page, { min_build: 41 }, { body: 'whole!' });
  await page.reload();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'አሁን አዘምን' }).click();
  await dialog.getByText('✓ 100%').waitFor();
  const kept = () =>
    page.evaluate(async () => {
      let count = 0;
      // Looks into the private file system of the origin, where the package lies until the next
      // start.
      for await (const name of (await navigator.storage.getDirectory()).keys()) if (name.endsWith('.apk')) count++;
      return count;
    });
  expect(await kept()).toBe(1);
  await dialog.getByRole('button', { name: laterButton }).click();
  await dialog.waitFor({ state: 'detached' });
  await page.reload();
  await expect.poll(kept).toBe(0);
});
