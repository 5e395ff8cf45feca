/*
 * Tries the search for numbers among words on real ones and look-alikes, then the stored form of a
 * foreign one.
 */
import { expect, test } from 'vitest';
import { normalizePhone, phoneInText } from './phones';

test('a phone number is found among words; a sum, a date or a code is none', () => {
  const found = (text: string) => text.match(phoneInText)?.[0];
  for (const phone of [
    ...['0911390378', '0911 39 03 78', '09 11 39 03 78', '09-11-390378', '0711.390.378', '011 551 23 45'],
    ...['251911390378', '+251 911 390 378', '+251 9 11 39 03 78', '+251(0)911390378'],
  ])
    expect(found(`ስልክ፦${phone}ን ደውሉ`)).toBe(phone);
  // "09-10-2019" begins like a mobile number, but after "09-10-" must come six digits or pairs
  // parted by the same hyphen.
  for (const text of [
    ...['2,500,000', '900 000 000 ብር', '0.912345678', '02-01-2027 10:30', '09-10-2019 10:30', '02.01.27 10.30'],
    ...['FT0912345678', '1000251912345678', '1000 2519 1234 5678', '0123456789', '01 02 03 04 05', '09123456789'],
  ])
    expect(found(text)).toBeUndefined();
});

test('a foreign number keeps its country, also with the signs that contacts put around it', () => {
  // Ten digits alone would get no "+"; this one counts although an invisible mark stands before
  // it.
  expect(normalizePhone('\u202a+65 8123 4567\u202c')).toBe('+6581234567');
});
