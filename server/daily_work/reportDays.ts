import { dayOf } from '../../common/clock';
import { startOf, today } from '../core/days';
import { dayIn, oneOfIn, type Sent, textIn, wrongField } from '../core/fields';
import { type Call, Refusal, secondsLate } from '../core/http';
import { type Sql, sql } from '../core/sql';

/** How many days back each period goes, today included. */
export const reportDays = { today: 1, week: 7, '8days': 8, month: 30, year: 365 };

/** SQL that is true for the reports of the period or the day that is asked for. */
export function isAskedFor(query: Sent): Sql {
  if (/^\d{4}-/.test(textIn(query, 'period', 40))) return sql`day = ${dayIn(query, 'period')}::date`;
  const days = reportDays[oneOfIn(query, 'period', reportDays, 'today')];
  return sql`day <= ${today} and day > ${today} - ${days}::int`;
}

const refusals = {
  future: {
    am: 'ይህ ቀን ገና አልደረሰም።',
    en: 'This day has not come yet.',
    om: 'Guyyaan kun ammallee hin geenye.',
    ti: 'እዚ መዓልቲ ገና ኣይበጽሐን።',
  },
  early: {
    am: 'ከዚህ ቀን በኋላ ነው የተቀላቀሉት። ሪፖርት የሚላከው ከተቀላቀሉበት ቀን ጀምሮ ነው።',
    en: 'You joined after this day. Reports begin with the day on which you joined.',
    om: 'Guyyaa kana booda makamte. Gabaasni guyyaa itti makamte irraa jalqaba.',
    ti: 'ድሕሪ እዚ መዓልቲ ኢኹም ተጸንቢርኩም። ሪፖርት ካብታ ዝተጸንበርኩምላ መዓልቲ ይጅምር።',
  },
  old: {
    am: 'የዚህ ቀን ሪፖርት ከእንግዲህ መላክ አይቻልም።',
    en: 'It is too late to send a report for this day.',
    om: "Gabaasa guyyaa kanaa erguun kana booda hin danda'amu.",
    ti: 'ሪፖርት ናይዚ መዓልቲ ድሕሪ ሕጂ ክስደድ ኣይከኣልን እዩ።',
  },
  otherForm: {
    am: 'የዚህን ቀን ሪፖርት በቀድሞ ሚናዎ ልከዋል፤ እንዳለ ይቆያል።',
    en: 'You sent the report for this day in your former role. It stays as it is.',
    om: 'Gabaasa guyyaa kanaa gahee kee duraaniin ergiteetta. Akkuma jirutti ni tura.',
    ti: 'ናይዚ መዓልቲ ሪፖርት ብናይ ቅድም ግደኹም ሰዲድኩም ኢኹም፤ ከምዘለዎ ይጸንሕ።',
  },
};

/** What a member sent before they became an IBO, or were one, is not replaced by the other form. */
export async function refuseOtherForm({ db, me }: Call, day: string, form: 'trainee' | 'ibo'): Promise<void> {
  const other = await db.row(sql`
    select day from daily_reports where member_id = ${me.id} and day = ${day} and form <> ${form}`);
  if (other) throw new Refusal(409, refusals.otherForm);
}

/**
 * The day that a report is for: that of the tap unless told otherwise, at most so many days before it, and none before they
 * joined.
 */
export async function reportDayIn(
  { db, me, body }: Pick<Call, 'db' | 'me' | 'body'>,
  daysBack: number,
): Promise<string> {
  const dayAgo = (days: number) => dayOf(new Date(Date.now() - (secondsLate(body) + days * 86_400) * 1000));
  const day = dayIn(body, 'report_date') ?? dayAgo(0);
  if (day > dayAgo(0)) throw wrongField('report_date', refusals.future);
  if (day < dayAgo(daysBack)) throw wrongField('report_date', refusals.old);
  const isEarly = await db.row(sql`
    select 1 from members where id = ${me.id} and created_at >= ${startOf(sql`${day}::date + 1`)}`);
  if (isEarly) throw wrongField('report_date', refusals.early);
  return day;
}
