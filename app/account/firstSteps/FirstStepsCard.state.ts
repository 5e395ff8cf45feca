import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { type FirstSteps, fetchFirstSteps, openStep } from './firstSteps';

/** Nobody misses the card when it cannot be read: what was there stays. */
export class FirstStepsCardState {
  steps: FirstSteps | undefined = undefined;
  readonly loading: Loading;

  constructor(readonly page: Page<any, any>) {
    this.loading = new Loading(page);
  }

  load() {
    return this.loading.run(fetchFirstSteps, (steps) => (this.steps = steps));
  }

  async openStep(key: string) {
    await openStep(key);
    await this.load();
  }
  async openPage() {
    await navigator.push('account/FirstStepsPage');
    await this.load();
  }
  async openTeam() {
    await navigator.push('account/TeamTrackerPage');
    await this.load();
  }
}
