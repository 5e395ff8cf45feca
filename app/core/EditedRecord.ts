import { makeAutoObservable } from 'mobx';
import { type Json, same } from '../../common/json';
import { Draft } from './Draft';
import { Edit } from './Edit';
import { trimmed } from './Form';
import { type Form, keepForm } from './keepForm';
import { Saving } from './loading';
import type { Page } from './page';
import { unanswered } from './saves';

const only = <Fields extends object>(fields: Partial<Fields>, isMeant: (field: keyof Fields) => boolean) =>
  Object.fromEntries(Object.entries(fields).filter(([field]) => isMeant(field as keyof Fields))) as Partial<Fields>;

/** Apps from before kept what was entered under other names, or under none: then `began` alone says how it had been. */
function takeOldDraft(draft: Draft<Json>): void {
  const { entered: old, began, edit } = draft.read() ?? {};
  if (!old || old.began) return;
  const { changes, rewritten, written, entered = changes ?? rewritten ?? written } = old;
  if (entered) draft.keep({ entered: { entered, began: {} }, edit });
  else draft.keep({ entered: { entered: old, began }, edit });
}

/**
 * A record that stays open while it is edited: as the server has it, however often that is read anew, and over it what the
 * member has entered and the server doesn't have yet.
 */
export class EditedRecord<Fields extends object> {
  entered: Partial<Fields> = {};
  /** What stood in those fields when the member began to change them. */
  began: Partial<Fields> = {};
  readonly edit: Edit;
  readonly saving = new Saving();

  constructor(
    /** As the phone has read it last. */
    private readonly stored: () => Fields,
    /** The same by the server's names, as it is sent. */
    private readonly toRecord: (fields: Fields) => Json = trimmed,
    /** Of these, either all are sent or none. */
    together?: readonly string[],
  ) {
    this.edit = new Edit(
      () => toRecord(this.fields),
      () => toRecord({ ...stored(), ...this.began }),
      together,
    );
    const plain = { edit: false, stored: false, toRecord: false } as const;
    makeAutoObservable<this, keyof typeof plain>(this, plain, { autoBind: true });
  }

  get fields(): Fields {
    return { ...this.stored(), ...this.entered };
  }
  get isChanged(): boolean {
    return Object.keys(this.entered).length > 0;
  }

  /**
   * Nothing is entered any more where `undefined` stands. What is as the server has it needs no remembering, unless
   * something else may have arrived there.
   */
  enter(changes: Partial<Fields>): void {
    const stored = this.stored();
    const entered = { ...this.entered, ...changes };
    const isMeant = (field: keyof Fields) =>
      entered[field] !== undefined && (this.edit.isUnanswered || !same(entered[field], stored[field]));
    this.entered = only(entered, isMeant);
    this.began = only({ ...stored, ...this.began }, (field) => field in this.entered);
    for (const field of Object.keys(changes)) delete this.saving.errors[field];
  }

  /**
   * The record was read anew: what has arrived is no longer to be sent, also where it is stored in other words, as "20.0" for
   * "20 ".
   */
  renew(): void {
    const { fields, edit, toRecord } = this;
    const stored = this.stored();
    const sent = edit.isUnanswered ? toRecord : (fields: Fields) => fields;
    this.entered = only(this.entered, (field) => !same(sent({ ...fields, [field]: stored[field] }), sent(fields)));
    if (!this.isChanged) this.edit.beginAnew();
    this.enter({});
  }

  /**
   * Keeps on the phone what is entered, as `keepForm` does. A form that outlives its page shows what is on its way, too,
   * unless that `adds` something.
   */
  keepOn(page: Page<any, any>, form: Pick<Form<this, unknown>, 'name' | 'day' | 'files' | 'outlives'>, adds = false) {
    const draft = new Draft<Json>(form.name, form.day);
    const left = form.outlives?.() && !adds && !draft.read() && unanswered.draftOf<Json>(draft.key);
    if (left) draft.keep(left);
    takeOldDraft(draft);
    const { edit: own, saving } = this;
    const edit = {
      get kept() {
        return own.kept;
      },
      // How it was is in `began`, field by field; drafts from before have it here.
      resume: (kept: Edit['kept']) => own.resume(same(this.began, {}) ? kept : { ...kept, was: {} }),
    };
    return keepForm(page, { ...form, edit, saving, state: this as EditedRecord<Fields>, fields: ['entered', 'began'] });
  }
  /** What was entered is gone. */
  forget(): void {
    Object.assign(this, { entered: {}, began: {} });
    this.edit.beginAnew();
    this.saving.error = '';
  }

  /** Sends what was entered. True when the server has taken it, else `saving` says why not. See `post`. */
  send<Answer>(post: (changes: Json) => Promise<Answer>, take?: (answer: Answer) => unknown): Promise<boolean> {
    return this.saving.run(() => this.post(post, take));
  }
  /**
   * Sends what was entered, `knowingly` as an `Edit` does; `take` puts the answer in the place of what was stored. What was
   * entered meanwhile is still to be sent.
   */
  async post<Answer>(
    post: (changes: Json) => Promise<Answer>,
    take: (answer: Answer) => unknown = () => {},
    knowingly = true,
  ): Promise<void> {
    const { entered } = this;
    await take(await this.edit.send(post, knowingly));
    this.edit.beginAnew();
    this.began = {};
    this.entered = only(this.entered, (field) => !same(this.entered[field], entered[field]));
    this.enter({});
  }
}
