import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openApp, signIn, theEmptyServer } from './browser';

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
const type = (page: Page, label: string, text: string) => page.getByLabel(label, { exact: true }).fill(text);

async function openFromMenu(page: Page, name: string) {
  await press(page, 'Menu');
  await page.getByRole('dialog', { name: 'Menu' }).getByRole('button', { name, exact: true }).click();
}

/** Everybody's app: with a camera, and whatever goes wrong on any of them in one list. */
const problems: string[][] = [];
async function openPhone(address?: string) {
  const { address: baseURL } = await theEmptyServer();
  const phone = await openApp(undefined, { baseURL, permissions: ['camera', 'microphone'] });
  problems.push(phone.problems);
  if (address) await phone.page.goto(`${address}?lang=en`);
  return phone.page;
}

let joined = 0;
/** Comes in by the link that somebody's home shows, for a leg or for trainees. */
async function join(inviter: Page, place: string, name: string): Promise<Page> {
  const link = await inviter.getByText(new RegExp(`/j/\\w+/${place}$`)).textContent();
  const page = await openPhone(link as string);
  await page.getByRole('link', { name: 'Sign up' }).click();
  await type(page, 'First Name', name);
  await type(page, 'Last Name', 'Abebe');
  await type(page, 'Username', name.toLowerCase());
  await type(page, 'Phone Number', `09110000${10 + joined++}`);
  await page.getByLabel('Gender').selectOption('F');
  await type(page, 'Password', 'market day 7');
  await type(page, 'Confirm Password', 'market day 7');
  await press(page, 'Continue');
  await type(page, 'Email Address', `${name}@example.org`);
  await type(page, 'City', 'Adama');
  await press(page, 'Continue');
  await press(page, 'Activate Account');
  await press(page, 'Start');
  await page.getByText('My Network Legs').or(page.getByText('🎓 Trainee')).first().waitFor();
  return page;
}

/** The same without a phone to look at, by the code that stands above the link. */
async function joinByCode(inviter: Page, leg: string, name: string) {
  const referral_code = await inviter.getByText(new RegExp(`^\\w+-${leg}$`)).textContent();
  const answer = await (await theEmptyServer()).guestWith().post('/auth/signup_submit.php', {
    referral_code,
    full_name: `${name} Abebe`,
    username: name.toLowerCase(),
    phone: `09110000${10 + joined++}`,
    gender: 'F',
    email: `${name}@example.org`,
    country: 'Ethiopia',
    city: 'Adama',
    password: 'market day 7',
    confirm_password: 'market day 7',
  });
  expect(answer.success).toBe(true);
}

/** The site's own pages, as the menu opens them. */
async function openWebAdmin(page: Page): Promise<Page> {
  await page.goto('/');
  const opened = page.context().waitForEvent('page');
  await openFromMenu(page, 'Web admin');
  return opened;
}

async function makeRole(admin: Page, name: string, role: string, leg?: string) {
  await admin.getByRole('link', { name: 'Members' }).first().click();
  await admin.locator('tr', { hasText: name }).getByText('Edit').click();
  await admin.locator('[name=role]').selectOption({ label: role });
  if (leg) await admin.locator('[name=leg]').selectOption({ label: leg });
  await press(admin, 'Save');
  await admin.locator('tr', { hasText: name }).getByText(role).waitFor();
}

async function report(page: Page, dollars: string) {
  await page.goto('/');
  await page.locator('nav').getByRole('button', { name: 'Daily Report' }).click();
  await type(page, 'Presentation, Actual', '2');
  await type(page, 'Sales Actual', dollars);
  await press(page, /deploy data/i);
  await page.getByText('Mission Deployed').waitFor();
}

/** What the home says of a network, and that the page with its figures says the same. */
async function expectFigures(page: Page, ibos: number, prospects: number, birr: string, legs: Record<string, string>) {
  await page.goto('/');
  const shown = (words: string) => page.locator('main:not([inert])').last().getByText(words);
  await shown('Network Overview').waitFor();
  const all = () => page.locator('main:not([inert])').last().textContent();
  await expect.poll(all).toContain(`${ibos}IBO0Trainees${prospects}ProspectsSALES (Reports)${birr} ETB`);
  for (const [leg, figures] of Object.entries(legs))
    expect(await page.locator('article', { hasText: `Leg ${leg}` }).textContent()).toContain(figures);
  await openFromMenu(page, 'Network Stats');
  await expect.poll(all).toContain(`Prospects${prospects}Sales · 30 days${birr} ETB`);
  expect(await all()).toContain(`IBOs${ibos}`);
}

