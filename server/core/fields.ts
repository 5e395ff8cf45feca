import { dayOf, toDate } from '../../common/clock';
import { type Described, type Field, type FieldsOf, namesOf } from '../../common/fields';
import { cut } from '../../common/letters';
import * as shared from '../../common/sharedWords';
import { readSum } from '../../common/sums';
import { inEach, type Readable, say } from '../../common/words';
import { Refusal } from './refusal';
import { type Sql, sql } from './sql';

export { cut };

/**
 * What a phone sent: a call's `body` or `query`. Anybody can send anything, so no call uses it as it is; it reads each
 * field with the functions here:
 *
 *     const note = textIn(body, 'note', 10_000);
 *     const leg = wholeIn(body, 'leg', 1, 5) ?? 1;
 *     const period = oneOfIn(query, 'period', ['week', 'month'], 'week');
 *     const members = listIn(body, 'members', 200, idIn);
 *     const guests = listIn(body, 'guests', 20, objectIn).map((guest) => textIn(guest, 'name', 100));
 *
 * The fields of records that members write are described in `common/`; `fieldsIn` reads all of them.
 *
 * A field that is missing or empty is '' as a text, 0 as an id, false as a flag, [] as a list, null as a number or date;
 * `'note' in body` tells whether it was sent at all. What is no such value is refused: 400, in the reader's language,
 * with the field's name for the form to mark. `throw wrongField('note', words)` does the same for a feature's own rules.
 */
export type Sent = Readonly<Record<string, unknown>>;

export const unreadable = {
  am: 'የተላከው ሊነበብ አልቻለም።',
  en: 'What was sent could not be read.',
  om: 'Wanti ergame dubbifamuu hin dandeenye.',
  ti: 'እቲ ዝተላእከ ክንበብ ኣይከኣለን።',
};
const wrong = {
  long: shared.textTooLong,
  many: {
    am: 'ይህ ዝርዝር በጣም ረጅም ነው።',
    en: 'This list is too long.',
    om: "Tarreen kun baay'ee dheeraadha.",
    ti: 'እዚ ዝርዝር ኣዝዩ ነዊሕ እዩ።',
  },
  number: shared.enterNumber,
  date: {
    am: 'ቀኑ ሊነበብ አልቻለም።',
    en: 'This date could not be read.',
    om: 'Guyyaan kun dubbifamuu hin dandeenye.',
    ti: 'እዚ ዕለት ክንበብ ኣይከኣለን።',
  },
  color: shared.unknownColour,
  choice: shared.unknownChoice,
};

const notLink = (text: string): Readable => ({
  am: `«${text}» ሊንክ አይደለም።`,
  en: `“${text}” is not a link.`,
  om: `“${text}” liinkii miti.`,
  ti: `«${text}» ሊንክ ኣይኮነን።`,
});

/** Refuses because of one field, which the form then marks. */
export const wrongField = (field: string, words: Readable): Refusal => new Refusal(400, words, { [field]: words });

/** The same for several fields. */
export const wrongFields = (errors: Record<string, Readable>, status = 400): Refusal =>
  new Refusal(
    status,
    inEach((language) => [...new Set(Object.values(errors).map((words) => say(words, language)))].join(' · ')),
    errors,
  );

/** Reads the parts of a form: whoever has filled it in hears of all that is wrong at once. */
export function allOf<Parts extends object>(parts: { [Name in keyof Parts]: () => Parts[Name] }): Parts {
  const errors: Record<string, Readable> = {};
  const read = ([name, part]: [string, () => unknown]) => {
    try {
      return [name, part()];
    } catch (error) {
      if (!(error instanceof Refusal && error.errors)) throw error;
      Object.assign(errors, error.errors);
      return [name];
    }
  };
  const values = Object.fromEntries(Object.entries<() => unknown>(parts).map(read));
  if (Object.keys(errors).length) throw wrongFields(errors);
  return values as Parts;
}

/**
 * Without what PostgreSQL cannot keep: the character 0 and half an emoji, which pasted and cut texts sometimes hold; and
 * without signs that nobody sees: those that turn the direction of writing, with which one name can pose as another, and
 * those for breaking lines, with which no search finds a pasted name. Older records still hold some of these: what is
 * compared with them is compared by this.
 */
export const visible = (text: string): string =>
  text.replace(/[\0\p{Cs}\u00ad\u200b\u202a-\u202e\u2060\u2066-\u2069\ufeff]/gu, '');

/** More than any call needs. */
export const mostValues = 20_000;

/**
 * All texts of what was sent, as `visible`. What is nested deeper than any call needs would break whatever writes it as JSON
 * again, and more values than any call needs would hold up everybody.
 */
