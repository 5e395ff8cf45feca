/*
 * Checks that short dates name their calendar in Afaan Oromo and Tigrinya only.
 */
import { expect, test } from 'vitest';
import { formatShortDate, shortMonthDay } from './dates';

test('a date says which calendar it means, where both have the same months', () => {
  // Month 0 is January.
  const date = new Date(2027, 0, 2);
  expect((['am', 'en', 'om', 'ti'] as const).map((language) => shortMonthDay(date, language))).toEqual([
    'ጃን 2',
    'Jan 2',
    'Ama 2 A.L.A',
    'ጥሪ 2 ብፈረንጂ',
  ]);
  // The calendar's mark comes last, after the year.
  expect(formatShortDate(date, 'om')).toBe('Ama 2, 2027 A.L.A');
});
