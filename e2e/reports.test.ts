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
  const { page, address } = await openApp('trainee');
  const top = page.locator('main').last();
  const tap = async (button: Locator) => {
    const { x, y } = (await button.boundingBox()) as { x: number; y: number };
    await page.mouse.click(x + 12, y + 12);
  };
  /** Taps on `choice` while what `save` sends is on its way. */
  const expectToHold = async (choice: Locator, path: string, save: Locator) => {
    const before = await choice.getAttribute('aria-pressed');
    const sent = new Promise<() => Promise<void>>((resolve) =>
      page.route(`**${path}`, (route) => resolve(() => route.continue()), { times: 1 }),
    );
    await save.click();
    const answer = await sent;
    await tap(choice);
    expect(await choice.getAttribute('aria-pressed')).toBe(before);
    await answer();
  };
  await page.goto(`${address}/report`);
  const send = top.getByRole('button', { name: 'ሪፖርቱን' });
  await expectToHold(top.getByRole('button', { name: 'ስፖርት ሠራሁ' }), '/trainee/daily_report.php', send);

  await page.getByRole('button', { name: 'To-Do', exact: true }).click();
  await top.getByLabel('አዲስ ተግባር').fill('ዳዊትን ደውል');
  await expectToHold(
    top.getByRole('button', { name: 'ከፍተኛ' }),
    '/todo_create.php',
    top.getByRole('button', { name: 'ጨምር' }),
  );
  await top.locator('article', { hasText: 'ዳዊትን ደውል' }).getByRole('button').first().click();
  await page.getByRole('button', { name: 'አስተካክል' }).click();
  const sheet = page.getByRole('dialog');
  await sheet.getByLabel('ርዕስ').fill('ዳዊትን ጎብኝ');
  const high = sheet.getByRole('button', { name: 'ከፍተኛ' });
  await expectToHold(high, '/todo_update.php', sheet.getByRole('button', { name: 'አስቀምጥ' }));
});
