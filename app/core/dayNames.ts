import { withCalendar } from '../../common/dates';
import { monthNames as namesOfMonths, weekdayNames as namesOfWeekdays } from '../../common/dayNames';
import { appLanguage } from './language';

/** January to December, in the app's language. */
export const monthNames = (): string[] => namesOfMonths(appLanguage.code);
/** Sunday to Saturday, as `getDay` counts them; their first letters head the columns of a month. */
export const weekdayNames = (): string[] => namesOfWeekdays(appLanguage.code);

export const monthName = (date: Date): string => monthNames()[date.getMonth()] as string;
export const weekdayName = (date: Date): string => weekdayNames()[date.getDay()] as string;
/** "December 27, 2026" */
export const longDateText = (date: Date): string =>
  withCalendar(`${monthName(date)} ${date.getDate()}, ${date.getFullYear()}`, appLanguage.code);
