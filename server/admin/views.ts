/*
 * Turns the admin tables' descriptions and their rows into pages: sign-in, menu, lists, a row to
 * read before deciding, and the form that edits a row. Nothing is stored here; the database is
 * only asked for the choices of a field. The forms and `tables.ts` agree by input names: endings
 * such as `_gone`, `_link` and `_0_id` are read back there when a form is saved, so both sides
 * have to change together. Where the list stood travels along as `search` and `from`, in addresses
 * and hidden inputs, so that each way back leads to the same rows.
 */
import { smallPicture } from '../../common/smallPicture';
import { type Language, languages, type Readable, say } from '../../common/words';
import type { Me } from '../core/call';
import type { Row } from '../core/database';
import { momentInWords } from '../core/days';
import { type Html, html } from '../core/sitePage';
import { texts } from './admin.texts';
import {
  type AdminTable,
  choicesOf,
  type Field,
  type Input,
  inputsOf,
  isFixed,
  isLink,
  listAddress,
  longestOf,
  momentShown,
  ownPassword,
  partsOf,
  type Reader,
  tablesOf,
} from './tables';

/** For whom a page is made. */
export interface Shown {
  /** Where the list stands, also while one of its rows is open: what is searched for, and how many rows come before. */
  place: { search: string; from: number };
  me: Me;
  language: Language;
  /**
   * `languages` is left out because it is not one text but a name for each language, read as
   * `texts.languages[of]`.
   */
  t: (key: Exclude<keyof typeof texts, 'languages'>) => string;
}

/**
 * Files are only sent with their content when the form is multipart. The language goes in the
 * address, so the answer can be in it whatever the body holds.
 */
const form = (path: string, { language }: Pick<Shown, 'language'>, content: Html, className = '') => html`
<form class="${className}" method="post" enctype="multipart/form-data" action="/admin/${path}?lang=${language}">${content}</form>`;
const hidden = (values: Row) =>
  Object.entries(values).map(([name, value]) => html`<input type="hidden" name="${name}" value="${value}">`);

export const signInForm = (shown: Shown): Html => html`
<main class="sign-in"><h1>${shown.t('title')}</h1>
${form(
  'sign-in',
  shown,
  html`${hidden({ device_name: 'Web admin' })}
<label>${shown.t('identifier')}<input name="identifier" required maxlength="200" autocomplete="username" autocapitalize="none"></label>
<label>${shown.t('password')}<input name="password" type="password" required autocomplete="current-password"></label>
<button>${shown.t('signIn')}</button>`,
)}
</main>`;

/**
 * `tablesOf` leaves out what this person may not keep and puts the `first` ones in front. The home
 * page gives no `current`, so no link is marked there.
 */
const links = ({ language, me }: Shown, current = '') =>
  tablesOf(me).map(
    ([name, { title }]) =>
      html`<a href="${listAddress(name, language)}" ${name === current && html`aria-current="page"`}>${say(title, language)}</a>`,
  );

export const menu = (shown: Shown, current: string): Html => html`
<nav class="menu">${links(shown, current)}
${form('sign-out', shown, html`<button class="plain">${shown.t('signOut')}</button>`)}
</nav>`;

export const homePage = (shown: Shown): Html => html`
<h1>${shown.t('title')}</h1>
<div class="tables">${links(shown)}</div>`;

/**
 * Only the site's own uploads count, and the ending must be in small letters: "/uploads/a.jpg"
 * becomes a picture, while "/uploads/a.JPG" or an address on the web becomes a link.
 */
const isPicture = (path: string) => /^\/uploads\/.+\.(jpg|png|gif|webp|bmp)$/.test(path);

const fileShown = ({ t }: Shown, path: string, width: 160 | 320) =>
  isPicture(path)
    ? html`<img src="${smallPicture(path, width)}" alt="" loading="lazy">`
    : html`<a href="${path}" target="_blank" rel="noopener">${t('open')} ↗</a>`;

/**
 * The order matters: a boolean has to be caught before `String` makes "false" of it, and an empty
 * moment must not reach `momentInWords`. Null shows as nothing, but 0 as "0". A value that is not
 * among the choices falls through and is shown as it is.
 */
function valueShown(shown: Shown, value: unknown, choices?: Record<string, Readable>, type?: string): Html | string {
  if (typeof value === 'boolean') return value ? '✓' : '';
  const text = String(value ?? '');
  if (type === 'moment' && text) return say(momentInWords(text), shown.language);
  if (choices?.[text]) return say(choices[text], shown.language);
  return /^\/(uploads|api)\//.test(text) ? fileShown(shown, text, 160) : text;
}

