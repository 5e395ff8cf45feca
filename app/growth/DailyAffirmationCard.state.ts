import type { Page } from '../core/page';
import { type Affirmation, loadAffirmations, Rotation, startIndex } from './affirmations';

const count = 100;

export class DailyAffirmationCardState {
  affirmations: Affirmation[] = [];
  index = startIndex(7, 5) % count;
  /** While a finger rests on the card. */
  paused = false;
  private readonly rotation: Rotation;

  constructor(readonly page: Page) {
    this.rotation = new Rotation(page, () => this.next());
  }

  async start() {
    this.rotation.restart();
    this.affirmations = await loadAffirmations(this.page, () => import('./affirmations.tsv?raw'));
  }

  private next() {
    if (!this.paused) this.move(1);
  }
  private move(steps: 1 | -1) {
    this.index = (this.index + steps + count) % count;
  }
  step(steps: 1 | -1) {
    this.move(steps);
    this.rotation.restart();
  }
  hold(held: boolean) {
    this.paused = held;
  }
}
