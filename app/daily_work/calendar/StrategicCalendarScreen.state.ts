import { makeAutoObservable, observableRef, reaction } from 'mobx';
import { wallClock } from '../../../common/clock';
import { dateText } from '../../../common/dates';
import { ApiException } from '../../core/api';
import { monthName } from '../../core/dayNames';
import { Edit } from '../../core/Edit';
import { toEthiopianDate } from '../../core/ethiopianDates';
import { keepForm } from '../../core/keepForm';
import { readAgain } from '../../core/lastAnswers';
import { Loading, messageOf } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { today } from '../../core/today';
import { tappedAt } from '../../core/unsent';
import { newEntryDraft, showCalendarEditorSheet } from './CalendarEditorSheet';
import { type CalendarEvent, calendarService, isAutoEntry } from './calendarService';
import { calendarText, eventKindLabel } from './StrategicCalendarScreen.texts';

/** The day that it is by the phone's clock, as all days here. Views that read it follow when the next one begins. */
export function phoneDay(): string {
  void today();
  return dateText(new Date());
}
const monthOf = (day: string) => day.slice(0, 7);
/** A month's day by its number; 0 and 32 lie in the months before and after. */
const dayIn = (month: string, number: number) => {
  const [year = 0, place = 1] = month.split('-').map(Number);
  return new Date(year, place - 1, number, 12);
};
const lengthOf = (month: string) => 32 - dayIn(month, 32).getDate();
const gregorianMonth = (month: string) => `${monthName(dayIn(month, 1))} ${month.slice(0, 4)}`;

/** The days of whole weeks, from the Sunday before a month begins to the Saturday after it ends. */
export function monthGridDays(month: string): string[] {
  const before = dayIn(month, 1).getDay();
  const weeks = Math.ceil((before + lengthOf(month)) / 7);
  return Array.from({ length: weeks * 7 }, (_, place) => dateText(dayIn(month, place + 1 - before)));
}

/** A month's entries as last read. */
class CalendarMonth {
  events: CalendarEvent[] = [];
  readonly loading: Loading;

  constructor(
    page: Page,
    private readonly month: string,
  ) {
    this.loading = new Loading(
      page,
      (error) => `${calendarText('failed', { month: gregorianMonth(month) })} ${messageOf(error)}`,
    );
    makeAutoObservable(this, { events: observableRef });
  }

  load() {
    const { month } = this;
    // Abroad, a month has hours that belong to another one in Addis Ababa.
    const ends = [dayIn(month, 1).setHours(0), dayIn(month, lengthOf(month)).setHours(23, 59)];
    const months = [...new Set(ends.map((at) => monthOf(wallClock(new Date(at)))))];
    const { listCalendarEvents, fetchAutoEvents } = calendarService;
    const ask = () =>
      Promise.all([listCalendarEvents, fetchAutoEvents].flatMap((read) => months.map((each) => read(each))));
    const keep = (answers: CalendarEvent[][]) => {
      this.events = answers.flat().filter(({ date }) => monthOf(date) === month);
    };
    return readAgain(this.loading, `/v1/calendar/?${month}`, keep, ask);
  }
}

export class StrategicCalendarScreenState {
  /** Whose days stand large; the grid keeps the Gregorian months. */
  mode: 'Gregorian' | 'Ethiopian' = 'Gregorian';
  selectedDay: string;
  /** "2026-03" */
  focusedMonth: string;
  /** What was typed into a new entry stays until it is saved. */
  draft = newEntryDraft();
  private readonly edit = new Edit(() => ({ ...this.draft }));
  private readonly months = new Map<string, CalendarMonth>();

  /** Notifications lead to the day of their entry. */
  constructor(readonly page: Page<{ day?: string | undefined; entryId?: number | undefined }>) {
    this.selectedDay = page.props.day ?? phoneDay();
    this.focusedMonth = monthOf(this.selectedDay);
  }

  async start() {
    onSeenAgain(this.page, this.loadCalendarMonth);
    keepForm(this.page, { name: 'calendar_entry', edit: this.edit, state: this, fields: ['draft', 'draftDay'] });
    // Left open over night, it doesn't go on writing to yesterday.
    this.page.onClose(
      reaction(phoneDay, (day, yesterday) => {
        if (this.selectedDay !== yesterday) return;
        if (this.focusedMonth === monthOf(yesterday)) this.focusedMonth = monthOf(day);
        this.selectDay(day);
      }),
    );
    const { entryId } = this.page.props;
    // Its leader may have taken it back.
    const entry = entryId ? await calendarService.fetchCalendarEvent(entryId).catch(() => undefined) : undefined;
    if (entry) {
      this.selectedDay = entry.date;
      this.focusedMonth = monthOf(entry.date);
    }
    void this.loadCalendarMonth();
  }

  private get isWriting(): boolean {
    return `${this.draft.title}${this.draft.description}`.trim() !== '';
  }
  /** The day that a begun entry is for. It is chosen again with the draft, unless it has passed or another was asked for. */
  get draftDay(): string | undefined {
    return this.isWriting ? this.selectedDay : undefined;
  }
  set draftDay(day: string | undefined) {
    if (!day || day < phoneDay() || this.page.props.day) return;
    this.selectedDay = day;
    this.focusedMonth = monthOf(day);
  }

