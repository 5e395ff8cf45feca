/*
 * Exercises the home page and what comes up over it: the menu, sheets, pages that load late, the
 * login page after a lost session, and questions that appear by themselves. Several tests change
 * the state of the server directly, by SQL or through settings, and then act in the browser to see
 * whether the page follows. Where timing decides the outcome, a fake clock is run forward or a
 * script is delayed. The number of dialogs or main elements tells what is open.
 */
import { expect, test } from 'vitest';
import { settings } from '../server/core/settings';
import { sql } from '../server/core/sql';
import { openApp, signIn } from './browser';

test('the menu opens a leader’s places, and a copied invitation follows a handle that was just changed', async () => {
  const { page, address, problems } = await openApp('leader', { permissions: ['clipboard-read', 'clipboard-write'] });
  // Reads the clipboard only after the message of success, and needs the two permissions given to
  // openApp. It runs before and after the handle changes, so the same button has to give
  // /j/leader/B first and /j/selam/B later.
  const copyOfLegB = async () => {
    await page.locator('article', { hasText: '/B' }).getByRole('button', { name: 'ሊንክ ቅዳ' }).click();
    await page.getByText('✓ ሊንኩ ተቀድቷል').waitFor();
    return page.evaluate(() => navigator.clipboard.readText());
  };
  expect(await copyOfLegB()).toBe(`${address}/j/leader/B`);

  const menu = page.getByRole('dialog', { name: 'ሜኑ' });
  const openMenu = () => page.getByRole('button', { name: 'ሜኑ' }).click();
  await openMenu();
  await menu.getByText('አስተዳደር', { exact: true }).waitFor();
  await page.goBack();
  await menu.waitFor({ state: 'detached' });
  await openMenu();
  await menu.getByRole('button', { name: 'ቅንብር', exact: true }).click();
  await page.getByRole('button', { name: 'መለያ ቀይር' }).click();
  await page.getByLabel('የአሁኑ መለያ ስም').fill('selam');
  await page.getByRole('button', { name: 'አስቀምጥ' }).click();
  // The button being there again shows that the editing is over; going back before that could
  // leave the page ahead of the save.
  await page.getByRole('button', { name: 'መለያ ቀይር' }).waitFor();
  await page.goBack();
  expect(await copyOfLegB()).toBe(`${address}/j/selam/B`);
  expect(problems).toEqual([]);
});

test('a pull brings the newest figures and takes a sheet away, and whatever finds that the session has ended leads to the login page', async () => {
  const { page, context, database } = await openApp('ibo');
  const finger = await context.newCDPSession(page);
  // Touches are sent through the DevTools protocol, because the pull needs a finger that goes
  // down, moves in steps and lifts, which a tap or a mouse click does not give.
  const touch = (type: string, ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints } as never);
  const pull = async () => {
    await touch('touchStart', { x: 180, y: 200 });
    // Ten moves, from 220 to 400 in steps of 20, take the finger 200 pixels down from where it was
    // set at 200.
    for (let y = 220; y <= 400; y += 20) await touch('touchMove', { x: 180, y });
    await touch('touchEnd');
  };
  const total = page.locator('div', { hasText: /^\d+ጠቅላላ IBO$/ });
  // parseInt stops at the first character that is no digit, so a text such as "12ጠቅላላ IBO" gives
  // 12.
  const before = Number.parseInt(await total.innerText(), 10);
  // Blocks one IBO whom this member sponsors directly, so the total after the pull must be lower
  // by exactly one.
  await database.rows(sql`
    update members set status = 'blocked' where id in (
      select id from members where role = 'ibo' and sponsor_id = (select id from members where handle = 'ibo') limit 1)`);
  await pull();
  await expect.poll(async () => Number.parseInt(await total.innerText(), 10)).toBe(before - 1);

  await page.getByRole('navigation').getByRole('button', { name: 'ፕሮስፔክቶች' }).click();
  await page.getByRole('button', { name: 'ፕሮስፔክት ጨምር' }).click();
  const sheet = page.getByRole('dialog');
  await sheet.waitFor();
  await pull();
  await sheet.waitFor({ state: 'detached' });
  await page.goBack();

  await database.rows(sql`delete from sessions`);
  // The poller may find it out before this tap does.
  void page
    .getByRole('button', { name: 'አጨብጭብ' })
    .click()
    .catch(() => {});
  await page.locator('input[autocomplete=username]').waitFor();
});

test('of pages that are still on their way the last one opens, and none over a menu that was tapped since', async () => {
  // Requests that a service worker makes can pass by page.route, so it is blocked to let the delay
  // below take hold.
  const { page, problems } = await openApp(undefined, { serviceWorkers: 'block' });
  await page.route(/\/assets\/(Goals|IboDailyReport)Screen-[^/]+\.js$/, async (route) => {
    await page.waitForTimeout(1500);
    await route.continue();
  });
  await signIn(page, 'ibo');
  const bottom = page.getByRole('navigation');
  const menu = page.getByRole('dialog');
  await bottom.getByRole('button', { name: 'የዕለት ሪፖርት' }).click();
  await page.getByRole('button', { name: 'ሜኑ', exact: true }).click();
  await menu.waitFor();
  await page.waitForTimeout(2000);
  // The delayed script arrives after 1500 milliseconds, so by now, after 2000, its page would have
  // opened over the menu if nothing held it back. One main element means that only the home is
  // there.
  expect(await page.locator('main').count()).toBe(1);
  await page.goBack();
  await menu.waitFor({ state: 'detached' });

  await bottom.getByRole('button', { name: 'ግቦች' }).click();
  await bottom.getByRole('button', { name: 'ፕሮስፔክቶች' }).click();
  await page.getByRole('button', { name: 'ፕሮስፔክት ጨምር' }).waitFor();
  await page.waitForTimeout(1500);
  // The two are the home and the prospects. A third would be the page of goals, which was tapped
  // first and arrived late.
  expect(await page.locator('main').count()).toBe(2);
  expect(problems).toEqual([]);
});

