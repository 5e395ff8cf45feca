/*
 * Holds the four-language labels for a booking's price, place and status, and gives a weekday's
 * short name. `satisfies` checks every entry for its languages while the exact keys stay known to
 * callers.
 */
import { weekdayNames } from '../dayNames';
import * as shared from '../sharedWords';
import type { Language, Words } from '../words';

/** How bookings read in the app and on the coach's page. */
export const coachingWords = {
  free: shared.free,
  online: { am: '🌐 Online', en: '🌐 Online', om: '🌐 Online', ti: '🌐 Online' },
  in_person: { am: '📍 በአካል', en: '📍 In person', om: '📍 Qaamaan', ti: '📍 ብኣካል' },
  both: { am: '🌐/📍 ሁለቱም', en: '🌐/📍 Both', om: '🌐/📍 Lamaanuu', ti: '🌐/📍 ክልቲኡ' },
  st_pending: { am: '⏳ በመጠባበቅ', en: '⏳ Pending', om: '⏳ Eegaa jira', ti: '⏳ ይጽበ ኣሎ' },
  st_confirmed: { am: '✅ ተረጋግጧል', en: '✅ Confirmed', om: "✅ Mirkanaa'eera", ti: '✅ ተረጋጊጹ' },
  st_completed: { am: '🏁 ተጠናቋል', en: '🏁 Completed', om: '🏁 Xumurameera', ti: '🏁 ተወዲኡ' },
  st_cancelled: { am: '❌ ተሰርዟል', en: '❌ Cancelled', om: '❌ Haqameera', ti: '❌ ተሰሪዙ' },
  st_no_show: { am: '🚫 አልመጡም', en: '🚫 No-show', om: '🚫 Hin dhufne', ti: '🚫 ኣይመጹን' },
} satisfies Record<string, Words>;

/** 1 Monday to 7 Sunday; empty for any other number. */
export function weekdayShortName(weekday: number, language: Language): string {
  // The remainder turns 7 into 0, as the names are read with Sunday first: 1 stays 1, 7 becomes 0.
  // Without the range check, 0 would pass for Sunday and 8 for Monday.
  const name = (weekday >= 1 && weekday <= 7 && weekdayNames(language)[weekday % 7]) || '';
  return language === 'en' ? name.slice(0, 3) : name;
}
