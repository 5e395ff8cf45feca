/*
 * Times a chat on one slowed phone while a second member, `admin`, acts through the server's API.
 * The first loop opens the chat twice a round and a bare page once, for comparison. The chat is
 * then left open, since the later loops wait for messages and calls to appear in the same page.
 */
import type { Bench } from './bench';
import { appUrl, call, tokenOf } from './machine';
import { bareList, newPhone, nodesOf, slowPage, tapUntil } from './phones';
import { comparedWith, rounds, within } from './rounds';

const room = 'button:has(time)';
const message = '[role=log] [data-key]';

/** From the tap on a chat until its last page stands there, for the first time and again; and how long a message takes. */
export async function measureChat({ browser, token, add }: Bench) {
  const page = await slowPage(await newPhone(browser, token));
  const openBare = await bareList(browser);
  const [first, again, bare]: [number[], number[], number[]] = [[], [], []];
  for (let round = 0; round < rounds; round++) {
    await page.goto(appUrl);
    // All rounds share one context and its storage, so what an earlier round stored here could
    // help an opening that counts as the first.
    await page.evaluate(() => indexedDB.deleteDatabase('preferences'));
    await page.locator('main [class*=chat_]').waitFor();
    await page.waitForTimeout(4000); // the home is at rest
    await page.locator('main [class*=chat_]').click();
    await page.locator(room).first().waitFor();
    await page.waitForTimeout(2000);
    for (const times of [first, again]) {
      times.push(await tapUntil(page, room, message));
      await page.waitForTimeout(1000);
      await page.goBack();
      // While old messages still stand there, the next `tapUntil` would find them and stop too
      // early.
      await page.locator(message).first().waitFor({ state: 'detached' });
    }
    bare.push(await openBare());
  }
  add('Tap until a chat of 10,000 messages shows its last page', ...comparedWith('bare list', bare, first, 1.5));
  add('The same when it was open before', ...comparedWith('bare list', bare, again, 1.5));

  await page.locator(room).first().click();
  await page.locator(message).first().waitFor();
  const nodes = await nodesOf(page);
  const other = await tokenOf('admin');
  const { rooms } = await call(other, 'messenger/rooms.php?action=list');
  // Found by its last text, so before the loop below sends others.
  const room_id = rooms.find(({ last_text }: { last_text: string }) => last_text.startsWith('Message')).id;
  const [messages, calls]: [number[], number[]] = [[], []];
  for (let round = 0; round < rounds; round++) {
    const text = `Now ${round}`;
    // The clock includes the sender's own request to the server.
    const sent = performance.now();
    await call(other, 'messenger/msgs.php', { action: 'send', room_id, type: 'text', text });
    await page.locator(message, { hasText: text }).waitFor();
    messages.push(performance.now() - sent);
  }
  const accept = page.getByRole('button', { name: 'አንሳ' });
  for (let round = 0; round < rounds; round++) {
    const called = performance.now();
    const { id } = (await call(other, 'messenger/call.php?action=start', { room_id, kind: 'voice' })).call;
    await accept.waitFor();
    calls.push(performance.now() - called);
    await call(other, 'messenger/call.php?action=end', { id });
    // Else the next round would find this call's button and measure next to nothing.
    await accept.waitFor({ state: 'detached' });
  }
  // The slowest round counts here, not the quickest: 120, 90 and 310 ms would miss the budget of
  // 300.
  add('A message from one phone to the other', ...within(Math.max(...messages), 300, ' at most'));
  add('A call until it rings in the open app', ...within(Math.max(...calls), 1000, ' at most'));
  add('Nodes of that chat', String(nodes), '500', nodes <= 500);
}
