/*
 * Holds the words of the event page in four languages, under the codes am, en, om and ti, and
 * turns them into the function eventText. Callers give it a key and, where a text has names in
 * braces, an object with the values for them. The overview takes its labels and notes from here,
 * and EventScreenState its menus, questions and snacks, so a key that is renamed here has to be
 * renamed in both. Words that come from sharedWords are not spelled out again; changing one there
 * changes it for whoever else uses it.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * Some keys are put together or chosen while running, so a search for the whole name won't find
 * each use: openEventMenu builds menu_close or menu_open from the sale's state. A name in braces
 * must be spelled alike in the four languages and match what the caller passes, as sold, pending,
 * available and quantity do for type_line; its place in the sentence is free, and Oromo puts
 * quantity before its own word for “of”. The text for calling off quotes the label under orders in
 * each language, so the two have to be changed together.
 */
export const eventText = textTable({
  edit: shared.edit,
  scan: shared.scanAtDoor,
  more: shared.more,
  menu_edit: shared.signedEdit,
  menu_close: { am: '🔒 ሽያጩን ዝጋ', en: '🔒 Stop ticket sales', om: '🔒 Gurgurtaa cufi', ti: '🔒 መሸጣ ዕጸው' },
  menu_open: { am: '🔓 ሽያጩን ክፈት', en: '🔓 Open ticket sales', om: '🔓 Gurgurtaa bani', ti: '🔓 መሸጣ ክፈት' },
  menu_delete: { am: '🗑️ አጥፋ', en: '🗑️ Delete', om: '🗑️ Haqi', ti: '🗑️ ደምስስ' },

  overview: shared.overview,
  orders: { am: 'ግዢዎች', en: 'Orders', om: 'Ajajoota', ti: 'ዕድጊታት' },
  attendees: { am: 'ተሳታፊዎች', en: 'People', om: 'Hirmaattota', ti: 'ተሳተፍቲ' },
  finance: { am: 'ገቢ/ወጪ', en: 'Money', om: 'Galii/Baasii', ti: 'እቶት/ወጻኢ' },

  add_poster: {
    am: '🖼️ ፖስተር ጨምር — ሊንኩ ሲጋራ ይታያል',
    en: '🖼️ Add a poster — it is seen when the link is shared',
    om: "🖼️ Poostarii dabali — yeroo liinkiin qoodamu ni mul'ata",
    ti: '🖼️ ፖስተር ወስኽ — ሊንክ ክካፈል ከሎ ይርአ',
  },
  poster: { am: 'ፖስተር', en: 'Poster', om: 'Poostarii', ti: 'ፖስተር' },
  closed: {
    am: '🔒 ሽያጩ ተዘግቷል — ሰዎች መግዛት አይችሉም',
    en: '🔒 Ticket sales are closed — nobody can buy',
    om: "🔒 Gurgurtaan cufameera — namoonni bituu hin danda'an",
    ti: '🔒 መሸጣ ተዓጽዩ — ሰባት ክገዝኡ ኣይክእሉን',
  },
  sold: { am: 'የተሸጡ ትኬቶች', en: 'Tickets sold', om: 'Tikeetota gurguraman', ti: 'ዝተሸጡ ቲኬታት' },
  revenue: { am: 'የተረጋገጠ ገቢ', en: 'Confirmed income', om: "Galii mirkanaa'e", ti: 'ዝተረጋገጸ እቶት' },
  pending: { am: 'ደረሰኝ በመጠባበቅ', en: 'Receipts waiting', om: 'Nagahee eegaa jiru', ti: 'ዝጽበ ቅብሊት' },
  checked_in: { am: 'በር ላይ ገብተዋል', en: 'Came in at the door', om: 'Balbalaan seenaniiru', ti: 'ብኣፍ ደገ ኣትዮም' },

  link: {
    am: '🔗 የትኬት መግዣ ሊንክ',
    en: '🔗 Link for buying tickets',
    om: '🔗 Liinkii tikeetii ittiin bitan',
    ti: '🔗 ሊንክ መግዝኢ ቲኬት',
  },
  link_over: {
    am: '⌛ ዝግጅቱ አልፏል፤ በዚህ ሊንክ ከእንግዲህ ትኬት አይሸጥም',
    en: '⌛ The event is over: this link sells no more tickets',
    om: '⌛ Sagantichi darbeera; liinkiin kun kana booda tikeetii hin gurguru',
    ti: '⌛ እቲ መደብ ሓሊፉ፤ በዚ ሊንክ ድሕሪ ሕጂ ቲኬት ኣይሽየጥን',
  },
  link_hint: {
    am: 'ይህን ሊንክ ያጋሩ — ሰዎች ትኬት መርጠው በቴሌብር ከፍለው ደረሰኝ ይልካሉ',
    en: 'Share this link — people choose a ticket, pay with Telebirr and send the receipt',
    om: 'Liinkii kana qoodi — namoonni tikeetii filatanii, Telebirr kaffalanii nagahee ergu',
    ti: 'ነዚ ሊንክ ኣካፍሉ — ሰባት ቲኬት መሪጾም ብቴሌብር ከፊሎም ቅብሊት ይሰዱ',
  },
  copy: { am: '📋 ቅዳ', en: '📋 Copy', om: '📋 Garagalchi', ti: '📋 ቅዳሕ' },
  copied: {
    am: '✓ ሊንኩ ተቀድቷል',
    en: '✓ The link is copied',
    om: '✓ Liinkiin garagalfameera',
    ti: '✓ ሊንክ ተቐዲሑ',
  },
  share: { am: '📤 አጋራ', en: '📤 Share', om: '📤 Qoodi', ti: '📤 ኣካፍል' },
  open: { am: '👁️ ክፈት', en: '👁️ Open', om: '👁️ Bani', ti: '👁️ ክፈት' },

  announce: { am: 'ለቡድኑ አሳውቅ', en: 'Tell the team', om: 'Garee beeksisi', ti: 'ንጉጅለ ኣፍልጥ' },
  announce_hint: {
    am: 'IBOና ሰልጣኞች ማሳወቂያ ይደርሳቸዋል + Viral Engine',
    en: 'IBOs and trainees are notified + Viral Engine',
    om: "IBO'wwaniifi leenjifamtoonni ni beeksifamu + Injinii vaayiraalii",
    ti: 'IBOታትን ተመሃሮን መፍለጢ ይበጽሖም + Viral Engine',
  },
  announced: {
    am: '✓ ተነግሯል · {ago}',
    en: '✓ Announced · {ago}',
    om: '✓ Beeksifameera · {ago}',
    ti: '✓ ተነጊሩ · {ago}',
  },
  tell: { am: 'አሳውቅ', en: 'Tell', om: 'Beeksisi', ti: 'ኣፍልጥ' },
  again: shared.again,

  sessions: { am: '🕘 ክፍለ ጊዜዎች', en: '🕘 Sessions', om: '🕘 Kutaalee yeroo', ti: '🕘 ክፍለ ግዜታት' },
  types: { am: '🎟️ የትኬት አይነቶች', en: '🎟️ Ticket types', om: '🎟️ Gosoota tikeetii', ti: '🎟️ ዓይነታት ቲኬት' },
  hidden: { am: '{name} (ተደብቋል)', en: '{name} (hidden)', om: '{name} (dhokataa)', ti: '{name} (ሕቡእ)' },
  type_line: {
    am: '✅ {sold} ተሽጧል · ⏳ {pending} በመጠባበቅ · 🎟️ {available} ቀርቷል (ከ{quantity})',
    en: '✅ {sold} sold · ⏳ {pending} waiting · 🎟️ {available} left (of {quantity})',
    om: '✅ {sold} gurgurameera · ⏳ {pending} eegaa jira · 🎟️ {available} hafeera ({quantity} keessaa)',
    ti: '✅ {sold} ተሸይጡ · ⏳ {pending} ይጽበ ኣሎ · 🎟️ {available} ተሪፉ (ካብ {quantity})',
  },
  cash: {
    am: '💵 በእጅ ሽያጭ (ካሽ / በር ላይ)',
    en: '💵 Sell by hand (cash / at the door)',
    om: '💵 Harkaan gurguri (callaa / balbala irratti)',
    ti: '💵 ብኢድ ምሻጥ (ካሽ / ኣብ ኣፍ ደገ)',
  },

  off: {
    am: '🚫 ዝግጅቱ ተሰርዟል — ትኬት ያላቸው ተነግሯቸዋል',
    en: '🚫 The event is called off — those with tickets were told',
    om: '🚫 Sagantichi haqameera — warri tikeetii qaban beeksifamaniiru',
    ti: '🚫 እቲ መደብ ተሰሪዙ — ቲኬት ዘለዎም ተነጊርዎም',
  },
  owed: {
    am: '↩️ ለገዢዎች የሚመለስ፦ {sum}',
    en: '↩️ To pay back to buyers: {sum}',
    om: "↩️ Bitattootaaf kan deebi'u: {sum}",
    ti: '↩️ ንገዛእቲ ዝምለስ፦ {sum}',
  },
  door: {
    am: '🚪 በር ላይ ስካን የሚያደርጉ',
    en: '🚪 Who scans at the door',
    om: '🚪 Balbala irratti kan iskaan godhan',
    ti: '🚪 ኣብ ኣፍ ደገ ዝስክኑ',
  },
  door_hint: {
    am: 'እርስዎና በቡድንዎ ያሉ ሊደሮች ስካን ማድረግ ይችላሉ። ሌሎች አባላትንም ይምረጡ።',
    en: 'You and the leaders in your team can scan tickets. Choose other members who help.',
    om: 'Atii fi hoggantoonni garee keetii iskaan gochuu dandeessu. Miseensota biraa kan gargaaranis filadhu.',
    ti: 'ንስኹምን ኣብ ጉጅለኹም ዘለዉ መራሕትን ክትስክኑ ትኽእሉ። ካልኦት ዝሕግዙ ኣባላት እውን ምረጹ።',
  },
  door_pick: { am: '🚪 ማን ይርዳ?', en: '🚪 Who helps?', om: '🚪 Eenyutu gargaara?', ti: '🚪 መን ይሓግዝ?' },
  add: shared.add,
  remove: shared.remove,

  has_tickets: {
    am: 'ትኬት ስለተሸጠ ወይም ስለታዘዘ ዝግጅቱ አይጠፋም። ምን ይሁን?',
    en: 'Tickets were sold or ordered, so the event is not deleted. What is to happen?',
    om: "Tikeetiin waan gurgurameef yookaan ajajameef sagantichi hin haqamu. Maaltu haa ta'u?",
    ti: 'ቲኬት ስለ ዝተሸጠ ወይ ስለ ዝተኣዘዘ እቲ መደብ ኣይድምሰስን። እንታይ ይኹን?',
  },
  only_close: {
    am: '🔒 ሽያጩ ብቻ ይዘጋ፤ ትኬት ያላቸው መምጣት ይችላሉ',
    en: '🔒 Only stop ticket sales: those with tickets can still come',
    om: "🔒 Gurgurtaa qofa cufi: warri tikeetii qaban dhufuu danda'u",
    ti: '🔒 መሸጣ ጥራይ ዕጸው፦ ቲኬት ዘለዎም ክመጹ ይኽእሉ',
  },
  call_off: {
    am: '🚫 ዝግጅቱ ይሰረዝ፤ ለሁሉም ይነገር',
    en: '🚫 Call the event off: everybody is told',
    om: '🚫 Saganticha haqi: hundi ni beeksifama',
    ti: '🚫 ነቲ መደብ ሰርዝ፦ ኩሉ ይንገሮ',
  },
  call_off_title: { am: 'ዝግጅቱ ይሰረዝ?', en: 'Call the event off?', om: 'Sagantichi haqamuu?', ti: 'እቲ መደብ ይሰረዝ ዶ?' },
  call_off_text: {
    am: 'ትኬት ያላቸው ሁሉ አሁን ይነገራቸዋል። ገንዘብ የሚመለስላቸውን ሰዎች «ግዢዎች» ውስጥ ያገኛሉ።',
    en: 'Everybody with a ticket is told now. Under “Orders” you see whom to pay back.',
    om: 'Warri tikeetii qaban hundi amma beeksifamu. Eenyuuf akka deebistu “Ajajoota” keessatti argita.',
    ti: 'ቲኬት ዘለዎም ኩሎም ሕጂ ይንገሮም። ንመን ገንዘብ ከም ትመልሱ ኣብ «ዕድጊታት» ትርእዩ።',
  },
  call_off_yes: { am: 'ይሰረዝ', en: 'Call it off', om: 'Haqi', ti: 'ሰርዝ' },

  on_again_title: {
    am: 'የተሰረዘው ዝግጅት ይካሄዳል?',
    en: 'Does the event take place after all?',
    om: 'Sagantichi haqame ni gaggeeffamaa?',
    ti: 'እቲ ዝተሰረዘ መደብ ይካየድ ዶ?',
  },
  on_again_text: {
    am: 'ትኬት ያላቸው ሁሉ አሁን ይነገራቸዋል። ገንዘባቸው የተመለሰላቸው ትኬት የላቸውም።',
    en: 'Everybody with a ticket is told now. Those who got their money back have no ticket any more.',
    om: "Warri tikeetii qaban hundi amma beeksifamu. Warri qarshiin deebi'eef kana booda tikeetii hin qaban.",
    ti: 'ቲኬት ዘለዎም ኩሎም ሕጂ ይንገሮም። ገንዘቦም ዝተመልሰሎም ድሕሪ ሕጂ ቲኬት የብሎምን።',
  },
  on_again_yes: { am: 'ይካሄዳል', en: 'It takes place', om: 'Ni gaggeeffama', ti: 'ይካየድ' },

  delete_title: { am: 'ዝግጅቱ ይጥፋ?', en: 'Delete the event?', om: 'Saganticha haquu?', ti: 'እቲ መደብ ይደምሰስ?' },
  delete_text: {
    am: 'የተሸጡ ትኬቶች ካሉ አይጠፋም — ሽያጩ ብቻ ይዘጋል።',
    en: 'If tickets were sold, it is not deleted — only ticket sales stop.',
    om: 'Tikeetonni gurguraman yoo jiraatan hin haqamu — gurgurtaan qofti cufama.',
    ti: 'ዝተሸጡ ቲኬታት እንተ ኣልዮም ኣይድምሰስን — መሸጣ ጥራይ ይዕጾ።',
  },
  no: shared.no,
  delete: shared.delete,
});
