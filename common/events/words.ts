import * as shared from '../sharedWords';
import type { Words } from '../words';

/** Where the holder of a ticket is, as the app and the ticket's own page show it. */
export const attendanceWords = {
  not_arrived: { am: '⚪ ያልመጣ', en: '⚪ Not arrived', om: '⚪ Hin dhufne', ti: '⚪ ዘይመጸ' },
  inside: { am: '🟢 ውስጥ ነው', en: '🟢 Inside', om: '🟢 Keessa jiru', ti: '🟢 ኣብ ውሽጢ ኣሎ' },
  on_break: { am: '🍽 እረፍት', en: '🍽 On a break', om: '🍽 Boqonnaa irra', ti: '🍽 ኣብ ዕረፍቲ' },
  away: { am: '🟠 ያልተመለሰ', en: '🟠 Not back', om: '🟠 Hin deebine', ti: '🟠 ዘይተመልሰ' },
  left: { am: '🔴 አቋርጧል', en: '🔴 Left early', om: '🔴 Addaan kutaniiru', ti: '🔴 ኣቋሪጹ' },
  completed: shared.signedFinished,
  late: { am: '🟡 ዘግይቶ ጨርሷል', en: '🟡 Came late, finished', om: '🟡 Turanii xumuraniiru', ti: '🟡 ደንጉዩ ወዲኡ' },
  void: { am: '🚫 ተሰርዟል', en: '🚫 Cancelled', om: '🚫 Haqameera', ti: '🚫 ተሰሪዙ' },
} satisfies Record<string, Words>;
export type AttendanceStatus = keyof typeof attendanceWords;

/** The sign before an event's title. */
export const signOf = (kind: string): string => (kind === 'event' ? '🎉' : '🎓');

export const free: Words = shared.free;
