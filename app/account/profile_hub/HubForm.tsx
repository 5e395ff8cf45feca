import { reaction } from 'mobx';
import type { ComponentChildren } from 'preact';
import type { Json } from '../../../common/json';
import * as shared from '../../../common/sharedWords';
import { apiPost } from '../../core/api';
import { Edit } from '../../core/Edit';
import { FileUpload } from '../../core/FileUpload';
import { keepForm } from '../../core/keepForm';
import { textOf } from '../../core/language';
import { Saving } from '../../core/loading';
import { observer } from '../../core/observer';
import type { Page } from '../../core/page';
import { saveOrShow } from '../../core/showMissing';
import { showFailure } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { SavingNote } from '../../ui/SavingNote';
import { UploadLine } from '../../ui/UploadLine';
import { hubPath } from './HubUpload';
import { hubItemLabel as text } from './hubItems.texts';

const postToHub = (body: Json) => apiPost(hubPath, body);

/** Writes one entry of the hub, with its files, on a page of its own. The page closes with true when the hub has changed. */
export class HubForm<Files extends string> {
  readonly upload: FileUpload<Files>;
  readonly saving = new Saving();
  readonly edit: Edit;

  /**
   * `entry` tells the server what is written, and with an id which one it is; `entered` is all that the page holds, and
   * `files` says where the addresses of its files go.
   */
  constructor(
    private readonly page: Page<any, true>,
    private readonly entry: Json,
    private readonly entered: () => Json,
    files: ConstructorParameters<typeof FileUpload<Files>>[2],
  ) {
    this.upload = new FileUpload(page, hubPath, files);
    this.edit = new Edit(entered);
  }

  /**
   * The page's `fields` are there again when the phone ends the app meanwhile. What was said of them is over once they are
   * changed.
   */
  keep<State extends object>(name: string, state: State, fields: readonly (keyof State)[]) {
    const { edit, saving, upload } = this;
    this.page.onClose(reaction(this.entered, () => (saving.errors = {})));
    keepForm(this.page, { name, edit, saving, state, fields, files: upload.files });
  }

  get busy(): boolean {
    return this.upload.busy || this.saving.busy;
  }

  /** Marks the field that has to be filled in and is not, and says which one it is. */
  askFor(field: string, caption: string) {
    this.saving.errors = { [field]: textOf(shared.required) };
    showFailure(caption);
  }

  /** Of what is there already only the changes. */
  save(): Promise<boolean> {
    const { entry, edit } = this;
    return this.send(() =>
      entry.id
        ? edit.send((changes) => postToHub({ ...entry, ...changes }))
        : edit.add((fields) => postToHub({ ...entry, ...fields })),
    );
  }

  delete(): Promise<boolean> {
    return this.send(() => unlessGone(postToHub({ action: 'item_delete', id: this.entry.id })));
  }

  /** Once, however often it is tapped: the page goes only a moment after the answer has come. */
  private async send(work: () => Promise<unknown>): Promise<boolean> {
    if (this.busy || this.page.answer) return false;
    const done = await this.saving.run(work);
    if (!done || !this.page.shown) return false;
    this.page.close(true);
    return true;
  }
}

interface Props {
  form: HubForm<any>;
  title: string;
  /** Buttons at the bar's end. */
  actions?: ComponentChildren;
  save: () => unknown;
  children: ComponentChildren;
}

/** Nothing can be touched while a file travels or the form is saved. */
export const HubFormFrame = observer(({ form, title, actions, save, children }: Props) => (
  <PageFrame
    title={title}
    actions={actions}
    foot={
      <>
        <UploadLine saving={form.upload} />
        <SavingNote saving={form.saving} />
        <Button
          kind="primary"
          busy={form.saving.busy}
          disabled={form.upload.busy}
          onClick={() => void saveOrShow(save)}
        >
          {text('save')}
        </Button>
      </>
    }
  >
    <div class={look.column} inert={form.busy}>
      {children}
    </div>
  </PageFrame>
));
