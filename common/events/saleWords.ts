import * as shared from '../sharedWords';
import type { Words } from '../words';

/** What a buyer reads, in the app and on the page where strangers buy. */
export const saleWords = {
  type: { am: 'የትኬት አይነት', en: 'Ticket type', om: 'Gosa tikeetii', ti: 'ዓይነት ቲኬት' },
  soldOut: { am: '😔 አልቋል', en: '😔 Sold out', om: '😔 Dhumeera', ti: '😔 ተወዲኡ' },
  fewLeft: { am: '🔥 የቀረው {n} ብቻ', en: '🔥 Only {n} left', om: '🔥 {n} qofatu hafe', ti: '🔥 {n} ጥራይ ተሪፉ' },
  quantity: { am: 'ስንት ትኬት?', en: 'How many tickets?', om: 'Tikeetii meeqa?', ti: 'ክንደይ ቲኬት?' },
  holders_h: {
    am: 'እያንዳንዱ ሰው የራሱ QR ትኬት ያገኛል።',
    en: 'Each person gets their own QR ticket.',
    om: 'Namni hundi tikeetii QR mataa isaa argata.',
    ti: 'ነፍሲ ወከፍ ሰብ ናቱ QR ቲኬት ይረክብ።',
  },
  name: { am: 'ሙሉ ስም *', en: 'Full name *', om: 'Maqaa guutuu *', ti: 'ምሉእ ስም *' },
  phone: shared.phoneNeeded,
  pay: { am: 'በቴሌብር ይክፈሉ', en: 'Pay with Telebirr', om: 'Telebirr dhaan kaffali', ti: 'ብቴሌብር ክፈሉ' },
  sendHere: {
    am: '📱 ወደዚህ ቁጥር ይላኩ (Telebirr)',
    en: '📱 Send it to this number (Telebirr)',
    om: '📱 Lakkoofsa kanatti ergi (Telebirr)',
    ti: '📱 ናብዚ ቁጽሪ ስደዱ (Telebirr)',
  },
  copy: shared.copy,
  reference: {
    am: 'የቴሌብር የግብይት ቁጥር (Transaction ID) *',
    en: 'Telebirr transaction number (Transaction ID) *',
    om: 'Lakkoofsa daddabarsa Telebirr (Transaction ID) *',
    ti: 'ቁጽሪ ምልውዋጥ ቴሌብር (Transaction ID) *',
  },
  receipt: {
    am: '📸 የክፍያ ደረሰኙን (ስክሪንሾት) ይጫኑ *',
    en: '📸 Add the payment receipt (a screenshot) *',
    om: '📸 Nagahee kaffaltii (suuraa iskiriinii) dabali *',
    ti: '📸 ቅብሊት ክፍሊት (ስክሪንሾት) ወስኹ *',
  },
  keeps: {
    am: 'እስከዚያ ቦታዎ ለ{n} ሰዓት ተይዞ ይቆያል።',
    en: 'Your places are kept for {n} hours meanwhile.',
    om: "Hamma sanatti bakki kee sa'aatii {n}f siif qabama.",
    ti: 'ክሳብ ሽዑ ቦታኹም ን{n} ሰዓት ተታሒዙ ይጸንሕ።',
  },
  /** For who is known by a phone number alone. */
  keepsFew: {
    am: 'እስከዚያ ቦታዎ ለ{n} ሰዓት ተይዞ ይቆያል፤ ለአንድ ስልክ ቁጥር ቢበዛ {most}።',
    en: 'Your places are kept for {n} hours meanwhile, at most {most} for one phone number.',
    om: "Hamma sanatti bakki kee sa'aatii {n}f siif qabama; lakkoofsa bilbilaa tokkoof yoo baay'ate {most}.",
    ti: 'ክሳብ ሽዑ ቦታኹም ን{n} ሰዓት ተታሒዙ ይጸንሕ፤ ንሓደ ቁጽሪ ስልኪ እንተበዝሐ {most}።',
  },
  keptUntil: {
    am: '⏳ ቦታዎ የተያዘው እስከ {time} ነው።',
    en: '⏳ Your places are kept until {time}.',
    om: '⏳ Bakki kee hamma {time}tti siif qabameera.',
    ti: '⏳ ቦታኹም ክሳብ {time} ተታሒዙ ኣሎ።',
  },
  notKept: {
    am: '⏳ ቦታ አልተያዘም፤ ክፍያው ቀድሞ የተረጋገጠ ትኬቱን ያገኛል።',
    en: '⏳ No places are kept now: whoever is confirmed first gets the tickets.',
    om: "⏳ Amma bakki hin qabamne: kan kaffaltiin isaa dursee mirkanaa'e tikeetii argata.",
    ti: '⏳ ሕጂ ቦታ ኣይተታሕዘን፤ ክፍሊቱ ቀዲሙ ዝተረጋገጸ ነቲ ቲኬት ይረክቦ።',
  },
  /** For who may be paying just now. */
  tooLate: {
    am: '😔 ትኬቱ በዚህ መካከል አልቋል ወይም ሽያጩ ተዘግቷል። አሁን አይክፈሉ! ከፍለው ከሆነ ቁጥሩንና ደረሰኙን ይላኩ፦ {host} ሌላ ቦታ ይሰጡዎታል ወይም ገንዘብዎን ይመልሳሉ።',
    en: '😔 The tickets ran out meanwhile, or sales have closed. Do not pay now! If you have already paid, send the number and receipt: {host} will find you another place or pay the money back.',
    om: '😔 Tikeetiin gidduutti dhumeera yookaan gurgurtaan cufameera. Amma hin kaffalin! Yoo kaffalte lakkoofsaa fi nagahee ergi: {host} bakka biraa siif kennu yookaan qarshii kee deebisu.',
    ti: '😔 እቲ ቲኬት ኣብዚ መንጎ ተወዲኡ ወይ መሸጣ ተዓጽዩ። ሕጂ ኣይትክፈሉ! ከፊልኩም እንተዄንኩም ቁጽርን ቅብሊትን ስደዱ፦ {host} ካልእ ቦታ ክህቡኹም ወይ ገንዘብኩም ክመልሱ እዮም።',
  },
  /** The same, where some are left, but not as many as were chosen. */
  tooFew: {
    am: '😔 አሁን የቀረው {n} ትኬት ብቻ ነው። ገና ካልከፈሉ መጀመሪያ ቁጥሩን ይቀንሱ! ከፍለው ከሆነ ቁጥሩንና ደረሰኙን ይላኩ፦ {host} ሌላ ቦታ ይሰጡዎታል ወይም ገንዘብዎን ይመልሳሉ።',
    en: '😔 Tickets left now: only {n}. If you have not paid yet, choose fewer first! If you have already paid, send the number and receipt: {host} will find you another place or pay the money back.',
    om: "😔 Amma tikeetii {n} qofatu hafe. Yoo hin kaffalin dursii lakkoofsa isaa hir'isi! Yoo kaffalte lakkoofsaa fi nagahee ergi: {host} bakka biraa siif kennu yookaan qarshii kee deebisu.",
    ti: '😔 ሕጂ {n} ቲኬት ጥራይ ተሪፉ። ገና እንተዘይከፊልኩም ቅድም ብዝሒ ቲኬት ኣጉድሉ! ከፊልኩም እንተዄንኩም ቁጽርን ቅብሊትን ስደዱ፦ {host} ካልእ ቦታ ክህቡኹም ወይ ገንዘብኩም ክመልሱ እዮም።',
  },
  /** For who has paid meanwhile. */
  late: {
    am: '😔 ክፍያዎ ደርሶናል፤ ነገር ግን ትኬቱ በዚህ መካከል አልቋል ወይም ሽያጩ ተዘግቷል። {host} ሌላ ቦታ ይሰጡዎታል ወይም ገንዘብዎን ይመልሳሉ።',
    en: '😔 We have your payment, but the tickets ran out meanwhile, or sales have closed. {host} will find you another place or pay the money back.',
    om: "😔 Kaffaltiin kee nu ga'eera; garuu tikeetiin gidduutti dhumeera yookaan gurgurtaan cufameera. {host} bakka biraa siif kennu yookaan qarshii kee deebisu.",
    ti: '😔 ክፍሊትኩም በጺሑና፤ ግን እቲ ቲኬት ኣብዚ መንጎ ተወዲኡ ወይ መሸጣ ተዓጽዩ። {host} ካልእ ቦታ ክህቡኹም ወይ ገንዘብኩም ክመልሱ እዮም።',
  },
  off: {
    am: '🚫 ዝግጅቱ ተሰርዟል',
    en: '🚫 The event is called off',
    om: '🚫 Sagantichi haqameera',
    ti: '🚫 እቲ መደብ ተሰሪዙ',
  },
  /** For who has paid. */
  offAsPaid: {
    am: '🚫 ዝግጅቱ ተሰርዟል። የከፈሉትን ገንዘብ {host} ይመልሱልዎታል።',
    en: '🚫 The event is called off. {host} pays back what you have paid.',
    om: '🚫 Sagantichi haqameera. Qarshii kaffalte {host} siif deebisu.',
    ti: '🚫 እቲ መደብ ተሰሪዙ። ዝኸፈልኩምዎ ገንዘብ {host} ክመልሱልኩም እዮም።',
  },
  noneLeft: {
    am: '😔 ትኬቱ አልቋል',
    en: '😔 The tickets are sold out',
    om: '😔 Tikeetiin dhumeera',
    ti: '😔 እቲ ቲኬት ተወዲኡ',
  },
  closed: shared.signedClosed,
  send: { am: '🎟️ ላክ — {price}', en: '🎟️ Send — {price}', om: '🎟️ Ergi — {price}', ti: '🎟️ ስደድ — {price}' },
  take: { am: '🎟️ ትኬቱን ውሰድ', en: '🎟️ Take the ticket', om: '🎟️ Tikeetii fudhadhu', ti: '🎟️ ቲኬት ውሰድ' },
} satisfies Record<string, Words>;
