import { afterEach, expect, test, vi } from 'vitest';
import { followServerClock, phoneNow } from './clock';

const hour = 3_600_000;
const answer = (ahead: number, secondsUnderWay = 1) =>
  followServerClock(new Date(phoneNow() + ahead).toUTCString(), phoneNow() - secondsUnderWay * 1000);
const isAhead = () => Math.round((Date.now() - phoneNow()) / hour);

afterEach(() => answer(0));

test('the app goes by the server’s clock while the phone’s is hours off', () => {
  const before = new Date();
  for (const difference of [26, 26, -7, 0]) {
    for (let answers = 0; answers < 3; answers++) answer(difference * hour, 20 * answers);
    expect(isAhead()).toBe(difference);
    expect(new Date().toJSON().slice(0, 16)).toBe(new Date(phoneNow() + difference * hour).toJSON().slice(0, 16));
  }
  answer(26 * hour);
  expect(before instanceof Date && new Date(0) instanceof Date).toBe(true);
  expect(new Date('2026-03-05T10:00:00Z').toISOString()).toBe('2026-03-05T10:00:00.000Z');
});

test('an answer that a sleeping phone reads an hour late says nothing about the clock', () => {
  answer(-hour, 3600);
  followServerClock(null, phoneNow());
  expect(isAhead()).toBe(0);
});

test('a clock that was set by hand to the time in Addis Ababa is right, whatever zone the phone believes itself in', () => {
  const phoneZone = vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(-8 * 60);
  const { getHours } = Date.prototype;
  answer(5 * hour);
  const date = new Date('2026-03-05T10:00');
  expect(date.toJSON()).toBe('2026-03-05T07:00:00.000Z');
  expect(new Date(2026, 2, 5, 10)).toEqual(date);
  date.setHours(25, 30);
  expect([date.getDate(), date.getHours(), date.getMinutes(), date.getDay()]).toEqual([6, 1, 30, 5]);
  // Abroad, hours are those of the phone.
  answer(2 * hour);
  expect(Date.prototype.getHours).toBe(getHours);
  phoneZone.mockRestore();
});
