import { makeAutoObservable, observableRef } from 'mobx';
import { sharedPreferences } from '../platform/preferences';

/** A picture, or a film, that was chosen for a form and is not sent yet. It waits on the phone where it was `put`. */
export class KeptPicture {
  file: File | undefined = undefined;
  /** For showing it. */
  address = '';
  private key = '';

  constructor(private readonly page: { readonly shown: boolean; onClose(release: () => void): void }) {
    makeAutoObservable<this, 'page'>(this, { page: false, file: observableRef }, { autoBind: true });
    page.onClose(() => URL.revokeObjectURL(this.address));
  }

  /** Shows the picture that was kept under this key, if there is one. */
  async find(key: string): Promise<void> {
    this.key = key;
    this.show(undefined);
    const file = await sharedPreferences.get<File>(key).catch(() => undefined);
    // Apps from before have kept something else there.
    if (this.page.shown && key === this.key && !this.file && file instanceof Blob) this.show(file);
  }

  show(file: File | undefined) {
    URL.revokeObjectURL(this.address);
    this.file = file;
    this.address = file ? URL.createObjectURL(file) : '';
  }

  put(file: File): void {
    this.show(file);
    void sharedPreferences.set(this.key, file);
  }

  remove(): void {
    this.show(undefined);
    this.sent();
  }

  /** The server has it, and the form may go on showing it. */
  sent(): void {
    void sharedPreferences.remove(this.key);
  }
}
