import { toDate, wallClock } from '../../common/clock';
import { type Described, type Field, type FieldsOf, namesOf } from '../../common/fields';
import { filled, inEach, type Readable, type Words } from '../../common/words';
import type { Row } from './database';
import { fieldsIn, listIn, objectIn, recordIn, type Sent, textIn, visible, wholeIn } from './fields';
import { Refusal } from './refusal';

const changedMeanwhile: Words = {
  am: 'ይህ በዚህ መካከል በሌላ ቦታ ተቀይሯል{now}። በእርስዎ ለመተካት እንደገና ያስቀምጡ።',
  en: 'This was changed elsewhere meanwhile{now}. Save again to put yours in its place.',
  om: "Kun gidduutti bakka biraatti jijjiirameera{now}. Kan keetiin bakka buusuuf irra deebi'ii olkaa'i.",
  ti: 'እዚ ኣብዚ መንጎ ኣብ ካልእ ቦታ ተቐይሩ{now}። ብናትኩም ንምትካእ ደጊምኩም ዓቅቡ።',
};

const isMoment = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/;
const quotedKinds = ['text', 'link', 'file', 'whole', 'decimal', 'count', 'amount', 'day', 'time', 'list', 'group'];

/**
 * As much of a text as a sentence can quote. Of a long one it is the part that differs from what the reader `knows`, with
 * some words around it; where that is long, too, its beginning and its end.
 */
export function changedPart(text: string, knows: string, longest = 100): string {
  const [now, before] = [[...text], [...knows]]; // no half emoji
  if (now.length <= longest) return text;
  const shorter = Math.min(now.length, before.length);
  let start = 0;
  while (start < shorter && now[start] === before[start]) start++;
  let end = 0;
  while (end < shorter - start && now.at(-1 - end) === before.at(-1 - end)) end++;
  const [from, to] = [Math.max(0, start - 20), Math.min(now.length, now.length - end + 20)];
  const part = now.slice(from, to);
  const half = longest / 2;
  const parts = part.length > longest ? [part.slice(0, half), part.slice(-half)] : [part];
  const quoted = parts.map((each) => each.join('').trim()).join(' … ');
  return `${from ? '… ' : ''}${quoted}${to < now.length ? ' …' : ''}`;
}

/** What stands there now, where a sentence can show that: no id, no file's name. */
function shown({ now, knows }: Stand, { kind }: Field): string {
  // Those in a list stand there as they are stored.
  const moment = kind === 'moment' || isMoment.test(String(now)) ? toDate(now) : undefined;
  if (moment) return wallClock(moment).slice(0, 16).replace('T', ' ');
  const isShown = quotedKinds.includes(kind) && typeof now !== 'object' && !String(now).startsWith('/');
  return isShown ? changedPart(String(now ?? ''), String(knows ?? '')) : '';
}
/** Refuses with what stands there now, as the member reads it. */
export function changedElsewhere(stand: (string | undefined)[]): Readable {
  const texts = [...new Set(stand.filter(Boolean))]; // an event begins with its first session
  const quoted = inEach((language) => {
    const [before, start, end] = ['am', 'ti'].includes(language) ? ['፦ ', '«', '»'] : [': ', '“', '”'];
    return before + texts.map((text) => start + text + end).join(', ');
  });
  return filled(changedMeanwhile, { now: texts.length ? quoted : '' });
}

/**
 * For a tick that a phone could not send at once, and which says how many seconds `ago` it was: whether the record has been
 * changed since then.
 */
