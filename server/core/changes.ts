import { toDate } from '../../common/clock';
import { formatShortDate } from '../../common/dates';
import { dateOfDay } from '../../common/dayNames';
import { type Described, type Field, type FieldsOf, namesOf } from '../../common/fields';
import { filled, inEach, type Readable, say, type Words } from '../../common/words';
import type { Row } from './database';
import { momentInWords } from './days';
import { fieldsIn, objectIn, recordIn, type Sent, visible } from './fields';
import { Refusal } from './refusal';

const changedMeanwhile: Words = {
  am: 'ይህ በዚህ መካከል በሌላ ቦታ ተቀይሯል{now}። በእርስዎ ለመተካት እንደገና ያስቀምጡ።',
  en: 'This was changed elsewhere meanwhile{now}. Save again to put yours in its place.',
  om: "Kun gidduutti bakka biraatti jijjiirameera{now}. Kan keetiin bakka buusuuf irra deebi'ii olkaa'i.",
  ti: 'እዚ ኣብዚ መንጎ ኣብ ካልእ ቦታ ተቐይሩ{now}። ብናትኩም ንምትካእ ደጊምኩም ዓቅቡ።',
};

const isMoment = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/;
const quotedKinds = ['text', 'link', 'file', 'whole', 'decimal', 'count', 'amount', 'time', 'list', 'group'];

/** So many letters do two texts have in common at their beginning, and then at their end. */
export function sameEnds(one: ArrayLike<string>, other: ArrayLike<string>): [start: number, end: number] {
  const shorter = Math.min(one.length, other.length);
  let [start, end] = [0, 0];
  while (start < shorter && one[start] === other[start]) start++;
  while (end < shorter - start && one[one.length - 1 - end] === other[other.length - 1 - end]) end++;
  return [start, end];
}

/**
 * As much of a text as a sentence can quote. Of a long one it is the part that differs from what the reader `knows`, with
 * some words around it; where that is long, too, its beginning and its end.
 */
function changedPart(text: string, knows: string, longest = 100): string {
  const now = [...text]; // no half emoji
  if (now.length <= longest) return text;
  const [start, end] = sameEnds(now, [...knows]);
  const [from, to] = [Math.max(0, start - 20), Math.min(now.length, now.length - end + 20)];
  const part = now.slice(from, to);
  const half = longest / 2;
  const parts = part.length > longest ? [part.slice(0, half), part.slice(-half)] : [part];
  const quoted = parts.map((each) => each.join('').trim()).join(' … ');
  return `${from ? '… ' : ''}${quoted}${to < now.length ? ' …' : ''}`;
}

/** What stands there now, where a sentence can show that: no id, no file's name. */
function shown({ now, knows }: Conflict, { kind, said }: Field): Readable {
  if (said) return (now ?? '') === '' ? '' : said(now);
  // Those in a list stand there as they are stored.
  if ((kind === 'moment' || isMoment.test(String(now))) && toDate(now))
    return momentInWords(String(now), formatShortDate);
  if (kind === 'day' && now) return inEach((language) => formatShortDate(dateOfDay(String(now)), language));
  const isShown = quotedKinds.includes(kind) && typeof now !== 'object' && !String(now).startsWith('/');
  return isShown ? changedPart(String(now ?? ''), String(knows ?? '')) : '';
}
/** Refuses with what stands there now, as the member reads it. */
function changedElsewhere(stand: Readable[]): Readable {
  const quoted = inEach((language) => {
    const texts = new Set(stand.map((words) => say(words, language)).filter(Boolean)); // an event begins with its first session
    const [before, start, end] = ['am', 'ti'].includes(language) ? ['፦ ', '«', '»'] : [': ', '“', '”'];
    return texts.size ? before + [...texts].map((text) => start + text + end).join(', ') : '';
  });
  return filled(changedMeanwhile, { now: quoted });
}

const isObject = (value: unknown): value is Row => typeof value === 'object' && value !== null && !Array.isArray(value);

/** A value as one text, by which two are compared: forms know a moment to its minute, and stored fields have another order. */
const textOf = (value: unknown): string =>
  visible(
    JSON.stringify(value ?? null, (_, part) =>
      isObject(part) ? Object.fromEntries(Object.entries(part).sort()) : isMoment.test(part) ? part.slice(0, 16) : part,
    ),
  );
const same = (one: unknown, other: unknown): boolean => one === other || textOf(one) === textOf(other);

