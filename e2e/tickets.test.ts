/*
 * Takes a ticket from its holder's phone to the door, and an order from a phone without a network
 * to the server. In the first test the ticket passes between two phones as a picture: the member's
 * screen is captured, turned into a film, and given to the leader's browser as its camera. In the
 * second the order has to outlive the page that took it, since the app is opened anew before
 * anything is looked up.
 */
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { settings } from '../server/core/settings';
import { sql } from '../server/core/sql';
import { openApp, theServer } from './browser';
import { filmPicture } from './camera';

test('a ticket opens on a phone without a network, and lets its holder in once, out, and in again', async () => {
  const { database } = await theServer();
  // The session is laid around the present, from five minutes ago to two hours ahead, so the door
  // does not depend on the day of the run.
  await database.rows(sql`
    update event_sessions set starts_at = now() - interval '5 minutes', ends_at = now() + interval '2 hours'
    where id = (select min(s.id) from event_sessions s join events e on e.id = s.event_id where e.code = 'GEBEYA26')`);

  const { page: member, context } = await openApp('ibo@example.org');
  await member.getByRole('button', { name: 'ሜኑ', exact: true }).click();
  await member.getByRole('dialog').getByText('ትኬቶች').click();
  await member.getByRole('tab', { name: 'የኔ ትኬቶች' }).click();
  await member.getByRole('img', { name: 'QR' }).first().waitFor();
  // The page must lie in a cache before the network goes, or the reload below would open nothing.
  await member.waitForFunction(async () => (await navigator.serviceWorker.ready) && caches.match('/'));
  await context.setOffline(true);
  await member.reload();
  await member.getByRole('button', { name: 'የኔ ትኬቶች' }).click();
  await member.locator('article').filter({ hasText: 'ገለፃና የመዝጊያ ጥበብ' }).getByRole('button').first().click();
  await member.getByText('በር ላይ ይህን QR ያሳዩ').waitFor();
  const film = join(settings.dataFolder, 'door.mjpeg');
  const ticket = join(settings.dataFolder, 'ticket.png');
  await member.screenshot({ path: ticket });
  await filmPicture(film, ticket, 2, 5);

  const { page: leader, problems } = await openApp('leader@example.org', { film, permissions: ['camera'] });
  await leader.getByRole('button', { name: 'ሜኑ', exact: true }).click();
  await leader.getByRole('dialog').getByText('ትኬቶች').click();
  await leader.getByRole('button', { name: 'ገለፃና የመዝጊያ ጥበብ' }).click();
  await leader.getByRole('heading', { name: 'ገለፃና የመዝጊያ ጥበብ' }).waitFor();
  await leader.getByRole('button', { name: 'በር ላይ ማስካን' }).last().click();
  const verdict = (words: string) => leader.getByRole('alert').filter({ hasText: words }).waitFor();
  await verdict('እንኳን ደህና መጡ!');
  // Nobody presses anything between these two: the camera goes on filming the same ticket, and
  // reading it again must not admit its holder twice.
  await verdict('ይህ ስልክ አሁን አስገብቷቸዋል');
  await leader.getByRole('button', { name: 'አቋርጦ ወጣ' }).click();
  await verdict('ወጥተዋል');
  await leader.getByRole('button', { name: 'መግቢያ' }).click();
  await verdict('እንኳን በደህና ተመለሱ!');
  // Counts admissions, in and in again, so 2; the repeated reading in between adds nothing. One
  // holder is inside, as 1 in, 1 out and 1 in leave 1.
  await leader.getByText('በዚህ ስልክ፦ 2').waitFor();
  await leader.getByText('🟢 ውስጥ 1').waitFor();
  expect(problems).toEqual([]);
});

test('an order that found no network is there, with its receipt, once the phone has opened the app again', async () => {
  const { page, context, address, database } = await openApp('ibo');
  await page.getByRole('button', { name: 'ሜኑ', exact: true }).click();
  await page.getByRole('dialog').getByText('ትኬቶች').click();
  await page.locator('article').filter({ hasText: 'ገለፃና የመዝጊያ ጥበብ' }).getByRole('button', { name: 'ትኬት ግዛ' }).click();
  const top = page.locator('main').last();
  await top.getByLabel('የቴሌብር የግብይት ቁጥር').fill('NONETWORK1');
  const chooser = page.waitForEvent('filechooser');
  await top.getByRole('button', { name: 'የክፍያ ደረሰኙን' }).click();
  await (await chooser).setFiles('app/public/icon-192.png');
  await top.getByRole('button', { name: 'ደረሰኙ ተመርጧል' }).waitFor();
  await context.setOffline(true);
  await top.getByRole('button', { name: 'ላክ' }).click();
  await page.getByText('ኢንተርኔት በመጠበቅ ላይ…').waitFor();

  await context.setOffline(false);
  await page.goto(address);
  // A row appears once the order's receipt ends in the name of a stored file; receipt is true when
  // that file has bytes.
  const order = () =>
    database.row(sql`
      select bytes > 0 as receipt from ticket_orders join files on receipt like '%' || name where pay_ref = 'NONETWORK1'`);
  await expect.poll(order, { timeout: 20_000 }).toEqual({ receipt: true });
});
