import { reaction } from 'mobx';
import { isObject, type Json, toObjects } from '../../../common/json';
import type { Channel } from '../../../common/phones';
import { EditedRecord } from '../../core/EditedRecord';
import { Loading } from '../../core/loading';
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
  readonly form: EditedRecord<{ typed: string }>;

  /** Without what is `stored` it adds something. */
  constructor(page: Page<ProspectSheetProps>, name: string, stored?: () => string) {
    this.form = new EditedRecord(
      () => ({ typed: stored?.() ?? '' }),
      ({ typed }) => ({ notes: typed.trim() }),
    );
    this.form.keepOn(page, { name: `${name}_${page.props.opened.id}`, outlives: () => true }, !stored);
  }

  get text(): string {
    return this.form.fields.typed;
  }
  set text(typed: string) {
    this.form.enter({ typed });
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
    this.page.onClose(reaction(() => this.record.notes, this.notes.form.renew, { fireImmediately: true }));
    await this.loadHistory();
  }
  async loadHistory(): Promise<void> {
    await this.history.run(() => fetchProspectActivity(this.record.id ?? 0), this.applyDetail);
  }
  applyDetail({ timeline, listed }: Json): void {
    this.timeline = toObjects(timeline).slice(0, 12);
    if (isObject(listed)) this.whole = prospectFromJson(listed);
  }

  get savingNote() {
    return this.notes.form.saving;
  }
  saveSheetNotes(): Promise<boolean> {
    const { id } = this.record;
    return this.notes.form.send((changes) => saveProspect(changes, id));
  }

  async addActivityNote(body: string): Promise<void> {
    const { id } = this.record;
    const post = (note: Json) => postProspectActivity({ action: 'note', id, ...note });
    await this.note.form.edit.add(post, { body });
    this.note.text = '';
  }
}
