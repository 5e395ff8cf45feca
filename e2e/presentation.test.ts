import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp } from './browser';

test('a stranger watches a presentation on their phone and pays with a photo of the receipt', async () => {
  const { page, address, database, problems } = await openApp();
  await page.goto(`${address}/g/ibo?lang=en`);
  await page.getByLabel('Full name').fill('Marta Bekele');
  await page.getByLabel('Phone number').fill('0922334455');
  await page.getByRole('button', { name: '▶ Start' }).click();
  await page.getByRole('button', { name: 'Business' }).click();
  const told = page.waitForResponse(/gate_film/);
  await page.locator('video').evaluate((film: HTMLVideoElement) => {
    film.muted = true;
    film.currentTime = 13;
    return film.play();
  });
  await told;
  await page.getByRole('button', { name: 'Continue' }).click();
  // The address is clean, so that whoever gets it from them begins anew.
  await page.getByText('Part 2 of 4').waitFor();
  expect(page.url()).toBe(`${address}/g/ibo/2?lang=en`);

  await page.getByRole('link', { name: 'Trainings and prices' }).click();
  await page.getByRole('button', { name: 'Buy now' }).first().click();
  await page.getByText('1000000000001').click();
  await page.setInputFiles('[name=receipt]', 'server/outreach/presentation/media/receipt.jpg');
  await page.getByText('✓ receipt.jpg').waitFor();
  await page.getByRole('button', { name: 'I have paid' }).click();
  await page.getByText('The receipt has arrived').waitFor();
  const visitor = await database.row(sql`
    select films_watched, progress, paid_to, pay_status from presentation_visitors v
    join presentation_orders o on o.visitor_id = v.id where v.full_name = 'Marta Bekele'`);
  expect(visitor).toEqual({ films_watched: 1, progress: 25, paid_to: 'CBE 1000000000001', pay_status: 'pending' });
  expect(problems).toEqual([]);
});
