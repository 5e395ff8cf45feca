import { expect, test } from 'vitest';
import { shortMonthDay } from '../common/dates';
import { sql } from '../server/core/sql';
import { openApp } from './browser';

const timezoneId = 'Africa/Addis_Ababa';

test('a pasted chat message becomes a prospect, and the next person follows', async () => {
  const { page, problems } = await openApp('ibo', { timezoneId });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).last().click();
  const top = page.locator('main').last();
  const name = top.getByLabel('ሙሉ ስም');
  await press('ፕሮስፔክቶች');
  await press('ፕሮስፔክት ጨምር');
  const message = 'ሰላም! ጓደኛዬ ብርቱካን አለማየሁ 0944 55 66 78 ነርስ ናት፣ ዓርብ ከቀኑ 9 ሰዓት ደውልላት';
  await page.getByRole('dialog').locator('textarea').fill(message);
  await press('AI ሙላ');
  await expect.poll(() => name.inputValue()).toBe('ብርቱካን አለማየሁ');
  expect(await top.getByLabel('ስልክ').inputValue()).toBe('+251944556678');
  expect(await top.locator('input[type=time]').first().inputValue()).toBe('15:00');
  await press('ሴት');
  await press('አስቀምጥ');
  await page.getByText('🎯 ብርቱካን አለማየሁ ተቀምጧል!').waitFor();
  await press('ቀጣዩ በእጅ');
  await expect.poll(() => name.inputValue()).toBe('');
  await page.goBack();
  await top.getByPlaceholder('በስም፣').fill('ብርቱካን'); // in the evening many who are late stand before her
  await top.getByText('ብርቱካን አለማየሁ').first().waitFor();
  expect(problems).toEqual([]);
});

test('an outcome with an appointment tomorrow at ten shows everywhere at once, and after a reload', async () => {
  const { page, address, database, problems } = await openApp('ibo', { timezoneId });
  const ibo = sql`(select id from members where handle = 'ibo')`;
  await database.rows(sql`update prospects set next_at = null where owner_id = ${ibo}`);
  await database.rows(sql`
    insert into prospects (owner_id, full_name, phone, next_at)
    values (${ibo}, 'Obsa Lammii', '+251955443322', now() - interval '2 days')`);
  const top = page.locator('main').last();
  const press = (name: string) => page.getByRole('button', { name }).last().click();
  const late = top.getByText('1 ክትትል ጊዜው አልፏል');
  await page.goto(`${address}/prospects`);
  await late.waitFor();

  await press('Obsa Lammii: ሙሉ ታሪክ');
  await top.getByText('ዘግይቷል').waitFor();
  await press('ውጤት መዝግብ');
  await press('እያሰበበት ነው');
  await press('ነገ');
  await page.getByRole('dialog').getByRole('button', { name: 'መዝግብ' }).click();
  const tomorrow = new Date(Date.now() + 27 * 3_600_000);
  const day = shortMonthDay(new Date(`${tomorrow.toISOString().slice(0, 10)}T10:00`), 'am');
  const isOnPage = async () => {
    await top.locator('li', { hasText: 'እያሰበበት ነው' }).getByText(`⏰ ${day} · 10:00 AM`).waitFor();
    expect(await top.getByText(`${day} · 10:00 AM`).count()).toBe(3); // in front, as the next follow-up, in the history
  };
  const isInList = async () => {
    await top.locator('article').first().waitFor();
    await expect.poll(() => late.count()).toBe(0);
    await top.getByRole('textbox').fill('obsa');
    await top.locator('article', { hasText: 'Obsa Lammii' }).getByText('ነገ 10:00 AM').waitFor();
  };
  await isOnPage();
  await page.goBack();
  await isInList();
  await page.goto(`${address}/prospects`);
  await isInList();
  await press('Obsa Lammii: ሙሉ ታሪክ');
  await isOnPage();
  expect(problems).toEqual([]);
});

test('coming back from WhatsApp asks once what came of it; the list follows', async () => {
  const { page, context, database, problems } = await openApp('ibo', { timezoneId });
  await context.route('https://wa.me/**', (route) => route.fulfill({ body: 'WhatsApp' }));
  await database.rows(sql`
    insert into prospects (owner_id, full_name, phone, status, next_at)
    select id, 'Lalise Bulchaa', '0966554433', 'new', now() + interval '3 seconds' from members where handle = 'ibo'`);
  const press = (name: string) => page.getByRole('button', { name }).last().click();
  const back = async () => {
    await page.bringToFront();
    for (const state of ['hidden', 'visible'])
      await page.evaluate((state) => {
        Object.defineProperty(document, 'visibilityState', { value: state, configurable: true });
        document.dispatchEvent(new Event('visibilitychange'));
      }, state);
    await page.waitForTimeout(900);
  };
  await press('ፕሮስፔክቶች');
  const card = page.locator('article', { hasText: 'Lalise Bulchaa' });
  await card.waitFor();
  await page.waitForTimeout(3000);
  await back();
  await card.getByText('ዘግይቷል').waitFor();
  await card.getByText('0966554433').click();
  const [whatsApp] = await Promise.all([context.waitForEvent('page'), press('WhatsApp')]);
  expect(whatsApp.url()).toBe('https://wa.me/251966554433');
  await back();
  const outcome = page.getByRole('dialog', { name: 'WhatsApp · Lalise Bulchaa' });
  await outcome.getByRole('button', { name: 'ላክሁ', pressed: true }).waitFor();
  await press('ነገ');
  await press('መዝግብ');
  await outcome.waitFor({ state: 'detached' });
  await back();
  expect(await page.getByRole('dialog').count()).toBe(1); // the person's own sheet
  await page.goBack();
  await page.getByRole('textbox').last().fill('0966 55');
  await card.getByText('📞 1×').waitFor();
  await card.getByText('ነገ 10:00 AM').waitFor();

  // The phone has ended the app meanwhile.
  await card.getByText('0966554433').click();
  await Promise.all([context.waitForEvent('page'), press('WhatsApp')]);
  await page.evaluate(() => Object.defineProperty(document, 'visibilityState', { value: 'hidden' }));
  await page.reload();
  // It ends it once more, while the member answers.
  const note = outcome.getByLabel('ማስታወሻ');
  await note.fill('Has a shop');
  await press('ነገ');
  await page.waitForTimeout(500);
  await page.reload();
  await expect.poll(() => note.inputValue()).toBe('Has a shop');
  await press('መዝግብ');
  await outcome.waitFor({ state: 'detached' });
  expect(await database.rows(sql`select from prospect_entries where body like '%Has a shop'`)).toHaveLength(1);
  expect(await page.evaluate(() => localStorage.getItem('contact_under_way'))).toBeNull();
  expect(problems).toEqual([]);
});
