import { makeAutoObservable } from 'mobx';
import type { DocumentLanguage } from '../../../common/library/document';
import { ApiException, mayPass } from '../../core/api';
import { messageOf } from '../../core/loading';
import type { DocumentFile } from './documents';

let keys = 0;

interface Aim {
  folderId: string;
  lang: DocumentLanguage;
  /** Whose place it takes. */
  replaced?: DocumentFile | undefined;
}

/** One file on its way to the server, or one that did not get there. */
export class UploadTask {
  readonly key = ++keys;
  /** How much has left the phone, from 0 to 1. */
  part = 0;
  /** Why it failed. */
  error = '';
  /** It would be refused again. */
  isRefused = false;
  private readonly ending = new AbortController();

  constructor(
    readonly file: File,
    readonly aim: Aim,
    /** "2/4" where several were chosen. */
    readonly place: string,
  ) {
    makeAutoObservable<this, 'ending'>(
      this,
      { key: false, file: false, aim: false, place: false, ending: false },
      { autoBind: true },
    );
  }

  get signal(): AbortSignal {
    return this.ending.signal;
  }
  cancel(): void {
    this.ending.abort();
  }
  fail(error: unknown): void {
    this.error = messageOf(error);
    this.isRefused = error instanceof ApiException && !mayPass(error);
  }
}
