/*
 * Holds the starting set of message templates as plain data: folders by occasion, each with its
 * heading and its messages in Amharic, English, Oromo and Tigrinya. Nothing is computed here;
 * whoever imports the list chooses a language and fills in the names. A reader goes from folder to
 * script to language to text, and the same language key serves for the heading and for the
 * messages. The array is one shared object in the running program, so a caller that wants to alter
 * an entry should copy it first. The import is of a type alone and leaves nothing behind at run
 * time.
 */
import type { Language } from '../../common/words';

/**
 * One message in one language. Both fields are plain strings, so the compiler notices a missing
 * field but not a damaged placeholder, an unpaired bracket or a translation that says something
 * else. Figures have to agree across the languages by hand: the presentation lasts 40 minutes in
 * all four versions, and the call to a friend takes 10. Whoever changes such a number in one
 * version has to change it in the other three as well.
 */
interface Script {
  /**
   * Tells the sender which situation the message suits; the content does not depend on it and
   * reads complete without it. Titles hold no placeholders, brackets or paired word forms, so they
   * can be shown exactly as written. Where the title is a question or an objection heard from the
   * other person, the quotation marks are part of the string: «…» in Amharic and Tigrinya, “…” in
   * English and Oromo.
   */
  title: string;
  /**
   * Plain text in which `\n` ends a line and `\n\n` leaves a blank one between paragraphs. The
   * names in braces are spelled by language: {ስም} and {ስሜ} in Amharic and Tigrinya, {maqaa} and
   * {maqaa koo} in Oromo. With the recipient Sara, "Hi {name} 😊" reads "Hi Sara 😊". Paired forms
   * occur in Amharic and Tigrinya alone, without spaces around the slash and with the punctuation
   * after the pair, so "ነህ/ነሽ?" keeps its question mark for both. A slash used for something else
   * could be taken for such a pair.
   */
  content: string;
}

/**
 * A group of messages for one occasion. What does not depend on the language, the icon and the
 * colour, stands once; what is read stands under a language key. There is no id or key, so a
 * folder is known only by its position and its texts, and code that needs a lasting reference has
 * to make one. The interface is not exported, but other modules can still get at the type through
 * `typeof firstScripts[number]`.
 */
interface ScriptFolder {
  /**
   * The emoji itself, not the name of a picture, so it can be put straight into text. Each one
   * used here takes two UTF-16 units: `'👋'.length` is 2. Cutting the string to its first unit
   * would leave half a character, and a column or check that allows a single unit would refuse it.
   */
  icon: string;
  /**
   * Written as `#` and six hexadecimal digits, two each for red, green and blue: `#10B981` is 16,
   * 185 and 129. The type is only `string`, so a colour name or a short form would compile too,
   * but code that takes the digits apart or adds two more for transparency depends on the six.
   * Each folder has a colour of its own, which helps to tell them apart.
   */
  color: string;
  /**
   * The folder's heading. The description is advice to the sender on when to write and in what
   * manner, not something for the recipient, and it therefore has no placeholders. In Amharic it
   * addresses the reader politely, while the messages use the familiar forms that differ for a man
   * and a woman. `Record` asks for an entry under each language, so a language added to the type
   * makes every folder fail to compile until its heading is translated.
   */
  texts: Record<Language, { name: string; description: string }>;
  /**
   * The languages lie inside each script instead of each language having its own list. One
   * position is therefore the same message in all of them, and no language can have fewer messages
   * than another: `firstScripts[1].scripts[0]` is the reminder of tomorrow's appointment, whether
   * `am` or `en` is read from it. A new message needs all its translations before it compiles. The
   * number of scripts is free, three in the first folders and two in the last, so readers should
   * go by the array's length.
   */
  scripts: Record<Language, Script>[];
}

/**
 * The ready messages that every organisation begins with. "{name}" becomes the recipient's name and "{my name}" the
 * sender's; of "ነህ/ነሽ" a man is sent the first word and a woman the second; [brackets] are filled in by hand.
 */
