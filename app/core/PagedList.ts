import { makeAutoObservable, observableRef } from 'mobx';
import { type Json, toIntOrZero, toObjects } from '../../common/json';
import { apiGet } from './api';
import { readAgain } from './lastAnswers';
import { Loading } from './loading';
import type { Page } from './page';

/** A long list that the server sends a page at a time, as `data` and the `total` of all; for `LongList`. */
export class PagedList<Item extends { id: unknown }> {
  items: Item[] = [];
  total = 0;
  /** How many the server has sent, also those that could not be read. */
  private sent = 0;
  readonly loading: Loading;

  constructor(
    page: Page<any, any>,
    readonly path: string,
    private readonly read: (data: unknown) => Item[],
    tell?: (error: unknown) => string,
  ) {
    this.loading = new Loading(page, tell);
    makeAutoObservable<this, 'read'>(
      this,
      { items: observableRef, path: false, read: false, loading: false },
      { autoBind: true },
    );
  }

  get isWhole(): boolean {
    return this.sent >= this.total;
  }

  /** All that is shown, anew. A list that was whole stays so when some have been added. */
  load(): Promise<boolean> {
    const limit = this.sent && this.sent + (this.isWhole ? 20 : 0);
    return readAgain(this.loading, this.path, this.keep, () => apiGet(this.path, { limit: limit || undefined }));
  }

  private keep({ data, total }: Json) {
    this.items = this.read(data);
    this.sent = toObjects(data).length;
    this.total = toIntOrZero(total);
  }

  /** The next page. Items that were added since have pushed some onto it that are shown already: those are left out. */
  loadMore(): Promise<boolean> {
    return this.loading.run(
      () => apiGet(this.path, { offset: this.sent }),
      ({ data, total }) => {
        const known = new Set(this.items.map(({ id }) => id));
        this.items = [...this.items, ...this.read(data).filter(({ id }) => !known.has(id))];
        this.sent += toObjects(data).length;
        this.total = toIntOrZero(total);
      },
    );
  }
}
