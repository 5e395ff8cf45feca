import { reaction } from 'mobx';
import { dayOf } from '../../../common/clock';
import { dateText } from '../../../common/dates';
import { isObject, type Json, same, toObject } from '../../../common/json';
import { ApiException, apiClient } from '../../core/api';
import { combineDateAndTime, formatShortDateTime } from '../../core/dates';
import { Edit, fieldEdit, momentEdit } from '../../core/Edit';
import type { Form } from '../../core/Form';
import { keepForm } from '../../core/keepForm';
import { Loading, messageOf, Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onArrivedLate } from '../../core/seenAgain';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { today } from '../../core/today';
import { onLifeCycle } from '../../platform/lifeCycle';
import { pause } from '../../platform/pause';
import { contactProspect } from '../../prospects/contacting';
import { moveAppointment } from '../../prospects/moveAppointment';
import { onProspectAction, saveProspect, updateProspect } from '../../prospects/prospects';
import { setDoneToday } from '../../services/reminders';
import type { Moment } from '../../ui/MomentChoice';
import { calendarService } from '../calendar/calendarService';
import { type MorningCounts, nextMorning, remindOfAppointment, remindOfMorning, remindOfTask } from '../reminders';
import {
  type Agenda,
  appointmentItem,
  appointmentTick,
  asSeen,
  calendarItem,
  createTask,
  deleteTask,
  fetchAgenda,
  keptAgenda,
  type Priority,
  prospectOf,
  type Slot,
  sentTask,
  slotOf,
  slotTimes,
  type TodoItem,
  ticks,
  toggleTask,
  updateTask,
} from './items';
import { agendaText } from './TodoAgendaScreen.texts';

const day = 86_400_000;
const atAnyTime = { date: '', time: '' };

export type TodoTab = 'today' | 'upcoming' | 'done';

const tell = (message: string) => showFloatingSnack(message, { seconds: 2 });
/** The agenda is drawn before the phone plans what it reminds of. */
const drawn = () => pause(100);

/** The day's one list: own tasks, the calendar's entries, and the appointments with prospects. */
export class TodoAgendaScreenState {
  static readonly replaced = ['agenda'] as const;
  agenda: Agenda | undefined = keptAgenda.atOnce();
  /** What was completed when the list was last put in order: nothing moves under the thumb while it is ticked. */
  readonly placed = new Map<string, boolean>();
  /** Moves on every minute, so that what is overdue shows by itself. */
  now = Date.now();
  tab: TodoTab = 'today';
  kind: TodoItem['kind'] | 'all' = 'all';
  slot: Slot | 'all' = 'all';
  priority: Priority | 'all' = 'all';
  showsFilters = false;
  readonly loading: Loading;

  newTitle = '';
  /** Empty until the member chooses: then the next time of the day that is still ahead holds. */
  newWhen: Moment = atAnyTime;
  newPriority: Priority = 'normal';
  /** The key of the task that was added last, which comes into view behind all that is overdue. */
  newest = '';
  /** The member is at the new task: there is more to choose than its title. */
  isWriting = false;
  readonly adding = new Saving();
  private readonly edit = new Edit(() => {
    const { date, time } = this.newMoment;
    const due = combineDateAndTime(date, time);
    return sentTask({ title: this.newTitle.trim(), description: '', priority: this.newPriority, due });
  });

  constructor(readonly page: Page<object>) {
    this.loading = new Loading(page);
  }

  async start(): Promise<void> {
    this.keepNew();
    const timer = setInterval(() => (this.now = Date.now()), 60_000);
    this.page.onClose(() => clearInterval(timer));
    this.page.onClose(onLifeCycle((state) => state === 'resumed' && void this.loadAgenda()));
    onArrivedLate(this.page, this.loadAgenda);
    this.page.onClose(onProspectAction(({ listed }) => isObject(listed) && this.acceptProspect(listed)));
    this.page.onClose(
      reaction(() => this.morning, this.remindOfDay, {
        equals: same,
        fireImmediately: true,
        delay: 100, // once the agenda is drawn
      }),
    );
    // What was changed on another page shows when it closes.
    this.page.onClose(
      reaction(
        () => this.page.covered,
        (covered) => covered || void this.loadAgenda(),
      ),
    );
    const loaded = this.loadAgenda();
    if (!this.agenda) {
      const kept = await keptAgenda.stored();
      if (this.page.shown) this.agenda ??= kept;
    }
    await loaded;
  }

