import { inEach, type Language, languages, type Readable, say } from '../../common/words';
import type { Upload } from '../core/call';
import { changedElsewhere } from '../core/changes';
import type { Connection, Row } from '../core/database';
import { cut, decimalIn, flagIn, idIn, linkIn, type Sent, textIn, typedIn, wholeIn, wrongField } from '../core/fields';
import type { Kind } from '../core/fileKinds';
import { dropUpload, keepUpload, uploadOf } from '../core/files';
import { type Call, hashOf, type Me, post, Refusal } from '../core/http';
import type { Html } from '../core/sitePage';
import { Sql, sql } from '../core/sql';
import type { Takes } from '../core/uploads';
import { texts } from './admin.texts';

/**
 * What super admins keep on the site's pages under `/admin/`, and others where a table says so (`may`). Each feature
 * describes its tables in its own `admin.ts`, by their names in the database, and is done:
 *
 *     adminTable('video_folders', {
 *       title: { am: 'የቪድዮ ፎልደሮች', en: 'Video folders', om: 'Foolderii viidiyoo', ti: 'ፎልደር ቪድዮ' },
 *       fields: {
 *         name: { label: words.name, type: 'text', required: true },
 *         cover_url: { label: words.cover, type: 'file', kinds: ['image'], megabytes: 20 },
 *       },
 *       columns: { cover_url: true, name: true },
 *       ordered: true,
 *     });
 *
 * What only waits for a decision has no fields, but actions; they run in the call's transaction, with the row as the list
 * shows it. `details` are for what has to be read first:
 *
 *     adminTable('books', {
 *       title: …,
 *       rows: () => sql`select b.id, b.title, m.full_name as by from books b join members m on … where status = 'pending'`,
 *       columns: { title: words.title, by: words.sentBy },
 *       details: async ({ db }, book) => html`<p>${await textOf(db, book.id)}</p>`,
 *       actions: { approve: { label: words.approve, run: (call, book) => approveBook(call, book.id) } },
 *     });
 *
 * `academy/admin.ts` has texts and files in each language, and a list of its own.
 */
export interface AdminTable {
  title: Readable;
  /** Stands before the others in the menu. */
  first?: boolean;
  /** Who keeps it, where that is not super admins alone. Only rows that `rows` lists for them can be changed. */
  may?: (me: Me) => boolean;
  /** By their columns in the database. Without any, rows are neither added nor changed nor removed here. */
  fields?: Record<string, Field>;
  /** What the list shows of a row, in this order: `true` stands for a field as it is, words are the heading of anything else. */
  columns: Record<string, true | Readable | { label: Readable; choices: Record<string, Readable> }>;
  /** The list's rows with their `id`, in their order, where they are not simply those of the table. */
  rows?: (language: Language, me: Me) => Sql;
  /**
   * Rows have a `place`, and can be pushed up and down: among all, or among those that have the same in this column. The
   * list is in that order.
   */
  ordered?: true | string;
  /** Runs when somebody opens the table: makes what they need before they can add anything. */
  begin?: (db: Connection, me: Me) => Promise<unknown>;
  /** The column with whoever has added a row, where leaders have their own; those of super admins have none. */
  owner?: string;
  /** Where fields `eachLanguage` are: a table with a row for each `language`, and the column there that names the row here. */
  texts?: { table: string; of: string };
  /** Buttons beside a row, by the names that they send. */
  actions?: Record<string, Action>;
  /** How a row of the list is found, where that is not by any of the words that it shows; the text is in lower case. */
  found?: (search: string) => Sql;
  /** Stands above a row's form. Without fields a row has a page of its own with this on it, and its actions stand there. */
  details?: (reader: Reader, row: Row) => Promise<Html>;
  /** Refuses values that do not fit together, with `wrongField`. The id is 0 for a new row. */
  check?: (call: Call, id: number, values: Row) => Promise<unknown>;
  /**
   * Where more hangs on a row than its columns: stores what was filled in, or refuses it. The form shows the row as `rows`
   * has it, and none is added or removed here. `hold` locks what is always locked before such a row.
   */
  change?: {
    hold: (db: Connection) => Promise<unknown>;
    store: (call: Call, row: Row, values: Row) => Promise<unknown>;
  };
  /** Keeps an uploaded file in another way than for everybody who has its address, and sees to its removal. */
  keep?: (call: Call, upload: Upload) => Promise<string>;
}

