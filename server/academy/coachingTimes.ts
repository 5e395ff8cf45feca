import type { WeeklyHours } from '../../common/academy/coachingOffer';
import { dayOf, toDate, wallClock } from '../../common/clock';

/** When a leader takes bookings. */
export interface Offer {
  hours: WeeklyHours[];
  days_off: { day: string }[];
  notice_hours: number;
  days_ahead: number;
}

const hour = 3_600_000;

/**
 * The beginnings of the next appointments of so many minutes that can still be had, "2026-03-05T09:00" by the clock in
 * Addis Ababa, the first one first. They follow one another from the beginning of the hours on, so that none is wasted.
 */
export function freeTimes(
  offer: Offer,
  minutes: number,
  taken: { starts_at: string; ends_at: string }[],
  now = Date.now(),
): string[] {
  const length = minutes * 60_000;
  const occupied = taken.map(({ starts_at, ends_at }) => [Date.parse(starts_at), Date.parse(ends_at)] as const);
  const isFree = (at: number) =>
    at >= now + offer.notice_hours * hour && !occupied.some(([start, end]) => at < end && start < at + length);
  const free: string[] = [];
  // Nobody looks through more, and a year of short appointments would hold up everybody else.
  for (let ahead = 0; ahead <= offer.days_ahead && free.length < 500; ahead++) {
    const day = dayOf(new Date(now + ahead * 24 * hour));
    if (offer.days_off.some((off) => off.day === day)) continue;
    const weekday = new Date(day).getUTCDay() || 7;
    const times = offer.hours
      .filter((hours) => hours.weekday === weekday)
      .flatMap(({ start, end }) => {
        const [opens = 0, closes = 0] = [start, end].map((time) => toDate(`${day}T${time}`)?.getTime());
        const count = Math.max(0, Math.floor((closes - opens) / length));
        return Array.from({ length: count }, (_, place) => opens + place * length);
      });
    const ofDay = [...new Set(times)].filter(isFree).sort((one, other) => one - other);
    free.push(...ofDay.map((at) => wallClock(new Date(at)).slice(0, 16)));
  }
  return free;
}
