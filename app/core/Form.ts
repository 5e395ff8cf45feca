import { observable } from 'mobx';
import type { Json } from '../../common/json';
import { Edit } from './Edit';
import { keepForm } from './keepForm';
import { Saving } from './loading';
import type { Page } from './page';
import { staysUnsaved } from './staysUnsaved';

/** Texts without the spaces around them. */
export const trimmed = (fields: object): Json =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, value?.trim?.() ?? value]));

/** What is filled in and saved: something new, or changes to what is there. Views write into its `fields`. */
export class Form<Fields extends object> {
  readonly fields: Fields;
  readonly saving = new Saving();
  private readonly edit: Edit;

  constructor(
    /**
     * Under which it lies on the phone: of what is there already with its id. Without one nothing does, as of a secret, and of
     * what is only said with a decision.
     */
    private readonly name: string | undefined,
    /** What it begins with, and what each next new thing does. */
    private readonly first: Fields,
    /** The fields by the server's names, as they are sent. */
    toRecord: (fields: Fields) => Json = trimmed,
    /** Of these, either all are sent or none. */
    together?: readonly string[],
  ) {
    this.fields = observable(first);
    this.edit = new Edit(() => toRecord(this.fields), undefined, together);
  }

  get isChanged(): boolean {
    return this.edit.isChanged;
  }

  /** Keeps on the phone what is entered, as `keepForm` does. */
  keepOn(page: Page<any, any>): { isBack: boolean } {
    const { name, edit, saving, fields: state } = this;
    saving.error = ''; // of a sheet that was left
    if (name) return keepForm(page, { name, edit, saving, state });
    page.beforeBack = () => staysUnsaved(page, edit.isChanged, saving);
    return { isBack: false };
  }

  /** Sends what was changed; `post` adds whose it is. Throws why the server has not taken it. */
  send<Answer>(post: (changes: Json) => Promise<Answer>): Promise<Answer> {
    return this.edit.send(post);
  }
  /** Sends something new, all of it, and begins anew. Throws, too. */
  async add<Answer>(post: (fields: Json) => Promise<Answer>): Promise<Answer> {
    const answer = await this.edit.add(post);
    this.edit.beginAnew();
    Object.assign(this.fields, this.first);
    return answer;
  }
  /** Changes the one with this id, or adds one without. */
  save<Answer>(id: unknown, post: (fields: Json) => Promise<Answer>): Promise<Answer> {
    return id ? this.send((changes) => post({ ...changes, id })) : this.add(post);
  }
}
