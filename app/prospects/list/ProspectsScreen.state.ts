import { when } from 'mobx';
import { toIntOrZero, toObject } from '../../../common/json';
import { plainSpelling } from '../../../common/letters';
import { type Channel, phoneIncludes, phoneMatchKey } from '../../../common/phones';
import { apiGet } from '../../core/api';
import { Draft } from '../../core/Draft';
import { isToday } from '../../core/dates';
import { Loading } from '../../core/loading';
import { loadPart } from '../../core/loadPart';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { relativeTimeText } from '../../core/relativeTimes';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { today } from '../../core/today';
import { contactProspect } from '../contacting';
import type { ProspectPrefill } from '../prefill';
import {
  fetchProspects,
  lastOwnProspects,
  newProspect,
  onProspectAction,
  openOwnProspects,
  type ProspectRecord,
  prospectFromJson,
} from '../prospects';
import { type FilterKey, filterKeys, filters, inListOrder, inOrderOfTime, type QueueKey, queues } from './filters';
import { lateText, listText } from './ProspectsScreen.texts';

const sheets = () => loadPart(() => import('./sheets'));

export class ProspectsScreenState {
  filterKey: FilterKey = 'all';
  searchText = '';
  /** Calls and messages of this day; unknown until the server has told. */
  contactedToday: number | undefined;
  /** When the member last came to the list: what its cards call late, today or tomorrow holds from then on. */
  seenAt = Date.now();
  readonly loading: Loading;
  private readonly pastedDraft = new Draft<{ text: string }>('pasted_prospects');
  private pasted = this.pastedDraft.read()?.text ?? '';

  /** Notifications lead to the prospect that they are about. */
  constructor(readonly page: Page<{ prospectId?: number | undefined }>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    // The day may have changed, and others may have written meanwhile.
    onSeenAgain(this.page, this.reloadProspects);
    this.page.onClose(onProspectAction(this.loadContactedToday));
    await this.loading.run(openOwnProspects, () => void this.loadContactedToday());
    const { prospectId } = this.page.props;
    if (!prospectId) return;
    await when(() => this.isWhole || this.recordOf(prospectId) !== undefined);
    const record = this.recordOf(prospectId);
    if (record && this.page.shown) await this.openProspectSheet(record);
  }

  async reloadProspects(): Promise<void> {
    this.seenAt = Date.now();
    void this.loadContactedToday();
    await this.loading.run(fetchProspects, () => {});
  }

  async loadContactedToday(): Promise<void> {
    const queue = await apiGet('/v1/prospect/activity.php', { action: 'today' }).catch(() => undefined);
    if (!queue) return;
    const done: unknown[] = Object.values(toObject(queue.done_today));
    this.contactedToday = done.reduce<number>((sum, count) => sum + toIntOrZero(count), 0);
  }

  /** Everybody, in the list's order. */
  get records(): ProspectRecord[] {
    void today(); // whose day it is stands first
    return inListOrder(lastOwnProspects().rows.map(prospectFromJson));
  }
  /** False while the rest of a long list is on its way. */
  get isWhole(): boolean {
    return lastOwnProspects().whole;
  }
  recordOf(id: number | undefined): ProspectRecord | undefined {
    return this.records.find((record) => record.id === id);
  }

  get counts(): Record<FilterKey, number> {
    const count = (key: FilterKey) => this.records.filter(filters[key]).length;
    return Object.fromEntries(filterKeys.map((key) => [key, count(key)])) as Record<FilterKey, number>;
  }

  get addedToday(): number {
    return this.records.filter(({ createdAt }) => isToday(createdAt)).length;
  }

  /** What the quick-add card holds; it stays until a prospect was made of it, and of several people the others stay. */
  get pasteText(): string {
    return this.pasted;
  }
  set pasteText(text: string) {
    this.pasted = text;
    if (text) this.pastedDraft.keep({ text });
    else this.pastedDraft.forget();
  }

  get isFiltered(): boolean {
    return this.filterKey !== 'all' || this.searchText !== '';
  }
  /** The records that the search and the filter leave. */
  get shownRecords(): ProspectRecord[] {
    const { filterKey, records } = this;
    const filtered = filterKey === 'all' ? records : inOrderOfTime(records.filter(filters[filterKey]), filterKey);
    const sought = plainSpelling(this.searchText);
    if (!sought) return filtered;
    return filtered.filter(({ searchText, phone }) => searchText.includes(sought) || phoneIncludes(phone, sought));
  }
  /** Done while the keyboard opens, so that the first letter need not wait for it. */
  prepareSearch(): number {
    return this.records.reduce((length, { searchText }) => length + searchText.length, 0);
  }
  clearProspectFilters(): void {
    this.filterKey = 'all';
    this.searchText = '';
  }

