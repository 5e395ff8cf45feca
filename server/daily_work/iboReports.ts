import {
  type Counts,
  dailyPerformance,
  eventCodes,
  mostInADay,
  platforms,
  rituals,
  totalOf,
  trainingLevels,
  works,
} from '../../common/daily_work/reportRules';
import { leads } from '../../common/leaders';
import {
  dayIn,
  decimalIn,
  flagIn,
  listIn,
  objectIn,
  oneOfIn,
  type Sent,
  textIn,
  wholeIn,
  wrongField,
} from '../core/fields';
import { fileWords, uploadOf } from '../core/files';
import { type Call, get, post, Refusal } from '../core/http';
import { mayRead as mayReadMember } from '../core/members';
import { dropPrivate, forgetUnless, keepPrivate, mayRead, privateFile } from '../core/privateFiles';
import { sql } from '../core/sql';
import { isAskedFor, reportDayIn } from './reportDays';

/** No figure looks further back than a year, so neither does the form. */
export const daysBack = 364;

/** What was done on the day of a report, by the names that the app has for it. */
export const actualData = sql`jsonb_build_object('prospect', prospects, 'invitation', invitations,
  'presentation', presentations, 'followUp', followups, 'enabling', enabling, 'events', events)`;

const reportColumns = sql`
  day as report_date, plan_data, ${actualData} as actual_data,
  plan_total, actual_total, performance, sales_target_usd::float8 as sales_target_usd,
  sales_actual_usd::float8 as sales_actual_usd, bonus_target_usd::float8 as bonus_target_usd,
  bonus_actual_usd::float8 as bonus_actual_usd, points, social_data, rituals_data, training_level, categories,
  challenges, receipt_url, coalesce(advice, '') as ai_advice, coalesce(is_ai, false) as is_ai`;

get('/v1/ibo/daily_report.php', async ({ db, me, query }) => {
  const own = sql`member_id = ${me.id} and form = 'ibo'`;
  if ('month' in query) {
    const first = sql`${dayIn({ month: `${textIn(query, 'month', 7)}-01` }, 'month')}::date`;
    const days = await db.rows(sql`
      select day from daily_reports where ${own} and day >= ${first} and day < ${first} + interval '1 month' order by day`);
    return { success: true, data: days.map(({ day }) => day) };
  }
  const data = await db.rows(sql`
    select ${reportColumns} from daily_reports left join report_advice using (member_id, day)
    where ${own} and ${isAskedFor(query)} order by day desc`);
  // A new day begins with the level of the latest report.
  const latest = await db.row(sql`select training_level from daily_reports where ${own} order by day desc limit 1`);
  return { success: true, data, ...latest };
});

const notForTrainees = {
  am: 'ይህ ሪፖርት ለIBOዎችና ለሊደሮች ነው።',
  en: 'This report is for IBOs and leaders.',
  om: "Gabaasni kun kan IBO'wwaniifi hoggantootaati.",
  ti: 'እዚ ሪፖርት ንIBOታትን ንመራሕትን እዩ።',
};

export const countsIn = (body: Sent, field: string): Counts => {
  const counts = objectIn(body, field);
  return Object.fromEntries(works.map((work) => [work, wholeIn(counts, work, 0, mostInADay) ?? 0])) as Counts;
};
const flagsIn = (body: Sent, field: string, keys: readonly string[]) => {
  const flags = objectIn(body, field);
  return Object.fromEntries(keys.map((key) => [key, flagIn(flags, key)]));
};
export const amountIn = (body: Sent, field: string): number => decimalIn(body, field, 0, mostInADay) ?? 0;

