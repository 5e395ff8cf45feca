import * as shared from '../../../common/sharedWords';
/** What strangers read on a member's presentation page. */
export const texts = {
  invites: shared.invitesYou,
  title: {
    am: 'ምን እንደምንሰራ በጥቂት ደቂቃ ይመልከቱ',
    en: 'See what we do, in a few minutes',
    om: 'Waan nuti hojjennu daqiiqaa muraasa keessatti ilaali',
    ti: 'እንታይ ከም እንሰርሕ ኣብ ሒደት ደቓይቕ ርኣዩ',
  },
  about: {
    am: 'አጫጭር ቪድዮዎችና ጽሑፎች፣ እዚሁ ስልክዎ ላይ። ነፃ ነው፤ የሚወስኑትም እርስዎ ነዎት።',
    en: 'Short films and texts, right here on your phone. It is free, and the decision is yours.',
    om: 'Viidiyoo fi barreeffama gaggabaaboo, asuma bilbila kee irratti. Bilisa; murtoon kan keeti.',
    ti: 'ሓጸርቲ ቪድዮታትን ጽሑፋትን፣ ኣብዚ ስልክኹም። ነጻ እዩ፤ እትውስኑ ድማ ንስኹም ኢኹም።',
  },
  country: {
    am: 'የሚኖሩበት ሀገር',
    en: 'Country where you live',
    om: 'Biyya jiraattu',
    ti: 'እትነብሩላ ሃገር',
  },
  start: { am: '▶ ጀምር', en: '▶ Start', om: '▶ Jalqabi', ti: '▶ ጀምር' },
  whoSees: {
    am: '🔒 ስምዎንና ስልክዎን የሚያዩት {name} እና ከእነሱ ጋር የሚሰሩ ሊደሮች ናቸው። ሊደውሉልዎ ይችላሉ።',
    en: '🔒 {name} and the leaders they work with see your name and number. They may call you.',
    om: "🔒 Maqaa fi bilbila kee {name} fi hoggantoota isaan waliin hojjetantu arga. Siif bilbiluu danda'u.",
    ti: '🔒 ስምኩምን ስልክኹምን {name}ን ምስኦም ዝሰርሑ መራሕትን ይርእይዎ። ክድውሉልኩም ይኽእሉ።',
  },

  somebodyElse: {
    am: '👤 ሌላ ሰው ነዎት? በራስዎ ስም ይጀምሩ',
    en: '👤 Are you somebody else? Begin with your own name',
    om: '👤 Ati nama biraadhaa? Maqaa keetiin jalqabi',
    ti: '👤 ካልእ ሰብ ዲኹም? ብስምኩም ጀምሩ',
  },

  interest: {
    am: 'በጣም የሚስብዎት የትኛው ነው?',
    en: 'What interests you most?',
    om: 'Kamtu caalaa si hawwata?',
    ti: 'ብዝያዳ ዝስሕበኩም ኣየናይ እዩ?',
  },
  personal: shared.signedGrowth,
  business: shared.signedBusiness,
  both: shared.signedBoth,

  personalMore: {
    am: 'ግብ፣ ልማድና ስልጠና',
    en: 'Goals, habits and training',
    om: 'Galma, amala fi leenjii',
    ti: 'ዕላማ፣ ልምድን ስልጠናን',
  },
  businessMore: {
    am: 'አባላት ምን እንደሚሰሩና ገቢው ከየት እንደሚመጣ',
    en: 'What members do, and where income comes from',
    om: 'Miseensonni maal akka hojjetanii fi galiin eessaa akka dhufu',
    ti: 'ኣባላት እንታይ ከም ዝሰርሑን እቶት ካበይ ከም ዝመጽእን',
  },
  bothMore: { am: 'ሁሉም ክፍሎች', en: 'All parts', om: 'Kutaalee hunda', ti: 'ኩሎም ክፋላት' },

  part: { am: 'ክፍል {n} ከ{of}', en: 'Part {n} of {of}', om: 'Kutaa {n} / {of}', ti: 'ክፋል {n} ካብ {of}' },
  next: shared.continue,
  back: { am: '← ወደ ኋላ', en: '← Back', om: "← Deebi'i", ti: '← ንድሕሪት' },

  thanks: {
    am: '✅ ጨርሰዋል። እናመሰግናለን!',
    en: '✅ That was all. Thank you!',
    om: '✅ Xumurteetta. Galatoomi!',
    ti: '✅ ወዲእኩም። የቐንየልና!',
  },
  inPerson: {
    am: '👋 {name} ራሳቸው ይነግሩዎታል',
    en: '👋 {name} will tell you about it in person',
    om: '👋 {name} ofii isaaniitii sitti himu',
    ti: '👋 {name} ባዕሎም ክነግሩኹም እዮም',
  },
  whatNow: {
    am: 'አሁን ምን ማድረግ ይፈልጋሉ? ምንም ማድረግ ግዴታ የለብዎትም።',
    en: 'What would you like to do now? You need not do anything.',
    om: 'Amma maal gochuu barbaadda? Waan gochuu qabdu hin jiru.',
    ti: 'ሕጂ እንታይ ክትገብሩ ትደልዩ? ክትገብርዎ ዘለኩም ግዴታ የለን።',
  },
  again: { am: 'እንደገና ይመልከቱ', en: 'Look at a part again', om: "Irra deebi'ii ilaali", ti: 'እንደገና ርኣዩ' },

  others: {
    am: '🎬 የቀሩትንም ክፍሎች ይመልከቱ',
    en: '🎬 See the other parts too',
    om: '🎬 Kutaalee hafanis ilaali',
    ti: '🎬 ነቶም ዝተረፉ ክፋላት እውን ርኣዩ',
  },

  presentation: shared.presentation,
  company: { am: 'የኩባንያ ፕሮፋይል', en: 'Company profile', om: 'Piroofaayilii dhaabbataa', ti: 'ፕሮፋይል ትካል' },
  prices: { am: 'ስልጠናና ዋጋ', en: 'Trainings and prices', om: 'Leenjii fi gatii', ti: 'ስልጠናን ዋጋን' },
  talk: { am: 'እንነጋገር', en: "Let's talk", om: 'Haa haasofnu', ti: 'ንዘራረብ' },

  training: shared.signedTraining,
  package: shared.signedPackage,
  buy: { am: '🛒 አሁን ግዛ', en: '🛒 Buy now', om: '🛒 Amma biti', ti: '🛒 ሕጂ ግዛእ' },
  notSold: {
    am: 'ይህ አሁን አይሸጥም።',
    en: 'This is not sold any more.',
    om: 'Kun amma hin gurguramu.',
    ti: 'እዚ ሕጂ ኣይሽየጥን።',
  },

  payFirst: {
    am: '1. {price} ይክፈሉ',
    en: '1. Pay {price}',
    om: '1. {price} kaffali',
    ti: '1. {price} ክፈሉ',
  },
  payTo: {
    am: 'ለኩባንያው ብቻ፣ ከእነዚህ በአንዱ። ሲነኩት ቁጥሩ ይቀዳል።',
    en: 'Only to the company, at one of these. A tap copies the number.',
    om: 'Dhaabbatichaaf qofa, kanneen keessaa tokkotti. Yoo tuqxe lakkoofsichi ni garagalfama.',
    ti: 'ነቲ ትካል ጥራይ፣ ካብዚኦም ብሓደ። ምስ ጠወቕኩምዎ እቲ ቁጽሪ ይቕዳሕ።',
  },
  noAccount: shared.tellsHowToPay,
  thenReceipt: {
    am: '2. ደረሰኙን ይላኩ',
    en: '2. Send the receipt',
    om: '2. Nagahee ergi',
    ti: '2. ቅብሊት ስደዱ',
  },
  receipt: shared.receiptFile,
  payRef: {
    am: 'የግብይት ቁጥር (አማራጭ)',
    en: 'Transaction number (optional)',
    om: 'Lakkoofsa daddabarsaa (filannoo)',
    ti: 'ቁጽሪ ምልውዋጥ (ኣማራጺ)',
  },
  email: { am: 'ኢሜይል (አማራጭ)', en: 'Email (optional)', om: 'Imeeyilii (filannoo)', ti: 'ኢመይል (ኣማራጺ)' },
  wrongEmail: shared.enterEmail,
  havePaid: { am: '✓ ከፍያለሁ', en: '✓ I have paid', om: '✓ Kaffaleera', ti: '✓ ከፊለ ኣለኹ' },
  later: {
    am: 'ደረሰኙ አሁን ከሌለዎት ያለ እሱ ይላኩ፤ በኋላ እዚህ ይጨምሩታል።',
    en: 'No receipt at hand? Send this without it, and add it here later.',
    om: 'Nagaheen amma harka kee hin jiruu? Isa malee ergi, booda asitti dabalta.',
    ti: 'ቅብሊት ሕጂ ኣብ ኢድኩም እንተዘየለ ብዘይ ብኡ ስደዱ፤ ደሓር ኣብዚ ክትውስኽዎ ኢኹም።',
  },

  checking: shared.paymentChecked,
  checkingMore: {
    am: '{name} ከኩባንያው ጋር አረጋግጠው ይደውሉልዎታል። ይህ አብዛኛውን ጊዜ ከ{hours} ሰዓት አይበልጥም።',
    en: '{name} checks it with the company and calls you. That mostly takes less than {hours} hours.',
    om: "{name} dhaabbaticha waliin mirkaneessanii siif bilbilu. Kun yeroo baay'ee sa'aatii {hours} hin caalu.",
    ti: '{name} ምስቲ ትካል ኣረጋጊጾም ክድውሉልኩም እዮም። እዚ መብዛሕትኡ ግዜ ካብ {hours} ሰዓት ኣይበዝሕን።',
  },
  slow: {
    am: 'ከጠበቅነው በላይ ወስዷል። ትዕዛዝዎ አልጠፋም፤ {name}ን መጠየቅ ይችላሉ።',
    en: 'It is taking longer than we thought. Your order is not lost; you can ask {name}.',
    om: 'Hamma yaadnee ol fudhateera. Ajajni kee hin badne; {name} gaafachuu dandeessa.',
    ti: 'ካብ ዝሓሰብናዮ ንላዕሊ ወሲዱ። ትእዛዝኩም ኣይጠፍአን፤ ን{name} ክትሓቱ ትኽእሉ።',
  },
  approved: {
    am: '🎉 ክፍያዎ ተረጋግጧል',
    en: '🎉 Your payment is confirmed',
    om: "🎉 Kaffaltiin kee mirkanaa'eera",
    ti: '🎉 ክፍሊትኩም ተረጋጊጹ',
  },
  approvedMore: {
    am: 'እንኳን ደህና መጡ! {name} ደውለው ያስጀምሩዎታል።',
    en: 'Welcome! {name} will call you and help you start.',
    om: 'Baga nagaan dhufte! {name} siif bilbilanii si jalqabsiisu.',
    ti: 'እንቋዕ ብደሓን መጻእኩም! {name} ደዊሎም ከጀምሩኹም እዮም።',
  },
  rejected: {
    am: '❌ ክፍያው አልተረጋገጠም',
    en: '❌ The payment could not be confirmed',
    om: '❌ Kaffaltiin hin mirkanoofne',
    ti: '❌ እቲ ክፍሊት ኣይተረጋገጸን',
  },
  rejectedMore: {
    am: 'ከፍለው ከሆነ ደረሰኙን ይዘው {name}ን ይጠይቁ፣ ወይም እንደገና ይላኩ።',
    en: 'If you have paid, ask {name} and have the receipt ready, or send it again.',
    om: "Yoo kaffalteetta ta'e nagahee qabadhuutii {name} gaafadhu, yookaan irra deebi'ii ergi.",
    ti: 'ከፊልኩም እንተዄንኩም ነቲ ቅብሊት ሒዝኩም ን{name} ሕተቱ፣ ወይ እንደገና ስደዱ።',
  },
  withdraw: { am: '↩️ ትዕዛዙን ሰርዝ', en: '↩️ Withdraw this order', om: '↩️ Ajaja kana haqi', ti: '↩️ ነዚ ትእዛዝ ሰርዝ' },
  withdrawMore: {
    am: 'ከእንግዲህ እንደማይፈልጉት {name} ያነባሉ። ከፍለው ከሆነ ስለ ገንዘብዎ ይጠይቋቸው።',
    en: '{name} reads that you do not want it any more. If you have paid, ask them about your money.',
    om: "Akka ati kana booda hin barbaanne {name} ni dubbisu. Yoo kaffalte ta'e, waa'ee maallaqa keetii isaan gaafadhu.",
    ti: 'ደጊም ከም ዘይትደልይዎ {name} ከንብቡ እዮም። ከፊልኩም እንተዄንኩም ብዛዕባ ገንዘብኩም ሕተትዎም።',
  },
  hasReceipt: { am: '🧾 ደረሰኙ ደርሷል', en: '🧾 The receipt has arrived', om: "🧾 Nagaheen ga'eera", ti: '🧾 ቅብሊት በጺሑ' },
  correct: shared.correctPayment,
  number: shared.paymentNumber,
  chooseReceipt: {
    am: 'የደረሰኙን ፎቶ ይምረጡ',
    en: 'Choose the photo of the receipt',
    om: 'Suuraa nagahee filadhu',
    ti: 'ስእሊ ቅብሊት ምረጹ',
  },

  ask: { am: 'ጥያቄ አለዎት?', en: 'Do you have a question?', om: 'Gaaffii qabdaa?', ti: 'ሕቶ ኣለኩም ዶ?' },
  question: { am: 'ጥያቄዎን ይጻፉ', en: 'Write your question', om: 'Gaaffii kee barreessi', ti: 'ሕቶኹም ጽሓፉ' },
  send: shared.send,
  asked: {
    am: '✓ ተልኳል። {name} ይመልሱልዎታል።',
    en: '✓ Sent. {name} will answer you.',
    om: '✓ Ergameera. {name} siif deebisu.',
    ti: '✓ ተሰዲዱ። {name} ክምልሱልኩም እዮም።',
  },
  when: {
    am: '{name} መቼ ይደውሉልዎ?',
    en: 'When may {name} call you?',
    om: '{name} yoom siif haa bilbilu?',
    ti: '{name} መዓስ ይደውሉልኩም?',
  },
  zone: shared.inAddisAbaba,
  book: { am: '📅 ቀጠሮ ያዝ', en: '📅 Make an appointment', om: '📅 Beellama qabadhu', ti: '📅 ቆጸራ ሓዝ' },
  booked: {
    am: '📅 ቀጠሮዎ፦ {time}',
    en: '📅 Your appointment: {time}',
    om: '📅 Beellama kee: {time}',
    ti: '📅 ቆጸራኹም፦ {time}',
  },
  willCall: {
    am: '{name} ይደውሉልዎታል። ካልተመቸዎት ሌላ ሰዓት ይምረጡ።',
    en: '{name} will call you. If it does not suit you any more, choose another time.',
    om: '{name} siif bilbilu. Yoo siif hin mijanne yeroo biraa filadhu.',
    ti: '{name} ክድውሉልኩም እዮም። እንተዘይጠዓመኩም ካልእ ሰዓት ምረጹ።',
  },
  lost: {
    am: 'ይህ ገጽ መቀጠል አልቻለም። ሊንኩን እንደገና ይክፈቱ።',
    en: 'This page no longer knows where you were. Open the link again.',
    om: "Fuulli kun yeroon isaa darbeera. Liinkii irra deebi'ii bani.",
    ti: 'እዚ ገጽ ክቕጽል ኣይከኣለን። ነቲ ሊንክ እንደገና ክፈትዎ።',
  },
  tooMany: shared.linkUsedUp,
};

