/*
 * Brings three browsers into one voice room: a leader who runs it, a member, and a guest with a
 * link. Rights are granted and taken on the leader's page, and expectSound then looks at the
 * receiving side, as a button alone would not tell whether anything is heard. It is one long
 * conversation, in which a step starts from the rights that the one before has left.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { expectToReceive, openPhone } from './phone';

const group = 'ንስር ቡድን';
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const expectSound = (page: Page, sound: boolean) => expectToReceive(page, { sound });

test('a member listens, gets the word and loses it, whatever the phone does; a guest comes by a link until the end', async () => {
  const [leader, trainee] = await Promise.all([openPhone('leader'), openPhone('trainee')]);
  const admin = leader.page;
  const member = trainee.page;
  // As if the member's app did not care for what the media server tells it.
  let isDeaf = false;
  await trainee.context.routeWebSocket(/\/rtc/, (socket) => {
    const server = socket.connectToServer();
    // What the server sends is dropped while isDeaf is set, and is not delivered later. The other
    // direction passes by itself, so the member's app can go on sending.
    server.onMessage((message) => isDeaf || socket.send(message));
  });

  await admin.getByRole('button', { name: 'መልእክቶች' }).click(); // its name also tells how many are unread
  await admin.locator('main').nth(1).getByText(group).click();
  await button(admin, 'ቮይስ ቻት').click();
  await button(admin, 'እሺ').click();
  await button(admin, 'ጠፍቷል').click();

  await member.getByRole('button', { name: 'ሜኑ' }).click();
  await member.getByRole('dialog').getByText('መልእክቶች').click();
  await member.locator('main').nth(1).getByText(group).click();
  await member.getByText('ተቀላቀል').click();
  await button(member, 'እጅ አውጣ').click();
  await expectSound(member, true);
  // It goes on while the member looks at something else.
  await member.goBack();
  await expectSound(member, true);
  await button(admin, 'ፍቀድ').click();
  await button(member, 'VOICE').click();
  await button(member, 'ጠፍቷል').click();
  await expectSound(admin, true);

  const change = async (label: string) => {
    await admin.getByRole('button', { name: 'Chaltu Bekele' }).click();
    await button(admin, label).click();
  };
  await change('ማይኩን ውሰድ');
  await button(member, 'እጅ አውጣ').waitFor();
  await expectSound(admin, false);
  await change('ፍቀድ');
  await button(member, 'ጠፍቷል').click();
  await expectSound(admin, true);
  isDeaf = true;
  await change('ማይኩን ውሰድ');
  // The member's app has not heard that the word is gone and still shows its microphone, yet the
  // leader receives nothing: the cut is made without its help.
  await expectSound(admin, false);
  await button(member, 'ማይክ').waitFor(); // it still sends
  isDeaf = false;

  await button(admin, 'ሜኑ').last().click();
  await admin.getByText('እንግዳ/አሰልጣኝ ጋብዝ').click();
  await admin.getByText('ሊንክ ፍጠር').click();
  // The page shows the address without a scheme, which goto needs.
  const link = `http://${await admin.getByText('/voice/?code=').innerText()}`;
  await admin.goBack();
  const { page: guest, problems } = await openPhone();
  await guest.goto(link);
  await guest.getByLabel('ሙሉ ስም').fill('Abel');
  await button(guest, 'ተቀላቀል').click();
  await expectSound(guest, true);
  // No name is typed this time: the guest comes back into the room by the reload alone.
  await guest.reload();
  await expectSound(guest, true);

  await button(admin, 'ሜኑ').last().click();
  await admin.getByText('ቮይስ ቻቱን ለሁሉም ዝጋ').click();
  await button(admin, 'እሺ').click();
  await guest.getByText('ይህ ሊንክ ከእንግዲህ አይሰራም').waitFor();
  // The link leads nowhere any more, and the demo's pictures are not there.
  const isFault = (text: string) => !text.includes('404');
  expect([...problems, ...leader.problems].filter(isFault)).toEqual([]);
});
