/*
 * Checks momentsIn against a fixed noon in Addis Ababa, so that "today", "ahead" and "past" have
 * one meaning in all the cases. A table compares the first moment of short texts, and two more
 * tests cover a second choice, the time of writing and the hours as timeInWords words them.
 */
import { expect, test } from 'vitest';
import { timeInWords } from '../../../common/dates';
import { momentsIn } from './moments';

// Thursday, noon in Addis Ababa; 26 Yekatit 2018 in the Ethiopian calendar.
const now = new Date('2026-03-05T09:00:00Z');

// Where undefined is expected, the text must give no moment at all. The fixed noon matters:
// "thursday at 11 am" has just passed and moves on a week, while "thursday at 2" is still ahead
// today.
test.each([
  // English, by the clock of the rest of the world
  ['Call him on Friday at 3 pm', '2026-03-06 15:00'],
  ['free tomorrow 10:30', '2026-03-06 10:30'],
  ['Meeting on 12 March at 9', '2026-03-12 09:00'],
  ['March 12th, 4:15pm', '2026-03-12 16:15'],
  ['2026-04-01 14:00', '2026-04-01 14:00'],
  ['14/03/2026 at 5', '2026-03-14 17:00'],
  ['this evening', '2026-03-05 19:00'],
  ['Saturday morning', '2026-03-07 09:00'],
  ['thursday at 11 am', '2026-03-12 11:00'],
  ['thursday at 2', '2026-03-05 14:00'],
  ['Tuesday next week at 10', '2026-03-10 10:00'],
  ['in 3 days', '2026-03-08 10:00'],
  ['call at 8 pm', '2026-03-05 20:00'],
  // Amharic: the hours begin at six
  ['ነገ ከጠዋቱ 4 ሰዓት', '2026-03-06 10:00'],
  ['አርብ 3 ሰዓት ይደውሉ', '2026-03-06 09:00'],
  ['ዓርብ ከሰዓት በኋላ 9፡30', '2026-03-06 15:30'],
  ['ለቅዳሜ ጠዋት 3፡00 ቀጠሮ ይዘናል', '2026-03-07 09:00'],
  ['ዛሬ ማታ 1 ሰዓት ተኩል', '2026-03-05 19:30'],
  ['ሰኞ በ11 ሰዓት', '2026-03-09 17:00'],
  ['ከነገ ወዲያ ስምንት ሰዓት', '2026-03-07 14:00'],
  ['ከ3 ቀን በኋላ', '2026-03-08 10:00'],
  ['በሚቀጥለው ሳምንት ሐሙስ ከቀኑ 8 ሰዓት', '2026-03-12 14:00'],
  ['መጋቢት 3 ከጠዋቱ 3:30', '2026-03-12 09:30'],
  ['ቀጠሮ 10/7/2018 ጠዋት 2 ሰዓት', '2026-03-19 08:00'],
  ['እሁድ ከምሽቱ 12 ሰዓት', '2026-03-08 18:00'],
  ['nege 4 seat', '2026-03-06 10:00'],
  ['arb tewat 3 seat', '2026-03-06 09:00'],
  // Afaan Oromo and Tigrinya
  ["Boru ganama sa'aatii 3:00", '2026-03-06 09:00'],
  ["Jimaata waaree booda sa'aatii 9", '2026-03-06 15:00'],
  ["Wiixata galgala sa'aatii 1", '2026-03-09 19:00'],
  ['ጽባሕ ንግሆ ሰዓት 3', '2026-03-06 09:00'],
  ['ቀዳም ድሕሪ ቀትሪ ሰዓት 10', '2026-03-07 16:00'],
  // A day by its month: the next one, and never another
  ['Sara 5/1 3pm', '2027-01-05 15:00'],
  ['at 3pm on 12/5', '2026-05-12 15:00'],
  ['10/4', '2026-04-10 10:00'],
  ['5/4/26 3pm', '2026-04-05 15:00'],
  ['Tuesday, 17/3 at 9', '2026-03-17 09:00'],
  ['tomorrow 6/3 3pm', '2026-03-06 15:00'],
  ['31/2 3pm', undefined],
  ['31/4/2026 3pm', undefined],
  // In which calendar?
  ['ሳራ 12/5 ከቀኑ 9 ሰዓት', undefined],
  ["12/5 ganama sa'aatii 3", undefined],
  ['ሳራ 31/5 ከቀኑ 9 ሰዓት', '2026-05-31 15:00'],
  ['ነገ 27/6 ከቀኑ 9 ሰዓት', '2026-03-06 15:00'],
  // No days
  ['free 24/7, call at 8 pm', '2026-03-05 20:00'],
  ['3/5 done, call at 8 pm', '2026-03-05 20:00'],
  ['call 3/4 pm', '2026-03-05 16:00'],
  ['0911/22/33/44 at 8 pm', '2026-03-05 20:00'],
  ['Woreda 3/5, paid 1/2', undefined],
  ['ከ1/2 ሰዓት', undefined],
  ['met her on 28/2', undefined],
  // Nothing that lies ahead
  ['yesterday was nice', undefined],
  ['1 March 2026', undefined],
  ['0911223344', undefined],
  ['ስራው ጥሩ ነው', undefined],
])('%s', (text, expected) => {
  expect(momentsIn(text, now)[0]?.at).toBe(expected);
});

// The whole list is compared here, since the order of the moments in the text decides which is the
// appointment and which the alternative.
test('tells a second choice, and reads "tomorrow" from when the message was written', () => {
  expect(momentsIn('Friday at 3 pm or Saturday at 10', now).map(({ at }) => at)).toEqual([
    '2026-03-06 15:00',
    '2026-03-07 10:00',
  ]);
  // Written on 4 March at 21:00 in Addis Ababa, so ነገ is 5 March; hour 10 counted from six is
  // 16:00, still ahead of the fixed noon.
  expect(momentsIn('ነገ 10 ሰዓት', now, new Date('2026-03-04T18:00:00Z'))[0]?.at).toBe('2026-03-05 16:00');
});

// Goes there and back through timeInWords in four languages. All the texts speak of tomorrow, so
// no hour is dropped as past, and the half hour shows that minutes survive.
test('reads every hour as the app writes it into sentences', () => {
  for (let hour = 0; hour < 24; hour++) {
    const time = `${String(hour).padStart(2, '0')}:30`;
    const { am, en, om, ti } = timeInWords(time);
    // The text stands in both compared arrays so that a failure shows which sentence was misread.
    for (const text of [`ነገ ${am}`, `tomorrow at ${en}`, `Boru ${om}`, `ጽባሕ ${ti}`])
      expect([text, momentsIn(text, now)[0]?.at]).toEqual([text, `2026-03-06 ${time}`]);
  }
});
