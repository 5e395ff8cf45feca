import { toDate } from '../../common/clock';
import { dateText, timeText } from '../../common/dates';
import { type Json, toText } from '../../common/json';
import { formatShortDateTime } from '../core/dates';
import { textOf } from '../core/language';
import { relativeTimeText } from '../core/relativeTimes';

const shortlyAhead = {
  hours: { am: 'በ{n} ሰዓት', en: 'in {n} h', om: "sa'aatii {n} keessatti", ti: 'ኣብ {n} ሰዓት' },
  days: { am: 'በ{n} ቀን', en: 'in {n} d', om: 'guyyaa {n} keessatti', ti: 'ኣብ {n} መዓልቲ' },
};
const soon = { am: 'በቅርቡ', en: 'soon', om: 'dhiyootti', ti: 'ኣብ ቀረባ' };

/** For cards of a whole team, in hours and days only. Empty texts give "—", and what is no date stays as it is. */
export function amharicRelativeTime(value: unknown, from = new Date()): string {
  const text = toText(value);
  const date = toDate(text);
  if (!date) return text || '—';
  const hours = (from.getTime() - date.getTime()) / 3_600_000;
  if (Math.abs(hours) < 1) return hours < 0 ? textOf(soon) : relativeTimeText(from, from);
  if (hours > 0) return relativeTimeText(date, from);
  const ahead = Math.trunc(-hours);
  return ahead < 24
    ? textOf(shortlyAhead.hours, { n: ahead })
    : textOf(shortlyAhead.days, { n: Math.trunc(ahead / 24) });
}

/** "07/03/2026 09:05" */
export function formatDateTimeDmy(text: string): string {
  const date = toDate(text);
  return date ? `${dateText(date).split('-').reverse().join('/')} ${timeText(date)}` : text;
}

/** What an entry of a prospect's history says, with the appointment that came of it by the phone's own clock. */
export function entryText({ body, next_at }: Json): string {
  const next = toDate(next_at);
  return next ? `${toText(body)}\n⏰ ${formatShortDateTime(next)}` : toText(body);
}
