import { dateText, timeInWords } from '../../common/dates';
import { usualLength } from '../../common/events/event';
import { saleWords } from '../../common/events/saleWords';
import { attendanceWords, free } from '../../common/events/words';
import { formatEtb } from '../../common/money';
import { filled } from '../../common/words';
import { clockInWords, shortMonthDay } from '../core/dates';
import { textOf } from '../core/language';
import { relativeTimeText } from '../core/relativeTimes';
import { type EventSession, eventClock, type TicketEvent } from './events';

/** "6:07 PM", "ከምሽቱ 12:07": the same clock on tickets, at the door, in what is shared and on the page behind its link. */
export const formatClockTime = (date: Date | undefined): string => (date ? clockInWords(date) : '—');

/** "9:00 AM–12:30 PM", with its day where that isn't the event's first one. */
export function sessionTimes({ starts_at, ends_at }: EventSession, event: Pick<TicketEvent, 'starts_at'>): string {
  const hours = `${formatClockTime(starts_at)}–${formatClockTime(ends_at)}`;
  return dateText(starts_at) === dateText(event.starts_at) ? hours : `${shortMonthDay(starts_at)} · ${hours}`;
}

/** After a word that means "until": "እስከ ቀኑ 9:20". */
export const untilClock = (date: Date): string => formatClockTime(date).replace(/^ከ/, '');

/** The last scan of a ticket, which comes as "⬆ 09:05". */
export const scanText = (note: string): string => note.replace(/\d\d:\d\d/, (time) => textOf(timeInWords(time)));

/** "3 h ago"; nothing without a date. A phone whose clock is a little behind says "now" of what has just been. */
export const timeAgoText = (date: Date | undefined): string =>
  date ? relativeTimeText(new Date(Math.min(date.getTime(), Date.now()))) : '';

/** Whether the buyer's places wait for them. */
export const keptText = (until: Date | undefined): string =>
  until && until > eventClock()
    ? textOf(filled(saleWords.keptUntil, { time: untilClock(until) }))
    : textOf(saleWords.notKept);

/** Nobody buys tickets any more. An event without sessions counts as one. */
export function isOver({ sessions, starts_at, ends_at }: TicketEvent): boolean {
  const whole = { state: '', ends_at: ends_at ?? new Date(starts_at.getTime() + usualLength) };
  const parts = sessions.length ? sessions : [whole];
  return parts.every((part) => part.state === 'closed' || part.ends_at < eventClock());
}

export const priceText = (amount: number, currency?: string): string =>
  amount > 0 ? formatEtb(amount, currency) : textOf(free);

/** Nobody is missed before an event begins. */
export const isExpected = (state: string, { starts_at }: Pick<TicketEvent, 'starts_at'>): boolean =>
  state === 'not_arrived' && starts_at > eventClock();
const notYet = { am: '⚪ ገና ነው', en: '⚪ Not yet', om: '⚪ Ammallee miti', ti: '⚪ ገና እዩ' };

export function attendanceLabel(state: string, event?: Pick<TicketEvent, 'starts_at'>): string {
  if (event && isExpected(state, event)) return textOf(notYet);
  return Object.hasOwn(attendanceWords, state) ? textOf(attendanceWords[state as keyof typeof attendanceWords]) : state;
}

const attendanceColours: Record<string, string> = {
  not_arrived: '#94a3b8',
  inside: '#22c55e',
  on_break: '#38bdf8',
  away: '#f59e0b',
  left: '#ef4444',
  completed: '#2dd4bf',
  late: '#eab308',
  void: '#ef4444',
};
export const attendanceColour = (state: string): string => attendanceColours[state] ?? '#94a3b8';
