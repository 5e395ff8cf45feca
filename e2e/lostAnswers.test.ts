import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { loseAnswers, openApp } from './browser';

const receipt = 'server/home/pictures/proof.webp';

/** What was sent first has arrived, and the app asks what the other words mean. */
const putRight = (page: Page) => page.getByRole('dialog').getByRole('button', { name: 'አስተካክል' }).click();

test('tickets whose answer was lost are one order, also with a name put right', async () => {
  const { page, database } = await openApp('ibo');
  await page.getByRole('button', { name: 'ሜኑ', exact: true }).click();
  await page.getByRole('dialog').getByText('ትኬቶች').click();
  await page.locator('article').filter({ hasText: 'ገለፃና የመዝጊያ ጥበብ' }).getByRole('button', { name: 'ትኬት ግዛ' }).click();
  await page.getByLabel('Transaction ID').fill('lost 1');
  const chosen = page.waitForEvent('filechooser');
  await page.getByText('የክፍያ ደረሰኙን').click();
  await (await chosen).setFiles(receipt);
  await page.getByText('ደረሰኙ ተመርጧል').waitFor();
  const send = page.getByRole('button', { name: '🎟️ ላክ' });
  const findAnswers = await loseAnswers(page, '/v1/tickets/public.php');
  await send.click();
  await page.getByRole('alert').getByText('ኢንተርኔቱ በጣም ቀርፋፋ ነው').waitFor();
  await findAnswers();
  await page.getByRole('switch').uncheck();
  await page.getByLabel('ሙሉ ስም').fill('Selam Tadesse');
  await page.getByLabel('ስልክ *').fill('0911223344');
  await send.click();
  await putRight(page);
  await page.getByRole('dialog').getByText('ቦታዎ የተያዘው').waitFor();
  const orders = sql`select buyer_name from ticket_orders where pay_key = 'LOST1'`;
  expect(await database.rows(orders)).toEqual([{ buyer_name: 'Selam Tadesse' }]);
});

test('at the door, a sale and a guest whose answers were lost are known again after the next ones', async () => {
  const { page, database } = await openApp('leader');
  await database.rows(sql`
    update event_sessions set starts_at = now() - interval '5 minutes', ends_at = now() + interval '2 hours'
    where id = (select min(s.id) from event_sessions s join events e on e.id = s.event_id where e.code = 'GEBEYA26')`);
  await page.getByRole('button', { name: 'ሜኑ', exact: true }).click();
  await page.getByRole('dialog').getByText('ትኬቶች').click();
  // Not the notice of an order, which names the event, too.
  await page.locator('main').getByRole('button', { name: 'ገለፃና የመዝጊያ ጥበብ' }).click();

  const sell = page.getByRole('button', { name: 'በእጅ ሽያጭ' });
  await sell.click();
  const [name, create] = [page.getByLabel('🎫 1 · ስም'), page.getByRole('button', { name: '✅ ትኬት ፍጠር' })];
  await name.fill('Almaz');
  let findAnswers = await loseAnswers(page, '/v1/tickets/orders.php');
  await create.click();
  await page.getByRole('alert').getByText('ኢንተርኔቱ በጣም ቀርፋፋ ነው').waitFor();
  await findAnswers();
  await name.fill('Almaz Girma');
  await create.click();
  await putRight(page);
  await page.getByText('✅ 1 ትኬት ተፈጥሯል').waitFor();
  await sell.click();
  await name.fill('Biruk');
  await create.click();
  await name.waitFor({ state: 'detached' });
  const sold = await database.rows(sql`
    select t.holder_name, t.code from tickets t join ticket_orders o on o.id = order_id
    where pay_method = 'cash' and t.holder_name ~ '^(Almaz|Biruk)' order by t.id`);
  expect(sold.map(({ holder_name }) => holder_name)).toEqual(['Almaz Girma', 'Biruk']);

  await page.getByRole('button', { name: 'በር ላይ ማስካን' }).last().click();
  const type = async (code: string, verdict: string) => {
    await page.getByPlaceholder('የኮዱ የመጀመሪያ 8 ምልክቶች').fill(code);
    await page.getByRole('button', { name: 'ፈትሽ' }).click();
    await page.getByRole('alert').filter({ hasText: verdict }).waitFor();
  };
  const [almaz, biruk] = sold.map(({ code }) => code);
  // At the door the app gives up sooner, and two minutes later the same ticket is another guest.
  findAnswers = await loseAnswers(page, '/v1/tickets/checkin.php', 9);
  await type(almaz, 'ኢንተርኔቱ በጣም ቀርፋፋ ነው');
  await findAnswers();
  await type(biruk, 'እንኳን ደህና መጡ!');
  await type(almaz, 'እንኳን ደህና መጡ!');
  await type(almaz, 'ይህ ስልክ አሁን አስገብቷቸዋል');
});

