import type { Json } from '../../common/json';
import { plainSpelling } from '../../common/letters';

const isDay = (text: string) => /^\d{4}-\d\d-\d\d/.test(text);
/** "in_person", or a key. A single small word of the member's own ("milk") looks the same. */
const isChoice = (text: string) => /^[a-z_]+\d*$/.test(text);
/** Where a phone's or a payment's number stands: in the form itself, or beside one of its people. */
const isNumber = (place: string) => /\.(phones?|pay_ref|number)(\.\d+)?$/.test(place);

/** By what somebody or a payment is told from all others, where it stands in the form itself. */
const isOwn = (place: string) => place === '.username' || (isNumber(place) && place.lastIndexOf('.') === 0);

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

/** One letter wrong, too many, too few, or in the place of the next: "mlik" for "milk". */
function isMistyped(one: string, other: string): boolean {
  const shorter = Math.min(one.length, other.length);
  let start = 0;
  while (start < shorter && one[start] === other[start]) start++;
  let end = 0;
  while (end < shorter - start && one.at(-1 - end) === other.at(-1 - end)) end++;
  const [left = '', right = ''] = [one, other].map((text) => text.slice(start, text.length - end));
  const isSwapped = left.length === 2 && left === [...right].reverse().join('');
  return start + end > 0 && (Math.max(left.length, right.length) < 2 || isSwapped);
}

const wordsOf = (text: string): string[] => plainSpelling(text).match(/[\p{L}\p{M}\p{N}]+/gu) ?? [text];

/** Typing errors were mended, words added or taken out, or one replaced in a long text. */
function isNear(before: string, now: string): boolean {
  // The beginning of a long text tells enough.
  const [one, other] = [before, now].map((text) => wordsOf(text.slice(0, 400))) as [string[], string[]];
  const strange = (words: string[], known: string[]) =>
    words.filter((word) => !known.some((each) => isMistyped(word, each))).length;
  return Math.min(strange(one, other), strange(other, one)) * 8 <= Math.min(one.length, other.length);
}

/**
 * The app asks its member whether other words, after an answer that was lost, put the first ones right. Pages without a
 * script can't ask, so the server guesses whether a form still means the thing that it has sent `before`: "Buy mlik" becomes "Buy milk", but "Call Abebe" is
 * another one. The same phone, username or payment is the same thing, and so is another number where all else stays.
 * Where other words change with it, it is another thing, unless all of that was mistyped: a family's payments differ in
 * one digit, too, so nobody's first name may change. What the form `began` with says nothing, nor does a phone that
 * several people share.
 */
export function isCorrected(before: Json, now: Json, began: Json = {}): boolean {
  const texts = textsOf(before, now).filter(({ was, is }) => was && is);
  const changed = texts.filter(({ was, is }) => was !== is);
  const start = new Map(textsIn(began));
  const kept = texts.filter(
    ({ place, was, is }) => was === is && (isOwn(place) || !isChoice(is)) && is !== start.get(place),
  );
  if (!changed.length || kept.some(({ place }) => isOwn(place))) return true;
  if (kept.some(({ place }) => !isNumber(place)) && changed.every(({ place }) => isNumber(place))) return true;
  const near = changed.filter(({ was, is }) => isNear(was, is));
  if (changed.some(({ place }) => isNumber(place)))
    return changed.every(
      (text) => near.includes(text) && (isNumber(text.place) || wordsOf(text.was)[0] === wordsOf(text.is)[0]),
    );
  const letters = (which: typeof texts) =>
    which.reduce((sum, { place, is }) => sum + (isNumber(place) ? 0 : is.length), 0);
  return near.length === changed.length || letters([...kept, ...near]) > letters(changed) - letters(near);
}
