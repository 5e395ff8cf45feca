import { dayOf, toDate, wallClock } from '../../../common/clock';
import { type ListedTask, taskFields } from '../../../common/daily_work/task';
import type { FieldsOf } from '../../../common/fields';
import { isObject, type Json, type JsonOf, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { apiGet, apiPost } from '../../core/api';
import { combineDateAndTime } from '../../core/dates';
import { Kept } from '../../core/Kept';
import { unlessGone } from '../../core/unlessGone';
import { savedAbout, tappedAt } from '../../core/unsent';
import { appointmentIn, idIn, nameIn, type ProspectRecord, prospectFromJson } from '../../prospects/prospects';
import { type CalendarEvent, parseCalendarEvent } from '../calendar/calendarService';
import { todoPath } from './calls';

export const priorities = taskFields.priority.choices;
export type Priority = (typeof priorities)[number];
export const slots = ['morning', 'afternoon', 'evening'] as const;
export type Slot = (typeof slots)[number];
/** When a task for that part of the day is due. */
export const slotTimes: Record<Slot, string> = { morning: '08:00', afternoon: '14:00', evening: '19:00' };

/** One row of the agenda: an own task, an entry of the calendar, or the appointment with a prospect. */
export interface TodoItem {
  /** Unique among all of them. */
  key: string;
  id: number;
  /** Where it is kept; entries of the calendar can be tasks, too. */
  source: 'own' | 'calendar' | 'prospect';
  kind: 'task' | 'event' | 'appointment';
  title: string;
  description: string;
  due: Date | undefined;
  /** The day of it, "2026-03-05": lists of hundreds are put in order by it. Empty without one. */
  day: string;
  priority: Priority;
  completed: boolean;
  completedAt?: Date | undefined;
  /** Of an appointment, as the server lists its prospect: `prospectOf` reads it for the few rows that are in view. */
  row?: Json;
}
export const prospectOf = ({ row }: TodoItem): ProspectRecord | undefined => row && prospectFromJson(row);

const priorityOf = (text: string): Priority =>
  ['high', 'urgent'].includes(text) ? 'high' : text === 'low' ? 'low' : 'normal';

const dueAt = (due: Date | undefined) => ({ due, day: due ? dayOf(due) : '' });

function taskItem(json: JsonOf<ListedTask>): TodoItem {
  const id = toIntOrZero(json.id);
  const completed =
    ['done', 'completed'].includes(json.status) ||
    [json.is_completed, json.completed].some((flag) => flag === true || flag === 1);
  return {
    key: `task ${id}`,
    id,
    source: 'own',
    kind: 'task',
    title: toText(json.title),
    description: toText(json.description),
    ...dueAt(toDate(json.due_date)),
    priority: priorityOf(toText(json.priority).toLowerCase()),
    completed,
    completedAt: completed ? toDate(json.updated_at) : undefined,
  };
}

export function appointmentItem(row: Json): TodoItem {
  const id = idIn(row) ?? 0;
  const when = dueAt(appointmentIn(row));
  return {
    key: `prospect ${id}`,
    id,
    source: 'prospect',
    kind: 'appointment',
    title: nameIn(row),
    description: '',
    ...when,
    priority: when.day && when.day < dayOf() ? 'high' : 'normal',
    completed: row.appointment_done === true,
    row,
  };
}

export function calendarItem({ id, title, description, date, time, isEvent, completed }: CalendarEvent): TodoItem {
  return {
    key: `calendar ${id}`,
    id: toIntOrZero(id),
    source: 'calendar',
    kind: isEvent ? 'event' : 'task',
    title,
    description,
    ...dueAt(combineDateAndTime(date, time)),
    priority: 'normal',
    completed,
  };
}

export function slotOf({ due }: TodoItem): Slot {
  const hour = due?.getHours() ?? 0;
  return hour < 12 ? 'morning' : hour < 17 ? 'afternoon' : 'evening';
}

export interface Agenda {
  items: TodoItem[];
  /** Completed tasks that are too old to be listed. */
  older: number;
  /** Open ones that are too far from now to be listed. */
  beyond?: { late: number; ahead: number };
}

export async function fetchAgenda(): Promise<Agenda> {
  const answer = await apiGet(todoPath('list'), { status: 'all' });
  const tasks = toObjects(answer.data).map(taskItem);
  const beyond = toObject(answer.beyond);
  return {
    items: [
      ...toObjects(answer.appointments).map(appointmentItem),
      ...toObjects(answer.events).map(parseCalendarEvent).map(calendarItem),
      ...tasks,
    ],
    older: Math.max(0, toIntOrZero(answer.done) - tasks.filter(({ completed }) => completed).length),
    beyond: { late: toIntOrZero(beyond.late), ahead: toIntOrZero(beyond.ahead) },
  };
}

async function postTask(call: 'create' | 'update' | 'toggle', body: Json): Promise<TodoItem> {
  const { data } = await apiPost(todoPath(call), body);
  return taskItem(isObject(data) ? data : body);
}

type SentFields = FieldsOf<typeof taskFields>;
export type TaskFields = Omit<SentFields, 'due_date'> & { due: Date | undefined };
export const sentTask = ({ due, ...fields }: Partial<TaskFields>): Partial<SentFields> => ({
  ...fields,
  ...(due && { due_date: wallClock(due) }),
});

export const createTask = (fields: Json): Promise<TodoItem> => postTask('create', fields);
/** Changes what is given and nothing else. */
export const updateTask = (id: number, changes: Json): Promise<TodoItem> => postTask('update', { ...changes, id });
export const toggleTask = (id: number, done: boolean): Promise<TodoItem> =>
  postTask('toggle', { id, status: done ? 'done' : 'pending', is_completed: done, completed: done });
/** With this, what is done is for the appointment that the member sees, and for none that another phone has made since. */
export const asSeen = ({ due }: TodoItem) => (due ? { appointment_date: wallClock(due) } : {});
/** What ticks an appointment off and on again, whatever its prospect's status is. */
export const appointmentTick = (item: TodoItem, done: boolean) => ({
  status: done ? 'contacted' : 'new',
  was: asSeen(item),
});

/** Ticks that the server has yet to accept, by the items' keys: true for those that were set. */
export const ticks = () =>
  new Map<string, boolean>([
    ...tappedAt(todoPath('toggle')).map(({ fields }) => [`task ${fields.id}`, fields.completed] as const),
    ...tappedAt('/v1/calendar/update.php').map(({ fields }) => [`calendar ${fields.id}`, fields.completed] as const),
    ...['contacted', 'new'].flatMap((status) =>
      tappedAt('/v1/prospect/update.php', { status }).map(
        ({ fields }) => [`prospect ${fields.id}`, status === 'contacted'] as const,
      ),
    ),
  ]);

/** Where changes to an item are saved. */
export const savedAt = { own: '/todo_', calendar: '/v1/calendar/', prospect: '/v1/prospect/' };

/** For showing one with the title and the time that the member has saved, while these are on their way. */
export function savedItem(item: TodoItem): TodoItem {
  const { title = item.title, ...saved } = savedAbout(savedAt[item.source], { id: item.id });
  const due = toDate(saved.due_date ?? saved.next_at ?? saved.appointment_date);
  return { ...item, title, ...(due && dueAt(due)) };
}

export const deleteTask = (id: number): Promise<unknown> => unlessGone(apiPost(todoPath('delete'), { id }));

/** Shown until the server has answered. */
export const keptAgenda = new Kept<Agenda>('agenda');
