import { expect, test } from 'vitest';
import { openApp } from './browser';

test('a visitor books a coach and pays; the leader checks, confirms, and the visitor’s own page has the meeting', async () => {
  const visitor = await openApp();
  const { page } = visitor;
  await page.goto(`${visitor.address}/u/leader?lang=en`);
  await page.getByRole('link', { name: /60 minutes/ }).click();
  await page.locator('.days label').nth(1).click();
  await page.getByLabel('Full name').fill('Marta Bekele');
  await page.getByLabel('Phone number').fill('0922334455');
  await page.locator('.times label:visible').first().click();
  await page.getByRole('button', { name: '📅 Book' }).click();
  await page.getByText('The time is kept for you until').waitFor();
  await page.getByText('1000123456789').click();
  await page.getByLabel('Transaction number').fill('CGR8812');
  await page.getByRole('button', { name: 'I have paid' }).click();
  await page.getByText('is checking your payment').waitFor();

  const leader = await openApp('leader');
  const app = leader.page;
  await app.getByRole('button', { name: 'ሜኑ' }).click();
  await app.getByText('Profile Hub').click();
  await app.getByRole('tab', { name: '🎯 ኮቺንግ' }).click();
  await app.getByRole('button', { name: '⏳ የሚጠብቁ' }).click();
  const card = app.locator('article', { hasText: 'Marta Bekele' });
  await card.getByText('CBE · የግብይት ቁጥር: CGR8812').waitFor();
  await card.getByRole('button', { name: '💰 ክፍያው ደርሶኛል' }).click();
  await app.getByRole('button', { name: '✓ የ500 ETB ክፍያ አረጋግጥ' }).click();
  await card.getByRole('button', { name: '✅ አረጋግጥ' }).click();
  await card.waitFor({ state: 'detached' });
  await app.getByRole('button', { name: '📅 የሚመጡ' }).click();
  await card.getByText('✅ ተረጋግጧል').waitFor();

  await page.reload();
  await page.getByRole('link', { name: '🔗 Join the meeting' }).waitFor();

  // On a slow line, the next change must not begin with what was there before the last one.
  await app.route('**/hub.php?action=me', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 2000));
    await route.continue();
  });
  for (const title of ['One more', 'Another']) {
    await app.getByText('🧾 አገልግሎቶችና ዋጋ').click();
    await app.getByRole('button', { name: '➕ አገልግሎት' }).click();
    await app.getByLabel('የአገልግሎት ስም').last().fill(title);
    await app.getByRole('button', { name: '💾 አስቀምጥ' }).click();
    await app.getByLabel('የአገልግሎት ስም').first().waitFor({ state: 'detached' });
  }
  await app.getByText('One more · Another').waitFor();
  expect([...visitor.problems, ...leader.problems]).toEqual([]);
});
