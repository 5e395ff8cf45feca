/*
 * Keeps which of 100 lines the daily card shows. A timer and the reader's steps both move the
 * index round in a circle, and a held card lets the timer's turns pass; start() sets off the timer
 * and the loading of the lines.
 */
import type { Page } from '../core/page';
import { type Files, followLines, Rotation, startIndex } from './affirmations';

const files: Files = {
  am: () => import('./affirmations/am.txt?raw'),
  en: () => import('./affirmations/en.txt?raw'),
  om: () => import('./affirmations/om.txt?raw'),
  ti: () => import('./affirmations/ti.txt?raw'),
};
const count = 100;

export class DailyAffirmationCardState {
  static readonly replaced = ['affirmations'] as const;
  affirmations: string[] = [];
  index = startIndex(7, 5) % count;
  /** While a finger rests on the card, or the focus. */
  paused = false;
  private readonly rotation: Rotation;

  constructor(readonly page: Page) {
    this.rotation = new Rotation(page, () => this.next());
  }

  start() {
    this.rotation.restart();
    followLines(this.page, files, (lines) => (this.affirmations = lines));
  }

  private next() {
    if (!this.paused) this.move(1);
  }
  private move(steps: 1 | -1) {
    // Adding the count keeps a step back from 0 positive: 99.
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
