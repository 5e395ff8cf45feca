/*
 * Tries the messenger on touch phones with a microphone: what is written without a network, in one
 * window or two, a first message from a newcomer, photos, and voice notes. In most journeys the
 * leader and ibo have the same chat open, and what one sends is looked for on the other's phone.
 * The journeys share one server, so messages of an earlier one are still in the chat, and the
 * texts carry running numbers by which they can be told apart. Messages that wait are counted by
 * the label they carry until they are sent.
 */
import type { BrowserContext, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, signIn, theServer } from './browser';

const phone = { hasTouch: true, isMobile: true, permissions: ['microphone'] };

async function openChat(page: Page, name: string) {
  await page.getByRole('button', { name: 'መልእክቶች' }).first().tap();
  await page.locator('[data-key]', { has: page.getByText(name, { exact: true }) }).tap();
  await page.locator('textarea').waitFor();
}
const write = async (page: Page, text: string) => {
  await page.locator('textarea').fill(text);
  await page.getByLabel('ላክ', { exact: true }).tap();
  await page.waitForTimeout(500); // nobody writes the next one sooner, and a second tap does nothing
};
/**
 * Gives the numbers of the messages in the order they stand on the page, such as 1፤ then 2፤,
 * without times or other text. A message that came twice would be in the list twice.
 */
const said = (page: Page, text: RegExp) =>
  page
    .locator('main:not([inert]) [data-key]', { hasText: text })
    .evaluateAll((all) => all.map((each) => each.textContent?.match(/\d፤/)?.[0]));

const waiting = (page: Page) => page.locator('main:not([inert])').getByLabel('እየተላከ ነው…');

/** The app is closed and opened again. */
async function reopen(context: BrowserContext, page: Page) {
  // Only the origin is opened, so the app starts at its beginning and not in the chat.
  const { origin } = new URL(page.url());
  await page.close();
  const next = await context.newPage();
  await next.goto(origin);
  return next;
}

test('what was written without a network arrives once, in its order, though the app was closed', async () => {
  const leader = await openApp('leader@example.org', phone);
  const ibo = await openApp('ibo@example.org', phone);
  await openChat(leader.page, 'ዳዊት አለሙ');
  await openChat(ibo.page, 'ሰላማዊት ተስፋዬ');
  // This browser can't encode voices by itself: the app's encoder comes after its other files.
  const hasEncoder = async () => {
    // Looks through all the caches that the app has on the phone, for a stored file with this
    // name.
    for (const build of await caches.keys())
      for (const { url } of await (await caches.open(build)).keys()) if (url.includes('aac-encoder')) return true;
    return false;
  };
  await expect.poll(() => leader.page.evaluate(hasEncoder), { timeout: 30_000 }).toBe(true);
  for (const name of ['checklist-om.txt', 'first-30-days-om.pdf']) {
    await leader.page.getByLabel('ፎቶ ወይም ፋይል ላክ').tap();
    const choosing = leader.page.waitForEvent('filechooser');
    await leader.page.getByRole('button', { name: 'ፋይል', exact: true }).tap();
    await (await choosing).setFiles(`server/library/documents/media/${name}`);
    await ibo.page.getByText(name).waitFor();
    await leader.page.waitForTimeout(1000); // what comes sooner is a double tap
  }
  // Nothing may be waiting when the network goes, since the counts of five and six below start
  // from none.
  await expect.poll(() => waiting(leader.page).count()).toBe(0);
  await leader.context.setOffline(true);
  // What was sent opens from the phone.
  await leader.page.getByRole('button', { name: 'checklist-om.txt' }).tap();
  await leader.page.getByText('Tarree torbanii').waitFor();
  await leader.page.goBack();
  // The phone shows what the app has not learnt to draw yet.
  const shown = leader.context.waitForEvent('page');
  await leader.page.getByRole('button', { name: 'first-30-days-om.pdf' }).tap();
  await (await shown).close();
  for (const text of ['1፤', '2፤', '3፤', '4፤', '5፤']) await write(leader.page, text);
  await expect.poll(() => waiting(leader.page).count()).toBe(5);
  // What can wait on the phone can be written there, though it was never used before.
  await leader.page.getByLabel('ኢሞጂ').tap();
  await leader.page.getByText('😀', { exact: true }).last().waitFor();
  await leader.page.getByLabel('ፎቶ ወይም ፋይል ላክ').tap();
  await leader.page.getByRole('button', { name: 'ካሜራ' }).waitFor();
  await leader.page.goBack();
  await leader.page.getByLabel('ድምፅ ቅዳ').tap();
  await leader.page
    .getByRole('timer')
    .getByText(/0:0[1-9]/)
    .waitFor();
  await leader.page.getByLabel('ላክ', { exact: true }).tap();
  // The five texts and the voice note.
  await expect.poll(() => waiting(leader.page).count()).toBe(6);
  await leader.context.setOffline(false);
  // The old page has had its network back only for a moment, so it may have sent some, all or
  // none. The new one must send just the rest: a text sent by both would break the comparison with
  // the five.
  const page = await reopen(leader.context, leader.page);
  await openChat(page, 'ዳዊት አለሙ');
  const all = ['1፤', '2፤', '3፤', '4፤', '5፤'];
  await expect.poll(() => said(ibo.page, /\d፤/)).toEqual(all);
  await expect.poll(() => said(page, /\d፤/)).toEqual(all);
  await expect.poll(() => waiting(page).count()).toBe(0);

  // What was read last is there without a network, though the app was loaded anew over it.
  await write(ibo.page, '6፤');
  await expect.poll(() => said(page, /\d፤/)).toEqual([...all, '6፤']);
  await page.reload();
  // The reload still has a network. That goes only when the home is there, so what the chat shows
  // next must come from the phone.
  await page.getByRole('button', { name: 'መልእክቶች' }).first().waitFor();
  await leader.context.setOffline(true);
  await openChat(page, 'ዳዊት አለሙ');
  await expect.poll(() => said(page, /\d፤/)).toEqual([...all, '6፤']);
});

