import { makeAutoObservable, observableRef } from 'mobx';
import {
  type GoalFields,
  type GoalPeriod,
  type GoalRank,
  type GoalTargets,
  parseGoalTargets,
} from '../../../common/growth/goals';
import { type Json, toText } from '../../../common/json';
import { apiPost } from '../../core/api';
import { choosePicture } from '../../core/choosePicture';
import { Saving } from '../../core/loading';
import { resolveMediaUrl } from '../../core/media';
import { uploadFile } from '../../core/uploads';

export const goalNumbers = ['income', 'sales', 'recruits', 'bonusEarned'] as const;
export type GoalNumber = (typeof goalNumbers)[number];
type Form = Record<GoalNumber | 'awards', string> & { rank: GoalRank };

/** One period's goal: as the server has it, and as the member is changing it. */
export class PeriodGoal {
  targets: GoalTargets = parseGoalTargets({});
  /** There while the member edits. */
  form: Form | undefined = undefined;
  /** A picked picture that the server does not have yet. */
  pendingScreenshot: File | undefined = undefined;
  private preview = '';
  /** Where the server keeps that picture once it has arrived: should the saving fail, it is not sent again. */
  private arrived = '';
  /** The picture is being sent. */
  busy = false;
  /** How much of it has left the phone, from 0 to 1. */
  part = 0;
  readonly saving = new Saving();
  private stop = new AbortController();

  constructor(readonly period: GoalPeriod) {
    makeAutoObservable<this, 'stop'>(
      this,
      { period: false, saving: false, stop: false, pendingScreenshot: observableRef },
      { autoBind: true },
    );
  }

  edit() {
    const { income, sales, recruits, bonusEarned, awards, rank } = this.targets;
    const text = (number: number) => (number ? String(number) : '');
    this.form = {
      income: text(income),
      sales: text(sales),
      recruits: text(recruits),
      bonusEarned: text(bonusEarned),
      awards,
      rank,
    };
  }

  enter(changes: Partial<Form>) {
    if (!this.saving.busy) Object.assign(this.form ?? {}, changes);
  }

  /** The goal as it stands on the screen. */
  get shown(): GoalTargets {
    const { form, targets } = this;
    if (!form) return targets;
    const numbers = Object.fromEntries(goalNumbers.map((field) => [field, Number(form[field])]));
    return { ...targets, ...(numbers as Record<GoalNumber, number>), awards: form.awards.trim(), rank: form.rank };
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

  keepScreenshot(file: File | undefined) {
    URL.revokeObjectURL(this.preview);
    this.pendingScreenshot = file;
    this.arrived = '';
    this.preview = file ? URL.createObjectURL(file) : '';
  }

  cancel() {
    this.stop.abort();
  }

  /** The address of the picked picture on the server; nothing when there is none, or when it did not get there. */
  private async uploadGoalScreenshot(): Promise<string> {
    const file = this.pendingScreenshot;
    if (!file || this.arrived) return this.arrived;
    this.stop = new AbortController();
    this.busy = true;
    this.part = 0;
    try {
      const name = `goal_${this.period}_${Date.now()}.jpg`;
      const fields = { goal_type: this.period };
      const { url } = await uploadFile('/v1/goals/upload_screenshot.php', 'screenshot', file, name, fields, {
        cancel: this.stop.signal,
        progress: (part) => void (this.part = part),
      });
      this.arrived = toText(url);
      return this.arrived;
    } catch (error) {
      console.warn('Screenshot upload failed:', error);
      return '';
    } finally {
      this.busy = false;
    }
  }

  /**
   * Stores the goal and gives the server's answer, or nothing when that failed. Without its picture, when that does not
   * get there: the form then stays open with it, for another try.
   */
  async saveGoalWithProof(): Promise<Json | undefined> {
    let answer: Json | undefined;
    await this.saving.run(async () => {
      const url = await this.uploadGoalScreenshot();
      const { bonusEarned: bonus_earned, screenshotUrl, ...shown } = this.shown;
      const goal: Omit<GoalFields, 'bonus_screenshot'> = { ...shown, bonus_earned };
      answer = await apiPost('/v1/goals/save.php', {
        goal_type: this.period,
        ...goal,
        // The stored one stays by itself: it may be newer than the one on this screen.
        ...(url && { bonus_screenshot: url }),
      });
      if (url) this.keepScreenshot(undefined);
      if (!this.pendingScreenshot) this.form = undefined;
    });
    return answer;
  }
}
