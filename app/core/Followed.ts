import { makeAutoObservable, observableRef } from 'mobx';
import type { Json } from '../../common/json';
import { apiGet, onSaved } from './api';
import { readAgain } from './lastAnswers';
import { Loading } from './loading';
import type { Page } from './page';
import { onSeenAgain } from './seenAgain';
import { onOtherMember } from './session';
import { sendFirst } from './unsent';

/**
 * What the server has of something that the member goes on changing while nobody waits for it, as their minutes in focus. It
 * follows every answer, to a question or to a save, whenever that comes. What the server has not heard of yet is `unsentTo`
 * it: whoever shows this counts that in.
 */
export class Followed<Known> {
  known: Known;
  loading: Loading;
  /** Its page, as it were: what was asked for one member is not kept for the next. */
  private member = { shown: true };

  /** Read at `path`. `read` adds an answer to what is known; it is given that of each save beside `path`, too. */
  constructor(
    private readonly path: string,
    private readonly none: Known,
    private readonly read: (answer: Json, known: Known) => Known,
    private readonly ask = (): Promise<Json> => sendFirst(path).then(() => apiGet(path)),
  ) {
    this.known = none;
    this.loading = new Loading(this.member);
    const plain = { path: false, none: false, read: false, ask: false, member: false } as const;
    makeAutoObservable<this, keyof typeof plain>(this, { ...plain, known: observableRef }, { autoBind: true });
    const area = path.slice(0, path.lastIndexOf('/') + 1);
    onSaved((saved, _, answer) => saved.startsWith(area) && this.keep(answer));
    onOtherMember(this.forget);
  }

  private forget() {
    this.member.shown = false;
    this.member = { shown: true };
    this.known = this.none;
    this.loading = new Loading(this.member);
  }

  keep(answer: Json) {
    this.known = this.read(answer, this.known);
  }
  /** For a page that shows it. */
  follow(page: Pick<Page, 'covered' | 'onClose'>): Promise<boolean> {
    onSeenAgain(page, this.load);
    return this.load();
  }
  load(): Promise<boolean> {
    return readAgain(this.loading, this.path, this.keep, this.ask);
  }
}
