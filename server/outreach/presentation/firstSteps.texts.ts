/*
 * Supplies the default presentation as plain data, which firstSteps.ts writes to the database when
 * no step is stored yet. The array order gives the places, from 0, and each step brings its title
 * and content in four languages. Three steps are for everybody: the opening, the member's day and
 * the advice before deciding. Between the opening and the day stand one step for the personal path
 * and one for the business path. A later change here does not reach a database that already has
 * steps.
 */
import type { Language } from '../../../common/words';

/**
 * `path` and `film` are independent: the opening has a film and no path, the last two steps have
 * neither. A missing `path` is stored as null, which the demo data looks for to find the steps
 * common to everybody. `film` is only the first part of a file name, to which the language code is
 * added: 'who' stands for who-am.mp4, who-en.mp4, who-om.mp4 and who-ti.mp4. A new film therefore
 * needs one file per language.
 */
interface Step {
  /** For those alone who chose this. */
  path?: 'personal' | 'business';
  /** Of its files in `media`, which `tools/presentationFilms.mjs` makes. */
  film?: string;
  /**
   * Read by position, so the title must stand first; both are strings, and a swap would compile. A
   * language left out is a type error, which matters because firstSteps.ts adds one row for each
   * entry it finds and fills no gaps. Line breaks in the content are stored as they stand: a
   * single one starts a new line, as in the list of the member's day, and a double one leaves an
   * empty line between paragraphs.
   */
  texts: Record<Language, [title: string, content: string]>;
}

/**
 * What strangers see on a member's presentation until the organisation has written its own. It holds for everybody who
 * works this way: so it names no price, no product and no income.
 */
