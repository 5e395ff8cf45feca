/** Moments, as they travel and are stored: wall-clock time in Addis Ababa, where nothing else is said. */

/**
 * ISO text, date and time apart by a blank, epoch seconds or milliseconds. A text without a zone is wall-clock time in
 * Addis Ababa; a date alone is that day's beginning there.
 */
export function toDate(value: unknown): Date | undefined {
  if (value === undefined || value === null || value === '') return undefined;
  const text = String(value).trim();
  const isReal = (date: Date) => (Number.isNaN(date.getTime()) ? undefined : date);
  if (/^\d{9,}$/.test(text)) return isReal(new Date(Number(text) * (text.length > 11 ? 1 : 1000)));
  const match = /^(\d{4}-\d\d-\d\d)(?:[T ](\d\d:\d\d(?::\d\d(?:\.\d+)?)?))?\s*(Z|[-+]\d\d:?\d\d)?$/.exec(text);
  if (!match) return undefined;
  const zone = match[3] ? match[3].replace(/^([-+]\d\d)(\d\d)$/, '$1:$2') : '+03:00';
  return isReal(new Date(`${match[1]}T${match[2] ?? '00:00'}${zone}`));
}

/** The other way round: what the server reads as this moment, "2026-03-05T19:00:00" by the clock in Addis Ababa. */
export const wallClock = (date: Date): string => new Date(date.getTime() + 3 * 3_600_000).toISOString().slice(0, 19);
/** The day that it is there then, "2026-03-05". */
export const dayOf = (date = new Date()): string => wallClock(date).slice(0, 10);
