/*
 * Holds the sentences that visitors read while they find, book and pay for coaching, and the
 * notices that leaders get about it, in the languages am, en, om and ti. Pages pick an entry by
 * its key and hand it to say with a language and values. Refusals and notices take the whole entry
 * instead, so the language is not chosen where they are raised. The placeholders in braces must be
 * spelled alike in all four languages and match the names that the calling code passes.
 */
import * as shared from '../../common/sharedWords';
/**
 * The keys are used by name in the pages, and the helpers that take a `keyof typeof texts` let the
 * type checker catch a renamed one. Placeholders are filled by the caller: {n} with 45 turns
 * `minutes` into "45 minutes". Three entries speak of the hold: `keeps` before booking, with a
 * number of hours, `keptUntil` afterwards, with a moment, and `notKept` on both pages. `taken` and
 * `notOffered` serve both as a sentence on the booking's page and as the reason of a refusal, so
 * their wording has to fit either place.
 */
export const texts = {
  coaching: shared.signedCoaching,
  minutes: { am: '{n} ደቂቃ', en: '{n} minutes', om: 'Daqiiqaa {n}', ti: '{n} ደቒቕ' },
  when: { am: 'መቼ ይመችዎታል?', en: 'When would suit you?', om: 'Yoom siif mijata?', ti: 'መዓስ ይጥዕመኩም?' },
  noTime: {
    am: 'ለጊዜው ነፃ ሰዓት የለም። ቆይተው እንደገና ይመልከቱ።',
    en: 'There is no free time at the moment. Please look again later.',
    om: "Yeroof sa'aatiin bilisaa hin jiru. Maaloo booda irra deebi'ii ilaali.",
    ti: 'ንግዚኡ ነጻ ሰዓት የለን። በጃኹም ጸኒሕኩም እንደገና ርኣዩ።',
  },
  about: {
    am: 'ስለ ምን መነጋገር ይፈልጋሉ? (አማራጭ)',
    en: 'What would you like to talk about? (optional)',
    om: "Waa'ee maalii haasa'uu barbaadda? (filannoo)",
    ti: 'ብዛዕባ እንታይ ክትዘራረቡ ትደልዩ? (ኣማራጺ)',
  },
  payLater: {
    am: 'ክፍያው ቀጠሮ ከያዙ በኋላ ነው።',
    en: 'You pay once the time is yours.',
    om: 'Erga beellama qabattee booda kaffalta.',
    ti: 'ቆጸራ ምስ ሓዝኩም ኢኹም እትኸፍሉ።',
  },
  keeps: {
    am: 'ሰዓቱ ለ{n} ሰዓት ተይዞ ይቆያል።',
    en: 'The time is kept for you for {n} hours.',
    om: "Sa'aatichi sa'aatii {n}f siif qabama.",
    ti: 'እቲ ግዜ ን{n} ሰዓት ተታሒዙ ይጸንሕ።',
  },
  keptUntil: {
    am: '⏳ ሰዓቱ እስከ {time} ተይዞልዎታል።',
    en: '⏳ The time is kept for you until {time}.',
    om: "⏳ Sa'aatichi hamma {time}tti siif qabameera.",
    ti: '⏳ እቲ ግዜ ክሳብ {time} ተታሒዙልኩም ኣሎ።',
  },
  notKept: {
    am: '⏳ ሰዓቱ አሁን አልተያዘም፤ ቀድሞ የተረጋገጠለት ያገኘዋል።',
    en: '⏳ The time is not kept now: whoever is confirmed first has it.',
    om: "⏳ Sa'aatichi amma hin qabamne: kan dursee mirkanaa'eef argata.",
    ti: '⏳ እቲ ግዜ ሕጂ ኣይተታሕዘን፤ ቀዲሙ ዝተረጋገጸሉ ይረኽቦ።',
  },
  book: { am: '📅 ቀጠሮ ያዝ', en: '📅 Book', om: '📅 Beellama qabadhu', ti: '📅 ቆጸራ ሓዝ' },
  chooseTime: {
    am: 'ቀንና ሰዓት ይምረጡ',
    en: 'Choose a day and a time',
    om: "Guyyaa fi sa'aatii filadhu",
    ti: 'መዓልትን ሰዓትን ምረጹ',
  },
  taken: {
    am: 'ይህ ሰዓት አሁን ተይዟል። ሌላ ሰዓት ይምረጡ።',
    en: 'This time has just been taken. Choose another one.',
    om: "Sa'aatiin kun amma qabameera. Kan biraa filadhu.",
    ti: 'እዚ ሰዓት ሕጂ ተታሒዙ። ካልእ ሰዓት ምረጹ።',
  },
  /** The form that was sent is one of an earlier version. */
  outdated: {
    am: 'ይህ ገጽ ተቀይሯል። እንደገና ይክፈቱት።',
    en: 'This page has changed. Open it again.',
    om: "Fuulli kun jijjiirameera. Irra deebi'ii bani.",
    ti: 'እዚ ገጽ ተቐይሩ። እንደገና ክፈትዎ።',
  },
  notOffered: {
    am: 'ይህ አገልግሎት አሁን አይሰጥም።',
    en: 'This service is not offered any more.',
    om: 'Tajaajilli kun amma hin kennamu.',
    ti: 'እዚ ኣገልግሎት ሕጂ ኣይወሃብን።',
  },
  askNow: {
    am: 'ስለ ቀጠሮዎ አሁን {name}ን ይጠይቁ።',
    en: 'Ask {name} about your booking now.',
    om: "Waa'ee beellama keetii amma {name} gaafadhu.",
    ti: 'ብዛዕባ ቆጸራኹም ሕጂ ን{name} ሕተቱ።',
  },
  askForMoney: {
    am: 'ስለ ቀጠሮዎና ስለከፈሉት ገንዘብ አሁን {name}ን ይጠይቁ።',
    en: 'Ask {name} about your booking and your money now.',
    om: "Waa'ee beellama keetii fi maallaqa kaffaltee amma {name} gaafadhu.",
    ti: 'ብዛዕባ ቆጸራኹምን ዝኸፈልኩምዎ ገንዘብን ሕጂ ን{name} ሕተቱ።',
  },

  with: { am: 'ከ{name} ጋር', en: 'With {name}', om: '{name} waliin', ti: 'ምስ {name}' },
  waits: {
    am: '{name} ሲያረጋግጡ እዚህ ይታያል።',
    en: '{name} has yet to confirm it. You will see it here.',
    om: 'Yeroo {name} mirkaneessan asitti argita.',
    ti: '{name} ምስ ኣረጋገጽዎ ኣብዚ ክትርእዩ ኢኹም።',
  },
  toPay: {
    am: '{name} እንዲያረጋግጡ {price} ይክፈሉ።',
    en: 'Pay {price}, so that {name} can confirm it.',
    om: 'Akka {name} mirkaneessaniif {price} kaffali.',
    ti: '{name} ምእንቲ ከረጋግጹ {price} ክፈሉ።',
  },
  checked: {
    am: '{name} ክፍያዎን እያረጋገጡ ነው።',
    en: '{name} is checking your payment.',
    om: '{name} kaffaltii kee mirkaneessaa jiru.',
    ti: '{name} ክፍሊትኩም የረጋግጹ ኣለዉ።',
  },
  notArrived: {
    am: 'ክፍያው አልደረሰም። የክፍያ ቁጥሩን ይመልከቱና እንደገና ይላኩ።',
    en: 'Your payment has not arrived. Look at the transaction number and send it again.',
    om: "Kaffaltiin kee hin geenye. Lakkoofsa daddabarsaa ilaaliitii irra deebi'ii ergi.",
    ti: 'ክፍሊትኩም ኣይበጽሐን። ቁጽሪ ምልውዋጥ ርኣዩ እሞ እንደገና ስደዱ።',
  },
  noAccount: shared.tellsHowToPay,
  payTo: {
    am: 'የሚከፍሉበት አካውንት',
    en: 'The account that you pay to',
    om: 'Herrega itti kaffaltu',
    ti: 'እትኸፍሉሉ ኣካውንት',
  },
  payRef: { am: 'የግብይት ቁጥር', en: 'Transaction number', om: 'Lakkoofsa daddabarsaa', ti: 'ቁጽሪ ምልውዋጥ' },
  receipt: { am: '📷 የደረሰኝ ፎቶ', en: '📷 Picture of the receipt', om: '📷 Suuraa nagahee', ti: '📷 ስእሊ ቅብሊት' },
  havePaid: { am: 'ከፍያለሁ', en: 'I have paid', om: 'Kaffaleera', ti: 'ከፊለ ኣለኹ' },
  proof: {
    am: 'የክፍያ ቁጥሩን ወይም የደረሰኙን ፎቶ ያስገቡ',
    en: 'Enter the transaction number, or add a picture of the receipt',
    om: 'Lakkoofsa daddabarsaa yookaan suuraa nagahee galchi',
    ti: 'ቁጽሪ ምልውዋጥ ወይ ስእሊ ቅብሊት ኣእትዉ',
  },
  changed: {
    am: 'ቀጠሮው ተቀይሯል። ገጹን እንደገና ይክፈቱ።',
    en: 'The booking has changed. Open the page again.',
    om: "Beellamni jijjiirameera. Fuula irra deebi'ii bani.",
    ti: 'እቲ ቆጸራ ተቐይሩ። ነቲ ገጽ እንደገና ክፈትዎ።',
  },
  join: { am: '🔗 ወደ ስብሰባው ግባ', en: '🔗 Join the meeting', om: "🔗 Walga'iitti seeni", ti: '🔗 ናብቲ ኣኼባ እቶ' },
  keep: {
    am: 'ይህ ገጽ የእርስዎ ብቻ ነው። ቀጠሮው የት እንደደረሰ ለማየት ሊንኩን ያስቀምጡ።',
    en: 'This page is yours alone. Keep its link, to see how your booking stands.',
    om: "Fuulli kun kan kee qofa. Haala beellama keetii ilaaluuf liinkii isaa olkaa'i.",
    ti: 'እዚ ገጽ ናትኩም ጥራይ እዩ። ቆጸራኹም ኣበይ ከም ዝበጽሐ ንምርኣይ ነቲ ሊንክ ዓቅቡ።',
  },
  toWhatsApp: shared.sendToWhatsApp,
};

