export type Language = 'am' | 'en' | 'om' | 'ti';
export const languages: readonly Language[] = ['am', 'en', 'om', 'ti'];

/** A text in each language. */
export type Words = Record<Language, string>;
/** What somebody reads: words, or a text that is the same for everybody, such as a name or what a member wrote. */
export type Readable = string | Words;

export type Values = Readonly<Record<string, string | number | Words | null | undefined>>;

/** With these, English words follow `{n}`: "1 file", "2 files"; "1 person", "2 people". */
const plurals: Record<string, [one: string, more: string]> = { s: ['', 's'], people: ['person', 'people'] };
const plural = (name: string, values: Values) =>
  'n' in values ? plurals[name]?.[String(values.n) === '1' ? 0 : 1] : undefined;

/**
 * A text in one language. `values` fill "{name}" and its like, in one pass, so that braces in somebody's words stay as
 * they are; a value can differ by language too.
 */
export function say(words: Readable, language: Language, values?: Values): string {
  const text = typeof words === 'string' ? words : words[language] || words.am;
  if (!values) return text;
  return text.replace(/\{(\w+)\}/g, (all, name: string) => {
    const value = values[name] ?? plural(name, values) ?? all;
    return typeof value === 'object' ? value[language] : String(value);
  });
}

/** A text that is made for each language. */
export const inEach = (make: (language: Language) => string): Words => ({
  am: make('am'),
  en: make('en'),
  om: make('om'),
  ti: make('ti'),
});

/** What `say` makes of a text, to be stored or sent before anybody reads it. */
export const filled = (words: Readable, values: Values): Words => inEach((language) => say(words, language, values));

/** The same text for everybody: the name of a thing. */
export const same = (text: string): Words => inEach(() => text);
