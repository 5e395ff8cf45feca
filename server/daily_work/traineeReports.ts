import {
  type ListedTraineeReport,
  type TraineeReportFields,
  traineeReportFields,
} from '../../common/daily_work/traineeReport';
import { traineeTasks } from '../../common/daily_work/traineeTasks';
import { namesOf } from '../../common/fields';
import { recordAfter } from '../core/changes';
import { isCorrected } from '../core/corrected';
import { dayOf } from '../core/days';
import { idIn } from '../core/fields';
import { type Call, get, post, Refusal, withinLimit } from '../core/http';
import { memberInSight, nearestLeader } from '../core/members';
import { assigned, columns, joined, sql } from '../core/sql';
import { type Notice, notify } from '../notifications/notify';
import { isAskedFor, refuseOtherForm, reportDayIn } from './reportDays';

const doneCount = joined(
  traineeTasks.map((task) => sql`${columns([task])}::int`),
  ' + ',
);
const reportColumns = sql`day as report_date, ${columns(namesOf(traineeReportFields))}, ${doneCount} as done_count`;

get('/v1/trainee/daily_report.php', async ({ db, me, query }) => {
  const member = 'trainee_id' in query ? await memberInSight(db, me, idIn(query, 'trainee_id')) : me;
  return {
    success: true,
    data: await db.rows<ListedTraineeReport>(sql`
      select ${reportColumns} from daily_reports
      where member_id = ${member.id} and form = 'trainee' and ${isAskedFor(query)} order by day desc`),
  };
});

const onlyTrainees = {
  am: 'ይህ ሪፖርት ለሰልጣኞች ነው።',
  en: 'This report is for trainees.',
  om: 'Gabaasni kun kan leenjifamtootaati.',
  ti: 'እዚ ሪፖርት ንተመሃሮ እዩ።',
};

post('/v1/trainee/daily_report.php', async (call) => {
  const { db, me, body } = call;
  // What was written before midnight may be sent after it.
  const day = await reportDayIn(call, 1);
  // Who becomes an IBO still sends what they had begun by then.
  const wasTrainee = await db.row(sql`
    select 1 from members where id = ${me.id} and (role = 'trainee'
      or (ibo_since > created_at and ${dayOf(sql`ibo_since`)} >= ${day}::date))`);
  if (!wasTrainee) throw new Refusal(403, onlyTrainees);
  await refuseOtherForm(call, day, 'trainee');
  const isFirst = await db.row(sql`
    insert into daily_reports (member_id, day, form) values (${me.id}, ${day}, 'trainee')
    on conflict do nothing returning day`);
  const old = (await db.row<TraineeReportFields>(sql`
    select ${columns(namesOf(traineeReportFields))} from daily_reports
    where member_id = ${me.id} and day = ${day} for update`)) as TraineeReportFields;
  const report = recordAfter(old, body, traineeReportFields);
  const count = traineeTasks.filter((task) => report[task]).length;
  const stored = await db.row<ListedTraineeReport>(sql`
    update daily_reports set performance = ${Math.round((100 * count) / traineeTasks.length)},
      ${assigned(report)}, updated_at = now()
    where member_id = ${me.id} and day = ${day} returning ${reportColumns}`);
  const { question } = report;
  const isNew = question !== '' && question !== old.question;
  // Nobody is asked for this: only whether a phone rings once more hangs on it. One that is written anew again and again
  // rings a few times only; the report has its last wording.
  const before = old.question && isCorrected(old.question, question) ? old.question : '';
  if (isNew && (before || (await withinLimit(db, `questions ${me.id}`, 5, 24 * 60))))
    await tellOfQuestion(call, question, before);
  else if (isFirst) await tellOfReport(call, count);
  return { success: true, data: stored };
});

/** The inviter hears of each day's report; the leader reads them in the list of trainees. */
async function tellOfReport(call: Call, count: number) {
  const inviter = await call.db.row(sql`select sponsor_id from members where id = ${call.me.id}`);
  await notify(call, inviter?.sponsor_id ?? [], {
    type: 'trainee_report',
    title: {
      am: '📝 የ{name} የዕለት ሪፖርት',
      en: '📝 Daily report from {name}',
      om: '📝 Gabaasa guyyaa {name}',
      ti: '📝 ዕለታዊ ሪፖርት ናይ {name}',
    },
    message: {
      am: 'ከ{all} ተግባር {count} ተሰርቷል።',
      en: '{count} of {all} tasks done.',
      om: 'Hojii {all} keessaa {count} hojjetameera.',
      ti: 'ካብ {all} ዕማም {count} ተሰሪሑ።',
    },
    values: { name: call.me.full_name, count, all: traineeTasks.length },
    link_type: 'trainee',
    link_id: call.me.id,
  });
}

/** A question goes to the inviter and to the nearest leader; one that was put right takes the place of the one `before`. */
async function tellOfQuestion(call: Call, question: string, before: string) {
  const asked = await call.db.rows(sql`
    select a.id from members m join members a on a.id = m.sponsor_id or a.id = ${nearestLeader}
    where m.id = ${call.me.id}`);
  const noticeOf = (words: string): Notice => ({
    type: 'trainee_report',
    title: {
      am: '❓ ጥያቄ ከ{name}',
      en: '❓ A question from {name}',
      om: '❓ Gaaffii {name} irraa',
      ti: '❓ ሕቶ ካብ {name}',
    },
    message: '{words}',
    values: { name: call.me.full_name, words },
    link_type: 'trainee',
    link_id: call.me.id,
  });
  await notify(
    call,
    asked.map(({ id }) => id),
    noticeOf(question),
    before ? noticeOf(before) : undefined,
  );
}
