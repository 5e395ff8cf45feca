const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** "Mar 5", the same in every language, as the three below. */
export const shortMonthDay = (date: Date): string => `${months[date.getMonth()]} ${date.getDate()}`;
/** "Mar 5, 2026" */
export const formatShortDate = (date: Date): string => `${shortMonthDay(date)}, ${date.getFullYear()}`;
/** "7:05 PM" */
export const formatClockTime = (date: Date): string => {
  const hour = date.getHours();
  return `${hour % 12 || 12}:${String(date.getMinutes()).padStart(2, '0')} ${hour < 12 ? 'AM' : 'PM'}`;
};
/** "Mar 5 · 7:05 PM" */
export const formatShortDateTime = (date: Date): string => `${shortMonthDay(date)} · ${formatClockTime(date)}`;
