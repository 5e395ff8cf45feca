/*
 * Reads bookings and the hub's coaching record out of loosely typed JSON, and answers questions
 * about a booking's time. Bookings are converted field by field, while readCoaching only makes
 * sure of the outer shape and leaves the rows as JSON for the editors to convert. Start times stay
 * text, because bookedClock and hasStarted read them differently: one as a clock face, the other
 * as a moment.
 */
import type { CoachingBooking } from '../../../common/academy/coachingBooking';
import type {
  CoachingService,
  CoachingSettings,
  DayOff,
  ListedCoaching,
  PayoutAccount,
  WeeklyHours,
} from '../../../common/academy/coachingOffer';
import { toDate } from '../../../common/clock';
import { type JsonOf, toIntOrZero, toNumber, toObject, toObjects, toText } from '../../../common/json';
import { hoursInWords } from '../../core/dates';
import { weekdayShortName } from './coaching.texts';

/**
 * `can_undo` must be true itself, so a missing flag offers no undoing.
 */
export const parseCoachingBooking = (json: JsonOf<CoachingBooking>): CoachingBooking => ({
  id: toIntOrZero(json.id),
  full_name: toText(json.full_name),
  phone: toText(json.phone),
  status: toText(json.status),
  starts_at: toText(json.starts_at),
  service: toText(json.service),
  mode: toText(json.mode),
  message: toText(json.message),
  price: toNumber(json.price),
  paid: toNumber(json.paid),
  can_undo: json.can_undo === true,
  currency: toText(json.currency),
  pay_status: toText(json.pay_status),
  pay_method: toText(json.pay_method),
  pay_ref: toText(json.pay_ref),
  used_in: toText(json.used_in),
  receipt: toText(json.receipt),
  leader_amount: toNumber(json.leader_amount),
  platform_fee: toNumber(json.platform_fee),
  meet_link: toText(json.meet_link),
  note: toText(json.note),
});

/** The day and the time of day that a booking names, on a calendar that knows no zones. */
export function bookedClock({ starts_at }: CoachingBooking): Date | undefined {
  // toDate only decides whether the text is a date at all. The text is then read again without a
  // zone, which Date takes as local time: "2031-02-01 09:00:00" gives nine o'clock on any device.
  return toDate(starts_at) && new Date(starts_at.replace(' ', 'T'));
}

/**
 * A start that can't be read counts as infinitely far away, so such a booking has not started.
 */
export const hasStarted = ({ starts_at }: CoachingBooking): boolean =>
  (toDate(starts_at)?.getTime() ?? Number.POSITIVE_INFINITY) < Date.now();

/** What the hub's record says of the coaching, as its editors are given it. */
export function readCoaching(hub: JsonOf<ListedCoaching>) {
  const insights: JsonOf<ListedCoaching['insights']> = toObject(hub.insights);
  const services: JsonOf<CoachingService>[] = toObjects(hub.services_all);
  const availability: JsonOf<WeeklyHours>[] = toObjects(hub.availability);
  const blocked: JsonOf<DayOff>[] = toObjects(hub.blocked);
  const pay_accounts: JsonOf<PayoutAccount>[] = toObjects(hub.pay_accounts);
  const editable: JsonOf<CoachingSettings> = toObject(hub.editable);
  // A missing or null `service_pct` counts as 10, while a 0 stays 0.
  return {
    earned: toNumber(insights.earned),
    upcoming: toNumber(insights.upcoming),
    service_pct: toNumber(hub.service_pct ?? 10),
    services,
    availability,
    blocked,
    pay_accounts,
    editable,
  };
}

/** "Mon 9:00 AM – 12:00 PM" */
export const hoursText = ({ weekday, start, end }: JsonOf<WeeklyHours>): string =>
  `${weekdayShortName(toIntOrZero(weekday))} ${hoursInWords(toText(start), toText(end))}`;
