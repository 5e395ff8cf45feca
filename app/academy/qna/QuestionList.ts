import { makeAutoObservable, observableRef } from 'mobx';
import { apiGet } from '../../core/api';
import { type Json, toIntOrZero, toObjects } from '../../core/json';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import { parseQnaQuestions, type QnaQuestion } from './records';

/** The questions of one tab that a search has left, a page at a time. */
export class QuestionList {
  questions: QnaQuestion[] = [];
  total = 0;
  /** How many the server has sent, also those that could not be read. */
  private sent = 0;
  readonly loading: Loading;

  constructor(
    page: Page<any>,
    tell: (error: unknown) => string,
    readonly path: string,
  ) {
    this.loading = new Loading(page, tell);
    makeAutoObservable(this, { questions: observableRef, path: false }, { autoBind: true });
  }

  get isWhole(): boolean {
    return this.sent >= this.total;
  }

  /** All that is shown, anew. */
  load(): Promise<boolean> {
    return readAgain(this.loading, this.path, this.keep, () => apiGet(this.path, { limit: this.sent || undefined }));
  }

  private keep({ data, total }: Json) {
    this.questions = parseQnaQuestions(data);
    this.sent = toObjects(data).length;
    this.total = toIntOrZero(total);
  }

  /** The next page. What was asked meanwhile has moved some of it here already. */
  loadMore(): Promise<boolean> {
    return this.loading.run(
      () => apiGet(this.path, { offset: this.sent }),
      ({ data, total }) => {
        const known = new Set(this.questions.map(({ id }) => id));
        this.questions = [...this.questions, ...parseQnaQuestions(data).filter(({ id }) => !known.has(id))];
        this.sent += toObjects(data).length;
        this.total = toIntOrZero(total);
      },
    );
  }
}