export function cleaned(sent: unknown): unknown {
  let values = 0;
  const clean = (value: unknown, depth: number): unknown => {
    if (depth > 20 || ++values > mostValues) throw new Refusal(400, unreadable);
    if (typeof value === 'string') return visible(value);
    if (typeof value !== 'object' || value === null) return value;
    if (Object.hasOwn(value, '__proto__')) throw new Refusal(400, unreadable); // nothing but an attack has it
    if (Array.isArray(value)) return value.map((each) => clean(each, depth + 1));
    return Object.fromEntries(Object.entries(value).map(([name, each]) => [visible(name), clean(each, depth + 1)]));
  };
  return clean(sent, 0);
}

/** Exactly as typed, blanks around it included: for passwords. */
export function typedIn(sent: Sent, field: string, longest: number): string {
  const value = sent[field] ?? '';
  if (typeof value === 'object') throw wrongField(field, unreadable);
  const text = String(value);
  if (text.length > longest) throw wrongField(field, wrong.long);
  return text;
}

/** What somebody wrote: a longer text is refused, so that none of it is lost. */
export const textIn = (sent: Sent, field: string, longest: number): string => typedIn(sent, field, longest).trim();

/** What a program tells, such as a device's name: a longer text is cut. */
export const cutTextIn = (sent: Sent, field: string, longest: number): string =>
  cut(textIn(sent, field, Number.POSITIVE_INFINITY), longest);

