/*
 * Holds the complete wording of three trainings as one typed constant, with no logic of its own.
 * Each module carries its texts in four languages and a list of lessons, and each lesson carries
 * its own four sets of texts along with what kind of media it has, whom it is for and how long it
 * takes. The modules are tied together by plain strings: `prospects` and `every-day` both name
 * `first-steps` in `after`, so they follow it but don't depend on one another. The compiler checks
 * that languages and fields are complete, but not that `after` matches an existing `code`, so
 * renaming a module means changing each `after` that names it too.
 */
import type { Language } from '../../common/words';

/** A training that every organisation begins with, open to all its members. */
export interface FirstModule {
  /** In English, for addresses and locks: "first-steps". */
  code: string;
  /**
   * One emoji as literal text, such as "🌱", not a name to look up. The type is a plain string, so
   * an image path or a word would compile just as well. It stands outside `texts` and is therefore
   * the same in the four languages.
   */
  icon: string;
  /**
   * A hex colour with the leading "#" and six digits, such as "#10B981". The type accepts other
   * strings too, so a forgotten "#" or a lost digit passes the compiler; keep to the same form
   * when adding a module. Like the icon, it doesn't vary with the language.
   */
  color: string;
  /** One lesson a day. */
  daily?: boolean;
  /** The `code` of the module that comes first. */
  after?: string;
  /**
   * The record asks for an entry for each member of `Language`, so a new language there stops this
   * data from compiling until each module and each lesson has its translation. An empty string
   * still passes. The wording makes promises that the rest of the module has to keep: `every-day`
   * is called "Four good days" and says that one lesson opens each day, which holds only while
   * `daily` is set and each kind of reader gets exactly four lessons. Whoever adds or removes a
   * lesson there has to change the title in all four languages.
   */
  texts: Record<Language, { title: string; subtitle: string; description: string }>;
  lessons: FirstLesson[];
}

/**
 * A subject that looks different to trainees is written as two whole lessons, such as `home` and
 * `trainee-home`, instead of one lesson with variants inside; a change to what they share has to
 * be made in both. Leaving out `readers` means everybody, whereas the query in `demo.ts` compares
 * a column of that name with "all", "trainee" or "ibo". Since `name` leads to the media files, it
 * has to be unique across all modules, not just within its own, and the type doesn't check this.
 * Renaming a lesson that has media separates it from its files unless they are renamed as well.
 */
export interface FirstLesson {
  /** Of its files in `media`, which `tools/lessonFilms.mjs` makes: a picture, and a film in each language or a sound. */
  name: string;
  /**
   * Left out for lessons that are only read, such as `words`, `habit` and `meet`. It goes together
   * with `duration`, though the types don't link the two: lessons with media give minutes and
   * seconds, "0:14", and those without give "2 MIN". The notes also lean on the timing of the
   * sounds. In `bells` a bell every 20 seconds and three pictures make 3 × 20 = 60 seconds, the
   * "1:00" given there; in `breath` six breaths in the same minute leave ten seconds for each. A
   * recording with another length or rhythm needs new notes in all four languages.
   */
  media?: 'film' | 'sound';
  /** Whom it is for, unless everybody: trainees and IBOs have other screens. */
  readers?: 'trainee' | 'ibo';
  /** Of the film or sound, or the time that reading takes: "0:25", "3 MIN". */
  duration: string;
  /**
   * Unlike these texts, `duration` is given once per lesson, so the films in the four languages
   * share one stated length and "MIN" is not translated. The languages follow the same outline,
   * section by section, and a change in one belongs in the other three. The notes quote labels
   * that members look for on the screen, such as “My Profile”, “AI fill” or “Habit building”, each
   * in the wording of its language. They are plain copies, so renaming a button or a menu entry
   * leaves the notes pointing to something members can't find until they are changed here too.
   */
  texts: Record<Language, FirstLessonTexts>;
}

/**
 * Not exported, since other modules can reach it through `FirstLesson`. All three fields are
 * required, so a half-translated lesson doesn't compile, but an empty string does. Most of the
 * care goes into `content`, which is written as template literals: line breaks and spaces between
 * the backticks become part of the text. That is why its lines start at the left edge, out of step
 * with the code around them. Indenting them would put spaces before "•" or the emoji, and the line
 * would no longer begin with the sign that makes it stand out. A backtick or "${" in the wording
 * would have to be escaped.
 */
interface FirstLessonTexts {
  /**
   * Two lessons on one subject still have different titles in every language: "The home and the
   * menu" for IBOs and "Your home and the menu" for trainees, "Your daily report" and "Your report
   * each day". Keep them apart when rewording, so that the title alone tells which of the two is
   * meant wherever both are listed.
   */
  title: string;
  description: string;
  /** The notes: lines, those that begin with "•" or an emoji stand out. */
  content: string;
}

