import { makeAutoObservable } from 'mobx';
import { Loading } from '../core/loading';
import { moving } from '../core/moving';
import type { Page } from '../core/page';
import { homeErrorText } from './homeErrorText';

/** What the home's strips share: things from the server, shown one at a time. */
export class Strip<Item> {
  items: Item[] = [];
  index = 0;
  /** Some of it is on the screen. Out of sight it does not move on, since every picture costs data. */
  inSight = true;
  /** It lies across the middle of the screen, where no two strips can be: only then its film plays. */
  inMiddle = false;
  readonly loading: Loading;
  private touched = false;
  private held = false;

  constructor(
    private readonly page: Page<any, any>,
    private readonly read: () => Promise<Item[]>,
    private readonly idOf: (item: any) => unknown,
  ) {
    this.loading = new Loading(page, homeErrorText);
    makeAutoObservable<this, 'page' | 'read' | 'idOf' | 'touched' | 'held'>(
      this,
      { page: false, read: false, idOf: false, touched: false, held: false },
      { autoBind: true },
    );
  }

  get shown(): Item | undefined {
    return this.items[this.index];
  }
  get upcoming(): Item | undefined {
    return this.items[(this.index + 1) % this.items.length];
  }
  get isWatched(): boolean {
    return this.inMiddle && !this.page.covered;
  }

  see(seen: boolean) {
    if (!this.page.covered) this.inSight = seen;
  }
  seeMiddle(seen: boolean) {
    this.inMiddle = seen;
  }

  /** What is shown stays, wherever it stands in the new list. */
  load() {
    return this.loading.run(this.read, (items) => {
      const id = this.shown && this.idOf(this.shown);
      this.items = items;
      this.index = Math.max(
        0,
        items.findIndex((item) => this.idOf(item) === id),
      );
    });
  }

  /** Moves on by itself; not while it is unseen, held or just touched: what somebody is about to press must stay. */
  next() {
    if (moving.on && !this.touched && !this.held && this.inSight && !this.page.covered) this.move(1);
    this.touched = false;
  }
  touch() {
    this.touched = true;
  }
  /** While the keyboard's focus is in it. */
  hold(held: boolean) {
    this.held = held;
  }
  move(steps: 1 | -1) {
    if (this.items.length) this.select((this.index + steps + this.items.length) % this.items.length);
  }
  select(index: number) {
    this.index = index;
  }
}
