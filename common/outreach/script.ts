import { type Described, type FieldsOf, flag, id, text } from '../fields';

/** What somebody writes for talks with prospects. */
export const scriptFields = {
  title: text(200),
  content: text(5000),
  folder_id: id(),
  /** The writer's whole team has it too. */
  is_global: flag(),
} satisfies Described;

export interface SalesScript extends FieldsOf<typeof scriptFields> {
  id: number;
  use_count: number;
  is_mine: boolean;
}

export interface SalesScriptFolder {
  id: number;
  /** How many scripts are in it. */
  count: number;
  name: string;
  description: string;
  /** An emoji. */
  icon: string;
  color: string;
}
