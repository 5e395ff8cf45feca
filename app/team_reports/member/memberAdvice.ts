import { firstName } from '../../../common/names';
import type { Words } from '../../../common/words';
import { type Advice, type AdviceRule, ruleFor } from '../AdviceCard';

/** What the advice about a member goes by; all of it stands beside it. */
interface MemberFigures {
  /** Of the last 30 days. */
  performance: number;
  reports: number;
  isTrainee: boolean;
  /** In their first days, in which nobody is judged. */
  isNew: boolean;
  prospects: number;
  called: number;
  /** Those still to be kept. */
  appointments: number;
  openTasks: number;
  lateFollowUps: number;
  /** Days since the last report; nothing when there was none. */
  silentDays: number | undefined;
  /** Why the server asks for a call: no 'report' for days, no 'work' for a week. */
  callFor: string;
}

interface Rule extends AdviceRule<MemberFigures> {
  /** What to write to the member: the leader reads it before it is sent. */
  message: Words;
}

const noReport = {
  am: '{name} ሪፖርት የለም',
  en: '{name}: no report',
  om: '{name}: gabaasni hin jiru',
  ti: '{name}፦ ሪፖርት የለን',
};
const attention = {
  am: '{name} ትኩረት ይፈልጋል 🚨',
  en: '{name} needs attention 🚨',
  om: '{name} xiyyeeffannoo barbaadu 🚨',
  ti: '{name} ኣቓልቦ የድልዮም 🚨',
};

const showReport = {
  am: 'ሰላም {first}! የዕለት ሪፖርት እንዴት እንደሚላክ ላሳይዎት? ሁለት ደቂቃ ብቻ ይወስዳል።',
  en: 'Hello {first}! Shall I show you how to send the daily report? It takes two minutes.',
  om: 'Akkam {first}! Gabaasni guyyaa akkamitti akka ergamu sitti agarsiisuu? Daqiiqaa lama qofa fudhata.',
  ti: 'ሰላም {first}! ዕለታዊ ሪፖርት ብኸመይ ከም ዝስደድ ከርእየኩም ዶ? ክልተ ደቒቕ ጥራይ ይወስድ።',
};
const onTrack = {
  am: 'ሰላም {first}! ጥሩ እየሄዱ ነው። ቀጣዩ እርምጃዎ ምንድን ነው?',
  en: 'Hello {first}! You are on the right track. What is your next step?',
  om: 'Akkam {first}! Karaa gaarii irra jirta. Tarkaanfiin kee itti aanu maali?',
  ti: 'ሰላም {first}! ጽቡቕ ትኸዱ ኣለኹም። ዝቕጽል ስጉምትኹም እንታይ እዩ?',
};

