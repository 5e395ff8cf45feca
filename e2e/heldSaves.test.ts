/*
 * Cuts the network, or leaves a request unanswered, at the moment something is saved, and checks
 * that it arrives by itself later. The usual path is that loseNetwork gets the path of a request,
 * a tap sends that request, expectToWait sees the waiting message and brings the network back, and
 * countOf asks the database whether exactly one row came of it. loseNetwork has to come before the
 * tap, as the save could otherwise get through at once.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type Sql, sql } from '../server/core/sql';
import { loseNetwork, openApp, theServer } from './browser';
import { expectToReceive, openPhone } from './phone';

/**
 * Takes a whole query as its rows, so that a caller can build on one, as the first test does when
 * it adds a condition to tasks. The cast to int matters because Postgres counts in bigint, which
 * drivers commonly hand over as text, and toBe(1) would then fail.
 */
const countOf = async (rows: Sql) => {
  const { database } = await theServer();
  return (await database.row(sql`select count(*)::int as count from (${rows}) found`))?.count;
};

/** The app says that it waits, over everything, until the network is back and what was saved got through. */
async function expectToWait(page: Page, words = 'ኢንተርኔት በመጠበቅ ላይ…') {
  const waits = page.getByText(words);
  await waits.waitFor();
  // The message must have been seen before this line, or a save that never had to wait would pass
  // as well. The switch acts on the whole browser context, not on this page alone.
  await page.context().setOffline(false);
  await waits.waitFor({ state: 'detached' });
}

test('a new task, and its tick, go through by themselves when the network is back', async () => {
  const { page } = await openApp('trainee', { timezoneId: 'Africa/Addis_Ababa' });
  await page.getByRole('button', { name: 'To-Do', exact: true }).click();
  const top = page.locator('main').last();
  await top.getByLabel('አዲስ ተግባር').fill('ዳዊትን ደውል');
  await loseNetwork(page, '/todo_create.php');
  await top.getByRole('button', { name: 'ጨምር' }).click();
  await expectToWait(page);
  const tick = top.locator('article', { hasText: 'ዳዊትን ደውል' }).getByRole('checkbox');
  await loseNetwork(page, '/todo_toggle.php');
  await tick.click();
  await expectToWait(page);
  // In the evening a new task is one for tomorrow, and leaves that list when it is done.
  await top.getByRole('tab', { name: '✔' }).click();
  await expect.poll(() => tick.isChecked()).toBe(true);
  const tasks = sql`select 1 from tasks where title = 'ዳዊትን ደውል'`;
  expect(await countOf(tasks)).toBe(1);

  // The phone ends the app while it waits.
  await page.route('**/todo_toggle.php', () => {}, { times: 1 });
  // The route above swallows one request without an answer and is then used up, so what is sent
  // after the reload reaches the server. This tap takes the tick away again, which is why the
  // count looks for a task whose completed_at is null.
  await tick.click();
  await page.reload();
  await expect.poll(() => countOf(sql`${tasks} and completed_at is null`)).toBe(1);
});

test('so does a new prospect', async () => {
  const { page } = await openApp('ibo');
  await page.getByRole('navigation').getByRole('button', { name: 'ፕሮስፔክቶች' }).click();
  await page.getByRole('button', { name: 'ፕሮስፔክት ጨምር', exact: true }).last().click();
  await page.getByRole('dialog').locator('textarea').fill('ሰናይት ወልዱ 0944112233፣ ዓርብ ከቀኑ 9 ሰዓት ደውልላት');
  await page.getByRole('button', { name: 'AI ሙላ' }).click();
  const top = page.locator('main').last();
  await top.getByRole('button', { name: 'ሴት' }).click();
  await loseNetwork(page, '/v1/prospect/create.php');
  await top.getByRole('button', { name: 'አስቀምጥ' }).click();
  await expectToWait(page);
  await page.getByText('🎯 ሰናይት ወልዱ ተቀምጧል!').waitFor();
  // The number written as 0944112233 is found under a key without its leading zero. A count of 1
  // also shows that sending again made no second prospect.
  expect(await countOf(sql`select 1 from prospects where phone_key = '944112233'`)).toBe(1);
});

test('so does an order with its receipt, which can be stopped by going back twice', async () => {
  const { page } = await openApp('ibo');
  await page.getByRole('button', { name: 'ሜኑ', exact: true }).click();
  await page.getByRole('dialog').getByText('ትኬቶች').click();
  await page.locator('article').filter({ hasText: 'ገለፃና የመዝጊያ ጥበብ' }).getByRole('button', { name: 'ትኬት ግዛ' }).click();
  await page.getByLabel('Transaction ID').fill('held 1');
  const chosen = page.waitForEvent('filechooser');
  await page.getByText('የክፍያ ደረሰኙን').click();
  // The listener for the file chooser was set up before the tap that opens it; awaited only
  // afterwards, the event could have been missed.
  await (await chosen).setFiles('server/home/pictures/proof.webp');
  await page.getByText('ደረሰኙ ተመርጧል').waitFor();
  const send = page.getByRole('button', { name: '🎟️ ላክ' });
  const orders = '**/v1/tickets/public.php*';
  // A POST gets neither an answer nor an error and simply hangs, while other methods go on to the
  // server, so the page can still load what it reads.
  await page.route(orders, (route) => (route.request().method() === 'POST' ? undefined : route.continue()));
  await send.click();
  await page.waitForTimeout(4500);
  await page.goBack();
  await page.getByText('ገና አልተቀመጠም').waitFor();
  await page.goBack();
  await page.getByText('ግንኙነት የለም').waitFor();
  // The hanging handler has to go before the second attempt, or the order would be swallowed again
  // and never reach the server.
  await page.unroute(orders);
  await loseNetwork(page, '/v1/tickets/public.php');
  await send.click();
  await expectToWait(page);
  await page.getByRole('dialog').getByText('ቦታዎ የተያዘው').waitFor();
  // What was typed as "held 1" is looked up as HELD1: the stored key has lost its space and is in
  // capitals.
  expect(await countOf(sql`select 1 from ticket_orders where pay_key = 'HELD1'`)).toBe(1);
});