export type Reader = Pick<Call, 'db' | 'me' | 'site' | 'language'>;
type Choices = Record<string, Readable> | ((language: Language, me: Me) => Sql);

export type Field = {
  label: Readable;
  /** In one language at least, where there are several. */
  required?: boolean;
  eachLanguage?: boolean;
  /** What the form of a new row begins with. */
  initial?: string | number | boolean;
} & (
  | { type: 'long'; longest?: number }
  /** What somebody types may be shown in other words once it is stored: `read` gives those. */
  | { type: 'text'; longest?: number; read?: (db: Connection, typed: string) => Promise<string> | string }
  /** It may have cents. */
  | { type: 'sum'; least?: number; most?: number }
  /** Of a fixed list, or of rows with a `value` and a `label`. None is stored as null. */
  | { type: 'choice'; choices: Choices }
  | { type: 'flag' | 'link' | 'color' }
  /** Its path, or nothing; with `orLink` also an address on the web. Its own name is stored in the column `nameIn`. */
  | { type: 'file'; kinds: Kind[]; megabytes: number; orLink?: boolean; nameIn?: string }
);

interface Action {
  label: Readable;
  /** For which rows there is this button. */
  of?: (row: Row) => boolean;
  /** Asks for some words beside the buttons, on the row's own page; they come as the body's `note`. */
  note?: Readable;
  run: (call: Call, row: Row) => Promise<unknown>;
}

export const tables = new Map<string, AdminTable>();

const isSuperAdmin = (me: Me): boolean => me.role === 'super_admin';
export const mayKeep = ({ may = isSuperAdmin }: AdminTable, me: Me): boolean => may(me);
export const tablesOf = (me: Me): [string, AdminTable][] =>
  [...tables]
    .filter(([, table]) => mayKeep(table, me))
    .sort(([, one], [, other]) => Number(other.first ?? false) - Number(one.first ?? false));

/** One field of the form: "title_am" for the Amharic of `title`. */
export interface Input {
  name: string;
  column: string;
  field: Field;
  language?: Language;
}

export const inputsOf = ({ fields = {} }: AdminTable): Input[] =>
  Object.entries(fields).flatMap(([column, field]) =>
    field.eachLanguage
      ? languages.map((language) => ({ name: `${column}_${language}`, column, field, language }))
      : [{ name: column, column, field }],
  );

/** Names of tables and columns, as a feature has written them. */
const named = (...names: string[]) => new Sql([names.join(', ')], []);

export const rowsOf = (name: string, table: AdminTable, { language, me }: Pick<Reader, 'language' | 'me'>): Sql =>
  table.rows?.(language, me) ??
  sql`select * from ${named(name)} order by ${named(...(table.ordered ? ['place'] : []), 'id')}`;

export async function choicesOf({ db, language, me }: Reader, choices: Choices): Promise<[string, Readable][]> {
  if (typeof choices !== 'function') return Object.entries(choices);
  return (await db.rows(choices(language, me))).map(({ value, label }) => [String(value), label]);
}

/** All that the form of a row shows, by the names of its fields. What the list leaves out, such as members' own, stays theirs. */
export async function rowOf(reader: Reader, name: string, table: AdminTable, id: number): Promise<Row | undefined> {
  const { db } = reader;
  const { texts } = table;
  if (table.change) return listedRow(reader, name, table, id);
  const row = await db.row(sql`
    select * from ${named(name)} where id = ${id} and id in (select id from (${rowsOf(name, table, reader)}) listed)`);
  if (!row || !texts) return row;
  for (const words of await db.rows(sql`select * from ${named(texts.table)} where ${named(texts.of)} = ${id}`))
    for (const [column, value] of Object.entries(words)) row[`${column}_${words.language}`] = value;
  return row;
}

