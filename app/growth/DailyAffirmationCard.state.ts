import type { Page } from '../core/page';
import { type Affirmation, Rotation, readAffirmations, startIndex } from './affirmations';

const count = 100;

export class DailyAffirmationCardState {
  /** They come after the card, which the home must not wait for. */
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
    const { default: table } = await import('./affirmations.tsv?raw');
    this.affirmations = readAffirmations(table);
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
