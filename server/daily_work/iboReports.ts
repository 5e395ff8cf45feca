import {
  type AdviceFields,
  amounts,
  type IboReportFields,
  iboReportFields,
  type ListedIboReport,
} from '../../common/daily_work/iboReport';
import { dailyPerformance, totalOf, type Work, works } from '../../common/daily_work/reportRules';
import { traineeReportFields } from '../../common/daily_work/traineeReport';
import { each, namesOf } from '../../common/fields';
import { leads } from '../../common/leaders';
import { recordAfter } from '../core/changes';
import type { Row } from '../core/database';
import { dayIn, recordIn, textIn, wrongField } from '../core/fields';
import { fileWords, uploadOf } from '../core/files';
import { type Call, get, post, Refusal } from '../core/http';
import { mayRead as mayReadMember } from '../core/members';
import { dropPrivate, forgetUnless, isOwnFile, keepPrivate, mayRead } from '../core/privateFiles';
import { settings } from '../core/settings';
import { assigned, columns, joined, sql } from '../core/sql';
import { isAskedFor, refuseOtherForm, reportDayIn } from './reportDays';

/** No figure looks further back than a year, so neither does the form. */
export const daysBack = 364;

/** What was done on a day has columns of its own, because rankings and team figures add it up. */
const columnOf: Record<Work, string> = {
  prospect: 'prospects',
  invitation: 'invitations',
  presentation: 'presentations',
  followUp: 'followups',
  enabling: 'enabling',
  events: 'events',
};
const done = joined(works.map((work) => sql`${work}::text, ${columns([columnOf[work]])}`));
export const actualData = sql`jsonb_build_object(${done})`;

const sentColumns = sql`
  ${columns(namesOf(iboReportFields).filter((name) => name !== 'actual_data'))}, ${actualData} as actual_data`;
const reportColumns = sql`
  day as report_date, ${sentColumns}, plan_total, actual_total, performance, coalesce(advice, '') as ai_advice,
  coalesce(is_ai, false) as is_ai`;

/** Advice stands beside its day for who reads the language in which it was written. */
const adviceFor = ({ language }: Call) => sql`
  (select * from report_advice where coalesce(about ->> 'language', ${language}) = ${language}) advices`;

/** What follows from a day's figures. */
function scoreOf({ plan_data, actual_data, rituals_data, social_data }: IboReportFields) {
  const [plan_total, actual_total] = [totalOf(plan_data), totalOf(actual_data)];
  const countOf = (flags: object) => Object.values(flags).filter(Boolean).length;
  const performance = dailyPerformance(plan_total, actual_total, countOf(rituals_data), countOf(social_data));
  return { plan_total, actual_total, performance };
}

/** A report by its columns. */
export const columnsFor = ({ actual_data, ...report }: IboReportFields): Row => ({
  ...report,
  ...Object.fromEntries(works.map((work) => [columnOf[work], actual_data[work]])),
  ...scoreOf({ ...report, actual_data }),
});

/** Who was a trainee before keeps those days, as they were sent. */
get('/v1/ibo/daily_report.php', async (call) => {
  const { db, me, query } = call;
  const own = sql`member_id = ${me.id}`;
  if ('month' in query) {
    const first = sql`${dayIn({ month: `${textIn(query, 'month', 7)}-01` }, 'month')}::date`;
    const days = await db.rows(sql`
      select day from daily_reports where ${own} and day >= ${first} and day < ${first} + interval '1 month' order by day`);
    return { success: true, data: days.map(({ day }) => day) };
  }
  const data = await db.rows<ListedIboReport>(sql`
    select ${reportColumns}, form, ${columns(namesOf(traineeReportFields))}
    from daily_reports left join ${adviceFor(call)} using (member_id, day)
    where ${own} and ${isAskedFor(query)} order by day desc`);
  // A new day begins with the level of the latest report.
  const latest = await db.row(sql`
    select training_level from daily_reports where ${own} and form = 'ibo' order by day desc limit 1`);
  return { success: true, data, ...latest, birr_per_dollar: settings.birrPerDollar };
});

const notForTrainees = {
  am: 'ይህ ሪፖርት ለIBOዎችና ለሊደሮች ነው።',
  en: 'This report is for IBOs and leaders.',
  om: "Gabaasni kun kan IBO'wwaniifi hoggantootaati.",
  ti: 'እዚ ሪፖርት ንIBOታትን ንመራሕትን እዩ።',
};

const receipts = { files: { receipt: { kinds: ['image'], megabytes: 10 } } } satisfies Parameters<typeof post>[2];

/** Stores the day's report. What follows from the figures is computed here, whatever the phone made of them. */
async function storeReport(call: Call) {
  const { db, me, body } = call;
  if (me.role === 'trainee') throw new Refusal(403, notForTrainees);
  const day = await reportDayIn(call, daysBack);
  await refuseOtherForm(call, day, 'ibo');
  const here = sql`member_id = ${me.id} and day = ${day}`;
  const isNew = await db.row(sql`
    insert into daily_reports (member_id, day, form) values (${me.id}, ${day}, 'ibo') on conflict do nothing
    returning day`);
  const old = recordIn(
    (await db.row(sql`select ${sentColumns} from daily_reports where ${here} for update`)) as Row,
    iboReportFields,
  );
  const report = isNew ? recordIn(body, iboReportFields) : recordAfter(old, body, iboReportFields);
  const sums = each(amounts, (name) => report[`${name}_usd`]);
  const { challenges, points } = report;
  const about: AdviceFields = { ...scoreOf(report), challenges, ...sums, points };
  report.receipt_url = await receiptAfter(call, report.receipt_url, old.receipt_url);
  const categories = JSON.stringify([...new Set(report.categories)]);
  await db.rows(sql`
    update daily_reports set ${assigned({ ...columnsFor(report), categories })}, updated_at = now()
    where ${here}`);
  await db.rows(sql`delete from report_advice where ${here} and about - 'language' <> ${JSON.stringify(about)}::jsonb`);
  return {
    success: true,
    data: await db.row<ListedIboReport>(sql`
      select ${reportColumns} from daily_reports left join ${adviceFor(call)} using (member_id, day) where ${here}`),
  };
}
post('/v1/ibo/daily_report.php', storeReport, receipts);

/** The stored receipt stays unless another one comes or the member has removed it, which older apps can't say. */
async function receiptAfter(call: Call, sent: string, stored: string): Promise<string> {
  if (sent === stored || (!sent && !('was' in call.body))) return stored;
  if (sent && !(await isOwnFile(call, 'receipt', sent))) throw wrongField('receipt_url', fileWords.notFound);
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

/** Apps from before send it first; the report then names it. */
post(
  '/v1/ibo/upload_receipt.php',
  async (call) => ({ success: true, url: await keepPrivate(call, 'receipt', uploadOf(call, 'receipt')) }),
  { ...receipts, limit: { times: 60, minutes: 60 } },
);
