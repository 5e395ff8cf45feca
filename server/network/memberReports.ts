import type { rituals } from '../../common/daily_work/reportRules';
import { leads } from '../../common/leaders';
import { today } from '../core/days';
import { flagIn, idIn, wholeIn } from '../core/fields';
import { get } from '../core/http';
import { memberInSight } from '../core/members';
import { sql } from '../core/sql';
import { inBirr, inNetwork, standsIn } from './figures';

/** So many reports a phone on a slow network can take: a hundred people's month. */
const most = 3000;

/** Ticked off in an IBO's report; trainees have columns of their own. */
const ritual = (key: (typeof rituals)[number]) => sql`coalesce(r.rituals_data ->> ${key}, '') = 'true'`;

/**
 * The daily reports of the caller's network, of one leg (`leg_id`) or of one member (`user_id`), the newest first. Of
 * many people only the last days travel: none is missing from `complete_from` on. With `sums=1` there is one row for each
 * person instead, with all the days added up. Of one member leaders see the receipts, too, as those files say.
 */
get('/v1/network/member_reports.php', async ({ db, me, query }) => {
  const asked = Math.min(wholeIn(query, 'days', 1) ?? 30, 366);
  const leg = wholeIn(query, 'leg_id');
  const whose = query.user_id
    ? sql`m.id = ${(await memberInSight(db, me, idIn(query, 'user_id'))).id}`
    : sql`${inNetwork(me)} and m.status = 'active' and ${leg ? standsIn(me, leg) : sql`true`}`;
  const reportsOf = (days: number) => sql`
    members m join daily_reports r on r.member_id = m.id and r.day > ${today} - ${days}::int and r.day <= ${today}
    where ${whose}`;
  const answer = async (days: number, data: Promise<unknown[]>) => ({
    success: true,
    complete_from: (await db.row(sql`select ${today} - ${days - 1}::int as day`))?.day,
    data: await data,
  });

  if (flagIn(query, 'sums'))
    return answer(
      asked,
      db.rows(sql`
        select r.member_id as user_id, max(r.day) as date, count(*)::int as reports,
          round(avg(r.performance))::int as performance, sum(r.prospects)::int as prospects,
          sum(r.sales_actual_usd)::float8 as sales_actual_usd, ${inBirr(sql`sum(r.sales_actual_usd)`)} as sales
        from ${reportsOf(asked)} group by r.member_id order by r.member_id`),
    );
  const people = await db.row(sql`select count(*)::int as count from members m where ${whose}`);
  const days = Math.max(1, Math.min(asked, Math.floor(most / Math.max(people?.count, 1))));
  return answer(
    days,
    db.rows(sql`
      select r.member_id as user_id, r.day as date, r.form, r.performance, r.plan_total, r.actual_total, r.prospects,
        r.sales_actual_usd::float8 as sales_actual_usd, ${inBirr(sql`r.sales_actual_usd`)} as sales, r.challenges,
        r.training, r.workbook, r.mental_bank or ${ritual('mentalBank')} as mental_bank, r.prayer or ${ritual('prayer')} as prayer,
        r.reading or ${ritual('reading')} as reading, r.sport or ${ritual('sport')} as sport,
        ${ritual('affirmation')} as affirmation ${query.user_id ? sql`, r.workbook_note, r.question, ${leads(me) ? sql`r.receipt_url` : sql`''`} as receipt_url` : sql``}
      from ${reportsOf(days)} order by r.day desc, r.member_id`),
  );
});