/**
 * A column comes in three shapes. `true` takes label, choices and type from the field of that
 * name, or the bare name as heading where there is no such field. An object with `label` brings
 * its own choices. Anything else is itself the heading.
 */
function columnsOf({ columns, fields }: AdminTable) {
  return Object.entries(columns).map(([name, column]) => {
    const field = column === true ? fields?.[name] : undefined;
    const about: { label: Readable; choices?: unknown } =
      field ?? (typeof column === 'object' && 'label' in column ? column : { label: column === true ? name : column });
    // Choices that come from a query are a function and are dropped here, so the list shows what
    // the row itself has in that column.
    const choices = typeof about.choices === 'object' ? about.choices : undefined;
    return { name, label: about.label, choices, type: field?.type };
  });
}

/**
 * An action without `of` gives undefined, which is not false, so its button is there. `act` makes
 * the same test again on the row as it stands when the button is pressed.
 */
const actionsOf = ({ actions = {} }: AdminTable, row: Row) =>
  Object.entries(actions).filter(([, { of }]) => of?.(row) !== false);

const actionButtons = ({ language }: Shown, table: AdminTable, row: Row) =>
  actionsOf(table, row).map(
    ([key, { label, note }]) =>
      html`<button class="${note ? 'plain' : ''}" name="action" value="${key}">${say(label, language)}</button>`,
  );

const toList = ({ language, place }: Shown, name: string, { title }: AdminTable) =>
  html`<a class="soft" href="${listAddress(name, language, place)}">‹ ${say(title, language)}</a>`;

/** For a row that somebody has removed meanwhile. */
export const gonePage = (shown: Shown, name: string, table: AdminTable): Html =>
  html`${toList(shown, name, table)}<p>${shown.t('gone')}</p>`;

/** Without a script: all that was typed, to be saved once more by who has read what others have changed. */
export const askAgainPage = (language: Language, name: string, why: string, typed: Row): Html => html`
<main><h1>${why}</h1>
${form(name, { language }, html`${hidden(typed)}<button>${say(texts.save, language)}</button>`)}</main>`;

/** A row that is read before somebody decides. */
export function detailsPage(shown: Shown, name: string, table: AdminTable, row: Row, details: Html): Html {
  const { language, place } = shown;
  // There is one box for words, labelled by the first offered action that asks for a note. All
  // buttons share the form, so what was typed is sent with whichever is pressed.
  const note = actionsOf(table, row).find(([, action]) => action.note)?.[1].note;
  const field =
    note &&
    html`<label class="wide"><span>${say(note, language)}</span><textarea name="note" rows="2"></textarea></label>`;
  return html`
${toList(shown, name, table)}
<article>${details}</article>
${form(name, shown, html`${hidden({ id: row.id, ...place })}${field}<div class="do">${actionButtons(shown, table, row)}</div>`)}`;
}

/** How many rows come before the pages beside this one. */
interface Beside {
  /**
   * 0 is a real place here, the first page; whether there is a way back is therefore decided by
   * `from`.
   */
  before: number;
  /**
   * 0 means that no page follows.
   */
  next: number;
}

export function listPage(shown: Shown, name: string, table: AdminTable, rows: Row[], beside: Beside): Html {
  const { language, place, t } = shown;
  const { search, from } = place;
  const { before, next } = beside;
  const columns = columnsOf(table);
  // With a search for "a" and 50 rows before, row 7 of `books` gets
  // "/admin/books/7?lang=en&search=a&from=50"; a `from` of 0 is left out.
  const edit = (id: string | number) => listAddress(`${name}/${id}`, language, place);
  // Up and down need the hidden `search` of the form: `push` moves a row past its neighbour among
  // those found, not past one that is out of sight. Where there are details, the actions wait on
  // the row's own page.
  const buttons = (row: Row) => [
    ...(table.ordered ? [html`<button class="plain" name="action" value="up" aria-label="${t('up')}">↑</button>`] : []),
    ...(table.ordered
      ? [html`<button class="plain" name="action" value="down" aria-label="${t('down')}">↓</button>`]
      : []),
    ...(table.details ? [] : actionButtons(shown, table, row)),
  ];
  // The id is where "#row7" leads, which the calls put at the end of the address they answer with.
  const line = (row: Row) => html`
<tr id="row${row.id}">${columns.map(({ name, label, choices, type }) => {
    const value = valueShown(shown, row[name], choices as Record<string, Readable>, type);
    return html`<td data-label="${say(label, language)}">${value}</td>`;
  })}
<td class="do">${form(name, shown, html`${hidden({ id: row.id, ...place })}${buttons(row)}`)}
${(table.fields || table.details) && html`<a href="${edit(row.id)}">${t(table.fields ? 'edit' : 'open')}</a>`}</td></tr>`;
  // The search box stays while something is searched for, even if nothing was found, or nobody
  // could clear it. It also stays on later pages, which may be short. Its form sends no `from`, so
  // a new search begins at the first page.
  return html`
<div class="top"><h1>${say(table.title, language)}</h1>
${table.fields && !isFixed(table) && html`<a class="button main" href="${listAddress(`${name}/new`, language)}">+ ${t('add')}</a>`}</div>
${
  (search !== '' || rows.length > 10 || from > 0) &&
  html`<form class="search">${hidden({ lang: language })}
<input type="search" name="search" value="${search}" aria-label="${t('search')}" placeholder="${t('search')}"></form>`
}
${
  rows.length
    ? html`<table><thead><tr>${columns.map(({ label }) => html`<th>${say(label, language)}</th>`)}<th></th></tr></thead>
<tbody>${rows.map(line)}</tbody></table>`
    : html`<p class="soft">${t(search ? 'notFound' : 'nothing')}</p>`
}
${from > 0 && html`<a class="button" href="${listAddress(name, language, { search, from: before })}">‹ ${t('back')}</a>`}
${next > 0 && html`<a class="button" href="${listAddress(name, language, { search, from: next })}">${t('next')} ›</a>`}`;
}

