import { makeAutoObservable } from 'mobx';
import { Loading } from './loading';
import type { Page } from './page';

/** What one tab of a page shows, as far as it has been read. Another tab has a list of its own, which no late answer reaches. */
export class TabList<Item, Tab extends string> {
  items: Item[] = [];
  readonly loading: Loading;

  constructor(
    page: Page<any, any>,
    readonly tab: Tab,
  ) {
    this.loading = new Loading(page);
    makeAutoObservable(this);
  }
}
