import { type Sql, sql } from './sql';

/** The day that it is in Addis Ababa. */
export const today = sql`(now() at time zone 'Africa/Addis_Ababa')::date`;

/** The day of a stored moment in Addis Ababa. */
export const dayOf = (moment: Sql): Sql => sql`((${moment}) at time zone 'Africa/Addis_Ababa')::date`;

/** The moment at which a day begins in Addis Ababa, to compare with stored moments. */
export const startOf = (day: Sql): Sql => sql`((${day})::timestamp at time zone 'Africa/Addis_Ababa')`;
