/*
 * Holds the sentences that event and ticket calls show to people, each as an object with the keys
 * am, en, om and ti for four languages. They are grouped by occasion: a call that is turned down,
 * a call that worked, a message to somebody else, and the result of a scan at the door. Entries
 * whose sentence is needed elsewhere too come from the shared words. Words in braces, such as {n}
 * or {time}, are places for values that get filled in before the sentence is shown. An entry has
 * the same places in all four languages, so whoever changes one in a single language has to change
 * it in the other three and where it is filled.
 */
import * as shared from '../../common/sharedWords';
/**
 * What a call answers when it turns down its input or finds the event in the wrong state. In
 * events.ts some of these go into a Refusal with a status, as notFound with 404 and closed with
 * 409, and others into wrongField together with the name of the form field they belong to, such as
 * title or sessions. The entry payPhone goes both ways: as a wrong field when a form is saved, and
 * as a 409 when an event is published. For otherTime and moved, saveEvent hands over the same two
 * values, start and time, though otherTime shows only the second.
 */
export const refusals = {
  notFound: {
    am: 'ይህ ዝግጅት አልተገኘም።',
    en: 'This event was not found.',
    om: 'Sagantaan kun hin argamne.',
    ti: 'እዚ መደብ ኣይተረኽበን።',
  },
  title: {
    am: 'የዝግጅቱን ስም ያስገቡ',
    en: "Enter the event's name",
    om: 'Maqaa sagantaa galchi',
    ti: 'ስም መደብ ኣእትዉ',
  },
  start: { am: 'ቀንና ሰዓት ያስገቡ', en: 'Enter a date and time', om: "Guyyaa fi sa'aatii galchi", ti: 'ዕለትን ሰዓትን ኣእትዉ' },
  otherTime: {
    am: 'የመጀመሪያው ክፍለ ጊዜ በሌላ ጊዜ ይጀምራል፦ {time}',
    en: 'The first session begins at another time: {time}',
    om: 'Kutaan yeroo jalqabaa yeroo biraatti jalqaba: {time}',
    ti: 'እቲ ቀዳማይ ክፍለ ግዜ ኣብ ካልእ ግዜ ይጅምር፦ {time}',
  },
  moved: {
    am: 'ዝግጅቱ እስከዚያው ተዛውሯል፤ አሁን የሚጀምረው {start} ነው። የመጀመሪያው ክፍለ ጊዜ ግን በሌላ ጊዜ ይጀምራል፦ {time}። ቀኑን ይቀይሩ።',
    en: 'The event was moved meanwhile and now begins {start}. The first session begins at another time: {time}. Please change its date.',
    om: 'Sagantichi gidduutti jijjiirameera; amma kan jalqabu {start}. Kutaan yeroo jalqabaa garuu yeroo biraatti jalqaba: {time}. Guyyaa isaa jijjiiri.',
    ti: 'እቲ መደብ ኣብ መንጎ ተቐይሩ፤ ሕጂ ዝጅምር {start} እዩ። እቲ ቀዳማይ ክፍለ ግዜ ግን ኣብ ካልእ ግዜ ይጅምር፦ {time}። ዕለቱ ቀይሩ።',
  },
  types: {
    am: 'ቢያንስ አንድ የትኬት አይነት ያስገቡ',
    en: 'Enter at least one ticket type',
    om: 'Yoo xiqqaate gosa tikeetii tokko galchi',
    ti: 'እንተወሓደ ሓደ ዓይነት ቲኬት ኣእትዉ',
  },
  typeName: {
    am: 'የትኬት አይነቱን ስም ያስገቡ',
    en: "Enter the ticket type's name",
    om: 'Maqaa gosa tikeetii galchi',
    ti: 'ስም ዓይነት ቲኬት ኣእትዉ',
  },
  payPhone: {
    am: 'የቴሌብር መክፈያ ቁጥር ያስገቡ',
    en: 'Enter the Telebirr number for payments',
    om: 'Lakkoofsa Telebirr kaffaltiif galchi',
    ti: 'ቁጽሪ ቴሌብር ንክፍሊት ኣእትዉ',
  },
  sessionEnd: {
    am: 'የክፍለ ጊዜው መጨረሻ ከመጀመሪያው በኋላ መሆን አለበት',
    en: 'A session must end after it starts',
    om: 'Kutaan yeroo erga jalqabee booda xumuramuu qaba',
    ti: 'መወዳእታ ክፍለ ግዜ ድሕሪ መጀመርታኡ ክኸውን ኣለዎ',
  },
  noOrder: shared.orderGone,
  noTicket: {
    am: 'ይህ ትኬት አልተገኘም።',
    en: 'This ticket was not found.',
    om: 'Tikeetiin kun hin argamne.',
    ti: 'እዚ ቲኬት ኣይተረኽበን።',
  },
  expense: {
    am: 'ስምና መጠን ያስገቡ',
    en: 'Enter a title and an amount',
    om: 'Mata duree fi hamma galchi',
    ti: 'ኣርእስትን መጠንን ኣእትዉ',
  },
  noExpense: {
    am: 'ይህ ወጪ አልተገኘም።',
    en: 'This expense was not found.',
    om: 'Baasiin kun hin argamne.',
    ti: 'እዚ ወጻኢ ኣይተረኽበን።',
  },
  decided: shared.orderDecided,
  closed: {
    am: '🔒 የትኬት ሽያጩ ተዘግቷል።',
    en: '🔒 Ticket sales are closed.',
    om: '🔒 Gurgurtaan tikeetii cufameera.',
    ti: '🔒 መሸጣ ቲኬት ተዓጽዩ።',
  },
  soldOut: {
    am: '😔 ትኬቱ አልቋል።',
    en: '😔 The tickets are sold out.',
    om: '😔 Tikeetiin dhumeera.',
    ti: '😔 እቲ ቲኬት ተወዲኡ።',
  },
  fewLeft: {
    am: 'የቀረው {n} ትኬት ብቻ ነው።',
    en: 'Tickets left: only {n}.',
    om: 'Tikeetii {n} qofatu hafe.',
    ti: '{n} ቲኬት ጥራይ እዩ ተሪፉ።',
  },
  otherPrice: {
    am: 'የአንድ ትኬት ዋጋ አሁን {price} ነው፤ ቀድሞ ያዩት {before} ነበር። ከተስማሙ እንደገና ይላኩ።',
    en: 'One ticket now costs {price}; you had seen {before}. If you agree, send again.',
    om: "Gatiin tikeetii tokkoo amma {price} dha; kan duraan argite {before} ture. Yoo waliigalte irra deebi'ii ergi.",
    ti: 'ዋጋ ሓደ ቲኬት ሕጂ {price} እዩ፤ ቅድሚ ሕጂ ዝረኣኹምዎ {before} ነይሩ። እንተተሰማሚዕኩም ደጊምኩም ስደዱ።',
  },
  hasTicket: {
    am: '{name} ለዚህ ዝግጅት ትኬት አላቸው። ሌላ ከፈለጉ እንደገና ይላኩ።',
    en: '{name} already has a ticket for this event. If you want another one, send again.',
    om: "{name} sagantaa kanaaf tikeetii qabu. Kan biraa yoo barbaadde irra deebi'ii ergi.",
    ti: '{name} ነዚ መደብ ቲኬት ኣለዎም። ካልእ እንተደሊኹም ደጊምኩም ስደዱ።',
  },
  noPlaces: {
    am: 'የዚህ ትዕዛዝ ቦታ የተያዘበት ጊዜ አልቋል፤ የቀረው {n} ትኬት ነው። ለማፅደቅ በዝግጅቱ ላይ ትኬት ይጨምሩ።',
    en: 'The places of this order are no longer kept. Tickets left: {n}. To approve it, add tickets to the event.',
    om: 'Yeroon bakki ajaja kanaa itti qabame dhumateera; tikeetiin hafe {n}. Mirkaneessuuf saganticha irratti tikeetii dabali.',
    ti: 'ናይዚ ትእዛዝ ቦታ ዝተታሕዘሉ ግዜ ኣብቂዑ፤ ዝተረፈ ቲኬት {n} እዩ። ንምጽዳቕ ኣብቲ መደብ ቲኬት ወስኹ።',
  },
  tooMany: {
    am: 'በአንድ ጊዜ ቢበዛ {n} ትኬት መግዛት ይቻላል።',
    en: 'At most {n} tickets can be bought at once.',
    om: "Yeroo tokkotti yoo baay'ate tikeetii {n} bituun danda'ama.",
    ti: 'ብሓደ ግዜ እንተበዝሐ {n} ቲኬት ክግዛእ ይከኣል።',
  },
  name: { am: 'ሙሉ ስም ያስገቡ', en: 'Enter the full name', om: 'Maqaa guutuu galchi', ti: 'ምሉእ ስም ኣእትዉ' },
  phone: shared.enterPhone,
  payRef: {
    am: 'የቴሌብር የግብይት ቁጥሩን ያስገቡ',
    en: 'Enter the Telebirr transaction number',
    om: 'Lakkoofsa daddabarsa Telebirr galchi',
    ti: 'ቁጽሪ ምልውዋጥ ቴሌብር ኣእትዉ',
  },
  receipt: {
    am: 'የክፍያ ደረሰኙን (ስክሪንሾት) ይጫኑ',
    en: 'Add the payment receipt (a screenshot)',
    om: 'Nagahee kaffaltii (suuraa iskiriinii) dabali',
    ti: 'ቅብሊት ክፍሊት (ስክሪንሾት) ወስኹ',
  },
};

