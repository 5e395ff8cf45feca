/*
 * Keeps a member's signed covenant and closed work days, and works out from them a running
 * balance, a streak and a rank. Reading, signing and closing a day end in `mentalBankOf`, which
 * computes these figures anew from the stored records. A covenant must stand before a day can be
 * closed, because its income and decisive activity set what an hour is worth. Signing and closing
 * lock a row before they go on, so that two such requests of one member do not work from the same
 * old state.
 */
import { randomUUID } from 'node:crypto';
import { namesOf } from '../../../common/fields';
import { covenantWords } from '../../../common/growth/covenantWords';
import {
  activityRates,
  computeActivityDeposit,
  finalRemainingBalance,
  isTooLong,
} from '../../../common/growth/deposit';
import {
  covenantFields,
  type ListedCovenant,
  type ListedWorkDay,
  type StreakRank,
  workDayFields,
} from '../../../common/growth/mentalBank';
import { recordAfter } from '../../core/changes';
import type { Connection, Row } from '../../core/database';
import { dayOf, daysInARow, today } from '../../core/days';
import { flagIn, recordIn, textIn, wrongField } from '../../core/fields';
import { get, post, Refusal } from '../../core/http';
import { tappedAt } from '../../core/late';
import { assigned, columns, sql, valuesOf } from '../../core/sql';
import { reportDayIn } from '../../daily_work/reportDays';

const { fill_goals, fill_activities, fill_name, tick_agreement, day_hours } = covenantWords;
const unsigned = {
  am: 'መጀመሪያ ቃልኪዳኑን ይፈርሙ።',
  en: 'Sign the covenant first.',
  om: 'Dura kakuu mallatteessi.',
  ti: 'ቅድም ነቲ ኪዳን ፈርሙ።',
};

const closedElsewhere = {
  am: 'ይህ ቀን በሌላ ስልክ ተዘግቷል። ይህንን እንደ ሁለተኛ የሥራ ቀን ለመጨመር እንደገና ይዝጉ።',
  en: 'This day was closed on another phone. Close it again to add this as a second work day.',
  om: "Guyyaan kun bilbila biraa irratti cufameera. Kana akka guyyaa hojii lammaffaatti dabaluuf irra deebi'ii cufi.",
  ti: 'እዛ መዓልቲ ኣብ ካልእ ስልኪ ተዓጽያ ኣላ። ነዚ ከም ካልኣይ መዓልቲ ስራሕ ንምውሳኽ ደጊምኩም ዕጸዉ።',
};

/**
 * The balance is bounded after each record and not once at the end, so the order matters: a
 * deduction of 5 from an empty balance leaves 0, and 4,000 after it make 4,000, not 3,995. The
 * records must come sorted by day and id.
 */
const balanceAfter = (records: Row[]): number =>
  records.reduce((balance, { deposit, cash }) => finalRemainingBalance(balance + deposit, cash), 0);

const rankOf = (streak: number): StreakRank => (streak >= 30 ? 'grandmaster' : streak >= 14 ? 'achiever' : 'novice');

const covenantNames = namesOf(covenantFields);
const dayNames = namesOf(workDayFields);

/** A member's covenant and where it stands, worked out from the closed days, and the last record of today. */
async function mentalBankOf(db: Connection, member: number) {
  const bank = await db.row<Omit<ListedCovenant, 'rank' | 'previous_balance' | 'is_submitted_today'>>(sql`
    select ${columns(covenantNames)}, true as is_agreed, ${dayOf(sql`signed_at`)} as covenant_date,
      ${daysInARow(sql`select day from mental_bank_records where member_id = ${member}`)} as streak_days,
      array(select key from mental_bank_records where member_id = ${member} order by id desc limit 9) as closed_keys
    from mental_banks where member_id = ${member}`);
  if (!bank) return { success: true, data: { master: null, daily: null } };
  // A day can be closed late, so the ids alone do not follow the calendar; they only order the
  // records of one day.
  const records = await db.rows(sql`
    select deposit, cash_deduction as cash from mental_bank_records where member_id = ${member} order by day, id`);
  // This is the newest record of today, but `day_hours` adds up the hours of all of today's
  // records: two with 3 hours each give 6.
  const daily = await db.row<Omit<ListedWorkDay, 'final_remaining'>>(sql`
    select ${columns(dayNames.filter((name) => name !== 'hours'))}, hours as hours_data, day as report_date,
      deposit as todays_deposit, (
        select sum(each)::float8 from mental_bank_records r, unnest(r.hours) each
        where member_id = ${member} and day = ${today}) as day_hours
    from mental_bank_records where member_id = ${member} and day = ${today} order by id desc limit 1`);
  const master: ListedCovenant = {
    ...bank,
    rank: rankOf(bank.streak_days),
    // Without the record that stands beside it.
    previous_balance: balanceAfter(daily ? records.slice(0, -1) : records),
    is_submitted_today: daily !== undefined,
  };
  const closed: ListedWorkDay | null = daily ? { ...daily, final_remaining: balanceAfter(records) } : null;
  return { success: true, data: { master, daily: closed } };
}

