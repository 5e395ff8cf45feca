export type Language = 'am' | 'en' | 'om' | 'ti';
/** What a member reads: one text, or the text in each language. */
export type Words = string | Record<Language, string>;

export type Values = Record<string, string | number | Words | null | undefined>;

/**
 * A text in one language. `values` fill "{name}" and its like, in one pass, so that braces in somebody's words stay as
 * they are; a value can differ by language too.
 */
export function say(words: Words, language: Language, values: Values = {}): string {
  const text = typeof words === 'string' ? words : words[language];
  return text.replace(/\{(\w+)\}/g, (all, name: string) => {
    const value = values[name] ?? all;
    return typeof value === 'object' ? value[language] : String(value);
  });
}

/** A text that is made for each language. */
export const inEach = (make: (language: Language) => string): Record<Language, string> => ({
  am: make('am'),
  en: make('en'),
  om: make('om'),
  ti: make('ti'),
});

/** What `say` makes of a text, to be stored or sent before anybody reads it. */
export const filled = (words: Words, values: Values): Words => inEach((language) => say(words, language, values));

/** Thrown: nothing of the call is kept. Returned: what it stored before stays. */
export class Refusal {
  constructor(
    readonly status: number,
    readonly words: Words,
    readonly errors?: Record<string, Words>,
  ) {}
}
