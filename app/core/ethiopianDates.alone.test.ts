/*
 * Checks the Ethiopian calendar arithmetic against the platform's own calendar day by day, then
 * checks the written dates in time zones on both sides of UTC.
 */
import { afterAll, expect, test } from 'vitest';
import { dateOfDay } from '../../common/dayNames';
import { gregorianToEthiopianJdn, toEthiopianDate } from './ethiopianDates';
import { setAppLanguage } from './language';

const { TZ } = process.env;
afterAll(() => void (process.env.TZ = TZ));

test('every day of three centuries is the day that the platform knows', () => {
  const known = new Intl.DateTimeFormat('en-u-ca-ethiopic', {
    timeZone: 'UTC',
    day: 'numeric',
    month: 'numeric',
    year: 'numeric',
  });
  const wrong: string[] = [];
  for (let at = Date.UTC(1850, 0, 1); at < Date.UTC(2150, 0, 1); at += 86_400_000) {
    const utc = new Date(at);
    const parts = Object.fromEntries(known.formatToParts(utc).map(({ type, value }) => [type, value]));
    // The conversion reads the local day, so the UTC day is rebuilt as a local one.
    const { day, month, year } = gregorianToEthiopianJdn(
      new Date(utc.getUTCFullYear(), utc.getUTCMonth(), utc.getUTCDate()),
    );
    if (`${day} ${month} ${year}` !== `${parts.day} ${parts.month} ${parts.year}`) wrong.push(utc.toJSON());
  }
  expect(wrong).toEqual([]);
});

test.each(['America/Los_Angeles', 'Africa/Addis_Ababa', 'Pacific/Kiritimati'])(
  'a day is the same day in %s',
  (zone) => {
    process.env.TZ = zone;
    setAppLanguage('en');
    expect(toEthiopianDate(dateOfDay('2026-01-05')).text).toBe('Tahsas 27, 2018');
    // The last day of a four-year cycle: inCycle is 1460, so isLast is 1 and inYear 0 + 365,
    // giving month 13, day 6 and year 4 * 503 + 4 - 1 = 2015.
    expect(toEthiopianDate(dateOfDay('2023-09-11')).text).toBe('Pagume 6, 2015');
    expect(toEthiopianDate(new Date(2023, 8, 12, 23, 59)).text).toBe('Meskerem 1, 2016');
    expect(gregorianToEthiopianJdn(dateOfDay('2024-01-07')).text).toBe('28/4/2016 ዓ.ም (ታኅሣሥ 28 ቀን 2016)');
    setAppLanguage('am');
    expect(toEthiopianDate(dateOfDay('2026-01-05')).text).toBe('ታኅሣሥ 27, 2018');
  },
);
