import { day, type FieldsOf, flag, text, time } from '../fields';

export const entryFields = {
  title: text(200),
  description: text(2000),
  date: day(),
  /** Noon where nothing is said. */
  time: time(),
  is_event: flag(),
  reminder: flag(),
  is_global: flag(),
};
export type EntryFields = FieldsOf<typeof entryFields>;

/** As the calendar and the agenda have it; what stands there by itself, too. */
export interface ListedEntry extends EntryFields {
  id: number | string;
  completed: boolean;
  is_mine: boolean;
  source: string;
  link_id: number | null;
}
