import type { ProspectRecord } from '../prospects';

/** What the list can be narrowed to. */
export const filters = {
  all: () => true,
  today: (record) => record.isAppointmentToday && record.isAppointmentOpen,
  overdue: (record) => record.isAppointmentOverdue,
  hot: (record) => record.heat === 'hot',
  upcoming: (record) => record.isAppointmentUpcoming,
  done: (record) => ['called', 'converted'].includes(record.status),
} satisfies Record<string, (record: ProspectRecord) => boolean>;
export type FilterKey = keyof typeof filters;
export const filterKeys = Object.keys(filters) as FilterKey[];

/** The day's work, and who it is. */
export const queues = {
  today: (record) => record.isAppointmentToday && record.isAppointmentOpen && !record.isAppointmentOverdue,
  late: filters.overdue,
  uncalled: (record) => record.isUncalled,
} satisfies Record<string, (record: ProspectRecord) => boolean>;
export type QueueKey = keyof typeof queues;

/** New ones and those whom nobody has called first, then who is late, then who is due today; the newest first among equals. */
export function inListOrder(records: ProspectRecord[]): ProspectRecord[] {
  const placed = records.map((record) => ({
    record,
    place:
      ((record.status === 'new' && !record.noContact) || record.isUncalled ? 0 : 4) +
      (record.isAppointmentOverdue ? 0 : 2) +
      (record.isAppointmentToday ? 0 : 1),
    created: record.createdAt.getTime(),
  }));
  placed.sort((one, other) => one.place - other.place || other.created - one.created);
  return placed.map(({ record }) => record);
}

/** What is still to come is looked at hour by hour. */
export function inOrderOfTime(records: ProspectRecord[], key: FilterKey | QueueKey): ProspectRecord[] {
  if (key !== 'today' && key !== 'upcoming') return records;
  const at = ({ appointmentDate }: ProspectRecord) => appointmentDate?.getTime() ?? 0;
  return records.sort((one, other) => at(one) - at(other));
}
