/*
 * Holds the words of the ticket purchase in Amharic, English, Oromo and Tigrinya. The purchase
 * state picks from them by key when it checks the form and when it copies the pay phone. Its check
 * stops at the first fault, in the order name, phone, reference, receipt, and the chosen text is
 * shown both as a snack and at its field. A free ticket needs neither of the last two.
 */
import { saleWords } from '../../../common/events/saleWords';
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * The sale words come first, so a key repeated below would replace theirs. Names in braces are
 * filled in by the caller and must be spelled alike in the four languages. The state counts
 * holders from 0 but passes place + 1, so the first holder's fault speaks of ticket 1. The phone's
 * text also gets the name, which has passed its own check by then and has at least two characters.
 * The text for a copied number is used only when copying worked; otherwise the snack shows the
 * number itself.
 */
export const buyText = textTable({
  ...saleWords,
  title: { am: '🛒 ትኬት ግዛ', en: '🛒 Buy a ticket', om: '🛒 Tikeetii biti', ti: '🛒 ቲኬት ግዛእ' },
  most: { am: 'ቢበዛ {n}', en: 'At most {n}', om: "Yoo baay'ate {n}", ti: 'እንተበዝሐ {n}' },
  holders: {
    am: 'የተሳታፊዎች ስምና ስልክ',
    en: "Participants' names and phones",
    om: 'Maqaa fi bilbila hirmaattotaa',
    ti: 'ስምን ስልክን ተሳተፍቲ',
  },
  me: { am: 'እኔ', en: 'Me', om: 'Ana', ti: 'ኣነ' },
  participant: { am: 'ተሳታፊ', en: 'Participant', om: 'Hirmaataa', ti: 'ተሳታፊ' },
  forMe: { am: 'ለራሴ', en: 'For myself', om: 'Ofii kootiif', ti: 'ንባዕለይ' },
  copied: { am: '✓ ቁጥሩ ተቀድቷል', en: '✓ Number copied', om: '✓ Lakkoofsi garagalfameera', ti: '✓ ቁጽሪ ተቐዲሑ' },
  total: shared.total,
  totalFree: { am: 'ጠቅላላ፦ ነፃ 🎉', en: 'Total: free 🎉', om: 'Waliigala: bilisaan 🎉', ti: 'ድምር፦ ነጻ 🎉' },
  chosen: {
    am: '✅ ደረሰኙ ተመርጧል — ለመቀየር ይንኩ',
    en: '✅ Receipt chosen. Tap to change it.',
    om: '✅ Nagaheen filatameera. Jijjiiruuf tuqi.',
    ti: '✅ ቅብሊት ተመሪጹ። ንምቕያር ጠውቑ።',
  },
  after: {
    am: '🔒 ሊደሩ ደረሰኙን ካረጋገጠ በኋላ QR ትኬቶቹ ይፈጠራሉ።',
    en: '🔒 The QR tickets are made once the leader has checked the receipt.',
    om: '🔒 Tikeetonni QR erga hogganaan nagahee mirkaneessee booda uumamu.',
    ti: '🔒 መራሒ ነቲ ቅብሊት ምስ ኣረጋገጸ QR ቲኬታት ይፍጠሩ።',
  },
  e_name: {
    am: '⚠️ የ{n}ኛው ትኬት ባለቤት ስም ያስገቡ',
    en: '⚠️ Enter the name for ticket {n}',
    om: '⚠️ Maqaa abbaa tikeetii {n}ffaa galchi',
    ti: '⚠️ ስም ዋና {n}ይ ቲኬት ኣእትዉ',
  },
  e_phone: {
    am: '⚠️ የ{n}ኛው ትኬት ባለቤት ({name}) ስልክ ያስገቡ',
    en: '⚠️ Enter the phone for ticket {n} ({name})',
    om: '⚠️ Bilbila abbaa tikeetii {n}ffaa ({name}) galchi',
    ti: '⚠️ ስልኪ ዋና {n}ይ ቲኬት ({name}) ኣእትዉ',
  },
  e_reference: {
    am: '⚠️ የቴሌብር የግብይት ቁጥሩን ያስገቡ',
    en: '⚠️ Enter the Telebirr transaction number',
    om: '⚠️ Lakkoofsa daddabarsa Telebirr galchi',
    ti: '⚠️ ቁጽሪ ምልውዋጥ ቴሌብር ኣእትዉ',
  },
  e_receipt: {
    am: '⚠️ የክፍያ ደረሰኙን (ስክሪንሾት) ይጫኑ',
    en: '⚠️ Add the payment receipt (a screenshot)',
    om: '⚠️ Nagahee kaffaltii (suuraa iskiriinii) dabali',
    ti: '⚠️ ቅብሊት ክፍሊት (ስክሪንሾት) ወስኹ',
  },
  ready: shared.ticketReady,
  ready_h: {
    am: 'QR ትኬቶችዎ «🎫 የኔ ትኬቶች» ውስጥ ናቸው።',
    en: 'Your QR tickets are in “🎫 My tickets”.',
    om: 'Tikeetonni QR kee “🎫 Tikeetota koo” keessa jiru.',
    ti: 'QR ቲኬታትኩም ኣብ «🎫 ቲኬታተይ» ኣለዉ።',
  },
  ordered: {
    am: '✅ ትዕዛዝዎ ደርሷል',
    en: '✅ We have received your order',
    om: "✅ Ajajni kee ga'eera",
    ti: '✅ ትእዛዝኩም በጺሑ',
  },
  ordered_h: {
    am: 'ሊደሩ ክፍያውን ሲያረጋግጡ ማሳወቂያ ይደርስዎታል፤ QR ትኬቶቹ «🎫 የኔ ትኬቶች» ውስጥ ይመጣሉ።',
    en: 'You will be notified when the leader confirms the payment. The QR tickets then come to “🎫 My tickets”.',
    om: 'Hogganaan yeroo kaffaltii mirkaneessu si beeksifna; tikeetonni QR “🎫 Tikeetota koo” keessatti dhufu.',
    ti: 'መራሒ ነቲ ክፍሊት ምስ ኣረጋገጸ ክንሕብረኩም ኢና፤ QR ቲኬታት ኣብ «🎫 ቲኬታተይ» ይመጹ።',
  },
  others: {
    am: 'ለሌሎቹ ባለቤቶች ትኬታቸውን ከዚያው መላክ ይችላሉ።',
    en: 'From there you can send the others their tickets.',
    om: 'Achumaa warra kaaniif tikeetii isaanii erguu dandeessa.',
    ti: 'ካብኡ ንካልኦት ቲኬቶም ክትሰዱሎም ትኽእሉ ኢኹም።',
  },
  ok: shared.ok,
});
