import { makeAutoObservable, observableRef } from 'mobx';
import { type Json, toIntOrZero, toObject, toObjects } from '../../common/json';
import { apiGet } from './api';
import { readAgain } from './lastAnswers';
import { Loading } from './loading';
import type { Page } from './page';

/** No list's first page is shorter. */
const shortest = 20;

/** A long list that the server sends a page at a time, as `data` and the `total` of all; for `LongList`. */
export class PagedList<Item extends { id: unknown }> {
  items: Item[] = [];
  total = 0;
  /** Figures of everybody, where the server tells them. */
  summary: Json = {};
  /** How many the server has sent, also those that could not be read. */
  private sent = 0;
  /** The last one of those. */
  private last: unknown = undefined;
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
      { items: observableRef, summary: observableRef, path: false, read: false, loading: false },
      { autoBind: true },
    );
  }

  get isWhole(): boolean {
    return this.sent >= this.total;
  }

  /** All that is shown, anew. A list that was whole stays so when some have been added. */
  load(): Promise<boolean> {
    return readAgain(this.loading, this.path, this.keep, () => {
      const { sent, isWhole } = this;
      return apiGet(this.path, { limit: sent > shortest ? sent + (isWhole ? 20 : 0) : undefined });
    });
  }

  private keep({ data, total, summary }: Json) {
    this.items = this.read(data);
    this.sent = toObjects(data).length;
    this.last = this.items.at(-1)?.id;
    this.total = toIntOrZero(total);
    this.summary = toObject(summary);
  }

  /** The next page. What is shown already is left out: items that were added since have pushed it there. */
  loadMore(): Promise<boolean> {
    return this.loading.run(
      () => this.askAfterLast(),
      ({ items, sent, total }) => {
        const known = new Set(this.items.map(({ id }) => id));
        this.items = [...this.items, ...items.filter(({ id }) => !known.has(id))];
        this.last = items.at(-1)?.id;
        Object.assign(this, { sent, total });
      },
    );
  }

  /** Where items have left since, the others have moved up: then the page begins so far above that it has the last one. */
  private async askAfterLast(above = 1): Promise<{ items: Item[]; sent: number; total: number }> {
    const offset = Math.max(0, this.sent - above);
    const limit = above > 1 ? this.sent - offset + 20 : undefined;
    const { data, total } = await apiGet(this.path, { offset, limit });
    const items = this.read(data);
    if (offset && !items.some(({ id }) => id === this.last)) return this.askAfterLast(above * 20);
    return { items, sent: offset + toObjects(data).length, total: toIntOrZero(total) };
  }
}
