import { today } from '../core/days';
import { idIn, oneOfIn } from '../core/fields';
import { get } from '../core/http';
import { memberInSight } from '../core/members';
import { sql } from '../core/sql';

/** How many days back each period goes, today included. */
const periods = { today: 1, week: 7, '8days': 8, month: 30, year: 365 };

get('/v1/trainee/daily_report.php', async ({ db, me, query }) => {
  const member = 'trainee_id' in query ? await memberInSight(db, me, idIn(query, 'trainee_id')) : me;
  const period = oneOfIn(query, 'period', periods, 'today');
  return {
    success: true,
    data: await db.rows(sql`
      select day as report_date, training, workbook, mental_bank, prayer, reading, sport, workbook_note, question,
        training::int + workbook::int + mental_bank::int + prayer::int + reading::int + sport::int as done_count
      from daily_reports
      where member_id = ${member.id} and form = 'trainee' and day <= ${today}
        and day > ${today} - ${periods[period]}::int
      order by day desc`),
  };
});
