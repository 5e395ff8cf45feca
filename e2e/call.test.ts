/*
 * Follows video calls between two members through the ways they can go: accepted and hung up, cut
 * off and healed, ringing over a recording or a playing voice note, missed, declined, and ended by
 * closing the caller's app. The leader is the caller throughout, and both phones talk to the one
 * server of this file. What a side is told is read from its status line, and two outcomes also
 * from the line left in the caller's chat. In the last journey a test push service and the phone's
 * service worker stand in for the push delivery that the browser lacks.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { startPushService } from '../server/core/testPhones';
import { openApp, theServer } from './browser';
import { cutNetwork, expectToReceive, openPhone } from './phone';
import { workerOf } from './worker';

const permissions = ['camera', 'microphone'];

async function openChat(page: Page, name = 'ዳዊት አለሙ') {
  await page.getByRole('button', { name: 'መልእክቶች' }).click();
  // The home stays in the document under the list of chats, so the second main is the one to look
  // in.
  await page.locator('main').nth(1).getByText(name, { exact: true }).click();
  await page.getByRole('button', { name: 'የቪድዮ ጥሪ' }).waitFor();
}
const call = (page: Page) => page.getByRole('button', { name: 'የቪድዮ ጥሪ' }).click();
const status = (page: Page) => page.locator('main:not([inert]) [role=status]');
/**
 * The outcome is matched as a part of the text: "0:" fits a length such as 0:07, while a missed
 * call has words in its place.
 */
const lineOf = (page: Page, outcome: string) =>
  page.locator('main:not([inert]) [role=log]').getByText(`📞 ሰላማዊት ተስፋዬ ደውለዋል · ${outcome}`);

test('one calls, the other accepts; both see and hear, until one hangs up', async () => {
  const phones = await Promise.all([openPhone('leader'), openPhone('ibo')]);
  const [{ page: leader, problems }, { page: ibo }] = phones;
  await openChat(leader);
  await call(leader);
  await ibo.getByRole('button', { name: 'አንሳ' }).click();
  const expectBoth = async () => {
    for (const page of [leader, ibo]) await expectToReceive(page, { sound: true, pictures: true });
  };
  await expectBoth();
  const heal = await cutNetwork(phones[1].context);
  // Both sides must notice the cut before it is healed, or the check after it could pass on a
  // connection that was never lost.
  for (const page of [leader, ibo]) await status(page).getByText('በመገናኘት ላይ…').waitFor();
  await heal();
  await expectBoth();
  for (const page of [leader, ibo]) await page.getByRole('timer').waitFor();

  await leader.getByRole('button', { name: 'ዝጋ' }).click();
  await expect.poll(() => status(ibo).textContent()).toBe('ጥሪው አልቋል');
  await ibo.getByRole('button', { name: 'መልእክቶች' }).waitFor();
  await lineOf(leader, '0:').waitFor();
  expect(problems).toEqual([]);
  // Both members call again in the journeys below, with new phones; these are closed so that they
  // can't ring or answer there.
  for (const { context } of phones) await context.close();
});