test('an organisation begins with one administrator: leaders and their teams come by links, work, and everybody’s figures are right', async () => {
  problems.length = 0;
  const admin = await openPhone();
  await press(admin, 'EN');
  await signIn(admin, 'admin@example.org');
  const [biruk, chaltu] = await Promise.all([join(admin, 'A', 'Biruk'), join(admin, 'B', 'Chaltu')]);
  const site = await openWebAdmin(admin);
  await makeRole(site, 'Biruk', 'Leader');
  await makeRole(site, 'Chaltu', 'Leader');

  const [dawit, genet] = await Promise.all([
    join(biruk, 'A', 'Dawit'),
    join(chaltu, 'D', 'Genet'),
    joinByCode(biruk, 'C', 'Eden'),
  ]);
  const [hana] = await Promise.all([join(dawit, 'trainee', 'Hana'), joinByCode(dawit, 'B', 'Fikirte')]);
  await makeRole(site, 'Hana', 'IBO', 'Leg A');
  await site.close();
  await hana.getByText('My Network Legs').waitFor(); // her open app follows
  await hana.close();

  // A leader broadcasts, and adds the team's first lesson.
  await biruk.goto('/');
  await press(biruk, 'LIVE');
  await press(biruk, '➕ New live');
  await type(biruk, 'Topic', 'First evening');
  await press(biruk, '🔴 Go live now');
  await biruk.getByRole('button', { name: 'End live' }).waitFor();
  await dawit.goto('/');
  await press(dawit, 'LIVE');
  await dawit.locator('h3', { hasText: 'First evening' }).waitFor();
  await press(biruk, 'End live');
  await biruk.getByRole('dialog').getByRole('button', { name: 'End live' }).click();
  await biruk.getByRole('button', { name: '➕ New live' }).waitFor();
  const lessons = await openWebAdmin(biruk);
  await lessons.getByRole('link', { name: 'Lessons' }).first().click();
  await lessons.getByText('+ Add').click();
  await lessons.locator('[name=module_id]').selectOption({ index: 1 });
  await lessons.locator('[name=title_en]').fill('Ten names');
  await lessons.locator('[name=content_en]').fill('Write down ten names.');
  await press(lessons, 'Save');
  await lessons.locator('tr', { hasText: 'Ten names' }).waitFor();
  await lessons.close();
  await dawit.goto('/');
  await openFromMenu(dawit, 'Knowledge Library');
  await dawit.getByText('Our team’s training').click();
  await dawit.getByText('Ten names', { exact: true }).click();
  await dawit.getByText('Write down ten names.').waitFor();

  // The other one sells tickets, to whom they are for.
  await chaltu.goto('/');
  await openFromMenu(chaltu, '🎟️ Tickets');
  await press(chaltu, 'New event');
  await type(chaltu, 'Name of the event *', 'Growth day');
  await type(chaltu, 'Name', 'Regular');
  await type(chaltu, 'Price (ETB)', '1,500');
  await type(chaltu, 'Quantity', '100');
  await type(chaltu, 'Telebirr number *', '0911000002');
  await press(chaltu, '🚀 Create the event');
  await chaltu.getByText('0 / 100').waitFor();
  await openFromMenu(genet, '🎟️ Tickets');
  await genet.locator('article', { hasText: 'Growth day' }).getByText('1,500 ETB').waitFor();

  // A visitor sees an IBO's presentation to its end.
  await dawit.goto('/');
  await dawit.locator('nav').getByRole('button', { name: 'Prospects' }).click();
  await press(dawit, 'My links');
  const gate = await dawit.getByText(/\/g\/dawit$/).textContent();
  const visitor = await openPhone(`http://${gate}`);
  await type(visitor, 'Full name', 'Selam Tesfaye');
  await type(visitor, 'Phone number', '0922334455');
  await press(visitor, '▶ Start');
  await press(visitor, /Both/);
  const [, parts] = /of (\d+)/.exec((await visitor.getByText(/^Part 1 of/).textContent()) as string) ?? [];
  for (let part = 1; part <= Number(parts); part++) {
    await visitor.getByText(`Part ${part} of`).waitFor();
    await press(visitor, 'Continue');
  }
  await visitor.getByText('That was all').waitFor();
  await visitor.close();

  await Promise.all([report(dawit, '1,250.50'), report(genet, '200')]);
  await Promise.all([
    expectFigures(dawit, 2, 1, '187,575', { A: '1 member', B: '1 member' }),
    expectFigures(biruk, 4, 1, '187,575', { A: '3 members', C: '1 member' }),
    expectFigures(chaltu, 1, 0, '30,000', { D: '1 member' }),
    expectFigures(admin, 5, 1, '217,575', { A: '5 members', B: '2 members' }),
  ]);
  expect(problems.flat()).toEqual([]);
});