/** What whoever did something reads. */
export const words = {
  saved: shared.signedSaved,
  announced: {
    am: '📣 ለ{n} ሰው ማሳወቂያ ተልኳል',
    en: '📣 People notified: {n}',
    om: '📣 Beeksisni nama {n}f ergameera',
    ti: '📣 ን{n} ሰብ መፍለጢ ተሰዲዱ',
  },
  ready: shared.ticketReady,
  ordered: {
    am: '✅ ትዕዛዝዎ ደርሷል። አዘጋጁ ክፍያውን ሲያረጋግጡ ትኬትዎ ዝግጁ ይሆናል።',
    en: '✅ We have received your order. Your ticket will be ready once the payment is confirmed.',
    om: "✅ Ajajni kee ga'eera. Kaffaltiin yeroo mirkanaa'u tikeetiin kee qophaa'a.",
    ti: '✅ ትእዛዝኩም በጺሑ። ክፍሊት ምስ ተረጋገጸ ቲኬትኩም ድሉው ይኸውን።',
  },
  stands: {
    am: 'ትዕዛዝዎ መጀመሪያ እንደላኩት ደርሶ ነበር፤ አሁን ሊቀየር አይችልም።',
    en: 'Your order had arrived as you first sent it, and can no longer be changed.',
    om: "Ajajni kee akkuma jalqaba ergitetti ga'ee ture; amma jijjiiramuu hin danda'u.",
    ti: 'ትእዛዝኩም ከምቲ ፈለማ ዝሰደድኩምዎ በጺሑ ነይሩ፤ ሕጂ ክቕየር ኣይክእልን።',
  },
  approved: {
    am: '✅ ፀድቋል። ትኬት ተፈጥሯል፦ {n}',
    en: '✅ Approved. Tickets made: {n}',
    om: "✅ Mirkanaa'eera. Tikeetii uumame: {n}",
    ti: '✅ ጸዲቑ። ዝተፈጥረ ቲኬት፦ {n}',
  },
  rejected: shared.signedRejected,
  rejectedAll: {
    am: '❌ ውድቅ የተደረገ ትዕዛዝ፦ {n}',
    en: '❌ Orders rejected: {n}',
    om: '❌ Ajaja didame: {n}',
    ti: '❌ ዝተነጽገ ትእዛዝ፦ {n}',
  },
  corrected: {
    am: '⏳ ገዢው ስለቀየረው አሁንም የሚጠብቅ፦ {names}',
    en: '⏳ Changed by the buyer meanwhile, and still waiting: {names}',
    om: '⏳ Bitataan gidduutti waan jijjiireef ammas kan eegu: {names}',
    ti: '⏳ ገዛኢ ኣብዚ መንጎ ስለ ዝቐየሮ ገና ዝጽበ፦ {names}',
  },
  kept: {
    am: 'ትኬት ስለተሸጠ ወይም ስለታዘዘ ዝግጅቱ አልጠፋም፤ ሽያጩ ግን ተዘግቷል።',
    en: 'Tickets were sold or ordered, so the event stays. Ticket sales are now closed.',
    om: 'Tikeetiin waan gurgurameef yookaan ajajameef sagantichi hin haqamne; gurgurtaan isaa garuu cufameera.',
    ti: 'ቲኬት ስለ ዝተሸጠ ወይ ስለ ዝተኣዘዘ እቲ መደብ ኣይተደምሰሰን፤ መሸጣኡ ግና ተዓጽዩ።',
  },
};

