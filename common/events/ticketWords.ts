import type { Words } from '../words';

/** What the holder of a ticket reads, in the app and on the ticket's own page. */
export const ticketWords = {
  yours: {
    am: '🎟️ {name}፣ የ«{title}» ትኬትዎ ይኸው 👇\n{link}\nበር ላይ QR ኮዱን ያሳዩ።',
    en: '🎟️ {name}, here is your ticket for “{title}” 👇\n{link}\nShow the QR code at the door.',
    om: '🎟️ {name}, tikeetiin kee kan “{title}” kunooti 👇\n{link}\nBalbala irratti QR agarsiisi.',
    ti: '🎟️ {name}፣ ናይ «{title}» ቲኬትኩም እንሆ 👇\n{link}\nኣብ ኣፍ ደገ QR ኣርእዩ።',
  },
  sendTo: { am: '📤 ለ{name} ላክ', en: '📤 Send to {name}', om: '📤 Gara {name} ergi', ti: '📤 ን{name} ስደድ' },
  refused: {
    am: 'ክፍያው አልተረጋገጠም',
    en: 'The payment was not confirmed',
    om: 'Kaffaltiin hin mirkanoofne',
    ti: 'ክፍሊት ኣይተረጋገጸን',
  },
  /** Refused, though it has arrived. */
  paysBack: {
    am: 'ገንዘብዎ ይመለስልዎታል',
    en: 'Your money comes back to you',
    om: "Qarshiin kee siif deebi'a",
    ti: 'ገንዘብኩም ክምለሰልኩም እዩ',
  },
  paidBack: {
    am: 'ገንዘብዎ ተመልሶልዎታል',
    en: 'Your money was paid back',
    om: "Qarshiin kee siif deebi'eera",
    ti: 'ገንዘብኩም ተመሊሱልኩም',
  },
  show: {
    am: '📱 በር ላይ ይህን QR ያሳዩ።',
    en: '📱 Show this QR at the door.',
    om: '📱 QR kana balbala irratti agarsiisi.',
    ti: '📱 ነዚ QR ኣብ ኣፍ ደገ ኣርእዩ።',
  },
  showAgain: {
    am: '📱 በር ላይ ይህን QR ያሳዩ። ከምሳ በኋላም እንደገና ስካን ይደረጋል።',
    en: '📱 Show this QR at the door. You are scanned again after lunch.',
    om: "📱 QR kana balbala irratti agarsiisi. Laaqana boodas irra deebi'amee iskaan ta'a.",
    ti: '📱 ነዚ QR ኣብ ኣፍ ደገ ኣርእዩ። ድሕሪ ምሳሕ እውን ደጊሙ ይስከን።',
  },
} satisfies Record<string, Words>;

interface Session {
  starts_at: string | Date;
  ends_at: string | Date;
}
const time = (at: string | Date) => new Date(at).getTime();

/** Where lunch parts a day's sessions, the door asks for the ticket again. */
export const howToShow = (sessions: readonly Session[]): Words => {
  const hours = sessions.slice(1).map(({ starts_at }, place) => {
    const { ends_at } = sessions[place] as Session;
    return (time(starts_at) - time(ends_at)) / 3_600_000;
  });
  return ticketWords[hours.some((pause) => pause > 0 && pause < 5) ? 'showAgain' : 'show'];
};

/** A ticket's code, as it is read aloud: "3HX2 J2C9". */
export const inFours = (code: string): string => code.replace(/.{4}(?=.)/g, '$& ');
/** Where no camera reads the QR code, so much of a ticket's code is typed. It stays on one line. */
export const typedCode = (code: string): string => inFours(code.slice(0, 8)).replace(' ', '\u00a0');
