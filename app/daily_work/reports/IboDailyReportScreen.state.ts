import { reaction } from 'mobx';
import { toDate } from '../../../common/clock';
import {
  type Counts,
  dailyPerformance,
  platforms,
  reportReminder,
  rituals,
  totalOf,
  trainingLevels,
  type Work,
  works,
} from '../../../common/daily_work/reportRules';
import { type Json, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { apiClient, apiGet, apiPost, apiUploadBytes } from '../../core/api';
import { choosePicture } from '../../core/choosePicture';
import { KeptPicture } from '../../core/KeptPicture';
import { Saving } from '../../core/loading';
import { resolveMediaUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { today } from '../../core/today';
import { buildNotificationPayload } from '../../notifications/payload';
import { hideNotification } from '../../platform/notifications';
import { isDoneToday } from '../../services/reminders';
import { scheduleNotification } from '../../services/scheduledNotifications';
import { iboReportText } from './IboDailyReportScreen.texts';
import { ReportForm } from './ReportForm';

export const amounts = ['sales_target', 'sales_actual', 'bonus_target', 'bonus_actual'] as const;
const numbers = [
  ...works.flatMap((work) => [`plan_${work}`, `actual_${work}`] as const),
  ...amounts,
  'points',
] as const;
export type Typed = (typeof numbers)[number];
type Flag = (typeof rituals)[number] | (typeof platforms)[number];

/** All that the form holds. Numbers stay as they were typed. */
type Fields = Record<Typed, string> &
  Record<Flag, boolean> & {
    categories: string[];
    training_level: string;
    challenges: string;
    receipt_url: string;
    receipt_removed: boolean;
    ai_advice: string;
    is_ai: boolean;
  };

/** Whole numbers and dollars as members type them; any other text counts as 0 until it is corrected. */
const patterns = { whole: /^\s*\+?\d{1,6}\s*$/, amount: /^\s*(\d{1,6}(\.\d{0,2})?|\.\d{1,2})\s*$/ };
const patternOf = (field: Typed) => patterns[amounts.includes(field as 'sales_target') ? 'amount' : 'whole'];
export const isNumber = (field: Typed, text: string): boolean => patternOf(field).test(text);
export const numberOf = (field: Typed, text: string): number => (isNumber(field, text) ? Number(text) : 0);

const wholeText = (value: unknown) => String(toIntOrZero(value) || '');
const amountText = (value: unknown) => {
  const amount = Number(value) || 0;
  return amount ? (Number.isInteger(amount) ? amount.toFixed(1) : String(amount)) : '';
};

function fieldsOf(report: Json): Fields {
  const part = (key: string): Json => toObject(report[key]);
  const pairs = [
    ...works.map((work) => [`plan_${work}`, wholeText(part('plan_data')[work])]),
    ...works.map((work) => [`actual_${work}`, wholeText(part('actual_data')[work])]),
    ...amounts.map((amount) => [amount, amountText(report[`${amount}_usd`])]),
    ...rituals.map((ritual) => [ritual, part('rituals_data')[ritual] === true]),
    ...platforms.map((platform) => [platform, part('social_data')[platform] === true]),
  ];
  return {
    ...Object.fromEntries(pairs),
    points: wholeText(report.points),
    categories: Array.isArray(report.categories) ? report.categories.map(toText) : [],
    training_level: toText(report.training_level) || trainingLevels[0],
    challenges: toText(report.challenges),
    receipt_url: toText(report.receipt_url),
    receipt_removed: false,
    ai_advice: toText(report.ai_advice),
    is_ai: report.is_ai === true,
  };
}

/** For this evening, or for tomorrow's once today's report is there or the hour has passed. */
function scheduleDailyReportReminder(isSent: boolean) {
  const evening = toDate(`${today()} 21:30`)?.getTime() ?? 0;
  scheduleNotification({
    number: reportReminder,
    at: isSent || evening <= Date.now() ? evening + 86_400_000 : evening,
    channel: 'appointment_channel',
    title: iboReportText('remind_title'),
    body: iboReportText('remind'),
    payload: buildNotificationPayload('daily_report', 'daily_report'),
  });
  if (isSent) hideNotification(reportReminder).catch(() => {});
}

export class IboDailyReportScreenState {
  /** The server has taken the report; the page says so for a moment and closes. */
  saved = false;
  /** A receipt that was picked and not sent yet. */
  readonly receipt: KeptPicture;
  readonly analyzing = new Saving();
  readonly form: ReportForm<Fields>;
  private uploaded: { file: File; url: string } | undefined = undefined;
  /** For days without a report: as chosen here, or else as in the latest report. */
  private level = '';

  constructor(readonly page: Page<object, true>) {
    this.receipt = new KeptPicture(page);
    this.form = new ReportForm(page, 'ibo_report', () => fieldsOf({ training_level: this.level }), this.read);
  }

  private readonly read = async (day: string) => {
    const { data, training_level } = await apiGet('/v1/ibo/daily_report.php', { period: day });
    this.level ||= toText(training_level);
    const [report] = toObjects(data);
    return report && fieldsOf(report);
  };

  start() {
    const { form, page } = this;
    const member = apiClient.currentUser?.id ?? 0;
    const isSentToday = () => form.isSent && form.day === today();
    void isDoneToday('daily', member).then((done) => scheduleDailyReportReminder(done || isSentToday()));
    page.onClose(reaction(isSentToday, (isSent) => isSent && scheduleDailyReportReminder(true)));
    page.onClose(reaction(() => this.receiptKey, this.receipt.find, { fireImmediately: true }));
    return form.start();
  }

  private counts(which: 'plan' | 'actual'): Counts {
    const { fields } = this.form;
    const count = (work: Work) => numberOf(`${which}_${work}`, fields[`${which}_${work}`]);
    return Object.fromEntries(works.map((work) => [work, count(work)])) as Counts;
  }
  get planCounts(): Counts {
    return this.counts('plan');
  }
  get actualCounts(): Counts {
    return this.counts('actual');
  }
  get planTotal(): number {
    return totalOf(this.planCounts);
  }
  get actualTotal(): number {
    return totalOf(this.actualCounts);
  }
  get ritualsDoneCount(): number {
    return rituals.filter((ritual) => this.form.fields[ritual]).length;
  }
  get platformsDoneCount(): number {
    return platforms.filter((platform) => this.form.fields[platform]).length;
  }
  get performance(): number {
    return dailyPerformance(this.planTotal, this.actualTotal, this.ritualsDoneCount, this.platformsDoneCount);
  }

  chooseLevel(level: string) {
    this.level = level;
    this.form.enter({ training_level: level });
  }

  toggleEventCode(code: string) {
    const { categories } = this.form.fields;
    this.form.enter({
      categories: categories.includes(code) ? categories.filter((each) => each !== code) : [...categories, code],
    });
  }

  /** Where a picked receipt waits with the rest of the day's draft. */
  private get receiptKey(): string {
    return `ibo_report_receipt_${apiClient.currentUser?.id ?? 0}_${this.form.day}`;
  }

  get receiptPicture(): string {
    const { receipt_url, receipt_removed } = this.form.fields;
    return this.receipt.address || (receipt_removed ? '' : resolveMediaUrl(receipt_url));
  }

  async pickReceiptImage() {
    const key = this.receiptKey;
    const file = await choosePicture({ width: 1200, quality: 75 });
    if (file && this.page.shown && key === this.receiptKey) this.receipt.put(file);
  }

  removeReceipt() {
    this.receipt.remove();
    this.form.enter({ receipt_removed: this.form.fields.receipt_url !== '' });
  }

  /** Sent before the report, and once however often that is tried. */
  private async uploadReceipt(): Promise<string> {
    const { file } = this.receipt;
    if (!file) return '';
    if (this.uploaded?.file !== file) {
      const answer = await apiUploadBytes('/v1/ibo/upload_receipt.php', 'receipt', file, file.name);
      this.uploaded = { file, url: toText(answer.url) };
    }
    return this.uploaded.url;
  }

  private amount(field: Typed): number {
    return numberOf(field, this.form.fields[field]);
  }
  private flags(keys: readonly Flag[]) {
    return Object.fromEntries(keys.map((key) => [key, this.form.fields[key]]));
  }

  async saveIboDailyReport() {
    // Sent, it would count as 0, and what was meant would be gone.
    const { fields } = this.form;
    if (numbers.some((field) => fields[field].trim() && !isNumber(field, fields[field])))
      return showFloatingSnack(iboReportText('no_number'));
    const { form, planCounts, actualCounts, performance, planTotal, actualTotal } = this;
    const body = {
      report_date: form.day,
      plan_data: planCounts,
      actual_data: actualCounts,
      training_level: form.fields.training_level,
      social_data: this.flags(platforms),
      rituals_data: this.flags(rituals),
      categories: form.fields.categories,
      challenges: form.fields.challenges.trim(),
      receipt_removed: form.fields.receipt_removed,
      performance,
      plan_total: planTotal,
      actual_total: actualTotal,
      ...Object.fromEntries(amounts.map((amount) => [`${amount}_usd`, this.amount(amount)])),
      points: this.amount('points'),
    };
    const sent = await form.send(async () =>
      apiPost('/v1/ibo/daily_report.php', { ...body, receipt_url: await this.uploadReceipt() }),
    );
    if (!sent) return;
    this.receipt.sent();
    if (!this.page.shown) return;
    this.saved = true;
    const closing = setTimeout(() => this.page.close(true), 3000);
    this.page.answer = true;
    this.page.onClose(() => clearTimeout(closing));
  }

  async analyzeIboReport() {
    const { form, planCounts, actualCounts, performance, planTotal, actualTotal } = this;
    const { day } = form;
    await this.analyzing.run(async () => {
      const { advice, is_ai } = await apiPost('/v1/ibo/ai_advice.php', {
        performance,
        challenges: form.fields.challenges.trim(),
        plan_total: planTotal,
        actual_total: actualTotal,
        ...Object.fromEntries(amounts.map((amount) => [amount, this.amount(amount)])),
        points: this.amount('points'),
        report_date: day,
        plan_data: planCounts,
        actual_data: actualCounts,
      });
      if (day === form.day) form.learn({ ai_advice: toText(advice), is_ai: is_ai === true });
    });
  }
}
