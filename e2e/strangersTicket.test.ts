/*
 * Follows buyers without an account from an event's page to a ticket, or to an order that waits
 * for the host, and checks that a failure on the way costs them neither their typing nor their
 * receipt, and makes no second order. The orders are found in the database by what the form was
 * given, such as the payment number. loseAnswers returns the function that ends the loss, which
 * has to be called before the sending that is to succeed. Prices and decisions are changed
 * straight in the tables, as if the host had acted meanwhile.
 */
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { loseAnswers, openApp, signIn } from './browser';

test('a stranger takes two tickets from an event’s page, shows them without a network, and finds them in the app later', async () => {
  const { page, context, address, database, problems } = await openApp();
  await page.goto(`${address}/event/JIMMA26/ibo?lang=en`);
  await page.locator('.days label').nth(1).click();
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByLabel('Full name *').first().fill('Selam Tadesse');
  await page.getByLabel('Full name *').nth(1).fill('Dawit Bekele');
  const phone = page.getByLabel('Phone *');
  await phone.fill('0911');
  const order = page.getByRole('button', { name: 'Take the ticket' });
  await order.click();
  // The refusal sits on the field as its validation message, which is no text of the page and has
  // to be read from the element.
  await expect.poll(() => phone.evaluate((field: HTMLInputElement) => field.validationMessage)).toMatch('valid phone');
  problems.length = 0; // the browser writes down each refusal
  await phone.fill('0911223344');
  await order.click();

  const codes = page.getByRole('img', { name: 'QR' });
  await codes.first().waitFor();
  // Two tickets, one code on the screen: a role finds just what is visible, and the other ticket
  // is folded. Opening the second one offline again leaves a single code.
  expect(await codes.count()).toBe(1);
  expect((await codes.boundingBox())?.width).toBeGreaterThan(280);
  await page.waitForFunction(async () => (await navigator.serviceWorker.ready) && caches.match('/icon-192.png'));
  expect(problems).toEqual([]);

  await context.setOffline(true);
  await page.goto(page.url());
  await page.locator('summary', { hasText: 'Dawit Bekele' }).click();
  await codes.first().waitFor();
  expect(await codes.count()).toBe(1);

  await context.setOffline(false);
  // The order was taken without an account. The number it was given now becomes the member's too,
  // and that is what brings the tickets into their list.
  await database.rows(sql`update members set phone = '0911223344' where email = 'trainee@example.org'`);
  await page.goto(address);
  await signIn(page, 'trainee@example.org');
  await page.getByRole('button', { name: /^ሜኑ/ }).click();
  await page.getByRole('dialog').getByText('ትኬቶች').click();
  await page.getByRole('tab', { name: 'የኔ ትኬቶች' }).click();
  await page.getByText('Dawit Bekele').waitFor();
});

test('who leaves the page to pay finds what they had typed, however the phone has closed it meanwhile', async () => {
  const { page, address, database } = await openApp();
  await page.goto(`${address}/event/GEBEYA26?lang=en`);
  await page.getByRole('button', { name: 'Continue' }).click();
  const [name, reference] = [page.getByLabel('Full name *'), page.getByLabel('Transaction ID')];
  await name.fill('Selam Tadesse');
  await reference.fill('DFG45H78K');
  await page.reload();
  // After the reload nobody presses Continue, so the step comes back as well as its fields. They
  // are filled after the load, hence the poll.
  await expect.poll(() => reference.inputValue()).toBe('DFG45H78K');
  expect(await name.inputValue()).toBe('Selam Tadesse');

  // The price that they have paid is no longer the one of today: they read it, and decide.
  await database.rows(sql`update ticket_types set price = 400 where price = 250`);
  await page.getByLabel('Phone *').fill('0911223344');
  await page.locator('[name=receipt]').setInputFiles('server/home/pictures/proof.webp');
  // Matched as part of the name, so the same locator still finds the button once it reads 'Send —
  // 400 ETB'.
  const send = page.getByRole('button', { name: 'Send' });
  await send.click();
  await page.getByRole('alert').getByText('now costs 400 ETB; you had seen 250 ETB').waitFor();
  await page.getByRole('button', { name: 'Send — 400 ETB' }).waitFor();
  await page.waitForTimeout(2100);
  await send.click();
  await page.getByText('Your places are kept until').waitFor();
  await page.getByText('400 ETB').waitFor();

  // Back on this page once the host has decided.
  await database.rows(sql`update ticket_orders set status = 'rejected', reject_reason = 'Nothing has arrived'`);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.getByText('Nothing has arrived').waitFor();
});