/** What the leader is told. */
export const notices = {
  booked: {
    am: '📅 አዲስ ቀጠሮ፦ {name} · {service}',
    en: '📅 New booking: {name} · {service}',
    om: '📅 Beellama haaraa: {name} · {service}',
    ti: '📅 ሓድሽ ቆጸራ፦ {name} · {service}',
  },
  answer: {
    am: '{time}። ያረጋግጡ ወይም ሌላ ቀን ይስጡ።',
    en: '{time}. Confirm it, or give another time.',
    om: '{time}. Mirkaneessi yookaan yeroo biraa kenni.',
    ti: '{time}። ኣረጋግጹ ወይ ካልእ ግዜ ሃቡ።',
  },
  toBePaid: {
    am: '{time}። ክፍያው ሲደርስ ማረጋገጥ ይችላሉ።',
    en: '{time}. You can confirm it once the payment has arrived.',
    om: "{time}. Yeroo kaffaltiin ga'u mirkaneessuu dandeessa.",
    ti: '{time}። ክፍሊት ምስ በጽሐ ከተረጋግጽዎ ትኽእሉ።',
  },
  paid: {
    am: '💳 {price} ከፍለዋል፦ {name}',
    en: '💳 {price} paid: {name}',
    om: '💳 {price} kaffalaniiru: {name}',
    ti: '💳 {price} ከፊሎም፦ {name}',
  },
  check: {
    am: 'ገንዘቡ መድረሱን ይመልከቱና ያረጋግጡ።',
    en: 'See whether the money has arrived, and confirm.',
    om: "Maallaqni ga'uu isaa ilaaliitii mirkaneessi.",
    ti: 'እቲ ገንዘብ ከም ዝበጽሐ ርኣዩ እሞ ኣረጋግጹ።',
  },
};
