import * as shared from '../../common/sharedWords';
import { formatShortDateTime } from './dates';
import { textOf } from './language';

const now = shared.now;
const past = {
  minutes: { am: 'ከ{n} ደቂቃ በፊት', en: '{n} min ago', om: 'daqiiqaa {n} dura', ti: 'ቅድሚ {n} ደቒቕ' },
  hours: { am: 'ከ{n} ሰዓት በፊት', en: '{n} h ago', om: "sa'aatii {n} dura", ti: 'ቅድሚ {n} ሰዓት' },
  days: { am: 'ከ{n} ቀን በፊት', en: '{n} d ago', om: 'guyyaa {n} dura', ti: 'ቅድሚ {n} መዓልቲ' },
};
const ahead = {
  minutes: { am: 'በ{n} ደቂቃ ውስጥ', en: 'in {n} min', om: 'daqiiqaa {n} keessatti', ti: 'ኣብ ውሽጢ {n} ደቒቕ' },
  hours: { am: 'በ{n} ሰዓት ውስጥ', en: 'in {n} h', om: "sa'aatii {n} keessatti", ti: 'ኣብ ውሽጢ {n} ሰዓት' },
  days: { am: 'በ{n} ቀን ውስጥ', en: 'in {n} d', om: 'guyyaa {n} keessatti', ti: 'ኣብ ውሽጢ {n} መዓልቲ' },
};
/** "3 h ago", "in 2 d", "now". */
export function relativeTimeText(date: Date, from = new Date()): string {
  const signed = Math.trunc((from.getTime() - date.getTime()) / 60_000);
  const words = signed < 0 ? ahead : past;
  const minutes = Math.abs(signed);
  if (!minutes) return textOf(now);
  if (minutes < 60) return textOf(words.minutes, { n: minutes });
  if (minutes < 1440) return textOf(words.hours, { n: Math.trunc(minutes / 60) });
  return textOf(words.days, { n: Math.trunc(minutes / 1440) });
}

/** The same for a history that reaches far back: after a month it gives the date. */
export const detailRelativeTime = (date: Date, from = new Date()): string =>
  from.getTime() - date.getTime() >= 30 * 86_400_000 ? formatShortDateTime(date) : relativeTimeText(date, from);
