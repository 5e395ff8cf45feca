import { expect, test } from 'vitest';
import { isHastyTap } from './hastyTaps';

test('a finger that taps twice hits nothing that has come under it since', () => {
  const tap = (button: string | null, timeStamp: number, clientY = 100, pointerType = 'touch') =>
    isHastyTap({ target: { closest: () => button }, timeStamp, clientX: 100, clientY, pointerType } as never);
  expect(tap('approve the first', 1000)).toBe(false);
  expect(tap('approve the next', 1350)).toBe(true);
  expect(tap('reject the next', 1700)).toBe(true); // a third time, too
  expect(tap('approve the next', 2300)).toBe(false); // on purpose
  expect(tap('approve the next', 2500)).toBe(false); // "+" and "+" again
  expect(tap('somewhere else', 2600, 200)).toBe(false);
  expect(tap(null, 3500)).toBe(false);
  expect(tap('what has just appeared', 3700)).toBe(false);
  expect(tap('a mouse is sure', 3800, 100, 'mouse')).toBe(false);
});