/**
 * A kind that is missing here gives undefined, and `fileInput` then sets no `accept` at all, so
 * that files of that kind can still be chosen.
 */
const accepted: Partial<Record<string, string>> = {
  image: 'image/*',
  video: 'video/*',
  audio: 'audio/*,.m4a',
  pdf: '.pdf',
};

function fileInput(shown: Shown, name: string, field: Field & { type: 'file' }, path: string): Html {
  const { t } = shown;
  const types = field.kinds.map((kind) => accepted[kind]);
  // An address on the web stands in the link's own input instead of being shown as a file.
  // Emptying that input removes the address when the form is saved; a file goes only with its
  // checkbox, or when something new takes its place.
  const isFile = path !== '' && !(field.orLink && isLink(path));
  return html`
${
  isFile &&
  html`<div class="now">${fileShown(shown, path, 320)}
<label class="flag"><input type="checkbox" name="${name}_gone" value="1">${t('removeFile')}</label></div>`
}
<label class="file">${t('chooseFile')}<input type="file" name="${name}" ${
    types.every(Boolean) && html`accept="${types.join(',')}"`
  } ${field.kinds.join() === 'image' && html`data-width="1280"`}></label>
${
  field.orLink &&
  html`<input name="${name}_link" inputmode="url" maxlength="1000" value="${isFile ? '' : path}" aria-label="${t('orLink')}" placeholder="${t('orLink')}: https://…">`
}`;
}

async function inputShown(reader: Reader, shown: Shown, { name, field, language }: Input, row: Row): Promise<Html> {
  const must = field.required === true;
  const label = html`<span>${say(field.label, shown.language)}${must && ' *'}</span>`;
  // `initial` is for new rows only: in a stored row an empty value was left empty by somebody, and
  // must not come back filled in.
  const value = row[name] ?? (row.id ? '' : (field.initial ?? ''));
  // One language is enough, but the browser would ask for every input marked as required. Fields
  // in several languages are therefore left to the check in `valuesIn`.
  const required = must && !language && html`required`;
  switch (field.type) {
    case 'long':
      // Browsers drop a line break that directly follows the opening tag. This one is there to be
      // dropped, so that a text beginning with an empty line keeps it.
      return html`<label class="wide">${label}<textarea name="${name}" rows="6" maxlength="${longestOf(field)}" ${required}>\n${value}</textarea></label>`;
    case 'flag':
      return html`<label class="flag"><input type="checkbox" name="${name}" value="1" ${value && html`checked`}>${label}</label>`;
    case 'color':
      // A colour input cannot be empty: a row without a colour shows this one, and saving the form
      // sends it.
      return html`<label>${label}<input type="color" name="${name}" value="${value || '#d4af37'}"></label>`;
    case 'file':
      return html`<div class="wide">${label}${fileInput(shown, name, field, value)}</div>`;
    case 'moment':
      return html`<label>${label}<input type="datetime-local" name="${name}" value="${momentShown(value)}" ${required}></label>`;
    case 'list': {
      const items: Row[] = value || [];
      // Each part is drawn as if it were a field of a row that has only this value, under a name
      // such as "parts_0_title". `itemsIn` counts places upwards and stops at the first without an
      // `_id`, so each block needs that hidden input, and no place may be skipped. New things have
      // the id 0.
      const part = async (item: Row, place: number) => html`
<div class="fields">${hidden({ [`${name}_${place}_id`]: item.id ?? 0 })}
${await Promise.all(partsOf(name, field, place).map((input) => inputShown(reader, shown, input, { id: item.id, [input.name]: item[input.column] })))}
${item.id && html`<label class="flag"><input type="checkbox" name="${name}_${place}_gone" value="1">${shown.t('remove')}</label>`}</div>`;
      // Blank blocks take the places after the stored ones: with 3 items and `most` 4 there is
      // one, at place 3; with `most` 10 there are five, at 3 to 7. Those left without words or
      // numbers are not stored.
      const empty = async (_: unknown, more: number) => html`
<details class="more" ${must && !items.length && !more && html`open`}><summary>+ ${shown.t('add')}</summary>${await part({}, items.length + more)}</details>`;
      return html`
<fieldset class="wide">${label}${await Promise.all(items.map(part))}
${await Promise.all(Array.from({ length: Math.min(5, field.most - items.length) }, empty))}</fieldset>`;
    }
    case 'choice': {
      const choices = await choicesOf(reader, field.choices);
      // The empty option disappears only when the field is required and has a value. Without a
      // value it stays, so that the browser asks for a choice instead of quietly sending the first
      // one. Values are compared as text, since a stored 7 has the key "7".
      return html`<label>${label}<select name="${name}" ${required}>${!(must && value !== '') && html`<option value="">–</option>`}${choices.map(
        ([choice, words]) =>
          html`<option value="${choice}" ${choice === String(value) && html`selected`}>${say(words, shown.language)}</option>`,
      )}</select>${must && !choices.length && html`<span>${shown.t('noChoice')}</span>`}</label>`;
    }
    default: {
      const mode = { text: 'text', sum: 'decimal', link: 'url' }[field.type];
      const most = field.type === 'text' && html`maxlength="${longestOf(field)}"`;
      return html`<label>${label}<input name="${name}" value="${value}" inputmode="${mode}" ${most} ${required}></label>`;
    }
  }
}