/**
 * These speak to a person other than the one whose call is the cause: to members about a new
 * event, to a buyer about the payment, to whoever decides about orders. Some belong together and
 * must be changed together: check gives the title and price for the receipt that ordered tells of,
 * and instead says "about them" of the orders that left has counted, so it can't be understood
 * alone.
 */
export const notices = {
  announced: {
    am: '🎟️ {title} — ትኬትዎን ይያዙ',
    en: '🎟️ {title}: get your ticket',
    om: '🎟️ {title}: tikeetii kee qabadhu',
    ti: '🎟️ {title}፦ ቲኬትኩም ሓዙ',
  },
  paid: {
    am: '🎉 ክፍያው ተረጋግጧል። ትኬትዎ ዝግጁ ነው።',
    en: '🎉 Payment confirmed. Your ticket is ready.',
    om: "🎉 Kaffaltiin mirkanaa'eera. Tikeetiin kee qophaa'eera.",
    ti: '🎉 ክፍሊት ተረጋጊጹ። ቲኬትኩም ድሉው እዩ።',
  },
  ordered: {
    am: '🧾 {name} የትኬት ክፍያ ደረሰኝ ልከዋል',
    en: '🧾 {name} sent a receipt for tickets',
    om: '🧾 {name} nagahee kaffaltii tikeetii erganiiru',
    ti: '🧾 {name} ቅብሊት ክፍሊት ቲኬት ሰዲዶም',
  },
  refused: {
    am: '❌ የትኬት ክፍያዎ አልተረጋገጠም',
    en: '❌ Your payment for tickets was not confirmed',
    om: '❌ Kaffaltiin tikeetii keetii hin mirkanoofne',
    ti: '❌ ክፍሊት ቲኬትኩም ኣይተረጋገጸን',
  },
  check: {
    am: '{title} · {price}። ክፍያው መድረሱን አይተው ያፅድቁ።',
    en: '{title} · {price}. Check the payment and approve.',
    om: "{title} · {price}. Kaffaltiin ga'uu isaa ilaalii mirkaneessi.",
    ti: '{title} · {price}። ክፍሊት ምብጽሑ ርኢኹም ኣጽድቑ።',
  },
  left: {
    am: '🧾 የትኬት ትዕዛዞች እርስዎን ይጠብቃሉ፦ {n}',
    en: '🧾 Ticket orders waiting for you: {n}',
    om: '🧾 Ajajoonni tikeetii si eegaa jiru: {n}',
    ti: '🧾 ትእዛዛት ቲኬት ይጽበዩኹም ኣለዉ፦ {n}',
  },
  instead: {
    am: '{title}። {host} ከእንግዲህ መወሰን አይችሉም።',
    en: '{title}. {host} can no longer decide about them.',
    om: "{title}. {host} kana booda murteessuu hin danda'an.",
    ti: '{title}። {host} ድሕሪ ሕጂ ክውስኑ ኣይክእሉን እዮም።',
  },
};

