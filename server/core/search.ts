import { soughtDigits } from '../../common/phones';
import { type Sql, sql } from './sql';

/** SQL that is true where a text has what was typed of it, or a phone the digits, in whatever form they were written. */
export function isFound(typed: string, text: Sql, phone: Sql): Sql {
  const search = typed.trim().toLowerCase();
  const digits = soughtDigits(search);
  return sql`(position(${search} in lower(${text})) > 0
    or ${digits} <> '' and position(${digits} in regexp_replace(${phone}, '\\D', '', 'g')) > 0)`;
}