get('/v1/mental_bank/get.php', ({ db, me }) => mentalBankOf(db, me.id));

/** Signs the covenant for a year from that day. Balance and streak go on when it is signed anew. */
post('/v1/mental_bank/save.php', async ({ db, me, body }) => {
  await db.rows(sql`select from members where id = ${me.id} for update`); // the first one has no row of its own to hold
  const signed = await db.row(sql`
    select ${columns(covenantNames)} from mental_banks where member_id = ${me.id} for update`);
  const covenant = signed ? recordAfter(signed, body, covenantFields) : recordIn(body, covenantFields);
  const { last_year_income, future_target, activities, full_name } = covenant;
  // A goal of 0 counts as missing. When both are missing, the error names the income.
  if (!last_year_income || !future_target)
    throw wrongField(last_year_income ? 'future_target' : 'last_year_income', fill_goals);
  if (activities.length < 7 || activities.includes('')) throw wrongField('activities', fill_activities);
  if (!full_name) throw wrongField('full_name', fill_name);
  if (!flagIn(body, 'is_agreed')) throw wrongField('is_agreed', tick_agreement);
  // Signing anew replaces the terms and the date but leaves the closed days alone, so their stored
  // deposits keep the rate under which they were earned.
  await db.rows(sql`
    insert into mental_banks (member_id, signed_at, ${columns(covenantNames)})
    values (${me.id}, ${tappedAt(body)}, ${valuesOf(covenant, covenantNames)})
    on conflict (member_id) do update set signed_at = excluded.signed_at, ${assigned(covenant)}`);
  return mentalBankOf(db, me.id);
});

/** A work day that was left open can be finished as long as a covenant holds: the app offers it until then. */
const mostNights = 365;

/** Closes a work day; `after` is the record of that day that it follows, as the phone knows it. */
post(
  '/v1/mental_bank/daily.php',
  async ({ db, me, body }) => {
    // The lock on the covenant makes a second closing wait here. Without it both could read the
    // same closed records below and together exceed the hours of a day.
    const bank = await db.row(sql`
      select last_year_income, decisive_activity_index from mental_banks where member_id = ${me.id} for update`);
    if (!bank) throw new Refusal(409, unsigned);
    const { key, ...day } = recordIn(body, workDayFields);
    const countOf = (number: number | null | undefined) => Math.max(0, number ?? 0);
    // There are seven places whatever was sent: [-3, null, 1] becomes [0, 0, 1, 0, 0, 0, 0].
    const hours = Array.from({ length: 7 }, (_, place) => countOf(day.hours[place]));
    const deposit = computeActivityDeposit(activityRates(bank.last_year_income, bank.decisive_activity_index), hours);
    const date = await reportDayIn({ db, me, body }, mostNights);
    const closed = await db.rows(sql`
      select key, hours from mental_bank_records where member_id = ${me.id} and day = ${date} order by id`);
    // Closed on another phone, the same work would count twice.
    const isExpected =
      (closed.at(-1)?.key ?? '') === textIn(body, 'after', 50) || closed.some((record) => record.key === key);
    // With records a and b closed in that order, a new key passes if `after` is b and is refused
    // if it is a. A key already closed on that date passes as a correction, and a phone that sends
    // no `after` is not checked.
    if ('after' in body && !isExpected) throw new Refusal(409, closedElsewhere);
    // The record with this key is about to be replaced, so its old hours must not count: 10 hours
    // corrected to 12, beside another record of 10, make 22 and not 32.
    const others = closed.filter((record) => record.key !== key);
    if (isTooLong([hours, ...others.map((record) => record.hours)].flat())) throw wrongField('hours', day_hours);
    const record = { ...day, hours, cash_deduction: countOf(day.cash_deduction), deposit };
    const names = Object.keys(record);
    // A known key overwrites its record but keeps the day under which it was first stored, since
    // `day` is not among the updated fields. Without a key each call adds a new record.
    await db.rows(sql`
      insert into mental_bank_records (member_id, key, day, ${columns(names)})
      values (${me.id}, ${key || randomUUID()}, ${date}, ${valuesOf(record, names)})
      on conflict (member_id, key) do update set ${assigned(record)}`);
    // The answer describes today, also when the day just closed was an earlier one; `daily` is
    // then null unless today has a record too.
    return mentalBankOf(db, me.id);
  },
  // Each look at the balance adds up all records.
  { limit: { times: 50, minutes: 60 } },
);

post('/v1/mental_bank/delete_mental_bank.php', async ({ db, me, body }) => {
  // A deletion that arrives late spares a covenant signed after the tap. It also succeeds when
  // there is nothing to delete.
  await db.rows(sql`delete from mental_banks where member_id = ${me.id} and signed_at <= ${tappedAt(body)}`);
  return { success: true };
});
