import { plainOnes, plainSpelling, variants } from '../../common/letters';
import { soughtDigits } from '../../common/phones';
import { type Sql, sql } from './sql';

/** What `plainSpelling` makes of a text. */
export const spelledPlainly = (text: Sql): Sql => sql`translate(lower(${text}), ${variants}, ${plainOnes})`;

/** SQL that is true where a text has what was typed of it, in whatever spelling. */
export function hasText(text: Sql, typed: string): Sql {
  const sought = plainSpelling(typed.trim());
  return sought ? sql`strpos(${spelledPlainly(text)}, ${sought}) > 0` : sql`true`;
}

/** The same, or where a phone has the digits, in whatever form they were written. */
export function isFound(typed: string, text: Sql, phone: Sql): Sql {
  const digits = soughtDigits(typed);
  return sql`(${hasText(text, typed)}
    or ${digits} <> '' and position(${digits} in regexp_replace(${phone}, '\\D', '', 'g')) > 0)`;
}