/** The form of a row. What there is in each language stands together; one language is open. */
export async function editPage(
  reader: Reader,
  shown: Shown,
  name: string,
  table: AdminTable,
  row: Row,
  formId: string,
  details?: Html,
): Promise<Html> {
  const { language, place, t } = shown;
  const inputs = inputsOf(table, row);
  // A server from before, which may answer while all are replaced in turn, looks here for the row's files.
  const files = inputs.filter(({ field }) => field.type === 'file').map(({ name }) => [name, row[name] ?? '']);
  const was = JSON.stringify(Object.fromEntries(files));
  const isFilled = (of: Language) => inputs.some((input) => input.language === of && row[input.name]);
  // For a reader of English, a row with words only in Amharic opens the Amharic; a row without any
  // words opens the reader's own language.
  const main = isFilled(language) ? language : (languages.find(isFilled) ?? language);
  const show = (chosen: Input[]) => Promise.all(chosen.map((input) => inputShown(reader, shown, input, row)));
  // Inputs in a closed part are sent all the same, so saving does not lose the languages that
  // nobody has opened.
  const inLanguage = async (of: Language) => {
    const own = inputs.filter((input) => input.language === of);
    return (
      own.length > 0 &&
      html`<details ${of === main && html`open`}><summary lang="${of}">${texts.languages[of]} ${isFilled(of) && '✓'}</summary>
<div class="fields">${await show(own)}</div></details>`
    );
  };
  // `formId` goes out twice: as `client_id` when saving and as `version` when removing. Both find
  // what this form has read of the row; `remove` refuses if nothing is noted under it or the row
  // has changed since. Removing has a form of its own after the other, because forms cannot stand
  // inside each other.
  return html`
${toList(shown, name, table)}
${details && html`<article>${details}</article>`}
${form(
  name,
  shown,
  html`${hidden({ action: 'save', ...place, ...(row.id && { id: row.id }), client_id: formId, was })}
<div class="fields">${await show(inputs.filter((input) => !input.language))}</div>
${inputs.some(({ field, language }) => language && field.required) && html`<p class="soft">${t('oneLanguage')}</p>`}
${await Promise.all(languages.map(inLanguage))}
${
  table.change?.password &&
  html`<label class="wide"><span>${say(table.change.password, language)}</span>
<input name="${ownPassword}" type="password" autocomplete="new-password"></label>`
}
<button>${t('save')}</button>`,
  'edit',
)}
${
  row.id &&
  !isFixed(table) &&
  html`<details class="remove"><summary>${t('remove')}</summary>
${form(name, shown, html`${hidden({ action: 'remove', ...place, id: row.id, version: formId })}<p>${t('sure')}</p><button>${t('remove')}</button>`)}</details>`
}`;
}
