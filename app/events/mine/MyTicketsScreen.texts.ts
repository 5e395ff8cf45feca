/*
 * Gives the member's ticket pages their words in Amharic, English, Oromo and Tigrinya. Some texts
 * are written here, others come from tables shared with the rest of the program, so changing one
 * of those changes it elsewhere too. The state uses the resulting function as well as the screen:
 * it takes `copied` from here, and `yours`, which has no entry of its own below, from ticketWords.
 * Values go in by the name of their placeholder: with n as 3, the English `bought` reads "🎫 3
 * bought".
 */
import { saleWords } from '../../../common/events/saleWords';
import { ticketWords } from '../../../common/events/ticketWords';
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * ticketWords is spread first, so an entry below with the same key replaces the shared one. A key
 * ending in _h is the longer explanation that belongs to the key without it. Some of these
 * explanations quote the names of the events tab and of the share button, so they must be changed
 * together with shared.events and shared.share. Oromo uses the apostrophe as a letter, which is
 * why several of its texts stand in double quotes and use curly ones inside. Placeholders such as
 * {n} must stay the same in the four languages.
 */
export const ticketsText = textTable({
  ...ticketWords,
  title: shared.tickets,
  events: shared.events,
  tickets: shared.myTickets,
  invited: { am: 'የጋበዝኳቸው', en: 'I invited', om: 'Kan ani affeere', ti: 'ዝዓደምክዎም' },

  noEvents: {
    am: 'ለጊዜው ክፍት ዝግጅት የለም',
    en: 'No open event for now',
    om: 'Ammaaf sagantaan banaan hin jiru',
    ti: 'ንግዚኡ ክፉት መደብ የለን',
  },
  noEvents_h: {
    am: 'ሊደርዎ አዲስ ስልጠና ወይም ዝግጅት ሲከፍት ማሳወቂያ ይደርስዎታል።',
    en: 'You will be notified when your leader opens a new training or event.',
    om: 'Hogganaan kee leenjii yookaan sagantaa haaraa yeroo banu si beeksifna.',
    ti: 'መራሒኹም ሓድሽ ስልጠና ወይ መደብ ምስ ከፈተ ክንሕብረኩም ኢና።',
  },
  buy: shared.buyTicket,
  closed: shared.signedClosed,
  soldOut: saleWords.soldOut,
  off: saleWords.off,
  late: saleWords.late,
  offAsPaid: saleWords.offAsPaid,
  share: shared.share,
  link: {
    am: 'የእርስዎ ሊንክ — በዚህ የሚገዙት በእርስዎ ስም ይቆጠራሉ',
    en: 'Your link: whoever buys through it counts as yours',
    om: "Liinkii kee: kan isaan bitan maqaa keetiin lakkaa'amu",
    ti: 'ሊንክኩም፦ ብእኡ ዝገዝኡ ብስምኩም ይቑጸሩ',
  },
  bought: { am: '🎫 {n} ገዝተዋል', en: '🎫 {n} bought', om: '🎫 {n} bitaniiru', ti: '🎫 {n} ገዚኦም' },
  waiting: { am: '⏳ {n} በመጠባበቅ', en: '⏳ {n} waiting', om: '⏳ {n} eegaa jiru', ti: '⏳ {n} ይጽበዩ' },
  copied: {
    am: '✓ የእርስዎ ሊንክ ተቀድቷል',
    en: '✓ Your link is copied',
    om: '✓ Liinkiin kee garagalfameera',
    ti: '✓ ሊንክኩም ተቐዲሑ',
  },

  noTickets: {
    am: 'ገና ትኬት የለዎትም',
    en: 'You have no ticket yet',
    om: 'Ammallee tikeetii hin qabdu',
    ti: 'ገና ቲኬት የብልኩምን',
  },
  noTickets_h: {
    am: 'በ«🎟️ ዝግጅቶች» ውስጥ ትኬት ሲገዙ QR ትኬትዎ እዚህ ይታያል።',
    en: 'When you buy a ticket under “Events”, its QR code shows here.',
    om: "Yeroo “Sagantaalee” keessatti tikeetii bittu, QR isaa asitti mul'ata.",
    ti: 'ኣብ «መደባት» ቲኬት ምስ ገዛእኩም፣ QR ቲኬትኩም ኣብዚ ይርአ።',
  },
  toCome: {
    am: 'ሊደሩ ደረሰኙን ሲያረጋግጥ QR ትኬቱ እዚህ ይመጣል',
    en: 'The QR ticket comes here once the leader has confirmed the receipt',
    om: 'Hogganaan nagahee yeroo mirkaneessu tikeetiin QR as dhufa',
    ti: 'መራሒ ነቲ ቅብሊት ምስ ኣረጋገጸ QR ቲኬት ናብዚ ይመጽእ',
  },
  tap: {
    am: '🔍 ሲነኩ ትልቅ QR ይከፈታል',
    en: '🔍 Tap for a large QR code',
    om: '🔍 Tuqi: QR guddaan banama',
    ti: '🔍 ምስ ጠወቕኩምዎ ዓቢ QR ይኽፈት',
  },

  nobody: {
    am: 'በሊንክዎ ገና የገዛ የለም',
    en: 'Nobody has bought through your link yet',
    om: 'Ammallee namni liinkii keetiin bite hin jiru',
    ti: 'ገና ብሊንክኩም ዝገዝአ የለን',
  },
  nobody_h: {
    am: '«🎟️ ዝግጅቶች» ውስጥ «አጋራ» ብለው ፖስተሩን በሊንክዎ ያጋሩ — የገዙት፣ የገቡት፣ የጨረሱትና ያቋረጡት እዚህ ይታያሉ።',
    en: 'Share the poster with your link: “Share” under “Events”. Who bought, came in, finished or left early shows here.',
    om: "Poostarii liinkii kee wajjin qoodi: “Sagantaalee” keessatti “Qoodi”. Kan bitan, seenan, xumuranii fi addaan kutan asitti mul'atu.",
    ti: 'ኣብ «መደባት» «ኣካፍል» ኢልኩም ነቲ ፖስተር ምስ ሊንክኩም ኣካፍሉ፦ ዝገዝኡ፣ ዝኣተዉ፣ ዝወድኡን ዘቋረጹን ኣብዚ ይርኣዩ።',
  },
  inside: { am: '🟢 {n} ውስጥ', en: '🟢 {n} inside', om: '🟢 {n} keessa', ti: '🟢 {n} ኣብ ውሽጢ' },
  finished: { am: '✅ {n} ጨረሱ', en: '✅ {n} finished', om: '✅ {n} xumuran', ti: '✅ {n} ወዲኦም' },
  away: { am: '🟠 {n} ያልተመለሱ', en: '🟠 {n} not back', om: '🟠 {n} hin deebine', ti: '🟠 {n} ዘይተመልሱ' },
  left: { am: '🔴 {n} አቋረጡ', en: '🔴 {n} left early', om: '🔴 {n} addaan kutan', ti: '🔴 {n} ኣቋሪጾም' },
  notArrived: { am: '⚪ {n} ያልመጡ', en: '⚪ {n} not arrived', om: '⚪ {n} hin dhufne', ti: '⚪ {n} ዘይመጹ' },
  unpaid: {
    am: '⏳ ክፍያ በመጠባበቅ',
    en: '⏳ Payment pending',
    om: '⏳ Kaffaltii eegaa',
    ti: '⏳ ክፍሊት ይጽበ',
  },

  ticket: { am: '🎫 ትኬት', en: '🎫 Ticket', om: '🎫 Tikeetii', ti: '🎫 ቲኬት' },
  shareLink: { am: 'ሊንኩን አጋራ', en: 'Share the link', om: 'Liinkii qoodi', ti: 'ሊንክ ኣካፍል' },
});