/** What the member is told. */
export const notices = {
  came: {
    am: '🎬 ገለፃዎን እያዩ ነው፦ {name}',
    en: '🎬 Looking at your presentation: {name}',
    om: '🎬 Dhiyeessa kee ilaalaa jiru: {name}',
    ti: '🎬 መግለጺኹም ይርእዩ ኣለዉ፦ {name}',
  },
  finished: {
    am: '✅ ገለፃውን ጨርሰዋል፦ {name}',
    en: '✅ Finished the presentation: {name}',
    om: '✅ Dhiyeessa xumuraniiru: {name}',
    ti: '✅ ነቲ መግለጺ ወዲኦም፦ {name}',
  },
  callNow: {
    am: 'ደውለው ምን እንዳሰቡ ይጠይቁ።',
    en: 'Call and ask what they think.',
    om: 'Bilbiliitii maal akka yaadan gaafadhu.',
    ti: 'ደውሉ እሞ እንታይ ከም ዝሓሰቡ ሕተቱ።',
  },
  asks: { am: '❓ {name} ይጠይቃሉ', en: '❓ {name} asks', om: '❓ {name} gaafatu', ti: '❓ {name} ይሓቱ' },
  booked: {
    am: '📅 ቀጠሮ ለ{time}፦ {name}',
    en: '📅 Appointment {time}: {name}',
    om: '📅 Beellama {time}: {name}',
    ti: '📅 ቆጸራ ን{time}፦ {name}',
  },
  ordered: {
    am: '💳 {price} ከፍያለሁ ብለዋል፦ {name}',
    en: '💳 {price} paid, says {name}',
    om: '💳 {price} kaffaleera jedhan: {name}',
    ti: '💳 {price} ከፊለ ኢሎም፦ {name}',
  },
  receipt: {
    am: '🧾 አዲስ ደረሰኝ ከ{name}',
    en: '🧾 New receipt from {name}',
    om: '🧾 Nagahee haaraa {name} irraa',
    ti: '🧾 ሓድሽ ቅብሊት ካብ {name}',
  },
  withdrawn: {
    am: 'ገዢው ሰርዘውታል። ከፍለው እንደነበር ይጠይቋቸው።',
    en: 'The buyer has withdrawn it. Ask whether they had paid.',
    om: 'Bitataan haqaniiru. Kaffalanii akka turan gaafadhu.',
    ti: 'እቲ ገዛኢ ሰሪዞምዎ። ከፊሎም ከም ዝነበሩ ሕተትዎም።',
  },
  forward: {
    am: '{item}። ደረሰኙን ለኩባንያው ይላኩ።',
    en: '{item}. Send the receipt to the company.',
    om: '{item}. Nagahee dhaabbatichaaf ergi.',
    ti: '{item}። ነቲ ቅብሊት ናብቲ ትካል ስደዱ።',
  },
  noReceipt: {
    am: '{item}። ደረሰኙ ገና አልተላከም።',
    en: '{item}. The receipt has not been sent yet.',
    om: '{item}. Nagaheen ammallee hin ergamne.',
    ti: '{item}። እቲ ቅብሊት ገና ኣይተላእከን።',
  },
};