/** Of a value, as the form sends it back. */
function signOf(field: Field, value: unknown): string {
  const text = String(value || value === 0 ? value : '')
    .replace(/\r\n?/g, '\n')
    .trim();
  return hashOf(field.type === 'color' ? text.toLowerCase() : text)
    .toString('hex')
    .slice(0, 16);
}
const linkOf = (value: unknown): string => (typeof value === 'string' && isLink(value) ? value : '');

/** The form carries it: what it sends back as it was shown stays as somebody else has changed it meanwhile. */
export const signsOf = (table: AdminTable, row: Row): string =>
  inputsOf(table)
    .map(({ name, field }) => [name, signOf(field, row[name]), signOf(field, linkOf(row[name]))].join(':'))
    .join(' ');
const signsIn = (body: Sent): Map<string | undefined, string[]> =>
  new Map(
    textIn(body, 'was', 20_000)
      .split(' ')
      .map((each) => each.split(':'))
      .map(([name, ...signs]) => [name, signs]),
  );

/** The same for a row that is removed, or was opened before forms carried those signs. */
export const versionOf = (table: AdminTable, row: Row): string =>
  hashOf(JSON.stringify(inputsOf(table).map(({ name }) => row[name] || ''))).toString('hex');

async function rowNow(call: Call, name: string, table: AdminTable): Promise<Row> {
  const { db, body } = call;
  await table.change?.hold(db);
  await db.rows(sql`select from ${named(name)} where id = ${idIn(body, 'id')} for update`);
  const row = await rowOf(call, name, table, idIn(body, 'id'));
  if (!row) throw new Refusal(404, texts.gone);
  return row;
}

async function unchanged(call: Call, name: string, table: AdminTable): Promise<Row> {
  const row = await rowNow(call, name, table);
  if (textIn(call.body, 'version', 100) !== versionOf(table, row)) throw new Refusal(409, texts.changed);
  return row;
}

/** Forms keep to it too: a film is not sent with a text that is then refused. */
export const longestOf = ({ type, longest }: { type: 'text' | 'long'; longest?: number }): number =>
  longest ?? (type === 'text' ? 200 : 30_000);

