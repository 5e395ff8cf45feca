/** Lenient readers for what the server sends: records keep working when a field is missing or of another kind. */

export type Json = Record<string, any>;

/** What should be such a record: its names are checked where it is read, its values are not. */
export type JsonOf<Record> = { readonly [Name in keyof Record]?: any };

/** They would travel as the same text. */
export const same = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

export const isObject = (value: unknown): value is Json =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** An object; an empty one in place of anything else. */
export const toObject = (value: unknown): Json => (isObject(value) ? value : {});

/** A list of objects; anything else in it is left out. */
export const toObjects = (value: unknown): Json[] => (Array.isArray(value) ? value.filter(isObject) : []);

/** A number, or a text of digits; else 0. */
export function toIntOrZero(value: unknown): number {
  const number = typeof value === 'number' ? value : /^\s*[-+]?\d+\s*$/.test(String(value ?? '')) ? Number(value) : 0;
  return Number.isFinite(number) ? Math.trunc(number) : 0;
}

/** For figures that must be right: missing is 0, and anything but a number means that the answer cannot be trusted. */
export function trueNumber(value: unknown): number {
  if (value === undefined || value === null) return 0;
  if (typeof value !== 'number') throw new TypeError(`not a number: ${value}`);
  return value;
}
export const wholeNumber = (value: unknown): number => Math.trunc(trueNumber(value));

export function toNumber(value: unknown): number {
  const number = typeof value === 'number' ? value : Number.parseFloat(String(value ?? ''));
  return Number.isFinite(number) ? number : 0;
}

/** True for true, 1, "1" and "true". */
export const toBoolLoose = (value: unknown): boolean => value === true || ['1', 'true'].includes(String(value));

/** The text of a value; missing, null and "null" are empty. */
export function toText(value: unknown): string {
  if (value === undefined || value === null || value === 'null') return '';
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}