test('who signs in again after the session has ended finds what was open, also when the keyboard came up meanwhile', async () => {
  const { page, database } = await openApp('trainee');
  await page.getByRole('button', { name: 'የዕለት ሪፖርት' }).first().click();
  const send = page.getByRole('button', { name: /ሪፖርት/ }).last();
  await send.waitFor();
  await database.rows(sql`delete from sessions`);
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await page.locator('input[autocomplete=username]').waitFor();
  // 420 pixels is the room left beside an open keyboard, and 740 further down gives the full
  // height back. The sign-in takes place at the small size, so the page underneath lives through
  // both changes.
  await page.setViewportSize({ width: 360, height: 420 });
  await page.waitForTimeout(300);
  await signIn(page, 'trainee');
  await page.setViewportSize({ width: 360, height: 740 });
  await page.waitForTimeout(300);
  // With visibilityProperty, checkVisibility also turns down an element with visibility: hidden,
  // so a page that is in the document but was left hidden fails.
  expect(
    await page.locator('main:not([inert])').evaluate((main) => main.checkVisibility({ visibilityProperty: true })),
  ).toBe(true);
});

test('one thing comes up by itself at an opening: news, then the permissions, then the training; never over another page', async () => {
  const { page, problems } = await openApp(undefined, { nudges: true, oldNews: true });
  // The fake clock is installed before the sign-in, so that the timers set from then on belong to
  // it. Each runFor fires 20 seconds of them without the wait, and the short real timeouts leave
  // the page time to draw what they caused.
  await page.clock.install();
  await signIn(page, 'trainee');
  const sheet = page.getByRole('dialog');
  const toZentrova = page.getByRole('button', { name: /^(ZTV|Zentrova)$/ });
  const open = async () => {
    await page.reload();
    await page.getByText('@trainee').waitFor();
  };
  await page.getByRole('alert').waitFor();
  await page.clock.runFor(20_000);
  await page.waitForTimeout(500);
  expect(await sheet.count()).toBe(0);

  await open();
  await page.getByRole('button', { name: 'ቅንብር' }).first().click();
  await page.getByRole('button', { name: 'ተመለስ' }).waitFor();
  await page.clock.runFor(20_000);
  // With the settings open, the same 20 seconds bring up nothing. The permissions are asked for
  // once goBack has returned to the home.
  expect(await sheet.count()).toBe(0);
  await page.goBack();
  await sheet.getByText('🔐 ፈቃዶች').waitFor();
  await sheet.getByRole('button', { name: 'በኋላ' }).click();
  await sheet.waitFor({ state: 'detached' });

  expect(await toZentrova.count()).toBe(0);
  // The buttons to the training depend on this address: there are none before it is set, and two
  // after the page has been opened again.
  settings.zentrovaUrl = 'https://training.example.org';
  await open();
  expect(await toZentrova.count()).toBe(2);
  await page.clock.runFor(20_000);
  await sheet.getByText('ስልጠናዎን በZentrova ይውሰዱ').waitFor();
  await sheet.getByRole('button', { name: 'በኋላ' }).click();

  await open();
  await page.clock.runFor(20_000);
  await page.waitForTimeout(500);
  // Both sheets were put off with the button for later, and neither comes back at this opening.
  expect(await sheet.count()).toBe(0);
  expect(problems).toEqual([]);
});

test('who has become an IBO is asked for the permissions and then to agree, and a tap on its way to the home agrees to nothing', async () => {
  const { page, database, problems } = await openApp(undefined, { nudges: true });
  // One statement writes the agreement and its text, because the text needs the id that the first
  // insert returns.
  await database.rows(sql`
    with written as (insert into agreements (kind) values ('ibo') returning id)
    insert into agreement_texts (agreement_id, language, content) select id, 'am', 'We keep our word.' from written`);
  // A fresh ibo_since without a conduct_agreed_at makes this member one who still has to agree.
  await database.rows(sql`update members set ibo_since = now(), conduct_agreed_at = null where handle = 'ibo'`);
  await page.clock.install();
  await signIn(page, 'ibo');
  const sheet = page.getByRole('dialog');
  await page.clock.runFor(20_000);
  await sheet.getByText('🔐 ፈቃዶች').waitFor();
  await sheet.getByRole('button', { name: 'በኋላ' }).click();

  // However slow this machine is, the tap comes while the sheet is new.
  await page.addInitScript(() => {
    const { animate } = Element.prototype;
    // Only animations whose time is the plain number 600 are stretched, to 5000 milliseconds;
    // others keep their own. An init script takes effect with the next load, hence the reload
    // below.
    Element.prototype.animate = function (frames, time) {
      return animate.call(this, frames, time === 600 ? 5000 : time);
    };
  });
  await page.reload();
  await page.getByRole('navigation').waitFor();
  await page.clock.runFor(20_000);
  const agree = sheet.getByRole('button', { name: 'እስማማለሁ' });
  const { x, y } = (await agree.boundingBox()) as DOMRect;
  // A raw mouse click skips the checks that a locator's click makes, such as waiting until the
  // button stands still, so it lands while the sheet is still coming in. Had it agreed, the sheet
  // would be on its way out and the proper click that follows would have no button to press.
  await page.mouse.click(x + 40, y + 20);
  await agree.click();
  await sheet.waitFor({ state: 'detached' });
  expect(
    await database.row(sql`select conduct_agreed_at is not null as agreed from members where handle = 'ibo'`),
  ).toEqual({
    agreed: true,
  });
  expect(problems).toEqual([]);
});
