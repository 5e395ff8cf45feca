/*
 * Pins down the grouping by thousands, the minus sign, and two decimals for broken amounts.
 */
import { expect, test } from 'vitest';
import { formatThousands } from './money';

test.each([
  [0, '0'],
  [999, '999'],
  [-1000, '-1,000'],
  [1_234_567, '1,234,567'],
  [12_345.5, '12,345.50'],
])('%s is written %s', (amount, text) => expect(formatThousands(amount)).toBe(text));
