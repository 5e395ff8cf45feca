/*
 * Holds a poll's question, options and switch as MobX state, from which the usable options and the
 * readiness are computed.
 */
import { makeAutoObservable } from 'mobx';
import { Edit } from '../../core/Edit';

/** A poll while it is written. */
export class PollDraft {
  question = '';
  options = ['', ''];
  multi = false;
  readonly edit = new Edit(() => ({ question: this.question.trim(), options: this.given, multi: this.multi }));

  constructor() {
    makeAutoObservable(this, { edit: false });
  }
  get given(): string[] {
    return this.options.map((option) => option.trim()).filter(Boolean);
  }
  /**
   * Blank options do not count: "Yes", " " and "No" make two, which is enough.
   */
  get isComplete(): boolean {
    return this.question.trim() !== '' && this.given.length >= 2;
  }
}