/** What members read, hear and see in the trainings that come with the app. */
export const firstModules: FirstModule[] = [
  {
    code: 'first-steps',
    icon: '🌱',
    color: '#10B981',
    texts: {
      am: {
        title: 'የመጀመሪያ ቀንዎ',
        subtitle: 'ከአፑ ጋር ይተዋወቁ',
        description: 'አፑ ውስጥ መንገድዎን ያግኙ፣ ህልምዎን ይጻፉ፣ ሲቸገሩ ማንን እንደሚጠይቁ ይወቁ። ሁሉም በአንድ ቀን ያልቃል።',
      },
      en: {
        title: 'Your first day',
        subtitle: 'Get to know the app',
        description:
          'Find your way around, write down your dream, and learn whom to ask when you are stuck. One day is enough for all of it.',
      },
      om: {
        title: 'Guyyaa kee jalqabaa',
        subtitle: 'Appicha baradhu',
        description:
          'Karaa kee argadhu, abjuu kee barreessi, yeroo rakkattu eenyu akka gaafattu bari. Hundi guyyaa tokkotti xumurama.',
      },
      ti: {
        title: 'ቀዳማይ መዓልትኹም',
        subtitle: 'ምስቲ ኣፕ ተላለዩ',
        description: 'ኣብቲ ኣፕ መንገድኹም ርኸቡ፣ ሕልምኹም ጽሓፉ፣ ምስ ተጸገምኩም ንመን ከም እትሓቱ ፍለጡ። ኩሉ ብሓደ መዓልቲ ይውዳእ።',
      },
    },
    lessons: [
      {
        name: 'home',
        media: 'film',
        readers: 'ibo',
        duration: '0:14',
        texts: {
          am: {
            title: 'መነሻ ገጹና ሜኑው',
            description: 'ሁሉም ነገር የት እንዳለ በ15 ሰከንድ',
            content: `አፑን ሲከፍቱ መጀመሪያ የሚያዩት መነሻ ገጹን ነው። ዛሬ የት እንዳሉ ይነግርዎታል።

🎯 ሦስት ቦታዎችን ብቻ ያስታውሱ
• ከላይ፦ የእርስዎ አሃዞች
• ወደ ታች ሲወርዱ፦ ለዕለት ስራዎ የሚሆኑ ቁልፎች
• ከላይ በግራ ☰፦ ሜኑው፣ የቀረው ሁሉ ያለበት

✅ አሁን ይሞክሩት
ሜኑውን ይክፈቱና «የኔ ፕሮፋይል» ውስጥ ፎቶዎን ያስገቡ። ቡድንዎ በፊትዎ ያውቅዎታል።`,
          },
          en: {
            title: 'The home and the menu',
            description: 'Where everything is, in 15 seconds',
            content: `The home is the first thing you see when you open the app. It tells you where you stand today.

🎯 Remember only three places
• At the top: your own figures
• Further down: the buttons for your daily work
• At the top left, ☰: the menu, with everything else

✅ Try it now
Open the menu and add your photo under “My Profile”. Your team will know you by your face.`,
          },
          om: {
            title: 'Fuula duraa fi menuu',
            description: 'Wanti hundi eessa akka jiru, sekondii 15 keessatti',
            content: `Yeroo appicha bantu dursa kan argitu fuula duraati. Har'a eessa akka geesse sitti hima.

🎯 Iddoo sadii qofa yaadadhu
• Gubbaatti: lakkoofsota kee
• Gadi yoo buute: qabduuwwan hojii guyyaa
• Gubbaa karaa bitaa, ☰: menuu, kan wanti hafe hundi keessa jiru

✅ Amma yaali
Menuu banii “Piroofaayilii koo” keessatti suuraa kee galchi. Gareen kee fuula keetiin si beeka.`,
          },
          ti: {
            title: 'መበገሲ ገጽን ሜኑን',
            description: 'ኩሉ ኣበይ ከም ዘሎ ብ15 ካልኢት',
            content: `ነቲ ኣፕ ምስ ከፈትኩምዎ መጀመርታ እትርእይዎ መበገሲ ገጽ እዩ። ሎሚ ኣበይ ከም ዘለኹም ይነግረኩም።

🎯 ሰለስተ ቦታ ጥራይ ኣስታውሱ
• ኣብ ላዕሊ፦ ናትኩም ኣሃዛት
• ንታሕቲ ምስ ወረድኩም፦ ንዕለታዊ ስራሕኩም ዝኾኑ መጠወቒታት
• ኣብ ላዕሊ ብጸጋም ☰፦ ሜኑ፣ ዝተረፈ ኩሉ ዘለዎ

✅ ሕጂ ፈትንዎ
ሜኑ ክፈቱ እሞ ኣብ «ፕሮፋይለይ» ስእልኹም ኣእትዉ። ጉጅለኹም ብገጽኩም ክፈልጠኩም እዩ።`,
          },
        },
      },
      {
        name: 'trainee-home',
        media: 'film',
        readers: 'trainee',
        duration: '0:13',
        texts: {
          am: {
            title: 'መነሻ ገጽዎና ሜኑው',
            description: 'ሁሉም ነገር የት እንዳለ በ15 ሰከንድ',
            content: `አፑን ሲከፍቱ መጀመሪያ የሚያዩት መነሻ ገጹን ነው። የዛሬውን ሪፖርት ልከው እንደሆነ ያሳይዎታል።

🎯 ሦስት ቦታዎችን ብቻ ያስታውሱ
• ከላይ፦ የዛሬ ሪፖርትዎ
• ወደ ታች ሲወርዱ፦ ለዕለት ስራዎ የሚሆኑ ቁልፎች
• ከላይ በግራ ☰፦ ሜኑው፣ ስልጠናዎች፣ መልእክቶችና የቀረው ሁሉ ያለበት

✅ አሁን ይሞክሩት
ሜኑውን ይክፈቱና «የኔ ፕሮፋይል» ውስጥ ፎቶዎን ያስገቡ። ቡድንዎ በፊትዎ ያውቅዎታል።`,
          },
          en: {
            title: 'Your home and the menu',
            description: 'Where everything is, in 15 seconds',
            content: `The home is the first thing you see when you open the app. It shows whether you have sent today’s report.

🎯 Remember only three places
• At the top: your report of today
• Further down: the buttons for your day
• At the top left, ☰: the menu, with the trainings, your messages and everything else

✅ Try it now
Open the menu and add your photo under “My Profile”. Your team will know you by your face.`,
          },
          om: {
            title: 'Fuula duraa kee fi menuu',
            description: 'Wanti hundi eessa akka jiru, sekondii 15 keessatti',
            content: `Yeroo appicha bantu dursa kan argitu fuula duraati. Gabaasa har'aa erguu fi dhiisuu kee sitti agarsiisa.

🎯 Iddoo sadii qofa yaadadhu
• Gubbaatti: gabaasa kee kan har'aa
• Gadi yoo buute: qabduuwwan hojii guyyaa
• Gubbaa karaa bitaa, ☰: menuu, kan leenjiiwwan, ergaawwan kee fi wanti hafe hundi keessa jiru

✅ Amma yaali
Menuu banii “Piroofaayilii koo” keessatti suuraa kee galchi. Gareen kee fuula keetiin si beeka.`,
          },
          ti: {
            title: 'መበገሲ ገጽኩምን ሜኑን',
            description: 'ኩሉ ኣበይ ከም ዘሎ ብ15 ካልኢት',
            content: `ነቲ ኣፕ ምስ ከፈትኩምዎ መጀመርታ እትርእይዎ መበገሲ ገጽ እዩ። ናይ ሎሚ ሪፖርት ሰዲድኩም እንተ ዄንኩም የርእየኩም።

🎯 ሰለስተ ቦታ ጥራይ ኣስታውሱ
• ኣብ ላዕሊ፦ ናይ ሎሚ ሪፖርትኩም
• ንታሕቲ ምስ ወረድኩም፦ ንዕለታዊ ስራሕኩም ዝኾኑ መጠወቒታት
• ኣብ ላዕሊ ብጸጋም ☰፦ ሜኑ፣ ስልጠናታት፣ መልእኽትታትን ዝተረፈ ኩሉን ዘለዎ

✅ ሕጂ ፈትንዎ
ሜኑ ክፈቱ እሞ ኣብ «ፕሮፋይለይ» ስእልኹም ኣእትዉ። ጉጅለኹም ብገጽኩም ክፈልጠኩም እዩ።`,
          },
        },
      },
      {
        name: 'dream',
        media: 'film',
        duration: '0:15',
        texts: {
          am: {
            title: 'ህልምዎን ይጻፉ',
            description: 'ለምን እንደሚሰሩ የሚያስታውስዎ ምስል',
            content: `ስራው አንዳንድ ቀን ይከብዳል። ያን ቀን የሚያስነሳዎ ለምን እንደጀመሩ ማስታወስ ነው።

🎯 ጥሩ ህልም
• የእርስዎ ነው፣ የሌላ ሰው አይደለም
• ሊታይ ይችላል፦ ምስል ያለው
• ዓመት አለው

💡 «ብዙ ገንዘብ» ከማለት «ለእናቴ ሦስት ክፍል ቤት» ይበልጣል።

✅ አሁን ይሞክሩት
አንድ ህልም ወደ ህልም ሰሌዳዎ ይጨምሩ። ከዚያ በኋላ መነሻ ገጹ ላይ በየቀኑ ያዩታል።`,
          },
          en: {
            title: 'Write down your dream',
            description: 'A picture that reminds you why you work',
            content: `Some days the work is hard. What gets you up on such a day is remembering why you began.

🎯 A good dream
• is your own, not somebody else’s
• can be seen: it has a picture
• has a year

💡 “A house with three rooms for my mother” is stronger than “a lot of money”.

✅ Try it now
Add one dream to your Dream Board. From then on you see it on your home every day.`,
          },
          om: {
            title: 'Abjuu kee barreessi',
            description: 'Suuraa maaliif akka hojjettu si yaadachiisu',
            content: `Guyyaan tokko tokko hojiin ni ulfaata. Guyyaa akkasii kan si kaasu maaliif akka jalqabde yaadachuudha.

🎯 Abjuun gaariin
• kan keeti, kan nama biraa miti
• ni mul'ata: suuraa qaba
• waggaa qaba

💡 “Maallaqa guddaa” irra “haadha kootiif mana kutaa sadii” jechuutu cimaadha.

✅ Amma yaali
Abjuu tokko gabatee abjuu keetti dabali. Sana booda guyyaa guyyaan fuula duraa irratti ni argita.`,
          },
          ti: {
            title: 'ሕልምኹም ጽሓፉ',
            description: 'ንምንታይ ከም እትሰርሑ ዘዘኻኽረኩም ስእሊ',
            content: `ሓሓሊፉ ስራሕ ይኸብድ እዩ። በታ መዓልቲ እቲኣ ዘበራብረኩም ንምንታይ ከም ዝጀመርኩም ምዝካር እዩ።

🎯 ጽቡቕ ሕልሚ
• ናትኩም እዩ፣ ናይ ካልእ ሰብ ኣይኮነን
• ይርአ እዩ፦ ስእሊ ኣለዎ
• ዓመት ኣለዎ

💡 «ብዙሕ ገንዘብ» ካብ ምባል «ንኣደይ ሰለስተ ክፍሊ ዘለዎ ገዛ» ይሕይል።

✅ ሕጂ ፈትንዎ
ሓደ ሕልሚ ኣብ ሰሌዳ ሕልምኹም ወስኹ። ካብኡ ንደሓር ኣብ መበገሲ ገጽ መዓልቲ መዓልቲ ክትርእይዎ ኢኹም።`,
          },
        },
      },
      {
        name: 'bells',
        media: 'sound',
        duration: '1:00',
        texts: {
          am: {
            title: 'አንድ ደቂቃ ለህልምዎ',
            description: 'አይንዎን ይጨፍኑና ሦስት ምስሎችን ይመልከቱ',
            content: `ድምፁን ያስጀምሩና አይንዎን ይጨፍኑ። ደወሉ በየ20 ሰከንዱ ይደውላል።

🎯 በየደወሉ አንድ ምስል
• አንደኛው ደወል፦ ህልምዎ ሲሳካ የት ነዎት?
• ሁለተኛው ደወል፦ አጠገብዎ ማን አለ?
• ሦስተኛው ደወል፦ ምን ይሰማዎታል?

📌 ጠዋት ከስራ በፊት ያድርጉት። መነሻ ገጹ ላይ ያለውን የዕለቱን አፈርሜሽንም ጮክ ብለው ያንብቡ።`,
          },
          en: {
            title: 'One minute for your dream',
            description: 'Close your eyes and look at three pictures',
            content: `Start the sound and close your eyes. A bell rings every 20 seconds.

🎯 One picture for each bell
• First bell: your dream has come true. Where are you?
• Second bell: who is with you?
• Third bell: what do you feel?

📌 Do it in the morning, before you work. Read the day’s affirmation on your home aloud as well.`,
          },
          om: {
            title: 'Daqiiqaa tokko abjuu keetiif',
            description: 'Ija kee cufiitii suuraa sadii ilaali',
            content: `Sagalee jalqabsiisiitii ija kee cufi. Sagaleen sekondii 20 20n ni dhaga'ama.

🎯 Sagalee tokkoof suuraa tokko
• Sagalee jalqabaa: abjuun kee milkaa'eera. Eessa jirta?
• Sagalee lammaffaa: eenyutu si wajjin jira?
• Sagalee sadaffaa: maaltu sitti dhaga'ama?

📌 Ganama, hojii dura godhi. Mirkaneeffannoo guyyaa kan fuula duraa irra jirus sagalee ol kaasii dubbisi.`,
          },
          ti: {
            title: 'ሓደ ደቒቕ ንሕልምኹም',
            description: 'ዓይንኹም ዓሚትኩም ሰለስተ ስእሊ ርኣዩ',
            content: `ነቲ ድምጺ ጀምርዎ፣ ዓይንኹም ዕመቱ። ደወል በብ20 ካልኢት ይድውል።

🎯 ንነፍሲ ወከፍ ደወል ሓደ ስእሊ
• ቀዳማይ ደወል፦ ሕልምኹም ተዓዊቱ። ኣበይ ኣለኹም?
• ካልኣይ ደወል፦ ምሳኹም መን ኣሎ?
• ሳልሳይ ደወል፦ እንታይ ይስምዓኩም?

📌 ንግሆ ቅድሚ ስራሕ ግበርዎ። ኣብ መበገሲ ገጽ ዘሎ ናይ ሎሚ ኣረጋግጽ'ውን ዓው ኢልኩም ኣንብቡ።`,
          },
        },
      },
      {
        name: 'ask',
        media: 'film',
        duration: '0:20',
        texts: {
          am: {
            title: 'ሲቸገሩ ይጠይቁ',
            description: 'ማንም ብቻውን አይጀምርም',
            content: `እያንዳንዱ ሊደር አንድ ቀን ጀማሪ ነበር። ጥያቄ ድክመት አይደለም፣ አቋራጭ መንገድ ነው።

🎯 ሁለት መንገዶች
• ለሁሉም የሚታይ ጥያቄ፦ ሁሉም ከመልሱ ይማራል፣ ማንኛውም ሊደር ሊመልስ ይችላል
• የግል ጥያቄ፦ ከእርስዎና ከበላይዎ ካለው ሊደር በቀር ማንም አያነበውም

💡 ከመጠየቅዎ በፊት «ለሁሉም» የሚለውን ይፈልጉ። ምናልባት ሌላ ሰው ጠይቆታል።

✅ አሁን ይሞክሩት
ዛሬ ግልጽ ያልሆነልዎን አንድ ነገር ይጠይቁ።`,
          },
          en: {
            title: 'Ask when you are stuck',
            description: 'Nobody begins alone',
            content: `Every leader was a beginner one day. A question is no weakness: it is the short way.

🎯 Two ways to ask
• In public: everybody learns from the answer, and any leader can give it
• In private: nobody reads it but you and the leader above you

💡 Search under “PUBLIC” first. Perhaps somebody has asked it already.

✅ Try it now
Ask one thing that is not clear to you today.`,
          },
          om: {
            title: 'Yeroo rakkattu gaafadhu',
            description: 'Namni kophaa jalqabu hin jiru',
            content: `Hogganaan hundi guyyaa tokko jalqabaa ture. Gaaffiin dadhabina miti: karaa gabaabaadha.

🎯 Karaa lama
• Gaaffii hundaaf mul'atu: hundi deebii irraa barata, hogganaan kamiyyuu deebisuu danda'a
• Gaaffii dhuunfaa: si fi hogganaa si ol jiru malee namni dubbisu hin jiru

💡 Dura “Kan hundaa” keessa barbaadi. Tarii namni biraa gaafateera.

✅ Amma yaali
Waan har'a ifa siif hin taane tokko gaafadhu.`,
          },
          ti: {
            title: 'ምስ ተጸገምኩም ሕተቱ',
            description: 'በይኑ ዝጅምር የለን',
            content: `ነፍሲ ወከፍ መራሒ ሓደ መዓልቲ ጀማሪ ነይሩ። ሕቶ ድኽመት ኣይኮነን፣ ሓጺር መንገዲ እዩ።

🎯 ክልተ መንገዲ
• ንኹሉ ዝርአ ሕቶ፦ ኩሉ ካብቲ መልሲ ይመሃር፣ ዝኾነ መራሒ ክምልስ ይኽእል
• ውልቃዊ ሕቶ፦ ብዘይካኹምን ኣብ ልዕሌኹም ዘሎ መራሕን ዝኾነ ኣየንብቦን

💡 ቅድም ኣብ «ናይ ኩሉ» ድለዩ። ምናልባት ካልእ ሰብ ሓቲትዎ ይኸውን።

✅ ሕጂ ፈትንዎ
ሎሚ ዘይነጸረልኩም ሓደ ነገር ሕተቱ።`,
          },
        },
      },
    ],
  },
  {
    code: 'prospects',
    icon: '🤝',
    color: '#D4AF37',
    after: 'first-steps',
    texts: {
      am: {
        title: 'ፕሮስፔክቶችና ክትትል',
        subtitle: 'ከስም ዝርዝር እስከ ቀጠሮ',
        description: 'የሚያውቋቸውን ሰዎች መዝግበው፣ ደውለው፣ ማንንም ሳይረሱ መከታተል።',
      },
      en: {
        title: 'Prospects and follow-up',
        subtitle: 'From a list of names to an appointment',
        description: 'Write down the people you know, call them, and forget nobody.',
      },
      om: {
        title: 'Prospectoota fi hordoffii',
        subtitle: 'Tarree maqaa irraa hanga beellamaatti',
        description: 'Namoota beektu galmeessi, bilbiliif, nama tokkollee hin dagatin.',
      },
      ti: {
        title: 'ፕሮስፔክታትን ክትትልን',
        subtitle: 'ካብ ዝርዝር ስም ክሳብ ቆጸራ',
        description: 'ንእትፈልጥዎም ሰባት መዝግቡ፣ ደውሉሎም፣ ንማንም ኣይትረስዑ።',
      },
    },
    lessons: [
      {
        name: 'prospect',
        media: 'film',
        readers: 'ibo',
        duration: '0:20',
        texts: {
          am: {
            title: 'የሚያውቋቸውን ሰዎች ይመዝግቡ',
            description: 'አንድ መስመር ይበቃል',
            content: `ዝርዝርዎ ትልቁ ሀብትዎ ነው። ማን ይፈልጋል፣ ማን አይፈልግም ብለው አይፍረዱ፤ መጀመሪያ ይጻፉ።

🎯 ስም ከየት ይመጣል?
• ቤተሰብና ጎረቤት
• አብረው የተማሩ፣ አብረው የሰሩ
• የስልክዎ ኮንታክት

💡 ስም፣ ስልክና የሚያውቁትን በአንድ መስመር ይጻፉ፤ «AI ሙላ» ለየቦታው ያከፋፍለዋል። ሁልጊዜ ከማስቀመጥዎ በፊት ይመልከቱት።

✅ አሁን ይሞክሩት
ዛሬ አስር ሰው ይመዝግቡ፤ ነገም አስር።`,
          },
          en: {
            title: 'Write down whom you know',
            description: 'One line is enough',
            content: `Your list is your greatest treasure. Don’t judge who will want it and who won’t: write first.

🎯 Where do names come from?
• Family and neighbours
• People you studied or worked with
• The contacts in your phone

💡 Write the name, the phone number and what you know in one line; “AI fill” puts each thing in its place. Always look it over before you save.

✅ Try it now
Write down ten people today, and ten more tomorrow.`,
          },
          om: {
            title: 'Namoota beektu galmeessi',
            description: "Sararri tokko ga'aadha",
            content: `Tarreen kee qabeenya kee guddaadha. Eenyutu barbaada, eenyutu hin barbaadu jettee hin murteessin: dura barreessi.

🎯 Maqaan eessaa dhufa?
• Maatii fi ollaa
• Namoota wajjin baratte yookaan wajjin hojjette
• Kontaaktii bilbila keetii

💡 Maqaa, lakkoofsa bilbilaa fi waan beektu sarara tokkotti barreessi; “AI'n guuti” hunda iddoo isaatti galcha. Osoo hin olkaa'in dura yeroo hunda ilaali.

✅ Amma yaali
Har'a nama kudhan galmeessi, borus kudhan.`,
          },
          ti: {
            title: 'ንእትፈልጥዎም ሰባት መዝግቡ',
            description: 'ሓደ መስመር ይኣክል',
            content: `ዝርዝርኩም ዝዓበየ ሃብትኹም እዩ። መን ይደሊ፣ መን ኣይደልን ኢልኩም ኣይትፍረዱ፤ መጀመርታ ጽሓፉ።

🎯 ስም ካበይ ይመጽእ?
• ስድራን ጎረቤትን
• ምሳኹም ዝተማህሩን ዝሰርሑን
• ኮንታክት ናይ ስልክኹም

💡 ስም፣ ስልክን እትፈልጥዎን ብሓደ መስመር ጽሓፉ፤ «AI ምላእ» ንኹሉ ኣብ ቦትኡ የእትዎ። ኩሉ ግዜ ቅድሚ ምዕቃብኩም ርኣይዎ።

✅ ሕጂ ፈትንዎ
ሎሚ ዓሰርተ ሰብ መዝግቡ፤ ጽባሕ'ውን ዓሰርተ።`,
          },
        },
      },
      {
        name: 'breath',
        media: 'sound',
        readers: 'ibo',
        duration: '1:00',
        texts: {
          am: {
            title: 'ከጥሪ በፊት አንድ ደቂቃ',
            description: 'ከድምፁ ጋር ይተንፍሱ፣ ከዚያ ይደውሉ',
            content: `የመጀመሪያው ጥሪ ልብ ያስመታል። ይህ ለሁሉም ሰው ይሆናል፣ ያልፋልም።

🎯 ከድምፁ ጋር
• ድምፁ ሲያድግ፦ በአፍንጫ አየር ያስገቡ
• ድምፁ ሲቀንስ፦ ቀስ ብለው ያስወጡ
• ስድስት ጊዜ ይበቃል

📌 ከዚያ ይቁሙ፣ ፈገግ ይበሉ፣ ይደውሉ። ፈገግታ በስልክ ይሰማል።

💡 ግብዎ መሸጥ አይደለም፦ ቀጠሮ መያዝ ብቻ ነው።`,
          },
          en: {
            title: 'One minute before you call',
            description: 'Breathe with the sound, then call',
            content: `The first call makes the heart beat. That happens to everybody, and it passes.

🎯 With the sound
• As it grows: breathe in through your nose
• As it fades: breathe out slowly
• Six times are enough

📌 Then stand up, smile and call. A smile can be heard on the phone.

💡 You don’t have to sell anything. All you want is an appointment.`,
          },
          om: {
            title: 'Bilbila dura daqiiqaa tokko',
            description: 'Sagalee wajjin hargansi, sana booda bilbili',
            content: `Bilbilli jalqabaa onnee dhahachiisa. Kun nama hundatti dhufa, ni darbas.

🎯 Sagalee wajjin
• Yeroo guddatu: funyaaniin hargansa fudhadhu
• Yeroo xiqqaatu: suuta baasi
• Yeroo ja'a ga'aadha

📌 Sana booda ka'ii dhaabadhu, seeqi, bilbili. Seeqni bilbilaan ni dhagahama.

💡 Waan gurguruu hin qabdu. Kan barbaaddu beellama qofa.`,
          },
          ti: {
            title: 'ቅድሚ ጻውዒት ሓደ ደቒቕ',
            description: 'ምስቲ ድምጺ ኣተንፍሱ፣ ካብኡ ደውሉ',
            content: `ቀዳማይ ጻውዒት ልቢ የህርም። እዚ ንኹሉ ሰብ የጋጥም፣ ይሓልፍ'ውን።

🎯 ምስቲ ድምጺ
• ድምጺ ክዓቢ ከሎ፦ ብኣፍንጫ ኣየር ኣእትዉ
• ድምጺ ክንኪ ከሎ፦ ቀስ ኢልኩም ኣውጽኡ
• ሽዱሽተ ግዜ ይኣክል

📌 ካብኡ ደው በሉ፣ ፍሽኽ በሉ፣ ደውሉ። ፍሽኽታ ብስልኪ ይስማዕ እዩ።

💡 ክትሸጡ ኣየድልየኩምን። እትደልይዎ ቆጸራ ጥራይ እዩ።`,
          },
        },
      },
      {
        name: 'outcome',
        media: 'film',
        readers: 'ibo',
        duration: '0:15',
        texts: {
          am: {
            title: 'ውጤቱን ይመዝግቡ',
            description: 'ከጥሪው በኋላ አስር ሰከንድ',
            content: `ብዙ ሰው የሚጠፋው «አይ» ስላለ አይደለም፦ ስለተረሳ ነው።

🎯 ከእያንዳንዱ ጥሪ በኋላ
• ከአፑ ደውለው ሲመለሱ ውጤቱን ራሱ ይጠይቅዎታል
• ምን እንደሆነ ይንኩ
• ቀጣዩን ቀን ይምረጡ

📌 በየቀኑ ጠዋት የፕሮስፔክቶችን ዝርዝር ይክፈቱ፦ «ያለፉ» መጀመሪያ፣ ከዚያ «ዛሬ»።

✅ አሁን ይሞክሩት
ከዝርዝርዎ ለአንድ ሰው ይደውሉና ውጤቱን ይመዝግቡ።`,
          },
          en: {
            title: 'Write down how it went',
            description: 'Ten seconds after each call',
            content: `Most people are not lost because they said no. They are lost because they were forgotten.

🎯 After every call
• When you come back from a call made in the app, it asks by itself how it went
• Tap what happened
• Choose the next day

📌 Open your list of prospects every morning: “Overdue” first, then “Today”.

✅ Try it now
Call one person from your list and write down how it went.`,
          },
          om: {
            title: "Bu'aa isaa galmeessi",
            description: 'Bilbila booda sekondii kudhan',
            content: `Namni baay'een kan badu “lakki” waan jedheef miti: waan dagatameef.

🎯 Bilbila hunda booda
• Appicha irraa bilbiltee yeroo deebitu, bu'aa isaa ofumaan si gaafata
• Waan ta'e tuqi
• Guyyaa itti aanu filadhu

📌 Ganama ganama tarree prospectootaa bani: dura “Kan darban”, itti aansee “Har'a”.

✅ Amma yaali
Tarree kee keessaa nama tokkoof bilbiliitii bu'aa isaa galmeessi.`,
          },
          ti: {
            title: 'ውጽኢቱ መዝግቡ',
            description: 'ድሕሪ ጻውዒት ዓሰርተ ካልኢት',
            content: `ብዙሕ ሰብ ዝጠፍእ «ኣይፋል» ስለ ዝበለ ኣይኮነን፦ ስለ ዝተረስዐ እዩ።

🎯 ድሕሪ ነፍሲ ወከፍ ጻውዒት
• ካብቲ ኣፕ ደዊልኩም ምስ ተመለስኩም ውጽኢቱ ባዕሉ ይሓተኩም
• እንታይ ከም ዝኾነ ጠውቑ
• ዝቕጽል ዕለት ምረጹ

📌 ንግሆ ንግሆ ዝርዝር ፕሮስፔክታት ክፈቱ፦ መጀመርታ «ዝሓለፉ»፣ ካብኡ «ሎሚ»።

✅ ሕጂ ፈትንዎ
ካብ ዝርዝርኩም ንሓደ ሰብ ደውሉ እሞ ውጽኢቱ መዝግቡ።`,
          },
        },
      },
      {
        name: 'words',
        readers: 'ibo',
        duration: '2 MIN',
        texts: {
          am: {
            title: 'ምን ልበል?',
            description: 'ዝግጁ መልእክቶችና ሊንኮችዎ',
            content: `የመጀመሪያዎቹን ቃላት መፈለግ የለብዎትም፦ አፑ ያዘጋጅልዎታል።

🎯 ሰውየውን ሲከፍቱ
• «ዝግጁ መልእክት» ስሙን ያስገባል፤ እርስዎ ይልካሉ
• ህልሙን ወይም ፈተናውን ከመዘገቡ ለእሱ ብቻ የተዘጋጀ መልእክት ያገኛሉ

📌 ዝርዝሩ ላይ «የኔ ሊንኮች»
• የመጠይቅ ሊንክ፦ የሞላው ሰው ራሱ ዝርዝርዎ ውስጥ ይገባል

💡 ከመናገር ይልቅ ይጠይቁ፦ «በሦስት ዓመት ውስጥ ምን እንዲለወጥ ይፈልጋሉ?» መልሱን ይጻፉት።

✅ አሁን ይሞክሩት
ለአንድ ሰው ዝግጁ መልእክት ይላኩ።`,
          },
          en: {
            title: 'What shall I say?',
            description: 'Ready messages and your links',
            content: `You don’t have to search for the first words: the app prepares them.

🎯 When you open a person
• “Ready message” fills in the name; you send it
• Once you have noted their dream or challenge, you find messages made just for them

📌 “My links”, above your list
• The questionnaire link: who fills it in joins your list by themselves

💡 Ask rather than tell: “What would you like to be different in three years?” Write down the answer.

✅ Try it now
Send one person a ready message.`,
          },
          om: {
            title: 'Maal haa jedhu?',
            description: "Ergaawwan qophaa'anii fi liinkii kee",
            content: `Jechoota jalqabaa barbaaduu hin qabdu: appichi siif qopheessa.

🎯 Yeroo nama tokko bantu
• “Ergaa qophaa'aa” maqaa isaa galcha; ati ergita
• Abjuu yookaan rakkoo isaa yoo galmeessite, ergaa isaaf qofa qophaa'e argatta

📌 Tarree gubbaatti “Liinkii koo”
• Liinkii gaaffilee: namni guute ofumaan tarree kee keessa seena

💡 Himuu irra gaafadhu: “Waggaa sadii keessatti maaltu akka jijjiiramu barbaadda?” Deebii isaa barreessi.

✅ Amma yaali
Nama tokkoof ergaa qophaa'aa ergi.`,
          },
          ti: {
            title: 'እንታይ ክብል?',
            description: 'ድሉዋት መልእኽትታትን ሊንክታትኩምን',
            content: `ነተን መጀመርታ ቃላት ክትደልዩ ኣየድልየኩምን፦ እቲ ኣፕ የዳልወልኩም።

🎯 ንሓደ ሰብ ምስ ከፈትኩም
• «ድሉው መልእኽቲ» ስሙ የእቱ፤ ንስኹም ትሰዱ
• ሕልሙ ወይ ዕንቅፋቱ እንተ መዝጊብኩም ንዕኡ ጥራይ ዝተዳለወ መልእኽቲ ትረኽቡ

📌 ኣብ ልዕሊ ዝርዝር «ሊንክታተይ»
• ሊንክ መጠይቕ፦ ዝመልኦ ሰብ ባዕሉ ናብ ዝርዝርኩም ይኣቱ

💡 ካብ ምንጋር ሕተቱ፦ «ኣብ ሰለስተ ዓመት እንታይ ክልወጥ ትደልዩ?» መልሱ ጽሓፍዎ።

✅ ሕጂ ፈትንዎ
ንሓደ ሰብ ድሉው መልእኽቲ ስደዱ።`,
          },
        },
      },
    ],
  },
  {
    code: 'every-day',
    icon: '📅',
    color: '#3B82F6',
    daily: true,
    after: 'first-steps',
    texts: {
      am: {
        title: 'አራት ጥሩ ቀናት',
        subtitle: 'በቀን አንድ ልማድ',
        description: 'በየቀኑ አንድ አጭር ትምህርት ይከፈታል። የተማሩትን በዚያው ቀን ይስሩት፤ ነገ ቀጣዩ ይጠብቅዎታል።',
      },
      en: {
        title: 'Four good days',
        subtitle: 'One habit a day',
        description:
          'One short lesson opens each day. Do on the same day what you have learnt; tomorrow the next one waits.',
      },
      om: {
        title: 'Guyyoota gaarii afur',
        subtitle: 'Guyyaatti amala tokko',
        description:
          'Guyyaa guyyaan barnoonni gabaabaan tokko banama. Waan baratte guyyuma sana hojjedhu; boru kan itti aanu si eega.',
      },
      ti: {
        title: 'ኣርባዕተ ጽቡቓት መዓልታት',
        subtitle: 'ኣብ መዓልቲ ሓደ ልምዲ',
        description: 'መዓልቲ መዓልቲ ሓደ ሓጺር ትምህርቲ ይኽፈት። ዝተማህርኩምዎ በታ መዓልቲ ስርሕዎ፤ ጽባሕ እቲ ዝቕጽል ይጽበየኩም።',
      },
    },
    lessons: [
      {
        name: 'report',
        media: 'film',
        readers: 'ibo',
        duration: '0:18',
        texts: {
          am: {
            title: 'የዕለት ሪፖርት',
            description: 'ማታ ሁለት ደቂቃ',
            content: `የማይለካ ነገር አያድግም። ሪፖርቱ ለሊደርዎ ብቻ አይደለም፦ የእርስዎ መስታወት ነው።

🎯 ምን ይቆጠራል?
• ያቀዱትና የሰሩት
• ልማዶችዎ
• ልጥፎችዎ

💡 ያልሰሩትን አይሙሉ። እውነተኛ 30% ከሐሰተኛ 100% የበለጠ ያስተምራል።

✅ ዛሬ
የዛሬውን ሪፖርት ይላኩ።`,
          },
          en: {
            title: 'Your daily report',
            description: 'Two minutes in the evening',
            content: `What is not measured does not grow. The report is not only for your leader: it is your mirror.

🎯 What counts?
• What you planned, and what you did
• Your rituals
• Your posts

💡 Enter nothing that you didn’t do. An honest 30% teaches more than a false 100%.

✅ Today
Send your report for today.`,
          },
          om: {
            title: 'Gabaasa guyyaa',
            description: 'Galgala daqiiqaa lama',
            content: `Wanti hin safaramne hin guddatu. Gabaasni hogganaa keetiif qofa miti: daawwitii keeti.

🎯 Maaltu lakkaa'ama?
• Waan karoorfattee fi waan hojjette
• Amaloota kee
• Barreeffamoota kee

💡 Waan hin hojjenne hin galchin. 30% dhugaa 100% sobaa caalaa barsiisa.

✅ Har'a
Gabaasa kee kan har'aa ergi.`,
          },
          ti: {
            title: 'ዕለታዊ ሪፖርት',
            description: 'ምሸት ክልተ ደቒቕ',
            content: `ዘይዕቀን ነገር ኣይዓብን። እቲ ሪፖርት ንመራሒኹም ጥራይ ኣይኮነን፦ መስትያትኩም እዩ።

🎯 እንታይ ይቑጸር?
• ዝመደብኩምዎን ዝሰራሕኩምዎን
• ልምድታትኩም
• ጽሑፋትኩም

💡 ዘይሰራሕኩምዎ ኣይትምልኡ። ናይ ሓቂ 30% ካብ ናይ ሓሶት 100% ዝያዳ ይምህር።

✅ ሎሚ
ናይ ሎሚ ሪፖርትኩም ስደዱ።`,
          },
        },
      },
      {
        name: 'trainee-report',
        media: 'film',
        readers: 'trainee',
        duration: '0:24',
        texts: {
          am: {
            title: 'የዕለት ሪፖርትዎ',
            description: 'ማታ ሁለት ደቂቃ',
            content: `የማይለካ ነገር አያድግም። ሪፖርቱ ለሊደርዎ ብቻ አይደለም፦ የእርስዎ መስታወት ነው።

🎯 በቀን ስድስት ተግባር
• ስልጠናና ወርክቡክ
• ሜንታል ባንክ
• ፀሎት፣ ንባብና ስፖርት

💡 ያልሰሩትን አይንኩ። እውነተኛ ሁለት ከሐሰተኛ ስድስት የበለጠ ያስተምራል። ግልጽ ያልሆነ ነገር ካለ ጥያቄዎን እዚያው ይጻፉ፦ ጋባዥዎና ሊደርዎ ያነቡታል።

✅ ዛሬ
የዛሬውን ሪፖርት ይላኩ።`,
          },
          en: {
            title: 'Your report each day',
            description: 'Two minutes in the evening',
            content: `What is not measured does not grow. The report is not only for your leader: it is your mirror.

🎯 Six tasks a day
• Training and workbook
• Mental Bank
• Prayer, reading and sport

💡 Tick nothing that you didn’t do. An honest two teaches more than a false six. If something is not clear, write your question there too: your inviter and your leader read it.

✅ Today
Send your report for today.`,
          },
          om: {
            title: 'Gabaasa kee kan guyyaa',
            description: 'Galgala daqiiqaa lama',
            content: `Wanti hin safaramne hin guddatu. Gabaasni hogganaa keetiif qofa miti: daawwitii keeti.

🎯 Guyyaatti hojii ja'a
• Leenjii fi workbook
• Mental Bank
• Kadhannaa, dubbisa fi ispoortii

💡 Waan hin hojjenne hin tuqin. Lama dhugaa ja'a sobaa caalaa barsiisa. Wanti ifa siif hin taane yoo jiraate gaaffii kee achitti barreessi: affeeraan kee fi hogganaan kee ni dubbisu.

✅ Har'a
Gabaasa kee kan har'aa ergi.`,
          },
          ti: {
            title: 'ዕለታዊ ሪፖርትኩም',
            description: 'ምሸት ክልተ ደቒቕ',
            content: `ዘይዕቀን ነገር ኣይዓብን። እቲ ሪፖርት ንመራሒኹም ጥራይ ኣይኮነን፦ መስትያትኩም እዩ።

🎯 ኣብ መዓልቲ ሽዱሽተ ዕማም
• ስልጠናን ወርክቡክን
• ሜንታል ባንክ
• ጸሎት፣ ንባብን ስፖርትን

💡 ዘይሰራሕኩምዎ ኣይትጠውቑ። ናይ ሓቂ ክልተ ካብ ናይ ሓሶት ሽዱሽተ ዝያዳ ይምህር። ዘይነጸረ ነገር እንተሃልዩ ሕቶኹም ኣብኡ ጽሓፉ፦ ዓዳሚኹምን መራሒኹምን የንብብዎ።

✅ ሎሚ
ናይ ሎሚ ሪፖርትኩም ስደዱ።`,
          },
        },
      },
      {
        name: 'todo',
        media: 'film',
        duration: '0:15',
        texts: {
          am: {
            title: 'ነገን ዛሬ ያቅዱ',
            description: 'የTo-Do ዝርዝር በአንድ መስመር',
            content: `ጠዋት «ዛሬ ምን ልስራ?» ብሎ መጀመር ግማሽ ቀን ይበላል። ማታ የጻፈ ሰው ጠዋት ይሰራል።

🎯 ማታ ሦስት ተግባር
• ለአንድ ሰው መደወል
• አንድ ነገር መማር
• አንድ ነገር ለቤተሰብ

💡 ያልሰሩት ተግባር ምልክት እስኪያደርጉበት ድረስ ዝርዝሩ ላይ ይቆያል። ምንም አይረሳም።

✅ ዛሬ
ለነገ ሦስት ተግባር ይጻፉ።`,
          },
          en: {
            title: 'Plan tomorrow today',
            description: 'The To-Do List, one line at a time',
            content: `Who asks in the morning “What shall I do today?” has lost half the day. Who wrote it down in the evening begins to work.

🎯 Three tasks each evening
• One person to call
• One thing to learn
• One thing for your family

💡 A task that you didn’t get to stays on the list until you tick it. Nothing is forgotten.

✅ Today
Write down three tasks for tomorrow.`,
          },
          om: {
            title: "Boru har'a karoorsi",
            description: 'Tarree To-Do, sarara tokko tokkoon',
            content: `Namni ganama “Har'a maal haa hojjedhu?” jedhu walakkaa guyyaa dhabeera. Kan galgala barreesse ganama hojii jalqaba.

🎯 Galgala galgala hojii sadii
• Nama tokkoof bilbiluu
• Waan tokko barachuu
• Waan tokko maatii keetiif

💡 Hojiin hin hojjetamne hanga mallattoo gootutti tarree irra tura. Wanti dagatamu hin jiru.

✅ Har'a
Boruuf hojii sadii barreessi.`,
          },
          ti: {
            title: 'ንጽባሕ ሎሚ መድቡ',
            description: 'ዝርዝር To-Do ብሓደ ሓደ መስመር',
            content: `ንግሆ «ሎሚ እንታይ ክሰርሕ?» ዝብል ፍርቂ መዓልቲ ስኢኑ ኣሎ። ምሸት ዝጸሓፈ ንግሆ ስራሕ ይጅምር።

🎯 ምሸት ምሸት ሰለስተ ዕማም
• ንሓደ ሰብ ምድዋል
• ሓደ ነገር ምምሃር
• ሓደ ነገር ንስድራ

💡 ዘይሰራሕኩምዎ ዕማም ምልክት ክሳብ እትገብሩሉ ኣብቲ ዝርዝር ይጸንሕ። ዝርሳዕ ነገር የለን።

✅ ሎሚ
ንጽባሕ ሰለስተ ዕማም ጽሓፉ።`,
          },
        },
      },
      {
        name: 'habit',
        duration: '2 MIN',
        texts: {
          am: {
            title: 'አንድ ልማድ ይገንቡ',
            description: 'ትንሽ፣ ግን በየቀኑ',
            content: `ስኬት አንድ ትልቅ ቀን አይደለም፦ ብዙ ትናንሽ ቀናት ነው።

🎯 ሜኑ ውስጥ «የልማድ ግንባታ»ን ይክፈቱ
• መተው የሚፈልጉትን ልማድ ይጻፉ
• በቦታው የሚገባውን አዲሱን ይጻፉ
• በየቀኑ «ሰራሁት» ወይም «ዛሬ አልቻልኩም» ይበሉ

💡 በጣም ትንሽ ይጀምሩ፦ በቀን አንድ ገጽ ማንበብ። ከብዶዎት ከጻፉ መልእክቱ ከበላይዎ ላለው ሰው ይደርሳል፣ እሱም ይመልስልዎታል።

✅ ዛሬ
የ90 ቀን ልማድዎን ይጀምሩ።`,
          },
          en: {
            title: 'Build one habit',
            description: 'Small, but every day',
            content: `Success is not one great day: it is many small ones.

🎯 Open “Habit building” in the menu
• Write down the habit that you want to leave
• Write down the new one that takes its place
• Answer each day whether you did it

💡 Begin very small: read one page a day. If it gets hard, write so there: it reaches the person above you, who can reply.

✅ Today
Start your habit of 90 days.`,
          },
          om: {
            title: 'Amala tokko ijaari',
            description: 'Xiqqaa, garuu guyyaa guyyaan',
            content: `Milkaa'inni guyyaa guddaa tokko miti: guyyoota xixiqqoo baay'eedha.

🎯 Menuu keessaa “Amala ijaaruu” bani
• Amala dhiisuu barbaaddu barreessi
• Isa haaraa iddoo isaa bu'u barreessi
• Akka hojjette guyyaa guyyaan deebisi

💡 Baay'ee xiqqaa irraa jalqabi: guyyaatti fuula tokko dubbisi. Yoo sitti ulfaate achitti barreessi: nama si ol jiru bira ga'a, innis deebisuu danda'a.

✅ Har'a
Amala kee kan guyyaa 90 jalqabi.`,
          },
          ti: {
            title: 'ሓደ ልምዲ ህነጹ',
            description: 'ንእሽቶ፣ ግን መዓልቲ መዓልቲ',
            content: `ዓወት ሓንቲ ዓባይ መዓልቲ ኣይኮነትን፦ ብዙሓት ናኣሽቱ መዓልታት እየን።

🎯 ኣብ ሜኑ «ምህናጽ ልምዲ» ክፈቱ
• ክትገድፍዎ እትደልዩ ልምዲ ጽሓፉ
• ኣብ ክንድኡ ዝኣቱ ሓድሽ ጽሓፉ
• ከም ዝሰራሕኩምዎ መዓልቲ መዓልቲ መልሱ

💡 ኣዝዩ ንእሽቶ ጀምሩ፦ ኣብ መዓልቲ ሓደ ገጽ ምንባብ። እንተ ኸቢድኩም ኣብኡ ጽሓፉ፦ ናብቲ ኣብ ልዕሌኹም ዘሎ ሰብ ይበጽሕ፣ ንሱ'ውን ክምልስ ይኽእል።

✅ ሎሚ
ናይ 90 መዓልቲ ልምድኹም ጀምሩ።`,
          },
        },
      },
      {
        name: 'team',
        media: 'film',
        readers: 'ibo',
        duration: '0:11',
        texts: {
          am: {
            title: 'ቡድንዎን ይመልከቱ',
            description: 'ዛሬ ማን ስልክዎን ይጠብቃል?',
            content: `ሊደር ማለት ሁሉን የሚያውቅ አይደለም፦ ቀድሞ የሚደውል ነው።

🎯 በቀን አንድ ጊዜ
• የቡድንዎን ሪፖርት ይክፈቱ
• ከላይ ካሉት ይጀምሩ፦ ጥሪዎን የሚፈልጉት እነሱ ናቸው
• ያመስግኑ፣ ይጠይቁ፣ ያዳምጡ

💡 ገና ቡድን ከሌለዎ የየሌጉን ሪፈራል ሊንክ እዚያው ያገኛሉ።

✅ ዛሬ
ለአንድ ሰው ደውለው «እንዴት ልርዳዎት?» ይበሉ።`,
          },
          en: {
            title: 'Look after your team',
            description: 'Who is waiting for your call today?',
            content: `A leader is not the one who knows everything. It is the one who calls first.

🎯 Once a day
• Open the report of your team
• Begin with those on top: they need your call most
• Thank, ask and listen

💡 If you have no team yet, you find a referral link for each leg there.

✅ Today
Call one person and ask: “How can I help you?”`,
          },
          om: {
            title: 'Garee kee ilaali',
            description: "Har'a eenyutu bilbila kee eega?",
            content: `Hogganaan nama hunda beeku miti: nama dursee bilbiluudha.

🎯 Guyyaatti yeroo tokko
• Gabaasa garee keetii bani
• Warra gubbaa jiran irraa jalqabi: isaantu bilbila kee barbaada
• Galateeffadhu, gaafadhu, dhaggeeffadhu

💡 Ammallee garee yoo hin qabne, liinkii riferaalaa leg hundaa achitti argatta.

✅ Har'a
Nama tokkoof bilbiliitii “Akkamittan si gargaara?” jedhi.`,
          },
          ti: {
            title: 'ንጉጅለኹም ርኣዩ',
            description: 'ሎሚ ጻውዒትኩም መን ይጽበ ኣሎ?',
            content: `መራሒ ማለት ኩሉ ዝፈልጥ ኣይኮነን፦ ቀዲሙ ዝድውል እዩ።

🎯 ኣብ መዓልቲ ሓደ ግዜ
• ሪፖርት ጉጅለኹም ክፈቱ
• ካብቶም ኣብ ላዕሊ ዘለዉ ጀምሩ፦ ጻውዒትኩም ዘድልዮም ንሳቶም እዮም
• ኣመስግኑ፣ ሕተቱ፣ ስምዑ

💡 ገና ጉጅለ እንተ ዘይብልኩም ናይ ነፍሲ ወከፍ ሌግ ሪፈራል ሊንክ ኣብኡ ትረኽቡ።

✅ ሎሚ
ንሓደ ሰብ ደዊልኩም «ከመይ ክሕግዘኩም?» በሉ።`,
          },
        },
      },
      {
        name: 'meet',
        readers: 'trainee',
        duration: '2 MIN',
        texts: {
          am: {
            title: 'ቡድንዎ ሲገናኝ ይገኙ',
            description: 'ላይቭ፣ ካላንደርና ትኬቶች',
            content: `ብቻውን የሚማር ቶሎ ይደክማል። ከቡድንዎ ጋር ሌሎች እንዴት እንደጀመሩ ይሰማሉ።

🎯 የት ያገኙታል?
• ሜኑ ውስጥ «ላይቭ»፦ አሁን ያለውና ቀጥሎ የሚመጣው
• ሜኑ ውስጥ «ካላንደር»፦ ሊደርዎ ለቡድኑ ያቀደው
• ሜኑ ውስጥ «🎟️ ትኬቶች»፦ የሚሄዱባቸው ዝግጅቶች

💡 ላይቭ ላይ ማዳመጥ ብቻ ይበቃል። ጥያቄ ሲኖርዎት ይጻፉት።

✅ ዛሬ
ሜኑ ውስጥ «ላይቭ»ን ይክፈቱና የሚቀጥለው መቼ እንደሆነ ይመልከቱ።`,
          },
          en: {
            title: 'Be there when your team meets',
            description: 'Live sessions, the calendar and tickets',
            content: `Who learns alone soon gets tired. With your team you hear how others began.

🎯 Where do you find it?
• “Live” in the menu: what runs now, and what comes next
• “Calendar” in the menu: what your leader has planned for the team
• “🎟️ Tickets” in the menu: the events that you can go to

💡 In a live session it is enough to listen. When you have a question, write it.

✅ Today
Open “Live” in the menu and see when the next one is.`,
          },
          om: {
            title: 'Yeroo gareen kee wal argu argami',
            description: 'Live, kaalaandarii fi tikeetota',
            content: `Namni kophaa baratu dafee dadhaba. Garee kee waliin warri kaan akkamitti akka jalqaban ni dhageessa.

🎯 Eessatti argatta?
• Menuu keessaa “Live”: kan amma jiru fi kan itti aanu
• Menuu keessaa “Kaalaandarii”: waan hogganaan kee gareef karoorse
• Menuu keessaa “🎟️ Tikeetota”: sagantaalee dhaquu dandeessu

💡 Live irratti dhaggeeffachuun ga'aadha. Gaaffii yoo qabaatte barreessi.

✅ Har'a
Menuu keessaa “Live” baniitii kan itti aanu yoom akka ta'e ilaali.`,
          },
          ti: {
            title: 'ጉጅለኹም ክራኸብ ከሎ ተረኸቡ',
            description: 'ላይቭ፣ ካለንደርን ቲኬታትን',
            content: `በይኑ ዝመሃር ቀልጢፉ ይደክም። ምስ ጉጅለኹም ካልኦት ከመይ ከም ዝጀመሩ ትሰምዑ።

🎯 ኣበይ ትረኽብዎ?
• ኣብ ሜኑ «ላይቭ»፦ ሕጂ ዘሎን ዝቕጽልን
• ኣብ ሜኑ «ካለንደር»፦ መራሒኹም ንጉጅለ ዝመደቦ
• ኣብ ሜኑ «🎟️ ቲኬታት»፦ ክትከዱዎም እትኽእሉ መደባት

💡 ኣብ ላይቭ ምስማዕ ጥራይ ይኣክል። ሕቶ ምስ ዝህልወኩም ጽሓፍዎ።

✅ ሎሚ
ኣብ ሜኑ «ላይቭ» ክፈቱ እሞ እቲ ዝቕጽል መዓስ ምዃኑ ርኣዩ።`,
          },
        },
      },
    ],
  },
];
