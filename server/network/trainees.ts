import { today } from '../core/days';
import { idIn, pageIn, textIn } from '../core/fields';
import { get, post } from '../core/http';
import { memberInSight } from '../core/members';
import { type Sql, sql } from '../core/sql';
import { inNetwork, isRated, streak } from './figures';

/** A question waits for its answer for so many days; after that it is found among the trainee's reports. */
const questionDays = 3;

/** As much of it as is shown. It may be cut at a line's end, which the app leaves away. */
const shownQuestion = sql`btrim(left(question, 500), ${' \t\r\n\u00a0'})`;
const isRecent = sql`(day > ${today} - ${questionDays}::int and day <= ${today})`;

/** SQL for the last question of a member, unless it was answered, and the day on which it was asked. */
export const lastQuestion = (memberId: Sql | number): Sql => sql`
  select question, question_date from (
    select ${shownQuestion} as question, day as question_date, answered from daily_reports
    where member_id = ${memberId} and ${isRecent} and question <> '' order by day desc limit 1) last
  where question is distinct from answered`;

/** Whoever answers a trainee ticks the question off, for all above them. What was asked since goes on waiting. */
post('/v1/trainee/my_trainees.php?action=answered', async ({ db, me, body }) => {
  const { id } = await memberInSight(db, me, idIn(body, 'trainee_id'));
  const question = textIn(body, 'question', 2000);
  await db.rows(sql`
    update daily_reports set answered = ${question}
    where member_id = ${id} and ${isRecent} and ${shownQuestion} = ${question}`);
  return { success: true };
});

/**
 * The trainees of the caller's network with today's report and the last question: who asks comes first, then who has yet
 * to report. Empty fields stay out.
 */
get('/v1/trainee/my_trainees.php', async ({ db, me, query }) => {
  const trainees = sql`
    members m left join member_figures f on f.member_id = m.id
    where ${inNetwork(me)} and m.role = 'trainee' and m.status <> 'blocked'`;
  const summary = await db.row(sql`
    -- As for every team, who sent none counts 0.
    select count(*)::int as total, count(*) filter (where f.last_report = ${today})::int as reported_today,
      round(avg(coalesce(f.performance, 0)) filter (where ${isRated}))::int as avg_30
    from ${trainees} and m.status = 'active'`);
  const listed = await db.row(sql`select count(*)::int as total from ${trainees}`);
  const rows = await db.rows(sql`
    with trainees as (
      select m.id, m.full_name, m.phone, m.profile_photo, m.status, m.sponsor_id, coalesce(f.reports, 0) as reports_30,
        coalesce(f.performance, 0) as avg_30, coalesce(${streak}, 0) as streak
      from ${trainees})
    select t.id, t.full_name, t.phone, t.profile_photo as photo, t.status, t.reports_30, t.avg_30, t.streak,
      s.full_name as sponsor_name, t.sponsor_id = ${me.id} as is_direct,
      case when r.day is not null then json_build_object(
        'done', r.training::int + r.workbook::int + r.mental_bank::int + r.prayer::int + r.reading::int + r.sport::int,
        'training', r.training, 'workbook', r.workbook, 'mental_bank', r.mental_bank, 'prayer', r.prayer,
        'reading', r.reading, 'sport', r.sport) end as today,
      q.question, q.question_date
    from trainees t
    left join members s on s.id = t.sponsor_id
    left join daily_reports r on r.member_id = t.id and r.day = ${today}
    left join lateral (${lastQuestion(sql`t.id`)}) q on true
    order by q.question_date desc nulls last, t.status <> 'active', r.day is not null, t.full_name, t.id ${pageIn(query, 5000, 5000)}`);
  const known = (row: object) => Object.fromEntries(Object.entries(row).filter(([, value]) => value !== null));
  return { success: true, data: rows.map(known), total: listed?.total, summary };
});
