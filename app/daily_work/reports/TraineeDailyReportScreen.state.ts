/*
 * Runs the trainee's daily report: it reads the reports of the last days, has one day edited in a
 * `ReportForm` and posts it. The form owns the fields, the draft and the sending, while this state
 * tells it how a day is read, left blank and turned into a record. A load replaces
 * `recentReports`, from which the open day, the row of eight days and the check for a missed day
 * are all drawn.
 */
import { reaction } from 'mobx';
import type { ListedTraineeReport, TraineeReportFields } from '../../../common/daily_work/traineeReport';
import { traineeTasks } from '../../../common/daily_work/traineeTasks';
import { dateText } from '../../../common/dates';
import { dateOfDay } from '../../../common/dayNames';
import { each } from '../../../common/fields';
import { type Json, type JsonOf, toObject, toText } from '../../../common/json';
import { apiClient, apiPost, newKey } from '../../core/api';
import { askToLeave } from '../../core/askToLeave';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { today } from '../../core/today';
import { fetchTraineeDailyReports, isTruthy, traineeDoneCount } from '../traineeReports';
import { ReportForm } from './ReportForm';
import { traineeReportText } from './TraineeDailyReportScreen.texts';

type Report = JsonOf<ListedTraineeReport>;

/**
 * Ten characters are the date alone, so "2024-03-05 18:20:00" and "2024-03-05" are the same day.
 */
const dayOf = (report: Report): string => toText(report.report_date).slice(0, 10);

/**
 * Serves listed reports, the answer to a post and, with an empty object, the blank form, so it has
 * to cope with absent keys.
 */
const fieldsOf = (report: Report): TraineeReportFields => ({
  ...each(traineeTasks, (task) => isTruthy(report[task])),
  workbook_note: toText(report.workbook_note),
  question: toText(report.question),
});

/**
 * The form compares records when it looks for changes from another phone, so "ok " and "ok" count
 * as equal there.
 */
const recordOf = ({ workbook_note, question, ...tasks }: TraineeReportFields): Json => ({
  ...tasks,
  workbook_note: workbook_note.trim(),
  question: question.trim(),
});

export class TraineeDailyReportScreenState {
  static readonly replaced = ['recentReports'] as const;
  recentReports: Report[] = [];
  readonly form: ReportForm<TraineeReportFields>;

  constructor(readonly page: Page<object, true>) {
    const isMissed = (day: string) => {
      // With reports of the 3rd and 5th, the 4th is missed; with the 5th alone it is not, as
      // nothing lies before it. An empty list gives no missed day.
      const days = this.recentReports.map(dayOf);
      return days.some((each) => each < day) && !days.includes(day); // not of those who have just begun
    };
    this.form = new ReportForm(page, {
      name: 'trainee_report',
      blank: () => fieldsOf({}),
      read: this.loadTraineeReports,
      toRecord: recordOf,
      isMissed,
    });
  }

  start() {
    const started = this.form.start();
    // Must come after `form.start()`, which sets a `beforeBack` of its own; the other way round
    // the question would no longer be asked about. That is why the check for saving is repeated
    // here.
    this.page.beforeBack = () => staysWhileSaving(this.form.saving) || this.keepsQuestion();
    // A reaction does not fire at the start, but on a change of role or day. The day counts
    // because a sent report keeps the member here until a new day's form is opened.
    this.page.onClose(reaction(() => `${apiClient.role} ${today()}`, this.followRole));
    return started;
  }

  /** Ticks stay for later. A question would reach the leader with the next of them, whether or not it was meant to. */
  private keepsQuestion(): boolean {
    const { form, page } = this;
    if (!form.entered.question) return false;
    void askToLeave(traineeReportText('question_lost')).then((leaves) => {
      if (!leaves) return;
      form.enter({ question: undefined });
      page.close();
    });
    // Back needs its answer at once, before the member has given theirs: the page stays for now,
    // and the callback above closes it later.
    return true;
  }

  /** Whoever has become an IBO sends what was begun here; where nothing was, their own report takes its place. */
  private followRole() {
    const { isChanged, isSent, saving } = this.form;
    const { role } = apiClient; // none while the session has ended
    // `replace` is not told which page to replace, so nothing is done while another one lies on
    // top.
    const isOnTop = navigator.top?.name === 'daily_work/TraineeDailyReportScreen';
    if (role && role !== 'trainee' && isOnTop && !isChanged && !isSent && !saving.busy)
      void navigator.replace('daily_work/IboDailyReportScreen');
  }

  /**
   * A field, not a method, because the constructor hands it to the form; fields are set before the
   * constructor's body runs. Finding no report gives undefined, which the form takes as "not
   * sent".
   */
  private readonly loadTraineeReports = async (day: string) => {
    this.recentReports = await fetchTraineeDailyReports('8days');
    const report = this.recentReports.find((each) => dayOf(each) === day);
    return report && fieldsOf(report);
  };

  get traineeDoneCount(): number {
    return traineeDoneCount(this.form.fields);
  }

  /** The last eight days, the oldest first, with how many tasks the server has as done; none without a report. */
  get last8Days(): { day: string; date: number; count: number | undefined }[] {
    const counts = new Map(this.recentReports.map((report) => [dayOf(report), traineeDoneCount(report)]));
    return [7, 6, 5, 4, 3, 2, 1, 0].map((ago) => {
      // A new date for each step, since `setDate` changes it in place. It also crosses months: 7
      // days before 3 March 2024 is 25 February.
      const date = dateOfDay(today());
      date.setDate(date.getDate() - ago);
      const day = dateText(date);
      return { day, date: date.getDate(), count: counts.get(day) };
    });
  }

  async saveTraineeDailyReport() {
    const { day } = this.form;
    const sent = await this.form.send(async (changes) => {
      const { data } = await apiPost(
        '/v1/trainee/daily_report.php',
        { ...changes, report_date: day },
        { key: newKey() },
      );
      // The form keeps this answer, not what was typed, as the stored report.
      return fieldsOf(toObject(data));
    });
    // Whoever has left the page meanwhile gets no message, and nothing is closed.
    if (!sent || !this.page.shown) return;
    showFloatingSnack(traineeReportText('sent'));
    this.page.close(true);
  }
}
