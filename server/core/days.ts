import { toDate, wallClock } from '../../common/clock';
import { plainMonthDay, shortMonthDay, timeInWords, timeText } from '../../common/dates';
import { weekdayNames } from '../../common/dayNames';
import type { Language, Words } from '../../common/words';
import { type Sql, sql } from './sql';

/** The day that it is in Addis Ababa. */
export const today = sql`(now() at time zone 'Africa/Addis_Ababa')::date`;

/** The day of a stored moment in Addis Ababa. */
export const dayOf = (moment: Sql): Sql => sql`((${moment}) at time zone 'Africa/Addis_Ababa')::date`;

/** The moment at which a day begins in Addis Ababa, to compare with stored moments. */
export const startOf = (day: Sql): Sql => sql`((${day})::timestamp at time zone 'Africa/Addis_Ababa')`;

/** The first day of this `week`, `month` or `year` in Addis Ababa. Weeks begin on Monday. */
export const firstDayOf = (span: Sql | string): Sql => sql`date_trunc(${span}, ${today}::timestamp)::date`;

/** A moment as the app reads it: the wall clock in Addis Ababa, without a zone. */
export const clock = (moment: Sql): Sql => sql`(date_trunc('second', ${moment}) at time zone 'Africa/Addis_Ababa')`;

/**
 * How many days in a row `days` has, a query for the column `day`, up to today. Who has yet to do today's has not lost
 * them: then they count up to yesterday.
 */
export const daysInARow = (days: Sql): Sql => sql`coalesce((
  -- Days in a row are all as far from their place in the list.
  select count(*)::int from (
    select day, day - row_number() over (order by day)::int as run from (select distinct day from (${days}) all_days) each_day
  ) numbered group by run having max(day) between ${today} - 1 and ${today}), 0)`;

/** A stored moment for a sentence, by the clock in Addis Ababa: "Mar 5, 7:05 PM", "ማርች 5 ከምሽቱ 1:05". */
export function momentInWords(moment: string, dayInWords = shortMonthDay): Words {
  const here = new Date(wallClock(toDate(moment) as Date));
  const { am, en, om, ti } = timeInWords(timeText(here));
  const day = (language: Language) => dayInWords(here, language);
  return {
    am: `${day('am')} ${am}`,
    en: `${day('en')}, ${en}`,
    om: `${day('om')} ${om}`,
    ti: `${day('ti')} ${ti}`,
  };
}
/** "Thursday · Mar 5, 7:05 PM" */
export const momentWithWeekday = (moment: string): Words =>
  momentInWords(moment, (day, language) => `${weekdayNames(language)[day.getDay()]} · ${plainMonthDay(day, language)}`);
