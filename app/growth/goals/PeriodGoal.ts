import { makeAutoObservable, observableRef } from 'mobx';
import {
  type GoalFields,
  type GoalPeriod,
  type GoalRank,
  type GoalTargets,
  parseGoalTargets,
} from '../../../common/growth/goals';
import type { Json } from '../../../common/json';
import { askForSum, readDollars } from '../../../common/sums';
import { ApiException, apiPost, newKey } from '../../core/api';
import { choosePicture } from '../../core/choosePicture';
import { Edit, takeUntouched } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { textOf } from '../../core/language';
import { Saving } from '../../core/loading';
import { resolveMediaUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { uploadFile } from '../../core/uploads';

export const goalNumbers = ['income', 'sales', 'recruits', 'bonusEarned'] as const;
export type GoalNumber = (typeof goalNumbers)[number];
type Form = Record<GoalNumber | 'awards', string> & { rank: GoalRank };

const formOf = ({ income, sales, recruits, bonusEarned, awards, rank }: GoalTargets): Form => {
  const text = (number: number) => (number ? String(number) : '');
  return {
    income: text(income),
    sales: text(sales),
    recruits: text(recruits),
    bonusEarned: text(bonusEarned),
    awards,
    rank,
  };
};

/** Where the server will keep a picked picture: its name is chosen here, and stays the same when it is sent again. */
const addressOf = ({ name }: File) => `/api/v1/files/${name}`;

/** One period's goal: as the server has it, and as the member is changing it. */
export class PeriodGoal {
  targets: GoalTargets = parseGoalTargets({});
  /** There while the member edits. */
  form: Form | undefined = undefined;
  /** A picked picture that the server does not have yet. */
  pendingScreenshot: File | undefined = undefined;
  private preview = '';
  /** All that were picked, by the addresses that they will have on the server. */
  private readonly picked = new Map<string, File>();
  /** The picture is being sent. */
  busy = false;
  /** How much of it has left the phone, from 0 to 1. */
  part = 0;
  readonly saving = new Saving();
  private stop = new AbortController();
  private readonly editing: Edit;

  constructor(readonly period: GoalPeriod) {
    this.editing = new Edit(() => this.record);
    makeAutoObservable<this, 'stop' | 'editing'>(
      this,
      { period: false, saving: false, stop: false, editing: false, pendingScreenshot: observableRef },
      { autoBind: true },
    );
  }

  /** The phone may end the app, above all while its gallery is open: what was changed is there again then. */
  keepOn(page: Page<any, any>) {
    keepForm(page, {
      name: `goal_${this.period}`,
      edit: this.editing,
      saving: this.saving,
      state: this,
      fields: ['entered'],
      files: { proof: { hold: () => [this.pendingScreenshot], take: this.keepScreenshot } },
    });
    page.onClose(() => URL.revokeObjectURL(this.preview));
  }

  /** The fields in which the form differs; nothing while it doesn't. */
  get entered(): Partial<Form> | undefined {
    if (!this.form || !this.isChanged) return undefined;
    const stored: Json = formOf(this.targets);
    return Object.fromEntries(Object.entries(this.form).filter(([name, text]) => stored[name] !== text));
  }
  set entered(changes: Partial<Form> | undefined) {
    this.form = changes && { ...formOf(this.targets), ...changes };
  }

  edit() {
    this.form = formOf(this.targets);
    this.editing.forget();
    this.editing.renew(() => {});
  }

  /** As the server has it now; what the member is changing stays. */
  take(targets: GoalTargets) {
    const { form, targets: before } = this;
    this.editing.renew(() => {
      this.targets = targets;
      if (form) takeUntouched(form, formOf(before), formOf(targets));
    });
  }

  enter(changes: Partial<Form>) {
    if (!this.saving.busy) Object.assign(this.form ?? {}, changes);
  }

  /** The goal as it stands on the screen. */
  get shown(): GoalTargets {
    const { form, targets } = this;
    if (!form) return targets;
    const numbers = Object.fromEntries(goalNumbers.map((field) => [field, readDollars(form[field]) ?? 0]));
    return { ...targets, ...(numbers as Record<GoalNumber, number>), awards: form.awards.trim(), rank: form.rank };
  }

  /** The same by the server's names. */
  private get record(): GoalFields {
    const { bonusEarned: bonus_earned, screenshotUrl, ...shown } = this.shown;
    const { pendingScreenshot: file } = this;
    return { ...shown, bonus_earned, bonus_screenshot: file ? addressOf(file) : screenshotUrl };
  }

  /** A sum as it was typed that can't be read. */
  get unread(): string | undefined {
    return goalNumbers.map((field) => this.form?.[field] ?? '').find((sum) => readDollars(sum) === undefined);
  }

  get isChanged(): boolean {
    return !!this.pendingScreenshot || JSON.stringify(this.shown) !== JSON.stringify(this.targets);
  }

  get proofPicture(): string {
    return this.preview || resolveMediaUrl(this.targets.screenshotUrl);
  }

  async pickGoalScreenshot(): Promise<boolean> {
    const file = await choosePicture({ width: 1200, quality: 75 });
    if (file) this.keepScreenshot(file);
    return !!file;
  }

  keepScreenshot(picked: File | undefined) {
    // One that is back from a draft has its name already.
    const isNamed = !picked || /^[\da-f]{32}\.jpg$/.test(picked.name);
    const file = isNamed ? picked : new File([picked], `${newKey()}.jpg`, picked);
    URL.revokeObjectURL(this.preview);
    this.pendingScreenshot = file;
    if (file) this.picked.set(addressOf(file), file);
    this.preview = file ? URL.createObjectURL(file) : '';
  }

  cancel() {
    this.stop.abort();
  }

  /** A picked picture goes with the goal. */
  private async post(changes: Json): Promise<Json> {
    const path = '/v1/goals/save.php';
    const goal = { goal_type: this.period, ...changes };
    const file = this.picked.get(changes.bonus_screenshot);
    if (!file) return apiPost(path, goal);
    this.stop = new AbortController();
    Object.assign(this, { busy: true, part: 0 });
    const watching = { cancel: this.stop.signal, progress: (part: number) => void (this.part = part) };
    return uploadFile(path, 'screenshot', file, goal, watching).finally(() => (this.busy = false));
  }

  /** Stores the goal and gives the server's answer, or nothing when that failed. */
  async saveGoalWithProof(): Promise<Json | undefined> {
    let answer: Json | undefined;
    await this.saving.run(async () => {
      if (this.unread) throw new ApiException(textOf(askForSum(this.unread)));
      answer = await this.editing.send(this.post);
      this.keepScreenshot(undefined);
      this.form = undefined;
    });
    return answer;
  }
}
