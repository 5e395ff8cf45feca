import type { Readable } from './words';

/**
 * The kinds of fields that records have. Each record that members write is described once, name by name: what the server
 * reads of a call, stores and merges follows from that, and so do the limits of the app's forms.
 */

/** What somebody wrote; longer texts are refused. Empty without one. */
export const text = (longest: number) => ({ kind: 'text', longest }) as const;
/** An address on the web. */
export const link = () => ({ kind: 'link', longest: 1000 }) as const;
/** Where an uploaded file is stored, or an address on the web; whether it may be named there, the feature looks up. */
export const file = () => ({ kind: 'file', longest: 1000 }) as const;
/** Of another record; null without one. */
export const id = () => ({ kind: 'id' }) as const;
export const whole = (least = 0, most = 2 ** 31 - 1) => ({ kind: 'whole', least, most }) as const;
export const decimal = (least = 0, most = 1e12) => ({ kind: 'decimal', least, most }) as const;
/** The same two for what is 0 where nothing is said. */
export const count = (most = 2 ** 31 - 1) => ({ kind: 'count', least: 0, most }) as const;
export const amount = (most = 1e12) => ({ kind: 'amount', least: 0, most }) as const;
/** "#D4AF37" */
export const color = () => ({ kind: 'color' }) as const;
export const flag = () => ({ kind: 'flag' }) as const;
/** "2026-03-05" */
export const day = () => ({ kind: 'day' }) as const;
/** "09:00" */
export const time = () => ({ kind: 'time' }) as const;
/** A moment; without a zone by the clock in Addis Ababa. */
export const moment = () => ({ kind: 'moment' }) as const;

/** One of these. It must be there, unless there is something to take otherwise. */
export const choice = <const Choice extends string | number>(choices: readonly Choice[], otherwise?: NoInfer<Choice>) =>
  ({ kind: 'choice', choices, otherwise }) as const;
/** At most so many of a kind, in their order. */
export const list = <Item extends Field>(upTo: number, item: Item) => ({ kind: 'list', upTo, item }) as const;
/** Fields within a field, which come together: what is not said of them is empty. */
export const group = <Fields extends Described>(fields: Fields) => ({ kind: 'group', fields }) as const;

/** Under each of these names what is made of it: a field in a description, a value in a record. */
export const each = <Name extends string, Value>(names: readonly Name[], make: (name: Name) => Value) =>
  Object.fromEntries(names.map((name) => [name, make(name)])) as Record<Name, Value>;

export type Field = (
  | ReturnType<
      | typeof text
      | typeof link
      | typeof file
      | typeof id
      | typeof whole
      | typeof decimal
      | typeof count
      | typeof amount
      | typeof color
      | typeof flag
      | typeof day
      | typeof time
      | typeof moment
    >
  | { kind: 'choice'; choices: readonly (string | number)[]; otherwise: string | number | undefined }
  | { kind: 'list'; upTo: number; item: Field }
  | { kind: 'group'; fields: Described }
) & {
  /** What a value is called, where it is not read as it stands. */
  said?: (value: unknown) => Readable;
};
export interface Described {
  readonly [name: string]: Field;
}

interface Values {
  text: string;
  link: string;
  file: string;
  id: number | null;
  whole: number | null;
  decimal: number | null;
  count: number;
  amount: number;
  color: string;
  flag: boolean;
  day: string | null;
  time: string | null;
  moment: string | null;
}
type ValueOf<Of extends Field> = Of extends { choices: readonly (infer Choice)[] }
  ? Choice
  : Of extends { item: infer Item extends Field }
    ? ValueOf<Item>[]
    : Of extends { fields: infer Fields extends Described }
      ? FieldsOf<Fields>
      : Of['kind'] extends keyof Values
        ? Values[Of['kind']]
        : never;
/** What a record of such fields holds. */
export type FieldsOf<Fields extends Described> = { -readonly [Name in keyof Fields]: ValueOf<Fields[Name]> };

export const namesOf = <Fields extends Described>(fields: Fields) => Object.keys(fields) as (keyof Fields & string)[];

/** How many letters a field takes when it is typed, a sum with its commas and cents; 0 where nothing is. */
export function longestOf(field: Field): number {
  if (field.kind === 'decimal' || field.kind === 'amount') return `${field.most.toLocaleString('en')}.00`.length;
  return 'longest' in field ? field.longest : 'most' in field ? String(field.most).length : 0;
}