  contact(record: ProspectRecord, channel: Channel): Promise<void> {
    return contactProspect(this.page, record, channel);
  }

  async recordOutcome({ id = 0, fullName }: ProspectRecord): Promise<void> {
    await (await sheets())?.showOutcomeSheet(id, fullName);
  }

  async openProspectSheet(record: ProspectRecord): Promise<void> {
    const next = await (await sheets())?.showProspectSheet(this, record);
    await next?.();
  }

  async openProspectDetail(id: number | undefined): Promise<void> {
    if (id) await navigator.push('prospects/ProspectDetailScreen', { id });
  }

  async editProspectInfo(prospect: ProspectRecord): Promise<void> {
    await navigator.push('prospects/ProspectFormScreen', { prospect });
  }

  /** The form's last step may ask for the next one at once. */
  async openProspectForm(prefill?: ProspectPrefill): Promise<void> {
    const whole = this.pasteText;
    // The first one is in the form, also when the phone ends the app there.
    if (prefill?.rest !== undefined) this.pasteText = prefill.rest;
    const next: unknown = await navigator.push('prospects/ProspectFormScreen', { prefill });
    // Who was in the list already needs no second look.
    if (!next && !prefill?.duplicate.mine) this.pasteText = whole;
    if (!next || !this.page.shown) return;
    if (next === 'pasted') await this.addProspect(true);
    if (next === 'contact') await this.addProspectFromContact();
    if (next === 'manual') await this.openProspectForm();
  }

  async addProspectFromContact(): Promise<void> {
    // The phone opens its contacts only right after a tap: this has come with the sheet or the form where that was.
    const part = await loadPart(() => import('../prefill'));
    try {
      const prefill = await part?.prefillFromContact();
      if (prefill && this.page.shown) await this.openProspectForm(prefill);
    } catch (error) {
      showFloatingSnack(`${listText('contact_fail')}${(error as Error).message}`);
    }
  }

  /** `reading` goes on with the next person of a pasted text. */
  async addProspect(reading = false): Promise<void> {
    if (new Draft(newProspect).read()) return void (await this.openProspectForm());
    const how = await (await sheets())?.showQuickAddSheet(this, reading);
    if (how === 'contact') await this.addProspectFromContact();
    else if (how) await this.openProspectForm(how === 'manual' ? undefined : how);
  }

  async showFilterSheet(): Promise<void> {
    await (await sheets())?.showFilters(this);
  }

  async openListMenu(): Promise<void> {
    await (await sheets())?.showListMenu(this);
  }

  /** The whole list, whatever is shown of it. */
  async exportPdf(): Promise<void> {
    if (!this.isWhole) await this.reloadProspects();
    const part = this.isWhole && (await loadPart(() => import('../exportProspectsPdf')));
    if (part) await part.exportProspectsPdf(this.records);
  }

  async showOverdueSheet(): Promise<void> {
    const overdue = this.records.filter(filters.overdue);
    const title = `⚠️ ${listText(overdue.length > 1 ? 'late_many' : 'late_one', { n: overdue.length })}`;
    const record = await (await sheets())?.showPeople(title, overdue, lateText, listText('late_follow'));
    if (record) await this.openProspectSheet(record);
  }

  /** The people behind one figure of the day's work. */
  async showQueueSheet(key: QueueKey, name: string): Promise<void> {
    const people = inOrderOfTime(this.records.filter(queues[key]), key);
    const when = ({ appointmentDate }: ProspectRecord) => appointmentDate && `⏰ ${relativeTimeText(appointmentDate)}`;
    const record = await (await sheets())?.showPeople(`${name} · ${people.length}`, people, when);
    if (record) await this.openProspectDetail(record.id);
  }

  /** Numbers that stand more than once, however they were written; `extra` counts the records that are too many. */
  get duplicates(): { numbers: number; extra: number } {
    const found = new Map<string, number>();
    for (const { phone } of this.records) {
      const key = phoneMatchKey(phone);
      if (key) found.set(key, (found.get(key) ?? 0) + 1);
    }
    const more = [...found.values()].filter((count) => count > 1);
    return { numbers: more.length, extra: more.reduce((sum, count) => sum + count - 1, 0) };
  }
  async openMergeSheet(): Promise<void> {
    await (await sheets())?.showMergeSheet();
  }
  async openFigures(): Promise<void> {
    await (await sheets())?.showFigures(this.records);
  }
  async openLinks(): Promise<void> {
    await (await sheets())?.showPresentationLinks();
  }
}