const rules: Rule[] = [
  {
    // In their first days nobody asks why.
    when: ({ silentDays, callFor }) => silentDays === undefined && !callFor,
    type: 'info',
    title: noReport,
    advice: {
      am: 'እስካሁን ሪፖርት አልላኩም። ይደውሉና እንኳን ደህና መጡ ይበሉ፤ እንዴት እንደሚላክም ያሳዩ።',
      en: 'Has not sent a report yet. Call, say welcome, and show how it is done.',
      om: 'Hanga ammaatti gabaasa hin ergine. Bilbiliitii baga nagaan dhufte jedhi; akkamitti akka ergamus agarsiisi.',
      ti: 'ክሳብ ሕጂ ሪፖርት ኣይሰደዱን። ደውሉ እሞ እንቋዕ ብደሓን መጻእኩም በሉ፤ ከመይ ከም ዝስደድ እውን ኣርእዩ።',
    },
    message: showReport,
  },
  {
    when: ({ silentDays }) => silentDays === undefined,
    type: 'warning',
    title: noReport,
    advice: {
      am: 'እስካሁን ምንም ሪፖርት አላስገባም። ለምን እንደሆነ ያግኙት።',
      en: 'Has not sent a report yet. Get in touch and find out why.',
      om: "Hanga ammaatti gabaasa tokkollee hin ergine. Maaliif akka ta'e gaafadhu.",
      ti: 'ክሳብ ሕጂ ሓንቲ ሪፖርት እውን ኣይሰደዱን። ስለምንታይ ምዃኑ ሕተትዎም።',
    },
    message: showReport,
  },
  {
    when: ({ isNew }) => isNew,
    type: 'info',
    title: {
      am: '{name} ጀምረዋል 🌱',
      en: '{name} has begun 🌱',
      om: '{name} jalqabaniiru 🌱',
      ti: '{name} ጀሚሮም 🌱',
    },
    advice: {
      am: 'የተላከ ሪፖርት፦ {reports}። ጅምራቸውን ያበረታቱና ቀጣዩን እርምጃ አብራችሁ ውሰዱ።',
      en: 'Reports sent: {reports}. Praise the beginning, and take the next step together.',
      om: 'Gabaasa ergame: {reports}. Jalqabbii isaanii jajjabeessiitii tarkaanfii itti aanu waliin fudhadhaa.',
      ti: 'ዝተሰደደ ሪፖርት፦ {reports}። ጅማሮኦም ኣተባብዑ እሞ ዝቕጽል ስጉምቲ ብሓባር ውሰዱ።',
    },
    message: onTrack,
  },
  {
    when: ({ reports, callFor }) => !reports || callFor === 'report',
    type: 'warning',
    title: noReport,
    advice: {
      am: 'ለ{silentDays} ቀን ሪፖርት አልላኩም። ያግኟቸውና ምክንያቱን ይጠይቁ።',
      en: 'No report for {silentDays} days. Get in touch and find out why.',
      om: "Guyyaa {silentDays} gabaasa hin ergine. Maaliif akka ta'e gaafadhu.",
      ti: 'ን{silentDays} መዓልቲ ሪፖርት ኣይሰደዱን። ስለምንታይ ምዃኑ ሕተትዎም።',
    },
    message: {
      am: 'ሰላም {first}! ለጥቂት ቀናት ሪፖርትዎን አላየሁም። ሁሉ ሰላም ነው? ምን ላግዝዎት?',
      en: 'Hello {first}! I have not seen your report for some days. Is all well? How can I help?',
      om: 'Akkam {first}! Guyyoota muraasaaf gabaasa kee hin argine. Nagaadhaa? Maal si gargaaruu?',
      ti: 'ሰላም {first}! ንገለ መዓልታት ሪፖርትኩም ኣይረኣኹን። ኩሉ ሰላም ድዩ? እንታይ ክሕግዘኩም?',
    },
  },
  {
    when: ({ callFor }) => callFor === 'work',
    type: 'warning',
    title: attention,
    advice: {
      am: 'በዚህ ሳምንት ምንም አልሰሩም። ያነጋግሯቸውና አንድ እርምጃ አብራችሁ ውሰዱ።',
      en: 'Nothing was done this week. Talk, and take one step together.',
      om: 'Torban kana homaa hin hojjenne. Haasofsiisiitii tarkaanfii tokko waliin fudhadhaa.',
      ti: 'እዚ ሰሙን ዋላ ሓንቲ ኣይሰርሑን። ኣዘራርብዎም እሞ ሓደ ስጉምቲ ብሓባር ውሰዱ።',
    },
    message: {
      am: 'ሰላም {first}! ይህ ሳምንት እንዴት ነው? ዛሬ አንድ ነገር አብረን እንጀምር።',
      en: 'Hello {first}! How is your week going? Let us start one thing together today.',
      om: "Akkam {first}! Torbanni kee akkami? Har'a waan tokko waliin haa jalqabnu.",
      ti: 'ሰላም {first}! እዚ ሰሙን ከመይ ኣሎ? ሎሚ ሓደ ነገር ብሓባር ንጀምር።',
    },
  },
  {
    when: ({ prospects, called }) => prospects > 0 && !called,
    type: 'warning',
    title: {
      am: '{name} ፕሮስፔክቶችን አልደወለም',
      en: '{name} has not called the prospects',
      om: '{name} prospectootaaf hin bilbille',
      ti: '{name} ንፕሮስፔክታት ኣይደወሉን',
    },
    advice: {
      am: '{prospects} ፕሮስፔክት አለ ግን አንድም አልተደወለም። ወዲያውኑ እንዲደውል ያበረታቱ።',
      en: 'Prospects in the list: {prospects}, and none was called. Encourage the first call right away.',
      om: 'Prospect {prospects} jiru, garuu tokkollee hin bilbilamne. Ammuma akka bilbilu jajjabeessi.',
      ti: '{prospects} ፕሮስፔክት ኣለዉ፣ ግን ሓደ እውን ኣይተደወለን። ብኡንብኡ ክድውሉ ኣተባብዕዎም።',
    },
    message: {
      am: 'ሰላም {first}! ለመጀመሪያው ፕሮስፔክትዎ ዛሬ አብረን እንደውል?',
      en: 'Hello {first}! Shall we call your first prospect together today?',
      om: "Akkam {first}! Har'a prospect kee isa jalqabaatiif waliin haa bilbillu?",
      ti: 'ሰላም {first}! ሎሚ ንቀዳማይ ፕሮስፔክትኩም ብሓባር ንደውል ዶ?',
    },
  },
  {
    // Trainees have no page for prospects, so most have nobody to meet.
    when: ({ performance, appointments, isTrainee, prospects }) =>
      performance >= 70 && !appointments && (prospects > 0 || !isTrainee),
    type: 'info',
    title: {
      am: '{name} ቀጠሮ ይፈልጋል',
      en: '{name} needs appointments',
      om: '{name} beellamni isa barbaachisa',
      ti: '{name} ቆጸራ የድልዮም',
    },
    advice: {
      am: 'አፈጻጸሙ ጥሩ ነው ({performance}%) ግን ቀጠሮ የለም። የቀጠሮ ግብ ያስቀምጡ።',
      en: 'Performance is good ({performance}%), but there is no appointment. Set a goal for appointments.',
      om: "Raawwiin gaariidha ({performance}%), garuu beellamni hin jiru. Kaayyoo beellamaa kaa'i.",
      ti: 'ኣፈጻጽምኦም ጽቡቕ እዩ ({performance}%)፣ ግን ቆጸራ የለን። ዕላማ ቆጸራ ኣቐምጡ።',
    },
    message: {
      am: 'ሰላም {first}! ጥሩ እየሰሩ ነው። በዚህ ሳምንት ስንት ቀጠሮ እንያዝ?',
      en: 'Hello {first}! You are doing well. How many appointments shall we aim for this week?',
      om: 'Akkam {first}! Gaarii hojjechaa jirta. Torban kana beellama meeqa haa qabannu?',
      ti: 'ሰላም {first}! ጽቡቕ ትሰርሑ ኣለኹም። እዚ ሰሙን ክንደይ ቆጸራ ንሓዝ?',
    },
  },
  {
    when: ({ performance }) => performance >= 80,
    type: 'excellent',
    title: { am: '{name} ኮከብ ነው! ⭐', en: '{name} is a star! ⭐', om: '{name} urjiidha! ⭐', ti: '{name} ኮኾብ እዮም! ⭐' },
    advice: {
      am: 'በ{performance}% አፈጻጸም ላይ ነው። {reports} ሪፖርት፣ {appointments} ቀጠሮ። ለሌሎች አርአያ ይሁን።',
      en: 'Performance {performance}%, reports {reports}, appointments {appointments}: an example for others.',
      om: "Raawwii {performance}% irra jiru. Gabaasa {reports}, beellama {appointments}. Warra kaaniif fakkeenya haa ta'an.",
      ti: 'ኣብ {performance}% ኣፈጻጽማ ኣለዉ። {reports} ሪፖርት፣ {appointments} ቆጸራ። ንኻልኦት ኣብነት ይኹኑ።',
    },
    message: {
      am: 'ሰላም {first}! ድንቅ ስራ ነው! እንዴት እንደሚሰሩ ለቡድኑ ይነግሩልኛል?',
      en: 'Hello {first}! Great work! Would you tell the team how you do it?',
      om: "Akkam {first}! Hojii ajaa'ibaati! Akkamitti akka hojjettu gareetti ni himtaa?",
      ti: 'ሰላም {first}! ዘደንቕ ስራሕ! ብኸመይ ከም እትሰርሑ ንጉጅለ ክትነግሩ ዶ?',
    },
  },
  {
    when: ({ performance }) => performance < 40,
    type: 'critical',
    title: attention,
    advice: {
      am: 'በ{performance}% ብቻ ነው። ወዲያውኑ ያነጋግሩት እና ድጋፍ ይስጡት።',
      en: 'Only at {performance}%. Talk today and give support.',
      om: '{performance}% qofa irra jiru. Ammuma haasofsiisiitii deeggarsa kenniif.',
      ti: 'ኣብ {performance}% ጥራይ ኣለዉ። ብኡንብኡ ኣዘራርብዎምን ደግፍዎምን።',
    },
    message: {
      am: 'ሰላም {first}! ዛሬ 10 ደቂቃ እንነጋገር? ምን እንደከበደዎት ይንገሩኝ።',
      en: 'Hello {first}! Can we talk for 10 minutes today? Tell me what is hard.',
      om: "Akkam {first}! Har'a daqiiqaa 10 haa haasofnuu? Maaltu akka sitti ulfaate natti himi.",
      ti: 'ሰላም {first}! ሎሚ 10 ደቒቕ ንዘራረብ ዶ? እንታይ ከም ዝኸበደኩም ንገሩኒ።',
    },
  },
  {
    when: ({ performance }) => performance < 60,
    type: 'warning',
    title: {
      am: '{name} ማሻሻያ ይፈልጋል',
      en: '{name} can do better',
      om: "{name} kana caalaa hojjechuu danda'u",
      ti: '{name} ምምሕያሽ የድልዮም',
    },
    advice: {
      am: 'በ{performance}% ብቻ ነው። {openTasks} ተግባር አለ። ተጨማሪ ስልጠና ያስፈልገዋል።',
      en: 'Only at {performance}%, open tasks: {openTasks}. More training is needed.',
      om: '{performance}% qofa irra jiru. Hojii hafe: {openTasks}. Leenjii dabalataa barbaadu.',
      ti: 'ኣብ {performance}% ጥራይ ኣለዉ። ዝተረፈ ዕማም፦ {openTasks}። ተወሳኺ ስልጠና የድልዮም።',
    },
    message: {
      am: 'ሰላም {first}! በዚህ ሳምንት አንድ ስልጠና አብረን እንመልከት። መቼ ይመችዎታል?',
      en: 'Hello {first}! Let us go through one training together this week. When does it suit you?',
      om: 'Akkam {first}! Torban kana leenjii tokko waliin haa ilaallu. Yoom sitti tola?',
      ti: 'ሰላም {first}! እዚ ሰሙን ሓንቲ ስልጠና ብሓባር ንርአ። መዓስ ይጥዕመኩም?',
    },
  },
  {
    when: () => true,
    type: 'good',
    title: { am: '{name} ጥሩ ነው', en: '{name} is doing well', om: '{name} gaarii irra jiru', ti: '{name} ጽቡቕ ኣለዉ' },
    advice: {
      am: 'በ{performance}% ላይ ነው። {prospects} ፕሮስፔክት፣ {called} የተደወሉ። ወደ {appointments} ቀጠሮ ደርሷል።',
      en: 'At {performance}%. Prospects {prospects}, called {called}, appointments {appointments}.',
      om: '{performance}% irra jiru. Prospect {prospects}, kan bilbilaman {called}, beellama {appointments}.',
      ti: 'ኣብ {performance}% ኣለዉ። {prospects} ፕሮስፔክት፣ {called} ዝተደወሉ፣ {appointments} ቆጸራ።',
    },
    message: onTrack,
  },
];

