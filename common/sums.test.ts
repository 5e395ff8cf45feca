/*
 * Checks which typed sums are read as a number and which give undefined, and what somebody is then
 * asked.
 */
import { expect, test } from 'vitest';
import { askForSum, readDollars, readSum } from './sums';

test.each<[string, number | undefined]>([
  ['', 0],
  ['2,500', 2500],
  ['1.5', 1.5],
  ['1,500.50', 1500.5],
  ['2 500 000', 2_500_000],
  ['2\u00a0500', 2500],
  ['2500 ETB', 2500],
  ['ብር 2,500', 2500],
  ['2500ብር', 2500],
  ['Br.50', 50],
  ['2,500 Qr.', 2500],
  ['0.5', 0.5],
  ['1.500,50', 1500.5],
  // Each means different sums to different people, or none.
  ...['1,5', '2.500', '1,500 000', '0,500', '25 00', '1.2.3', '-5', 'free', 'ETB', '$50', '.'].map(
    (typed): [string, undefined] => [typed, undefined],
  ),
])('the sum "%s" is %s', (typed, sum) => expect(readSum(typed)).toBe(sum));

// "1,500.50" without a currency reads as dollars too, but "50 ETB" doesn't. "1.500" fits neither
// currency, as at most two digits may follow the dot, so the answer shows how to write it.
test('dollars are no birr', () => {
  expect(['$50', '50 USD', '1,500.50', '50 ETB'].map(readDollars)).toEqual([50, 50, 1500.5, undefined]);
  expect(['1,500.50 ብር', '$50', '1.500'].map((typed) => askForSum(typed).en)).toEqual([
    'Enter it in dollars',
    'Enter it in birr',
    'Write it like 1,500 or 99.50',
  ]);
});