export function isOvertaken({ updated_at }: Row, body: Sent): boolean {
  const ago = wholeIn(body, 'ago');
  return ago !== null && Date.parse(updated_at) > Date.now() - ago * 1000;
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

/** What a value is now, and what the form knows of it. */
interface Stand {
  now: unknown;
  knows: unknown;
}
/** Stands for what both sides have changed, each in another way. */
class Conflict {
  readonly stands: Stand[];
  constructor(...stands: Stand[]) {
    this.stands = stands;
  }
}
const isConflict = (value: unknown): value is Conflict => value instanceof Conflict;
/** All that are among these values, as one: what isn't told must not be replaced. */
function conflictIn(values: unknown[]): Conflict | undefined {
  const found = values.filter(isConflict);
  return found.length ? new Conflict(...found.flatMap(({ stands }) => stands)) : undefined;
}

/** What `now` becomes when somebody who had read `was` sends `sent`. With `over` nothing of it is refused. */
function merged(was: unknown, sent: unknown, now: unknown, over: boolean): unknown {
  if (same(sent, was) || same(sent, now)) return now;
  if (same(now, was)) return sent;
  if (Array.isArray(was) && Array.isArray(sent) && Array.isArray(now)) return mergedList(was, sent, now, over);
  if (isObject(was) && isObject(sent) && isObject(now))
    return whole(Object.entries(sent).map(([name, value]) => [name, merged(was[name], value, now[name], over)]));
  // Nothing is lost where nothing stands; and a form may have begun with what is usual there.
  return over || (now ?? '') === '' ? sent : new Conflict({ now, knows: was });
}
const whole = (fields: [string, unknown][]) =>
  conflictIn(fields.map(([, value]) => value)) ?? Object.fromEntries(fields);

const idOf = (item: unknown) => (isObject(item) && item.id) || undefined;

/** By its id, or else by what it says; the second of two that say the same is another one. */
function byKey(list: readonly unknown[]): Map<string, unknown> {
  const found = new Map<string, unknown>();
  const times = new Map<string, number>();
  for (const item of list) {
    const text = textOf(idOf(item) ?? item);
    const time = times.get(text) ?? 0;
    times.set(text, time + 1);
    found.set(`${time} ${text}`, item);
  }
  return found;
}

/** True when no place was only edited: an item of one place stands in another now. */
function isMoved(was: unknown[], list: unknown[]): boolean {
  const changed = list.map(textOf).flatMap((text, place) => (text === textOf(was[place]) ? [] : [{ text, place }]));
  const before = new Set(changed.map(({ place }) => textOf(was[place])));
  return changed.some(({ text }) => before.has(text));
}

function mergedList(was: unknown[], sent: unknown[], now: unknown[], over: boolean): unknown {
  const hasIds = [...was, ...now].some(idOf);
  // Without ids, what stands in the same place of a list that is as long as before is the same item, changed or not.
  const isAsLong = was.length === sent.length && was.length === now.length;
  const hasPlaces = was.every((item) => typeof item === 'number') || !(isMoved(was, sent) || isMoved(was, now));
  if (!hasIds && isAsLong && hasPlaces) {
    const items = was.map((item, place) => merged(item, sent[place], now[place], over));
    return conflictIn(items) ?? items;
  }
  const [before, ours, theirs] = [byKey(was), byKey(sent), byKey(now)];
  const gone = [...before.keys()].some((key) => !ours.has(key) && !theirs.has(key));
  const added = (side: Map<string, unknown>) => [...side.keys()].some((key) => !before.has(key));
  // Both have made something else of the same item.
  if (!hasIds && !over && gone && added(ours) && added(theirs)) return new Conflict();
  const kept = new Map<string, unknown>();
  for (const [key, item] of ours)
    if (!before.has(key)) kept.set(key, item);
    else if (theirs.has(key)) kept.set(key, merged(before.get(key), item, theirs.get(key), over));
    else if (!same(item, before.get(key))) kept.set(key, over ? item : new Conflict()); // changed here, removed there
  // What is new there stands behind the same one as there.
  const behind = new Map<string, unknown[]>([['', []]]);
  let last = '';
  for (const [key, item] of theirs)
    if (kept.has(key)) behind.set((last = key), []);
    else if (!before.has(key)) behind.get(last)?.push(item);
    else if (!same(item, before.get(key)) && !over) return new Conflict(); // removed here, changed there
  const items = [...(behind.get('') ?? [])];
  for (const [key, item] of kept) items.push(item, ...(behind.get(key) ?? []));
  return conflictIn(items) ?? items;
}

/** True for what an earlier try has stored, also when somebody has changed other items of that list since. */
function isStored(tried: unknown, was: unknown, now: unknown): boolean {
  if (!Array.isArray(tried) || !Array.isArray(was) || !Array.isArray(now)) return same(tried, now);
  const [ours, before, stand] = [tried, was, now].map((list) => new Set(list.map(textOf)));
  const isDone = (text: string) => ours?.has(text) === stand?.has(text);
  return [...(ours ?? []), ...(before ?? [])].every((text) => (ours?.has(text) && before?.has(text)) || isDone(text));
}

/** New items of a list have no id yet. Those that an earlier try has stored take the one that they were given. */
function withIds(sent: unknown, tried: unknown, was: unknown, now: unknown): [unknown, unknown] {
  if (!Array.isArray(sent) || !Array.isArray(tried) || !Array.isArray(was) || !Array.isArray(now)) return [sent, tried];
  const known = new Set(was.map(idOf));
  const fresh = new Map(
    now.filter((item) => !known.has(idOf(item))).map((item) => [textOf({ ...item, id: null }), item]),
  );
  const given = tried
    .filter((item) => isObject(item) && !item.id)
    .map((item) => idOf(fresh.get(textOf({ ...item, id: null }))));
  const take = (list: unknown[]) => {
    let next = 0;
    return list.map((item) =>
      isObject(item) && 'id' in item && !item.id ? { ...item, id: given[next++] ?? null } : item,
    );
  };
  return [take(sent), take(tried)];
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
 * saves again, and only that is replaced. `tried` is what it has sent before without an answer. Forms that name fields in
 * `over` replace whatever stands there: so do older apps, and those that correct what they have just made. Apps from
 * before all this just send their fields.
 *
 * Of fields that mean something `together`, none is changed by who hasn't read what the others have become.
 */
export function changesOn(now: Sent, body: Sent, fields: Described, together: readonly string[] = []): Sent {
  if (!('was' in body)) return body;
  const [sent, was, current] = [
    fieldsIn(body, fields),
    readFields(objectIn(body, 'was'), fields),
    readFields(now, fields),
  ];
  const tried = listIn(body, 'tried', 20, objectIn).map((each) => readFields(each, fields));
  const over = listIn(body, 'over', 100, (each, field) => textIn(each, field, 100));
  const seen = readFields(objectIn(body, 'seen'), fields);
  const isOurs = together.some((name) => name in was && !same(sent[name as keyof typeof sent], was[name]));
  const changes: Row = {};
  const stand: Record<string, string[]> = {};
  for (const name of Object.keys(sent).filter((name) => name in was)) {
    const now = current[name];
    let [ours, base]: unknown[] = [sent[name as keyof typeof sent], was[name]];
    for (const each of tried.filter((each) => name in each)) {
      const [withOurs, withTried] = withIds(ours, each[name], was[name], now);
      if (isStored(withTried, was[name], now)) [ours, base] = [withOurs, withTried];
    }
    const isKnown = over.includes(name) || (name in seen && same(now, seen[name]));
    // As if the form had changed it, too.
    if (isOurs && together.includes(name) && same(ours, base)) base = undefined;
    const value = merged(base, ours, now, isKnown);
    if (!isConflict(value)) changes[name] = value;
    else
      stand[name] = value.stands.map((each) =>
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

const decidedMeanwhile: Words = {
  am: 'ይህ በዚህ መካከል በሌላ ቦታ ተቀይሯል። እንደገና አይተው ይወስኑ።',
  en: 'This was changed elsewhere meanwhile. Look at it again before you decide.',
  om: "Kun gidduutti bakka biraatti jijjiirameera. Osoo hin murteessin dura irra deebi'ii ilaali.",
  ti: 'እዚ ኣብዚ መንጎ ኣብ ካልእ ቦታ ተቐይሩ። ቅድሚ ምውሳንኩም ደጊምኩም ረኣዩ።',
};

/**
 * For a tap that decides: it says how the record stood when it was shown (`was`), and is refused when that has changed
 * since. Apps from before all this say nothing.
 */
export function refuseUnseen(now: Sent, body: Sent): void {
  for (const [name, shown] of Object.entries(objectIn(body, 'was')))
    if (Object.hasOwn(now, name) && !same(shown, now[name])) throw new Refusal(409, decidedMeanwhile);
}

/** The whole record after such a call. What it doesn't mention stays; apps that send no `was` mean it to be empty. */
export const recordAfter = <Fields extends Described>(now: Sent, body: Sent, fields: Fields): FieldsOf<Fields> =>
  recordIn(changesOn(now, body, fields), fields, 'was' in body ? now : undefined);
