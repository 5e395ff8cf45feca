import { toDate, wallClock } from '../../common/clock';
import { choice, color, type Described, decimal, flag, group, id, link, list, moment, text } from '../../common/fields';
import { inEach, type Language, languages, type Readable, say } from '../../common/words';
import type { Upload } from '../core/call';
import { changesOn, isChangedSince, lookAgain } from '../core/changes';
import type { Connection, Row } from '../core/database';
import { momentInWords } from '../core/days';
import { flagIn, idIn, linkIn, recordIn, type Sent, textIn, wholeIn, wrongField } from '../core/fields';
import type { Kind } from '../core/fileKinds';
import { dropUpload, keepUpload, uploadOf } from '../core/files';
import { type Call, type Me, post, Refusal } from '../core/http';
import { checkOwnPassword, passwordIn } from '../core/passwords';
import { hasText } from '../core/search';
import type { Html } from '../core/sitePage';
import { assigned, columns, putInto, type Sql, sql, valuesOf } from '../core/sql';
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
  /** Fields that mean something only together: who changes one of them has to know the others. */
  together?: string[];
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
  /** Said of a row that has to stay, where it isn't enough to delete first what needs it. */
  needed?: Readable;
  /** Buttons beside a row, by the names that they send. */
  actions?: Record<string, Action>;
  /** How a row of the list is found, where that is not by any of the words that it shows. */
  found?: (search: string) => Sql;
  /** Stands above a row's form. Without fields a row has a page of its own with this on it, and its actions stand there. */
  details?: (reader: Reader, row: Row) => Promise<Html>;
  /** Refuses values that do not fit together, with `wrongField`. The id is 0 for a new row. */
  check?: (call: Call, id: number, values: Row) => Promise<unknown>;
  /**
   * Where more hangs on a row than its columns: `store` saves what was filled in, and its files, as the app's own call does,
   * and returns the id of a new row. The form shows the row as `rows` has it. `hold` locks what is always locked before such
   * a row. `remove` returns what to say where a row has to stay; without it none is added or removed here.
   */
  change?: {
    hold?: (db: Connection) => Promise<unknown>;
    store: (call: Call, row: Row, values: Row) => Promise<unknown>;
    remove?: (call: Call, row: Row) => Promise<Refusal | undefined>;
    /**
     * Asks for the admin's own password, for changes that an open browser alone must not do. `store` sees whether it
     * was given, as `ownPassword`.
     */
    password?: Readable;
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
  /** Only the form of a new row has it. */
  once?: boolean;
} & (
  | { type: 'long'; longest?: number }
  /** What somebody types may be shown in other words once it is stored: `read` gives those. */
  | { type: 'text'; longest?: number; read?: (db: Connection, typed: string) => Promise<string> | string }
  /** It may have cents. */
  | { type: 'sum'; least?: number; most?: number }
  /** Of a fixed list, or of rows with a `value` and a `label`. None is stored as null. */
  | { type: 'choice'; choices: Choices }
  | { type: 'flag' | 'link' | 'color' | 'moment' }
  /** What a row has several of, each with its `id`. Those without any words or numbers aren't there. */
  | { type: 'list'; fields: Record<string, Field>; most: number }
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

/** Where the form asks for the admin's own password. A wrong one is refused before anything is stored. */
export const ownPassword = 'own_password';

const isSuperAdmin = (me: Me): boolean => me.role === 'super_admin';
export const mayKeep = ({ may = isSuperAdmin }: AdminTable, me: Me): boolean => may(me);
export const tablesOf = (me: Me): [string, AdminTable][] =>
  [...tables]
    .filter(([, table]) => mayKeep(table, me))
    .sort(([, one], [, other]) => Number(other.first ?? false) - Number(one.first ?? false));

/** Whether all rows are there already, and none comes or goes here. */
export const isFixed = ({ change }: AdminTable): boolean => change !== undefined && !change.remove;

/** One field of the form: "title_am" for the Amharic of `title`. */
export interface Input {
  name: string;
  column: string;
  field: Field;
  language?: Language;
}

/** Those of a new row, or of this one. */
export const inputsOf = ({ fields = {} }: Pick<AdminTable, 'fields'>, row?: Row): Input[] =>
  Object.entries(fields)
    .filter(([, { once }]) => !(once && row?.id))
    .flatMap(([column, field]) =>
      field.eachLanguage
        ? languages.map((language) => ({ name: `${column}_${language}`, column, field, language }))
        : [{ name: column, column, field }],
    );
/** Of one thing in a list, by its place there. */
export const partsOf = (name: string, { fields }: Field & { type: 'list' }, place: number): Input[] =>
  Object.entries(fields).map(([column, field]) => ({ name: `${name}_${place}_${column}`, column, field }));

const rowsOf = (name: string, table: AdminTable, { language, me }: Pick<Reader, 'language' | 'me'>): Sql =>
  table.rows?.(language, me) ??
  sql`select * from ${columns([name])} order by ${columns(table.ordered ? ['place', 'id'] : ['id'])}`;

/** Those of them that the list shows while somebody searches, and the one that was just saved: it may be in other words now. */
export const foundIn = (
  name: string,
  table: AdminTable,
  reader: Pick<Reader, 'language' | 'me'>,
  search: string,
  saved = 0,
): Sql =>
  sql`select * from (${rowsOf(name, table, reader)}) row
    where ${(search && table.found?.(search)) || hasText(sql`row::text`, search)} or id = ${saved}`;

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
    select * from ${columns([name])} where id = ${id} and id in (select id from (${rowsOf(name, table, reader)}) listed)`);
  if (!row || !texts) return row;
  for (const words of await db.rows(sql`select * from ${columns([texts.table])} where ${columns([texts.of])} = ${id}`))
    for (const [column, value] of Object.entries(words)) row[`${column}_${words.language}`] = value;
  return row;
}

/** "2026-03-05T19:00" by the clock in Addis Ababa, as browsers have it in a field. */
export function momentShown(value: unknown): string {
  const moment = toDate(value);
  return moment ? wallClock(moment).slice(0, 16) : '';
}

async function rowNow(call: Call, name: string, table: AdminTable): Promise<Row> {
  const { db, body } = call;
  await table.change?.hold?.(db);
  await db.rows(sql`select from ${columns([name])} where id = ${idIn(body, 'id')} for update`);
  const row = await rowOf(call, name, table, idIn(body, 'id'));
  if (!row) throw new Refusal(404, texts.gone);
  return row;
}

/** Forms keep to it too: a film is not sent with a text that is then refused. */
export const longestOf = ({ type, longest }: { type: 'text' | 'long'; longest?: number }): number =>
  longest ?? (type === 'text' ? 200 : 30_000);

/** A form's fields, as records describe theirs. */
async function described(reader: Reader, inputs: Input[]): Promise<Described> {
  const fields = inputs.map(async ({ name, field }) => [name, await describedAs(reader, field)]);
  return Object.fromEntries(await Promise.all(fields));
}
async function describedAs(reader: Reader, field: Field): Promise<Described[string]> {
  switch (field.type) {
    case 'text':
    case 'long':
      return text(longestOf(field));
    case 'sum':
      return decimal(field.least, field.most);
    case 'choice': {
      const choices = Object.fromEntries(await choicesOf(reader, field.choices));
      return { ...choice(['', ...Object.keys(choices)]), said: (value) => choices[String(value)] ?? '' };
    }
    case 'list':
      return list(field.most, group({ id: id(), ...(await described(reader, inputsOf(field))) }));
    case 'file':
      return text(1000);
    case 'moment':
      return { ...moment(), said: (value) => momentInWords(String(value)) };
    default:
      return { flag, link, color }[field.type]();
  }
}

async function itemsIn(call: Call, name: string, field: Field & { type: 'list' }): Promise<Row[]> {
  const { body } = call;
  const items: Row[] = [];
  for (let place = 0; `${name}_${place}_id` in body && place < field.most; place++) {
    if (flagIn(body, `${name}_${place}_gone`)) continue;
    const parts = partsOf(name, field, place);
    const values: Row = recordIn(body, await described(call, parts));
    const isThere = parts.some(({ name, field: { type } }) => type !== 'flag' && (values[name] ?? '') !== '');
    const item = Object.fromEntries(parts.map(({ name, column }) => [column, values[name]]));
    if (isThere) items.push({ id: body[`${name}_${place}_id`], ...item });
  }
  return items;
}

/** A new file, or what the form `knows` of it. */
async function fileIn(call: Call, { keep, change }: AdminTable, { name, field }: Input, knows = ''): Promise<string> {
  const upload = uploadOf(call, name);
  // What more hangs on a row than its columns is stored in its own way, and its files, too.
  if (upload) return change ? upload.name : keep ? keep(call, upload) : keepUpload(upload);
  const isAddress = field.type === 'file' && field.orLink === true;
  const isGone = (isAddress && isLink(knows)) || flagIn(call.body, `${name}_gone`);
  return (isAddress && linkIn(call.body, `${name}_link`)) || (isGone ? '' : knows);
}

export const isLink = (address: string): boolean => /^https?:/i.test(address);

/** A refusal that tells which fields it is about: there may be many. What is missing may be given in any language. */
function about(inputs: Input[], { status, words, errors = {}, stands }: Refusal): Refusal {
  const isMeant = ({ name }: Input) => Object.keys(errors).some((wrong) => `${wrong}_`.startsWith(`${name}_`));
  const told = inEach((reader) => {
    const labels = inputs
      .filter(isMeant)
      .flatMap(({ field, language }) => [
        say(field.label, reader),
        words !== texts.required && language && texts.languages[language],
      ]);
    return `${labels.filter(Boolean).join(', ')}: ${say(words, reader)}`;
  });
  return new Refusal(status, told, errors, stands);
}

/** The row as it is to be stored. What others have changed since the form has read it stays, or is told. */
async function valuesIn(call: Call, table: AdminTable, before: Row, known?: Row): Promise<Row> {
  const { db, body, language } = call;
  const inputs = inputsOf(table, before);
  const fields = await described(call, inputs);
  const typed: Row = { ...body };
  for (const input of inputs) {
    const { name, field } = input;
    if (field.type === 'list') typed[name] = await itemsIn(call, name, field);
    if (field.type === 'file') typed[name] = await fileIn(call, table, input, (known ?? before)[name]);
    if (field.type === 'text' && field.read) typed[name] = await field.read(db, textIn(body, name, longestOf(field)));
  }
  const own = recordIn(typed, fields);
  const knows = known && { was: known, seen: body.seen };
  const merged: Sent = changesOn(before, { ...own, ...knows }, fields, table.together);
  const values: Row = {};
  for (const { name, field, language } of inputs) {
    values[name] = field.type === 'choice' && merged[name] === '' ? null : merged[name];
    if (field.type === 'file' && field.nameIn) {
      const column = language ? `${field.nameIn}_${language}` : field.nameIn;
      values[column] = uploadOf(call, name)?.name ?? (values[name] === before[name] ? before[column] : '');
    }
  }
  // Of a text in several languages the reader's own is the one that they see open.
  const asked = inputs.filter(({ field, language: of }) => field.required && (!of || of === language));
  for (const input of asked)
    if (!inputs.some(({ column, name }) => column === input.column && (values[name] || values[name] === 0)))
      throw wrongField(input.name, texts.required);
  return values;
}

async function store(db: Connection, name: string, table: AdminTable, id: number, values: Row): Promise<number> {
  const columnsOf = (each: boolean) =>
    Object.entries(table.fields ?? {})
      .filter(([, { eachLanguage = false }]) => eachLanguage === each)
      .flatMap(([column, field]) => (field.type === 'file' && field.nameIn ? [column, field.nameIn] : [column]));
  const own = Object.fromEntries(columnsOf(false).map((column) => [column, values[column]]));
  const owner = table.owner && { [table.owner]: values[table.owner] };
  const place = table.ordered && { place: sql`(select coalesce(max(place), 0) + 1 from ${columns([name])})` };
  const stored = (await db.row(putInto(name, id, {}, own, { ...owner, ...place })))?.id;

  const { texts } = table;
  const names = columnsOf(true);
  if (texts)
    for (const language of languages) {
      const words = Object.fromEntries(names.map((column) => [column, values[`${column}_${language}`]]));
      await db.rows(sql`
        insert into ${columns([texts.table])} (${columns([texts.of, 'language', ...names])})
        values (${stored}, ${language}, ${valuesOf(words, names)})
        on conflict (${columns([texts.of, 'language'])}) do update set ${assigned(words)}`);
    }
  return stored;
}

/** Files that no row names any more. */
function drop(call: Call, table: AdminTable, before: Row, values: Row = {}) {
  const files = inputsOf(table).filter(({ field }) => field.type === 'file');
  const gone = files.map(({ name }) => before[name]).filter((path) => !files.some(({ name }) => values[name] === path));
  if (!table.keep) for (const path of gone) call.later(() => dropUpload(path));
}

async function save(call: Call, name: string, table: AdminTable): Promise<number> {
  const { db, me, body } = call;
  const before = idIn(body, 'id') || isFixed(table) ? await rowNow(call, name, table) : {};
  const form = textIn(body, 'client_id', 100);
  const known = before.id && (await knownBy(call, name, form));
  const values = await valuesIn(call, table, before, known).catch((error) => {
    throw error instanceof Refusal && error.errors ? about(inputsOf(table), error) : error;
  });
  let id: number = before.id ?? 0;
  if (table.change) {
    const made = await table.change.store(call, before, values);
    id ||= Number(made);
  } else {
    await table.check?.(call, id, values);
    if (table.owner && !isSuperAdmin(me)) values[table.owner] = me.id;
    drop(call, table, before, values);
    id = await store(db, name, table, id, values);
  }
  // When its answer was lost, the form comes again. What it has changed may stand there in other words than it was sent, but
  // what it has added to a list still has no id in the form.
  const after = (await rowOf(call, name, table, id)) ?? values;
  const changed = Object.entries(after)
    .filter(([name]) => name in values && values[name] !== before[name])
    .map(([name, value]) => [name, Array.isArray(value) ? values[name] : value]);
  if (form) await noteKnown(call, name, form, Object.fromEntries(changed));
  return id;
}

async function remove(call: Call, name: string, table: AdminTable): Promise<number | Refusal> {
  const row = await rowNow(call, name, table);
  const known = await knownBy(call, name, textIn(call.body, 'version', 100));
  // What the list counts hangs on it, where more does than its columns.
  const names = table.change ? Object.keys(row) : inputsOf(table).map((input) => input.name);
  const now = Object.fromEntries(names.map((column) => [column, row[column]]));
  if (!known || isChangedSince(known, now)) throw new Refusal(409, texts.changed);
  if (table.change?.remove) return (await table.change.remove(call, row)) ?? 0;
  drop(call, table, row);
  await call.db.rows(sql`delete from ${columns([name])} where id = ${row.id}`).catch((error) => {
    throw error.code === '23503' ? new Refusal(409, table.needed ?? texts.needed) : error;
  });
  return 0;
}

async function push(call: Call, name: string, table: AdminTable, by: -1 | 1): Promise<number> {
  const { db, body } = call;
  const { id } = await rowNow(call, name, table);
  const within = typeof table.ordered === 'string' ? columns([table.ordered]) : sql`true`;
  const rows = await db.rows(sql`
    select id from ${columns([name])}
    where ${within} is not distinct from (select ${within} from ${columns([name])} where id = ${id}) order by place, id`);
  const ids = rows.map((row) => row.id as number);
  const found = new Set(
    (await db.rows(foundIn(name, table, call, textIn(body, 'search', 100), id))).map((row) => row.id),
  );
  const seen = ids.filter((each) => found.has(each));
  const next = seen[seen.indexOf(id) + by];
  if (!next) return id;
  ids.splice(ids.indexOf(next), 0, ...ids.splice(ids.indexOf(id), 1));
  await db.rows(sql`
    update ${columns([name])} set place = array_position(${ids}::int[], id) where id = any(${ids}::int[])`);
  return id;
}

/** A row as the list shows it. */
export const listedRow = (reader: Reader, name: string, table: AdminTable, id: number) =>
  reader.db.row(sql`select * from (${rowsOf(name, table, reader)}) row where id = ${id}`);

async function act(call: Call, name: string, table: AdminTable, action: Action): Promise<number> {
  const row = await listedRow(call, name, table, idIn(call.body, 'id'));
  if (!row) throw new Refusal(409, lookAgain);
  // What is done already was tapped twice: the list shows how it stands.
  if (action.of?.(row) !== false) await action.run(call, row);
  return row.id;
}

/**
 * Where the list stood: what was searched for, and how many rows come before; and the `form` that leads back to it, with the
 * row that it has `saved`.
 */
export function listAddress(name: string, language: Language, place: Row = {}): string {
  const { search, from, form, saved } = place;
  const said = Object.entries({ lang: language, search, from, form, saved }).filter(([, value]) => value);
  return `/admin/${name}?${new URLSearchParams(said.map(([key, value]) => [key, String(value)]))}`;
}

/**
 * What a form has read of its row, or stored there itself. It may be long, and is kept here under the form's `client_id`: all
 * else that stands in the row by the time it is saved was changed by others.
 */
const knownBy = async ({ db, me }: Reader, name: string, form: string): Promise<Row | undefined> =>
  (await db.row(sql`select knows from written where ${isOf(me, name, form)}`))?.knows ?? undefined;

export const noteKnown = ({ db, me }: Pick<Reader, 'db' | 'me'>, name: string, form: string, row: Row) =>
  db.rows(sql`
    insert into written (member_id, client_id, path, knows)
    values (${me.id}, ${form}, ${saveOf(name)}, ${JSON.stringify(row)}::jsonb)
    on conflict (member_id, client_id, path) do update set knows = coalesce(written.knows, '{}') || excluded.knows`);

/** Whoever has come back from a form has heard that it was stored: what they write in it next is another thing. */
export const forgetForm = (db: Connection, me: Me, name: string, form: string) =>
  db.rows(sql`update written set record_id = null where ${isOf(me, name, form)}`);

export const callOf = (name: string): `/v1/${string}` => `/v1/admin/tables/${name}.php`;
const saveOf = (name: string) => `${callOf(name)}?action=save`;
const isOf = (me: Me, name: string, form: string) =>
  sql`member_id = ${me.id} and client_id = ${form} and path = ${saveOf(name)}`;

export function adminTable(name: string, table: AdminTable): void {
  tables.set(name, table);
  const add = (action: string, work: (call: Call) => Promise<number | Refusal>, options = {}) =>
    post(
      `${callOf(name)}?action=${action}`,
      async (call) => {
        const { db, body, language } = call;
        // One change of a table at a time: each sees what the one before has left.
        await db.rows(sql`select pg_advisory_xact_lock(148, hashtext(${name}))`);
        const id = await work(call);
        if (id instanceof Refusal) return id;
        const form = textIn(body, 'client_id', 100);
        const search = textIn(body, 'search', 100);
        const place = { search, from: wholeIn(body, 'from'), form, saved: action === 'save' && search && id };
        return { success: true, id, page: listAddress(name, language, place) + (id ? `#row${id}` : '') };
      },
      { may: (me) => mayKeep(table, me), ...options },
    );

  if (table.fields) {
    const files: Takes = {};
    for (const { name, field } of inputsOf(table)) if (field.type === 'file') files[name] = field;
    const prepare = async (call: Call) => {
      if (passwordIn(call.body, ownPassword)) await checkOwnPassword(call, ownPassword);
    };
    add('save', (call) => save(call, name, table), {
      files,
      makes: { id: ({ id }: Row) => id },
      ...(table.change?.password && { prepare }),
    });
    if (!isFixed(table)) add('remove', (call) => remove(call, name, table));
  }
  if (table.ordered) {
    add('up', (call) => push(call, name, table, -1));
    add('down', (call) => push(call, name, table, 1));
  }
  for (const [key, action] of Object.entries(table.actions ?? {})) add(key, (call) => act(call, name, table, action));
}
