import { makeAutoObservable } from 'mobx';

let keys = 0;

/** One file on its way to the server, or one that did not get there. */
export class UploadTask {
  readonly key = ++keys;
  /** How much has left the phone, from 0 to 1. */
  part = 0;
  /** Why it failed. */
  error = '';
  private readonly ending = new AbortController();

  constructor(
    readonly name: string,
    /** "2/4" where several were chosen. */
    readonly place: string,
  ) {
    makeAutoObservable<this, 'ending'>(
      this,
      { key: false, name: false, place: false, ending: false },
      { autoBind: true },
    );
  }

  get signal(): AbortSignal {
    return this.ending.signal;
  }
  cancel(): void {
    this.ending.abort();
  }
}
