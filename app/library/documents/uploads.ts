import type { DocumentLanguage } from '../../../common/library/document';
import { ApiException, mayPass } from '../../core/api';
import { Saving } from '../../core/loading';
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
  readonly saving = new Saving();

  constructor(
    readonly file: File,
    readonly aim: Aim,
    /** "2/4" where several were chosen. */
    readonly place: string,
  ) {}

  get error(): string {
    return this.saving.error;
  }
  /** It would be refused again. */
  get isRefused(): boolean {
    return !!this.error && !mayPass(new ApiException(this.error, this.saving.status));
  }
}
