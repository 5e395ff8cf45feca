import { makeAutoObservable, reaction } from 'mobx';
import { dayOf } from '../../../common/clock';
import type { Json } from '../../../common/json';
import { apiClient } from '../../core/api';
import { Draft } from '../../core/Draft';
import { Edit } from '../../core/Edit';
import { textOf } from '../../core/language';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { unanswered } from '../../core/saves';
import { onSeenAgain } from '../../core/seenAgain';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { today } from '../../core/today';
import { unsentTo } from '../../core/unsent';
import { preferences } from '../../platform/preferences';
import { setDoneToday } from '../../services/reminders';

const elsewhere = {
  am: 'በሌላ ቦታ፦ {now}',
  en: 'Elsewhere: {now}',
  om: 'Bakka biraatti: {now}',
  ti: 'ኣብ ካልእ ቦታ፦ {now}',
};
const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

const only = <Fields extends object>(fields: Partial<Fields>, isMeant: (field: keyof Fields) => boolean) =>
  Object.fromEntries(Object.entries(fields).filter(([field]) => isMeant(field as keyof Fields))) as Partial<Fields>;

/** Of a report that is not sent yet, on the phone. */
interface Kept<Fields> {
  entered?: Partial<Fields>;
  began?: Partial<Fields>;
  edit?: Edit['kept'];
}

/**
 * A day's report while it is filled in: what the server has of it, and over that what was entered here and is not sent
 * yet. The latter stays on this phone, for that member and day, until the server has taken it.
 */
export class ReportForm<Fields extends object> {
  day = today();
  /** The server has a report of that day. */
  isSent = false;
  readonly loading: Loading;
  readonly saving = new Saving();
  private stored: Fields;
  entered: Partial<Fields> = {};
  /** What stood in those fields when the member began to change them. */
  private began: Partial<Fields> = {};
  private edit: Edit;

  constructor(
    private readonly page: Page<any, true>,
    private readonly name: string,
    private readonly blank: () => Fields,
    /** Reads a day's report from the server; nothing when there is none. */
    private readonly read: (day: string) => Promise<Fields | undefined>,
    /** What is sent of them, by the server's names. */
    private readonly toRecord: (fields: Fields) => Json,
    /** It is known that the server has no report of that day and should have one. */
    private readonly isMissed: (day: string) => boolean = () => false,
  ) {
    this.stored = blank();
    this.edit = new Edit(() => toRecord(this.fields));
    this.loading = new Loading(page);
    makeAutoObservable<this, 'page' | 'name' | 'blank' | 'read' | 'toRecord' | 'isMissed' | 'edit'>(
      this,
      { page: false, name: false, blank: false, read: false, toRecord: false, isMissed: false, edit: false },
      { autoBind: true },
    );
  }

  start() {
    this.page.beforeBack = () => staysWhileSaving(this.saving);
    // A form that is left open overnight is for the new day, unless something is still to be sent for the old one.
    this.page.onClose(reaction(today, (now, before) => this.day === before && !this.isChanged && void this.open(now)));
    // Meanwhile the same day's report may have been sent from another phone.
    onSeenAgain(this.page, () => this.saving.busy || this.load());
    return this.open(today());
  }

  async open(day: string): Promise<void> {
    // What is being sent belongs to the day that is open, and so does the answer.
    if (this.saving.busy) return;
    const known = JSON.parse(preferences.text(this.knownKey) ?? '{}');
    const isSent = known.day === day;
    Object.assign(this, { day, stored: { ...this.blank(), ...(isSent && known.report) }, isSent });
    Object.assign(this.loading, { done: false, error: '' });
    this.saving.error = '';
    this.edit = new Edit(() => this.toRecord(this.fields));
    // What is on its way since the last start is shown as well.
    const draft = this.draft(day);
    const { entered = {}, began = {}, edit } = draft.read() ?? unanswered.draftOf<Kept<Fields>>(draft.key) ?? {};
    Object.assign(this, { entered, began });
    if (edit) this.edit.resume(edit);
    await this.load();
  }

  async load(): Promise<void> {
    const { day } = this;
    await this.loading.run(
      () => this.read(day),
      (stored) => this.take(stored),
    );
  }

  private take(stored: Fields | undefined) {
    this.isSent = stored !== undefined;
    this.stored = stored ?? this.blank();
    this.remember(this.entered);
    if (this.day !== today()) return;
    if (stored) preferences.set(this.knownKey, JSON.stringify({ day: this.day, report: stored }));
    else preferences.remove(this.knownKey);
  }

