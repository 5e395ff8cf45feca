import * as dates from '../../common/dates';
import { appLanguage } from './language';
import { today } from './today';

/** As in `common/dates`, in the app's language. */
export const shortMonth = (date: Date): string => dates.shortMonth(date, appLanguage.code);
export const plainMonthDay = (date: Date): string => dates.plainMonthDay(date, appLanguage.code);
export const shortMonthDay = (date: Date): string => dates.shortMonthDay(date, appLanguage.code);
export const formatShortDate = (date: Date): string => dates.formatShortDate(date, appLanguage.code);
const clockOf = (time: Date | string) => (typeof time === 'string' ? time : dates.timeText(time));
/**
 * "7:05 PM", "ከምሽቱ 1:05": as the site's pages and the server's messages say it, for whatever is read beside them. Of a
 * moment, or of what a time field holds.
 */
export const clockInWords = (time: Date | string): string => dates.timeInWords(clockOf(time))[appLanguage.code];
export const hoursInWords = (from: Date | string, to: Date | string): string =>
  dates.hoursInWords(clockOf(from), clockOf(to), appLanguage.code);
/** "Mar 5, 2026 · 7:05 PM", "ማርች 5, 2026 · ከምሽቱ 1:05" */
export const momentInWords = (date: Date): string => `${formatShortDate(date)} · ${clockInWords(date)}`;
/** "Mar 5 · 7:05 PM" */
export const formatShortDateTime = (date: Date): string => `${shortMonthDay(date)} · ${dates.formatClockTime(date)}`;

/** How long a recording is: "1:05" */
export const durationText = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${dates.two(Math.floor(seconds % 60))}`;
/** What counts up while a film plays or a call lasts: "05:07", and "1:05:07" from one hour on. */
export function runningTimeText(seconds: number): string {
  const hours = seconds >= 3600 ? `${Math.floor(seconds / 3600)}:` : '';
  return `${hours}${dates.two(Math.floor(seconds / 60) % 60)}:${dates.two(Math.floor(seconds % 60))}`;
}
/** The moment that a date field and a time field name together; nothing while one of them is empty. */
export const combineDateAndTime = (date: string, time: string): Date | undefined =>
  date && time ? new Date(`${date}T${time}`) : undefined;

/** When today began and ends; remembered, because long lists ask for each of their rows. */
let ownDay = { from: 0, to: 0 };
export function isToday(date: Date): boolean {
  const now = Date.now();
  if (now < ownDay.from || now >= ownDay.to) {
    const from = new Date().setHours(0, 0, 0, 0);
    const to = new Date(from);
    ownDay = { from, to: to.setDate(to.getDate() + 1) };
  }
  return date.getTime() >= ownDay.from && date.getTime() < ownDay.to;
}

/** How many calendar days ago it was on this phone. Views that say so follow when the next day begins. */
export function daysAgo(date: Date): number {
  today();
  if (isToday(date)) return 0;
  return Math.round((new Date().setHours(0, 0, 0, 0) - new Date(date).setHours(0, 0, 0, 0)) / 86_400_000);
}