/** For whom all goes well otherwise. */
const lateOnes = {
  advice: {
    am: 'አፈጻጸም {performance}%። የዘገየ ክትትል፦ {lateFollowUps}። ለእያንዳንዱ አዲስ ሰዓት ይያዝ።',
    en: 'At {performance}%. Late follow-ups: {lateFollowUps}. Each needs a new time.',
    om: '{performance}% irra jiru. Hordoffii yeroon isaa darbe: {lateFollowUps}. Tokkoon tokkoon isaaniif yeroo haaraan haa qabamu.',
    ti: 'ኣብ {performance}% ኣለዉ። ዝደንጐየ ክትትል፦ {lateFollowUps}። ንነፍሲ ወከፍ ሓድሽ ግዜ ይተሓዝ።',
  },
  message: {
    am: 'ሰላም {first}! ጥሩ እየሰሩ ነው። የዘገየ ክትትል፦ {lateFollowUps}። ዛሬ አብረን አዲስ ሰዓት እንያዝላቸው?',
    en: 'Hello {first}! You are doing well. Late follow-ups: {lateFollowUps}. Shall we find new times for them today?',
    om: "Akkam {first}! Gaarii hojjechaa jirta. Hordoffii yeroon isaa darbe: {lateFollowUps}. Har'a waliin yeroo haaraa haa qabnuuf?",
    ti: 'ሰላም {first}! ጽቡቕ ትሰርሑ ኣለኹም። ዝደንጐየ ክትትል፦ {lateFollowUps}። ሎሚ ብሓባር ሓድሽ ግዜ ንሓዘሎም ዶ?',
  },
};

/** How a member does and what to do about it, with the words to begin a message with. */
export function memberAdviceRule(name: string, figures: MemberFigures): Advice & { message: Words } {
  const rule = ruleFor(rules, figures);
  const { type, title } = rule;
  const isWell = type === 'good' || type === 'excellent';
  const { advice, message } = isWell && figures.lateFollowUps ? lateOnes : rule;
  const { isTrainee, isNew, ...counts } = figures;
  const values = { ...counts, silentDays: figures.silentDays ?? 0, name, first: firstName(name) };
  return { type, title, advice, message, values };
}
