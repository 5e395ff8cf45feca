import type { Locator } from 'playwright-core';
import { expect, test } from 'vitest';
import { sql } from '../server/core/sql';
import { openApp, signIn } from './browser';

/** What is hard to read or to press on the page in front: words broken inside, things beside the screen, small buttons. */
function faults(): string[] {
  const page = [...document.querySelectorAll('main')].findLast((each) => !each.inert) as HTMLElement;
  const found: string[] = [];
  // A long list measures its next rows before it shows them.
  const isSeen = (element: Element | null) => element?.checkVisibility({ visibilityProperty: true });
  const texts = document.createTreeWalker(page, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  while (texts.nextNode()) {
    const node = texts.currentNode as Text;
    if (!isSeen(node.parentElement)) continue;
    // Words may break at a soft hyphen, and addresses anywhere.
    for (const word of node.data.matchAll(/\u00ad?[\p{L}\p{N}']+/gu)) {
      range.setStart(node, word.index);
      range.setEnd(node, word.index + word[0].length);
      const [first, ...rest] = [...range.getClientRects()].filter((part) => part.width > 0.5);
      if (rest.some((part) => part.top > (first as DOMRect).bottom - 4) && !/^\u00ad|[@/]/.test(word[0] + node.data))
        found.push(`broken: ${word[0]}`);
    }
  }
  for (const button of page.querySelectorAll('button')) {
    if (!isSeen(button)) continue;
    button.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
    const { left, right, top, bottom } = button.getBoundingClientRect();
    const name = button.textContent || button.ariaLabel;
    if (left < -1 || right > innerWidth + 1) found.push(`beside the screen: ${name}`);
    // What a thumb presses may be larger than what is drawn; a month's days have the least room.
    const isHit = (across: number, down: number) =>
      button.contains(document.elementFromPoint((left + right) / 2 + across, (top + bottom) / 2 + down));
    const isLarge = isHit(-16, 0) && isHit(16, 0) && isHit(0, -16) && isHit(0, 16);
    if (!isLarge && getComputedStyle(button).pointerEvents !== 'none') found.push(`small or covered: ${name}`);
  }
  return found;
}

test('on the narrowest phones, in the language with the longest words, each place of the menu can be read and pressed', async () => {
  const { page, database } = await openApp(undefined, {
    viewport: { width: 320, height: 640 },
    reducedMotion: 'reduce',
  });
  await database.rows(sql`delete from notifications`); // news would lie over a page's head for a while
  await page.getByRole('button', { name: 'OM', exact: true }).click();
  await signIn(page, 'leader');
  const found: Record<string, string[]> = {};
  const look = async (place: string) => {
    await page.locator('main:not([inert]) [class*=waiting] [role=progressbar]').first().waitFor({ state: 'hidden' });
    const here = await page.evaluate(faults);
    if (here.length) found[place] = here;
  };
  await look('home');
  const openMenu = () => page.getByRole('button', { name: 'Menuu' }).click();
  await openMenu();
  // All but the home itself and what opens outside the app.
  const labels = page.locator('dialog nav button:not(:has(svg + span + svg)) span');
  await labels.first().waitFor();
  const places = await labels.allInnerTexts();
  await page.goBack();
  for (const place of places.slice(1)) {
    await openMenu();
    await page.locator('dialog nav').getByRole('button', { name: place, exact: true }).click();
    await page.locator('main').nth(1).waitFor();
    await look(place);
    await page.goBack();
    await page.locator('main').nth(1).waitFor({ state: 'detached' });
  }

  // From the legs' report down to a member.
  const front = page.locator('main').last();
  const openNext = async (button: Locator) => {
    const pages = await page.locator('main').count();
    await button.first().click();
    await page.locator('main').nth(pages).waitFor();
  };
  await openNext(page.getByRole('button', { name: 'GABAASA', exact: true }));
  await front.locator('article header').first().waitFor();
  await look('four legs');
  await openNext(front.locator('article:has(header) > button'));
  for (const tab of [2, 1, 0]) {
    await front.getByRole('tab').nth(tab).click();
    await look(`leg, part ${tab}`);
  }
  await openNext(front.locator('article button:has(b)'));
  // All but the team, which is listed as the leg's members are.
  for (const tab of [0, 2, 3]) {
    await front.getByRole('tab').nth(tab).click();
    await look(`member, part ${tab}`);
  }

  // What the own public page shows, and the forms for it.
  await page.goBack();
  await page.goBack();
  await page.goBack();
  await openMenu();
  await openNext(page.locator('dialog nav').getByText('Profile Hub'));
  for (const tab of [1, 2]) {
    await front.getByRole('tab').nth(tab).click();
    await look(`hub, part ${tab}`);
  }
  await openNext(front.getByRole('button', { name: 'Ragaa galchi' }));
  await look('new testimonial');
  await page.goBack();
  await front.getByRole('tab').nth(1).click();
  await openNext(front.locator('li button:has(b)'));
  await look('a work');
  expect(found).toEqual({});
});
