import { shortMonthDay, timeInWords, timeText } from '../../app/core/dates';
import { toDate, wallClock } from '../../app/core/json';
import { type Sql, sql } from './sql';
import type { Language, Words } from './words';

/** The day that it is in Addis Ababa. */
export const today = sql`(now() at time zone 'Africa/Addis_Ababa')::date`;

/** The day of a stored moment in Addis Ababa. */
export const dayOf = (moment: Sql): Sql => sql`((${moment}) at time zone 'Africa/Addis_Ababa')::date`;

/** The moment at which a day begins in Addis Ababa, to compare with stored moments. */
export const startOf = (day: Sql): Sql => sql`((${day})::timestamp at time zone 'Africa/Addis_Ababa')`;

/** A stored moment for a sentence, by the clock in Addis Ababa: "Mar 5, 7:05 PM", "ማርች 5 ከምሽቱ 1:05". */
export function momentInWords(moment: string): Words {
  const here = new Date(wallClock(toDate(moment) as Date));
  const { am, en, om, ti } = timeInWords(timeText(here));
  const day = (language: Language) => shortMonthDay(here, language);
  return {
    am: `${day('am')} ${am}`,
    en: `${day('en')}, ${en}`,
    om: `${day('om')} ${om}`,
    ti: `${day('ti')} ${ti}`,
  };
}