/** An address on the web. People leave out its beginning: "youtube.com/…" will do. */
export function linkIn(sent: Sent, field: string): string {
  const text = textIn(sent, field, 1000);
  const link = /^[\p{L}\p{N}-]+(\.[\p{L}\p{N}-]+)+([/?#:]|$)/u.test(text) ? `https://${text}` : text;
  if (link && !(/^https?:\/\/\S+$/i.test(link) && URL.canParse(link))) throw wrongField(field, notLink(cut(text, 40)));
  return link;
}

/** A whole number, also as text, that the database's `int` can hold unless told otherwise. */
export function wholeIn(sent: Sent, field: string, least = 0, most = 2 ** 31 - 1): number | null {
  const number = decimalIn(sent, field, least, most);
  if (number !== null && !Number.isInteger(number)) throw wrongField(field, wrong.number);
  return number;
}

/** A number, also as people type it: "1,500.50", "2500 ETB". */
export function decimalIn(sent: Sent, field: string, least = 0, most = 1e12): number | null {
  const text = textIn(sent, field, 40);
  if (!text) return null;
  const value = sent[field];
  const typed = readSum(text.replace(/^[-+]/, '')) ?? Number.NaN;
  const number = typeof value === 'number' ? value : text.startsWith('-') ? -typed : typed;
  if (!(number >= least && number <= most)) throw wrongField(field, wrong.number);
  return number;
}

/** "#D4AF37", however it was written. */
export function colorIn(sent: Sent, field: string): string {
  const color = textIn(sent, field, 20).toUpperCase();
  if (!/^(#[0-9A-F]{6})?$/.test(color)) throw wrongField(field, wrong.color);
  return color;
}

/** Never refuses: what is no id is 0, which no row has, so that the call says in its own words what it did not find. */
export function idIn(sent: Sent, field: string): number {
  const value = sent[field];
  const id = typeof value === 'string' ? Number(/^(?:user_)?(\d+)$/.exec(value)?.[1]) : value;
  return typeof id === 'number' && Number.isInteger(id) && id > 0 && id < 2 ** 31 ? id : 0;
}

export function flagIn(sent: Sent, field: string): boolean {
  const text = typedIn(sent, field, 5);
  if (!['', '0', '1', 'false', 'true'].includes(text)) throw wrongField(field, wrong.choice);
  return text === '1' || text === 'true';
}

/** A moment, as the database takes it. Without a zone it is wall-clock time in Addis Ababa. */
export function momentIn(sent: Sent, field: string): string | null {
  const text = textIn(sent, field, 40);
  if (!text) return null;
  const date = toDate(text);
  const day = /^\d{4}-\d\d-\d\d/.exec(text)?.[0];
  const exists = !day || new Date(day).toJSON()?.startsWith(day); // there is no 30 February
  if (!date || !exists || date.getUTCFullYear() < 1900 || date.getUTCFullYear() > 2200)
    throw wrongField(field, wrong.date);
  return date.toISOString();
}

/** A day, "2026-03-05". */
export function dayIn(sent: Sent, field: string): string | null {
  const moment = momentIn(sent, field);
  return moment && dayOf(new Date(moment));
}

/** The time of a day, "09:00". */
export function timeIn(sent: Sent, field: string): string | null {
  const text = textIn(sent, field, 5);
  if (text && !/^([01]\d|2[0-3]):[0-5]\d$/.test(text)) throw wrongField(field, unreadable);
  return text || null;
}

/** One of these texts, or of the keys of an object. It must be there, unless there is something to take otherwise. */
export function oneOfIn<const Choice extends string, Otherwise extends Choice | null = Choice>(
  sent: Sent,
  field: string,
  choices: readonly Choice[] | Readonly<Record<Choice, unknown>>,
  otherwise?: Otherwise,
): Choice | Otherwise {
  const text = textIn(sent, field, 100);
  if (!text && otherwise !== undefined) return otherwise;
  const known: readonly string[] = Array.isArray(choices) ? choices : Object.keys(choices);
  if (!known.includes(text)) throw wrongField(field, wrong.choice);
  return text as Choice;
}

/** The part of a list that is asked for with `limit` and `offset`, as the end of its SQL: never more than `most` rows. */
export const pageIn = (query: Sent, usual: number, most: number): Sql =>
  sql`limit ${Math.min(wholeIn(query, 'limit') || usual, most)} offset ${wholeIn(query, 'offset') ?? 0}`;

/** Fields within a field; none when it is missing. Forms with files send it as JSON text. */
export function objectIn(sent: Sent, field: string): Sent {
  const value = fromJson(sent, field) ?? {};
  if (typeof value !== 'object' || Array.isArray(value)) throw wrongField(field, unreadable);
  return value as Sent;
}

/** Each item is read by the function that reads such a field. */
export function listIn<Item>(
  sent: Sent,
  field: string,
  most: number,
  read: (sent: Sent, field: string) => Item,
): Item[] {
  const items = fromJson(sent, field) ?? [];
  if (!Array.isArray(items)) throw wrongField(field, unreadable);
  if (items.length > most) throw wrongField(field, wrong.many);
  return items.map((item) => read({ [field]: item }, field));
}

function fromJson(sent: Sent, field: string): unknown {
  const value = sent[field];
  if (typeof value !== 'string') return value;
  try {
    return value.trim() ? cleaned(JSON.parse(value)) : undefined;
  } catch {
    throw wrongField(field, unreadable);
  }
}

const readers: { [Kind in Field['kind']]: (sent: Sent, name: string, field: any) => unknown } = {
  text: (sent, name, { longest }) => textIn(sent, name, longest),
  link: linkIn,
  file: (sent, name, { longest }) => {
    const path = textIn(sent, name, longest);
    return path.startsWith('/') ? path : linkIn(sent, name);
  },
  id: (sent, name) => idIn(sent, name) || null,
  whole: (sent, name, { least, most }) => wholeIn(sent, name, least, most),
  decimal: (sent, name, { least, most }) => decimalIn(sent, name, least, most),
  count: (sent, name, { most }) => wholeIn(sent, name, 0, most) ?? 0,
  amount: (sent, name, { most }) => decimalIn(sent, name, 0, most) ?? 0,
  color: colorIn,
  flag: flagIn,
  day: dayIn,
  time: timeIn,
  moment: momentIn,
  choice: (sent, name, { choices, otherwise }) => {
    const chosen = oneOfIn(sent, name, choices.map(String), otherwise === undefined ? undefined : String(otherwise));
    return choices.find((choice: unknown) => String(choice) === chosen);
  },
  list: (sent, name, { upTo, item }) =>
    listIn(sent, name, upTo, (each, field) => readers[(item as Field).kind](each, field, item)),
  group: (sent, name, { fields }) => recordIn(objectIn(sent, name), fields),
};
const read = (sent: Sent, fields: Described, names: string[]) =>
  Object.fromEntries(names.map((name) => [name, readers[(fields[name] as Field).kind](sent, name, fields[name])]));

/** Where one of several must hold, nothing chosen says nothing. */
const isNoChoice = (value: unknown, field: Field): boolean =>
  field.kind === 'choice' && (value ?? '') === '' && !field.choices.includes('');

/** Of a record's fields those that were sent, each read as it is described; what a call doesn't mention isn't in it. */
export function fieldsIn<Fields extends Described>(sent: Sent, fields: Fields): Partial<FieldsOf<Fields>> {
  const mentioned = namesOf(fields).filter((name) => name in sent && !isNoChoice(sent[name], fields[name] as Field));
  return read(sent, fields, mentioned) as Partial<FieldsOf<Fields>>;
}

/**
 * All of them, as they are after the call: what it doesn't mention stays as it was `before`, and is empty in a new
 * record.
 */
export function recordIn<Fields extends Described>(
  sent: Sent,
  fields: Fields,
  before?: Readonly<Record<string, any>>,
): FieldsOf<Fields> {
  const names = namesOf(fields);
  if (!before) return read(sent, fields, names) as FieldsOf<Fields>;
  return {
    ...Object.fromEntries(names.map((name) => [name, before[name]])),
    ...fieldsIn(sent, fields),
  } as FieldsOf<Fields>;
}