test('on the pages for visitors, an order and a booking whose answers were lost are one each, with their last words', async () => {
  const { page, address, database } = await openApp();
  const name = page.getByLabel('Full name');
  await page.goto(`${address}/g/ibo?lang=en`);
  await name.fill('Liya Bekele');
  await page.getByLabel('Phone number').fill('0911556677');
  await page.locator('form button').click();
  await page.getByText('What interests you most?').waitFor();

  await page.goto(`${address}/g/ibo/buy-1?lang=en`);
  const number = page.getByLabel('Transaction number');
  await number.fill('GATE 1');
  const lost = page.getByText('Not sent. Check your internet');
  let findAnswers = await loseAnswers(page, '/v1/public/gate_pay.php*');
  const pay = page.getByRole('button', { name: 'I have paid' });
  await pay.click();
  await lost.waitFor();
  await findAnswers();
  await number.fill('GATE 2');
  await pay.click();
  await page.getByRole('heading', { name: 'Your payment is being checked' }).waitFor();
  const orders = sql`select pay_ref from presentation_orders where full_name = 'Liya Bekele'`;
  expect(await database.rows(orders)).toEqual([{ pay_ref: 'GATE 2' }]);

  const book = page.getByRole('button', { name: '📅 Book' });
  const bookUnanswered = async () => {
    await page.goto(`${address}/u/leader?lang=en`);
    await page.getByRole('link', { name: /60 minutes/ }).click();
    await page.locator('.days label').nth(1).click();
    await page.locator('.times label:visible').first().click();
    await name.fill('Liya');
    await page.getByLabel('Phone number').fill('0911556677');
    findAnswers = await loseAnswers(page, '/v1/public/coaching_book.php*');
    await book.click();
    await lost.waitFor();
    await findAnswers();
  };
  await bookUnanswered();
  await page.locator('.times label:visible').nth(1).click();
  await name.fill('Liya Bekele');
  await book.click();
  const kept = page.getByText('The time is kept for you until');
  await kept.waitFor();
  const bookings = sql`select full_name from coaching_bookings where phone = '+251911556677'`;
  expect(await database.rows(bookings)).toEqual([{ full_name: 'Liya Bekele' }]);
  // Opened anew, the page leads to what has arrived.
  await bookUnanswered();
  await page.reload();
  await kept.waitFor();
});

test('who leaves a form whose answer was lost hears that it may have arrived, and finds it in the list', async () => {
  const { page } = await openApp('leader');
  await page.getByRole('button', { name: 'ሜኑ' }).click();
  await page.getByRole('button', { name: 'ዶኩመንቶች' }).click();
  await page.getByRole('button', { name: 'አዲስ ፎልደር' }).click();
  const editor = page.getByRole('dialog', { name: 'አዲስ ፎልደር' });
  await editor.getByLabel('ስም').fill('ያልተመለሰ');
  const findAnswers = await loseAnswers(page, '/v1/documents/create.php');
  await editor.getByRole('button', { name: 'ፍጠር' }).click();
  await editor.getByText('ኢንተርኔቱ በጣም ቀርፋፋ ነው').waitFor();
  await findAnswers();
  await page.goBack();
  await page.getByRole('dialog', { name: 'የላኩት ደርሶ ሊሆን ይችላል' }).getByRole('button', { name: 'አዎ' }).click();
  await page.locator('main:not([inert])').getByRole('button', { name: 'ያልተመለሰ' }).waitFor();
});

test('what is kept under /admin/ is added once, and takes the place of what was read', async () => {
  const { page, address, database } = await openApp();
  const save = page.getByRole('button', { name: 'Save', exact: true });
  const signInOn = async (tab: Page) => {
    await tab.locator('[name=identifier]').fill('admin');
    await tab.locator('[name=password]').fill('demo1234');
    await tab.getByRole('button', { name: 'Log in' }).click();
    await tab.locator('[name=number]').waitFor();
  };
  await page.goto(`${address}/admin/order_accounts/new?lang=en`);
  await signInOn(page);
  await page.locator('[name=name]').fill('Lost Bank');
  await page.locator('[name=holder]').fill('Quorvella');
  const number = page.locator('[name=number]');
  await number.fill('1000200031');
  const findAnswers = await loseAnswers(page, '/admin/order_accounts?lang=en');
  await save.click();
  await page.getByRole('alert').getByText('Not sent').waitFor();
  await findAnswers();
  await number.fill('1000200030');
  await save.click();
  const row = page.locator('tr', { hasText: '1000200030' });
  await row.getByText('Edit').click();
  const accounts = sql`select number from order_accounts where name = 'Lost Bank'`;
  expect(await database.rows(accounts)).toEqual([{ number: '1000200030' }]);

  const changeElsewhere = (to: string) =>
    database.rows(sql`update order_accounts set number = ${to} where name = 'Lost Bank'`);
  await number.fill('7');
  for (const other of ['5', '6']) {
    await changeElsewhere(other);
    await save.click();
    await page.getByRole('alert').getByText(`“${other}”`).waitFor();
  }
  // The session has ended: who signs in again in another tab goes on.
  await page.context().clearCookies();
  await save.click();
  const tab = page.waitForEvent('popup');
  await page.getByRole('link', { name: 'Please sign in again' }).click();
  await signInOn(await tab);
  await save.click();
  await page.locator('tr', { hasText: 'Lost Bank' }).waitFor();
  expect(await database.rows(accounts)).toEqual([{ number: '7' }]);
});
