import { covenantWords } from '../../../common/growth/covenantWords';
import { activityRates, computeActivityDeposit, finalRemainingBalance } from '../../../common/growth/deposit';
import type { Connection, Row } from '../../core/database';
import { daysInARow, today } from '../../core/days';
import { flagIn, listIn, type Sent, textIn, wholeIn, wrongField } from '../../core/fields';
import { get, post, Refusal } from '../../core/http';
import { sql } from '../../core/sql';
import { reportDayIn } from '../../daily_work/reportDays';

const { fill_goals, fill_activities, fill_name, tick_agreement } = covenantWords;
const unsigned = {
  am: 'መጀመሪያ ቃልኪዳኑን ይፈርሙ።',
  en: 'Sign the covenant first.',
  om: 'Dura kakuu mallatteessi.',
  ti: 'ቅድም ነቲ ኪዳን ፈርሙ።',
};

/** More birr than anybody enters. */
const mostBirr = 1e12;
/** A whole number; one below zero changes nothing. */
const countIn = (sent: Sent, field: string, most: number) => Math.max(0, wholeIn(sent, field, -most, most) ?? 0);

const balanceAfter = (records: Row[]): number =>
  records.reduce((balance, { deposit, cash }) => finalRemainingBalance(balance + deposit, cash), 0);

const rankOf = (streak: number) => (streak >= 30 ? 'grandmaster' : streak >= 14 ? 'achiever' : 'novice');

/** A member's covenant and where it stands, worked out from the closed days, and the last record of today. */
async function mentalBankOf(db: Connection, member: number) {
  const bank = await db.row(sql`
    select last_year_income, future_target, additional_goal, activities, decisive_activity_index, full_name,
      true as is_agreed, signed_on as covenant_date,
      ${daysInARow(sql`select day from mental_bank_records where member_id = ${member}`)} as streak_days
    from mental_banks where member_id = ${member}`);
  if (!bank) return { success: true, data: { master: null, daily: null } };
  const records = await db.rows(sql`
    select deposit, cash_deduction as cash from mental_bank_records where member_id = ${member} order by day, id`);
  const daily = await db.row(sql`
    select key, day as report_date, today_goal, hours as hours_data, cash_deduction, earned_in_words, affirmations,
      reflection, wealth_saving, deposit as todays_deposit
    from mental_bank_records where member_id = ${member} and day = ${today} order by id desc limit 1`);
  return {
    success: true,
    data: {
      master: {
        ...bank,
        rank: rankOf(bank.streak_days),
        // Without the record that stands beside it.
        previous_balance: balanceAfter(daily ? records.slice(0, -1) : records),
        is_submitted_today: daily !== undefined,
      },
      daily: daily ? { ...daily, final_remaining: balanceAfter(records) } : null,
    },
  };
}

get('/v1/mental_bank/get.php', ({ db, me }) => mentalBankOf(db, me.id));

/** Signs the covenant for a year from today. Balance and streak go on when it is signed anew. */
post('/v1/mental_bank/save.php', async ({ db, me, body }) => {
  const income = wholeIn(body, 'last_year_income', 0, mostBirr);
  const target = wholeIn(body, 'future_target', 0, mostBirr);
  if (!income || !target) throw wrongField(income ? 'future_target' : 'last_year_income', fill_goals);
  const activities = listIn(body, 'activities', 7, (sent, field) => textIn(sent, field, 200));
  if (activities.length < 7 || activities.includes('')) throw wrongField('activities', fill_activities);
  const name = textIn(body, 'full_name', 100);
  if (!name) throw wrongField('full_name', fill_name);
  if (!flagIn(body, 'is_agreed')) throw wrongField('is_agreed', tick_agreement);
  const decisive = wholeIn(body, 'decisive_activity_index', 0, 6) ?? 0;
  await db.rows(sql`
    insert into mental_banks (member_id, last_year_income, future_target, additional_goal, activities,
      decisive_activity_index, full_name, signed_on)
    values (${me.id}, ${income}, ${target}, ${textIn(body, 'additional_goal', 1000)}, ${activities}::text[], ${decisive},
      ${name}, ${today})
    on conflict (member_id) do update set last_year_income = excluded.last_year_income,
      future_target = excluded.future_target, additional_goal = excluded.additional_goal,
      activities = excluded.activities, decisive_activity_index = excluded.decisive_activity_index,
      full_name = excluded.full_name, signed_on = excluded.signed_on`);
  return mentalBankOf(db, me.id);
});

/** Closes a work day. What was written before midnight may be sent after it. */
post(
  '/v1/mental_bank/daily.php',
  async ({ db, me, body }) => {
    const bank = await db.row(sql`
      select last_year_income, decisive_activity_index from mental_banks where member_id = ${me.id}`);
    if (!bank) throw new Refusal(409, unsigned);
    const sent = listIn(body, 'hours', 7, (each, field) => countIn(each, field, 99));
    const hours = Array.from({ length: 7 }, (_, place) => sent[place] ?? 0);
    const rates = activityRates(bank.last_year_income, bank.decisive_activity_index);
    await db.rows(sql`
      insert into mental_bank_records (member_id, key, day, today_goal, hours, deposit, cash_deduction, earned_in_words,
        affirmations, reflection, wealth_saving)
      values (${me.id}, coalesce(nullif(${textIn(body, 'key', 50)}, ''), gen_random_uuid()::text), ${reportDayIn(body, 1)},
        ${textIn(body, 'today_goal', 2000)}, ${hours}::int[], ${computeActivityDeposit(rates, hours)},
        ${countIn(body, 'cash_deduction', mostBirr)}, ${textIn(body, 'earned_in_words', 500)},
        ${listIn(body, 'affirmations', 7, (each, field) => textIn(each, field, 500))}::text[],
        ${textIn(body, 'reflection', 5000)}, ${textIn(body, 'wealth_saving', 5000)})
      on conflict (member_id, key) do update set today_goal = excluded.today_goal, hours = excluded.hours,
        deposit = excluded.deposit, cash_deduction = excluded.cash_deduction, earned_in_words = excluded.earned_in_words,
        affirmations = excluded.affirmations, reflection = excluded.reflection, wealth_saving = excluded.wealth_saving`);
    return mentalBankOf(db, me.id);
  },
  // Each look at the balance adds up all records.
  { limit: { times: 50, minutes: 60 } },
);

post('/v1/mental_bank/delete_mental_bank.php', async ({ db, me }) => {
  await db.rows(sql`delete from mental_banks where member_id = ${me.id}`);
  return { success: true };
});
