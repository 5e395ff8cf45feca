import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp } from './browser';

test('a report that found no network is still there after a reload, receipt and all, and is sent then', async () => {
  const { page, context, address, database } = await openApp('ibo');
  await database.rows(sql`delete from daily_reports where member_id = (select id from members where handle = 'ibo')`);
  const top = page.locator('main').last();
  const press = (name: string) => top.getByRole('button', { name }).click();
  await page.goto(`${address}/report`);
  await top.getByText('ገና አልተላከም').waitFor();
  await press('ክትትል, ዕቅድ: ጨምር');
  await press('ክትትል, ዕቅድ: ጨምር');
  await press('ክትትል, የተሰራ: ጨምር');
  await press('ስፖርት');
  await top.getByText('30%').waitFor();
  await top.getByLabel('የዕለቱ ሽያጭ').fill('20');
  const chooser = page.waitForEvent('filechooser');
  await press('ደረሰኝ ያስገቡ');
  await (await chooser).setFiles('app/public/icon-192.png');
  await top.locator('figure img').waitFor();

  await context.setOffline(true);
  await page.clock.install();
  await press('ሪፖርቱን ላክ');
  await page.getByText('ኢንተርኔት በመጠበቅ ላይ…').waitFor();
  await page.clock.fastForward('02:05');
  await top.getByRole('alert').waitFor();
  await context.setOffline(false);
  await page.goto(`${address}/report`);
  await top.locator('figure img').waitFor();
  await press('ሪፖርቱን ላክ');
  await top.getByText('ሪፖርቱ ተልኳል').waitFor();
  await page.getByRole('heading', { name: 'QUORVELLA PRO' }).waitFor(); // the report has closed by itself
  const stored = await database.row(sql`
    select performance, followups, sales_actual_usd::int as sales, receipt_url <> '' as has_receipt from daily_reports
    where member_id = (select id from members where handle = 'ibo')`);
  expect(stored).toEqual({ performance: 30, followups: 1, sales: 20, has_receipt: true });
});

test("a trainee's home counts what was sent as soon as it is back", async () => {
  const { page, address, database, problems } = await openApp('trainee');
  await database.rows(
    sql`delete from daily_reports where member_id = (select id from members where handle = 'trainee')`,
  );
  await page.reload();
  const top = page.locator('main').last();
  await top.getByRole('button', { name: 'ዛሬ' }).first().click();
  for (const task of ['አነበብኩ', 'ፀሎት አደረግኩ', 'ስፖርት ሠራሁ']) await top.getByRole('button', { name: task }).click();
  await top.getByRole('button', { name: 'ሪፖርቱን ላክ' }).click();
  await top.getByText('3/6').waitFor();
  await page.goto(`${address}/report`); // as a leader's link to the report
  await top.getByRole('button', { name: 'ሪፖርቱን አዘምን' }).waitFor();
  expect(problems).toEqual([]);
});

test('nothing can be ticked or chosen that a save under way would not take along', async () => {
  const { page, address } = await openApp('ibo');
  const top = page.locator('main').last();
  const buttonIn = (place: Locator) => (name: string) => place.getByRole('button', { name, exact: true });
  const [button, inSheet] = [buttonIn(top), buttonIn(page.getByRole('dialog'))];
  /** Taps on `choice` while what `save` sends is on its way. */
  const expectToHold = async (choice: Locator, path: string, save: Locator) => {
    const sent = new Promise<() => Promise<void>>((resolve) =>
      page.route(`**${path}`, (route) => resolve(() => route.continue()), { times: 1 }),
    );
    await choice.scrollIntoViewIfNeeded();
    const before = await choice.getAttribute('aria-pressed');
    await save.click();
    const answer = await sent;
    const { x, y } = (await choice.boundingBox()) as { x: number; y: number };
    await page.mouse.click(x + 12, y + 12);
    expect(await choice.getAttribute('aria-pressed')).toBe(before);
    await answer();
  };
  await page.goto(`${address}/report`);
  await expectToHold(button('ስፖርት'), '/v1/ibo/daily_report.php', button('ሪፖርቱን ላክ'));
  await top.getByText('ሪፖርቱ ተልኳል').waitFor();

  await page.goto(`${address}/todo`);
  await top.getByLabel('አዲስ ተግባር').fill('ዳዊትን ደውል');
  await expectToHold(button('ከፍተኛ'), '/todo_create.php', button('ጨምር'));
  await top.locator('article', { hasText: 'ዳዊትን ደውል' }).getByRole('button').first().click();
  await page.getByRole('button', { name: 'አስተካክል' }).click();
  await page.getByRole('dialog').getByLabel('ርዕስ').fill('ዳዊትን ጎብኝ');
  await expectToHold(inSheet('ከፍተኛ'), '/todo_update.php', page.getByRole('dialog').getByText('አስቀምጥ'));
  await page.getByText('✓ ተስተካክሏል').waitFor();

  await page.goto(`${address}/add-prospect`);
  await top.getByLabel('ሙሉ ስም').fill('ሰናይት ወልዱ');
  await top.getByLabel('ስልክ').fill('0944112233');
  await button('ሴት').click();
  await top.getByRole('button', { name: 'ነገ' }).first().click();
  await expectToHold(button('Online'), '/v1/prospect/create.php', button('አስቀምጥ'));
  await page.getByText('🎯 ሰናይት ወልዱ ተቀምጧል!').waitFor();
});
