import { makeAutoObservable } from 'mobx';
import { toText } from '../../common/json';
import { ApiException } from './api';
import { choosePicture } from './choosePicture';
import { textOf } from './language';
import { Saving } from './loading';
import type { Page } from './page';
import { showFailure } from './snack';
import { notKept, uploadFile } from './uploads';

/**
 * Sends one file at a time with a call that answers where it is stored. A state that uploads has one of these, and its
 * screen an `UploadLine`.
 */
export class FileUpload {
  private readonly saving = new Saving();
  /** A chosen picture is being scaled down. */
  private preparing = false;
  /** How much has left the phone, from 0 to 1. */
  part = 0;
  private stop = new AbortController();
  private readonly sent = new Map<string, string>();

  constructor(
    private readonly page: Page<any, any>,
    private readonly path: string,
  ) {
    makeAutoObservable<this, 'page' | 'path' | 'stop' | 'sent'>(
      this,
      { page: false, path: false, stop: false, sent: false },
      { autoBind: true },
    );
    page.onClose(() => {
      this.cancel();
      for (const address of this.sent.values()) URL.revokeObjectURL(address);
    });
  }

  /** The address from which a stored file is shown: what this page has sent itself needs no fetching. */
  nearest(path: string): string {
    return this.sent.get(path) ?? path;
  }

  get busy(): boolean {
    return this.preparing || this.saving.busy;
  }

  /** Lets the member choose a picture, and is busy as soon as there is one. */
  async choosePicture(width: number, fields: Record<string, string>): Promise<string | undefined> {
    const picture = await choosePicture({ width, quality: 85, chosen: () => (this.preparing = true) });
    const goesOn = this.preparing && this.page.shown;
    this.preparing = false;
    return picture && goesOn ? this.send(picture, fields) : undefined;
  }

  /**
   * Returns where the file is stored now. Nothing when it failed, which the member has then been told, or was cancelled:
   * what was there before stays.
   */
  async send(file: File, fields: Record<string, string>): Promise<string | undefined> {
    if (this.busy) return undefined;
    let path = '';
    this.part = 0;
    this.stop = new AbortController();
    const { signal } = this.stop;
    const watching = { passing: true, cancel: signal, progress: (part: number) => void (this.part = part) };
    const done = await this.saving.run(async () => {
      const answer = await uploadFile(this.path, 'file', file, fields, watching);
      path = toText(answer.path ?? answer.url);
      if (!path) throw new ApiException(textOf(notKept));
    });
    if (done) {
      this.sent.set(path, URL.createObjectURL(file));
      return path;
    }
    if (this.page.shown && !signal.aborted) showFailure(this.saving.error);
    return undefined;
  }

  cancel() {
    this.preparing = false;
    this.stop.abort();
  }
}
