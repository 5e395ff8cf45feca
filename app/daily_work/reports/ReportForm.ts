import { makeAutoObservable, reaction } from 'mobx';
import { dayOf } from '../../../common/clock';
import { apiClient } from '../../core/api';
import { Draft } from '../../core/Draft';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { today } from '../../core/today';
import { onLifeCycle } from '../../platform/lifeCycle';
import { preferences } from '../../platform/preferences';
import { setDoneToday } from '../../services/reminders';

const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * A day's report while it is filled in: what the server has of it, and over that what was entered here and is not sent
 * yet. The latter stays on this phone, for that member and day, until the server has taken it.
 */
export class ReportForm<Fields extends object> {
  day = '';
  /** The server has a report of that day. */
  isSent = false;
  /** The answer takes long: the form is shown already, and what is entered waits for it. */
  isLate = false;
  readonly loading: Loading;
  readonly saving = new Saving();
  private stored: Fields;
  private entered: Partial<Fields> = {};

  constructor(
    private readonly page: Page<any, true>,
    private readonly name: string,
    private readonly blank: () => Fields,
    /** Reads a day's report from the server; nothing when there is none. */
    private readonly read: (day: string) => Promise<Fields | undefined>,
    /** It is known that the server has no report of that day and should have one. */
    private readonly isMissed: (day: string) => boolean = () => false,
  ) {
    this.stored = blank();
    this.loading = new Loading(page);
    makeAutoObservable<this, 'page' | 'name' | 'blank' | 'read' | 'isMissed'>(
      this,
      { page: false, name: false, blank: false, read: false, isMissed: false },
      { autoBind: true },
    );
  }

  start() {
    this.page.beforeBack = () => staysWhileSaving(this.saving);
    // A form that is left open overnight is for the new day, unless something is still to be sent for the old one.
    this.page.onClose(reaction(today, (now, before) => this.day === before && !this.isChanged && void this.open(now)));
    // Meanwhile the same day's report may have been sent from another phone.
    this.page.onClose(onLifeCycle((state) => state === 'resumed' && !this.saving.busy && void this.load()));
    return this.open(today());
  }

  async open(day: string): Promise<void> {
    // What is being sent belongs to the day that is open, and so does the answer.
    if (this.saving.busy) return;
    const known = JSON.parse(preferences.text(this.knownKey) ?? '{}');
    const isSent = known.day === day;
    Object.assign(this, { day, stored: { ...this.blank(), ...(isSent && known.report) }, isSent, isLate: false });
    Object.assign(this.loading, { done: false, error: '' });
    this.saving.error = '';
    this.entered = this.draft(day).read() ?? {};
    await this.load();
  }

  async load(): Promise<void> {
    const { day } = this;
    const late = setTimeout(() => day === this.day && (this.isLate = true), 3000);
    await this.loading.run(
      () => this.read(day),
      (stored) => this.take(stored),
    );
    clearTimeout(late);
  }

  private take(stored: Fields | undefined) {
    this.isSent = stored !== undefined;
    this.stored = stored ?? this.blank();
    this.remember(this.entered, true);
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
  /** There is something to show: the day's report, or at least the room to write one. */
  get isOpen(): boolean {
    return this.isSent || this.loading.done || this.loading.error !== '' || this.isLate;
  }

  /** Today's report as the server had it last: it is there at once, and is not written anew while an answer takes long. */
  private get knownKey(): string {
    return `${this.name}_known_${apiClient.currentUser?.id ?? 0}`;
  }

  private draft(day = this.day) {
    return new Draft<Partial<Fields>>(`${this.name}_draft`, day);
  }
  /** Yesterday, when its report was forgotten, or begun and never sent: nobody looks for that by themselves. */
  get leftBehind(): string | undefined {
    const yesterday = dayOf(new Date(Date.now() - 86_400_000));
    if (this.day !== today()) return undefined;
    return this.draft(yesterday).read() || this.isMissed(yesterday) ? yesterday : undefined;
  }

  enter(changes: Partial<Fields>) {
    this.remember({ ...this.entered, ...changes }, this.loading.done);
  }

  /** What is as the server has it needs no remembering, once that is known. */
  private remember(entered: Partial<Fields>, isKnown: boolean) {
    const fields = Object.entries(entered) as [keyof Fields, unknown][];
    const open = fields.filter(([field, value]) => !isKnown || !same(value, this.stored[field]));
    this.entered = Object.fromEntries(open) as Partial<Fields>;
    if (this.isChanged) this.draft().keep(this.entered);
    else this.draft().forget();
  }

  /** What the server has added to the day since it was read. */
  learn(added: Partial<Fields>) {
    this.stored = { ...this.stored, ...added };
  }

  /** Nothing is sent over a report that has not been read. True when the server has taken it. */
  async send(post: (fields: Fields) => Promise<unknown>): Promise<boolean> {
    const { day, fields } = this;
    if (!this.loading.done || !(await this.saving.run(() => post(fields)))) return false;
    // What was entered meanwhile is still to be sent.
    this.take(fields);
    if (day === today()) void setDoneToday('daily', apiClient.currentUser?.id ?? 0);
    return true;
  }
}
