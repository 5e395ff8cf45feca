import { connect } from 'node:net';
import { expect, test } from 'vitest';
import { get } from './http';
import { startTestServer } from './testServer';

let atWork = 0;
let most = 0;
get(
  '/v1/test/work.php',
  async ({ query }) => {
    most = Math.max(most, ++atWork);
    await new Promise((resolve) => setTimeout(resolve, 100));
    atWork--;
    return { success: true, n: query.n, text: 'x'.repeat(1_000_000) };
  },
  { open: true },
);
const { address, signIn } = await startTestServer();
const path = '/api/v1/test/work.php';

/** Sends so many questions at once over one connection. */
function ask(questions: number) {
  const socket = connect(Number(new URL(address).port), '127.0.0.1');
  const question = (_: unknown, n: number) => `GET ${path}?n=${n} HTTP/1.1\r\nhost: test\r\n\r\n`;
  socket.on('error', () => {}).write(Array.from({ length: questions }, question).join(''));
  return socket;
}

test('whoever asks and asks, and reads no answer, is cut off; a few questions at once are answered in turn', async () => {
  most = 0;
  const closed = await new Promise((resolve) => ask(3000).on('close', () => resolve(true)));
  expect(closed).toBe(true);
  expect(most).toBeLessThan(2); // none, where it is cut off before the first begins
  await expect.poll(() => atWork).toBe(0);

  const unread = ask(10).pause();
  let answers = '';
  const reader = ask(10).on('data', (data) => (answers += data.toString().replace(/x+/g, '')));
  await expect.poll(() => answers.match(/(?<="n":")\d/g)?.join('')).toBe('0123456789');
  expect(most).toBe(2);
  unread.destroy();
  reader.destroy();
});

test('one phone that asks for much at once, over many connections, leaves others their turn', async () => {
  const { token } = await signIn('leader@example.org');
  most = 0;
  const calls = Array.from({ length: 40 }, () =>
    fetch(`${address}${path}`, { headers: { authorization: `Bearer ${token}` } }),
  );
  expect((await Promise.all(calls)).every(({ ok }) => ok)).toBe(true);
  expect(most).toBe(8);
});
