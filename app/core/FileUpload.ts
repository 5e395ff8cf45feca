import { makeAutoObservable, observableRef, when } from 'mobx';
import type { Json } from '../../common/json';
import { choosePicture } from './choosePicture';
import { Saving } from './loading';
import type { Page } from './page';
import { showFailure } from './snack';
import { storeFile } from './uploads';

/** With which fields a file is sent, and what is done with the address under which it is stored then. */
interface Place {
  fields: Json;
  put: (address: string) => unknown;
}

/**
 * Files that a form sends as soon as they are chosen, one at a time, and of which it holds the addresses: `places` says
 * which. Its screen has an `UploadLine`.
 */
export class FileUpload<Name extends string> {
  private readonly saving = new Saving();
  /** A chosen picture is being scaled down. */
  private preparing = false;
  private underWay: { name: Name; file: File } | undefined = undefined;
  private readonly stored = new Map<string, string>();

  constructor(
    private readonly page: Page<any, any>,
    private readonly path: string,
    private readonly places: Record<Name, Place>,
  ) {
    makeAutoObservable<this, 'page' | 'path' | 'places' | 'stored' | 'underWay'>(
      this,
      { page: false, path: false, places: false, stored: false, underWay: observableRef },
      { autoBind: true },
    );
    page.onClose(() => {
      this.cancel();
      for (const address of this.stored.values()) URL.revokeObjectURL(address);
    });
  }

  /** The address from which a stored file is shown: what this page has sent itself needs no fetching. */
  nearest(path: string): string {
    return this.stored.get(path) ?? path;
  }

  get busy(): boolean {
    return this.preparing || this.saving.busy;
  }
  /** How much has left the phone, from 0 to 1; nothing while there is no file. */
  get sent(): number | undefined {
    return this.busy ? (this.saving.sent ?? 0) : undefined;
  }

  /** For `keepForm`: what was on its way when the phone ended the app is sent anew. */
  get files() {
    const names = Object.keys(this.places) as Name[];
    const hold = (name: Name) => () => [this.underWay?.name === name ? this.underWay.file : undefined];
    const take = (name: Name) => async (file: File) => {
      while (this.busy) await when(() => !this.busy);
      await this.send(name, file);
    };
    return Object.fromEntries(names.map((name) => [name, { hold: hold(name), take: take(name) }]));
  }

  /** Lets the member choose a picture, and is busy as soon as there is one. */
  async choosePicture(name: Name, width: number): Promise<void> {
    const picture = await choosePicture({ width, quality: 85, chosen: () => (this.preparing = true) });
    const goesOn = this.preparing;
    this.preparing = false;
    if (goesOn) await this.send(name, picture);
  }

  /** When it fails, the member is told, and what was there before stays. */
  async send(name: Name, file: File | undefined): Promise<void> {
    if (!file || this.busy || !this.page.shown) return;
    const { fields, put } = this.places[name];
    let address = '';
    this.underWay = { name, file };
    const done = await this.saving.run(async () => {
      address = await storeFile(this.path, { ...fields, file }, this.saving.way);
    });
    const { shown } = this.page;
    if (done && shown) this.stored.set(address, URL.createObjectURL(file));
    const putting = done && shown && put(address);
    this.underWay = undefined; // the draft has its address by now
    if (shown && this.saving.error) showFailure(this.saving.error);
    await putting;
  }

  cancel() {
    this.preparing = false;
    this.saving.cancel();
  }
}
