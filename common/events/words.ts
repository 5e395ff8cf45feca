import * as shared from '../sharedWords';
import type { Words } from '../words';

/** Where the holder of a ticket is, as the app and the ticket's own page show it. */
export const attendanceWords = {
  not_arrived: { am: '⚪ ያልመጣ', en: '⚪ Not arrived', om: '⚪ Hin dhufne', ti: '⚪ ዘይመጹ' },
  inside: { am: '🟢 ውስጥ ነው', en: '🟢 Inside', om: '🟢 Keessa jiru', ti: '🟢 ኣብ ውሽጢ ኣለዉ' },
  on_break: { am: '🍽 እረፍት', en: '🍽 On a break', om: '🍽 Boqonnaa irra', ti: '🍽 ኣብ ዕረፍቲ' },
  away: { am: '🟠 ያልተመለሰ', en: '🟠 Not back', om: '🟠 Hin deebine', ti: '🟠 ዘይተመልሱ' },
  left: { am: '🔴 አቋርጧል', en: '🔴 Left early', om: '🔴 Addaan kutaniiru', ti: '🔴 ኣቋሪጾም' },
  completed: shared.signedFinished,
  late: { am: '🟡 ዘግይቶ ጨርሷል', en: '🟡 Came late, finished', om: '🟡 Turanii xumuraniiru', ti: '🟡 ደንጕዮም ወዲኦም' },
  void: { am: '🚫 ተሰርዟል', en: '🚫 Cancelled', om: '🚫 Haqameera', ti: '🚫 ተሰሪዙ' },
} satisfies Record<string, Words>;
export type AttendanceStatus = keyof typeof attendanceWords;

/** The sign before an event's title. */
export const signOf = (kind: string): string => (kind === 'event' ? '🎉' : '🎓');

export const free: Words = shared.free;