async function valueIn(
  call: Call,
  { name, field }: Input,
  before: unknown,
  keep: AdminTable['keep'],
): Promise<unknown> {
  const { body } = call;
  switch (field.type) {
    case 'text':
    case 'long':
      // Browsers count a new line as one sign, and send it as two.
      return textIn({ [name]: typedIn(body, name, 100_000).replace(/\r\n?/g, '\n') }, name, longestOf(field));
    case 'sum':
      return decimalIn(body, name, field.least, field.most);
    case 'flag':
      return flagIn(body, name);
    case 'link':
      return linkIn(body, name);
    case 'color': {
      const color = textIn(body, name, 20);
      if (color && !/^#[0-9a-f]{6}$/i.test(color)) throw wrongField(name, texts.notKnown);
      return color;
    }
    case 'choice': {
      const chosen = textIn(body, name, 100);
      const known = chosen && (await choicesOf(call, field.choices)).some(([value]) => value === chosen);
      if (chosen && !known) throw wrongField(name, texts.notKnown);
      return chosen || null;
    }
    case 'file': {
      const upload = uploadOf(call, name);
      if (upload) return keep ? keep(call, upload) : keepUpload(upload);
      const link = field.orLink && linkIn(body, `${name}_link`);
      if (link) return link;
      const stays = typeof before === 'string' && !(field.orLink && isLink(before)) && !flagIn(body, `${name}_gone`);
      return stays ? before : '';
    }
  }
}

export const isLink = (address: string): boolean => /^https?:/i.test(address);

/** A refusal that tells which field it is about: there may be many. */
function about({ field, language }: Input, refused: Refusal): Refusal {
  const words = inEach((reader) => {
    const label = [say(field.label, reader), language && texts.languages[language]].filter(Boolean).join(', ');
    return `${label}: ${say(refused.words, reader)}`;
  });
  return new Refusal(refused.status, words, refused.errors);
}

/** A field as it is to be stored: `now`, unless the form has changed it. What both have changed is refused once. */
async function mergedIn(call: Call, input: Input, now: unknown, signs: string[] = [], keep: AdminTable['keep']) {
  const { name, field } = input;
  const [shown, link] = signs;
  const isLeft =
    now !== undefined &&
    field.type === 'file' &&
    !uploadOf(call, name) &&
    !flagIn(call.body, `${name}_gone`) &&
    signOf(field, linkIn(call.body, `${name}_link`)) === link;
  const sent = isLeft ? now : await valueIn(call, input, now, keep);
  // A language without a row of texts has no value yet: what the form sends for it is the empty one.
  if (!shown || signOf(field, sent) === shown) return shown && now !== undefined ? now : sent;
  const value = field.type === 'text' && field.read && sent ? await field.read(call.db, String(sent)) : sent;
  const sign = signOf(field, value);
  const isElsewhere = ![shown, sign].includes(signOf(field, now));
  if (isElsewhere && !flagIn(call.body, `over_${name}`)) {
    const isRead = ['text', 'long', 'sum', 'link'].includes(field.type);
    const words = changedElsewhere(isRead ? [cut(String(now ?? ''), 100)] : []);
    throw new Refusal(409, words, { [name]: words });
  }
  return value;
}

async function valuesIn(call: Call, table: AdminTable, before: Row): Promise<Row> {
  const values: Row = {};
  const signs = signsIn(call.body);
  const inputs = inputsOf(table);
  for (const input of inputs) {
    const { name, field, language } = input;
    try {
      values[name] = await mergedIn(call, input, before[name], signs.get(name), table.keep);
    } catch (error) {
      throw error instanceof Refusal && error.errors ? about(input, error) : error;
    }
    if (field.type === 'file' && field.nameIn) {
      const column = language ? `${field.nameIn}_${language}` : field.nameIn;
      values[column] = uploadOf(call, name)?.name ?? (values[name] === before[name] ? before[column] : '');
    }
  }
  // Of a text in several languages the reader's own is the one that they see open.
  const asked = inputs.filter(({ field, language }) => field.required && (!language || language === call.language));
  for (const input of asked)
    if (!inputs.some(({ column, name }) => column === input.column && values[name]))
      throw about({ ...input, language: undefined }, wrongField(input.name, texts.required));
  return values;
}

/** The columns of one table among the values, and the same as rows that the database reads in its own types. */
function record(name: string, columns: string[], values: Row, suffix = '') {
  const row = Object.fromEntries(columns.map((column) => [column, values[column + suffix]]));
  return sql`select ${named(...columns)} from jsonb_populate_record(null::${named(name)}, ${JSON.stringify(row)}::jsonb)`;
}

async function store(db: Connection, name: string, table: AdminTable, id: number, values: Row): Promise<number> {
  const columnsOf = (each: boolean) =>
    Object.entries(table.fields ?? {})
      .filter(([, { eachLanguage = false }]) => eachLanguage === each)
      .flatMap(([column, field]) => (field.type === 'file' && field.nameIn ? [column, field.nameIn] : [column]));
  const own = columnsOf(false);
  let stored = id;
  if (!id) {
    if (table.owner) own.push(table.owner);
    if (table.ordered) {
      own.push('place');
      values.place = (await db.row(sql`select coalesce(max(place), 0) + 1 as next from ${named(name)}`))?.next;
    }
    const row = await db.row(
      sql`insert into ${named(name)} (${named(...own)}) ${record(name, own, values)} returning id`,
    );
    stored = row?.id;
  } else if (own.length)
    await db.rows(sql`update ${named(name)} set (${named(...own)}) = (${record(name, own, values)}) where id = ${id}`);

  const { texts } = table;
  const words = columnsOf(true);
  if (texts)
    for (const language of languages)
      await db.rows(sql`
        insert into ${named(texts.table)} (${named(texts.of, 'language', ...words)})
        select ${stored}::int, ${language}, row.* from (${record(texts.table, words, values, `_${language}`)}) row
        on conflict (${named(texts.of, 'language')}) do update set
          (${named(...words)}) = row(${named(...words.map((column) => `excluded.${column}`))})`);
  return stored;
}

/** Files that no row names any more. */
function drop(call: Call, table: AdminTable, before: Row, values: Row = {}) {
  const files = inputsOf(table).filter(({ field }) => field.type === 'file');
  const gone = files.map(({ name }) => before[name]).filter((path) => !files.some(({ name }) => values[name] === path));
  if (!table.keep) for (const path of gone) call.later(() => dropUpload(path));
}

async function save(call: Call, name: string, table: AdminTable): Promise<number> {
  const { body } = call;
  const before = idIn(body, 'id') || table.change ? await ('was' in body ? rowNow : unchanged)(call, name, table) : {};
  const id: number = before.id ?? 0;
  const values = await valuesIn(call, table, before);
  if (table.change) {
    await table.change.store(call, before, values);
    return id;
  }
  await table.check?.(call, id, values);
  if (table.owner && !isSuperAdmin(call.me)) values[table.owner] = call.me.id;
  drop(call, table, before, values);
  return store(call.db, name, table, id, values);
}

async function remove(call: Call, name: string, table: AdminTable): Promise<number> {
  const row = await unchanged(call, name, table);
  drop(call, table, row);
  await call.db.rows(sql`delete from ${named(name)} where id = ${row.id}`).catch((error) => {
    throw error.code === '23503' ? new Refusal(409, texts.needed) : error;
  });
  return 0;
}

async function push(call: Call, name: string, table: AdminTable, by: -1 | 1): Promise<number> {
  const { db } = call;
  const { id } = await rowNow(call, name, table);
  const within = typeof table.ordered === 'string' ? named(table.ordered) : sql`true`;
  const rows = await db.rows(sql`
    select id from ${named(name)}
    where ${within} is not distinct from (select ${within} from ${named(name)} where id = ${id}) order by place, id`);
  const ids = rows.map((row) => row.id as number);
  const at = ids.indexOf(id);
  const other = ids[at + by];
  if (at < 0 || other === undefined) return id;
  [ids[at], ids[at + by]] = [other, id];
  await db.rows(sql`
    update ${named(name)} set place = array_position(${ids}::int[], id) where id = any(${ids}::int[])`);
  return id;
}

/** A row as the list shows it. */
export const listedRow = (reader: Reader, name: string, table: AdminTable, id: number) =>
  reader.db.row(sql`select * from (${rowsOf(name, table, reader)}) row where id = ${id}`);

async function act(call: Call, name: string, table: AdminTable, action: Action): Promise<number> {
  const row = await listedRow(call, name, table, idIn(call.body, 'id'));
  if (!row || action.of?.(row) === false) throw new Refusal(409, texts.decided);
  await action.run(call, row);
  return row.id;
}

/** Where the list stood: what was searched for, and how many rows come before. */
export const listAddress = (name: string, language: Language, { search = '', from = 0 } = {}): string =>
  `/admin/${name}?${new URLSearchParams({ lang: language, ...(search && { search }), ...(from && { from: `${from}` }) })}`;

export const callOf = (name: string): `/v1/${string}` => `/v1/admin/tables/${name}.php`;

export function adminTable(name: string, table: AdminTable): void {
  tables.set(name, table);
  const add = (action: string, work: (call: Call) => Promise<number>, files?: Takes) =>
    post(
      `${callOf(name)}?action=${action}`,
      async (call) => {
        const { db, body, language } = call;
        // One change of a table at a time: each sees what the one before has left.
        await db.rows(sql`select pg_advisory_xact_lock(148, hashtext(${name}))`);
        const id = await work(call);
        const place = { search: textIn(body, 'search', 100), from: wholeIn(body, 'from') ?? 0 };
        return { success: true, page: listAddress(name, language, place) + (id ? `#row${id}` : '') };
      },
      { may: (me) => mayKeep(table, me), ...(files && { files }) },
    );

  if (table.fields) {
    const files: Takes = {};
    for (const { name, field } of inputsOf(table)) if (field.type === 'file') files[name] = field;
    add('save', (call) => save(call, name, table), files);
    if (!table.change) add('remove', (call) => remove(call, name, table));
  }
  if (table.ordered) {
    add('up', (call) => push(call, name, table, -1));
    add('down', (call) => push(call, name, table, 1));
  }
  for (const [key, action] of Object.entries(table.actions ?? {})) add(key, (call) => act(call, name, table, action));
}