test('what records or plays gives way to a call, and nothing of that is in the voice note', async () => {
  const phones = await Promise.all([openPhone('leader'), openPhone('ibo')]);
  const [{ page: leader }, { page: ibo }] = phones;
  await openChat(leader);
  await openChat(ibo, 'ሰላማዊት ተስፋዬ');
  await ibo.getByLabel('ድምፅ ቅዳ').click();
  // Fits a timer only below ten seconds, which is enough here. During the call there may be a
  // second such timer, so the first is read then.
  const spoken = ibo.locator('[role=timer]', { hasText: '0:0' });
  await spoken.getByText('0:01').waitFor();
  await call(leader);
  await ibo.getByRole('button', { name: 'አንሳ' }).click();
  await expectToReceive(leader, { sound: true });
  const length = await spoken.first().textContent();
  // Longer than the timer's step of a second, so a recording that went on under the call would
  // show another length afterwards.
  await leader.waitForTimeout(2000);
  await leader.getByRole('button', { name: 'ዝጋ' }).click();
  await ibo.getByText('ቆሟል — ለመላክ ➤ ይንኩ').waitFor();
  expect(await spoken.textContent()).toBe(length);
  await ibo.getByLabel('ላክ', { exact: true }).click();

  // Keeps the first element that plays from here on, which is the voice note, so that a later
  // sound can't take its place. It is looped, as a note this short would soon end by itself and
  // look as if the call had paused it.
  await ibo.evaluate(() => {
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      if (!('note' in globalThis)) Object.assign(globalThis, { note: this });
      this.loop = true;
      return play.call(this);
    };
  });
  const isPlaying = () => ibo.evaluate(() => !(globalThis as unknown as { note: HTMLAudioElement }).note.paused);
  await ibo.locator('main:not([inert])').getByLabel('አጫውት').last().click();
  await expect.poll(isPlaying).toBe(true);
  await call(leader);
  await ibo.getByRole('button', { name: 'አንሳ' }).waitFor();
  // The ringing alone must pause it, before the call is accepted.
  await expect.poll(isPlaying).toBe(false);
  await ibo.getByRole('button', { name: 'አንሳ' }).click();
  await leader.getByRole('timer').waitFor();
  await ibo.getByRole('button', { name: 'ዝጋ' }).click();
  await expect.poll(() => status(leader).textContent()).toBe('ጥሪው አልቋል');
  for (const { context } of phones) await context.close();
});

test('the closed app rings, and tells of a call that was missed; a caller who closes the app has hung up', async () => {
  const { database } = await theServer();
  const { token, read } = (await startPushService()).phone('/phone');
  const {
    page: ibo,
    context,
    address,
  } = await openApp('ibo@example.org', { permissions: [...permissions, 'notifications'], oldNews: true });
  await ibo.locator('[popover] [role=alert]').waitFor(); // by then the phone knows its member
  await ibo.evaluate(async (token) => {
    // This browser has no push service, so the phone of the test stands for it.
    const headers = {
      authorization: `Bearer ${localStorage.auth_token}`,
      'accept-language': 'am',
      'content-type': 'application/json',
    };
    const body = JSON.stringify({ token });
    await fetch('/api/v1/notifications/register_token.php', { method: 'POST', headers, body });
    await navigator.serviceWorker.ready;
  }, token);
  const worker = await workerOf(context, address);
  await ibo.close();
  // Waits until the newest message at the push service has this type, then hands it to the worker.
  // The journey asks for call, call_over and call again, so the one before is never taken for the
  // new one.
  const pushed = async (type: string) => {
    await expect.poll(() => read().at(-1)?.type).toBe(type);
    await worker.push(read().at(-1) as object);
  };
  const shown = async () => (await worker.shown()).filter((text) => text.includes('ሰላማዊት'));

  const { page: leader } = await openPhone('leader');
  await openChat(leader);
  await call(leader);
  await pushed('call');
  await expect.poll(shown).toEqual(['📞 ሰላማዊት ተስፋዬ|']);
  // Makes the call a minute older, so that it counts as unanswered without the journey waiting
  // that long.
  await database.rows(sql`update calls set created_at = created_at - interval '1 minute'`);
  await expect.poll(() => status(leader).textContent()).toBe('አልተነሳም');
  await pushed('call_over');
  await expect.poll(shown).toEqual(['📞 ያልተነሳ ጥሪ|ሰላማዊት ተስፋዬ']);
  await lineOf(leader, 'አልተነሳም').waitFor();
  await worker.tap();

  await call(leader);
  await pushed('call');
  await expect.poll(shown).toEqual(['📞 ሰላማዊት ተስፋዬ|']);
  await worker.tap();
  // The app starts anew while the call still rings, and has to find it and offer to decline it.
  const again = await context.newPage();
  await again.goto(address);
  await again.getByRole('button', { name: 'ዝጋ' }).click();
  await expect.poll(() => status(leader).textContent()).toBe('ጥሪው ተቀባይነት አላገኘም');
  await again.getByRole('button', { name: 'መልእክቶች' }).waitFor();

  await call(leader);
  await again.getByRole('button', { name: 'አንሳ' }).waitFor();
  // Playwright closes a page without running its beforeunload handlers unless told to; here the
  // app gets the chance to hang up, as when a person closes it.
  await leader.close({ runBeforeUnload: true });
  await expect.poll(() => status(again).textContent()).toBe('ጥሪው ተሰርዟል');
});