  get fields(): Fields {
    return { ...this.stored, ...this.entered };
  }
  /** Something is entered that the server does not have. */
  get isChanged(): boolean {
    return Object.keys(this.entered).length > 0;
  }
  /** What the server does not have yet is being sent, or was before the app was ended. */
  get isOnItsWay(): boolean {
    const { saving, edit, fields, stored, toRecord } = this;
    const [now, before] = [toRecord(fields), toRecord(stored)];
    const sent = unsentTo('/v1/', { client_id: edit.clientId }).at(-1);
    const isSent = (name: string) => same(now[name], before[name]) || same(now[name], sent?.[name]);
    return saving.busy || (sent !== undefined && Object.keys(now).every(isSent));
  }
  /** There is something to show: the day's report, or at least the room to write one. */
  get isOpen(): boolean {
    return this.isSent || this.isReady;
  }
  /** Nothing is entered while the day's report is still on its way; without the server it is put upon it later. */
  get isReady(): boolean {
    return this.loading.done || this.loading.error !== '';
  }

  /** Today's report as the server had it last: it is there at once, and is not written anew while an answer takes long. */
  private get knownKey(): string {
    return `${this.name}_known_${apiClient.currentUser?.id ?? 0}`;
  }

  private draft(day = this.day) {
    return new Draft<Kept<Fields>>(`${this.name}_draft`, day);
  }
  /** Yesterday, when its report was forgotten, or begun and never sent: nobody looks for that by themselves. */
  get leftBehind(): string | undefined {
    const yesterday = dayOf(new Date(Date.now() - 86_400_000));
    if (this.day !== today()) return undefined;
    return this.draft(yesterday).read() || this.isMissed(yesterday) ? yesterday : undefined;
  }

  /** Nothing is entered any more where `undefined` stands. */
  enter(changes: Partial<Fields>) {
    this.remember({ ...this.entered, ...changes }, this.edit.isUnanswered);
  }

  /** What is as the server has it needs no remembering, unless that `mayDiffer`: something else may have arrived there. */
  private remember(entered: Partial<Fields>, mayDiffer = false) {
    const { stored } = this;
    const known = { ...stored, ...this.began };
    this.entered = only(
      entered,
      (field) => entered[field] !== undefined && (mayDiffer || !same(entered[field], stored[field])),
    );
    this.began = only(known, (field) => field in this.entered);
    this.keep();
  }
  private keep() {
    const { entered, began, edit } = this;
    if (this.isChanged) this.draft().keep({ entered, began, edit: edit.kept });
    else this.draft().forget();
  }

  /** What another phone has made meanwhile of a field that was changed here, in words. */
  elsewhere(field: keyof Fields): string | undefined {
    const { stored, began, toRecord } = this;
    // What stands there after a lost answer may be the member's own.
    if (!(field in this.entered) || this.edit.isUnanswered) return undefined;
    // As the server reads them: "20" is the stored 20.0.
    const isAsBegun = same(toRecord({ ...stored, [field]: began[field] }), toRecord(stored));
    return isAsBegun ? undefined : textOf(elsewhere, { now: String(stored[field] || '–') });
  }

  /** What the server has added to the day since it was read. */
  learn(added: Partial<Fields>) {
    this.stored = { ...this.stored, ...added };
  }

  /**
   * Sends what was changed here; `post` gives the report back as it is stored. Nothing is sent over a report that has not
   * been read. Sent again after a lost answer it is another call: the other phone may have sent the day meanwhile. True
   * when the server has taken it.
   */
  async send(post: (changes: Json) => Promise<Fields>): Promise<boolean> {
    const { day, entered, edit, toRecord } = this;
    if (!this.loading.done || this.saving.busy) return false;
    const was = toRecord({ ...this.stored, ...this.began });
    edit.resume({ ...edit.kept, was });
    // All of it: a new day is stored as it is shown, also where nothing was touched.
    const shown = toRecord(this.fields);
    let stored: Fields | undefined;
    const isTaken = await this.saving.run(async () => {
      stored = await edit.send((changes) => post({ ...shown, ...changes, was: { ...was, ...changes.was } }));
    });
    if (!isTaken) {
      if (this.saving.status === 409) void this.load();
      this.keep();
      return false;
    }
    // What was entered meanwhile is still to be sent.
    this.entered = only(this.entered, (field) => !same(this.entered[field], entered[field]));
    this.began = {};
    this.take(stored);
    if (day === today()) void setDoneToday('daily', apiClient.currentUser?.id ?? 0);
    return true;
  }
}
