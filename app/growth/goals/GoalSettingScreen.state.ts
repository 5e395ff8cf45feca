import type { LifeArea } from '../../../common/growth/lifeAreas';
import { type Horizon, type LifeGoal, type LifeGoalFields, parseLifeGoal } from '../../../common/growth/lifeGoals';
import { type Json, toObjects } from '../../../common/json';
import { apiGet, apiPost } from '../../core/api';
import { Form } from '../../core/Form';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import { goalSettingText } from './GoalSettingScreen.texts';

export const lifeGoalsPath = '/v1/trainee/life_goals.php';

export type NewLifeGoal = Omit<LifeGoalFields, 'progress'>;

export class GoalSettingScreenState {
  static readonly replaced = ['goals'] as const;
  goals: LifeGoal[] = [];
  horizon: Horizon = 10;
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    onSeenAgain(this.page, this.loadLifeGoals);
    return this.loadLifeGoals();
  }

  loadLifeGoals() {
    return this.loading.run(() => apiGet(lifeGoalsPath), this.apply);
  }

  private apply({ data }: Json) {
    this.goals = toObjects(data).map(parseLifeGoal);
  }

  /** The goals of one area within the chosen time frame. */
  goalsIn(area: LifeArea): LifeGoal[] {
    return this.goals.filter((goal) => goal.horizon === this.horizon && goal.area === area);
  }

  /** Fails as the call does; the sheet then stays open and says why. */
  private async postLifeGoalAction(body: Json, done: 'saved' | 'deleted') {
    const answer = await apiPost(lifeGoalsPath, body);
    // As if it had been asked for last: an older answer that is still on its way no longer counts.
    await this.loading.run(async () => answer, this.apply);
    if (this.page.shown) showFloatingSnack(goalSettingText(done));
  }

  newLifeGoal(area: NewLifeGoal['area']) {
    return new Form<NewLifeGoal>('life_goal', { area, horizon: this.horizon, priority: 2, title: '', why: '' });
  }
  async createLifeGoal(form: Form<NewLifeGoal>) {
    const { horizon } = form.fields;
    await form.add((goal) => this.postLifeGoalAction({ action: 'create', ...goal }, 'saved'));
    this.horizon = horizon;
  }

  /** The form has the goal's `priority` and `progress`. */
  editLifeGoal(id: number, form: Pick<Form<object>, 'send'>) {
    return form.send((changes) => this.postLifeGoalAction({ action: 'edit', id, ...changes }, 'saved'));
  }

  deleteLifeGoal(id: number) {
    return unlessGone(this.postLifeGoalAction({ action: 'delete', id }, 'deleted'), this.loadLifeGoals);
  }
}