/** Replaces the day's report. What follows from the figures is computed here, whatever the phone made of them. */
post('/v1/ibo/daily_report.php', async (call) => {
  const { db, me, body } = call;
  if (me.role === 'trainee') throw new Refusal(403, notForTrainees);
  const day = reportDayIn(body, daysBack);
  const plan = countsIn(body, 'plan_data');
  const done = countsIn(body, 'actual_data');
  const social = flagsIn(body, 'social_data', platforms);
  const habits = flagsIn(body, 'rituals_data', rituals);
  const codes = listIn(body, 'categories', 20, (sent, field) => oneOfIn(sent, field, eventCodes));
  const count = (flags: Record<string, boolean>) => Object.values(flags).filter(Boolean).length;
  const about = {
    performance: dailyPerformance(totalOf(plan), totalOf(done), count(habits), count(social)),
    challenges: textIn(body, 'challenges', 5000),
    plan_total: totalOf(plan),
    actual_total: totalOf(done),
    sales_target: amountIn(body, 'sales_target_usd'),
    sales_actual: amountIn(body, 'sales_actual_usd'),
    bonus_target: amountIn(body, 'bonus_target_usd'),
    bonus_actual: amountIn(body, 'bonus_actual_usd'),
    points: wholeIn(body, 'points', 0, mostInADay) ?? 0,
  };

  const here = sql`member_id = ${me.id} and day = ${day}`;
  await db.rows(sql`
    insert into daily_reports (member_id, day, form) values (${me.id}, ${day}, 'ibo') on conflict do nothing`);
  const old = await db.row(sql`select receipt_url from daily_reports where ${here} for update`);
  await db.rows(sql`
    update daily_reports set form = 'ibo', performance = ${about.performance}, plan_data = ${JSON.stringify(plan)},
      prospects = ${done.prospect}, invitations = ${done.invitation}, presentations = ${done.presentation},
      followups = ${done.followUp}, enabling = ${done.enabling}, events = ${done.events},
      plan_total = ${about.plan_total}, actual_total = ${about.actual_total}, social_data = ${JSON.stringify(social)},
      rituals_data = ${JSON.stringify(habits)}, categories = ${JSON.stringify([...new Set(codes)])},
      training_level = ${oneOfIn(body, 'training_level', trainingLevels, 'Blue')}, challenges = ${about.challenges},
      sales_target_usd = ${about.sales_target}, sales_actual_usd = ${about.sales_actual},
      bonus_target_usd = ${about.bonus_target}, bonus_actual_usd = ${about.bonus_actual}, points = ${about.points},
      receipt_url = ${await receiptAfter(call, old?.receipt_url)}, updated_at = now()
    where ${here}`);
  await db.rows(sql`delete from report_advice where ${here} and about <> ${JSON.stringify(about)}::jsonb`);
  return {
    success: true,
    data: await db.row(sql`
      select ${reportColumns} from daily_reports left join report_advice using (member_id, day) where ${here}`),
  };
});

/** The stored receipt stays unless another one comes or the member has removed it. */
async function receiptAfter(call: Call, stored: string): Promise<string> {
  const { db, me, body } = call;
  const sent = textIn(body, 'receipt_url', 500);
  if (sent === stored || (!sent && !flagIn(body, 'receipt_removed'))) return stored;
  if (sent) {
    const file = await privateFile(db, sent);
    if (file?.owner !== 'receipt' || file.member_id !== me.id) throw wrongField('receipt_url', fileWords.notFound);
  }
  await dropPrivate(call, stored);
  return sent;
}

mayRead(
  'receipt',
  async ({ db, me }, { member_id }) =>
    leads(me) && db.row(sql`select 1 from members m where m.id = ${member_id} and ${mayReadMember(me)}`),
);

forgetUnless(
  'receipt',
  sql`exists (select from daily_reports r where r.member_id = f.member_id and r.receipt_url = f.path)`,
);

/** Before the report, which then names it. */
post(
  '/v1/ibo/upload_receipt.php',
  async (call) => ({ success: true, url: await keepPrivate(call, 'receipt', uploadOf(call, 'receipt')) }),
  { files: { receipt: { kinds: ['image'], megabytes: 10 } }, limit: { times: 60, minutes: 60 } },
);