test('a stranger’s order whose answer was lost is known again on the page that opens anew; a used number needs a second look', async () => {
  const { page, address, database } = await openApp();
  const [name, send] = [page.getByLabel('Full name *'), page.getByRole('button', { name: 'Send' })];
  const fill = async (buyer: string, payment: string) => {
    await name.fill(buyer);
    await page.getByLabel('Phone *').fill('0911223344');
    await page.getByLabel('Transaction ID').fill(payment);
    await page.locator('[name=receipt]').setInputFiles('server/home/pictures/proof.webp');
  };
  const open = async () => {
    await page.goto(`${address}/event/GEBEYA26?lang=en`);
    await page.getByRole('button', { name: 'Continue' }).click();
    await name.waitFor();
  };
  await open();
  await fill('Selam Tadese', 'LOST1');
  const findAnswers = await loseAnswers(page, '/public.php*');
  await send.click();
  await page.getByRole('alert').getByText('Not sent').waitFor();
  await findAnswers();
  await open();
  // Same phone and payment number, with the name spelt differently: this must lead to the first
  // order and not to a second. At the end its row carries the later spelling.
  await fill('Selam Tadesse', 'LOST1');
  await send.click();
  const kept = page.getByText('Your places are kept until');
  await kept.waitFor();

  await open();
  await fill('Abebe', 'LOST1');
  // The second half of a double tap has read nothing, also when the answer came before it.
  await send.evaluate((button: HTMLElement) => {
    // Both presses are made inside the page, which keeps them 400 ms apart whatever the browser
    // driver waits for. The second must not confirm the warning; the one made at least 600 ms
    // after the alert does.
    button.click();
    setTimeout(() => button.click(), 400);
  });
  await page.getByRole('alert').getByText('was used before').waitFor();
  await page.waitForTimeout(600);
  await send.click();
  await kept.waitFor();
  const orders = await database.rows(sql`select buyer_name from ticket_orders where pay_key = 'LOST1' order by id`);
  expect(orders.map(({ buyer_name }) => buyer_name)).toEqual(['Selam Tadesse', 'Abebe']);
});

test('a receipt travels once when only the answer was lost, also when the stranger sends the order again', async () => {
  const { page, address, database } = await openApp();
  await page.goto(`${address}/event/GEBEYA26?lang=en`);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByLabel('Full name *').fill('Liya');
  await page.getByLabel('Phone *').fill('0911223355');
  await page.getByLabel('Transaction ID').fill('ONCE1');
  await page.locator('[name=receipt]').setInputFiles('server/home/pictures/proof.webp');
  const bringsFile: boolean[] = [];
  page.on('request', (request) => {
    if (request.method() === 'POST') bringsFile.push(/filename="proof/.test(request.postData() ?? ''));
  });
  const findAnswers = await loseAnswers(page, '/public.php*');
  const send = page.getByRole('button', { name: 'Send' });
  await send.click();
  await page.getByRole('alert').getByText('Not sent').waitFor();
  await findAnswers();
  await send.click();
  await page.getByText('Your places are kept until').waitFor();
  // With three requests this reads [true, false, false]: the file goes with the first and with
  // none after it. The next line rules out a single request, which would pass here too.
  expect(bringsFile).toEqual([true, ...Array(bringsFile.length - 1).fill(false)]);
  expect(bringsFile.length).toBeGreaterThan(1);
  // The later request came without a file, and must not have emptied what the first had brought.
  expect(await database.rows(sql`select receipt <> '' as sent from ticket_orders where pay_key = 'ONCE1'`)).toEqual([
    { sent: true },
  ]);
});