/** What both sides have changed, each in another way: as it is now, and as the form knows it. Neither of what is gone. */
interface Conflict {
  now?: unknown;
  knows?: unknown;
}

/**
 * What `now` becomes when somebody who had read `was` sends `sent`. Where both have changed the same thing it is what was sent:
 * that counts only for who knows how it stands, all others are told of the `conflicts`.
 */
function merged(was: unknown, sent: unknown, now: unknown, conflicts: Conflict[], isItem = false): unknown {
  if (same(sent, was) || same(sent, now)) return now;
  if (same(now, was)) return sent;
  if (Array.isArray(was) && Array.isArray(sent) && Array.isArray(now)) return mergedList(was, sent, now, conflicts);
  if (isObject(was) && isObject(sent) && isObject(now)) {
    // An item without an id may have become another one on each side: then no field of one stands beside those of the other.
    const before = isItem && !('id' in was) ? {} : was;
    const fields = Object.entries(sent);
    return Object.fromEntries(fields.map(([name, value]) => [name, merged(before[name], value, now[name], conflicts)]));
  }
  // Nothing is lost where nothing stands; and a form may have begun with what is usual there.
  if ((now ?? '') !== '') conflicts.push({ now, knows: was });
  return sent;
}

/** The same for what means nothing by itself: there is nothing to join, and what was emptied is changed, too. */
function chosen(was: unknown, sent: unknown, now: unknown, conflicts: Conflict[]): unknown {
  if (same(sent, now)) return now;
  if (!same(now, was)) conflicts.push({ now, knows: was });
  return sent;
}

const idOf = (item: unknown) => (isObject(item) && item.id) || undefined;
const wordsOf = (item: unknown) => textOf(isObject(item) ? { ...item, id: null } : item);

/** The place of an item that wasn't there before. None follows it. */
const isNew = -2;
/**
 * Which item of `was` each one of a list is, by its place there. What had an id has it still. What had none may have been
 * given one since: it is known by its words or, when those were changed, by standing behind the same one as before.
 */
function placesIn(was: unknown[], list: unknown[]): number[] {
  const free = new Set(was.keys());
  const take = (place = isNew) => (free.delete(place) ? place : isNew);
  const marked = new Map<unknown, number[]>();
  for (const [place, item] of was.entries()) {
    const mark = idOf(item) ?? wordsOf(item);
    const places = marked.get(mark) ?? [];
    places.push(place);
    marked.set(mark, places);
  }
  const places = list.map((item) => {
    const known = marked.get(idOf(item)) ?? marked.get(wordsOf(item));
    return take(known?.find((place) => free.has(place)));
  });
  let last = -1;
  for (const [at, place] of places.entries()) {
    if (place === isNew && !idOf(was[last + 1])) places[at] = take(last + 1);
    last = places[at] as number;
  }
  return places;
}

function mergedList(was: unknown[], sent: unknown[], now: unknown[], conflicts: Conflict[]): unknown[] {
  const [ours, theirs] = [placesIn(was, sent), placesIn(was, now)];
  const isChanged = (item: unknown, place: number) => wordsOf(item) !== wordsOf(was[place]);
  const items: { place: number; item: unknown }[] = [];
  for (const [at, place] of ours.entries()) {
    const item = sent[at];
    const there = theirs.indexOf(place);
    if (place === isNew) items.push({ place, item });
    else if (there >= 0) items.push({ place, item: merged(was[place], item, now[there], conflicts, true) });
    else if (isChanged(item, place)) {
      items.push({ place, item });
      conflicts.push({}); // removed there
    }
  }
  const byWords = new Map(items.filter(({ item }) => !idOf(item)).map((each) => [wordsOf(each.item), each]));
  let end = 0;
  for (const [at, place] of theirs.entries()) {
    const item = now[at];
    // What both have added stands once: the form may come again, because its answer was lost.
    const here = place === isNew ? byWords.get(wordsOf(item)) : items.find((each) => each.place === place);
    if (here) end = items.indexOf(here) + 1;
    if (place === isNew && here) here.item = item;
    else if (place === isNew) items.splice(end++, 0, { place, item });
    else if (!ours.includes(place) && isChanged(item, place)) conflicts.push({}); // removed here
  }
  return items.map(({ item }) => item);
}

