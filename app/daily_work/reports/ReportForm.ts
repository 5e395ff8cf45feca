import { makeAutoObservable, reaction } from 'mobx';
import { dayOf } from '../../../common/clock';
import { type Json, same } from '../../../common/json';
import { apiClient } from '../../core/api';
import { Draft } from '../../core/Draft';
import { EditedRecord } from '../../core/EditedRecord';
import { textOf } from '../../core/language';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { today } from '../../core/today';
import { unsentTo } from '../../core/unsent';
import { setDoneToday } from '../../services/reminders';

const elsewhere = {
  am: 'በሌላ ቦታ፦ {now}',
  en: 'Elsewhere: {now}',
  om: 'Bakka biraatti: {now}',
  ti: 'ኣብ ካልእ ቦታ፦ {now}',
};

interface Kind<Fields> {
  /** Under which it lies on the phone. */
  name: string;
  blank: () => Fields;
  /** Reads a day's report from the server; nothing when there is none. */
  read: (day: string) => Promise<Fields | undefined>;
  /** What is sent of it, by the server's names. */
  toRecord: (fields: Fields) => Json;
  /** It is known that the server has no report of that day and should have one. */
  isMissed?: (day: string) => boolean;
}

/** A day's report while it is filled in. What is not sent yet stays on this phone, for that member and day. */
export class ReportForm<Fields extends object> {
  day = today();
  /** The server has a report of that day. */
  isSent = false;
  readonly loading: Loading;
  private stored: Fields;
  private readonly report: EditedRecord<Fields>;
  private draft: { end(): void } | undefined = undefined;

  constructor(
    private readonly page: Page<any, true>,
    private readonly kind: Kind<Fields>,
  ) {
    this.stored = kind.blank();
    this.report = new EditedRecord(() => this.stored, kind.toRecord);
    this.loading = new Loading(page);
    makeAutoObservable<this, 'page' | 'kind'>(this, { page: false, kind: false }, { autoBind: true });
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
    this.draft?.end();
    const known = this.known.read();
    const isSent = known?.day === day;
    Object.assign(this, { day, stored: { ...this.kind.blank(), ...(isSent && known.report) }, isSent });
    Object.assign(this.loading, { done: false, error: '' });
    this.report.forget();
    this.draft = this.report.keepOn(this.page, { name: this.draftName, day, outlives: () => true });
    await this.load();
  }

  async load(): Promise<void> {
    const { day } = this;
    await this.loading.run(() => this.kind.read(day), this.take);
  }

  private take(stored: Fields | undefined) {
    this.isSent = stored !== undefined;
    this.stored = stored ?? this.kind.blank();
    this.report.enter({}, false);
    // After a lost answer, all of it may have arrived: "20" stands there as "20.0".
    const [now, there] = [this.fields, this.stored].map(this.kind.toRecord);
    if (stored && this.report.edit.isUnanswered && same(now, there)) this.report.forget();
    if (this.day !== today()) return;
    if (stored) this.known.keep({ day: this.day, report: stored });
    else this.known.forget();
  }

  get saving() {
    return this.report.saving;
  }
  get fields(): Fields {
    return this.report.fields;
  }
  get entered(): Partial<Fields> {
    return this.report.entered;
  }
  /** Something is entered that the server does not have. */
  get isChanged(): boolean {
    return this.report.isChanged;
  }
  enter(changes: Partial<Fields>) {
    this.report.enter(changes);
  }
  /** What the server does not have yet is being sent, or was before the app was ended. */
  get isOnItsWay(): boolean {
    const { saving, edit } = this.report;
    return saving.busy || (unsentTo('/v1/', { client_id: edit.clientId }).length > 0 && !edit.hasMore);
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
  private get known() {
    return new Draft<{ day: string; report: Fields }>(`${this.kind.name}_known`);
  }

  private get draftName(): string {
    return `${this.kind.name}_draft`;
  }
  private draftOf(day: string) {
    return new Draft(this.draftName, day);
  }
  /** Yesterday, when its report was forgotten, or begun and never sent: nobody looks for that by themselves. */
  get leftBehind(): string | undefined {
    const yesterday = dayOf(new Date(Date.now() - 86_400_000));
    if (this.day !== today()) return undefined;
    return this.draftOf(yesterday).read() || this.kind.isMissed?.(yesterday) ? yesterday : undefined;
  }

  /** What another phone has made meanwhile of a field that was changed here, in words. */
  elsewhere(field: keyof Fields): string | undefined {
    const { stored, report } = this;
    const { toRecord } = this.kind;
    // What stands there after a lost answer may be the member's own.
    if (!(field in report.entered) || report.edit.isUnanswered) return undefined;
    // As the server reads them: "20" is the stored 20.0.
    const isAsBegun = same(toRecord({ ...stored, [field]: report.began[field] }), toRecord(stored));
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
    const { day, report, stored } = this;
    const { toRecord } = this.kind;
    if (!this.loading.done || this.saving.busy) return false;
    // All of it: a new day is stored as it is shown, also where nothing was touched.
    const [shown, was] = [toRecord(report.fields), toRecord({ ...stored, ...report.began })];
    // A draft knows how the day stood when it was written.
    report.edit.resume({ ...report.edit.kept, was });
    const postAll = (changes: Json) => post({ ...shown, ...changes, was: { ...was, ...changes.was } });
    const isTaken = await report.send(postAll, this.take);
    if (!isTaken && this.saving.status === 409) void this.load();
    if (isTaken && day === today()) void setDoneToday('daily', apiClient.currentUser?.id ?? 0);
    return isTaken;
  }
}
