/**
 * The kinds of fields that records have. Each record that members write is described once, name by name: what the server
 * reads of a call, stores and merges follows from that, and so do the limits of the app's forms.
 */

const kinds = {
  /** What somebody wrote; longer texts are refused. Empty without one. */
  text: (longest: number) => ({ kind: 'text', longest }) as const,
  /** An address on the web. */
  link: () => ({ kind: 'link', longest: 1000 }) as const,
  whole: (least = 0, most = 2 ** 31 - 1) => ({ kind: 'whole', least, most }) as const,
  decimal: (least = 0, most = 1e12) => ({ kind: 'decimal', least, most }) as const,
  flag: () => ({ kind: 'flag' }) as const,
  /** "2026-03-05" */
  day: () => ({ kind: 'day' }) as const,
  /** A moment; without a zone by the clock in Addis Ababa. */
  moment: () => ({ kind: 'moment' }) as const,
  /** One of these; what stands first is taken where nothing is said. */
  choice: <const Choice extends string>(...choices: readonly [Choice, ...Choice[]]) =>
    ({ kind: 'choice', choices }) as const,
};
export const { text, link, whole, decimal, flag, day, moment, choice } = kinds;

type Plain = { [Kind in Exclude<keyof typeof kinds, 'choice'>]: ReturnType<(typeof kinds)[Kind]> };
export type Field = Plain[keyof Plain] | { readonly kind: 'choice'; readonly choices: readonly [string, ...string[]] };
export type Described = Readonly<Record<string, Field>>;

interface Values {
  text: string;
  link: string;
  whole: number | null;
  decimal: number | null;
  flag: boolean;
  day: string | null;
  moment: string | null;
}
type ValueOf<Of extends Field> = Of extends { choices: readonly (infer Choice)[] }
  ? Choice
  : Of['kind'] extends keyof Values
    ? Values[Of['kind']]
    : never;
/** What a record of such fields holds. */
export type FieldsOf<Fields extends Described> = { -readonly [Name in keyof Fields]: ValueOf<Fields[Name]> };

export const namesOf = <Fields extends Described>(fields: Fields) => Object.keys(fields) as (keyof Fields & string)[];

/** How many letters a field takes when it is typed; 0 where nothing is. */
export const longestOf = (field: Field): number =>
  'longest' in field ? field.longest : 'most' in field ? String(field.most).length : 0;
