import type { Language, Words } from './words';

const months: Words = {
  am: 'ጃን ፌብ ማርች ኤፕሪል ሜይ ጁን ጁላይ ኦገስት ሴፕቴ ኦክቶ ኖቬ ዲሴ',
  en: 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec',
  om: 'Ama Gur Bit Elb Caa Wax Ado Hag Ful Onk Sad Mud',
  ti: 'ጥሪ ለካ መጋ ሚያ ግን ሰነ ሓም ነሓ መስ ጥቅ ሕዳ ታሕ',
};

const calendars: Words = { am: '', en: '', om: ' A.L.A', ti: ' ብፈረንጂ' };
/**
 * Afaan Oromo and Tigrinya have the same names for the months of both calendars, so a date says which one it means:
 * "Bit 5 A.L.A". Only where its weekday stands beside it, or how many days ago it was, it goes without.
 */
export const withCalendar = (date: string, language: Language): string => date + calendars[language];

/** "Mar" */
export const shortMonth = (date: Date, language: Language): string =>
  months[language].split(' ')[date.getMonth()] as string;
/** "Mar 5" without its calendar. */
export const plainMonthDay = (date: Date, language: Language): string =>
  `${shortMonth(date, language)} ${date.getDate()}`;
/** "Mar 5" */
export const shortMonthDay = (date: Date, language: Language): string =>
  withCalendar(plainMonthDay(date, language), language);
/** "Mar 5, 2026" */
export const formatShortDate = (date: Date, language: Language): string =>
  withCalendar(`${plainMonthDay(date, language)}, ${date.getFullYear()}`, language);

/** Two digits: "05" */
export const two = (number: number): string => String(number).padStart(2, '0');
/** What a date field holds: "2026-03-05" */
export const dateText = (date: Date): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
/** What a time field holds: "19:05" */
export const timeText = (date: Date): string => `${two(date.getHours())}:${two(date.getMinutes())}`;
/** "7:05 PM" */
export const formatClockTime = (date: Date): string => {
  const hour = date.getHours();
  return `${hour % 12 || 12}:${two(date.getMinutes())} ${hour < 12 ? 'AM' : 'PM'}`;
};

const partsOfDay = {
  am: ['ከሌሊቱ', 'ከጠዋቱ', 'ከቀኑ', 'ከምሽቱ'],
  om: ["halkan sa'aatii", "ganama sa'aatii", "waaree booda sa'aatii", "galgala sa'aatii"],
  ti: ['ለይቲ ሰዓት', 'ንግሆ ሰዓት', 'ድሕሪ ቀትሪ ሰዓት', 'ምሸት ሰዓት'],
};
/** "21:30" as Ethiopians count the hours, from six in the morning and from six in the evening: "3:30". */
export const ethiopianClock = (time: string): string =>
  `${(Number(time.slice(0, 2)) + 6) % 12 || 12}${time.slice(2, 5)}`;
/**
 * "09:00" for a sentence in each language: "9:00 AM", "ከጠዋቱ 3:00". Alone, beside the phone's own clock and pickers, a
 * time is written as `formatClockTime` does.
 */
export function timeInWords(time: string): Words {
  const part = Math.floor(Number(time.slice(0, 2)) / 6);
  const inWords = (language: keyof typeof partsOfDay) => `${partsOfDay[language][part]} ${ethiopianClock(time)}`;
  return {
    am: inWords('am'),
    en: formatClockTime(new Date(`2000-01-01T${time}`)),
    om: inWords('om'),
    ti: inWords('ti'),
  };
}
/** "9:00 AM – 12:00 PM", "ከጠዋቱ 3:00 – ከቀኑ 6:00"; the part of the day once where it is the same: "ከቀኑ 8:00 – 11:00". */
export function hoursInWords(from: string, to: string, language: Language): string {
  const [begins, ends] = [timeInWords(from)[language], timeInWords(to)[language]];
  const part = /^\D*/.exec(begins)?.[0] ?? '';
  return `${begins} – ${ends.startsWith(part) ? ends.slice(part.length) : ends}`;
}
