import { makeAutoObservable } from 'mobx';

/** A poll while it is written. */
export class PollDraft {
  question = '';
  options = ['', ''];
  multi = false;

  constructor() {
    makeAutoObservable(this);
  }
  get given(): string[] {
    return this.options.map((option) => option.trim()).filter(Boolean);
  }
  get isComplete(): boolean {
    return this.question.trim() !== '' && this.given.length >= 2;
  }
}
