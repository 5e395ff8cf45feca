import { action, autorun, makeAutoObservable } from 'mobx';
import { type Language, languages, say, type Values, type Words } from '../../common/words';
import { preferences } from '../platform/preferences';

const chosen = languages.find((code) => code === preferences.text('app_language'));

/** The app's one language setting: Amharic until this phone has chosen another. Every view that read a text follows it. */
export const appLanguage = makeAutoObservable({ code: chosen ?? 'am' });

const speak = action((code: Language) => {
  appLanguage.code = code;
  if (typeof document !== 'undefined') document.documentElement.lang = code;
});

export function setAppLanguage(code: Language): void {
  speak(code);
  preferences.set('app_language', code);
}

/** While a page is open that has a language of its own, so is all that the app says around it. */
export function speakOn(page: { onClose(release: () => void): void }, language: () => Language): void {
  const { code } = appLanguage;
  page.onClose(autorun(() => speak(language())));
  page.onClose(() => speak(code));
}

const isChosen = () => preferences.text('app_language') !== undefined;

/** The language of the page that led here. It is no choice: a member who then signs in has their own. */
export function followLanguage(asked: string | undefined): void {
  const code = languages.find((each) => each === asked);
  if (code && !isChosen()) speak(code);
}

/** On a phone on which nobody has chosen, a member goes on in the language that the server knows of them. */
export function takeLanguageOf({ language }: { language?: string | undefined }): void {
  const code = languages.find((each) => each === language);
  if (code && !isChosen()) setAppLanguage(code);
}

/** A text in the app's language. Placeholders in braces are filled from `values`. */
export const textOf = (words: Words, values?: Values): string => say(words, appLanguage.code, values);

/** A page of the site, in the app's language: it opens in the phone's browser, which may have another. */
export const inAppLanguage = (address: string): string => `${address}?lang=${appLanguage.code}`;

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
  const table = ((key, values) => textOf(words[key], values)) as TextTable<Key>;
  table.any = (key, values) => (Object.hasOwn(words, key) ? textOf(words[key as Key], values) : key);
  table.in = (language, key, values) => say(words[key], language, values);
  return Object.assign(table, { words });
}
