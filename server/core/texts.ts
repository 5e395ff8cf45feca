import type { Language } from '../../common/words';
import { type Sql, sql } from './sql';

/** The order in which rows `t` of texts are shown to a reader: their own language, Amharic, then any other. */
export const byLanguage = (language: Language): Sql =>
  sql`t.language = ${language} desc, t.language = 'am' desc, t.language`;

/** The first in that order that is not empty, of a text that stands in several rows `t`. */
export const firstOf = (text: Sql, language: Language): Sql =>
  sql`coalesce((array_agg(${text} order by ${byLanguage(language)}) filter (where ${text} <> ''))[1], '')`;
