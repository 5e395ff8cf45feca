import { makeAutoObservable, observableRef, reaction } from 'mobx';
import { type Json, toIntOrZero, toObject, toObjects } from '../../common/json';
import { apiGet } from './api';
import { keepAnswer, lastAnswer } from './lastAnswers';
import { Loading } from './loading';
import type { Page } from './page';
import { onSeenAgain } from './seenAgain';
import { today } from './today';

/** So many are drawn while the rest is on its way. */
const topSize = 100;

interface Answer<Person> {
  people: Person[];
  total: number;
  /** Figures of everybody, also while only the top is here. */
  summary: Json;
}

/** A long list of the member's people: its top first, then everybody. */
export class PeopleList<Person> {
  private answer: Answer<Person>;
  private readAt = 0;
  readonly loading: Loading;

  constructor(
    private readonly page: Page<any, any>,
    private readonly path: string,
    private readonly read: (json: Json) => Person,
    /** The field of the answer that has the people. */
    private readonly field = 'data',
  ) {
    this.loading = new Loading(page);
    this.answer = lastAnswer(path) ?? { people: [], total: 0, summary: {} };
    makeAutoObservable<this, 'answer' | 'readAt' | 'page' | 'path' | 'read' | 'field'>(
      this,
      { answer: observableRef, readAt: false, page: false, path: false, read: false, field: false, loading: false },
      { autoBind: true },
    );
  }

  get people(): Person[] {
    return this.answer.people;
  }
  get summary(): Json {
    return this.answer.summary;
  }
  /** False while the rest of a long list is on its way. */
  get isWhole(): boolean {
    return this.answer.people.length >= this.answer.total;
  }
  /** For `Loaded`: whoever is here already stays in view. */
  get shown() {
    const { busy, error, done } = this.loading;
    return { busy, error, done: done || this.people.length > 0 };
  }

  /** For a page that shows it from its start to its end: who has reported is told as it is by now, and on this day. */
  follow(): Promise<unknown> {
    this.page.onClose(reaction(today, this.load));
    onSeenAgain(this.page, this.renew);
    return this.load();
  }

  load(): Promise<unknown> {
    const limit = this.people.length ? undefined : topSize;
    return this.loading.run(() => this.ask(limit), this.keep);
  }

  /** A long list is not read anew each time that a page over it closes. */
  private renew(): void {
    if (!this.loading.busy && Date.now() - this.readAt > 100 * this.people.length) void this.load();
  }

  private async ask(limit?: number): Promise<Answer<Person>> {
    const people: Person[] = [];
    for (;;) {
      const answer = await apiGet(this.path, { limit, offset: people.length || undefined });
      const { total, summary } = answer;
      const part = toObjects(answer[this.field]);
      people.push(...part.map(this.read));
      if (limit || !part.length || people.length >= toIntOrZero(total))
        return { people, total: limit ? toIntOrZero(total) : people.length, summary: toObject(summary) };
    }
  }

  private keep(answer: Answer<Person>) {
    this.answer = answer;
    this.readAt = Date.now();
    keepAnswer(this.path, answer);
    if (!this.isWhole) void this.load();
  }
}