  get focused(): CalendarMonth | undefined {
    return this.months.get(this.focusedMonth);
  }
  /** The month of the chosen day, which may be another. */
  get selected(): CalendarMonth | undefined {
    return this.months.get(monthOf(this.selectedDay));
  }
  get monthTitle(): string {
    if (this.mode === 'Gregorian') return gregorianMonth(this.focusedMonth);
    // A Gregorian month begins in one Ethiopian month and ends in the next.
    const first = toEthiopianDate(dayIn(this.focusedMonth, 1));
    const last = toEthiopianDate(dayIn(this.focusedMonth, lengthOf(this.focusedMonth)));
    const year = first.year === last.year ? '' : ` ${first.year}`;
    return `${first.monthName}${year} – ${last.monthName} ${last.year}`;
  }
  get busy(): boolean {
    return [this.focused, this.selected].some((month) => month?.loading.busy);
  }

  eventsOfDay(day: string): CalendarEvent[] {
    const events = this.months.get(monthOf(day))?.events.filter(({ date }) => date === day) ?? [];
    return events.sort((one, other) => one.time.localeCompare(other.time));
  }
  isDone({ id, completed }: CalendarEvent): boolean {
    return tappedAt('/v1/calendar/update.php', { id }).at(-1)?.fields.completed ?? completed;
  }
  isActiveReminder(event: CalendarEvent): boolean {
    return event.reminder && !this.isDone(event);
  }
  get activeReminders(): number {
    return this.focused?.events.filter(this.isActiveReminder).length ?? 0;
  }

  /** Reads the month shown, and that of the chosen day where it is another. */
  async loadCalendarMonth() {
    const wanted = new Set([this.focusedMonth, monthOf(this.selectedDay)]);
    await Promise.all([...wanted].map((month) => this.load(month)));
  }
  private load(month: string) {
    if (!this.months.has(month)) this.months.set(month, new CalendarMonth(this.page, month));
    return this.months.get(month)?.load();
  }

  private showMonth(date: Date) {
    this.focusedMonth = monthOf(dateText(date));
    void this.load(this.focusedMonth);
  }
  showPreviousCalendarMonth() {
    this.showMonth(dayIn(this.focusedMonth, 0));
  }
  showNextCalendarMonth() {
    this.showMonth(dayIn(this.focusedMonth, 32));
  }

  selectDay(day: string) {
    this.selectedDay = day;
    if (!this.selected) void this.load(monthOf(day));
  }
  selectDayAndAdd(day: string) {
    this.selectDay(day);
    return this.openCalendarAddSheet();
  }

  async openCalendarAddSheet() {
    const added = await showCalendarEditorSheet(this, this.draft, this.edit);
    if (!added) return;
    this.draft = newEntryDraft();
    this.keep(added);
    this.tell(calendarText('added', { title: added.title }));
  }

  /** Shows at once what the server has accepted; the reading that follows knows the rest. */
  private keep(event: CalendarEvent) {
    const month = this.months.get(monthOf(event.date));
    if (!month) return;
    const known = month.events.some(({ id }) => id === event.id);
    month.events = known ? month.events.map((each) => (each.id === event.id ? event : each)) : [...month.events, event];
    void month.load();
  }

  private drop(event: CalendarEvent) {
    const month = this.months.get(monthOf(event.date));
    if (month) month.events = month.events.filter(({ id }) => id !== event.id);
    void month?.load();
  }

  async removeCalendarEntry(event: CalendarEvent) {
    try {
      await calendarService.deleteCalendarEvent(event.id);
    } catch (error) {
      return this.tell(`${calendarText('not_deleted')} ${messageOf(error)}`);
    }
    this.drop(event);
    if (!this.page.shown) return;
    showFloatingSnack(calendarText('deleted', { title: event.title }), {
      seconds: 6,
      action: { label: calendarText('undo'), run: () => this.restore(event) },
    });
  }
  private async restore(event: CalendarEvent) {
    try {
      const again = await calendarService.createCalendarEvent(event);
      this.keep(event.completed ? await calendarService.toggleCalendarEvent(again.id, true) : again);
    } catch (error) {
      this.tell(`${calendarText('not_created')} ${messageOf(error)}`);
    }
  }

  async toggleCalendarEntryDone(event: CalendarEvent) {
    if (isAutoEntry(event)) return this.tellSource(event);
    const { id } = event;
    const completed = this.isDone(event);
    try {
      this.keep(await calendarService.toggleCalendarEvent(id, !completed));
    } catch (error) {
      this.tell(`${calendarText('not_updated')} ${messageOf(error)}`);
      // Another phone has deleted it, or its leader has taken it back.
      if (error instanceof ApiException && error.statusCode === 404) this.drop(event);
    }
  }

  /** Automatic entries are changed where they came from. */
  private tellSource(event: CalendarEvent) {
    const open = sourcePages[event.source];
    showFloatingSnack(calendarText('comes_by_itself', { kind: eventKindLabel(event.source) }), {
      ...(open && { action: { label: calendarText('open'), run: () => open(event.linkId) } }),
    });
  }
  openSource({ source, linkId }: CalendarEvent) {
    return sourcePages[source]?.(linkId);
  }

  private tell(message: string) {
    if (this.page.shown) showFloatingSnack(message);
  }
}

const openProspect = (id: number) => navigator.push('prospects/ProspectDetailScreen', { id });
/** Where automatic entries of a kind are changed. */
const sourcePages: Record<string, ((id: number) => unknown) | undefined> = {
  appointment: openProspect,
  followup: openProspect,
  live: (sessionId) => navigator.push('calls/LiveRoomScreen', { sessionId }),
  ticket: () => navigator.push('events/MyTicketsScreen'),
};