/** A record's fields as calls read them; one that is kept but wouldn't be accepted today stays as it is. */
function readFields(sent: Sent, fields: Described): Row {
  const read = (name: string) => {
    try {
      return (fieldsIn(sent, { [name]: fields[name] as Field }) as Row)[name] ?? null;
    } catch {
      return sent[name];
    }
  };
  const mentioned = namesOf(fields).filter((name) => Object.hasOwn(sent, name));
  return Object.fromEntries(mentioned.map((name) => [name, read(name)]));
}

/**
 * What a form sends, put upon the record as it is by `now`. Members have two phones, and leaders edit the same events, so
 * a form sends only what differs from what it began with, and how that was (`was`); the app's half is `Edit`. What only
 * the form has changed is stored, what only somebody else has changed stays, and lists are joined item by item. What both
 * have changed is refused, with what stands there now: the form sends that back as `seen` once its member has read it and
 * saves again, and only that is replaced. Apps from before all this just send their fields.
 *
 * Of fields that mean something `together`, none is changed by who hasn't read what the others have become.
 */
export function changesOn(now: Sent, body: Sent, fields: Described, together: readonly string[] = []): Sent {
  if (!('was' in body)) return body;
  const sent: Row = fieldsIn(body, fields);
  const current = readFields(now, fields);
  const was = readFields(objectIn(body, 'was'), fields);
  const seen = readFields(objectIn(body, 'seen'), fields);
  const isChanged = (name: string) => name in was && !same(sent[name], was[name]);
  const areOurs = together.some(isChanged);
  const changes: Row = {};
  const stand: Record<string, Readable[]> = {};
  for (const name of Object.keys(sent).filter((name) => name in was)) {
    const isKnown = name in seen && same(current[name], seen[name]);
    const merge = areOurs && together.includes(name) ? chosen : merged;
    const conflicts: Conflict[] = [];
    const value = merge(was[name], sent[name], current[name], conflicts);
    if (isKnown || !conflicts.length) changes[name] = value === current[name] ? (now[name] ?? value) : value;
    else
      stand[name] = conflicts.map((each) =>
        // Told once more, it is what has come since.
        shown(typeof seen[name] === 'string' ? { ...each, knows: seen[name] } : each, fields[name] as Field),
      );
  }
  const names = Object.keys(stand);
  if (!names.length) return { ...body, ...changes };
  // Forms without a place for each field show the sentence about all of them.
  const errors = Object.fromEntries(names.map((name) => [name, changedElsewhere(stand[name] ?? [])]));
  const stands = Object.fromEntries(names.map((name) => [name, current[name]]));
  throw new Refusal(409, changedElsewhere(Object.values(stand).flat()), errors, stands);
}

export const lookAgain: Words = {
  am: 'ይህ በዚህ መካከል በሌላ ቦታ ተቀይሯል። እንደገና አይተው ይወስኑ።',
  en: 'This was changed elsewhere meanwhile. Look at it again before you decide.',
  om: "Kun gidduutti bakka biraatti jijjiirameera. Osoo hin murteessin dura irra deebi'ii ilaali.",
  ti: 'እዚ ኣብዚ መንጎ ኣብ ካልእ ቦታ ተቐይሩ። ቅድሚ ምውሳንኩም ደጊምኩም ረኣዩ።',
};

/** Whether something has changed since it was read as it `was`, or `seen` after that. Apps from before don't say how. */
export const isChangedSince = (was: Sent, now: Sent, seen: Sent = {}): boolean =>
  Object.entries(was).some(
    ([name, shown]) =>
      Object.hasOwn(now, name) && ![shown, seen[name] ?? shown].some((known) => same(known, now[name])),
  );

/**
 * For a tap that decides: it says how the record stood when it was shown (`was`, or `seen` where an earlier tap may not
 * have arrived), and is refused when that has changed since, with what `stands` there where the next tap is to build on it.
 */
export function refuseUnseen(now: Sent, body: Sent, words: Readable = lookAgain, stands?: Row): void {
  if (isChangedSince(objectIn(body, 'was'), now, objectIn(body, 'seen'))) throw new Refusal(409, words, {}, stands);
}

/** The whole record after such a call. What it doesn't mention stays; apps that send no `was` mean it to be empty. */
export const recordAfter = <Fields extends Described>(now: Sent, body: Sent, fields: Fields): FieldsOf<Fields> =>
  recordIn(changesOn(now, body, fields), fields, 'was' in body ? now : undefined);
