import { withCalendar } from '../../common/dates';
import { monthNames as namesOfMonths, weekdayNames as namesOfWeekdays } from '../../common/dayNames';
import { appLanguage } from './language';

/** January to December, in the app's language. */
export const monthNames = (): string[] => namesOfMonths(appLanguage.code);
/** Sunday to Saturday, as `getDay` counts them; their first letters head the columns of a month. */
export const weekdayNames = (): string[] => namesOfWeekdays(appLanguage.code);

export const monthName = (date: Date): string => monthNames()[date.getMonth()] as string;
export const weekdayName = (date: Date): string => weekdayNames()[date.getDay()] as string;
const plainDate = (date: Date) => `${monthName(date)} ${date.getDate()}, ${date.getFullYear()}`;
/** "December 27, 2026" */
export const longDateText = (date: Date): string => withCalendar(plainDate(date), appLanguage.code);
/** "Sunday, December 27, 2026" */
export const weekdayAndDate = (date: Date): string => `${weekdayName(date)}, ${plainDate(date)}`;