  /** A task that was begun is there again after the phone has ended the app. A day that has passed is chosen no more. */
  private keepNew() {
    const fields = ['newTitle', 'newWhen', 'newPriority'] as const;
    keepForm(this.page, { name: 'new_task', edit: this.edit, saving: this.adding, state: this, fields });
    const forgetPast = (day: string) => void (this.newWhen.date < day && this.chooseWhen({ date: '' }));
    this.page.onClose(reaction(() => dateText(new Date(this.now)), forgetPast, { fireImmediately: true }));
  }

  showTab(tab: TodoTab) {
    this.tab = tab;
    this.placed.clear();
  }

  async loadAgenda(): Promise<void> {
    const isRead = await this.loading.run(fetchAgenda, (agenda) => {
      this.placed.clear();
      this.now = Date.now();
      this.keep(agenda);
    });
    if (isRead) await drawn();
    if (!isRead || !this.page.shown) return;
    // Those of today that were planned before this phone knew of them, or never.
    for (const item of this.items) {
      const ahead = (item.due?.getTime() ?? 0) - this.now;
      if (item.completed || ahead < 0 || ahead > day) continue;
      if (item.source === 'own') remindOfTask(item);
      else if (item.row) remindOfAppointment(item.id, prospectOf(item));
    }
  }

  private keep(agenda: Agenda) {
    this.agenda = agenda;
    void keptAgenda.keep(agenda);
  }

  /** All of them, with what the member has just changed. */
  get items(): TodoItem[] {
    const tapped = ticks();
    return (this.agenda?.items ?? []).map((item) => {
      const completed = tapped.get(item.key);
      return completed === undefined ? item : { ...item, completed, completedAt: completed ? new Date() : undefined };
    });
  }

  isOverdue(item: TodoItem): boolean {
    return isLate(item, this.now);
  }

  get counts() {
    const [day, now] = [today(), this.now];
    const count = (which: (item: TodoItem) => boolean) => this.items.filter(which).length;
    const { late, ahead } = this.beyond;
    return {
      today: count((item) => !item.completed && isInTab(item, 'today', day)) + late,
      upcoming: count((item) => isInTab(item, 'upcoming', day)) + ahead,
      done: count(({ completed }) => completed) + (this.agenda?.older ?? 0),
      overdue: count((item) => isLate(item, now)) + late,
    };
  }
  private get beyond() {
    return this.agenda?.beyond ?? { late: 0, ahead: 0 };
  }

  /** Of what was due in the last seven days, how many of a hundred are done; nothing when nothing was. */
  get weekRate(): number | undefined {
    const { now } = this;
    const from = new Date(Date.parse(today()) - 6 * day).toISOString().slice(0, 10);
    const inWeek = this.items.filter((item) => {
      const { completed, completedAt } = item;
      return (completed || isLate(item, now)) && (completed && completedAt ? dayOf(completedAt) : item.day) >= from;
    });
    const done = inWeek.filter(({ completed }) => completed).length;
    return inWeek.length ? Math.round((100 * done) / inWeek.length) : undefined;
  }

  get isFiltered(): boolean {
    return [this.kind, this.slot, this.priority].some((filter) => filter !== 'all');
  }
  clearFilters() {
    this.kind = this.slot = this.priority = 'all';
  }

  get shownItems(): TodoItem[] {
    const { tab, kind, slot, priority, now } = this;
    const day = today();
    const places = new Map(this.placed);
    const placed = (item: TodoItem) => {
      const completed = places.get(item.key);
      return completed === undefined ? item : { ...item, completed };
    };
    const shown = this.items.filter(
      (item) =>
        isInTab(placed(item), tab, day) &&
        [item.kind, 'all'].includes(kind) &&
        [slotOf(item), 'all'].includes(slot) &&
        [item.priority, 'all'].includes(priority),
    );
    if (tab === 'done') return shown.sort((one, other) => timeOf(other, 0) - timeOf(one, 0)).slice(0, 60);
    const order = (item: TodoItem): [place: number, time: number] => {
      const { completed } = placed(item);
      return [completed ? 2 : isLate(placed(item), now) ? 0 : 1, timeOf(item, Number.MAX_VALUE)];
    };
    return shown
      .map((item) => ({ item, order: order(item) }))
      .sort(({ order: one }, { order: other }) => one[0] - other[0] || one[1] - other[1])
      .map(({ item }) => item);
  }

