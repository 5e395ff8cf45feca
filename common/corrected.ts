import type { Json } from './json';

const isDay = (text: string) => /^\d{4}-\d\d-\d\d/.test(text);
/** "in_person", or a key. A single small word of the member's own ("milk") looks the same. */
const isChoice = (text: string) => /^[a-z_]+\d*$/.test(text);
/** A phone's or a payment's. */
const isNumber = (text: string) => /^(\+?[\w-]*\d[\w-]*|[A-Z-]{4,})$/.test(text);

/** All that a field holds in words. */
function textOf(value: unknown): string {
  if (typeof value === 'string') return isDay(value) ? '' : value.trim();
  return value && typeof value === 'object' ? Object.values(value).map(textOf).filter(Boolean).join(' ') : '';
}
const textsOf = (before: Json, now: Json) =>
  Object.keys(now).map((name) => ({ name, was: textOf(before[name]), is: textOf(now[name]) }));

/** Whether all words that a form has sent `before` were taken out of it. */
export function isEmptied(before: Json, now: Json): boolean {
  const texts = textsOf(before, now);
  return texts.some(({ was, is }) => was && !is) && texts.every(({ is }) => !is || isChoice(is));
}

/** How many letters must be added, taken out or replaced to make the one text of the other. */
function difference(one: string, other: string): number {
  let row = Array.from({ length: other.length + 1 }, (_, place) => place);
  for (const letter of one) {
    const next = [(row[0] as number) + 1];
    for (const [place, each] of [...other].entries()) {
      const [before, above, left] = [row[place], row[place + 1], next[place]] as [number, number, number];
      next.push(Math.min(before + (letter === each ? 0 : 1), above + 1, left + 1));
    }
    row = next;
  }
  return row.at(-1) as number;
}

/** A typing error was mended, or something added. */
function isNear(before: string, now: string): boolean {
  // The beginning of a long text tells enough.
  const [one, other] = [before, now].map((text) => text.toLowerCase().slice(0, 400)) as [string, string];
  return one.includes(other) || other.includes(one) || difference(one, other) * 3 <= Math.max(one.length, other.length);
}

/**
 * Whether a form still means the thing that it has sent `before`: "Buy mlik" becomes "Buy milk", but "Call Abebe" is
 * another one. The same phone or payment is the same thing; another number with other words beside it is not. What the
 * form `began` with says nothing.
 */
export function isCorrected(before: Json, now: Json, began: Json = {}): boolean {
  const texts = textsOf(before, now).filter(({ was, is }) => was && is);
  const changed = texts.filter(({ was, is }) => was !== is);
  const kept = texts.filter(({ name, was, is }) => was === is && !isChoice(is) && is !== textOf(began[name]));
  if (!changed.length || kept.some(({ is }) => isNumber(is))) return true;
  if (changed.some(({ is }) => isNumber(is)) && !changed.every(({ is }) => isNumber(is))) return false;
  const near = changed.filter(({ was, is }) => isNear(was, is));
  const letters = (which: typeof texts) => which.reduce((sum, { is }) => sum + is.length, 0);
  return near.length === changed.length || letters([...kept, ...near]) > letters(changed) - letters(near);
}
