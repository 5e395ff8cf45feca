/*
 * Draws the trainee's report with its progress, tasks, two text fields and the last eight days,
 * and puts the sending in the foot. All parts read the same state; taps and typing go into
 * `form.enter`, and the observers draw again from the form's fields. `ReportFields` keeps the
 * inputs shut until the day has been read and while it is being sent, so the parts inside need no
 * such check of their own.
 */
import CheckCircle from '~icons/ic/round-check-circle';
import Circle from '~icons/ic/round-radio-button-unchecked';
import { traineeReportFields } from '../../../common/daily_work/traineeReport';
import { traineeTasks } from '../../../common/daily_work/traineeTasks';
import { dateOfDay } from '../../../common/dayNames';
import { longDateText } from '../../core/dayNames';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { today } from '../../core/today';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { taskIcons } from '../taskIcons';
import { ReportFields, ReportFoot, ReportState } from './ReportFoot';
import css from './TraineeDailyReportScreen.module.css';
import { TraineeDailyReportScreenState } from './TraineeDailyReportScreen.state';
import { traineeReportText as text } from './TraineeDailyReportScreen.texts';

interface Props {
  state: TraineeDailyReportScreenState;
}

/**
 * These limits are numbers of tasks, not shares, and `Progress` repeats them for its words: change
 * both together. With 4 done the colour is amber and the text is `p_mid`.
 */
const bandColor = (done: number) => (done >= 5 ? '#10b981' : done >= 3 ? '#f59e0b' : '#ef4444');

const Progress = observer(({ state: { traineeDoneCount: done, form } }: Props) => {
  // The count comes from the form's fields, so it moves with a tap, before anything is sent. If
  // there are six tasks, 4 done make 0.667: the ring gets the fraction, the text 67%.
  const part = done / traineeTasks.length;
  // The `already` line speaks of today, so it is kept for today's report, sent and without later
  // changes. In other cases `ReportState` says how things stand.
  return (
    <section class={`${look.card} ${look.row}`} style={{ '--c': bandColor(done), '--part': part }}>
      <span class={`${look.ring} ${css.ring}`}>
        <b>{Math.round(100 * part)}%</b>
      </span>
      <div class={look.grow}>
        <p class={look.soft}>{form.day === today() ? text('today') : longDateText(dateOfDay(form.day))}</p>
        <b class={css.figure}>
          {done} / {traineeTasks.length}
        </b>
        <p class={css.band}>{text(done >= 5 ? 'p_good' : done >= 3 ? 'p_mid' : 'p_low')}</p>
        {form.isSent && !form.isChanged && form.day === today() ? (
          <p class={css.already}>✓ {text('already')}</p>
        ) : (
          <ReportState form={form} />
        )}
      </div>
    </section>
  );
});

/**
 * Shows what the last load brought, not the ticks being made above. A count of 0 is a report with
 * nothing done and appears as a red 0; only undefined gives the pale dash, hence `??` and not
 * `||`.
 */
const Last8Days = observer(({ state }: Props) => (
  <section class={look.column}>
    <h2 class={look.title}>{text('week')}</h2>
    <ol class={css.days}>
      {state.last8Days.map(({ day, date, count }) => (
        <li key={day} aria-current={day === today() ? 'date' : undefined}>
          <small>{date}</small>
          <b style={{ '--c': count === undefined ? '#ffffff4d' : bandColor(count) }}>{count ?? text('none')}</b>
        </li>
      ))}
    </ol>
  </section>
));

/**
 * The heading names today, so it is left out when an earlier day is open.
 */
const Tasks = observer(({ state: { form } }: Props) => (
  <section class={look.column}>
    {form.day === today() && <h2 class={look.title}>{text('tasks')}</h2>}
    <div class={css.tasks}>
      {traineeTasks.map((task) => {
        const Icon = taskIcons[task];
        // The value as shown, with unsent ticks included, so a second tap takes the first one
        // back.
        const done = form.fields[task];
        return (
          <button key={task} type="button" aria-pressed={done} onClick={() => form.enter({ [task]: !done })}>
            <Icon />
            <span>{text(task)}</span>
            {done ? <CheckCircle /> : <Circle />}
          </button>
        );
      })}
    </div>
  </section>
));

export default screen(TraineeDailyReportScreenState, ({ state }) => {
  const { form } = state;
  // While a send is running its label wins over `update` and `send`, and the foot shows its own
  // word until the day has been read. What `elsewhere` returns appears as the field's error, yet
  // it is a notice: sending does not check it.
  return (
    <PageFrame
      title={text('title')}
      subtitle={text('sub')}
      foot={
        <ReportFoot
          form={form}
          label={text(form.saving.busy ? 'sending' : form.isSent ? 'update' : 'send')}
          send={state.saveTraineeDailyReport}
        />
      }
    >
      <ReportFields form={form}>
        <Progress state={state} />
        <Tasks state={state} />
        <Field
          label={text('note')}
          placeholder={text('note_h')}
          lines={2}
          maxLength={traineeReportFields.workbook_note.longest}
          value={form.fields.workbook_note}
          error={form.elsewhere('workbook_note')}
          onText={(workbook_note) => form.enter({ workbook_note })}
        />
        <Field
          label={text('question')}
          placeholder={text('question_h')}
          lines={2}
          maxLength={traineeReportFields.question.longest}
          value={form.fields.question}
          error={form.elsewhere('question')}
          onText={(question) => form.enter({ question })}
        />
        <Last8Days state={state} />
      </ReportFields>
    </PageFrame>
  );
});
