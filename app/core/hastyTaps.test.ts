/*
 * Plays one long series of taps on a mocked clock and a stubbed document, and checks which of them
 * count as hasty. The order matters: each tap is judged against the one remembered from before, so
 * adding or moving a line changes what the later ones mean.
 */
import { expect, test, vi } from 'vitest';
import { hasWorked, isHastyTap, isHastyTouch } from './hastyTaps';

test('a finger that taps twice hits nothing that has come under it since, turns no switch back, and does nothing twice', () => {
  let under = '';
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  let label = 'Pause';
  const elements: Record<string, object> = {};
  // The same name gives the same object, as buttons are compared by identity; the empty name
  // stands for a place without a button.
  const element = (name: string) =>
    (elements[name] ??= {
      closest: () => (name ? elements[name] : null),
      getAttribute: () => (name === 'player' ? label : name),
      matches: () => ['switch', 'send', 'field'].includes(name),
    });
  vi.stubGlobal('document', { elementFromPoint: () => element(under) });
  /** `lies` is what lies where the tap before was. */
  const tap = (
    after: number,
    name: string,
    { lies = name, y = 100, pointerType = 'touch', by = isHastyTap as (event: never) => boolean } = {},
  ) => {
    under = lies;
    now += after;
    return by({ target: element(name), timeStamp: now, clientX: 100, clientY: y, pointerType } as never);
  };
  expect(tap(1000, 'approve the first')).toBe(false);
  expect(tap(350, 'approve the next')).toBe(true);
  // This is 700 ms after the first tap, but the hasty one before it has moved the remembered time
  // on, so only 350 count.
  expect(tap(350, 'reject the next')).toBe(true); // a third time, too
  expect(tap(600, 'approve the next')).toBe(false); // on purpose
  expect(tap(200, 'approve the next')).toBe(false); // "+" and "+" again
  // 27 pixels is near enough for a second tap, but the first button still lies in its place.
  expect(tap(200, 'its neighbour', { lies: 'approve the next', y: 127 })).toBe(false);
  expect(tap(200, 'somewhere else', { y: 300 })).toBe(false);
  expect(tap(900, '')).toBe(false);
  expect(tap(200, 'what has just appeared')).toBe(false);
  expect(tap(900, 'switch')).toBe(false);
  expect(tap(0, 'its field', { lies: 'switch' })).toBe(false); // to which a label passes the same tap
  expect(tap(200, 'switch')).toBe(true);
  expect(tap(900, 'send')).toBe(false);
  expect(tap(200, 'send')).toBe(true);
  expect(tap(900, 'tell everybody')).toBe(false);
  hasWorked(element('tell everybody') as Element); // the answer was quick
  expect(tap(200, 'tell everybody')).toBe(true);
  expect(tap(600, 'tell everybody')).toBe(false);
  expect(tap(900, 'approve slowly')).toBe(false);
  now += 2000; // a slow network: only now the list moves up
  hasWorked(element('approve slowly') as Element);
  // It comes 2200 ms after the tap but 200 after its work was done, and the later moment counts.
  expect(tap(200, 'approve whoever comes next')).toBe(true);
  expect(tap(900, 'player')).toBe(false);
  label = 'Resume';
  expect(tap(200, 'player')).toBe(true);
  expect(tap(900, 'player')).toBe(false);
  expect(tap(900, 'next')).toBe(false);
  expect(tap(200, 'field', { by: isHastyTouch })).toBe(true); // no keyboard comes up
  // A touch is not remembered, so 200 + 400 = 600 ms have passed since the tap on "next".
  expect(tap(400, 'field', { by: isHastyTouch })).toBe(false);
  expect(tap(100, 'a mouse is sure', { pointerType: 'mouse' })).toBe(false);
});
