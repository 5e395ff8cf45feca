/*
 * Two members have the app open at the same time, and what one sends shows up as an alert in the
 * other's browser: the trainee reports a hard habit, the leader answers from the alert, and the
 * answer returns to the trainee. The order is fixed, since an alert exists only after the other
 * side has sent.
 */
import { expect, test } from 'vitest';
import { openApp } from './browser';

test('who finds a habit hard tells the mentor, whose reply is one tap away', async () => {
  const [member, mentor] = await Promise.all([openApp('trainee'), openApp('leader')]);
  const { page } = member;
  await page.getByRole('button', { name: 'የልማድ ግንባታ' }).click();
  await page.getByRole('button', { name: '✅ ሰራሁት' }).first().click();
  await page.getByText('✅ የዛሬው ተመዝግቧል').waitFor();
  await page.getByLabel('💬 ተቸገሩ?').fill('ደከመኝ');
  await page.getByRole('button', { name: 'ላክ' }).click();
  await page.getByText('✅ ለመሪዎ ተልኳል').waitFor();
  await page.goBack();

  await mentor.page.getByRole('alert').getByText('በልማድ ግንባታ ተቸግረዋል').click();
  const struggle = mentor.page.locator('article', { hasText: 'ደከመኝ' });
  await struggle.getByRole('button', { name: 'መልስ ስጥ' }).click();
  const dialog = mentor.page.getByRole('dialog');
  await dialog.getByRole('textbox').fill('በርቱ!');
  await dialog.getByRole('button', { name: 'ላክ' }).click();
  await struggle.waitFor({ state: 'detached' });

  await page.getByRole('alert').getByText('ስለ ልማድዎ መልሰውልዎታል').click();
  await expect.poll(() => page.getByText('በርቱ!').last().isVisible()).toBe(true);
  // Playwright calls an element visible even when it lies outside the window, so the top of the
  // section is measured too: it must begin less than 700 pixels down.
  await expect
    .poll(() =>
      page
        .locator('section', { hasText: 'የመሪዎ መልስ' })
        .boundingBox()
        .then((box) => box?.y),
    )
    .toBeLessThan(700);
  expect([...member.problems, ...mentor.problems]).toEqual([]);
});