test('so does an order on a page for strangers', async () => {
  const { page, address } = await openApp();
  await page.goto(`${address}/event/GEBEYA26?lang=en`);
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByLabel('Full name *').fill('Selam Tadesse');
  await page.getByLabel('Phone *').fill('0911223344');
  await page.getByLabel('Transaction ID').fill('HELD2');
  await page.locator('[name=receipt]').setInputFiles('server/home/pictures/proof.webp');
  await loseNetwork(page, '/public.php');
  await page.getByRole('button', { name: 'Send' }).click();
  await expectToWait(page, 'Waiting for the internet…');
  await page.getByText('Your places are kept until').waitFor();
  expect(await countOf(sql`select 1 from ticket_orders where pay_key = 'HELD2'`)).toBe(1);
});

test('a call that is accepted while the network goes begins when it is back', async () => {
  const [{ page: leader }, { page: ibo }] = await Promise.all([openPhone('leader'), openPhone('ibo')]);
  await leader.getByRole('button', { name: 'መልእክቶች' }).click();
  await leader.locator('main').nth(1).getByText('ዳዊት አለሙ', { exact: true }).click();
  await leader.getByRole('button', { name: 'የቪድዮ ጥሪ' }).click();
  const accept = ibo.getByRole('button', { name: 'አንሳ' });
  await accept.waitFor();
  await loseNetwork(ibo, '/v1/messenger/call.php');
  await accept.click();
  await expectToWait(ibo);
  // Both sides must receive both sound and pictures, so a call that connects in one direction only
  // fails here.
  for (const page of [leader, ibo]) await expectToReceive(page, { sound: true, pictures: true });
});

test('a save gets through although no connection that the browser has open answers any more', async () => {
  const { page } = await openApp('trainee');
  await page.getByRole('button', { name: 'To-Do', exact: true }).click();
  const top = page.locator('main').last();
  await top.getByLabel('አዲስ ተግባር').fill('ሄለንን ደውል');
  // A browser opens six to each server, and these are held.
  await page.evaluate(async () => {
    const ask = (more = '') =>
      fetch(`/api/v1/notifications/list.php?limit=15${more}`, {
        headers: { authorization: `Bearer ${localStorage.auth_token}` },
      });
    const { mark } = await (await ask()).json();
    // These six tell the server the mark that they already know, and void leaves them unawaited,
    // so that they are still pending when the button is tapped. The changing n keeps their
    // addresses apart, so that none can be served with the answer to another.
    for (let each = 0; each < 6; each++) void ask(`&known=${mark}&n=${each}`);
  });
  await top.getByRole('button', { name: 'ጨምር' }).click();
  await top.locator('article', { hasText: 'ሄለንን ደውል' }).waitFor({ timeout: 25_000 });
});

test('a new folder that the phone has not sent yet stands in its list, and once only when it has arrived', async () => {
  const { page } = await openApp('leader');
  const openDocuments = async () => {
    await page.getByRole('button', { name: 'ሜኑ' }).click();
    await page.getByRole('button', { name: 'ዶኩመንቶች' }).click();
  };
  await openDocuments();
  await page.getByRole('button', { name: 'አዲስ ፎልደር' }).click();
  const editor = page.getByRole('dialog', { name: 'አዲስ ፎልደር' });
  await editor.getByLabel('ስም').fill('የሚጠብቅ');
  await editor.getByRole('button', { name: '🚀' }).click();
  await editor.locator('span', { hasText: '🚀' }).waitFor(); // its emblem follows
  const path = '**/v1/documents/create.php';
  await page.route(path, () => {});
  await editor.getByRole('button', { name: 'ፍጠር' }).click();
  // The folder has to be in localStorage before the reload. Reloading sooner could lose it
  // together with the page, and the list would have nothing to show as waiting.
  await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).toContain('የሚጠብቅ');
  await page.reload();
  await openDocuments();
  const folder = page.locator('main').last().getByText('የሚጠብቅ');
  const waits = page.locator('article', { hasText: 'የሚጠብቅ' }).getByText('⏳');
  await waits.waitFor();
  await page.unroute(path);
  await page.reload();
  await openDocuments();
  await folder.waitFor();
  await waits.waitFor({ state: 'detached' });
  // The hourglass has gone but the name remains. A count of 1 rules out that the entry kept on the
  // phone and the one from the server stand side by side.
  expect(await folder.count()).toBe(1);
});
