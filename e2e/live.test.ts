import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { connectionsOf, cutNetwork, expectToReceive, openPhone } from './phone';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const room = (page: Page) => page.locator('main:not([inert])');
const everything = { sound: true, pictures: true };

/** Opens one of the host's planned sessions from the list. */
async function openPlanned(page: Page, address: string, topic: string) {
  await page.goto(`${address}/live`);
  const card = page.locator('article', { hasText: topic });
  await card.getByRole('button', { name: 'ጀምር' }).click();
  await button(page, 'ማይክ').waitFor(); // before anybody else sees them
  return card;
}

test('a guest comes in by code, speaks on stage, votes and asks; once removed, there is no way back', async () => {
  const [admin, visitor] = await Promise.all([openPhone('admin'), openPhone()]);
  const [host, guest] = [admin.page, visitor.page];
  const card = await openPlanned(host, admin.address, 'ላይቭ ስልጠና');
  const [, link] = /🔗 (\S+code=\w{7})/.exec((await card.textContent()) ?? '') ?? [];

  await guest.goto(`http://${link}`);
  await guest.getByLabel('ሙሉ ስም').fill('ሃና በቀለ');
  await guest.getByLabel('ስልክ ቁጥር').fill('0911121314');
  await button(guest, 'ተቀላቀል').click();
  await room(guest).getByText('ስርጭቱ ሲጀመር በራሱ ይገናኛል…').waitFor();
  await button(host, '🔴 ጀምር').click();
  await expectToReceive(guest, everything);

  await button(guest, 'እጅ አውጣ').click();
  await room(host).getByText('✋ 1 — ሃና በቀለ').click();
  await button(host, '🎤 ወደ መድረክ አምጣ').click();
  await button(guest, 'ካሜራና ማይክ አብራ').click();
  await button(guest, 'ማይክ').click();
  await button(guest, 'ካሜራ').click();
  await expectToReceive(host, everything);

  await host.getByRole('tab', { name: '📊 ምርጫ' }).click();
  await button(host, 'ዛሬ ምን ተማሩ?').click();
  await button(host, '📢 ልቀቅ').click();
  await room(guest).getByText('የተወሰነ').click();
  await room(guest).getByText('100%').waitFor();
  await button(guest, '❓ ጥያቄ').click();
  await guest.getByPlaceholder('ጥያቄዎን ይጻፉ…').fill('መቼ ልጀምር?');
  await button(guest, 'ላክ').click();
  await guest.getByRole('dialog').getByText('መቼ ልጀምር?').waitFor();

  await host.goBack();
  await button(host, '❓ ጥያቄ').click();
  await button(host, 'መልስ').click();
  await host.getByLabel('መልስ').fill('ዛሬ!');
  await button(host, 'መልስ').last().click();
  await host.getByText('✅ ዛሬ!').waitFor();
  await host.goBack();

  await button(host, '🎛 ስቱዲዮ').click();
  await host.getByRole('tab', { name: '👥 ሰዎች' }).click();
  await button(host, '🚫 ከላይቩ አውጣ').click();
  await host.getByRole('dialog').getByRole('button', { name: '🚫 ከላይቩ አውጣ' }).last().click();
  const refusal = 'አዘጋጁ ከዚህ ላይቭ አውጥተውዎታል።';
  await guest.getByText(refusal).waitFor();
  const tokens: unknown[] = [];
  guest.on('response', async (answer) => {
    if (answer.url().includes('/live/')) tokens.push((await answer.json()).token);
  });
  await button(guest, 'ተቀላቀል').click();
  await guest.getByRole('alert').getByText(refusal).waitFor();
  expect(tokens.filter(Boolean)).toEqual([]);

  await host.goBack();
  await button(host, 'ስርጭቱን ጨርስ').click();
  await host.getByRole('dialog').getByRole('button', { name: 'ስርጭቱን ጨርስ' }).click();
  await card.waitFor({ state: 'detached' });
  for (const { context } of [admin, visitor]) await context.close();
});

test('a live goes on beside the prospects, and comes back by itself after ten seconds without a network', async () => {
  const [leader, ibo] = await Promise.all([openPhone('leader'), openPhone('ibo')]);
  const [host, member] = [leader.page, ibo.page];
  await openPlanned(host, leader.address, 'የንስር ቡድን');
  await button(host, '🔴 ጀምር').click();
  await member.getByText('ላይቭ ተጀምሯል — ለመግባት ይንኩ').click();
  await expectToReceive(member, everything);
  await expectToReceive(host, everything); // in a leg's meeting everybody speaks

  const before = await connectionsOf(member);
  await button(member, 'ተመለስ').click();
  await button(member, 'ፕሮስፔክቶች').last().click();
  await button(member, 'ፕሮስፔክት ጨምር').last().waitFor();
  await expectToReceive(member, { sound: true });
  await button(member, 'LIVE').click();
  await expectToReceive(member, everything);
  expect(await connectionsOf(member)).toBe(before);

  const heal = await cutNetwork(ibo.context);
  await room(member).getByText('እንደገና በመገናኘት ላይ…').waitFor();
  await member.waitForTimeout(10_000);
  await heal();
  for (const page of [member, host]) await expectToReceive(page, everything);
  await room(member).getByText('እንደገና በመገናኘት ላይ…').waitFor({ state: 'detached' });
});
