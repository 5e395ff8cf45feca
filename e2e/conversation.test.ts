import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp, theServer } from './browser';

const length = 10_000;

/** The leader and Dawit have written to each other for a long time. */
async function fillChat() {
  const { database } = await theServer();
  const room = await database.row(sql`
    select r.id, r.pair from chat_rooms r
    where pair <@ (select array_agg(id) from members where email in ('leader@example.org', 'ibo@example.org'))`);
  await database.rows(sql`
    insert into chat_messages (room_id, sender_id, text, created_at)
    select ${room?.id}, (${room?.pair}::int[])[1 + n % 3 / 2], case n when 7 then 'Our plan: ' else '' end || 'No ' || n || repeat(' እሺ እንገናኝ', (n * 7919) % 23),
      now() - (${length} - n) * interval '5 minutes'
    from generate_series(1, ${length}) n`);
  return room?.id as number;
}

const top = (page: Page) => page.locator('main:not([inert])');
const messageOf = (page: Page, number: number) =>
  top(page).locator('[data-key]', { hasText: new RegExp(`No ${number}\\b`) });

/** How far each message in view stands from the upper edge, by its key, in the next picture that the phone shows. */
const places = (page: Page) =>
  top(page)
    .getByRole('log')
    .evaluate(async (list) => {
      await new Promise(requestAnimationFrame);
      const found = [...list.querySelectorAll<HTMLElement>('[data-key]')].map((each) => [
        each.dataset.key,
        Math.round(each.getBoundingClientRect().top),
      ]);
      return Object.fromEntries(found.filter(([, from]) => Number(from) > 60 && Number(from) < 680));
    });

test('a chat of 10,000 messages opens at its end, scrolls without leaps and leads to its first message', async () => {
  const room = await fillChat();
  const { page, problems } = await openApp('leader@example.org');
  await page.getByRole('button', { name: 'መልእክቶች' }).click();
  await page.locator('main').nth(1).getByText('ዳዊት አለሙ', { exact: true }).click();
  await messageOf(page, length).waitFor();
  const list = top(page).getByRole('log');
  await expect.poll(() => list.evaluate((it) => it.scrollHeight - it.clientHeight - it.scrollTop)).toBeLessThan(2);

  // It is still there when the keyboard or the emoji have come and gone.
  await page.getByRole('button', { name: 'ኢሞጂ' }).click();
  await page.getByRole('button', { name: '😀' }).first().waitFor();
  await page.goBack();
  await page.waitForTimeout(300);
  await expect.poll(() => page.getByRole('button', { name: 'ወደ አዲሱ መልእክት' }).count()).toBe(0);

  // What is in view follows the finger, also while older pages arrive above it.
  for (let fling = 0; fling < 50; fling++) {
    const before = await places(page);
    await list.evaluate((it) => it.scrollBy(0, -300));
    let moved: number[] = [];
    for (let wait = 0; wait < 20 && !moved.length; wait++) {
      await page.waitForTimeout(30);
      const after = await places(page);
      moved = Object.keys(after).flatMap((key) => (key in before ? Number(after[key]) - Number(before[key]) : []));
    }
    expect(moved.length).toBeGreaterThan(0);
    for (const each of moved) expect(Math.abs(each - 300)).toBeLessThan(4);
  }
  expect(await top(page).locator('*').count()).toBeLessThan(500);

  // Somebody who reads what was long ago is not taken away from there by something new.
  const reading = await places(page);
  const ibo = await (await theServer()).signIn('ibo@example.org');
  await ibo.post('/messenger/msgs.php', { action: 'send', room_id: room, type: 'text', text: 'Just now' });
  await page.waitForTimeout(3500);
  expect(await places(page)).toEqual(reading);
  await page.getByRole('button', { name: 'ወደ አዲሱ መልእክት' }).click();
  await top(page).locator('[data-key]', { hasText: 'Just now' }).waitFor();

  await page.getByRole('button', { name: 'በውይይቱ ውስጥ ፈልግ…' }).click();
  await page.locator('dialog input').fill('our PLAN');
  await page.locator('dialog button', { hasText: 'Our plan' }).click();
  const found = messageOf(page, 7);
  await found.waitFor();
  expect(await found.getAttribute('data-glows')).toBe('');
  const box = await found.boundingBox();
  expect(box && box.y > 60 && box.y + box.height < 680).toBe(true);
  expect(problems).toEqual([]);
});
