/*
 * Holds the wording of the visitor sheet in four languages, under the codes am, en, om and ti, and
 * exports it as the lookup function visitorText. The sheet's components call it for headings,
 * buttons and questions, and the sheet's state calls it for the short notices after saving,
 * deciding a payment or deleting. A caller passes a key and, where the wording has names in
 * braces, an object with their values. Words that are needed elsewhere too come from sharedWords,
 * so a change to those is made there and not here.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * Some keys are chosen by data, so renaming them takes more than a search for the quoted name: a
 * decision of buy or later is passed on as the key itself, and so are the payment kinds paid,
 * pending and none. The names in braces must be the same in all four languages and match what the
 * caller passes: amount and date for a payment, name for a deletion. In delete_yes the am entry
 * has to follow the spread, because the later property wins; placed before it, the shared wording
 * would replace it.
 */
export const visitorText = textTable({
  progress_title: {
    am: '📊 የገለፃ ሂደት',
    en: '📊 Presentation progress',
    om: '📊 Adeemsa dhiyeessaa',
    ti: '📊 ገስጋስ መግለጺ',
  },
  question: { am: '❓ የጠየቁት', en: '❓ Their question', om: '❓ Gaaffii isaanii', ti: '❓ ዝሓተትዎ' },
  answered: { am: '✓ መልሻለሁ', en: '✓ I have answered', om: '✓ Deebiseera', ti: '✓ መሊሰ ኣለኹ' },
  choice: { am: 'ምርጫ', en: 'Choice', om: 'Filannoo', ti: 'ምርጫ' },
  progress: shared.progress,
  has_finished: shared.signedFinished,
  step: {
    am: 'ያለበት / ያቆመበት',
    en: 'Where they are / stopped',
    om: 'Bakka jiru / dhaabe',
    ti: 'ዘለዎ / ዘቋረጸሉ',
  },
  videos: { am: 'የታዩ ቪድዮዎች', en: 'Videos watched', om: 'Viidiyoowwan ilaalaman', ti: 'ዝተራእዩ ቪድዮታት' },
  chosen: { am: 'የመረጠው', en: 'Chosen', om: 'Kan filate', ti: 'ዝመረጾ' },
  decision: { am: 'ውሳኔ', en: 'Decision', om: 'Murtii', ti: 'ውሳነ' },
  buy: { am: '🛒 መግዛት ይፈልጋል', en: '🛒 Wants to buy', om: '🛒 Bituu barbaada', ti: '🛒 ክገዝእ ይደሊ' },
  later: {
    am: '📅 በኋላ (ቀጠሮ)',
    en: '📅 Later (appointment)',
    om: '📅 Booda (beellama)',
    ti: '📅 ደሓር (ቆጸራ)',
  },
  appointment: shared.appointment,
  country: { am: 'ሀገር • ቋንቋ', en: 'Country • language', om: 'Biyya • afaan', ti: 'ሃገር • ቋንቋ' },
  visits: { am: 'ስንት ጊዜ ገባ', en: 'Visits', om: 'Yeroo meeqa seene', ti: 'ክንደይ ግዜ ኣትዩ' },
  registered: { am: 'የተመዘገበው', en: 'Registered', om: "Kan galmaa'e", ti: 'ዝተመዝገበሉ' },
  inviter: shared.inviter,

  payment: { am: '💳 ክፍያ', en: '💳 Payment', om: '💳 Kaffaltii', ti: '💳 ክፍሊት' },
  paid: {
    am: '💰 ከፍሏል {amount} — {date}',
    en: '💰 Paid {amount} — {date}',
    om: '💰 Kaffaleera {amount} — {date}',
    ti: '💰 ከፊሉ {amount} — {date}',
  },
  pending: {
    am: '💳 "ከፍያለሁ" ብሏል {amount} — ደረሰኙን በWhatsApp አይተው ያረጋግጡ',
    en: '💳 Says “I have paid” {amount} — look at the receipt on WhatsApp and confirm',
    om: '💳 “Kaffaleera” jedheera {amount} — nagahee WhatsApp irratti ilaaliitii mirkaneessi',
    ti: '💳 «ከፊለ» ኢሉ {amount} — ነቲ ቅብሊት ኣብ WhatsApp ርኢኹም ኣረጋግጹ',
  },
  none: { am: 'ገና አልከፈለም', en: 'Has not paid yet', om: 'Ammallee hin kaffalle', ti: 'ገና ኣይከፈለን' },
  confirm: { am: '✓ ክፍያ አረጋግጥ', en: '✓ Confirm payment', om: '✓ Kaffaltii mirkaneessi', ti: '✓ ክፍሊት ኣረጋግጽ' },
  not_paid: { am: 'አልተከፈለም', en: 'Not paid', om: 'Hin kaffalamne', ti: 'ኣይተኸፍለን' },
  pay_confirmed: {
    am: '💰 ክፍያው ተረጋግጧል',
    en: '💰 Payment confirmed',
    om: "💰 Kaffaltiin mirkanaa'eera",
    ti: '💰 ክፍሊት ተረጋጊጹ',
  },
  pay_cancelled: { am: 'ክፍያው ተሰርዟል', en: 'Payment cancelled', om: 'Kaffaltiin haqameera', ti: 'ክፍሊት ተሰሪዙ' },

  messages: {
    am: '💬 ዝግጁ መልእክቶች — WhatsApp • Telegram • SMS',
    en: '💬 Ready messages — WhatsApp • Telegram • SMS',
    om: "💬 Ergaawwan qophaa'oo — WhatsApp • Telegram • SMS",
    ti: '💬 ድሉዋት መልእኽትታት — WhatsApp • Telegram • SMS',
  },
  how: { am: 'በምን ይላክ?', en: 'Send it how?', om: 'Maaliin ergama?', ti: 'ብምንታይ ይሰደድ?' },

  followup: { am: '🗂 ክትትል', en: '🗂 Follow-up', om: '🗂 Hordoffii', ti: '🗂 ክትትል' },
  next: shared.nextFollowUp,
  clear: shared.clear,
  notes: shared.notes,
  notes_hint: {
    am: 'ማስታወሻ — ምን ተነጋገራችሁ? ምን ያሳስበዋል?',
    en: 'Notes — what did you talk about? What worries them?',
    om: 'Yaadannoo — maal haasoftan? Maaltu isa yaaddessa?',
    ti: 'መዘኻኸሪ — እንታይ ተዘራሪብኩም? እንታይ የሻቕሎ?',
  },
  save: { am: '✓ ክትትሉን አስቀምጥ', en: '✓ Save the follow-up', om: "✓ Hordoffii olkaa'i", ti: '✓ ነቲ ክትትል ዓቅብ' },
  saved: shared.signedSaved,

  delete: { am: 'ከሪፖርቱ ሰርዝ', en: 'Delete from the report', om: 'Gabaasa keessaa haqi', ti: 'ካብቲ ሪፖርት ደምስስ' },
  delete_title: { am: 'ይሰረዝ?', en: 'Delete?', om: 'Haqamuu?', ti: 'ይደምሰስ?' },
  delete_text: {
    am: '"{name}" ከገለፃ ሪፖርቱ ይሰረዛል። መልሶ ማምጣት አይቻልም።',
    en: '“{name}” will be deleted from the presentation report. This cannot be undone.',
    om: "“{name}” gabaasa dhiyeessaa keessaa ni haqama. Deebisuun hin danda'amu.",
    ti: '«{name}» ካብ ሪፖርት መግለጺ ክድምሰስ እዩ። ክምለስ ኣይክእልን እዩ።',
  },
  delete_no: { am: 'ተው', en: 'Keep', om: 'Dhiisi', ti: 'ሕደግ' },
  delete_yes: { ...shared.signedDelete, am: '🗑 ሰርዝ' },
  deleted: shared.signedDeleted,
});
