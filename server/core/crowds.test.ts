import { expect, test, vi } from 'vitest';
import { waitForTurn } from './crowds';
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

test('a thousand guesses from one place, before and after, don’t keep somebody from elsewhere waiting', async () => {
  vi.useFakeTimers();
  const had: string[] = [];
  const come = (from: string) =>
    waitForTurn(from, { at: 'a name', seconds: 20 }).then((isNext) => isNext && had.push(from));
  for (let times = 0; times < 500; times++) void come('guesser');
  void come('member');
  for (let times = 0; times < 500; times++) void come('guesser');
  await vi.advanceTimersByTimeAsync(40_000);
  vi.useRealTimers();
  expect(had).toEqual(['guesser', 'member', 'guesser']);
});

test.each([
  [2, 0, 10.1, 6], // one of them is just being answered
  [3, 5, 10.1, 20],
  [20, 5, 10.1, 110],
  [300, 0, 14.3, 20],
])(
  '%i before and %i after somebody at the same address, who guess again with each answer, don’t keep them waiting for ever',
  async (before, after, comes, within) => {
    vi.useFakeTimers();
    const from = `behind ${before}`;
    let isIn = false;
    const guess = async () => {
      while (!isIn) {
        await waitForTurn(from);
        await new Promise((resolve) => setTimeout(resolve, 200));
      }
    };
    for (let times = 0; times < before; times++) void guess();
    await vi.advanceTimersByTimeAsync(comes * 1000);
    void waitForTurn(from).then(() => (isIn = true));
    for (let times = 0; times < after; times++) void guess();
    await vi.advanceTimersByTimeAsync(within * 1000);
    vi.useRealTimers();
    expect(isIn).toBe(true);
  },
);

test('nobody waits behind those who have hung up', async () => {
  vi.useFakeTimers();
  const hungUp: (() => void)[] = [];
  const whenGone = (then: () => void) => {
    hungUp.push(then);
    return () => {};
  };
  const come = () => waitForTurn('left', { seconds: 20, whenGone });
  void come();
  const member = waitForTurn('left');
  const guesses = Array.from({ length: 20 }, come);
  for (const hangUp of hungUp) hangUp();
  await vi.advanceTimersByTimeAsync(20_000);
  expect(await Promise.all([member, ...guesses])).toEqual([true, ...guesses.map(() => false)]);
});
