import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { type FirstSteps, fetchFirstSteps } from './firstSteps';

/** Also behind the card on the home, which reads again what has changed while it was covered. */
export class FirstStepsPageState {
  steps: FirstSteps | undefined = undefined;
  readonly loading: Loading;

  constructor(readonly page: Page<any, any>) {
    this.loading = new Loading(page);
  }

  /** The day's steps are open again on the next morning. */
  start() {
    onSeenAgain(this.page, this.load);
    return this.load();
  }
  load() {
    return this.loading.run(fetchFirstSteps, (steps) => (this.steps = steps));
  }

  openTeam() {
    return navigator.push('account/TeamTrackerPage');
  }
}
