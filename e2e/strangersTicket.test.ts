import { expect, test } from 'vitest';
import { openApp } from './browser';

test('a stranger takes two tickets from an event’s page, and shows them at a door without a network', async () => {
  const { page, context, address, problems } = await openApp();
  await page.goto(`${address}/event/JIMMA26/ibo?lang=en`);
  await page.locator('.days label').nth(1).click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByLabel('Full name *').first().fill('Selam Tadesse');
  await page.getByLabel('Full name *').nth(1).fill('Dawit Bekele');
  const phone = page.getByLabel('Phone *');
  await phone.fill('0911');
  const order = page.getByRole('button', { name: 'Take the ticket' });
  await order.click();
  await expect.poll(() => phone.evaluate((field: HTMLInputElement) => field.validationMessage)).toMatch('valid phone');
  problems.length = 0; // the browser writes down each refusal
  await phone.fill('0911223344');
  await order.click();

  const codes = page.getByRole('img', { name: 'QR' });
  await codes.first().waitFor();
  expect(await codes.count()).toBe(1);
  expect((await codes.boundingBox())?.width).toBeGreaterThan(280);
  await page.waitForFunction(async () => (await navigator.serviceWorker.ready) && caches.match('/icon-192.png'));
  expect(problems).toEqual([]);

  await context.setOffline(true);
  await page.goto(page.url());
  await page.locator('summary', { hasText: 'Dawit Bekele' }).click();
  await codes.first().waitFor();
  expect(await codes.count()).toBe(1);
});

test('who leaves the page to pay finds what they had typed, however the phone has closed it meanwhile', async () => {
  const { page, address } = await openApp();
  await page.goto(`${address}/event/GEBEYA26?lang=en`);
  await page.getByRole('button', { name: 'Continue' }).click();
  const [name, reference] = [page.getByLabel('Full name *'), page.getByLabel('Transaction ID')];
  await name.fill('Selam Tadesse');
  await reference.fill('DFG45H78K');
  await page.reload();
  await expect.poll(() => reference.inputValue()).toBe('DFG45H78K');
  expect(await name.inputValue()).toBe('Selam Tadesse');
});
