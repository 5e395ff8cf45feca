import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { type FirstSteps, fetchFirstSteps, openStep } from './firstSteps';

/** Also behind the card on the home, which reads again what has changed while it was covered. */
export class FirstStepsPageState {
  steps: FirstSteps | undefined = undefined;
  readonly loading: Loading;

  constructor(readonly page: Page<any, any>) {
    this.loading = new Loading(page);
  }

  start() {
    return this.load();
  }
  load() {
    return this.loading.run(fetchFirstSteps, (steps) => (this.steps = steps));
  }

  async openStep(key: string) {
    await openStep(key);
    if (this.page.shown) await this.load();
  }
  openTeam() {
    return navigator.push('account/TeamTrackerPage');
  }
}
