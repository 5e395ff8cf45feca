import type { Words } from '../words';

/** Words that the app's screens and the server's timeline and messages share. */

export const same = (text: string): Words => ({ am: text, en: text, om: text, ti: text });

const called = { am: '📞 ተደውሏል', en: '📞 Called', om: '📞 Bilbilameera', ti: '📞 ተደዊሉ' };
const joined = { am: '🎉 ተቀላቅሏል', en: '🎉 Joined', om: '🎉 Itti makameera', ti: '🎉 ተጸንቢሩ' };

/** So many prospects travel at once; longer lists come in pages. */
export const listPage = 1000;

/** Every status that the server keeps. */
export const statusWords = {
  new: { am: '🆕 አዲስ', en: '🆕 New', om: '🆕 Haaraa', ti: '🆕 ሓድሽ' },
  contacted: called,
  called,
  no_answer: { am: '📵 አላነሳም', en: '📵 No answer', om: '📵 Hin kaasne', ti: '📵 ኣየልዓለን' },
  invited: { am: '✉️ ተጋብዟል', en: '✉️ Invited', om: '✉️ Affeerameera', ti: '✉️ ተዓዲሙ' },
  registered: { am: '📝 ተመዝግቧል', en: '📝 Registered', om: "📝 Galmaa'eera", ti: '📝 ተመዝጊቡ' },
  progress: { am: '🔥 በሂደት', en: '🔥 In progress', om: '🔥 Adeemsa irra', ti: '🔥 ኣብ መስርሕ' },
  presented: {
    am: '🎥 ገለፃ አይቷል',
    en: '🎥 Saw the presentation',
    om: '🎥 Dhiyeessa ilaaleera',
    ti: '🎥 መግለጺ ርእዩ',
  },
  'follow-up': { am: '🔁 ክትትል', en: '🔁 Follow-up', om: '🔁 Hordoffii', ti: '🔁 ክትትል' },
  nbo: same('🎯 NBO'),
  hp: same('🏆 HP'),
  hold: { am: '⏸️ ቆሟል', en: '⏸️ On hold', om: '⏸️ Dhaabbateera', ti: '⏸️ ደው ኢሉ' },
  joined,
  activated: joined,
  customer: joined,
  ibo: joined,
  not_joined: { am: '❌ አልተቀላቀለም', en: '❌ Did not join', om: '❌ Itti hin makamne', ti: '❌ ኣይተጸንበረን' },
} satisfies Record<string, Words>;
export type Status = keyof typeof statusWords;

/** For who wants no calls and messages. */
export const doNotContact: Words = {
  am: 'መልእክት አይላክ',
  en: 'Do not contact',
  om: 'Hin quunnamin',
  ti: 'መልእኽቲ ኣይስደድ',
};

/** How interested a prospect is. */
export const heatWords = {
  hot: { am: '🔥 ትኩስ', en: '🔥 Hot', om: "🔥 Ho'aa", ti: '🔥 ውዑይ' },
  warm: { am: '🌤 ሞቅ ያለ', en: '🌤 Warm', om: '🌤 Giddugaleessa', ti: '🌤 ምዉቕ' },
  cold: { am: '❄️ ቀዝቃዛ', en: '❄️ Cold', om: "❄️ Qabbanaa'aa", ti: '❄️ ዝሑል' },
} satisfies Record<string, Words>;
