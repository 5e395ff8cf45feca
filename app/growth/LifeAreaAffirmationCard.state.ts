import type { Page } from '../core/page';
import { type Affirmation, loadAffirmations, Rotation, startIndex } from './affirmations';
import { lifeAreas } from './lifeAreas';

export class LifeAreaAffirmationCardState {
  affirmations: Affirmation[] = [];
  /** One area's key; none for all of them in turn. */
  selectedArea: string | undefined = undefined;
  index = startIndex(3, 7);
  private readonly rotation: Rotation;

  constructor(readonly page: Page) {
    this.rotation = new Rotation(page, () => this.next());
  }

  async start() {
    this.rotation.restart();
    this.affirmations = await loadAffirmations(this.page, () => import('./lifeAreaAffirmations.tsv?raw'));
  }

  /** Those of the chosen area; or the first of each area, then the second of each, and so on. */
  get shownList(): Affirmation[] {
    const areas = lifeAreas
      .filter(({ key }) => !this.selectedArea || key === this.selectedArea)
      .map(({ key }) => this.affirmations.filter((affirmation) => affirmation.area === key));
    return (areas[0] ?? []).flatMap((_, round) => areas.flatMap((area) => area[round] ?? []));
  }
  get position(): number {
    return this.shownList.length && this.index % this.shownList.length;
  }

  private next() {
    this.index++;
  }
  step(steps: 1 | -1) {
    const { length } = this.shownList;
    this.index = this.index + steps < 0 ? Math.max(0, length - 1) : this.index + steps;
    this.rotation.restart();
  }
  selectArea(key: string | undefined) {
    this.selectedArea = key;
    this.index = 0;
    this.rotation.restart();
  }
}
