/*
 * Holds the texts, in four languages, for getting in touch with a prospect: what came of an
 * attempt, the ways to reach someone, and the message that goes with a presentation's link. The
 * keys of outcomeWords make the Outcome type, and two lists pick from them what fits a call or a
 * message. steps.ts gives each Outcome a status, so a new key does not compile until it has one
 * there. In presentationMessage, {name} and {link} are places to fill and have to stay in all four
 * texts.
 */
import type { Channel } from '../phones';
import { same, type Words } from '../words';
import { statusWords } from './words';

/** Words for reaching a prospect, which the app's screens and the server share. */

/** What a call or a message led to. */
export const outcomeWords = {
  answered: {
    am: '✅ ተነሳ — ተነጋገርን',
    en: '✅ Answered — we talked',
    om: '✅ Kaafameera — haasofneerra',
    ti: '✅ ተላዒሉ — ተዘራሪብና',
  },
  no_answer: statusWords.no_answer,
  busy: { am: '⏳ ስራ ላይ ነኝ አለ', en: '⏳ Busy right now', om: '⏳ Hojii irra jira', ti: '⏳ ኣብ ስራሕ ኣለኹ ኢሉ' },
  callback: {
    am: '🔁 መልሰህ ደውልልኝ አለ',
    en: '🔁 Asked me to call back',
    om: "🔁 Deebi'ii bilbili jedhe",
    ti: '🔁 ደጊምካ ደውለለይ ኢሉ',
  },
  msg_sent: {
    am: '📨 ላክሁ — መልስ እጠብቃለሁ',
    en: '📨 Sent — waiting for a reply',
    om: '📨 Ergeera — deebii eegaa jira',
    ti: '📨 ሰዲደ — መልሲ ይጽበ ኣለኹ',
  },
  replied: {
    am: '💬 መለሰልኝ — ተነጋገርን',
    en: '💬 Replied — we talked',
    om: '💬 Deebiseera — haasofneerra',
    ti: '💬 መሊሱለይ — ተዘራሪብና',
  },
  seen_no_reply: {
    am: '👀 አይቶ አልመለሰም',
    en: '👀 Seen, no reply',
    om: '👀 Argee hin deebisne',
    ti: '👀 ርእዩ ኣይመለሰን',
  },
  appointment: {
    am: '📅 ቀጠሮ ያዘ',
    en: '📅 Made an appointment',
    om: '📅 Beellama qabate',
    ti: '📅 ቆጸራ ሒዙ',
  },
  presented: {
    am: '🎥 ገለፃውን አየ',
    en: '🎥 Saw the presentation',
    om: '🎥 Dhiyeessa ilaale',
    ti: '🎥 መግለጺ ርእዩ',
  },
  thinking: {
    am: '🤔 እያሰበበት ነው',
    en: '🤔 Thinking it over',
    om: '🤔 Itti yaadaa jira',
    ti: '🤔 ይሓስበሉ ኣሎ',
  },
  not_interested: {
    am: '❌ አሁን አይፈልግም',
    en: '❌ Not interested now',
    om: '❌ Amma hin barbaadu',
    ti: '❌ ሕጂ ኣይደልን',
  },
  joined: { am: '🎉 ተቀላቀለ!', en: '🎉 Joined!', om: '🎉 Itti makameera!', ti: '🎉 ተጸንቢሩ!' },
} satisfies Record<string, Words>;
/**
 * Comes from the keys, which `satisfies` leaves exact; had outcomeWords been annotated as
 * Record<string, Words>, this would be any string.
 */
export type Outcome = keyof typeof outcomeWords;

/**
 * Leaves out msg_sent, replied and seen_no_reply, which belong to messages. A new outcome does not
 * join either list by itself, and the compiler does not miss it.
 */
export const callOutcomes: readonly Outcome[] = [
  'answered',
  'no_answer',
  'busy',
  'callback',
  'appointment',
  'presented',
  'thinking',
  'not_interested',
  'joined',
];
/**
 * The last five stand in callOutcomes too. For silence it has seen_no_reply instead of no_answer;
 * steps.ts takes both to the status no_answer.
 */
export const messageOutcomes: readonly Outcome[] = [
  'msg_sent',
  'replied',
  'seen_no_reply',
  'appointment',
  'presented',
  'thinking',
  'not_interested',
  'joined',
];

/** The ways to reach a prospect. */
export const channelWords = {
  call: { am: '📞 ጥሪ', en: '📞 Call', om: '📞 Bilbila', ti: '📞 ጻውዒት' },
  sms: same('✉️ SMS'),
  whatsapp: same('💬 WhatsApp'),
  telegram: same('✈️ Telegram'),
  email: { am: '📧 ኢሜይል', en: '📧 Email', om: '📧 Imeeyilii', ti: '📧 ኢመይል' },
} satisfies Record<Channel, Words>;

/** What goes with the presentation's link. */
export const presentationMessage: Words = {
  am: 'ሰላም {name}! አጭር ገለፃ ይኸው፦ {link}\nከ15 ደቂቃ ያነሰ ነው። ካዩት በኋላ ሀሳብዎን ይንገሩኝ 😊',
  en: 'Hello {name}! Here is a short presentation: {link}\nIt takes less than 15 minutes. Tell me what you think of it 😊',
  om: 'Akkam {name}! Dhiyeessi gabaabaan kunooti: {link}\nDaqiiqaa 15 gadi. Erga ilaaltee booda yaada kee natti himi 😊',
  ti: 'ሰላም {name}! ሓጺር መግለጺ እነሀ፦ {link}\nካብ 15 ደቒቕ ዝውሕድ እዩ። ምስ ረኣኹምዎ ሓሳብኩም ንገሩኒ 😊',
};
