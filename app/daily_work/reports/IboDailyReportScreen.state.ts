import { reaction } from 'mobx';
import { toDate } from '../../../common/clock';
import {
  type AdviceFields,
  type Amount,
  amounts,
  type IboReportFields,
  type ListedIboReport,
} from '../../../common/daily_work/iboReport';
import {
  type Counts,
  dailyPerformance,
  mostInADay,
  platforms,
  reportReminder,
  rituals,
  totalOf,
  trainingLevels,
  works,
} from '../../../common/daily_work/reportRules';
import { each } from '../../../common/fields';
import { type Json, type JsonOf, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import * as shared from '../../../common/sharedWords';
import { askForSum, readDollars } from '../../../common/sums';
import { apiClient, apiGet, apiPost, newKey } from '../../core/api';
import { birrText } from '../../core/birrText';
import { choosePicture } from '../../core/choosePicture';
import { KeptPicture } from '../../core/KeptPicture';
import { textOf } from '../../core/language';
import { Saving } from '../../core/loading';
import { smallPictureUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { today } from '../../core/today';
import { buildNotificationPayload } from '../../notifications/payload';
import { hideNotification } from '../../platform/notifications';
import { isDoneToday } from '../../services/reminders';
import { scheduleNotification } from '../../services/scheduledNotifications';
import { iboReportText } from './IboDailyReportScreen.texts';
import { ReportForm } from './ReportForm';

const planned = works.map((work) => `plan_${work}` as const);
const done = works.map((work) => `actual_${work}` as const);
const numbers = [...planned, ...done, ...amounts, 'points'] as const;
export type Typed = (typeof numbers)[number];
type Ritual = (typeof rituals)[number];
type Platform = (typeof platforms)[number];

/** All that the form holds. Numbers stay as they were typed. */
type Fields = Record<Typed, string> &
  Record<Ritual | Platform, boolean> &
  Pick<ListedIboReport, 'categories' | 'training_level' | 'challenges' | 'receipt_url' | 'ai_advice' | 'is_ai'> & {
    /** The day's report was sent as a trainee: it is read, and not written anew. */
    sentAsTrainee: Json | undefined;
  };

/** Whole numbers and dollars as members type them; any other text is marked, and sent once it is corrected. */
export function isNumber(field: Typed, text: string): boolean {
  const number = readDollars(text) ?? Number.NaN;
  return number <= mostInADay && (amounts.includes(field as Amount) || Number.isInteger(number));
}
/** For a text that is marked. */
export const askFor = (field: Typed, text: string): string =>
  textOf(amounts.includes(field as Amount) ? askForSum(text) : shared.enterNumber);
export const numberOf = (field: Typed, text: string): number => (isNumber(field, text) ? (readDollars(text) ?? 0) : 0);

const wholeText = (value: unknown) => String(toIntOrZero(value) || '');
const amountText = (value: unknown) => {
  const amount = Number(value) || 0;
  return amount ? (Number.isInteger(amount) ? amount.toFixed(1) : String(amount)) : '';
};

function fieldsOf(report: JsonOf<ListedIboReport>): Fields {
  const [plan, actual] = [toObject(report.plan_data), toObject(report.actual_data)];
  const [habits, posts] = [toObject(report.rituals_data), toObject(report.social_data)];
  return {
    ...each(planned, (name) => wholeText(plan[name.slice('plan_'.length)])),
    ...each(done, (name) => wholeText(actual[name.slice('actual_'.length)])),
    ...each(amounts, (name) => amountText(report[`${name}_usd`])),
    ...each(rituals, (name) => habits[name] === true),
    ...each(platforms, (name) => posts[name] === true),
    points: wholeText(report.points),
    categories: Array.isArray(report.categories)
      ? (report.categories.map(toText) as IboReportFields['categories'])
      : [],
    training_level: (toText(report.training_level) || trainingLevels[0]) as IboReportFields['training_level'],
    challenges: toText(report.challenges),
    receipt_url: toText(report.receipt_url),
    ai_advice: toText(report.ai_advice),
    is_ai: report.is_ai === true,
    sentAsTrainee: report.form === 'trainee' ? report : undefined,
  };
}

const countsOf = (fields: Fields, which: 'plan' | 'actual'): Counts =>
  each(works, (work) => numberOf(`${which}_${work}`, fields[`${which}_${work}`]));

const recordOf = (fields: Fields): IboReportFields => ({
  plan_data: countsOf(fields, 'plan'),
  actual_data: countsOf(fields, 'actual'),
  training_level: fields.training_level,
  social_data: each(platforms, (name) => fields[name]),
  rituals_data: each(rituals, (name) => fields[name]),
  categories: fields.categories,
  challenges: fields.challenges.trim(),
  sales_target_usd: numberOf('sales_target', fields.sales_target),
  sales_actual_usd: numberOf('sales_actual', fields.sales_actual),
  bonus_target_usd: numberOf('bonus_target', fields.bonus_target),
  bonus_actual_usd: numberOf('bonus_actual', fields.bonus_actual),
  points: numberOf('points', fields.points),
  receipt_url: fields.receipt_url,
});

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
  /** For days without a report: as chosen here, or else as in the latest report. */
  private level = '';
  /** None until the server has said it. */
  private birrPerDollar = 0;
  /** Receipts that were picked, by the addresses that they will have on the server: they go with the report. */
  private readonly picked = new Map<string, File>();

  constructor(readonly page: Page<object, true>) {
    this.receipt = new KeptPicture(page);
    this.form = new ReportForm(page, 'ibo_report', () => fieldsOf({ training_level: this.level }), this.read, recordOf);
  }

  private readonly read = async (day: string) => {
    const { data, training_level, birr_per_dollar } = await apiGet('/v1/ibo/daily_report.php', { period: day });
    this.level ||= toText(training_level);
    this.birrPerDollar = Number(birr_per_dollar) || 0;
    const [report] = toObjects(data);
    return report && fieldsOf(report);
  };

  start() {
    const { form, page } = this;
    const member = apiClient.currentUser?.id ?? 0;
    const isSentToday = () => form.isSent && form.day === today();
    void isDoneToday('daily', member).then((done) => scheduleDailyReportReminder(done || isSentToday()));
    page.onClose(reaction(isSentToday, (isSent) => isSent && scheduleDailyReportReminder(true)));
    page.onClose(reaction(() => this.receiptKey, this.findReceipt, { fireImmediately: true }));
    return form.start();
  }

  get planCounts(): Counts {
    return countsOf(this.form.fields, 'plan');
  }
  get actualCounts(): Counts {
    return countsOf(this.form.fields, 'actual');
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

  chooseLevel(level: IboReportFields['training_level']) {
    this.level = level;
    this.form.enter({ training_level: level });
  }

  toggleEventCode(code: IboReportFields['categories'][number]) {
    const { categories } = this.form.fields;
    this.form.enter({
      categories: categories.includes(code) ? categories.filter((each) => each !== code) : [...categories, code],
    });
  }

  /** Where a picked receipt waits with the rest of the day's draft. */
  private get receiptKey(): string {
    return `ibo_report_receipt_${apiClient.currentUser?.id ?? 0}_${this.form.day}`;
  }

  private async findReceipt(key: string) {
    const { form, receipt } = this;
    await receipt.find(key);
    if (key !== this.receiptKey) return;
    const { file } = receipt;
    const { receipt_url: address } = form.entered;
    // After a new start it has gone out with its report.
    if (!address) return receipt.remove();
    // A phone that was too full has not kept it.
    if (!file) return form.enter({ receipt_url: undefined });
    // Apps from before gave it no address.
    if (address === 'picked') this.enterReceipt(file);
    else this.picked.set(address, file);
  }

  private enterReceipt(file: File) {
    const address = `/api/v1/files/${newKey()}.jpg`;
    this.picked.set(address, file);
    this.form.enter({ receipt_url: address });
  }

  get receiptPicture(): string {
    const { fields, entered } = this.form;
    return 'receipt_url' in entered ? this.receipt.address : smallPictureUrl(fields.receipt_url, 160);
  }

  async pickReceiptImage() {
    const key = this.receiptKey;
    const file = await choosePicture({ width: 1200, quality: 75 });
    if (!file || !this.page.shown || key !== this.receiptKey) return;
    this.receipt.put(file);
    this.enterReceipt(file);
  }

  removeReceipt() {
    const { form, receipt } = this;
    receipt.remove();
    // What another phone has sent meanwhile is shown before it can be removed.
    form.enter({ receipt_url: form.elsewhere('receipt_url') ? undefined : '' });
  }

  /** Sent, it would count as 0, and what was meant would be gone. */
  private get wrong(): Typed | undefined {
    const { fields } = this.form;
    return numbers.find((field) => fields[field].trim() && !isNumber(field, fields[field]));
  }

  private amount(field: Typed): number {
    return numberOf(field, this.form.fields[field]);
  }

  /** What leaders will read of a sum: who has typed birr where dollars belong sees it here. */
  inBirr(field: Amount): string | undefined {
    const birr = Math.round(this.amount(field) * this.birrPerDollar);
    return birr ? `= ${birrText(birr)}` : undefined;
  }

  async saveIboDailyReport() {
    const { form, receipt, picked, wrong, performance, planTotal, actualTotal } = this;
    if (wrong) return showFloatingSnack(askFor(wrong, form.fields[wrong]));
    const score = { performance, plan_total: planTotal, actual_total: actualTotal };
    const { day } = form;
    const sent = await form.send(async (changes) => {
      const path = '/v1/ibo/daily_report.php';
      const report = { report_date: day, ...score, ...changes, receipt: picked.get(changes.receipt_url) };
      const { data } = await apiPost(path, report, { key: newKey() });
      return fieldsOf(toObject(data));
    });
    if (!sent) return;
    if (!form.entered.receipt_url) {
      receipt.sent();
      picked.clear();
    }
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
      const figures: AdviceFields = {
        performance,
        challenges: form.fields.challenges.trim(),
        plan_total: planTotal,
        actual_total: actualTotal,
        ...each(amounts, this.amount),
        points: this.amount('points'),
      };
      const { advice, is_ai } = await apiPost(
        '/v1/ibo/ai_advice.php',
        { ...figures, report_date: day, plan_data: planCounts, actual_data: actualCounts },
        { thinks: true },
      );
      if (day === form.day) form.learn({ ai_advice: toText(advice), is_ai: is_ai === true });
    });
  }
}
