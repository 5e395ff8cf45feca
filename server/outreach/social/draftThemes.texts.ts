/*
 * Holds ready texts for posts, sorted by subject, each with a pattern that recognises the subject
 * in a typed topic. It is data only: nothing here picks a theme or puts a post together. A topic
 * can match several patterns, as "my business plan" matches both goals and money, so for a search
 * that takes the first match the order of the list decides. The patterns carry no g or y flag, so
 * testing them leaves no position behind and the same objects serve one topic after another. The
 * fallback has no pattern, since it is for topics that match none.
 */
import * as shared from '../../../common/sharedWords';
import type { Language } from '../../../common/words';

/**
 * One text in every language of the app. The compiler refuses a literal here that lacks a language
 * or has a key that is none, so a theme cannot be half translated. If Language gets a further
 * code, the texts below and the shared words used as tags stop compiling until they have it, too.
 * An empty string would still compile, so that is left to whoever writes the texts. Oromo spells
 * many words with an apostrophe, as in "ta'a", which is why those texts stand in double quotes: in
 * single quotes the apostrophe would end the string.
 */
type Each = Record<Language, string>;

/**
 * In the patterns, English words stand between \b marks, so "plan" is found but "planet" is not.
 * The others stand outside: \b knows only ASCII letters, digits and the underscore, and sees no
 * edge between a space and an Ethiopic letter. Oromo words are thus found with endings, too,
 * "maatii" in "maatiin". Such pieces can also hit inside unrelated words, which the lookarounds
 * prevent: in ምግብ (food), ግብ (goal) follows ም and is passed over, so the health pattern matches
 * and the goals pattern does not. ተገቢ likewise does not count as ገቢ (income). Check new words for
 * this.
 */
export interface Theme {
  /** In a topic that somebody has typed, in any of the languages. */
  said: RegExp;
  /**
   * An emoji, the same for all languages, hence a plain string. Treat it as a whole: '🎯' is one
   * sign on the screen but two units in a JavaScript string, so sign[0] or a cut by length would
   * leave half a character, while '✨' has a length of 1. The tag, in contrast, is a word or two in
   * each language, without a # in front. It may contain a space, as the Oromo "Ija jabina" does,
   * so code that wants a single word has to join it first. Family, health and team take theirs
   * from the shared words, so a change there shows here as well.
   */
  sign: string;
  tag: Each;
  /** What the post wants to say, in one sentence. */
  truth: Each;
  /**
   * Exactly three, which the tuple type enforces: a theme with two or four steps does not compile,
   * and code may read steps[2] without asking whether it exists. Each entry is one step in all
   * languages, not one language with its steps, so steps[0].om is the first step in Oromo. When a
   * step is changed or moved, its translations have to go with it, or readers of different
   * languages get different advice. The steps are whole sentences that speak to the reader
   * directly. Those of the fallback say "it" for the topic, so they make sense only where the
   * topic has been named before.
   */
  steps: [Each, Each, Each];
  /** A parable: members tell nothing about themselves that they have not lived. */
  story: Each;
}

