import { appLanguage, type Words } from './language';

const months: Words = {
  am: 'ጃን ፌብ ማርች ኤፕሪል ሜይ ጁን ጁላይ ኦገስት ሴፕቴ ኦክቶ ኖቬ ዲሴ',
  en: 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec',
  om: 'Ama Gur Bit Elb Caa Wax Ado Hag Ful Onk Sad Mud',
  ti: 'ጥሪ ለካ መጋ ሚያ ግን ሰነ ሓም ነሓ መስ ጥቅ ሕዳ ታሕ',
};

/** "Mar", in the app's language, as the three below; pages that keep their own language name it. */
export const shortMonth = (date: Date, language = appLanguage.code): string =>
  months[language].split(' ')[date.getMonth()] as string;
/** "Mar 5" */
export const shortMonthDay = (date: Date, language = appLanguage.code): string =>
  `${shortMonth(date, language)} ${date.getDate()}`;
/** "Mar 5, 2026" */
export const formatShortDate = (date: Date, language = appLanguage.code): string =>
  `${shortMonthDay(date, language)}, ${date.getFullYear()}`;
/** "7:05 PM" */
export const formatClockTime = (date: Date): string => {
  const hour = date.getHours();
  return `${hour % 12 || 12}:${two(date.getMinutes())} ${hour < 12 ? 'AM' : 'PM'}`;
};
/** "Mar 5 · 7:05 PM" */
export const formatShortDateTime = (date: Date): string => `${shortMonthDay(date)} · ${formatClockTime(date)}`;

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

const two = (number: number) => String(number).padStart(2, '0');
/** What a date field holds: "2026-03-05" */
export const dateText = (date: Date): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
/** What a time field holds: "19:05" */
export const timeText = (date: Date): string => `${two(date.getHours())}:${two(date.getMinutes())}`;
/** How long a recording is: "1:05" */
export const durationText = (seconds: number): string => `${Math.floor(seconds / 60)}:${two(Math.floor(seconds % 60))}`;
/** What counts up while a film plays or a call lasts: "05:07", and "1:05:07" from one hour on. */
export function runningTimeText(seconds: number): string {
  const hours = seconds >= 3600 ? `${Math.floor(seconds / 3600)}:` : '';
  return `${hours}${two(Math.floor(seconds / 60) % 60)}:${two(Math.floor(seconds % 60))}`;
}
/** The moment that a date field and a time field name together; nothing while one of them is empty. */
export const combineDateAndTime = (date: string, time: string): Date | undefined =>
  date && time ? new Date(`${date}T${time}`) : undefined;

/** The day that it is, kept while it lasts: long lists ask for each of their rows. */
let today = { from: 0, to: 0 };
export function isToday(date: Date): boolean {
  const now = Date.now();
  if (now < today.from || now >= today.to) {
    const from = new Date().setHours(0, 0, 0, 0);
    const to = new Date(from);
    today = { from, to: to.setDate(to.getDate() + 1) };
  }
  return date.getTime() >= today.from && date.getTime() < today.to;
}

/** How many calendar days ago it was on this phone. */
export function daysAgo(date: Date): number {
  if (isToday(date)) return 0;
  return Math.round((new Date().setHours(0, 0, 0, 0) - new Date(date).setHours(0, 0, 0, 0)) / 86_400_000);
}