test('what waits stands in each window, and goes out by the one that is left', async () => {
  const { context, page, address } = await openApp('leader@example.org', phone);
  const other = await context.newPage();
  await other.goto(address);
  for (const window of [page, other]) await openChat(window, 'ዳዊት አለሙ');
  await context.setOffline(true);
  // Written by turns, so each window must also show what the other has written, and in the order
  // of writing.
  await write(page, '7፤');
  await write(other, '8፤');
  await write(page, '9፤');
  const all = ['7፤', '8፤', '9፤'];
  // The chat still holds 1 to 6 from the journey above, so just 7 to 9 are picked, and the last
  // three compared.
  for (const window of [page, other]) expect((await said(window, /[789]፤/)).slice(-3)).toEqual(all);
  // This window wrote 7 and 9, and closes before there is a network; the other has to send them as
  // well as its own 8.
  await page.close();
  await context.setOffline(false);
  await expect.poll(() => waiting(other).count()).toBe(0);
  expect((await said(other, /[789]፤/)).slice(-3)).toEqual(all);
});

test('whoever writes for the first time is seen at once, also in a list of chats that was moved a little', async () => {
  const { page } = await openApp('leader@example.org', phone);
  await page.getByRole('button', { name: 'መልእክቶች' }).first().tap();
  const chats = page.locator('main:not([inert])');
  await chats.getByText('ማህደር').waitFor();
  // The wheel moves what lies under the mouse, so that is put over the list first.
  await page.mouse.move(180, 500);
  await page.mouse.wheel(0, 60);
  await expect.poll(() => chats.getByText('ማህደር').evaluate((it) => it.getBoundingClientRect().top)).toBeLessThan(150);
  // This signs in at the server without a browser, and hides the imported function of the same
  // name, which fills in the form.
  const { signIn } = await theServer();
  const { id: peer_id } = await signIn('leader');
  const newcomer = await signIn('member20');
  const { room } = await newcomer.post('/messenger/rooms.php', { action: 'open', peer_id });
  await newcomer.post('/messenger/msgs.php', { action: 'send', room_id: room.id, text: 'ሰላም፣ አዲስ ነኝ' });
  // The page is not touched after the scrolling: the new chat has to come into the list by itself.
  await chats.getByText('ሰላም፣ አዲስ ነኝ').waitFor();
});

