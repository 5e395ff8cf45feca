/*
 * Gives two demo members a signed covenant and a row of closed evenings. The deposit is computed
 * once, with the functions that also value a real work day, and stored beside the same hours in
 * each record.
 */
import { activityRates, computeActivityDeposit } from '../../../common/growth/deposit';
import { today } from '../../core/days';
import { demoData } from '../../core/demo';
import { sql } from '../../core/sql';

const activities = [
  'ጠዋት 10 ገጽ ማንበብ',
  'ለ3 አዲስ ሰዎች መደወል',
  'ክትትል ማድረግ',
  'አንድ ገለፃ ማቅረብ',
  'ሰልጣኞቼን ማገዝ',
  '30 ደቂቃ ስፖርት',
  'ማታ መዝገቤን መሙላት',
];
const hours = [1, 2, 1, 1, 1, 0, 1];

/** The leader and the IBO have a covenant and many evenings behind them; the others are still to begin. */
demoData(28, async (db) => {
  const deposit = computeActivityDeposit(activityRates(240_000, 1), hours);
  await db.rows(sql`
    insert into mental_banks (member_id, last_year_income, future_target, activities, decisive_activity_index, full_name,
      signed_at)
    select id, 240000, 600000, ${activities}::text[], 1, full_name, now() - interval '60 days'
    from members where handle in ('leader', 'ibo')`);
  // The leader gets 33 evenings and the other member 16, enough for the ranks that begin at 30 and
  // 14 days in a row. Both series end yesterday, so today is still open.
  await db.rows(sql`
    insert into mental_bank_records (member_id, key, day, today_goal, hours, deposit, cash_deduction, earned_in_words,
      affirmations, reflection, wealth_saving)
    select id, 'demo ' || ago, ${today} - ago, 'ሁለት ሰዎችን መጋበዝ', ${hours}::int[], ${deposit}::bigint,
      case when ago % 5 = 0 then 1500 else 0 end, '', array_fill(''::text, array[7]), '', ''
    from members, generate_series(case role when 'leader' then 33 else 16 end, 1, -1) ago
    where handle in ('leader', 'ibo')`);
});
