import { traineeTasks } from '../../../common/daily_work/traineeTasks';
import { dateOfDay } from '../../../common/dayNames';
import { type Json, toIntOrZero, toText } from '../../../common/json';
import { birrText } from '../../core/birrText';
import { monthName, weekdayName } from '../../core/dayNames';
import { resolveMediaUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { traineeDoneCount } from '../../daily_work/traineeReports';
import { Receipt } from '../../ui/Receipt';
import { traineesText as text } from './MyTraineesScreen.texts';
import css from './ReportDay.module.css';
import { NamedTasks } from './TaskRow';
import { bandColour } from './trainees';

const rituals = ['sport', 'prayer', 'mental_bank', 'reading', 'affirmation'] as const;

/** One day's report, of a trainee or of an IBO, as those above read it. */
export const ReportDay = ({ report }: { report: Json }) => {
  const isIbo = report.form === 'ibo';
  const done = isIbo ? toIntOrZero(report.actual_total) : traineeDoneCount(report);
  const planned = isIbo ? toIntOrZero(report.plan_total) : traineeTasks.length;
  const percent = isIbo ? toIntOrZero(report.performance) : Math.round((100 * done) / planned);
  const date = dateOfDay(toText(report.date ?? report.report_date).slice(0, 10));
  const [note, question, challenges] = [report.workbook_note, report.question, report.challenges].map((value) =>
    toText(value).trim(),
  );
  const sales = toIntOrZero(report.sales);
  const receipt = resolveMediaUrl(toText(report.receipt_url));
  return (
    <li class={css.day} style={{ '--c': bandColour(percent) }}>
      <header>
        <b>
          {weekdayName(date)} · {monthName(date)} {date.getDate()}
        </b>
        <span>
          {done}/{planned} · {percent}%
        </span>
      </header>
      <NamedTasks report={report} tasks={isIbo ? rituals : traineeTasks} />
      {note && (
        <p>
          📘 {text('note')}: {note}
        </p>
      )}
      {question && (
        <p class={css.question}>
          ❓ {text('question')}: {question}
        </p>
      )}
      {(sales > 0 || receipt) && (
        <div class={css.sales}>
          <span>
            💵 {text('sales')}: {birrText(sales)}
          </span>
          {receipt && (
            <Receipt
              address={receipt}
              isPdf={false}
              label={text('receipt')}
              open={() => navigator.push('messenger/PhotoViewerPage', { address: receipt, title: text('receipt') })}
            />
          )}
        </div>
      )}
      {challenges && <p class={css.challenges}>⚠️ {challenges}</p>}
    </li>
  );
};