  /** What the next morning's reminder tells, and whether today's list is finished, as the server sees it. */
  get morning(): ({ at: number; done: boolean } & MorningCounts) | undefined {
    if (!this.agenda) return undefined;
    const at = nextMorning(this.now);
    const [day, morning] = [today(), dayOf(at)];
    const open = this.items.filter(({ completed }) => !completed);
    const due = open.filter((item) => item.day === morning);
    return {
      at: at.getTime(),
      open: due.length,
      appointments: due.filter(({ kind }) => kind === 'appointment').length,
      overdue: open.filter((item) => isLate(item, at.getTime())).length + this.beyond.late,
      done: !open.some((item) => item.source === 'own' && item.day && item.day <= day),
    };
  }
  private remindOfDay(morning: TodoAgendaScreenState['morning']) {
    const member = apiClient.currentUser?.id;
    if (!morning || !member) return;
    remindOfMorning(new Date(morning.at), morning);
    void setDoneToday('todo', member, morning.done);
  }

  /** Puts what the server has accepted in the item's place; without that the item is gone. */
  private accept(item: TodoItem, next?: TodoItem) {
    if (item.source === 'own') remindOfTask(next ?? { ...item, completed: true });
    if (this.agenda) {
      const items = this.agenda.items.flatMap((each) => (each.key !== item.key ? [each] : next ? [next] : []));
      this.keep({ ...this.agenda, items });
    }
    // An answer that is on its way may be older than this.
    if (this.loading.busy) void this.loadAgenda();
  }

  private acceptProspect(row: Json) {
    const next = appointmentItem(row);
    this.accept(next, next.due && prospectOf(next)?.status !== 'hold' ? next : undefined);
  }

  /** What another phone has deleted or changed shows here as soon as the server says so. */
  private async about<Answer>(asked: Promise<Answer>): Promise<Answer> {
    try {
      return await asked;
    } catch (error) {
      if (error instanceof ApiException && [404, 409].includes(error.statusCode ?? 0)) void this.loadAgenda();
      throw error;
    }
  }

  private async sendTick(item: TodoItem, completed: boolean): Promise<void> {
    if (item.source === 'own') this.accept(item, await toggleTask(item.id, completed));
    else if (item.source === 'calendar')
      this.accept(item, calendarItem(await calendarService.toggleCalendarEvent(String(item.id), completed)));
    else this.acceptProspect(await updateProspect(item.id, appointmentTick(item, completed)));
  }

  /** A tick shows at once and goes back when the server refuses. Of quick ones the last counts. */
  async toggleTodoItem(item: TodoItem): Promise<void> {
    const { key } = item;
    const completed = !item.completed;
    if (!this.placed.has(key)) this.placed.set(key, item.completed);
    try {
      await this.about(this.sendTick(item, completed));
      if (this.page.shown) tell(agendaText(completed ? 'ticked' : 'unticked'));
    } catch (error) {
      showFailure(`${item.title} — ${messageOf(error)}`, { seconds: 6 });
    }
  }

  /** What sends a new time; it throws when the server did not accept. */
  reschedule(item: TodoItem): (due: Date) => Promise<void> {
    const { id, due: appointmentDate } = item;
    const moveTask = momentEdit('due_date', item.due, (changes) => updateTask(id, changes));
    const move = moveAppointment({ id, appointmentDate });
    return async (due) => {
      if (item.source === 'own') this.accept(item, await this.about(moveTask(due)));
      else this.acceptProspect(await this.about(move(due)));
      tell(agendaText('moved', { when: formatShortDateTime(due) }));
    };
  }

  /** What moves it to tomorrow, at the same time of day. */
  postponeToTomorrow(item: TodoItem): () => Promise<void> {
    const move = this.reschedule(item);
    return () => {
      const time = item.due ?? new Date();
      const due = new Date();
      due.setDate(due.getDate() + 1);
      due.setHours(time.getHours(), time.getMinutes(), 0, 0);
      return move(due);
    };
  }

