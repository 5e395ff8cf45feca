import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp } from './browser';

const phone = { hasTouch: true, isMobile: true, permissions: ['microphone'] };

async function openHub(page: Page) {
  await page.getByRole('button', { name: 'ሜኑ' }).first().click();
  await page.getByText('Profile Hub').click();
  await page.getByText('መሰረታዊ መረጃ').waitFor();
}
const saved = (page: Page) => page.getByText('✓ ተቀምጧል');

test('a voice introduction is recorded, heard here and by a visitor, and removed', async () => {
  const { page, address, problems } = await openApp('ibo@example.org', phone);
  await openHub(page);
  await page.getByRole('button', { name: '🎙 ቅዳ' }).click();
  await page.getByRole('button', { name: /⏹ አቁምና ጫን · 0:0[2-9]/ }).click(); // each second is there only once
  await saved(page).waitFor();

  const visitor = (await openApp()).page;
  await visitor.goto(`${address}/u/ibo`);
  const seconds = await visitor.locator('audio').evaluate(async (voice: HTMLAudioElement) => {
    voice.muted = true; // nobody has touched the page
    await voice.play();
    return voice.duration;
  });
  expect(seconds).toBeGreaterThan(1.5);

  await page.reload();
  await openHub(page);
  await page.getByRole('button', { name: '▶ አዳምጥ' }).click();
  await page.getByText(/0:0[1-9]/).waitFor();

  await page.getByRole('button', { name: 'አስወግድ' }).click();
  await saved(page).waitFor();
  await page.reload();
  await openHub(page);
  expect(await page.getByRole('button', { name: '▶ አዳምጥ' }).count()).toBe(0);
  expect(problems).toEqual([]);
});

test('the preview follows its own links, and one step back leads to the hub', async () => {
  const { page, problems } = await openApp('ibo@example.org', phone);
  await openHub(page);
  await page.getByRole('button', { name: '👁 ገጹን እይ' }).click();
  const preview = page.frameLocator('iframe');
  await preview.getByRole('link', { name: 'EN' }).click();
  await preview.locator('html[lang=en]').waitFor();
  await page.goBack();
  await page.locator('iframe').waitFor({ state: 'detached' });
  await page.getByText('መሰረታዊ መረጃ').waitFor();
  expect(problems).toEqual([]);
});
