import { toDate, wallClock } from '../clock';

/**
 * In front of a prospect's notes travels its appointment: "[[APPT:2026-03-05T19:00:00|ALT:|TYPE:Physical]] ". The
 * server makes it from what it stores and takes it off what it receives.
 */
const marker = /\[\[APPT:([^|\]]*)\|ALT:([^|\]]*)\|TYPE:([^\]]*)\]\]\s*/;

export interface Appointment {
  appointmentDate?: Date | undefined;
  altDate?: Date | undefined;
  /** Empty while nobody has said it. */
  meetingType: string;
}

export function readAppointmentTag(text: string): Appointment & { marked: boolean; notes: string } {
  const found = marker.exec(text);
  if (!found) return { marked: false, meetingType: '', notes: text };
  const [all, appointment, alternative, type] = found;
  return {
    marked: true,
    appointmentDate: toDate(appointment),
    altDate: toDate(alternative),
    meetingType: type ?? '',
    notes: text.replace(all, '').trim(),
  };
}

export const buildAppointmentTag = ({ appointmentDate, altDate, meetingType }: Appointment, notes: string): string =>
  `[[APPT:${appointmentDate ? wallClock(appointmentDate) : ''}|ALT:${altDate ? wallClock(altDate) : ''}|TYPE:${meetingType}]] ${notes}`;
