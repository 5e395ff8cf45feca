import type { Json } from './json';

const isDay = (text: string) => /^\d{4}-\d\d-\d\d/.test(text);
/** "in_person", or a key. A single small word of the member's own ("milk") looks the same. */
const isChoice = (text: string) => /^[a-z_]+\d*$/.test(text);
/** A phone's or a payment's. */
const isNumber = (text: string) => /^(\+?[\w-]*\d[\w-]*|[A-Z-]{4,})$/.test(text);

/** All that is written in a form, each text under its place: a ticket's holder has a name and a phone. */
function textsIn(value: unknown, place = ''): [place: string, text: string][] {
  if (typeof value === 'string') return [[place, isDay(value) ? '' : value.trim()]];
  return Object.entries(value ?? {}).flatMap(([name, part]) => textsIn(part, `${place}.${name}`));
}
function textsOf(before: Json, now: Json) {
  const known = Object.entries(before).filter(([name]) => name in now);
  const [were, are] = [new Map(textsIn(Object.fromEntries(known))), new Map(textsIn(now))];
  return [...new Set([...were.keys(), ...are.keys()])].map((place) => ({
    place,
    was: were.get(place) ?? '',
    is: are.get(place) ?? '',
  }));
}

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
  const words = (text: string): string[] => text.match(/[\p{L}\p{M}\p{N}]+/gu) ?? [];
  const hasAll = (text: string, part: string) => words(part).every((word) => words(text).includes(word));
  return (
    one.includes(other) ||
    other.includes(one) ||
    hasAll(one, other) ||
    hasAll(other, one) ||
    difference(one, other) * 3 <= Math.max(one.length, other.length)
  );
}

/**
 * Whether a form still means the thing that it has sent `before`: "Buy mlik" becomes "Buy milk", but "Call Abebe" is
 * another one. The same phone or payment is the same thing; another number with other words beside it is not, unless all
 * of that are typing errors beside something that stayed. What the form `began` with says nothing.
 */
export function isCorrected(before: Json, now: Json, began: Json = {}): boolean {
  const texts = textsOf(before, now).filter(({ was, is }) => was && is);
  const changed = texts.filter(({ was, is }) => was !== is);
  const start = new Map(textsIn(began));
  const kept = texts.filter(({ place, was, is }) => was === is && !isChoice(is) && is !== start.get(place));
  // A ticket's holder may buy another one, and so a number deeper in the form says less than its own.
  if (!changed.length || kept.some(({ place, is }) => isNumber(is) && place.lastIndexOf('.') === 0)) return true;
  const near = changed.filter(({ was, is }) => isNear(was, is));
  if (changed.some(({ is }) => isNumber(is)) && !changed.every(({ is }) => isNumber(is)))
    return kept.length > 0 && near.length === changed.length;
  const letters = (which: typeof texts) => which.reduce((sum, { is }) => sum + is.length, 0);
  return near.length === changed.length || letters([...kept, ...near]) > letters(changed) - letters(near);
}
