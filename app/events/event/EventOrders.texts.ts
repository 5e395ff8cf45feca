/*
 * Holds the wording for ticket orders: the filters and cards of the list, the form for a refusal,
 * paying money back, sending the ticket, and the sheet for sales by hand. `EventOrders` and
 * `CashTicketSheet` both read from this one table, so a text changed for one of them may show in
 * the other. `payMethodText` picks the name of a payment method and is also used by the finance
 * part. Some of the texts are for the leader of the event, others are read by the buyer, such as
 * the reasons for a refusal and the message with the ticket's link.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * `pending`, `approved`, `rejected`, `all` and `owed` are looked up by the filter's own value, so
 * these keys must stay equal to the filters in `EventOrders`. Where a shared entry is spread and
 * `am` follows, the order matters: the later `am` wins, and put before the spread it would be
 * overwritten. `usual_reason` and `back_reason` are more than hints: they are sent to the buyer as
 * the reason if the leader types nothing. Placeholders such as {sum}, {name} and {time} are filled
 * in by name and must be spelt alike in all four languages.
 */
export const ordersText = textTable({
  pending: { ...shared.signedWaiting, am: '⏳ በመጠባበቅ' },
  approved: shared.approvedOnes,
  rejected: { am: '❌ ውድቅ', en: '❌ Rejected', om: '❌ Kan didaman', ti: '❌ ዝተነጽጉ' },
  all: shared.all,
  owed: { am: '↩️ የሚመለስ', en: '↩️ To pay back', om: "↩️ Kan deebi'u", ti: '↩️ ዝምለስ' },
  none: { am: '📭 ምንም የለም', en: '📭 Nothing here', om: '📭 Homtuu hin jiru', ti: '📭 ዋላ ሓንቲ የለን' },
  receipt: shared.receipt,
  cash: { am: '💵 ካሽ', en: '💵 Cash', om: '💵 Callaa', ti: '💵 ካሽ' },
  cash_door: {
    am: '💵 ካሽ (በር ላይ)',
    en: '💵 Cash (at the door)',
    om: '💵 Callaa (balbala irratti)',
    ti: '💵 ካሽ (ኣብ ኣፍ ደገ)',
  },
  free: { am: '🎁 ነፃ', en: '🎁 Free', om: '🎁 Bilisaan', ti: '🎁 ነጻ' },
  mobile: { am: '📱 ቴሌብር', en: '📱 Telebirr', om: '📱 Telebirr', ti: '📱 ቴሌብር' },
  reject: { ...shared.signedReject, am: '❌ ውድቅ' },
  approve: {
    am: '✅ ክፍያው ደርሷል — አፅድቅ',
    en: '✅ Paid — approve',
    om: "✅ Kaffaltiin ga'eera — mirkaneessi",
    ti: '✅ ክፍሊት በጺሑ — ኣጽድቕ',
  },
  /** Where that is no longer the event's own number. */
  paid_to: {
    am: '📱 የተከፈለበት ቁጥር፦ {phone}',
    en: '📱 Paid to {phone}',
    om: '📱 Lakkoofsa itti kaffalame: {phone}',
    ti: '📱 ዝተኸፈለሉ ቁጽሪ፦ {phone}',
  },
  send_ticket: { am: '💬 ትኬቱን ላክ', en: '💬 Send the ticket', om: '💬 Tikeetii ergi', ti: '💬 ቲኬት ስደድ' },
  link: shared.signedLink,
  link_copied: {
    am: '✓ የትኬቱ ሊንክ ተቀድቷል',
    en: "✓ The ticket's link is copied",
    om: '✓ Liinkiin tikeetii garagalfameera',
    ti: '✓ ሊንክ ናይቲ ቲኬት ተቐዲሑ',
  },

  kept: {
    am: '⏳ ቦታው እስከ {time} ተይዟል',
    en: '⏳ Places kept until {time}',
    om: '⏳ Bakki hamma {time}tti qabameera',
    ti: '⏳ ቦታ ክሳብ {time} ተታሒዙ',
  },
  not_kept: {
    am: '⌛ ቦታ አልተያዘም፤ ትኬት እስካለ ማፅደቅ ይችላሉ',
    en: '⌛ No places kept: you can approve it while there are tickets',
    om: '⌛ Bakki hin qabamne; hamma tikeetiin jirutti mirkaneessuu dandeessa',
    ti: '⌛ ቦታ ኣይተታሕዘን፤ ቲኬት ክሳብ ዘሎ ከተጽድቑ ትኽእሉ',
  },
  late: {
    am: '😔 ትኬቱ ካለቀ ወይም ሽያጩ ከተዘጋ በኋላ የመጣ ክፍያ፦ ቦታ ካለ (ወይም ትኬት ጨምረው) ያፅድቁ፤ አለዚያ ውድቅ አድርገው ገንዘቡን ይመልሱ',
    en: '😔 Paid when no ticket was left or sales had closed: approve it if there is a place, or add tickets first; else reject it and pay the money back',
    om: '😔 Tikeetiin erga dhumee yookaan gurgurtaan erga cufamee kan kaffalame: bakki yoo jiraate (yookaan tikeetii dabaliitii) mirkaneessi; yoo kanaa achii didiitii qarshii deebisi',
    ti: '😔 ቲኬት ምስ ተወድአ ወይ መሸጣ ምስ ተዓጽወ ዝተኸፍለ፦ ቦታ እንተሃልዩ (ወይ ቲኬት ወሲኽኩም) ኣጽድቑ፤ እንተዘየለ ነጺግኩም ገንዘብ መልሱ',
  },
  several: {
    am: '☑️ ብዙ ውድቅ አድርግ',
    en: '☑️ Reject several',
    om: "☑️ Baay'ee didi",
    ti: '☑️ ብዙሕ ንጸግ',
  },
  choose_all: { am: 'ሁሉንም ምረጥ', en: 'Choose all', om: 'Hunda filadhu', ti: 'ኩሉ ምረጽ' },
  reject_chosen: { am: '❌ ውድቅ አድርግ ({n})', en: '❌ Reject ({n})', om: '❌ Didi ({n})', ti: '❌ ንጸግ ({n})' },
  cancel: shared.cancel,

  reject_title: shared.signedReject,
  reason: {
    am: 'ምክንያት (ገዢው ያየዋል)',
    en: 'Reason (the buyer sees it)',
    om: 'Sababa (bitataan ni arga)',
    ti: 'ምኽንያት (ገዛኢ ይርእዮ)',
  },
  usual_reason: {
    am: 'ክፍያው አልደረሰም / የግብይት ቁጥሩ አልተገኘም',
    en: 'The payment has not arrived / the transaction number was not found',
    om: 'Kaffaltiin hin geenye / lakkoofsi daddabarsaa hin argamne',
    ti: 'ክፍሊት ኣይበጽሐን / ቁጽሪ ምልውዋጥ ኣይተረኽበን',
  },
  back_reason: {
    am: 'ክፍያዎ ደርሷል፤ ግን ቦታ የለም። ገንዘብዎን እመልሳለሁ።',
    en: 'Your payment has arrived, but there is no place. I will pay it back.',
    om: "Kaffaltiin kee ga'eera; garuu bakki hin jiru. Qarshii kee nan deebisa.",
    ti: 'ክፍሊትኩም በጺሑ፤ ግን ቦታ የለን። ገንዘብኩም ክመልሶ እየ።',
  },
  pays_back: {
    am: '↩️ ክፍያው ደርሷል፤ ገንዘቡን እመልሳለሁ',
    en: '↩️ The payment has arrived: I pay it back',
    om: "↩️ Kaffaltiin ga'eera: nan deebisa",
    ti: '↩️ እቲ ክፍሊት በጺሑ፦ ክመልሶ እየ',
  },
  pay_back: {
    am: '✓ {sum} መልሻለሁ',
    en: '✓ I have paid back {sum}',
    om: '✓ {sum} deebiseera',
    ti: '✓ {sum} መሊሰ',
  },
  paid_back_title: {
    am: '{sum} ለ{name} መልሰዋል?',
    en: 'Have you paid {sum} back to {name}?',
    om: '{name}f {sum} deebisteettaa?',
    ti: '{sum} ን{name} መሊስኩም ዲኹም?',
  },
  paid_back: { am: '✓ መልሻለሁ', en: '✓ Paid back', om: '✓ Deebiseera', ti: '✓ መሊሰ' },
  reject_yes: { ...shared.reject, am: 'ውድቅ' },

  offer: { am: '🎟️ ትኬቱ ተፈጥሯል', en: '🎟️ The ticket is made', om: '🎟️ Tikeetiin uumameera', ti: '🎟️ ቲኬት ተፈጢሩ' },
  offer_text: {
    am: 'QR ትኬቱን ለ{name} በWhatsApp ልላክ?',
    en: 'Send the QR ticket to {name} by WhatsApp?',
    om: "Tikeetiin QR {name}f WhatsApp'n ergamuu?",
    ti: 'ቲኬት QR ን{name} ብWhatsApp ይሰደድ?',
  },
  later: shared.later,
  send: shared.signedSend,
  message: {
    am: '🎟️ {title}\nሰላም {name}! ክፍያዎ ተረጋግጧል ✅\nQR ትኬትዎ እዚህ ነው (በር ላይ ያሳዩ) 👇\n{link}',
    en: '🎟️ {title}\nHello {name}! Your payment is confirmed ✅\nHere is your QR ticket (show it at the door) 👇\n{link}',
    om: "🎟️ {title}\nAkkam {name}! Kaffaltiin kee mirkanaa'eera ✅\nTikeetiin QR kee kunooti (balbala irratti agarsiisi) 👇\n{link}",
    ti: '🎟️ {title}\nሰላም {name}! ክፍሊትኩም ተረጋጊጹ ✅\nቲኬት QR ኣብዚ ኣሎ (ኣብ ኣፍ ደገ ኣርእዩ) 👇\n{link}',
  },

  by_hand: { am: '💵 በእጅ ሽያጭ', en: '💵 Sell by hand', om: '💵 Harkaan gurguri', ti: '💵 ብኢድ ምሻጥ' },
  by_hand_hint: {
    am: 'ካሽ ተቀብለው ወዲያው QR ትኬት ይፈጥራሉ',
    en: 'You take the cash and make the QR ticket at once',
    om: 'Callaa fudhattee yeruma sana tikeetii QR uumta',
    ti: 'ካሽ ተቐቢልኩም ብኡንብኡ ቲኬት QR ትፈጥሩ',
  },
  quantity: shared.quantity,
  holder_name: { am: '🎫 {n} · ስም *', en: '🎫 {n} · Name *', om: '🎫 {n} · Maqaa *', ti: '🎫 {n} · ስም *' },
  phone: shared.phone,
  total: { am: 'ጠቅላላ፦ {sum}', en: 'Total: {sum}', om: 'Waliigala: {sum}', ti: 'ድምር፦ {sum}' },
  create: { am: '✅ ትኬት ፍጠር', en: '✅ Create', om: '✅ Tikeetii uumi', ti: '✅ ቲኬት ፍጠር' },
  created: {
    am: '✅ {n} ትኬት ተፈጥሯል',
    en: '✅ {n} ticket{s} made',
    om: '✅ Tikeetiin {n} uumameera',
    ti: '✅ {n} ቲኬት ተፈጢሩ',
  },
  none_left: {
    am: '⚠️ የቀረ ትኬት የለም',
    en: '⚠️ No tickets are left',
    om: '⚠️ Tikeetiin hafe hin jiru',
    ti: '⚠️ ዝተረፈ ቲኬት የለን',
  },
  no_name: {
    am: '⚠️ የገዢውን ስም ያስገቡ',
    en: "⚠️ Enter the buyer's name",
    om: '⚠️ Maqaa bitataa galchi',
    ti: '⚠️ ስም ገዛኢ ኣእትዉ',
  },
});

/**
 * `atDoor` makes a difference for cash alone: 'cash' gives `cash_door` with it and `cash` without
 * it, while 'free' gives `free` either way. Whatever is neither of the two is named as mobile
 * payment, so a further method would be shown as Telebirr until it gets a case of its own here.
 * The order cards leave `atDoor` out, and the finance report sets it, because its line sums up the
 * cash of the whole event.
 */
export const payMethodText = (method: string, atDoor = false): string =>
  ordersText(method === 'cash' ? (atDoor ? 'cash_door' : 'cash') : method === 'free' ? 'free' : 'mobile');