/** What members write about most. */
export const themes: Theme[] = [
  {
    said: /\b(mornings?|habits?|routines?|discipline|time management)\b|ጠዋት|ልማድ|ጊዜ አጠቃቀም|ልምዲ|ንግሆ|ኣጠቓቕማ ግዜ|ganama|amala|fayyadama yeroo/i,
    sign: '⏰',
    tag: { am: 'ልማድ', en: 'Habits', om: 'Amala', ti: 'ልምዲ' },
    truth: {
      am: 'ትልቅ ውጤት የሚያድገው በየቀኑ ከሚሰሩ ትንንሽ ነገሮች ነው።',
      en: 'Big results grow from small things that are done every day.',
      om: "Bu'aan guddaan waantota xixiqqoo guyyaa guyyaan hojjetaman irraa guddata.",
      ti: 'ዓቢ ውጽኢት ካብ መዓልታዊ ዝግበሩ ንኣሽቱ ነገራት እዩ ዝዓቢ።',
    },
    steps: [
      {
        am: 'አንድ ነገር ይምረጡና ሁልጊዜ በተመሳሳይ ሰዓት ለአስር ደቂቃ ይስሩት።',
        en: 'Choose one thing and do it for ten minutes, always at the same hour.',
        om: "Waan tokko filadhuutii yeroo hunda sa'aatii walfakkaatutti daqiiqaa kudhan hojjedhu.",
        ti: 'ሓደ ነገር ምረጹ እሞ ኩሉ ግዜ ኣብ ተመሳሳሊ ሰዓት ንዓሰርተ ደቒቕ ስርሕዎ።',
      },
      {
        am: 'ለነገ የሚያስፈልግዎትን ማታ ያዘጋጁ።',
        en: 'Put what you need tomorrow ready in the evening.',
        om: 'Waan boru si barbaachisu galgala qopheessi.',
        ti: 'ንጽባሕ ዘድልየኩም ምሸት ኣዳልዉ።',
      },
      {
        am: 'አንድ ቀን ካመለጠዎት ራስዎን ሳይወቅሱ በማግስቱ ይቀጥሉ።',
        en: 'If you miss a day, go on the next one without blaming yourself.',
        om: 'Guyyaan tokko yoo si darbe of hin komatin; guyyaa itti aanu itti fufi.',
        ti: 'ሓንቲ መዓልቲ እንተሓሊፋትኩም ንርእስኹም ከይወቐስኩም ንጽባሒቱ ቀጽሉ።',
      },
    ],
    story: {
      am: 'ሁለት ጎረቤቶች በአንድ ቀን ዛፍ ተከሉ። አንዱ ሲያስታውስ ብቻ፣ ሌላው ግን በየጠዋቱ ትንሽ ያጠጣ ነበር። ከዓመታት በኋላ በዛፉ ጥላ የተቀመጠው አንዱ ብቻ ነበር።',
      en: 'Two neighbours planted a tree on the same day. One watered it whenever he remembered, the other a little every morning. Years later, only one of them sat in its shade.',
      om: "Ollaawwan lama guyyuma tokko muka dhaaban. Inni tokko yeroo yaadatu qofa, inni kaan immoo ganama ganama xiqqoo bishaan obaase. Waggoota booda gaaddisa isaa jala kan taa'e isa tokko qofa ture.",
      ti: 'ክልተ ጎረባብቲ ኣብ ሓንቲ መዓልቲ ኦም ተኺሎም። እቲ ሓደ ክዝክር ከሎ ጥራይ፣ እቲ ካልእ ግን ንግሆ ንግሆ ቁሩብ ማይ የስትያ ነበረ። ድሕሪ ዓመታት ኣብ ጽላላ ዝተቐመጠ እቲ ሓደ ጥራይ ነበረ።',
    },
  },
  {
    said: /\b(family|children|kids|parents?|marriage)\b|ቤተሰብ|ልጆች|ትዳር|ስድራ|ቆልዑ|ሓዳር|maatii|ijoollee/i,
    sign: '❤️',
    tag: shared.family,
    truth: {
      am: 'የቤታችን ሰዎች ከገንዘባችን ይልቅ አብረናቸው የምናሳልፈውን ጊዜ ያስተውላሉ።',
      en: 'The people at home notice our time more than our money.',
      om: 'Namoonni mana keenyaa qarshii keenya caalaa yeroo isaan waliin dabarsinu hubatu.',
      ti: 'ሰብ ገዛና ካብ ገንዘብና ንላዕሊ ነቲ ምስኦም እነሕልፎ ግዜ የስተውዕሉሉ።',
    },
    steps: [
      {
        am: 'በቀን አንድ ጊዜ ስልክዎን ወደ ጎን አድርገው ከቤተሰብዎ ጋር ይመገቡ።',
        en: 'Eat together once a day, with the phones in another room.',
        om: 'Bilbila cinaatti dhiisii guyyaatti yeroo tokko maatii kee waliin nyaadhu.',
        ti: 'ስልክኹም ኣብ ጎኒ ገዲፍኩም ኣብ መዓልቲ ሓንሳብ ምስ ስድራኹም ተመገቡ።',
      },
      {
        am: 'ዛሬ ምን ጥሩ ነገር እንደነበረ የቤትዎን ሰዎች ይጠይቁና እስከ መጨረሻው ያዳምጡ።',
        en: 'Ask everybody at home what was good today, and listen to the end.',
        om: "Har'a maaltu gaarii akka ture namoota mana keetii gaafadhuutii hanga dhumaatti dhaggeeffadhu.",
        ti: 'ሎሚ እንታይ ጽቡቕ ከም ዝነበረ ንሰብ ገዛኹም ሕተቱ እሞ ክሳብ መወዳእታ ስምዕዎም።',
      },
      {
        am: 'ለምን እንደሚሰሩ ለቤተሰብዎ ይንገሩ፤ እቅዱ የእነሱም ይሆናል።',
        en: 'Tell your family what you work for, so that it becomes their plan too.',
        om: "Maaliif akka hojjettu maatii keetti himi; karoorichi kan isaaniis ni ta'a.",
        ti: 'ንምንታይ ከም እትሰርሑ ንስድራኹም ንገሩ፤ እቲ ውጥን ናቶም እውን ክኸውን እዩ።',
      },
    ],
    story: {
      am: 'አንዲት እናት ኩሽና ውስጥ ቀላል የቀን መቁጠሪያ ሰቀለች። በየሳምንቱ አንድ ምሽት የሁሉም ነው ተብሎ ተጻፈበት። በቤቱ ሌላ የተለወጠ ነገር አልነበረም፤ ልጆቿ ግን ሁሉንም ይነግሯት ጀመር።',
      en: 'A mother hung a plain calendar in the kitchen. On it, one evening of each week belonged to all of them. Nothing else in the house changed, and yet the children began to tell her everything.',
      om: "Haati tokko kushinaa keessatti kaalaandarii salphaa fannifte. Torbanitti galgalli tokko kan hunda isaanii akka ta'e irratti barreessite. Mana sana keessatti wanti biraa hin jijjiiramne; ijoolleen garuu waan hunda itti himuu jalqaban.",
      ti: 'ሓንቲ ኣደ ኣብ ክሽነ ቀሊል ካለንደር ሰቒላ። ኣብ ሰሙን ሓንቲ ምሸት ናይ ኩሎም ከም ዝኾነት ጽሒፋትሉ። ኣብታ ገዛ ካልእ ዝተቐየረ ነገር ኣይነበረን፤ እቶም ቆልዑ ግን ኩሉ ክነግርዋ ጀሚሮም።',
    },
  },
  {
    said: /\b(goals?|dreams?|vision|plans?|future|success)\b|(?<!ም)ግብ(?![ዣረራርይጽፅዓአ])|ግቦች|ህልም|ራዕይ|እቅድ|ዕቅድ|ስኬት|ዕላማ|ሕልሚ|ራእይ|ውጥን|ዓወት|kaayyoo|abjuu|karoora|milkaa/i,
    sign: '🎯',
    tag: { am: 'ግብ', en: 'Goals', om: 'Kaayyoo', ti: 'ዕላማ' },
    truth: {
      am: 'ቀንና የመጀመሪያ እርምጃ ያለው ህልም እቅድ ነው።',
      en: 'A dream with a date and a first step is a plan.',
      om: 'Abjuun guyyaa fi tarkaanfii jalqabaa qabu karooradha.',
      ti: 'ዕለትን ቀዳማይ ስጉምትን ዘለዎ ሕልሚ ውጥን እዩ።',
    },
    steps: [
      {
        am: 'ግብዎን እውን ከሚሆንበት ቀን ጋር በአንድ ዓረፍተ ነገር ይጻፉ።',
        en: 'Write your goal in one sentence, with the day by which it should be true.',
        om: 'Kaayyoo kee guyyaa itti dhugoomu waliin hima tokkoon barreessi.',
        ti: 'ዕላማኹም ምስ ዝፍጸመሉ ዕለት ብሓንቲ ምሉእ ሓሳብ ጽሓፉ።',
      },
      {
        am: 'ትልቁን ግብ በወራት ይከፋፍሉት፤ ይህን ወር ደግሞ በሳምንታት።',
        en: 'Divide a big goal into months, and this month into weeks.',
        om: "Kaayyoo guddaa ji'ootatti qoodi; ji'a kana immoo torbanootatti.",
        ti: 'ንዓቢ ዕላማ ብኣዋርሕ ምቐልዎ፤ ነዚ ወርሒ ድማ ብሰሙናት።',
      },
      {
        am: 'ግብዎን በየዓርቡ ስለ እሱ ለሚጠይቅዎ አንድ ሰው ይንገሩ።',
        en: 'Tell your goal to one person who asks you about it every Friday.',
        om: "Kaayyoo kee nama Jimaata hunda waa'ee isaa si gaafatu tokkotti himi.",
        ti: 'ዕላማኹም ዓርቢ ዓርቢ ብዛዕባኡ ንዝሓተኩም ሓደ ሰብ ንገሩ።',
      },
    ],
    story: {
      am: 'አንዲት ወጣት የትንሽ ሱቅ ስዕል ከአልጋዋ በላይ ለጠፈች። ከስሩ ለእያንዳንዱ ሳምንት አንድ ተግባር ጻፈች። ስዕሉ እንዳለ ነበር፤ ዝርዝሩ ግን እያጠረ ሄደ።',
      en: 'A young woman pinned the picture of a small shop above her bed. Under it she wrote one task for each week. The picture stayed the same; the list grew shorter.',
      om: 'Shamarreen tokko suuraa suuqii xiqqaa siree ishee gubbaatti maxxansite. Jala isaatti torban hundaaf hojii tokko barreessite. Suurichi akkuma turetti hafe; tarreen garuu gabaabbachaa deeme.',
      ti: 'ሓንቲ መንእሰይ ስእሊ ናይ ንእሽቶ ድኳን ልዕሊ ዓራታ ለጢፋ። ኣብ ትሕቲኡ ንነፍሲ ወከፍ ሰሙን ሓደ ዕማም ጽሒፋ። እቲ ስእሊ ከም ዝነበሮ ነበረ፤ እቲ ዝርዝር ግን እናሓጸረ ከይዱ።',
    },
  },
  {
    said: /\b(health|healthy|sports?|food|sleep|exercise|energy)\b|ጤና|ስፖርት|እንቅልፍ|ምግብ|ጥዕና|ድቃስ|መግቢ|fayyaa|ispoortii|hirriba/i,
    sign: '💪',
    tag: shared.health,
    truth: {
      am: 'ጤና ሌላው ስራ ሁሉ የሚፈልገው መሳሪያ ነው።',
      en: 'Health is the one tool that all other work needs.',
      om: 'Fayyaan meeshaa hojiin biraa hundi barbaaduudha.',
      ti: 'ጥዕና ኩሉ ካልእ ስራሕ ዘድልዮ መሳርሒ እዩ።',
    },
    steps: [
      {
        am: 'ከተቻለ ከስራ በፊት ለሃያ ደቂቃ በእግር ይሂዱ።',
        en: 'Walk for twenty minutes, before work if you can.',
        om: "Yoo danda'ame hojii dura daqiiqaa digdama lafoo deemi.",
        ti: 'እንተተኻኢሉ ቅድሚ ስራሕ ንዕስራ ደቒቕ ብእግሪ ኪዱ።',
      },
      {
        am: 'ከእያንዳንዱ ምግብ በፊት አንድ ብርጭቆ ውሃ ይጠጡ።',
        en: 'Drink a glass of water before each meal.',
        om: 'Nyaata hunda dura bishaan burcuqqoo tokko dhugi.',
        ti: 'ቅድሚ ነፍሲ ወከፍ መኣዲ ሓደ ብርጭቆ ማይ ስተዩ።',
      },
      {
        am: 'ስልክዎን ሳይዙ ሁልጊዜ በተመሳሳይ ሰዓት ይተኙ።',
        en: 'Go to bed at the same hour, and without the phone.',
        om: "Bilbila kee malee yeroo hunda sa'aatii walfakkaatutti rafi.",
        ti: 'ስልክኹም ከይሓዝኩም ኩሉ ግዜ ኣብ ተመሳሳሊ ሰዓት ደቅሱ።',
      },
    ],
    story: {
      am: 'አንድ ሹፌር በየቅዳሜው የመኪናውን ዘይት ያያል፤ ለራሱ ግን ጊዜ አልነበረውም። ለአንድ ወር ሲታመም መኪናዋ በር ላይ ዝግጁ ሆና ጠበቀችው። ከዚያ ወዲህ ሁለቱንም ይንከባከባል።',
      en: 'A driver checked the oil of his car every Saturday and never had time for himself. When he lay ill for a month, the car stood ready at the door. Since then he looks after both.',
      om: "Konkolaachisaan tokko Sanbata hunda zayita konkolaataa isaa ilaala ture; ofii isaatiif garuu yeroo hin qabu ture. Yeroo ji'a tokko dhukkubsatu konkolaatichi balbala dura qophaa'ee isa eege. Sana booda lamaan isaanii ni kunuunsa.",
      ti: 'ሓደ ኣውቲስታ ቀዳም ቀዳም ዘይቲ መኪናኡ ይርኢ ነበረ፤ ንርእሱ ግን ግዜ ኣይነበሮን። ንሓደ ወርሒ ምስ ሓመመ እታ መኪና ኣብ ኣፍ ደገ ድልውቲ ኮይና ጸንሓቶ። ካብኡ ንደሓር ንክልቲኡ ይከናኸኖ።',
    },
  },
  {
    said: /\b(money|income|savings?|finances?|business|work|jobs?)\b|ገንዘብ|(?<!ተ)ገቢ|ቁጠባ|ቢዝነስ|ንግድ|[ስሥ]ራ|እቶት|ንግዲ|ስራሕ|qarshii|galii|qusannaa|daldala|hojii/i,
    sign: '💰',
    tag: { am: 'ገንዘብ', en: 'Money', om: 'Qarshii', ti: 'ገንዘብ' },
    truth: {
      am: 'የሚወስነው ምን ያህል እንደገባ ብቻ ሳይሆን ምን ያህል እንደቀረ ነው።',
      en: 'What counts is not only how much comes in, but how much stays.',
      om: 'Kan murteessu hammam akka gale qofa osoo hin taane hammam akka hafedha.',
      ti: 'ዝውስን ክንደይ ከም ዝኣተወ ጥራይ ዘይኮነስ ክንደይ ከም ዝተረፈ እዩ።',
    },
    steps: [
      {
        am: 'ለአንድ ሳምንት እያንዳንዱን ወጪ ይጻፉ።',
        en: 'Write down every expense for one week.',
        om: 'Torban tokkoof baasii hunda barreessi.',
        ti: 'ንሓደ ሰሙን ነፍሲ ወከፍ ወጻኢ ጽሓፉ።',
      },
      {
        am: 'ገንዘብ በገባ ቀን ከማውጣትዎ በፊት ትንሽ ያስቀምጡ።',
        en: 'Put a little aside on the day it comes in, before you spend any.',
        om: "Guyyaa qarshiin galu osoo hin baasin dura xiqqoo olkaa'i.",
        ti: 'ገንዘብ ኣብ ዝኣተወሉ መዓልቲ ቅድሚ ምውጻእኩም ቁሩብ ዓቅቡ።',
      },
      {
        am: 'ሰዎች የሚፈልጉትን ሙያ በየሳምንቱ ትንሽ ይማሩ።',
        en: 'Learn a skill that people need, a little every week.',
        om: 'Ogummaa namoonni barbaadan torban torbaniin xiqqoo baradhu.',
        ti: 'ሰባት ዘድልዮም ሞያ ሰሙን ሰሙን ቁሩብ ተማሃሩ።',
      },
    ],
    story: {
      am: 'ሁለት ጓደኞች እኩል ገቢ ነበራቸው። አንዱ በየወሩ መጨረሻ ገንዘቡ የት እንደሄደ ያውቃል፤ ሌላው ማለቁን ብቻ። ከሁለት ዓመት በኋላ ምርጫ የነበረው አንዱ ነበር።',
      en: 'Two friends earned the same. At the end of the month one knew where it had gone, the other only that it was gone. Two years later, one of them had a choice.',
      om: "Hiriyoonni lama galii walqixa qabu turan. Dhuma ji'aatti inni tokko qarshiin isaa eessa akka deeme beeka; inni kaan dhumuu isaa qofa. Waggaa lama booda filannoo kan qabu isa tokko ture.",
      ti: 'ክልተ ኣዕሩኽ ማዕረ እቶት ነበሮም። ኣብ መወዳእታ ወርሒ እቲ ሓደ ገንዘቡ ናበይ ከም ዝኸደ ይፈልጥ፤ እቲ ካልእ ምውድኡ ጥራይ። ድሕሪ ክልተ ዓመት ምርጫ ዝነበሮ እቲ ሓደ ነበረ።',
    },
  },
  {
    said: /\b(learn|learning|books?|reading|education|training|knowledge|skills?)\b|ትምህርት|መጽሐፍ|መፅሐፍ|ንባብ|ስልጠና|እውቀት|ትምህርቲ|መጽሓፍ|ፍልጠት|barnoota|kitaaba|leenjii|beekumsa/i,
    sign: '📚',
    tag: { am: 'ትምህርት', en: 'Learning', om: 'Barnoota', ti: 'ትምህርቲ' },
    truth: {
      am: 'በየቀኑ ትንሽ የሚማር ሰው ከዓመት በኋላ ሌላ ሰው ነው።',
      en: 'Whoever learns a little every day is somebody else in a year.',
      om: 'Namni guyyaa guyyaan xiqqoo baratu waggaa tokko booda nama biraadha.',
      ti: 'መዓልታዊ ቁሩብ ዝመሃር ሰብ ድሕሪ ዓመት ካልእ ሰብ እዩ።',
    },
    steps: [
      {
        am: 'በቀን አስር ገጽ ያንብቡ ወይም አንድ ትምህርት ይመልከቱ።',
        en: 'Read ten pages or watch one lesson a day.',
        om: 'Guyyaatti fuula kudhan dubbisi yookaan barnoota tokko ilaali.',
        ti: 'ኣብ መዓልቲ ዓሰርተ ገጽ ኣንብቡ ወይ ሓደ ትምህርቲ ርኣዩ።',
      },
      {
        am: 'ሊያስታውሱት የሚፈልጉትን አንድ ዓረፍተ ነገር ይጻፉ።',
        en: 'Write down one sentence that you want to keep.',
        om: 'Hima yaadachuu barbaaddu tokko barreessi.',
        ti: 'ክትዝክርዋ እትደልዩ ሓንቲ ምሉእ ሓሳብ ጽሓፉ።',
      },
      {
        am: 'የተማሩትን በዚያው ቀን ለአንድ ሰው ያስረዱ፤ ያኔ ከእርስዎ ጋር ይቀራል።',
        en: 'Explain what you learnt to somebody the same day: then it stays with you.',
        om: 'Waan baratte guyyuma sana nama tokkotti himi; yoos si biratti hafa.',
        ti: 'ዝተማሃርኩምዎ በታ መዓልቲ ንሓደ ሰብ ኣረድኡ፤ ሽዑ ምሳኹም ይተርፍ።',
      },
    ],
    story: {
      am: 'አንድ ባለሱቅ ደንበኛ በሌለበት ጊዜ መጽሐፍ ያነብ ነበር። ደንበኞቹ መጀመሪያ ምን እንደሚያነብ፣ በኋላ ደግሞ ምን እንደሚያስብ ይጠይቁት ጀመር።',
      en: 'A shopkeeper read a book whenever nobody came in. At first his customers asked what he was reading, and later what he thought.',
      om: 'Abbaan suuqii tokko yeroo maamilli hin jirre kitaaba dubbisa ture. Maamiltoonni isaa dura maal akka dubbisu, booda immoo maal akka yaadu gaafachuu jalqaban.',
      ti: 'ሓደ በዓል ድኳን ዓሚል ኣብ ዘይብሉ ግዜ መጽሓፍ የንብብ ነበረ። ዓማዊሉ መጀመርታ እንታይ ከም ዘንብብ፣ ደሓር ድማ እንታይ ከም ዝሓስብ ክሓትዎ ጀሚሮም።',
    },
  },
  {
    said: /\b(teams?|teamwork|leaders?|leadership|friends?|network|marketing)\b|ቡድን|ሊደር|መሪ|አመራር|ኔትወርክ|ማርኬቲንግ|ጉጅለ|መራሒ|ምምራሕ|garee|hogganaa|neetwork|maarketiing/i,
    sign: '🤝',
    tag: shared.team,
    truth: {
      am: 'ብቻችንን ለአንድ ቀን እንፈጥናለን፤ አብረን ግን ለዓመታት እንቆያለን።',
      en: 'Alone we are quick for a day; together we last for years.',
      om: 'Kophaa guyyaa tokkoof saffisna; waliin garuu waggootaaf turra.',
      ti: 'በይንና ንሓንቲ መዓልቲ ንቀላጠፍ፤ ብሓባር ግን ንዓመታት ንጸንሕ።',
    },
    steps: [
      {
        am: 'ዛሬ ከቡድንዎ አንድ ሰው ምን እንደሚረዳው ይጠይቁ።',
        en: 'Ask one person in your team today what would help.',
        om: "Har'a garee kee keessaa nama tokko maaltu akka isa gargaaru gaafadhu.",
        ti: 'ሎሚ ካብ ጉጅለኹም ንሓደ ሰብ እንታይ ከም ዝሕግዞ ሕተቱ።',
      },
      {
        am: 'በሁሉም ፊት ያመስግኑ፤ ለብቻ ያርሙ።',
        en: 'Praise in front of everybody, and correct in private.',
        om: 'Nama hunda duratti galateeffadhu; kophaatti sirreessi.',
        ti: 'ኣብ ቅድሚ ኩሉ ኣመስግኑ፤ ንበይኑ ኣርሙ።',
      },
      {
        am: 'ከሌሎች የሚጠብቁትን መጀመሪያ ራስዎ ይስሩት።',
        en: 'Do first yourself what you ask of others.',
        om: 'Waan warra kaan irraa eegdu dura ofii keetii hojjedhu.',
        ti: 'ካብ ካልኦት እትጽበይዎ መጀመርታ ባዕልኹም ግበርዎ።',
      },
    ],
    story: {
      am: 'አምስት ሰዎች ከባድ ድንጋይ ለማንቀሳቀስ እያንዳንዳቸው ጊዜ ሲያገኙ ይገፉት ነበር። አንድ ቀን አንዱ እስከ ሦስት ቆጠረና ሁሉም አብረው ገፉ። ድንጋዩ አልቀለለም፤ ግን ተንቀሳቀሰ።',
      en: 'Five people wanted to move a heavy stone, and each pushed when he had time. One day somebody counted to three and they all pushed. The stone was as heavy as before, but it moved.',
      om: "Namoonni shan dhagaa ulfaataa sochoosuuf tokkoon tokkoon isaanii yeroo argatanitti dhiibaa turan. Guyyaa tokko inni tokko hanga sadiitti lakkaa'ee hundi isaanii waliin dhiiban. Dhagichi hin salphanne; garuu socho'e.",
      ti: 'ሓሙሽተ ሰባት ከቢድ እምኒ ንምንቅስቓስ ነፍሲ ወከፎም ግዜ ክረኽቡ ከለዉ ይደፍእዎ ነበሩ። ሓንቲ መዓልቲ እቲ ሓደ ክሳብ ሰለስተ ቆጺሩ ኩሎም ብሓባር ደፊኦም። እቲ እምኒ ኣይፈኾሰን፤ ግን ተንቀሳቒሱ።',
    },
  },
  {
    said: /\b(fear|afraid|courage|failure|fail|confidence|patience)\b|ፍርሃት|ድፍረት|ውድቀት|ትዕግስት|ፍርሒ|ትብዓት|ትዕግስቲ|sodaa|ija jabina|kufaatii|obsa/i,
    sign: '🔥',
    tag: { am: 'ድፍረት', en: 'Courage', om: 'Ija jabina', ti: 'ትብዓት' },
    truth: {
      am: 'ዝግጁ ሆኖ የሚሰማው ሰው ጥቂት ነው፤ የጀመሩ ሰዎች በመንገድ ላይ ዝግጁ ይሆናሉ።',
      en: 'Hardly anybody feels ready. Those who begin become ready on the way.',
      om: "Namni qophaa'uun itti dhaga'amu muraasa; warri jalqaban karaa irratti qophaa'u.",
      ti: 'ድሉው ኮይኑ ዝስምዖ ሰብ ውሑድ እዩ፤ ዝጀመሩ ሰባት ኣብ መንገዲ ይዳለዉ።',
    },
    steps: [
      {
        am: 'የሚፈሩትን በአንድ ዓረፍተ ነገር ይጻፉ።',
        en: 'Write what you are afraid of in one sentence.',
        om: 'Waan sodaattu hima tokkoon barreessi.',
        ti: 'እትፈርሕዎ ብሓንቲ ምሉእ ሓሳብ ጽሓፉ።',
      },
      {
        am: 'ዛሬ ትንሽ ቢሆንም አንድ እርምጃ ይውሰዱ።',
        en: 'Take one step today, however small.',
        om: "Xiqqaa yoo ta'es har'a tarkaanfii tokko fudhadhu.",
        ti: 'ንእሽቶ እኳ እንተኾነ ሎሚ ሓደ ስጉምቲ ውሰዱ።',
      },
      {
        am: 'ከእርስዎ በፊት የሰራውን ሰው ይጠይቁ።',
        en: 'Ask somebody who has done it before you.',
        om: 'Nama si dura hojjete gaafadhu.',
        ti: 'ቅድሜኹም ዝገበሮ ሰብ ሕተቱ።',
      },
    ],
    story: {
      am: 'አንዲት ልጅ ወንዙን ስለፈራች በጋውን ሁሉ ዳር ላይ ተቀመጠች። አንድ ቀን እግሯን አስገባች፤ በማግስቱ እስከ ጉልበቷ ገባች። ወንዙ ግን ሁልጊዜም ያው ነበር።',
      en: 'A girl was afraid of the river and sat on its bank all summer. One day she put her feet in, and the next day she stood in it up to her knees. The river had been the same all along.',
      om: 'Mucaan tokko laga sodaattee bona guutuu qarqara isaa teesse. Guyyaa tokko miila ishee keessa keesse; guyyaa itti aanu hanga jilba isheetti seente. Lagichi garuu yeroo hunda akkasuma ture.',
      ti: 'ሓንቲ ቆልዓ ንሩባ ፈሪሓ ምሉእ ሓጋይ ኣብ ገምገሙ ተቐሚጣ። ሓንቲ መዓልቲ እግራ ኣእትያ፤ ንጽባሒቱ ክሳብ ብርካ ኣትያ። እቲ ሩባ ግን ኩሉ ግዜ ንሱ ነበረ።',
    },
  },
];

