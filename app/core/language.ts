import { action, makeAutoObservable } from 'mobx';
import { preferences } from '../platform/preferences';

export type Language = 'am' | 'en' | 'om' | 'ti';
export const languages: readonly Language[] = ['am', 'en', 'om', 'ti'];

const chosen = languages.find((code) => code === preferences.text('app_language'));

/** The app's one language setting: Amharic until this phone has chosen another. Every view that read a text follows it. */
export const appLanguage = makeAutoObservable({ code: chosen ?? 'am' });

export const setAppLanguage = action((code: Language) => {
  appLanguage.code = code;
  preferences.set('app_language', code);
  if (typeof document !== 'undefined') document.documentElement.lang = code;
});

export type Words = Record<Language, string>;
type Values = Record<string, string | number>;

/** `{s}` makes an English word follow `{n}`: "1 file", "2 files". */
const plural = ({ n }: Values) => (String(n) === '1' ? '' : 's');
const fill = (text: string, values?: Values) =>
  values
    ? text.replace(/\{(\w+)\}/g, (all, name: string) => String(values[name] ?? (name === 's' ? plural(values) : all)))
    : text;

/** A text in the current language. Placeholders in braces are filled from `values`. */
export const say = (words: Words, values?: Values): string => fill(words[appLanguage.code] || words.am, values);

export interface TextTable<Key extends string> {
  (key: Key, values?: Values): string;
  /** For keys made from data ("st_" and a status): an unknown key is its own text. */
  any(key: string, values?: Values): string;
  /** In a given language, for pages that keep their own. */
  in(language: Language, key: Key, values?: Values): string;
  readonly words: Record<Key, Words>;
}

/** The texts of a screen, by key, each in all four languages. */
export function textTable<Key extends string>(words: Record<Key, Words>): TextTable<Key> {
  const table = ((key, values) => say(words[key], values)) as TextTable<Key>;
  table.any = (key, values) => (Object.hasOwn(words, key) ? say(words[key as Key], values) : key);
  table.in = (language, key, values) => fill(words[key][language] || words[key].am, values);
  return Object.assign(table, { words });
}

/** "1,234,567", in every language. */
export const formatThousands = (whole: number): string => whole.toLocaleString('en-US');

const birr = { am: '{n} ብር', en: '{n} ETB', om: 'Qarshii {n}', ti: '{n} ብር' };
/** "81,000 ETB" */
export const birrText = (amount: number, language = appLanguage.code): string =>
  fill(birr[language], { n: formatThousands(amount) });

/** "1,500 ETB", "99.50 ETB", in every language. */
export function formatEtb(amount: number, currency = 'ETB'): string {
  const decimals = Number.isInteger(amount) ? 0 : 2;
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals };
  return `${amount.toLocaleString('en-US', digits)} ${currency}`;
}
