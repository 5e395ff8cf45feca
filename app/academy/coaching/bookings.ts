import { toDate } from '../../../common/clock';
import { type Json, toIntOrZero, toNumber, toObject, toObjects, toText } from '../../../common/json';
import { weekdayShortName } from './coaching.texts';

/** An appointment that a visitor has booked with the leader. */
export interface CoachingBooking {
  id: number;
  full_name: string;
  phone: string;
  status: string;
  /** By the clock in Addis Ababa, "2026-03-07 09:05:00". */
  starts_at: string;
  service: string;
  mode: string;
  message: string;
  price: number;
  currency: string;
  pay_status: string;
  pay_method: string;
  pay_ref: string;
  receipt: string;
  leader_amount: number;
  platform_fee: number;
  meet_link: string;
  note: string;
}

export const parseCoachingBooking = (json: Json): CoachingBooking => ({
  id: toIntOrZero(json.id),
  full_name: toText(json.full_name),
  phone: toText(json.phone),
  status: toText(json.status),
  starts_at: toText(json.starts_at),
  service: toText(json.service),
  mode: toText(json.mode),
  message: toText(json.message),
  price: toNumber(json.price),
  currency: toText(json.currency),
  pay_status: toText(json.pay_status),
  pay_method: toText(json.pay_method),
  pay_ref: toText(json.pay_ref),
  receipt: toText(json.receipt),
  leader_amount: toNumber(json.leader_amount),
  platform_fee: toNumber(json.platform_fee),
  meet_link: toText(json.meet_link),
  note: toText(json.note),
});

/** The day and the time of day that a booking names, on a calendar that knows no zones. */
export function bookedClock({ starts_at }: CoachingBooking): Date | undefined {
  return toDate(starts_at) && new Date(starts_at.replace(' ', 'T'));
}

export const hasStarted = ({ starts_at }: CoachingBooking): boolean =>
  (toDate(starts_at)?.getTime() ?? Number.POSITIVE_INFINITY) < Date.now();

/** What the hub's record says of the coaching, as its editors are given it. */
export interface CoachingRecord {
  earned: number;
  upcoming: number;
  service_pct: number;
  services: Json[];
  availability: Json[];
  blocked: Json[];
  pay_accounts: Json[];
  editable: Json;
}

export function readCoaching(hub: Json): CoachingRecord {
  const insights = toObject(hub.insights);
  return {
    earned: toNumber(insights.earned),
    upcoming: toNumber(insights.upcoming),
    service_pct: toNumber(hub.service_pct ?? 10),
    services: toObjects(hub.services_all),
    availability: toObjects(hub.availability),
    blocked: toObjects(hub.blocked),
    pay_accounts: toObjects(hub.pay_accounts),
    editable: toObject(hub.editable),
  };
}

/** "Mon 09:00–12:00" */
export const hoursText = ({ weekday, start, end }: Json): string =>
  `${weekdayShortName(toIntOrZero(weekday))} ${toText(start)}–${toText(end)}`;
