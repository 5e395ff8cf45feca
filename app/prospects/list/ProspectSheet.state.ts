import { isObject, type Json, toObjects } from '../../../common/json';
import type { Channel } from '../../../common/phones';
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
  /** Notes that were typed and not saved, by the field and the prospect's id. */
  readonly drafts: Map<string, string>;
  recordOf(id: number | undefined): ProspectRecord | undefined;
  contact(record: ProspectRecord, channel: Channel, follow?: (detail: Json) => void): Promise<void>;
  recordOutcome(record: ProspectRecord): Promise<void>;
  openProspectDetail(id: number | undefined): Promise<void>;
  editProspectInfo(record: ProspectRecord): Promise<void>;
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
  private readonly edit: Edit;

  constructor(readonly page: Page<ProspectSheetProps>) {
    this.history = new Loading(page);
    this.edit = new Edit(() => ({ notes: this.notesDraft.trim() }));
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

  /** Text that was not saved is there again when the sheet is opened the next time. */
  get notesDraft(): string {
    return this.page.props.list.drafts.get(`notes ${this.record.id}`) ?? this.record.notes;
  }
  set notesDraft(text: string) {
    const { drafts } = this.page.props.list;
    const { id, notes } = this.record;
    if (!drafts.has(`notes ${id}`)) drafts.set(`notes before ${id}`, notes);
    if (text === notes) drafts.delete(`notes ${id}`);
    else drafts.set(`notes ${id}`, text);
  }

  async saveSheetNotes(): Promise<boolean> {
    const { id = 0, notes } = this.record;
    const { drafts } = this.page.props.list;
    this.edit.resume({ ...this.edit.kept, was: { notes: drafts.get(`notes before ${id}`) ?? notes } });
    const saved = await this.savingNote.run(() => this.edit.send((changes) => saveProspect(changes, id)));
    if (saved) drafts.delete(`notes ${id}`);
    return saved;
  }

  async addActivityNote(text: string): Promise<void> {
    const { drafts } = this.page.props.list;
    const { id } = this.record;
    // The text that was not sent outlives this sheet, so its id does, too.
    const edit = new Edit();
    const kept = drafts.get(`note edit ${id}`);
    if (kept) edit.resume(JSON.parse(kept));
    const adding = edit.add((note) => postProspectActivity({ action: 'note', id, ...note }), { body: text });
    drafts.set(`note edit ${id}`, JSON.stringify(edit.kept));
    this.applyDetail(await adding);
    drafts.delete(`note edit ${id}`);
  }
}
