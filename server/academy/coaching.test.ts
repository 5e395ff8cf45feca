import { expect, test } from 'vitest';
import { freeTimes } from './coachingTimes';

const monday = Date.parse('2026-01-05T08:00+03:00');
const offer = {
  hours: [
    { weekday: 1, start: '09:00', end: '12:00' },
    { weekday: 7, start: '22:00', end: '23:30' },
  ],
  days_off: [{ day: '2026-01-12' }],
  notice_hours: 2,
  days_ahead: 14,
};

test.each([
  ['whole appointments within the hours', {}, 60, [], '05T10:00 05T11:00 11T22:00 18T22:00 19T09:00 19T10:00 19T11:00'],
  ['none that would not end in time', {}, 120, [], '19T09:00'],
  [
    'not what is taken, even in part',
    { days_ahead: 0 },
    60,
    [['2026-01-05T08:30:00Z', '2026-01-05T08:45:00Z']],
    '05T10:00',
  ],
  ['the whole day when it is near enough', { days_ahead: 0, notice_hours: 0 }, 90, [], '05T09:00 05T10:30'],
  ['nothing without hours', { hours: [] }, 60, [], ''],
])('free times are %s', (_, changes, minutes, taken, times) => {
  const occupied = taken.map(([starts_at = '', ends_at = '']) => ({ starts_at, ends_at }));
  const found = freeTimes({ ...offer, ...changes }, minutes, occupied, monday);
  expect(found.map((time) => time.slice(8)).join(' ')).toBe(times);
});