test('a photo comes in small and opens whole, and the phone keeps it for whoever has seen it', async () => {
  const leader = await openApp('leader@example.org', phone);
  const ibo = await openApp('ibo@example.org', phone);
  await openChat(leader.page, 'ዳዊት አለሙ');
  await openChat(ibo.page, 'ሰላማዊት ተስፋዬ');
  await leader.page.getByLabel('ፎቶ ወይም ፋይል ላክ').tap();
  const choosing = leader.page.waitForEvent('filechooser');
  await leader.page.getByRole('button', { name: 'ፎቶ', exact: true }).last().tap();
  await (await choosing).setFiles('server/home/pictures/family.webp');

  const shown = (page: Page) => page.locator('[role=log] img[src*=thumb]').last();
  // Decoding waits until the picture is loaded; before that its natural width would be 0.
  const widthOf = (photo: ReturnType<typeof shown>) =>
    photo.evaluate((image: HTMLImageElement) => image.decode().then(() => image.naturalWidth));
  expect(await widthOf(shown(ibo.page))).toBe(320);
  await ibo.page.locator('[role=log]').getByRole('button', { name: 'ፎቶ', exact: true }).last().tap();
  expect(await widthOf(ibo.page.locator('figure img'))).toBeGreaterThan(320);

  // The session ends by itself, and the same member signs in again.
  const address = await shown(ibo.page).getAttribute('src');
  await ibo.page.evaluate(() => localStorage.removeItem('auth_token'));
  await ibo.page.goto(ibo.address);
  await signIn(ibo.page, 'ibo@example.org');
  await openChat(ibo.page, 'ሰላማዊት ተስፋዬ');
  // The width is not needed here, but the picture must be loaded before its entry can be read
  // below.
  await widthOf(shown(ibo.page));
  const fetched = await ibo.page.evaluate(
    (address) => (performance.getEntriesByName(address)[0] as PerformanceResourceTiming).transferSize,
    address ?? '',
  );
  // Zero bytes transferred means that the phone had kept the picture, although the session is a
  // new one.
  expect(fetched).toBe(0);
});

test('a voice note is heard on the other phone, as long as it was spoken, and once saved it outlasts its chat', async () => {
  const leader = await openApp('leader@example.org', phone);
  const ibo = await openApp('ibo@example.org', phone);
  await openChat(leader.page, 'ዳዊት አለሙ');
  await openChat(ibo.page, 'ሰላማዊት ተስፋዬ');
  await leader.page.getByLabel('ድምፅ ቅዳ').tap();
  await leader.page.getByText('0:03', { exact: true }).waitFor();
  await leader.page.getByLabel('ላክ', { exact: true }).tap();
  // Keeps the element that was played last, so that its length can be read from outside.
  await ibo.page.evaluate(() => {
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      Object.assign(globalThis, { heard: this });
      return play.call(this);
    };
  });
  await ibo.page.locator('main:not([inert]) [data-key]', { hasText: '0:03' }).getByLabel('አጫውት').tap();
  const heard = () => ibo.page.evaluate(() => (globalThis as unknown as { heard: HTMLAudioElement }).heard?.duration);
  // It was sent when the timer showed 0:03, so it lasts a little over three seconds; a limit of
  // five leaves room for a slow tap. The length is unknown until the file is read, hence the
  // polling.
  await expect.poll(heard).toBeGreaterThan(3);
  expect(await heard()).toBeLessThan(5);

  const tap = (name: string) => ibo.page.getByRole('button', { name }).last().tap();
  await ibo.page.locator('main:not([inert]) [data-key]', { hasText: '0:03' }).press('Enter');
  await tap('አስቀምጥ ⭐');
  await tap('ሜኑ');
  await tap('ታሪኩን አጽዳ');
  await tap('አዎ');
  // The chat is empty now, so the note that plays below has to come from the saved messages.
  await expect.poll(() => ibo.page.locator('main:not([inert]) [data-key]').count()).toBe(0);
  await ibo.page.goBack();
  await tap('የተቀመጡ መልእክቶች');
  // Forgets the first playing, whose length would otherwise satisfy the check below at once.
  await ibo.page.evaluate(() => Object.assign(globalThis, { heard: undefined }));
  await tap('🎤');
  await tap('አጫውት');
  await expect.poll(heard).toBeGreaterThan(3);
  expect([...leader.problems, ...ibo.problems]).toEqual([]);
});
