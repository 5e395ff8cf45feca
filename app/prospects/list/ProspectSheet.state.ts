import { makeAutoObservable } from 'mobx';
import { isObject, type Json, toObjects } from '../../../common/json';
import type { Channel } from '../../../common/phones';
import { Draft } from '../../core/Draft';
import { Edit } from '../../core/Edit';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import {
  fetchProspectActivity,
  type ProspectRecord,
  postProspectActivity,
  prospectFromJson,
  saveProspect,
} from '../prospects';

/** What closes the sheet and goes on over the list. */
export type Next = () => unknown;

/** What the sheet uses of the list that it lies over. */
export interface ListBelow {
  recordOf(id: number | undefined): ProspectRecord | undefined;
  contact(record: ProspectRecord, channel: Channel, follow?: (detail: Json) => void): Promise<void>;
  recordOutcome(record: ProspectRecord): Promise<void>;
  openProspectDetail(id: number | undefined): Promise<void>;
  editProspectInfo(record: ProspectRecord): Promise<void>;
}

/**
 * A text about a prospect. What was not saved is there again when the sheet is opened the next time, also after the phone
 * has ended the app.
 */
class TypedText {
  private typed: string | undefined;
  private edit: Edit;
  private readonly draft: Draft<{ typed: string; edit: Edit['kept'] }>;

  constructor(
    name: string,
    id: number | undefined,
    private readonly stored = () => '',
  ) {
    this.draft = new Draft(name, id);
    const kept = this.draft.read();
    this.typed = kept?.typed;
    this.edit = this.begin();
    if (kept) this.edit.resume(kept.edit);
    makeAutoObservable<this, 'edit' | 'draft' | 'stored'>(this, { edit: false, draft: false, stored: false });
  }
  private begin(): Edit {
    return new Edit(() => ({ notes: this.text.trim() }), { notes: this.stored() });
  }

  get text(): string {
    return this.typed ?? this.stored();
  }
  set text(text: string) {
    if (this.typed === undefined && !this.edit.isUnanswered) this.edit = this.begin();
    this.typed = text === this.stored() ? undefined : text;
    this.keep();
  }
  private keep() {
    if (this.typed === undefined) this.draft.forget();
    else this.draft.keep({ typed: this.typed, edit: this.edit.kept });
  }

  async save(send: (edit: Edit) => Promise<unknown>): Promise<void> {
    await send(this.edit).finally(() => this.keep());
    this.typed = undefined;
    this.keep();
  }
}

interface ProspectSheetProps {
  list: ListBelow;
  opened: ProspectRecord;
  close: (next?: Next) => void;
}

export class ProspectSheetState {
  static readonly replaced = ['timeline', 'whole'] as const;
  timeline: Json[] = [];
  /** As the history came with it; lists shorten long texts. */
  whole: ProspectRecord | undefined = undefined;
  readonly history: Loading;
  readonly savingNote = new Saving();
  /** The free notes, and what is written for the history. */
  readonly notes: TypedText;
  readonly note: TypedText;

  constructor(readonly page: Page<ProspectSheetProps>) {
    this.history = new Loading(page);
    const { id } = page.props.opened;
    this.notes = new TypedText('typed_notes', id, () => this.record.notes);
    this.note = new TypedText('typed_note', id);
  }

  /** As the list has it now: it follows what is done in this sheet. */
  get record(): ProspectRecord {
    const { list, opened } = this.page.props;
    const listed = list.recordOf(opened.id) ?? opened;
    return listed.isWhole ? listed : (this.whole ?? listed);
  }

  async start(): Promise<void> {
    await this.loadHistory();
  }
  async loadHistory(): Promise<void> {
    await this.history.run(() => fetchProspectActivity(this.record.id ?? 0), this.applyDetail);
  }
  applyDetail({ timeline, listed }: Json): void {
    this.timeline = toObjects(timeline).slice(0, 12);
    if (isObject(listed)) this.whole = prospectFromJson(listed);
  }

  saveSheetNotes(): Promise<boolean> {
    const { id } = this.record;
    return this.savingNote.run(() => this.notes.save((edit) => edit.send((changes) => saveProspect(changes, id))));
  }

  addActivityNote(body: string): Promise<void> {
    const { id } = this.record;
    const post = (note: Json) => postProspectActivity({ action: 'note', id, ...note });
    return this.note.save(async (edit) => this.applyDetail(await edit.add(post, { body })));
  }
}
