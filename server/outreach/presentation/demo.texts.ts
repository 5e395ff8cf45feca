import type { Language } from '../../../common/words';

interface DemoStep {
  path?: 'personal' | 'business';
  film?: (language: Language) => string;
  duration?: string;
  texts: Record<Language, [title: string, content: string]>;
}

export const steps: DemoStep[] = [
  {
    film: (language) => `outreach/presentation/media/who-${language}.mp4`,
    duration: '0:14',
    texts: {
      am: [
        'እኛ ማን ነን?',
        'አብረን የምንማር፣ የኩባንያውን ስልጠናዎችና ፓኬጆች የምንሸጥ ቡድን ነን። አባላት የዕለት ስራቸውን በዚህ አፕ ይሰራሉ።\n\nይህ ገለፃ 3 ደቂቃ ያህል ይወስዳል። አንድ አባል ምን እንደሚሰራ፣ ምን ያህል እንደሚያስከፍልና ማንም ቃል ሊገባልዎ የማይችለውን ነገር ያሳያል።',
      ],
      en: [
        'Who are we?',
        "We are a team that learns together and sells the company's trainings and packages. Members do their daily work in this app.\n\nThis presentation takes about 3 minutes. It shows what a member does, what it costs, and what nobody can promise you.",
      ],
      om: [
        'Nuti eenyu?',
        'Garee waliin baratuu fi leenjii fi paakeejota dhaabbatichaa gurgurudha. Miseensonni hojii guyyaa isaanii appii kanaan hojjetu.\n\nDhiyeessi kun gara daqiiqaa 3 fudhata. Miseensi tokko maal akka hojjetu, meeqa akka baasisuu fi waan namni kamiyyuu waadaa siif galuu hin dandeenye agarsiisa.',
      ],
      ti: [
        'ንሕና መን ኢና?',
        'ብሓባር እንመሃር፣ ስልጠናታትን ፓኬጃትን ናይቲ ትካል እንሸይጥ ጉጅለ ኢና። ኣባላት መዓልታዊ ስራሖም በዚ ኣፕ ይሰርሑ።\n\nእዚ መግለጺ 3 ደቒቕ ዝኣክል ይወስድ። ሓደ ኣባል እንታይ ከም ዝሰርሕ፣ ክንደይ ከም ዘውጽእን ማንም ቃል ክኣትወልኩም ዘይክእል ነገርን የርኢ።',
      ],
    },
  },
  {
    path: 'personal',
    film: (language) => `outreach/presentation/media/goal-${language}.mp4`,
    duration: '0:14',
    texts: {
      am: ['ግብ፣ በየቀኑም ትንሽ እርምጃ', 'ግብዎን ይጽፋሉ፣ ወደ ትናንሽ እርምጃዎች ይከፍሉታል፣ በየቀኑም አንዱን ይሰራሉ። ሊደርዎ በየሳምንቱ አብሮዎት ያየዋል።'],
      en: [
        'A goal, and a small step every day',
        'You write down your goal, divide it into small steps, and take one of them every day. Your leader looks at it with you each week.',
      ],
      om: [
        'Galma, guyyaa guyyaanis tarkaanfii xiqqaa',
        'Galma kee ni barreessita, tarkaanfiiwwan xixiqqootti qoodda, guyyaa guyyaanis tokko hojjetta. Hogganaan kee torban torbaniin si waliin ilaala.',
      ],
      ti: [
        'ዕላማ፣ መዓልታዊ ድማ ንእሽቶ ስጉምቲ',
        'ዕላማኹም ትጽሕፉ፣ ናብ ንኣሽቱ ስጉምታት ትመቕልዎ፣ መዓልታዊ ድማ ሓደ ትሰርሑ። መራሒኹም ኣብ ሰሙን ሓደ ግዜ ምሳኹም ይርእዮ።',
      ],
    },
  },
  {
    path: 'business',
    film: (language) => `outreach/presentation/media/income-${language}.mp4`,
    duration: '0:14',
    texts: {
      am: [
        'ገቢው ከየት ይመጣል?',
        'ከሽያጭ፦ ከራስዎና ከሚገነቡት፣ ከሚረዱትም ቡድን። ሰው በማምጣት ብቻ ማንም አይከፈለውም።\n\nስራ ነው፦ መደወል፣ መገናኘት፣ መከታተል። ብዙዎች ወራት ይፈጅባቸዋል፤ ምንም የማያገኙም አሉ። ገቢ ዋስትና የለውም።',
      ],
      en: [
        'Where does the income come from?',
        'From sales: your own, and those of the team that you build and help. Nobody is paid for bringing people alone.\n\nIt is work: calling, meeting, following up. Most people need months, and some earn nothing. No income is guaranteed.',
      ],
      om: [
        'Galiin eessaa dhufa?',
        "Gurgurtaa irraa: kan keetii fi kan garee ati ijaartee gargaartuu. Nama fiduu qofaaf namni kaffalamu hin jiru.\n\nHojiidha: bilbiluu, wal arguu, hordofuu. Namoota baay'eetti ji'oota fudhata; kan homaa hin argannes jiru. Galiin wabii hin qabu.",
      ],
      ti: [
        'እቶት ካበይ ይመጽእ?',
        'ካብ መሸጣ፦ ናትኩምን ናይቲ እትሃንጽዎን እትሕግዝዎን ጉጅለን። ሰብ ብምምጻእ ጥራይ ዝኽፈል የለን።\n\nስራሕ እዩ፦ ምድዋል፣ ምርኻብ፣ ምክትታል። መብዛሕትኦም ኣዋርሕ ይወስደሎም፤ ዋላ ሓንቲ ዘይረኽቡ እውን ኣለዉ። እቶት ውሕስነት የብሉን።',
      ],
    },
  },
  {
    film: () => 'library/documents/media/leaders-day.mp4',
    duration: '0:14',
    texts: {
      am: ['አብረዋቸው የሚሰሩ ሰዎች', 'በየወሩ እንገናኛለን፦ ልምድ እንለዋወጣለን፣ የተሳካላቸውን እናመሰግናለን። ከመወሰንዎ በፊት መጥተው ማየት ይችላሉ።'],
      en: [
        'The people you would work with',
        'We meet every month, share what we have learnt, and thank those who did well. You can come and see before you decide.',
      ],
      om: [
        'Namoota waliin hojjettu',
        "Ji'a ji'aan wal argina: muuxannoo wal jijjiirra, warra milkaa'an galateeffanna. Utuu hin murteessin dhuftee ilaaluu dandeessa.",
      ],
      ti: ['ምሳኹም ዝሰርሑ ሰባት', 'ኣብ ወርሒ ሓደ ግዜ ንራኸብ፦ ተመክሮ ንለዋወጥ፣ ንዝተዓወቱ ነመስግን። ቅድሚ ምውሳንኩም መጺእኩም ክትርእዩ ትኽእሉ።'],
    },
  },
  {
    texts: {
      am: [
        'ከመወሰንዎ በፊት',
        'አይቸኩሉ። ከቤተሰብዎ ጋር ይነጋገሩ፣ የፈለጉትን ይጠይቁ።\n\nየሚከፍሉት በዚህ ገጽ ላይ ላሉት የኩባንያው አካውንቶች ብቻ ነው። ደረሰኝዎን ይያዙ። አይሆንም ማለትም ሙሉ በሙሉ ትክክል ነው።',
      ],
      en: [
        'Before you decide',
        "Take your time. Talk with your family, and ask whatever you like.\n\nPay only to the company's accounts on this page, and keep your receipt. It is perfectly fine to say no.",
      ],
      om: [
        'Utuu hin murteessin dura',
        "Hin ariifatin. Maatii kee waliin mari'adhu, waan barbaadde gaafadhu.\n\nHerregoota dhaabbatichaa fuula kana irra jiran qofatti kaffali, nagahee kees qabadhu. Lakki jechuunis guutummaatti sirriidha.",
      ],
      ti: [
        'ቅድሚ ምውሳንኩም',
        'ኣይትተሃወኹ። ምስ ስድራኹም ተዘራረቡ፣ ዝደለኹምዎ ሕተቱ።\n\nናብቶም ኣብዚ ገጽ ዘለዉ ኣካውንታት እቲ ትካል ጥራይ ክፈሉ፣ ቅብሊትኩም ድማ ሓዙ። ኣይፋል ምባል እውን ምሉእ ብምሉእ ቅኑዕ እዩ።',
      ],
    },
  },
];