  async editTask(item: TodoItem, form: Pick<Form<object>, 'send'>): Promise<void> {
    this.accept(item, await this.about(form.send((changes) => updateTask(item.id, changes))));
    tell(agendaText('edited'));
  }

  /** What deletes a task; an appointment leaves the list because its prospect is put on hold. */
  removeTodoItem(item: TodoItem): () => Promise<void> {
    const { id, source } = item;
    const status = prospectOf(item)?.storedStatus ?? '';
    const setStatus = fieldEdit('status', status, (changes) =>
      saveProspect({ ...changes, was: { ...toObject(changes.was), ...asSeen(item) } }, id),
    );
    return async () => {
      await this.about<unknown>(source === 'own' ? deleteTask(id) : setStatus('hold'));
      this.accept(item);
      tell(agendaText(source === 'own' ? 'deleted' : 'held'));
    };
  }

  /** When the member comes back from the call, they are asked what came of it. */
  async callProspect(item: TodoItem): Promise<void> {
    const prospect = prospectOf(item);
    if (prospect) await contactProspect(this.page, prospect, 'call');
  }

  openProspect({ id }: TodoItem) {
    return navigator.push('prospects/ProspectDetailScreen', { id });
  }
  openCalendar({ due }: TodoItem) {
    return navigator.push('daily_work/StrategicCalendarScreen', { day: due && dateText(due) });
  }

  typeTitle(title: string) {
    this.newTitle = title;
    this.adding.error = '';
  }
  chooseWhen(changes: Partial<Moment>) {
    this.newWhen = { ...this.newWhen, ...changes };
  }
  choosePriority(priority: Priority) {
    this.newPriority = priority;
  }

  /** When the new task is due: as chosen, or else the next part of the day that is still ahead. */
  get newMoment(): Moment {
    const [now, tomorrow] = [new Date(this.now), new Date(this.now + day)].map(dateText) as [string, string];
    const isAhead = (date: string, time: string) => (combineDateAndTime(date, time)?.getTime() ?? 0) > this.now;
    const { time } = this.newWhen;
    const date = this.newWhen.date || (isAhead(now, time || slotTimes.evening) ? now : tomorrow);
    return { date, time: time || (Object.values(slotTimes).find((each) => isAhead(date, each)) ?? '23:59') };
  }

  /** What was typed stays until the server has it. */
  async addTodoTask(): Promise<boolean> {
    const title = this.newTitle.trim();
    const { date, time } = this.newMoment;
    const due = combineDateAndTime(date, time) as Date;
    const problem = !title ? 'e_title' : due.getTime() < Date.now() - 60_000 ? 'e_past' : undefined;
    if (problem) {
      this.adding.error = agendaText(problem);
      return false;
    }
    const added = await this.adding.run(async () => {
      const task = await this.edit.add(createTask);
      remindOfTask(task);
      this.newest = task.key;
      // A list that was read since an earlier try has it already.
      const others = (this.agenda?.items ?? []).filter(({ key }) => key !== task.key);
      if (this.agenda) this.keep({ ...this.agenda, items: [...others, task] });
      if (this.loading.busy || !this.agenda) void this.loadAgenda();
    });
    if (!added) return false;
    Object.assign(this, { newTitle: '', newWhen: atAnyTime, newPriority: 'normal', isWriting: false });
    const isLater = dayOf(due) !== today();
    if (isLater) this.showTab('upcoming');
    if (this.page.shown) tell(agendaText(isLater ? 'added_later' : 'added'));
    return true;
  }
}

// Plain functions, given the time: they run for each of hundreds of items, and what is observed takes long to read.
const isLate = ({ completed, due }: TodoItem, now: number): boolean =>
  !completed && due !== undefined && due.getTime() < now;
function isInTab({ completed, completedAt, day }: TodoItem, tab: TodoTab, today: string): boolean {
  if (tab === 'done') return completed;
  const isAhead = !completed && day > today;
  if (tab === 'upcoming') return isAhead;
  return completed ? day === today || (completedAt !== undefined && dayOf(completedAt) === today) : !isAhead;
}
const timeOf = ({ due }: TodoItem, otherwise: number) => due?.getTime() ?? otherwise;
