import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

export const iboReportText = textTable({
  title: shared.dailyReport,
  choose_day: shared.chooseDay,
  as_trainee: {
    am: 'ይህን ሪፖርት የላኩት ሰልጣኝ ሳሉ ነው። እንዳለ ይቆያል።',
    en: 'You sent this report as a trainee. It stays as it is.',
    om: 'Gabaasa kana yeroo leenjifamaa turte ergite. Akkuma jirutti ni tura.',
    ti: 'ነዚ ሪፖርት ተመሃራይ ከለኹም ኢኹም ሰዲድኩምዎ። ከምዘለዎ ይጸንሕ።',
  },

  performance: { am: 'አፈጻጸም', en: 'PERFORMANCE', om: 'Raawwii', ti: 'ኣፈጻጽማ' },
  needs_focus: { am: 'ትኩረት ይፈልጋል', en: 'NEEDS FOCUS', om: 'Xiyyeeffannoo barbaada', ti: 'ኣቓልቦ የድልዮ' },
  fair: shared.FAIR,
  on_track: { am: 'በጥሩ መንገድ ላይ', en: 'ON TRACK', om: 'Karaa sirrii irra', ti: 'ኣብ ጽቡቕ መንገዲ' },
  plan: { am: 'ዕቅድ', en: 'Plan', om: 'Karoora', ti: 'ውጥን' },
  actual: { am: 'የተሰራ', en: 'Actual', om: 'Hojjetame', ti: 'ዝተሰርሐ' },
  work: { am: 'የዕለቱ ስራ', en: 'Plan vs actual', om: 'Hojii guyyaa', ti: 'ስራሕ መዓልቲ' },
  less: shared.oneLess,
  more: shared.oneMore,

  rituals: { am: 'የዕለት ልምዶች', en: 'Daily Rituals', om: 'Amaloota guyyaa', ti: 'መዓልታዊ ልምድታት' },
  rituals_short: { am: 'ልምዶች', en: 'Rituals', om: 'Amaloota', ti: 'ልምድታት' },
  sport: shared.sport,
  prayer: shared.prayer,
  mentalBank: shared.mentalBank,
  reading: shared.reading,
  affirmation: shared.affirmation,

  social: { am: 'የት ፖስት አደረጉ?', en: 'Where did you post?', om: 'Eessatti maxxansite?', ti: 'ኣበይ ጽሒፍኩም?' },
  social_today: {
    am: 'ዛሬ የት ፖስት አደረጉ?',
    en: 'Where did you post today?',
    om: "Har'a eessatti maxxansite?",
    ti: 'ሎሚ ኣበይ ጽሒፍኩም?',
  },
  platforms: { am: 'ፖስት', en: 'Platforms', om: 'Maxxansa', ti: 'ጽሑፋት' },

  sales: {
    am: 'ሽያጭ፣ ቦነስና ነጥብ',
    en: 'Sales, Bonus & Points',
    om: 'Gurgurtaa, boonasii fi qabxii',
    ti: 'መሸጣ፣ ቦነስን ነጥብን',
  },
  sales_target: { am: 'የሽያጭ ዒላማ', en: 'Sales Target', om: 'Galma gurgurtaa', ti: 'ሸቶ መሸጣ' },
  sales_actual: { am: 'የዕለቱ ሽያጭ', en: 'Sales Actual', om: 'Gurgurtaa guyyaa', ti: 'መሸጣ መዓልቲ' },
  bonus_target: { am: 'የቦነስ ዒላማ', en: 'Bonus Target', om: 'Galma boonasii', ti: 'ሸቶ ቦነስ' },
  bonus_actual: { am: 'የዕለቱ ቦነስ', en: 'Bonus Actual', om: 'Boonasii guyyaa', ti: 'ቦነስ መዓልቲ' },
  points: { am: 'የዕለት ነጥብ', en: 'Daily Points', om: 'Qabxii guyyaa', ti: 'ነጥቢ መዓልቲ' },
  pts: shared.points,

  receipt: { am: 'የክፍያ ደረሰኝ', en: 'Payment Receipt', om: 'Nagahee kaffaltii', ti: 'ቅብሊት ክፍሊት' },
  upload: { am: 'ደረሰኝ ያስገቡ', en: 'Upload Payment Receipt', om: 'Nagahee kaffaltii galchi', ti: 'ቅብሊት ክፍሊት ኣእትዉ' },
  change: shared.change,
  remove: shared.remove,

  level: { am: 'የስልጠና ደረጃ', en: 'Training Progress', om: 'Sadarkaa leenjii', ti: 'ደረጃ ስልጠና' },
  Blue: { am: 'ሰማያዊ', en: 'BLUE', om: 'Cuquliisa', ti: 'ሰማያዊ' },
  Yellow: { am: 'ቢጫ', en: 'YELLOW', om: 'Keelloo', ti: 'ብጫ' },
  Orange: { am: 'ብርቱካናማ', en: 'ORANGE', om: 'Burtukaana', ti: 'ኣራንሾኒ' },
  Green: { am: 'አረንጓዴ', en: 'GREEN', om: 'Magariisa', ti: 'ቀጠልያ' },
  Gold: { am: 'ወርቃማ', en: 'GOLD', om: 'Warqee', ti: 'ወርቃዊ' },

  challenges: { am: 'ያጋጠሙ ችግሮች', en: 'Challenges', om: 'Rakkoolee', ti: 'ዘጋጠሙ ጸገማት' },
  challenges_hint: {
    am: 'ያጋጠሙዎትን ችግሮች ይግለጹ (ለምሳሌ: የአስተሳሰብ እምቢተኝነት፣ የትኩረት ማጣት፣ የኔትወርክ ችግር)...',
    en: 'Describe what stood in your way (for example a resistant mindset, lost focus, network trouble)…',
    om: 'Rakkoo si mudate ibsi (fakkeenyaaf: yaada mormuu, xiyyeeffannoo dhabuu, rakkoo network)…',
    ti: 'ዘጋጠመኩም ጸገም ግለጹ (ንኣብነት፦ ተቓዋሚ ኣተሓሳስባ፣ ምስኣን ኣቓልቦ፣ ጸገም ኔትወርክ)…',
  },

  coach: shared.AI_COACH,
  analyze: { am: 'ተንትን', en: 'Analyze', om: 'Xiinxali', ti: 'ተንትን' },
  analyze_hint: {
    am: 'ጠቅላላ ውጤትዎን ለማየት «ተንትን»ን ይጫኑ።',
    en: 'Press “Analyze” to see what your figures say.',
    om: 'Waan lakkoofsi kee jedhu arguuf “Xiinxali” tuqi.',
    ti: 'ቁጽርታትኩም ዝብልዎ ንምርኣይ «ተንትን» ጠውቑ።',
  },
  by_ai: shared.writtenByAi,
  by_rules: {
    am: 'ከቁጥሮችዎ የተሰላ',
    en: 'Worked out from your figures',
    om: 'Lakkoofsa kee irraa kan shallagame',
    ti: 'ካብ ቁጽርታትኩም ዝተሰልዐ',
  },
  offline: {
    am: 'AI ኮች ለጊዜው አይገኝም። በጀመሩት ይቀጥሉ!',
    en: 'AI Coach is currently offline. Keep up the momentum!',
    om: 'Koochiin AI yeroof hin argamu. Akkuma jalqabdetti itti fufi!',
    ti: 'AI ኮች ንግዚኡ የለን። ከምቲ ዝጀመርኩምዎ ቀጽሉ!',
  },

  to_leader: {
    am: 'ለመሪዎ ይላካል',
    en: 'Auto-sent to your leader',
    om: 'Hogganaa keetiif ofumaan ergama',
    ti: 'ንመራሒኹም ባዕሉ ይስደድ',
  },
  send: { am: 'ሪፖርቱን ላክ', en: 'DEPLOY DATA', om: 'Gabaasa ergi', ti: 'ሪፖርት ስደድ' },
  done: { am: 'ሪፖርቱ ተልኳል', en: 'Mission Deployed', om: 'Gabaasni ergameera', ti: 'ሪፖርት ተሰዲዱ' },
  done_sub: { am: 'በርቱ!', en: 'STRATEGIC SYNC SUCCESSFUL', om: 'Jabaadhu!', ti: 'በርትዑ!' },
  done_text: {
    am: '«የስራ አፈጻጸምዎ ተልኮ በሪፖርት መዝገብዎ ውስጥ በደህና ተቀምጧል።»',
    en: '“Your performance data has been transmitted and safely filed in your performance records.”',
    om: "“Ragaan raawwii keetii ergamee galmee kee keessatti nagaan olkaa'ameera.”",
    ti: '«ሓበሬታ ኣፈጻጽማኹም ተሰዲዱ ኣብ መዝገብኩም ብደሓን ተዓቂቡ።»',
  },

  remind_title: {
    am: '⏰ የዕለት ሪፖርት ማስታወሻ',
    en: '⏰ DAILY REPORT REMINDER',
    om: '⏰ Yaadachiisa gabaasa guyyaa',
    ti: '⏰ መዘኻኸሪ ዕለታዊ ሪፖርት',
  },
  remind: {
    am: 'የዛሬ የዕለት ሪፖርት አልተሰራም! አሁን ይስሩት።',
    en: "Today's daily report has not been done! Do it now.",
    om: "Gabaasni guyyaa har'aa hin hojjetamne! Amma hojjedhu.",
    ti: 'ናይ ሎሚ ዕለታዊ ሪፖርት ኣይተሰርሐን! ሕጂ ስርሕዎ።',
  },
});