interface DemoOffer {
  kind: 'training' | 'package';
  price: number;
  texts: Record<Language, [title: string, description: string]>;
}

export const offers: DemoOffer[] = [
  {
    kind: 'training',
    price: 1500,
    texts: {
      am: ['የ30 ቀን መነሻ ስልጠና', 'በየቀኑ 20 ደቂቃ፦ ግብ፣ ልማድ፣ የጊዜ አጠቃቀም። በስልክዎ ይማራሉ።'],
      en: ['30-day starter training', '20 minutes a day on goals, habits and time, on your phone.'],
      om: [
        'Leenjii jalqabaa guyyaa 30',
        'Guyyaatti daqiiqaa 20: galma, amala, itti fayyadama yeroo. Bilbila keetiin baratta.',
      ],
      ti: ['ናይ 30 መዓልቲ መበገሲ ስልጠና', 'መዓልታዊ 20 ደቒቕ፦ ዕላማ፣ ልምዲ፣ ኣጠቓቕማ ግዜ። ብስልክኹም ትመሃሩ።'],
    },
  },
  {
    kind: 'training',
    price: 3000,
    texts: {
      am: ['የንግግርና የሽያጭ ስልጠና', '8 ሳምንት፣ በሳምንት አንድ ጊዜ በቡድን፤ ከልምምድ ጋር።'],
      en: ['Speaking and selling', '8 weeks, once a week in a group, with exercises.'],
      om: ['Leenjii haasaa fi gurgurtaa', 'Torban 8, torbanitti al tokko gareen, shaakala waliin.'],
      ti: ['ስልጠና ዘረባን መሸጣን', '8 ሰሙን፣ ኣብ ሰሙን ሓደ ግዜ ብጉጅለ፤ ምስ ልምምድ።'],
    },
  },
  {
    kind: 'package',
    price: 4500,
    texts: {
      am: ['የመነሻ ፓኬጅ', 'የአንድ ዓመት አባልነት፣ አፑና የመነሻ መጽሐፍ።'],
      en: ['Starter package', 'A year of membership, the app, and the starter book.'],
      om: ['Paakeejii jalqabaa', 'Miseensummaa waggaa tokkoo, appii fi kitaaba jalqabaa.'],
      ti: ['መበገሲ ፓኬጅ', 'ናይ ሓደ ዓመት ኣባልነት፣ እቲ ኣፕን መበገሲ መጽሓፍን።'],
    },
  },
  {
    kind: 'package',
    price: 12000,
    texts: {
      am: ['የቢዝነስ ፓኬጅ', 'የመነሻው ሁሉ፣ የሽያጭ ናሙናዎችና ለ3 ወር በሳምንት አንድ ኮቺንግ።'],
      en: ['Business package', 'All of the starter package, samples to sell, and weekly coaching for 3 months.'],
      om: ['Paakeejii daldalaa', "Kan jalqabaa hunda, saamuda gurgurtaa fi ji'a 3f torbanitti koochingii tokko."],
      ti: ['ፓኬጅ ንግዲ', 'ኩሉ ናይ መበገሲ፣ ናሙናታት መሸጣን ን3 ወርሒ ሰሙናዊ ኮቺንግን።'],
    },
  },
];

export const branches: { telegram: string; names: Record<Language, string> }[] = [
  {
    telegram: 'demo_branch_addis',
    names: { am: 'አዲስ አበባ ቅርንጫፍ', en: 'Addis Ababa branch', om: 'Damee Finfinnee', ti: 'ጨንፈር ኣዲስ ኣበባ' },
  },
  {
    telegram: 'demo_branch_adama',
    names: { am: 'አዳማ ቅርንጫፍ', en: 'Adama branch', om: 'Damee Adaamaa', ti: 'ጨንፈር ኣዳማ' },
  },
];

export const accounts = [
  { name: 'telebirr', number: '0900000001', holder: 'Quorvella Pro (demo)' },
  { name: 'CBE', number: '1000000000001', holder: 'Quorvella Pro (demo)' },
];
