/*
 * Holds the goals of the three periods, the actual figures beside them and the latest analysis,
 * and runs the calls that load, save and analyse them. Loading and saving end in the same
 * `applyLoadedGoals`, so the answer to a save refreshes the whole screen as a load does. What is
 * being typed lives in each `PeriodGoal`, which is why an answer can replace the targets during
 * editing. After waiting for a save or an analysis, the code checks `page.shown` before it touches
 * the screen.
 */
import { buildLocalGoalAnalysis, type GoalAnalysis, parseGoalAnalysis } from '../../../common/growth/goalAnalysis';
import {
  type GoalPeriod,
  goalPeriods,
  type PeriodActuals,
  parseGoalTargets,
  parsePeriodActuals,
} from '../../../common/growth/goals';
import { type Json, toText } from '../../../common/json';
import { apiPost } from '../../core/api';
import { appLanguage } from '../../core/language';
import { readAgain } from '../../core/lastAnswers';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { goalsText } from './GoalsScreen.texts';
import { PeriodGoal } from './PeriodGoal';

const path = '/v1/goals/list.php';
const showRecognitionSnack = (message: string) => showFloatingSnack(message, { seconds: 2 });

export class GoalsScreenState {
  /**
   * Created once and kept: an answer replaces the `targets` inside these objects and never the
   * objects themselves, so a card and its open form hold on to the same goal.
   */
  readonly goals: Record<GoalPeriod, PeriodGoal> = {
    yearly: new PeriodGoal('yearly'),
    monthly: new PeriodGoal('monthly'),
    weekly: new PeriodGoal('weekly'),
  };
  actuals: Record<GoalPeriod, PeriodActuals> = {
    yearly: parsePeriodActuals({}),
    monthly: parsePeriodActuals({}),
    weekly: parsePeriodActuals({}),
  };
  /** Where the member stands on the ladder, "🧱 Builder". */
  rank = '';
  /** The last one; a new one that fails leaves it. */
  analysis: GoalAnalysis | undefined = undefined;
  readonly loading: Loading;
  readonly analysing = new Saving();

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    const { page } = this;
    onSeenAgain(page, this.loadGoals);
    return this.loadGoals();
  }

  loadGoals() {
    return readAgain(this.loading, path, this.applyLoadedGoals);
  }

  /** What is being edited stays. */
  private applyLoadedGoals({ data, actuals, rank }: Json) {
    for (const period of goalPeriods) {
      // A period that the answer lacks is parsed from an empty object, so its earlier targets
      // don't linger.
      this.goals[period].targets = parseGoalTargets(data?.[period] ?? {});
      // Called only while `loading.done` is false, so later refreshes don't tie the goal to the
      // page again.
      if (!this.loading.done) this.goals[period].keepOn(this.page);
      this.actuals[period] = parsePeriodActuals(actuals?.[period] ?? {});
    }
    this.rank = toText(rank);
  }

  async pickGoalScreenshot(goal: PeriodGoal) {
    if (await goal.pickGoalScreenshot()) showRecognitionSnack(goalsText('picked'));
  }

  /** What has not been loaded is not saved. */
  async saveGoalWithProof(goal: PeriodGoal) {
    // The busy check turns a second tap during a save into nothing.
    if (goal.saving.busy || !this.loading.done) return;
    const answer = await goal.saveGoalWithProof();
    if (!this.page.shown) return;
    if (!answer) {
      // With 409 the goals are loaded again, without waiting, and the error of the failed save is
      // shown meanwhile.
      const isElsewhere = goal.saving.status === 409;
      if (isElsewhere) void this.loadGoals();
      // Trying again as it stands would help with neither.
      return isElsewhere || goal.unread ? showFailure(goal.saving.error) : showFloatingSnack(goalsText('not_saved'));
    }
    // As if it had been asked for last: an older answer that is still on its way no longer counts.
    await readAgain(this.loading, path, this.applyLoadedGoals, async () => answer);
    const { period } = goal;
    showRecognitionSnack(goalsText('saved', { period, goal: goalsText(period) }));
  }

  /** The goals go as they stand on the screen, saved or not. */
  async runGoalAnalysis() {
    if (this.analysing.busy) return;
    const goals = Object.fromEntries(
      goalPeriods.map((period) => {
        // Names the four fields to send, so awards and the earned bonus stay out of the request.
        const { income, sales, recruits, rank } = this.goals[period].shown;
        return [period, { income, sales, recruits, rank }];
      }),
    );
    // Declared outside `run` because it is needed afterwards; it stays empty unless the call
    // succeeds.
    let answer: Json = {};
    await this.analysing.run(async () => {
      answer = await apiPost('/v1/ai/goal_analysis.php', { goals }, { thinks: true });
    });
    if (!this.page.shown) return;
    const analysis = parseGoalAnalysis(answer.data ?? {});
    // The summary decides whether the answer is usable. Even a usable one is credited to AI only
    // if `is_ai` is exactly true.
    if (analysis.summary) {
      this.analysis = analysis;
      showRecognitionSnack(goalsText(answer.is_ai === true ? 'analysed_by_ai' : 'analysed'));
    } else {
      // The analysis made on the device looks at the weekly goal and the weekly actuals alone, in
      // the app's language.
      this.analysis = buildLocalGoalAnalysis(this.goals.weekly.shown, this.actuals.weekly, appLanguage.code);
      showRecognitionSnack(goalsText('analysed_here'));
    }
  }
}
