import { type LifeArea, lifeAreas } from '../../common/growth/lifeAreas';
import type { Page } from '../core/page';
import { type Files, followLines, Rotation, startIndex } from './affirmations';

/** Five lines for each life area, in the areas' order. */
const files: Files = {
  am: () => import('./lifeAreaAffirmations/am.txt?raw'),
  en: () => import('./lifeAreaAffirmations/en.txt?raw'),
  om: () => import('./lifeAreaAffirmations/om.txt?raw'),
  ti: () => import('./lifeAreaAffirmations/ti.txt?raw'),
};
const rounds = [0, 1, 2, 3, 4];

export class LifeAreaAffirmationCardState {
  static readonly replaced = ['affirmations', 'selectedArea'] as const;
  affirmations: string[] = [];
  /** None for all of them in turn. */
  selectedArea: LifeArea | undefined = undefined;
  index = startIndex(3, 7);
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

  /** The first of each shown area, then the second of each, and so on. */
  get shownList(): { area: LifeArea; text: string | undefined }[] {
    const areas = this.selectedArea ? [this.selectedArea] : lifeAreas;
    return rounds.flatMap((round) =>
      areas.map((area) => ({ area, text: this.affirmations[lifeAreas.indexOf(area) * rounds.length + round] })),
    );
  }
  get position(): number {
    return this.index % this.shownList.length;
  }

  private next() {
    if (!this.paused) this.index++;
  }
  step(steps: 1 | -1) {
    this.index = this.index + steps < 0 ? this.shownList.length - 1 : this.index + steps;
    this.rotation.restart();
  }
  hold(held: boolean) {
    this.paused = held;
  }
  selectArea(area: LifeArea | undefined) {
    this.selectedArea = area;
    this.index = 0;
    this.rotation.restart();
  }
}