export const firstSteps: Step[] = [
  {
    film: 'who',
    texts: {
      am: [
        'እኛ ማን ነን?',
        'አብረን እንማራለን፣ እንሸጣለን፣ እያንዳንዳችንም ቡድን እንገነባለን። ማንም ብቻውን አይሰራም፤ ሊደር መንገዱን ያሳያል።\n\nቀጣዮቹ ክፍሎች ጥቂት ደቂቃ ይወስዳሉ። አንድ አባል ምን እንደሚሰራና ማንም ቃል ሊገባልዎ የማይችለውን ነገር ያሳያሉ።',
      ],
      en: [
        'Who are we?',
        'We learn together, we sell, and each of us builds a team. Nobody works alone: a leader shows the way.\n\nThe next parts take a few minutes. They show what a member does, and what nobody can promise you.',
      ],
      om: [
        'Nuti eenyu?',
        'Waliin baranna, ni gurgurra, tokkoon tokkoon keenyas garee ijaarra. Namni kophaa isaa hojjetu hin jiru; hogganaan karaa agarsiisa.\n\nKutaaleen itti aanan daqiiqaa muraasa fudhatu. Miseensi tokko maal akka hojjetu fi waan namni kamiyyuu waadaa siif galuu hin dandeenye agarsiisu.',
      ],
      ti: [
        'ንሕና መን ኢና?',
        'ብሓባር ንመሃር፣ ንሸይጥ፣ ነፍሲ ወከፍና ድማ ጉጅለ ንሃንጽ። በይኑ ዝሰርሕ የለን፤ መራሒ መንገዲ የርኢ።\n\nእቶም ዝቕጽሉ ክፋላት ሒደት ደቓይቕ ይወስዱ። ሓደ ኣባል እንታይ ከም ዝሰርሕን ማንም ቃል ክኣትወልኩም ዘይክእል ነገርን የርእዩ።',
      ],
    },
  },
  {
    path: 'personal',
    film: 'goal',
    texts: {
      am: ['ግብ፣ በየቀኑም ትንሽ እርምጃ', 'ግብዎን ይጽፋሉ፣ ወደ ትናንሽ እርምጃዎች ይከፍሉታል፣ በየቀኑም አንዱን ይሰራሉ። ሊደርዎ በመንገዱ ይረዳዎታል።'],
      en: [
        'A goal, and a small step every day',
        'You write down your goal, divide it into small steps, and take one of them every day. Your leader helps you on the way.',
      ],
      om: [
        'Galma, guyyaa guyyaanis tarkaanfii xiqqaa',
        'Galma kee ni barreessita, tarkaanfiiwwan xixiqqootti qoodda, guyyaa guyyaanis tokko hojjetta. Hogganaan kee karaa irratti si gargaara.',
      ],
      ti: ['ዕላማ፣ መዓልታዊ ድማ ንእሽቶ ስጉምቲ', 'ዕላማኹም ትጽሕፉ፣ ናብ ንኣሽቱ ስጉምታት ትመቕልዎ፣ መዓልታዊ ድማ ሓደ ትሰርሑ። መራሒኹም ኣብቲ መንገዲ ይሕግዘኩም።'],
    },
  },
  {
    path: 'business',
    film: 'income',
    texts: {
      am: [
        'ገቢው ከየት ይመጣል?',
        'ከሽያጭ፦ ከራስዎና ከሚገነቡት፣ ከሚረዱትም ቡድን።\n\nስራ ነው፦ መደወል፣ መገናኘት፣ መከታተል። ጊዜ ይፈጃል፤ ገቢን ማንም ቃል ሊገባልዎ አይችልም። ምንም ከመክፈልዎ በፊት ለምን ምን ያህል እንደሚከፈል የጋበዘዎት ሰው በጽሑፍ ያሳይዎት።',
      ],
      en: [
        'Where does the income come from?',
        'From sales: your own, and those of the team that you build and help.\n\nIt is work: calling, meeting, following up. It takes time, and nobody can promise you an income. Before you pay anything, let the person who invited you show you in writing what is paid for what.',
      ],
      om: [
        'Galiin eessaa dhufa?',
        "Gurgurtaa irraa: kan keetii fi kan garee ati ijaartee gargaartuu.\n\nHojiidha: bilbiluu, wal arguu, hordofuu. Yeroo fudhata; namni kamiyyuu galii waadaa siif galuu hin danda'u. Waan tokko kaffaluu kee dura, maaliif hammam akka kaffalamu namni si affeere barreeffamaan si haa agarsiisu.",
      ],
      ti: [
        'እቶት ካበይ ይመጽእ?',
        'ካብ መሸጣ፦ ናትኩምን ናይቲ እትሃንጽዎን እትሕግዝዎን ጉጅለን።\n\nስራሕ እዩ፦ ምድዋል፣ ምርኻብ፣ ምክትታል። ግዜ ይወስድ፤ እቶት ማንም ቃል ክኣትወልኩም ኣይክእልን። ዝኾነ ቅድሚ ምኽፋልኩም፣ ንምንታይ ክንደይ ከም ዝኽፈል እቲ ዝዓደመኩም ሰብ ብጽሑፍ የርእይኩም።',
      ],
    },
  },
  {
    texts: {
      am: [
        'የአንድ አባል ቀን',
        '📱 ጠዋት፦ የዕለቱ ዝርዝርና አጭር ትምህርት።\n🤝 ቀን፦ ለሰዎች መደወል፣ መገናኘት፣ ቃልን መጠበቅ።\n📝 ማታ፦ ሊደርዎ የሚያየው አጭር ሪፖርት።\n\nምን ያህል ጊዜ እንደሚሰጡት የሚወስኑት እርስዎ ነዎት።',
      ],
      en: [
        "A member's day",
        '📱 In the morning: the list for the day, and a short lesson.\n🤝 During the day: calling people, meeting them, keeping your word.\n📝 In the evening: a short report that your leader sees.\n\nHow much time you give it is up to you.',
      ],
      om: [
        'Guyyaa miseensa tokkoo',
        '📱 Ganama: tarree hojii guyyaa fi barnoota gabaabaa.\n🤝 Guyyaa: namootaaf bilbiluu, wal arguu, jecha kee eeguu.\n📝 Galgala: gabaasa gabaabaa hogganaan kee argu.\n\nYeroo hammam akka itti kennitu ati murteessita.',
      ],
      ti: [
        'መዓልቲ ሓደ ኣባል',
        '📱 ንግሆ፦ ናይቲ መዓልቲ ዝርዝርን ሓጺር ትምህርትን።\n🤝 መዓልቲ፦ ንሰባት ምድዋል፣ ምርኻብ፣ ቃልኩም ምሕላው።\n📝 ምሸት፦ መራሒኹም ዝርእዮ ሓጺር ሪፖርት።\n\nክንደይ ግዜ ከም እትህብዎ እትውስኑ ንስኹም ኢኹም።',
      ],
    },
  },
  {
    texts: {
      am: [
        'ከመወሰንዎ በፊት',
        'አይቸኩሉ። ከቤተሰብዎ ጋር ይነጋገሩ፣ የፈለጉትንም ይጠይቁ፦ ምን ያህል ያስከፍላል? ምን ያገኙበታል? ቢያቆሙስ ምን ይሆናል?\n\nየሚከፍሉት ለኩባንያው አካውንት ብቻ ነው፤ ደረሰኝዎን ይያዙ። «አይሆንም» ቢሉም ምንም ችግር የለውም።',
      ],
      en: [
        'Before you decide',
        "Take your time. Talk with your family, and ask whatever you like: what does it cost? What do you get for it? What happens if you stop?\n\nPay only to the company's own account, and keep your receipt. It is perfectly fine to say no.",
      ],
      om: [
        'Utuu hin murteessin dura',
        "Hin ariifatin. Maatii kee waliin mari'adhu, waan barbaadde gaafadhu: meeqa baasisa? Maal itti argatta? Yoo dhaabde maaltu ta'a?\n\nHerrega dhaabbatichaa qofatti kaffali, nagahee kees qabadhu. Lakki jechuunis guutummaatti sirriidha.",
      ],
      ti: [
        'ቅድሚ ምውሳንኩም',
        'ኣይትተሃወኹ። ምስ ስድራኹም ተዘራረቡ፣ ዝደለኹምዎ ድማ ሕተቱ፦ ክንደይ የውጽእ? እንታይ ትረኽቡሉ? እንተ ኣቋረጽኩም ከ እንታይ ይኸውን?\n\nናብ ኣካውንት እቲ ትካል ጥራይ ክፈሉ፣ ቅብሊትኩም ድማ ሓዙ። «ኣይፋል» እንተበልኩም እውን ጸገም የብሉን።',
      ],
    },
  },
];
