import { makeAutoObservable } from 'mobx';
import * as shared from '../../../common/sharedWords';
import { ApiException } from '../../core/api';
import { ask } from '../../core/ask';
import { textOf } from '../../core/language';
import { Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import { keepScreenAwake } from '../../platform/display';
import { uploadLessonFile } from './calls';

/** Whoever has sent a file decides at once about what has come into its place meanwhile: it isn't sent again for that. */
async function knowingly<Answer>(save: () => Promise<Answer>): Promise<Answer> {
  try {
    return await save();
  } catch (error) {
    const isAsked = error instanceof ApiException && error.statusCode === 409;
    const answers = { no: textOf(shared.cancel), yes: textOf(shared.save) };
    if (isAsked && (await ask({ title: error.message, ...answers }))) return knowingly(save);
    throw error;
  }
}

/** Saves one thing of a training or lesson at a time, a large file among them; the sheet shows how far it is. */
export class MediaSaving {
  private readonly saving = new Saving();
  /** The file that was sent last, and where the server has it. */
  private arrived = { mark: '', address: '' };

  constructor(
    private readonly page: Page<{ sheet: Page }>,
    hasUnsaved: () => boolean,
  ) {
    makeAutoObservable<this, 'page'>(this, { page: false }, { autoBind: true });
    page.onClose(this.cancel);
    const { sheet } = page.props;
    sheet.beforeBack = () => staysUnsaved(sheet, hasUnsaved(), this);
  }

  get busy(): boolean {
    return this.saving.busy;
  }
  get sent(): number | undefined {
    return this.saving.sent;
  }
  get error(): string {
    return this.saving.error;
  }

  cancel() {
    this.saving.cancel();
  }

  /** True when the server has it, which the member is told. */
  async save(done: string, work: () => Promise<unknown>): Promise<boolean> {
    if (this.busy) return false;
    const saved = await this.saving.run(work);
    if (saved && this.page.shown) showFloatingSnack(done);
    return saved;
  }

  /** Sends a file, if one was chosen, and then saves under which address the server has it. */
  async send(done: string, file: File | undefined, save: (address: string) => Promise<unknown>): Promise<boolean> {
    if (!file || !this.page.shown) return false;
    let release = () => {};
    const saved = await this.save(done, async () => {
      // An hour's film takes longer than a phone stays awake.
      release = keepScreenAwake();
      const mark = JSON.stringify([file.name, file.size, file.lastModified]);
      // An hour's film must not be sent again because the network was away when it had arrived.
      if (this.arrived.mark !== mark) this.arrived = { mark, address: await uploadLessonFile(file, this.saving.way) };
      await knowingly(() => save(this.arrived.address));
    });
    release();
    return saved;
  }
}