export const firstScripts: ScriptFolder[] = [
  {
    icon: '👋',
    color: '#10B981',
    texts: {
      am: { name: 'ግብዣ', description: 'ለመጀመሪያ ጊዜ ሲጽፉ። አጭርና ግልፅ ያድርጉት፤ ዝርዝሩን በስልክ ወይም በአካል ይንገሩ።' },
      en: {
        name: 'Invitation',
        description: 'For the first message. Keep it short and open; tell the rest by phone or in person.',
      },
      om: {
        name: 'Affeerraa',
        description: 'Ergaa jalqabaatiif. Gabaabaa fi ifa godhi; kan hafe bilbilaan yookaan qaamaan himi.',
      },
      ti: { name: 'ዕድመ', description: 'ንመጀመርታ ግዜ ክትጽሕፉ ከለኹም። ሓጺርን ግሉጽን ግበርዎ፤ ዝርዝሩ ብስልኪ ወይ ብኣካል ንገሩ።' },
    },
    scripts: [
      {
        am: {
          title: 'ለሚያውቁት ሰው',
          content:
            'ሰላም {ስም} 😊 እንዴት ነህ/ነሽ?\n\nአዲስ ስራ ጀምሬያለሁ፤ በደንብ የሚስማማህ/የሚስማማሽ ይመስለኛል። ዛሬ ወይም ነገ 10 ደቂቃ ብደውል ይመችሃል/ይመችሻል?\n\nካልፈለግህ/ካልፈለግሽ ምንም ችግር የለም።\n{ስሜ}',
        },
        en: {
          title: 'To a friend',
          content:
            'Hi {name} 😊 How are you?\n\nI have started something new, and I think it could suit you. May I call you for 10 minutes today or tomorrow?\n\nIf it is not for you, that is fine too.\n{my name}',
        },
        om: {
          title: 'Hiriyaaf',
          content:
            "Akkam {maqaa} 😊 Nagaadhaa?\n\nHojii haaraa jalqabeera; siifis ni ta'a jedheen yaada. Har'a yookaan boru daqiiqaa 10f siif bilbiluu danda'aa?\n\nYoo hin barbaanne, rakkoo hin qabu.\n{maqaa koo}",
        },
        ti: {
          title: 'ንትፈልጥዎ ሰብ',
          content:
            'ሰላም {ስም} 😊 ከመይ ኣለኻ/ኣለኺ?\n\nሓድሽ ስራሕ ጀሚረ ኣለኹ፤ ንዓኻ/ንዓኺ ዝሰማማዕ ይመስለኒ። ሎሚ ወይ ጽባሕ 10 ደቒቕ እንተ ደዊለ ይጥዕመካ/ይጥዕመኪ ዶ?\n\nእንተዘይደሊኻ/እንተዘይደሊኺ ጸገም የብሉን።\n{ስሜ}',
        },
      },
      {
        am: {
          title: 'ወደ ገለፃ መጋበዣ',
          content:
            'ሰላም {ስም}!\n\n[ቀን] [ሰዓት] ስለምሰራው ስራ አጭር ገለፃ አለ፤ 40 ደቂቃ ያህል ነው። ቦታው [ቦታ ወይም ሊንክ]።\n\nመምጣት ማለት መጀመር ማለት አይደለም። አይተህ/አይተሽ ራስህ/ራስሽ ትወስናለህ/ትወስኛለሽ። ቦታ ልያዝልህ/ልያዝልሽ?\n{ስሜ}',
        },
        en: {
          title: 'Invitation to a presentation',
          content:
            'Hello {name}!\n\nOn [day] at [time] there is a short presentation of the work I do, about 40 minutes long. It is at [place or link].\n\nComing does not mean joining: see it, then decide for yourself. Shall I keep you a seat?\n{my name}',
        },
        om: {
          title: 'Gara dhiyeessaatti affeerraa',
          content:
            "Akkam {maqaa}!\n\n[guyyaa] [sa'aatii] waa'ee hojii ani hojjedhuu dhiyeessi gabaabaan jira; gara daqiiqaa 40 fudhata. Iddoon isaa [iddoo yookaan liinkii].\n\nDhufuu jechuun jalqabuu jechuu miti. Ilaaliitii ofii keetii murteessi. Iddoo siif qabuu?\n{maqaa koo}",
        },
        ti: {
          title: 'ናብ መግለጺ ዕድመ',
          content:
            'ሰላም {ስም}!\n\n[ዕለት] [ሰዓት] ብዛዕባ ዝሰርሖ ስራሕ ሓጺር መግለጺ ኣሎ፤ ኣስታት 40 ደቒቕ ይወስድ። ቦታኡ [ቦታ ወይ ሊንክ]።\n\nምምጻእ ማለት ምጅማር ማለት ኣይኮነን። ርኢኻ/ርኢኺ ባዕልኻ/ባዕልኺ ትውስን/ትውስኒ። ቦታ ክሕዘልካ/ክሕዘልኪ ዶ?\n{ስሜ}',
        },
      },
      {
        am: {
          title: 'ለረጅም ጊዜ ላልተገናኙት ሰው',
          content:
            'ሰላም {ስም}! ከተገናኘን ረጅም ጊዜ ሆነን፤ ናፍቀኸኛል/ናፍቀሽኛል።\n\nእንዴት ነህ/ነሽ? ስራና ቤተሰብ ደህና ናቸው? በዚህ ሳምንት ቡና እንጠጣ? [ቀን] ይመቸኛል።\n{ስሜ}',
        },
        en: {
          title: 'To somebody not seen for long',
          content:
            'Hello {name}! It has been a long time, and I have missed you.\n\nHow are you, and how are work and family? Shall we have a coffee this week? [Day] would suit me.\n{my name}',
        },
        om: {
          title: 'Nama yeroo dheeraa hin argineef',
          content:
            'Akkam {maqaa}! Erga wal agarree turreerra; si yaadeera.\n\nAkkam jirta? Hojii fi maatiin nagaadhaa? Torban kana buna waliin haa dhugnu? [Guyyaan] naaf mijata.\n{maqaa koo}',
        },
        ti: {
          title: 'ንነዊሕ ግዜ ዘይረኸብኩምዎ ሰብ',
          content:
            'ሰላም {ስም}! ካብ እንራኸብ ነዊሕ ግዜ ኮይኑ፤ ናፊቐካ/ናፊቐኪ።\n\nከመይ ኣለኻ/ኣለኺ? ስራሕን ስድራን ደሓን ዶ ኣለዉ? ኣብዚ ሰሙን ቡን ንስተ ዶ? [ዕለት] ይጥዕመኒ።\n{ስሜ}',
        },
      },
    ],
  },
  {
    icon: '🔁',
    color: '#3B82F6',
    texts: {
      am: { name: 'ክትትል', description: 'ከቀጠሮ በፊት፣ ከገለፃ በኋላ፣ ወይም መልስ ሳይመጣ ሲቀር።' },
      en: { name: 'Follow-up', description: 'Before an appointment, after a presentation, or when no answer came.' },
      om: { name: 'Hordoffii', description: 'Beellama dura, dhiyeessa booda, yookaan yeroo deebiin hafu.' },
      ti: { name: 'ክትትል', description: 'ቅድሚ ቆጸራ፣ ድሕሪ መግለጺ፣ ወይ መልሲ ምስ ዝተርፍ።' },
    },
    scripts: [
      {
        am: {
          title: 'የነገ ቀጠሮ ማስታወሻ',
          content: 'ሰላም {ስም}! ነገ [ሰዓት] በ[ቦታ] እንገናኛለን። እጠብቅሃለሁ/እጠብቅሻለሁ 🙌\n\nየማይመች ከሆነ ንገረኝ/ንገሪኝ፤ ሌላ ሰዓት እንይዛለን።\n{ስሜ}',
        },
        en: {
          title: "Reminder of tomorrow's appointment",
          content:
            'Hello {name}! We meet tomorrow at [time], at [place]. I look forward to it 🙌\n\nIf it no longer suits you, just tell me and we will find another time.\n{my name}',
        },
        om: {
          title: 'Yaadachiisa beellama boruu',
          content:
            "Akkam {maqaa}! Boru [sa'aatii] iddoo [iddoo]tti wal argina. Sin eega 🙌\n\nYoo siif hin mijanne natti himi; yeroo biraa qabanna.\n{maqaa koo}",
        },
        ti: {
          title: 'መዘኻኸሪ ናይ ጽባሕ ቆጸራ',
          content:
            'ሰላም {ስም}! ጽባሕ [ሰዓት] ኣብ [ቦታ] ክንራኸብ ኢና። ክጽበየካ/ክጽበየኪ እየ 🙌\n\nዘይጥዕም እንተኾይኑ ንገረኒ/ንገርኒ፤ ካልእ ሰዓት ክንሕዝ ኢና።\n{ስሜ}',
        },
      },
      {
        am: {
          title: 'ከገለፃው በኋላ',
          content:
            'ሰላም {ስም}፣ ትናንት ስለመጣህ/ስለመጣሽ አመሰግናለሁ!\n\nከሰማኸው/ከሰማሽው ውስጥ የወደድከው/የወደድሽው የቱን ነው? ያልገባህ/ያልገባሽ ነገር ካለም ጠይቀኝ/ጠይቂኝ። [ቀን] 15 ደቂቃ እንነጋገር?\n{ስሜ}',
        },
        en: {
          title: 'After the presentation',
          content:
            'Hello {name}, thank you for coming yesterday!\n\nWhat did you like best of what you heard? And is there anything that was not clear? Shall we talk for 15 minutes on [day]?\n{my name}',
        },
        om: {
          title: 'Dhiyeessa booda',
          content:
            'Akkam {maqaa}, kaleessa waan dhufteef galatoomi!\n\nWanta dhageesse keessaa kamtu si gammachiise? Wanti siif hin galle yoo jiraates na gaafadhu. [Guyyaa] daqiiqaa 15 haa haasofnuu?\n{maqaa koo}',
        },
        ti: {
          title: 'ድሕሪ መግለጺ',
          content:
            'ሰላም {ስም}፣ ትማሊ ስለ ዝመጻእካ/ዝመጻእኪ የቐንየለይ!\n\nካብቲ ዝሰማዕካዮ/ዝሰማዕክዮ እንታይ ፈቲኻ/ፈቲኺ? ዘይተረድኣካ/ዘይተረድኣኪ ነገር እንተሎ እውን ሕተተኒ/ሕተትኒ። [ዕለት] 15 ደቒቕ ንዛረብ ዶ?\n{ስሜ}',
        },
      },
      {
        am: {
          title: 'መልስ ላልሰጠ ሰው',
          content:
            'ሰላም {ስም}! መልእክቴ በስራ መሀል ደርሶህ/ደርሶሽ ይሆናል።\n\nአሁንም ፍላጎት ካለህ/ካለሽ [ቀን] ልደውል። ካልሆነም ንገረኝ/ንገሪኝ፤ አላስቸግርህም/አላስቸግርሽም 😊\n{ስሜ}',
        },
        en: {
          title: 'When no answer came',
          content:
            'Hello {name}! My message may have reached you on a busy day.\n\nIf you are still interested, I will call on [day]. If not, just tell me and I will not bother you again 😊\n{my name}',
        },
        om: {
          title: 'Yeroo deebiin hin dhufne',
          content:
            "Akkam {maqaa}! Ergaan koo yeroo hojiin sitti baay'atu si gahee ta'a.\n\nAmmas fedhii yoo qabaatte [guyyaa] siin bilbila. Yoo hin qabaannes natti himi; si hin rakkisu 😊\n{maqaa koo}",
        },
        ti: {
          title: 'መልሲ ንዘይሃበ ሰብ',
          content:
            'ሰላም {ስም}! መልእኽተይ ኣብ ማእከል ስራሕ በጺሑካ/በጺሑኪ ይኸውን።\n\nሕጂ እውን ድሌት እንተሃልዩካ/እንተሃልዩኪ [ዕለት] ክድውል እየ። እንተዘየለ እውን ንገረኒ/ንገርኒ፤ ኣይክሽግረካን/ኣይክሽግረክን 😊\n{ስሜ}',
        },
      },
    ],
  },
  {
    icon: '💬',
    color: '#F59E0B',
    texts: {
      am: { name: 'ለጥያቄዎች መልስ', description: 'መጀመሪያ ያዳምጡ፣ ከዚያ በእውነት ይመልሱ። ማንንም አይጫኑ።' },
      en: { name: 'Answers to questions', description: 'Listen first, then answer truthfully. Never push anybody.' },
      om: {
        name: 'Deebii gaaffilee',
        description: 'Dura dhaggeeffadhu, achiis dhugaadhaan deebisi. Nama hin dirqisiisin.',
      },
      ti: { name: 'መልሲ ንሕቶታት', description: 'መጀመርታ ስምዑ፣ ካብኡ ብሓቂ መልሱ። ንማንም ኣይትድፍኡ።' },
    },
    scripts: [
      {
        am: {
          title: '«ጊዜ የለኝም»',
          content:
            'እረዳሃለሁ/እረዳሻለሁ {ስም}። እኔም ስጀምር ጊዜ አልነበረኝም።\n\nብዙዎቻችን የጀመርነው ከስራችን ጎን፣ በቀን አንድ ሰዓት ነው። መጀመሪያ 20 ደቂቃ እንይና ከዚያ ትወስናለህ/ትወስኛለሽ። [ቀን] ወይስ [ቀን] ይሻላል?',
        },
        en: {
          title: '“I have no time”',
          content:
            'I understand, {name}. I had no time either when I began.\n\nMany of us started beside our jobs, with an hour a day. Let us look at it for 20 minutes first, and then you decide. Is [day] better, or [day]?',
        },
        om: {
          title: '“Yeroo hin qabu”',
          content:
            "Sin hubadha {maqaa}. Anis yeroon jalqabu yeroo hin qabun ture.\n\nHedduun keenya hojii keenya cinatti, guyyaatti sa'aatii tokkoon jalqabne. Dura daqiiqaa 20 haa ilaallu, achiis ni murteessita. [Guyyaa] moo [guyyaa] wayya?",
        },
        ti: {
          title: '«ግዜ የብለይን»',
          content:
            'ይርድኣካ/ይርድኣኪ እየ {ስም}። ኣነ እውን ክጅምር ከለኹ ግዜ ኣይነበረንን።\n\nመብዛሕትና ጎኒ ስራሕና፣ ኣብ መዓልቲ ሓደ ሰዓት ሒዝና ኢና ጀሚርና። መጀመርታ 20 ደቒቕ ንርኣዮ፣ ካብኡ ትውስን/ትውስኒ። [ዕለት] ዶ [ዕለት] ይሓይሽ?',
        },
      },
      {
        am: {
          title: '«ምንድን ነው ስራው?»',
          content:
            'ጥሩ ጥያቄ ነው {ስም}። ምርቶችን እንሸጣለን፣ የራሳችንንም ቡድን እናሰለጥናለን። ገቢው ከሽያጭና ከስራ ይመጣል፤ ያለ ስራ የሚገኝ ገንዘብ የለም።\n\nሁሉንም በቁጥር ላሳይህ/ላሳይሽ፦ [ሊንክ]። አይተህ/አይተሽ የፈለግኸውን/የፈለግሽውን ጠይቀኝ/ጠይቂኝ።',
        },
        en: {
          title: '“What is it, exactly?”',
          content:
            'A good question, {name}. We sell products and train a team of our own. The income comes from sales and from work; there is no money without work.\n\nI will show you all of it, with the figures: [link]. Have a look, and then ask me anything you like.',
        },
        om: {
          title: '“Hojichi maali?”',
          content:
            'Gaaffii gaariidha {maqaa}. Oomishoota gurgurra, garee keenyas ni leenjisna. Galiin gurgurtaa fi hojii irraa dhufa; maallaqni hojii malee argamu hin jiru.\n\nHunda isaa lakkoofsaan sin agarsiisa: [liinkii]. Ilaaliitii waan barbaadde na gaafadhu.',
        },
        ti: {
          title: '«እንታይ እዩ እቲ ስራሕ?»',
          content:
            'ጽቡቕ ሕቶ እዩ {ስም}። ፍርያት ንሸይጥ፣ ናይ ገዛእ ርእስና ጉጅለ እውን ነሰልጥን። እቲ እቶት ካብ መሸጣን ካብ ስራሕን ይመጽእ፤ ብዘይ ስራሕ ዝርከብ ገንዘብ የለን።\n\nኩሉ ብቑጽሪ ከርእየካ/ከርእየኪ፦ [ሊንክ]። ርኢኻ/ርኢኺ ዝደለኻዮ/ዝደለኽዮ ሕተተኒ/ሕተትኒ።',
        },
      },
      {
        am: {
          title: '«ገንዘብ የለኝም»',
          content:
            'ስለነገርከኝ/ስለነገርሽኝ አመሰግናለሁ {ስም}። ተበድረህ/ተበድረሽ እንድትጀምር/እንድትጀምሪ አልመክርም።\n\nመጀመሪያ ስልጠናውን በነፃ ተከታተል/ተከታተዪ። የሚስማማህ/የሚስማማሽ ከሆነ በአቅምህ/በአቅምሽ መቼ እንደሚጀመር አብረን እናቅዳለን።',
        },
        en: {
          title: '“I have no money”',
          content:
            'Thank you for telling me, {name}. I would never advise you to borrow for this.\n\nFollow the training first; that is free. If it suits you, we will plan together when you can start within your means.',
        },
        om: {
          title: '“Maallaqa hin qabu”',
          content:
            "Waan natti himteef galatoomi {maqaa}. Liqeeffattee akka jalqabdu si hin gorsu.\n\nDura leenjii bilisaan hordofi. Yoo siif ta'e, akka humna keetiitti yoom akka jalqabdu waliin karoorsina.",
        },
        ti: {
          title: '«ገንዘብ የብለይን»',
          content:
            'ስለ ዝነገርካኒ/ዝነገርክኒ የቐንየለይ {ስም}። ተለቂሕካ/ተለቂሕኪ ክትጅምር/ክትጅምሪ ኣይመክርን።\n\nመጀመርታ ነቲ ስልጠና ብነጻ ተኸታተል/ተኸታተሊ። ዝሰማማዓካ/ዝሰማማዓኪ እንተኾይኑ ብዓቕምኻ/ብዓቕምኺ መዓስ ከም ዝጅመር ብሓባር ክንውጥን ኢና።',
        },
      },
    ],
  },
  {
    icon: '🤝',
    color: '#8B5CF6',
    texts: {
      am: { name: 'አዲስ አባል', description: 'የመጀመሪያው ሳምንት ብዙ ይወስናል፦ በየቀኑ ይጻፉላቸው።' },
      en: { name: 'New members', description: 'Much is decided in the first week: write to them every day.' },
      om: { name: 'Miseensa haaraa', description: 'Torban jalqabaatu murteessaa dha: guyyaa guyyaan barreessiif.' },
      ti: { name: 'ሓድሽ ኣባል', description: 'ናይ መጀመርታ ሰሙን ብዙሕ ይውስን፦ መዓልታዊ ጽሓፉሎም።' },
    },
    scripts: [
      {
        am: {
          title: 'አዲስ አባል መቀበያ',
          content:
            'እንኳን ወደ ቡድናችን በደህና መጣህ/መጣሽ {ስም}! 🎉\n\nዛሬ ሦስት ነገር ብቻ፦\n1. የመጀመሪያውን ትምህርት ተመልከት/ተመልከቺ\n2. ህልምህን/ህልምሽን ጻፍ/ጻፊ\n3. [ሰዓት] ልደውልልህ/ልደውልልሽ\n\nአብረን ነን!\n{ስሜ}',
        },
        en: {
          title: 'Welcome',
          content:
            'Welcome to our team, {name}! 🎉\n\nOnly three things for today:\n1. Watch the first lesson\n2. Write down your dream\n3. I will call you at [time]\n\nWe do this together!\n{my name}',
        },
        om: {
          title: 'Baga nagaan dhufte',
          content:
            "Gara garee keenyaatti baga nagaan dhufte {maqaa}! 🎉\n\nHar'aaf waan sadii qofa:\n1. Barnoota jalqabaa ilaali\n2. Abjuu kee barreessi\n3. [Sa'aatii] siin bilbila\n\nWaliin jirra!\n{maqaa koo}",
        },
        ti: {
          title: 'መቐበሊ ሓድሽ ኣባል',
          content:
            'ናብ ጉጅለና እንቋዕ ደሓን መጻእካ/መጻእኪ {ስም}! 🎉\n\nንሎሚ ሰለስተ ነገር ጥራይ፦\n1. ነቲ ቀዳማይ ትምህርቲ ርአ/ርአዪ\n2. ሕልምኻ/ሕልምኺ ጸሓፍ/ጸሓፊ\n3. [ሰዓት] ክድውለልካ/ክድውለልኪ እየ\n\nብሓባር ኢና!\n{ስሜ}',
        },
      },
      {
        am: {
          title: 'ወደ ቡድን ስልጠና',
          content:
            'ሰላም {ስም}! [ቀን] [ሰዓት] የቡድን ስልጠና አለን፤ ርዕሱ [ርዕስ]። እዚህ፦ [ሊንክ ወይም ቦታ]\n\nማስታወሻ ደብተር ያዝ/ያዢ፣ የሚመጣ ሰው ካለም ይዘህ/ይዘሽ ና/ነይ 😊\n{ስሜ}',
        },
        en: {
          title: 'To a team training',
          content:
            'Hello {name}! We have a team training on [day] at [time] about [topic]. Here: [link or place]\n\nBring a notebook, and anybody who would like to come along 😊\n{my name}',
        },
        om: {
          title: 'Gara leenjii gareetti',
          content:
            "Akkam {maqaa}! [Guyyaa] [sa'aatii] leenjii garee qabna; mata dureen isaa [mata duree]. Asitti: [liinkii yookaan iddoo]\n\nDabtara qabadhu, namni dhufuu barbaadu yoo jiraates waliin koottaa 😊\n{maqaa koo}",
        },
        ti: {
          title: 'ናብ ስልጠና ጉጅለ',
          content:
            'ሰላም {ስም}! [ዕለት] [ሰዓት] ስልጠና ጉጅለ ኣለና፤ ኣርእስቱ [ኣርእስቲ]። ኣብዚ፦ [ሊንክ ወይ ቦታ]\n\nጥራዝ ሓዝ/ሓዚ፣ ክመጽእ ዝደሊ ሰብ እንተሎ እውን ሒዝካ/ሒዝኪ ምጻእ/ምጽኢ 😊\n{ስሜ}',
        },
      },
    ],
  },
];
