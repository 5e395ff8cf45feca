import { dayOf, toDate, wallClock } from '../../../common/clock';
import type { EntryFields, ListedEntry } from '../../../common/daily_work/calendarEntry';
import { dateText, timeText } from '../../../common/dates';
import { type JsonOf, toIntOrZero, toObjects, toText } from '../../../common/json';
import { isLeader } from '../../../common/leaders';
import { apiClient, apiGet, apiPost } from '../../core/api';
import { Edit } from '../../core/Edit';
import { unlessGone } from '../../core/unlessGone';

/** One thing in a member's calendar. Its day and time are those of the phone's clock, as everywhere in the app. */
export interface CalendarEvent {
  id: string;
  title: string;
  description: string;
  /** "2026-03-05" */
  date: string;
  /** "19:05" */
  time: string;
  isEvent: boolean;
  reminder: boolean;
  completed: boolean;
  /** A leader has broadcast it. */
  isGlobal: boolean;
  /** Written by this member, who can take it back. */
  isMine: boolean;
  /** What it came from by itself ("appointment", "live" …), and which one; empty for what was written here. */
  source: string;
  linkId: number;
}

export const isAutoEntry = ({ source }: CalendarEvent): boolean => source !== '';

export function parseCalendarEvent(json: JsonOf<ListedEntry>): CalendarEvent {
  const flag = (value: unknown) => value === true || value === 1;
  const day = dayOf(toDate(json.date));
  const at = toDate(`${day}T${toText(json.time) || '12:00'}`) ?? (toDate(day) as Date);
  return {
    id: toText(json.id),
    title: toText(json.title),
    description: toText(json.description),
    date: dateText(at),
    time: timeText(at),
    isEvent: flag(json.is_event),
    reminder: flag(json.reminder),
    completed: flag(json.completed),
    isGlobal: flag(json.is_global),
    isMine: flag(json.is_mine),
    source: toText(json.source),
    linkId: toIntOrZero(json.link_id),
  };
}

const numberOrText = (id: string) => (/^\d+$/.test(id) ? Number(id) : id);

/** Every call throws what went wrong; months are "2026-03". */
export const calendarService = {
  /** What the member wrote and what was broadcast to them; of all months when none is given. */
  async listCalendarEvents(month = ''): Promise<CalendarEvent[]> {
    const { events } = await apiGet('/v1/calendar/list.php', { month: month || undefined });
    return toObjects(events).map(parseCalendarEvent);
  },

  async fetchCalendarEvent(id: number): Promise<CalendarEvent | undefined> {
    const { events } = await apiGet('/v1/calendar/list.php', { id });
    return toObjects(events).map(parseCalendarEvent)[0];
  },

  /** What stands there by itself, and is changed where it came from: appointments, follow-ups. */
  async fetchAutoEvents(month: string): Promise<CalendarEvent[]> {
    const { events } = await apiGet('/v1/calendar/auto.php', { month });
    return toObjects(events).map(parseCalendarEvent);
  },

  /** `edit` is the form's, which knows the entry again when no answer came. */
  async createCalendarEvent(
    entry: Pick<CalendarEvent, 'title' | 'description' | 'date' | 'time' | 'isEvent' | 'reminder' | 'isGlobal'>,
    edit = new Edit(),
  ): Promise<CalendarEvent> {
    const { title, description, isEvent, reminder, isGlobal } = entry;
    const [date, time] = wallClock(new Date(`${entry.date}T${entry.time}`)).split('T') as [string, string];
    const body: EntryFields = {
      title: title.trim(),
      description: description.trim(),
      date,
      time: time.slice(0, 5),
      is_event: isEvent || isGlobal,
      reminder,
      is_global: isGlobal,
    };
    const { event } = await edit.add((written) => apiPost('/v1/calendar/create.php', written), body);
    return parseCalendarEvent(event);
  },

  /** Ticks an entry off or on again, for this member alone. */
  async toggleCalendarEvent(id: string, completed: boolean): Promise<CalendarEvent> {
    const { event } = await apiPost('/v1/calendar/update.php', { id: numberOrText(id), completed });
    return parseCalendarEvent(event);
  },

  async deleteCalendarEvent(id: string): Promise<void> {
    await unlessGone(apiPost('/v1/calendar/delete.php', { id: numberOrText(id) }));
  },
};

/** Leaders and super admins can broadcast entries. */
export const canEditCalendar = (): boolean => isLeader(apiClient);