/** For any other topic, which stands above it. */
export const anyTheme: Omit<Theme, 'said'> = {
  sign: '✨',
  tag: { am: 'እድገት', en: 'Growth', om: 'Guddina', ti: 'ዕብየት' },
  truth: {
    am: 'ከፍጹም እቅድ ይልቅ የመጀመሪያዋ ትንሽ እርምጃ ትበልጣለች።',
    en: 'A small first step is worth more than a perfect plan.',
    om: 'Tarkaanfiin xiqqaan jalqabaa karoora guutuu ni caala.',
    ti: 'ካብ ፍጹም ውጥን እታ ንእሽቶ ቀዳመይቲ ስጉምቲ ትበልጽ።',
  },
  steps: [
    {
      am: 'ስለዚህ ነገር የሚያውቁትንና ሊያውቁ የሚፈልጉትን ይጻፉ።',
      en: 'Write down what you know about it, and what you would like to know.',
      om: "Waa'ee isaa waan beektuu fi waan beekuu barbaaddu barreessi.",
      ti: 'ብዛዕባኡ እትፈልጥዎን ክትፈልጥዎ እትደልዩን ጽሓፉ።',
    },
    {
      am: 'ልምድ ያለው አንድ ሰው ያነጋግሩ።',
      en: 'Talk to one person who has experience with it.',
      om: 'Nama muuxannoo qabu tokko haasofsiisi.',
      ti: 'ተሞክሮ ምስ ዘለዎ ሓደ ሰብ ተዘራረቡ።',
    },
    {
      am: 'በዚህ ሳምንት አንድ ነገር ይሞክሩና እሁድ ውጤቱን ይመልከቱ።',
      en: 'Try one thing this week, and look at the result on Sunday.',
      om: "Torban kana waan tokko yaaliitii Dilbata bu'aa isaa ilaali.",
      ti: 'ኣብዚ ሰሙን ሓደ ነገር ፈትኑ እሞ ሰንበት ውጽኢቱ ርኣዩ።',
    },
  ],
  story: {
    am: 'ሁለት ጓደኞች ስለዚህ ነገር ዓመት ሙሉ አወሩ። አንድ ቀን አንዱ ሞከረው፤ ጥሩ ባይሆንም በማግስቱ ደገመው። ከዓመት በኋላ ሌላው «እንዴት ቻልክ?» ብሎ ጠየቀው።',
    en: 'Two friends talked about it for a whole year. Then one of them tried it, not very well, and again the next day. A year later the other asked: how did you do that?',
    om: "Hiriyoonni lama waggaa guutuu waa'ee isaa haasa'an. Guyyaa tokko inni tokko yaale; gaarii ta'uu baatus guyyaa itti aanu irra deebi'e. Waggaa tokko booda inni kaan “akkamitti dandeesse?” jedhee gaafate.",
    ti: 'ክልተ ኣዕሩኽ ምሉእ ዓመት ብዛዕባኡ ኣዕሊሎም። ሓንቲ መዓልቲ እቲ ሓደ ፈቲንዎ፤ ጽቡቕ እኳ እንተዘይነበረ ንጽባሒቱ ደጊምዎ። ድሕሪ ዓመት እቲ ካልእ «ከመይ ክኢልካ?» ኢሉ ሓቲትዎ።',
  },
};
