import { makeAutoObservable } from 'mobx';
import { each } from '../../../common/fields';
import { type GoalFields, type GoalPeriod, type GoalTargets, parseGoalTargets } from '../../../common/growth/goals';
import type { Json } from '../../../common/json';
import { askForSum, readDollars } from '../../../common/sums';
import { newKey } from '../../core/api';
import { choosePicture } from '../../core/choosePicture';
import { EditedRecord } from '../../core/EditedRecord';
import { textOf } from '../../core/language';
import { resolveMediaUrl } from '../../core/media';
import type { Page } from '../../core/page';
import { apiPostFile } from '../../core/uploads';

export const goalNumbers = ['income', 'sales', 'recruits', 'bonusEarned'] as const;
export type GoalNumber = (typeof goalNumbers)[number];
/** A goal as it is typed. */
type Form = Omit<GoalTargets, GoalNumber> & Record<GoalNumber, string>;

const formOf = (targets: GoalTargets): Form => ({
  ...targets,
  ...each(goalNumbers, (field) => (targets[field] ? String(targets[field]) : '')),
});
const targetsOf = (form: Form): GoalTargets => ({
  ...form,
  ...each(goalNumbers, (field) => readDollars(form[field]) ?? 0),
  awards: form.awards.trim(),
});
const recordOf = (form: Form): GoalFields => {
  const { bonusEarned: bonus_earned, screenshotUrl: bonus_screenshot, ...others } = targetsOf(form);
  return { ...others, bonus_earned, bonus_screenshot };
};

/** Where the server will keep a picked picture: its name is chosen here, and stays the same when it is sent again. */
const addressOf = ({ name }: File) => `/api/v1/files/${name}`;

/** One period's goal: as the server has it, and as the member is changing it. */
export class PeriodGoal {
  targets: GoalTargets = parseGoalTargets({});
  readonly record = new EditedRecord(() => formOf(this.targets), recordOf);
  private isOpen = false;
  private preview = '';
  /** The pictures that were picked, by the addresses that they will have on the server. */
  private readonly picked = new Map<string, File>();

  constructor(readonly period: GoalPeriod) {
    makeAutoObservable(this, { period: false }, { autoBind: true });
  }

  /** The phone may end the app, above all while its gallery is open: what was changed is there again then. */
  keepOn(page: Page<any, any>) {
    this.record.keepOn(page, {
      name: `goal_${this.period}`,
      files: { proof: { hold: () => [this.pendingScreenshot], take: this.keepScreenshot } },
    });
    page.onClose(() => URL.revokeObjectURL(this.preview));
  }

  get saving() {
    return this.record.saving;
  }
  /** There while the member edits. */
  get form(): Form | undefined {
    return this.isOpen || this.record.isChanged ? this.record.fields : undefined;
  }
  edit() {
    this.isOpen = true;
  }
  enter(changes: Partial<Form>) {
    this.record.enter(changes);
  }

  /** The goal as it stands on the screen. */
  get shown(): GoalTargets {
    return this.record.isChanged ? targetsOf(this.record.fields) : this.targets;
  }

  /** A sum as it was typed that can't be read. */
  get unread(): string | undefined {
    return goalNumbers.map((field) => this.record.fields[field]).find((sum) => readDollars(sum) === undefined);
  }

  /** A picked picture that the server does not have yet. */
  get pendingScreenshot(): File | undefined {
    return this.picked.get(this.record.entered.screenshotUrl ?? '');
  }
  get proofPicture(): string {
    return this.pendingScreenshot ? this.preview : resolveMediaUrl(this.targets.screenshotUrl);
  }

  async pickGoalScreenshot(): Promise<boolean> {
    const file = await choosePicture({ width: 1200, quality: 75 });
    if (file) this.keepScreenshot(file);
    return !!file;
  }

  keepScreenshot(picked: File) {
    // One that is back from a draft has its name already.
    const isNamed = /^[\da-f]{32}\.jpg$/.test(picked.name);
    const file = isNamed ? picked : new File([picked], `${newKey()}.jpg`, picked);
    URL.revokeObjectURL(this.preview);
    this.preview = URL.createObjectURL(file);
    this.picked.set(addressOf(file), file);
    this.enter({ screenshotUrl: addressOf(file) });
  }

  /** A picked picture goes with the goal. */
  private post(changes: Json): Promise<Json> {
    const screenshot = this.picked.get(changes.bonus_screenshot);
    return apiPostFile('/v1/goals/save.php', { goal_type: this.period, ...changes, screenshot }, this.saving.way);
  }

  /** Stores the goal and gives the server's answer, or nothing when that failed. */
  async saveGoalWithProof(): Promise<Json | undefined> {
    const { unread, record } = this;
    if (unread) {
      this.saving.error = textOf(askForSum(unread));
      return undefined;
    }
    // A phone that was too full has not kept it.
    if (!this.pendingScreenshot) this.enter({ screenshotUrl: undefined });
    let answer: Json | undefined;
    await record.send(this.post, (given) => {
      answer = given;
      this.isOpen = false;
    });
    return answer;
  }
}
