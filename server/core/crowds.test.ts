import { expect, test } from 'vitest';
import { startTestServer } from './testServer';

const { guestWith } = await startTestServer();

test.each([
  ['/live/guest.php?code=NOTHERE', 300],
  ['/public/coaching_pay.php', 20],
  ['/public/testimonial.php', 20],
  ['/public/ticket_payment.php', 60],
])('nonsense sent to %s %i times closes it for nobody at the same address', async (path, times) => {
  const send = async () => (await (path.includes('?') ? guestWith().get(path) : guestWith().post(path, {}))).status;
  await Promise.all(Array.from({ length: times }, send));
  expect([404, 409]).toContain(await send());
});