/** What the door shows, large, by the result of a scan. */
export const verdicts = {
  ok: { am: '✅ እንኳን ደህና መጡ!', en: '✅ Welcome!', om: '✅ Baga nagaan dhuftan!', ti: '✅ እንቋዕ ብደሓን መጻእኩም!' },
  back: {
    am: '✅ እንኳን በደህና ተመለሱ!',
    en: '✅ Welcome back!',
    om: '✅ Baga nagaan deebitan!',
    ti: '✅ እንቋዕ ተመለስኩም!',
  },
  out: { am: '🚪 ወጥተዋል', en: '🚪 Went out', om: "🚪 Ba'aniiru", ti: '🚪 ወጺኦም' },
  used: {
    am: '⚠️ አስቀድሞ ጥቅም ላይ ውሏል፤ {time} ገብተዋል',
    en: '⚠️ Already used: came in at {time}',
    om: '⚠️ Duraan itti fayyadamameera: {time} seenan',
    ti: '⚠️ ኣቐዲሙ ኣገልጊሉ፤ {time} ኣትዮም',
  },
  again: {
    am: '⚠️ ይህ ስልክ አሁን አስገብቷቸዋል፤ ሰዓት፦ {time}። ያው ሰው ከሆኑ ይግቡ።',
    en: '⚠️ This phone has just let them in: {time}. If it is the same person, let them through.',
    om: "⚠️ Bilbilli kun amma isaan galcheera: {time}. Namuma sana yoo ta'an haa seenan.",
    ti: '⚠️ እዚ ስልኪ ሕጂ ኣእትዩዎም፤ ሰዓት፦ {time}። ንሶም ባዕሎም እንተዀይኖም ይእተዉ።',
  },
  outside: {
    am: '⚠️ ይህ ሰው ውስጥ አልነበረም',
    en: '⚠️ This person was not inside',
    om: '⚠️ Namni kun keessa hin turre',
    ti: '⚠️ እዚ ሰብ ኣብ ውሽጢ ኣይነበረን',
  },
  early: {
    am: '🔒 ስካን ገና አልተከፈተም፤ የሚከፈተው {time}',
    en: '🔒 Scanning is not open yet. It opens {time}',
    om: '🔒 Iskaaniin ammallee hin banamne. Kan banamu {time}',
    ti: '🔒 ስካን ገና ኣይተኸፍተን፤ ዝኽፈተሉ {time}',
  },
  closed: {
    am: '🔒 ዝግጅቱ አልቋል፤ ስካን ተዘግቷል',
    en: '🔒 The event is over. Scanning is closed',
    om: '🔒 Sagantichi xumurameera. Iskaaniin cufaadha',
    ti: '🔒 እቲ መደብ ተወዲኡ፤ ስካን ተዓጽዩ',
  },
  void: {
    am: '🚫 ይህ ትኬት ተሰርዟል',
    en: '🚫 This ticket was cancelled',
    om: '🚫 Tikeetiin kun haqameera',
    ti: '🚫 እዚ ቲኬት ተሰሪዙ',
  },
  unpaid: {
    am: '⏳ ክፍያው ገና አልተረጋገጠም',
    en: '⏳ The payment is not confirmed yet',
    om: '⏳ Kaffaltiin ammallee hin mirkanoofne',
    ti: '⏳ ክፍሊት ገና ኣይተረጋገጸን',
  },
  refused: {
    am: '❌ ክፍያው አልተረጋገጠም',
    en: '❌ The payment was not confirmed',
    om: '❌ Kaffaltiin hin mirkanoofne',
    ti: '❌ ክፍሊት ኣይተረጋገጸን',
  },
  unknown: {
    am: '❌ ይህ ትኬት አይታወቅም',
    en: '❌ This ticket is not known',
    om: '❌ Tikeetiin kun hin beekamu',
    ti: '❌ እዚ ቲኬት ኣይፍለጥን',
  },
  elsewhere: {
    am: '❌ ይህ ትኬት የሌላ ዝግጅት ነው፦ {title}',
    en: '❌ This ticket is for another event: {title}',
    om: '❌ Tikeetiin kun kan sagantaa biraati: {title}',
    ti: '❌ እዚ ቲኬት ናይ ካልእ መደብ እዩ፦ {title}',
  },
};
