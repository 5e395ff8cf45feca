import { makeAutoObservable } from 'mobx';
import { isObject, type Json, toObjects } from '../../../common/json';
import type { Channel } from '../../../common/phones';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import {
  fetchProspectActivity,
  onProspectAction,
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
  contact(record: ProspectRecord, channel: Channel): Promise<void>;
  recordOutcome(record: ProspectRecord): Promise<void>;
  openProspectDetail(id: number | undefined): Promise<void>;
  editProspectInfo(record: ProspectRecord): Promise<void>;
}

/** A text about a prospect. What was not saved is there again when the sheet is opened the next time. */
class TypedText {
  typed: string | undefined = undefined;
  private readonly edit: Edit;

  constructor(
    page: Page<ProspectSheetProps>,
    name: string,
    private readonly stored = () => '',
  ) {
    this.edit = new Edit(() => ({ notes: this.text.trim() }));
    makeAutoObservable<this, 'edit' | 'stored'>(this, { edit: false, stored: false });
    const { opened } = page.props;
    keepForm(page, {
      name: `${name}_${opened.id}`,
      edit: this.edit,
      state: this,
      fields: ['typed'],
      outlives: () => true,
    });
  }

  get text(): string {
    return this.typed ?? this.stored();
  }
  set text(text: string) {
    if (this.typed === undefined) this.edit.renew(() => {}); // it may have been read again
    this.typed = text === this.stored() ? undefined : text;
  }

  async save(send: (edit: Edit) => Promise<unknown>): Promise<void> {
    await send(this.edit);
    this.typed = undefined;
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
    this.notes = new TypedText(page, 'typed_notes', () => this.record.notes);
    this.note = new TypedText(page, 'typed_note');
  }

  /** As the list has it now: it follows what is done in this sheet. */
  get record(): ProspectRecord {
    const { list, opened } = this.page.props;
    const listed = list.recordOf(opened.id) ?? opened;
    return listed.isWhole ? listed : (this.whole ?? listed);
  }

  async start(): Promise<void> {
    this.page.onClose(onProspectAction((detail) => detail.prospect.id === this.record.id && this.applyDetail(detail)));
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
    return this.note.save((edit) => edit.add(post, { body }));
  }
}
