import { reaction } from 'mobx';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { today } from '../../core/today';
import { type FirstSteps, fetchFirstSteps, stages } from './firstSteps';

/** Also behind the card on the home, which reads again what has changed while it was covered. */
export class FirstStepsPageState {
  steps: FirstSteps | undefined = undefined;
  readonly loading: Loading;

  constructor(readonly page: Page<any, any>) {
    this.loading = new Loading(page);
  }

  /** The day's steps are open again on the next morning, also while nothing can be read. */
  start() {
    this.page.onClose(reaction(today, this.beginDay));
    onSeenAgain(this.page, this.load);
    return this.load();
  }
  private beginDay() {
    if (!this.steps) return;
    const { done } = this.steps;
    this.steps = { ...this.steps, done: Object.fromEntries(stages.map((stage) => [stage, done[stage] === true])) };
  }
  load() {
    const keep = (steps: FirstSteps) => void (this.steps = steps);
    return readAgain(this.loading, '/v1/onboarding/status.php', keep, fetchFirstSteps);
  }

  openTeam() {
    return navigator.push('account/TeamTrackerPage');
  }
}
