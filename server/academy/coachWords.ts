import type { Words } from '../../common/words';

/** What the coach says of a member's own work, a line each. */
export const lines = {
  today: {
    am: 'ዛሬ በዚህ ቅደም ተከተል ይስሩ፦',
    en: 'Today, in this order:',
    om: "Har'a tartiiba kanaan hojjedhu:",
    ti: 'ሎሚ በዚ ቅደም ተኸተል ስርሑ፦',
  },
  overdue: {
    am: '⏰ ቀጠሯቸው ያለፈ፦ {names}። ደውለው ለእያንዳንዱ አዲስ ሰዓት ይያዙ።',
    en: '⏰ Their appointment has passed: {names}. Call, and agree on a new time with each.',
    om: '⏰ Kan beellamni isaanii darbe: {names}. Bilbiliitii tokkoon tokkoon isaaniif yeroo haaraa qabadhu.',
    ti: '⏰ ቆጸራኦም ዝሓለፈ፦ {names}። ደዊልኩም ንነፍሲ ወከፍ ሓድሽ ግዜ ሓዙ።',
  },
  due: {
    am: '📅 የዛሬ ቀጠሮ፦ {names}። አሁን በአጭር መልእክት ያረጋግጡ።',
    en: '📅 Appointments today: {names}. Confirm them now with a short message.',
    om: "📅 Beellama har'aa: {names}. Amma ergaa gabaabaan mirkaneessi.",
    ti: '📅 ናይ ሎሚ ቆጸራ፦ {names}። ሕጂ ብሓጺር መልእኽቲ ኣረጋግጹ።',
  },
  uncalled: {
    am: '📵 ገና ያልተደወለላቸው፦ {names}። ቢያንስ ለአንዱ ዛሬ የመጀመሪያውን ስልክ ይደውሉ።',
    en: '📵 Not called yet: {names}. Make at least one of these first calls today.',
    om: "📵 Kan ammallee hin bilbilamneef: {names}. Yoo xiqqaate tokkoof har'a bilbila jalqabaa bilbili.",
    ti: '📵 ገና ዘይተደወለሎም፦ {names}። እንተወሓደ ንሓደ ሎሚ ነቲ ቀዳማይ ስልኪ ደውሉ።',
  },
  nobodyWaits: {
    am: '👥 አሁን የሚጠብቅዎ ፕሮስፔክት የለም። የሚያውቋቸውን አስር ሰዎች ይጻፉና ሁለቱን ዛሬ ይመዝግቡ።',
    en: '👥 No prospect is waiting for you. Write down ten people whom you know, and add two of them today.',
    om: "👥 Prospect amma si eegu hin jiru. Namoota beektu kudhan barreessiitii lama isaanii har'a galmeessi.",
    ti: '👥 ሕጂ ዝጽበየኩም ፕሮስፔክት የለን። ዓሰርተ እትፈልጥዎም ሰባት ጽሓፉ እሞ ንኽልተ ካብኣቶም ሎሚ መዝግቡ።',
  },
  goal: {
    am: '🎯 የሳምንቱ ሽያጭ፦ ከ{goal} ግብዎ {sales} ደርሷል፤ {left} ይቀራል።',
    en: '🎯 Sales this week: {sales} of your goal of {goal}; {left} to go.',
    om: "🎯 Gurgurtaa torban kanaa: kaayyoo kee {goal} keessaa {sales} ga'eera; {left} hafa.",
    ti: '🎯 መሸጣ ናይዚ ሰሙን፦ ካብ ዕላማኹም {goal}፣ {sales} በጺሑ፤ {left} ይተርፍ።',
  },
  goalReached: {
    am: '🎯 የሳምንቱን የሽያጭ ግብዎን መትተዋል፦ {sales}/{goal}። 👏',
    en: '🎯 You have reached your sales goal of the week: {sales} of {goal}. 👏',
    om: '🎯 Kaayyoo gurgurtaa torbanii kee geesseetta: {sales}/{goal}. 👏',
    ti: '🎯 ናይ ሰሙን ዕላማ መሸጣኹም በጺሕኩምዎ፦ {sales}/{goal}። 👏',
  },
  noGoal: {
    am: '🎯 ለዚህ ሳምንት የሽያጭ ግብ የለዎትም። «ግቦች» ውስጥ ያስቀምጡ፤ ያኔ በየቀኑ ምን ያህል እንደቀረዎት ያያሉ።',
    en: '🎯 You have no sales goal for this week. Set one under “Goals”: then you see every day how far you still have to go.',
    om: "🎯 Torban kanaaf kaayyoo gurgurtaa hin qabdu. “Kaayyoo” keessatti kaa'i; achiis guyyaa guyyaan hammam akka siif hafe ni argita.",
    ti: '🎯 ንዚ ሰሙን ዕላማ መሸጣ የብልኩምን። ኣብ «ዕላማታት» ኣቐምጡ፤ ሽዑ መዓልታዊ ክንደይ ከም ዝተረፈኩም ክትርእዩ ኢኹም።',
  },
  month: {
    am: '📆 በዚህ ወር፦ {sales} ሽያጭ፣ {points} ነጥብ፣ {recruits} አዲስ IBO።',
    en: '📆 This month: {sales} in sales. Points: {points}. New IBOs: {recruits}.',
    om: "📆 Ji'a kana: gurgurtaa {sales}, qabxii {points}, IBO haaraa {recruits}.",
    ti: '📆 ኣብዚ ወርሒ፦ {sales} መሸጣ፣ {points} ነጥቢ፣ {recruits} ሓድሽ IBO።',
  },
  reportMissing: {
    am: '📝 የዛሬ ሪፖርትዎ ገና አልተላከም፤ ማታ 5 ደቂቃ ይበቃል።',
    en: "📝 Today's report is not sent yet; five minutes in the evening are enough.",
    om: "📝 Gabaasni kee kan har'aa ammallee hin ergamne; galgala daqiiqaan 5 ga'aadha.",
    ti: '📝 ናይ ሎሚ ሪፖርትኩም ገና ኣይተላእከን፤ ምሸት 5 ደቒቕ ይኣክል።',
  },
  reportSent: {
    am: '📝 የዛሬ ሪፖርትዎ ተልኳል ✓',
    en: "📝 Today's report is sent ✓",
    om: "📝 Gabaasni kee kan har'aa ergameera ✓",
    ti: '📝 ናይ ሎሚ ሪፖርትኩም ተላኢኹ ✓',
  },
  week: {
    am: '📊 ባለፉት 7 ቀናት፦ {reports} ሪፖርት፣ አማካይ አፈጻጸም {performance}%።',
    en: '📊 Reports in the last 7 days: {reports}, with {performance}% performance on average.',
    om: '📊 Guyyoota 7 darban: gabaasa {reports}, giddugaleessi raawwii {performance}%.',
    ti: '📊 ኣብ ዝሓለፉ 7 መዓልታት፦ {reports} ሪፖርት፣ ማእከላይ ኣፈጻጽማ {performance}%።',
  },
  noReports: {
    am: '📊 ባለፉት 7 ቀናት ሪፖርት አልላኩም፤ ስለዚህ ጊዜዎ የት እንደሚሄድ አይታይም። በዛሬው ይጀምሩ።',
    en: "📊 You have sent no report in the last 7 days, so nobody can see where your time goes. Begin with today's.",
    om: "📊 Guyyoota 7 darban gabaasa hin ergine; kanaaf yeroon kee eessa akka deemu hin mul'atu. Kan har'aatiin jalqabi.",
    ti: '📊 ኣብ ዝሓለፉ 7 መዓልታት ሪፖርት ኣይሰደድኩምን፤ ስለዚ ግዜኹም ናበይ ከም ዝኸይድ ኣይርአን። በቲ ናይ ሎሚ ጀምሩ።',
  },
  gap: {
    am: '⚖️ ከዕቅድዎ በብዛት የቀረው፦ {work} ({done}/{plan})። ነገ በእሱ ይጀምሩ።',
    en: '⚖️ Furthest behind your plan: {work} ({done} of {plan}). Begin with it tomorrow.',
    om: "⚖️ Karoora kee keessaa kan baay'inaan hafe: {work} ({done}/{plan}). Boru isaan jalqabi.",
    ti: '⚖️ ካብ ውጥንኩም ዝበዝሐ ዝተረፈ፦ {work} ({done}/{plan})። ጽባሕ ብኡ ጀምሩ።',
  },
  list: {
    am: '👥 {prospects} ፕሮስፔክት አለዎት፤ ለ{called} ተደውሏል፣ {joined} ተቀላቅሏል።',
    en: '👥 Prospects: {prospects}. Called: {called}. Joined: {joined}.',
    om: '👥 Prospect {prospects} qabda; {called} bilbilameera, {joined} itti makameera.',
    ti: '👥 {prospects} ፕሮስፔክት ኣለኩም፤ ን{called} ተደዊሉ፣ {joined} ተጸንቢሩ።',
  },
  closest: {
    am: '🔥 ለውሳኔ ቅርብ የሆኑት፦ {name}። {step}',
    en: '🔥 Closest to a decision: {name}. {step}',
    om: '🔥 Kan murteessuutti dhiyaatan: {name}. {step}',
    ti: '🔥 ንውሳነ ዝቐረቡ፦ {name}። {step}',
  },
  about: {
    am: '👤 {name}፦ {summary}',
    en: '👤 {name}: {summary}',
    om: '👤 {name}: {summary}',
    ti: '👤 {name}፦ {summary}',
  },
  send: {
    am: '✍️ ለ{name} ይህን መላክ ይችላሉ፦\n«{message}»',
    en: '✍️ You can send this to {name}:\n“{message}”',
    om: '✍️ Ergaa kana gara {name} erguu dandeessa:\n“{message}”',
    ti: '✍️ ን{name} እዚ ክትሰዱ ትኽእሉ፦\n«{message}»',
  },
  challenge: {
    am: '👤 {name} «{challenge}» ብለው ነግረውዎታል። ከዚያ ይጀምሩ፦ አሁንስ እንዴት እንደሆኑ ይጠይቁ።',
    en: '👤 {name} told you: “{challenge}”. Begin there, and ask how it is now.',
    om: '👤 {name} “{challenge}” siin jedhanii turan. Achii jalqabi: amma akkam akka jiran gaafadhu.',
    ti: '👤 {name} «{challenge}» ኢሎምኹም ነይሮም። ካብኡ ጀምሩ፦ ሕጂኸ ከመይ ከም ዘለዉ ሕተቱ።',
  },
  lesson: {
    am: '🎓 ቀጣይ ትምህርት፦ «{lesson}»። እስካሁን {completed}/{all} ጨርሰዋል።',
    en: '🎓 Next lesson: “{lesson}”. So far you have finished {completed} of {all}.',
    om: '🎓 Barnoota itti aanu: “{lesson}”. Hanga ammaatti {completed}/{all} xumurteetta.',
    ti: '🎓 ዝቕጽል ትምህርቲ፦ «{lesson}»። ክሳብ ሕጂ {completed}/{all} ወዲእኩም።',
  },
  noLesson: {
    am: '🎓 አሁን የተከፈተ አዲስ ትምህርት የለም። የተማሩትን ዛሬ ለአንድ ሰው ያስረዱ፤ በዚያ ይበልጥ ይቀራል።',
    en: '🎓 No new lesson is open now. Explain to somebody today what you learnt last: that is how it stays.',
    om: "🎓 Barnoonni haaraan amma banaa ta'e hin jiru. Waan baratte har'a nama tokkotti himi; akkasitti sitti hafa.",
    ti: '🎓 ሕጂ ክፉት ሓድሽ ትምህርቲ የለን። ዝተማሃርኩምዎ ሎሚ ንሓደ ሰብ ኣረድኡ፤ ብኡ እዩ ዝተርፍ።',
  },
  dream: {
    am: '⭐ ይህን የሚያደርጉት ለህልምዎ ነው፦ «{dream}»።',
    en: '⭐ You are doing this for your dream: “{dream}”.',
    om: '⭐ Kana kan gootu abjuu keetiif: “{dream}”.',
    ti: '⭐ እዚ ንሕልምኹም ኢኹም እትገብርዎ ዘለኹም፦ «{dream}»።',
  },
  hello: {
    am: 'ሰላም {me}! 👋',
    en: 'Hello {me}! 👋',
    om: 'Akkam {me}! 👋',
    ti: 'ሰላም {me}! 👋',
  },
  thanks: {
    am: 'ምንም አይደል {me}! 🙏',
    en: 'With pleasure, {me}! 🙏',
    om: 'Rakkoo hin qabu {me}! 🙏',
    ti: 'ገንዘብኩም {me}! 🙏',
  },
  unknown: {
    am: 'ለዚህ ጥያቄ ጥሩ መልስ የለኝም፤ ሊደርዎን ይጠይቁ። እኔ ስራዎን አውቃለሁ፦ ዛሬ ምን እንደሚሰሩ፣ ወይም ስለ ፕሮስፔክቶች፣ ስለሚነሱ ጥያቄዎች፣ ስክሪፕት፣ ውሳኔ፣ ጊዜ፣ ግብ፣ ሪፖርት፣ ትምህርትና ቡድን ይጠይቁኝ። የአንድ ፕሮስፔክት ስም ከጻፉም ስለ እሱ እመልሳለሁ።',
    en: 'I have no good answer to that: please ask your leader. What I know is your own work. Ask me what to do today, or about prospects, objections, scripts, closing, time, goals, reports, lessons and your team. Write the name of a prospect, and I answer about that one.',
    om: "Gaaffii kanaaf deebii gaarii hin qabu; hogganaa kee gaafadhu. Ani hojii kee nan beeka: har'a maal akka hojjettu, yookaan waa'ee prospectootaa, gaaffilee ka'anii, iskiriiptii, murtii, yeroo, kaayyoo, gabaasaa, barnootaafi garee na gaafadhu. Maqaa prospect tokkoo yoo barreessites waa'ee isaa nan deebisa.",
    ti: 'ነዚ ሕቶ ጽቡቕ መልሲ የብለይን፤ ንመራሒኹም ሕተቱ። ኣነ ስራሕኩም እፈልጥ እየ፦ ሎሚ እንታይ ከም እትገብሩ፣ ወይ ብዛዕባ ፕሮስፔክታት፣ ዝለዓሉ ሕቶታት፣ ስክሪፕት፣ ውሳነ፣ ግዜ፣ ዕላማ፣ ሪፖርት፣ ትምህርትን ጉጅለን ሕተቱኒ። ስም ሓደ ፕሮስፔክት እንተጽሒፍኩም እውን ብዛዕባኡ ክምልስ እየ።',
  },
} satisfies Record<string, Words>;

/** What holds for everybody, by what was asked about. */
export const advice = {
  prospects: {
    am: '💡 አዲስ ስም ለማግኘት የስልክዎን ኮንታክት በቡድን ይመልከቱ፦ ቤተሰብ፣ ትምህርት ቤት፣ ስራ፣ ሰፈር። ሁሉንም ይጻፉ፤ «እሱ አይፈልግም» ብለው አስቀድመው አይወስኑ። በቀን ሁለት አዲስ ስም በወር 60 ይሆናል።',
    en: '💡 For new names, go through the contacts on your phone group by group: family, school, work, neighbours. Write everybody down, and decide for nobody beforehand. Two new names a day are 60 in a month.',
    om: "💡 Maqaa haaraa argachuuf kontaaktii bilbila keetii gareedhaan ilaali: maatii, mana barumsaa, hojii, ollaa. Hunda barreessi; dursitee namaaf hin murteessin. Guyyaatti maqaan haaraan lama ji'atti 60 ta'a.",
    ti: '💡 ሓድሽ ስም ንምርካብ ኮንታክት ስልክኹም በብጉጅለ ርኣዩ፦ ስድራ፣ ቤት ትምህርቲ፣ ስራሕ፣ ጎረባብቲ። ንኹሉ ጽሓፉ፤ ኣቐዲምኩም ኣብ ክንዲ ሰብ ኣይትወስኑ። ኣብ መዓልቲ ክልተ ሓድሽ ስም ኣብ ወርሒ 60 ይኸውን።',
  },
  objections: {
    am: 'ለማንኛውም ተቃውሞ አራት እርምጃ፦\n1. ሳይከራከሩ እስከ መጨረሻ ያዳምጡ።\n2. ያመስግኑና ይጠይቁ፦ «በትክክል የሚያሳስብዎ ምንድን ነው?»\n3. እሱን ብቻ ባጭሩና በእውነት ይመልሱ። የማያውቁትን «ጠይቄ እነግርዎታለሁ» ይበሉ።\n4. ቀጣዩን እርምጃ ከነቀኑ ይስማሙ።\n\nበብዛት የሚነሳው፦',
    en: 'Four steps for every objection:\n1. Listen to the end without arguing.\n2. Say thank you and ask: “What exactly worries you?”\n3. Answer only that, briefly and truthfully. What you do not know: “I will ask and tell you.”\n4. Agree on the next step, with a day.\n\nThe most frequent one:',
    om: "Mormii kamiifuu tarkaanfii afur:\n1. Osoo hin falmin hanga dhumaatti dhaggeeffadhu.\n2. Galateeffadhuutii gaafadhu: “Sirriitti maaltu si yaaddessa?”\n3. Isuma qofa gabaabsiitii dhugaan deebisi. Waan hin beekne: “Gaafadhee sitti hima.”\n4. Tarkaanfii itti aanu guyyaa isaa wajjin walii galaa.\n\nKan baay'inaan ka'u:",
    ti: 'ንዝኾነ ተቓውሞ ኣርባዕተ ስጉምቲ፦\n1. ከይተኻራኸርኩም ክሳብ መወዳእታ ስምዑ።\n2. ኣመስግኑ እሞ ሕተቱ፦ «ብልክዕ ዘሻቕለኩም እንታይ እዩ?»\n3. ንዕኡ ጥራይ ብሓጺሩን ብሓቂን መልሱ። ንዘይትፈልጥዎ «ሓቲተ ክነግረኩም እየ» በሉ።\n4. ነቲ ዝቕጽል ስጉምቲ ምስ መዓልቱ ተሰማምዑ።\n\nመብዛሕትኡ ግዜ ዝለዓል፦',
  },
  scripts: {
    am: '📞 በስልክ አራት ዓረፍተ ነገር ይበቃል፦\n1. «ሰላም፣ {me} ነኝ። ሁለት ደቂቃ አለዎት?»\n2. «አንድ ስራ ጀምሬ እርስዎን አሰብኩ፤ ምክንያቱም …» (ስለ እሱ አንድ እውነተኛ ነገር)\n3. «በ20 ደቂቃ ላሳይዎ እፈልጋለሁ። ነገ ወይስ ቅዳሜ ይመችዎታል?»\n4. «ጥሩ፣ በዚያ ሰዓት እንገናኝ። ጠዋት መልእክት እልክልዎታለሁ።»\nስራውን በስልክ አያብራሩ፦ የጥሪው ዓላማ ቀጠሮው ብቻ ነው።',
    en: '📞 On the phone, four sentences are enough:\n1. “Hello, this is {me}. Do you have two minutes?”\n2. “I have begun something and thought of you, because …” (one true thing about them)\n3. “I would like to show it to you in 20 minutes. Does tomorrow suit you, or Saturday?”\n4. “Good, see you then. I will write to you in the morning.”\nDo not explain the business on the phone: the call is only for the appointment.',
    om: "📞 Bilbilaan himni afur ga'aadha:\n1. “Akkam, ani {me}. Daqiiqaa lama qabdaa?”\n2. “Hojii tokko jalqabeen si yaade, sababni isaas …” (waa'ee isaa waan dhugaa tokko)\n3. “Daqiiqaa 20 keessatti si agarsiisuun barbaada. Boru moo Sanbata siif mijata?”\n4. “Gaarii, yeroo sana wal argina. Ganama ergaa siif erga.”\nHojicha bilbilaan hin ibsin: kaayyoon bilbilichaa beellama qofa.",
    ti: '📞 ብስልኪ ኣርባዕተ ሓሳባት ይኣክል፦\n1. «ሰላም፣ {me} እየ። ክልተ ደቒቕ ኣለኩም ዶ?»\n2. «ሓደ ስራሕ ጀሚረ ንዓኹም ሓሲበ፤ ምኽንያቱ …» (ብዛዕባኡ ሓደ ሓቀኛ ነገር)\n3. «ኣብ 20 ደቒቕ ከርእየኩም ደልየ። ጽባሕ ዶ ቀዳም ይጥዕመኩም?»\n4. «ጽቡቕ፣ ሽዑ ንራኸብ። ንግሆ መልእኽቲ ክሰደልኩም እየ።»\nነቲ ስራሕ ብስልኪ ኣይተብርህዎ፦ ዕላማ እቲ ጻውዒት ቆጸራ ጥራይ እዩ።',
  },
  closing: {
    am: '🤝 ሳይጫኑ ወደ ውሳኔ የሚወስዱ ሦስት ጥያቄዎች፦\n1. «ካዩት ውስጥ ከሁሉም በላይ የወደዱት ምንድን ነው?»\n2. «ከ1 እስከ 10 ፍላጎትዎ ስንት ነው? አንድ ለመጨመር ምን ይጎድላል?»\n3. «በዚህ ሳምንት ለመጀመር ገና ማወቅ የሚፈልጉት ምንድን ነው?»\nከጠየቁ በኋላ ዝም ይበሉና ያዳምጡ። «አዎ» ካሉ የመጀመሪያውን እርምጃ ወዲያው አብራችሁ ስሩ፤ «አይ» ካሉ ያመስግኑና በሩን ክፍት ይተዉ።',
    en: '🤝 Three questions lead to a decision without pressure:\n1. “What did you like most of what you saw?”\n2. “From 1 to 10, how much do you want this? What is missing for one more?”\n3. “What do you still need to know to begin this week?”\nThen be silent and listen. After a yes, take the first step together at once; after a no, say thank you and leave the door open.',
    om: "🤝 Gaaffilee sadii dhiibbaa malee gara murtiitti geessan:\n1. “Waan argite keessaa maal caalaatti jaallatte?”\n2. “1 hanga 10 fedhiin kee meeqa? Tokko dabaluuf maaltu hir'ata?”\n3. “Torban kana jalqabuuf amma iyyuu maal beekuu barbaadda?”\nErga gaafattee booda cal'isiitii dhaggeeffadhu. Yoo “eeyyee” jedhe tarkaanfii jalqabaa achumaan waliin fudhadhaa; yoo “lakki” jedhe galateeffadhuutii balbala banaa dhiisi.",
    ti: '🤝 ብዘይ ጸቕጢ ናብ ውሳነ ዝወስዱ ሰለስተ ሕቶታት፦\n1. «ካብቲ ዝረኣኹምዎ ካብ ኩሉ ንላዕሊ እንታይ ፈቲኹም?»\n2. «ካብ 1 ክሳብ 10 ድሌትኩም ክንደይ እዩ? ሓደ ንምውሳኽ እንታይ ይጎድል?»\n3. «ኣብዚ ሰሙን ንምጅማር ገና እንታይ ክትፈልጡ ትደልዩ?»\nምስ ሓተትኩም ስቕ በሉ እሞ ስምዑ። «እወ» እንተበሉ ነቲ ቀዳማይ ስጉምቲ ብኡንብኡ ብሓባር ውሰዱ፤ «ኣይፋል» እንተበሉ ኣመስግኑ እሞ ነቲ ማዕጾ ክፉት ግደፉ።',
  },
  time: {
    am: '🕐 ትንሽ ጊዜ ላለው የሚሰራ ቀን፦\n• ጠዋት 10 ደቂቃ፦ ሦስት አስፈላጊ ጥሪዎችን ይምረጡ።\n• በየቀኑ በተመሳሳይ ሰዓት 45 ደቂቃ ለጥሪ ብቻ፤ በ«ዲፕ ወርክ» ይጀምሩት፣ ሌላ ነገር አይክፈቱ።\n• ማታ 10 ደቂቃ፦ ሪፖርቱና የነገ ዕቅድ።',
    en: '🕐 A day that works with little time:\n• 10 minutes in the morning: choose the three calls that matter most.\n• 45 minutes for calls alone, at the same time every day: start them in “Deep work”, and open nothing else.\n• 10 minutes in the evening: the report, and the plan for tomorrow.',
    om: "🕐 Guyyaa yeroo muraasaan hojjetu:\n• Ganama daqiiqaa 10: bilbila barbaachisoo sadii filadhu.\n• Guyyaa guyyaan sa'aatii wal fakkaatutti daqiiqaa 45 bilbila qofaaf: “Hojii gadi fagoo” keessatti jalqabi, waan biraa hin banin.\n• Galgala daqiiqaa 10: gabaasaafi karoora boruu.",
    ti: '🕐 ብውሑድ ግዜ ዝሰርሕ መዓልቲ፦\n• ንግሆ 10 ደቒቕ፦ ሰለስተ ኣገደስቲ ጻውዒታት ምረጹ።\n• መዓልታዊ ኣብ ሓደ ሰዓት 45 ደቒቕ ንጻውዒት ጥራይ፦ ኣብ «ዲፕ ወርክ» ጀምርዎ፣ ካልእ ኣይትኽፈቱ።\n• ምሸት 10 ደቒቕ፦ ሪፖርትን ውጥን ጽባሕን።',
  },
  courage: {
    am: 'ከባድ ቀን ሁሉም ሰው አለው። «አይ» የሚባለው ለሀሳቡ እንጂ ለእርስዎ አይደለም። ዛሬ ትልቁን ነገር ይተዉትና አንድ ትንሽ እርምጃ ብቻ ይውሰዱ፤ ከዚያ ከሚያምኑት ሊደር ጋር 10 ደቂቃ ይነጋገሩ።',
    en: 'Everybody has hard days. A “no” is said to the idea, not to you. Leave the big things for today and take one small step; then talk for ten minutes with a leader whom you trust.',
    om: "Guyyaan ulfaataan nama hundaaf jira. “Lakki” kan jedhamu yaadichaaf malee siif miti. Har'a waan guddaa dhiisiitii tarkaanfii xiqqaa tokko qofa fudhadhu; achiis hogganaa amantu waliin daqiiqaa 10 haasa'i.",
    ti: 'ከቢድ መዓልቲ ንኹሉ ሰብ ኣሎ። «ኣይፋል» ዝበሃል ነቲ ሓሳብ እምበር ንዓኹም ኣይኮነን። ሎሚ ነቲ ዓቢ ነገር ግደፍዎ እሞ ሓንቲ ንእሽቶ ስጉምቲ ጥራይ ውሰዱ፤ ድሕሪኡ ምስ እትኣምንዎ መራሒ 10 ደቒቕ ተዘራረቡ።',
  },
} satisfies Record<string, Words>;

/** What people say against it, and what helps then. */
export const objections = {
  time: {
    am: '«ጊዜ የለኝም»\nጊዜ ለሁሉም አጭር ነው፤ አይከራከሩ። ይበሉ፦ «ገባኝ። በቀን ግማሽ ሰዓት ብቻ ቢወስድ ያዩት ነበር?» ከዚያ በመረጡት ሰዓት 15 ደቂቃ ብቻ ይጠይቁ።',
    en: '“I have no time”\nTime is short for everybody, so do not argue. Say: “I understand. If it took only half an hour a day, would you look at it?” Then ask for 15 minutes, at a time that they choose.',
    om: "“Yeroo hin qabu”\nYeroon hundaaf gabaabaadha, hin falmin. Jedhi: “Siif gala. Guyyaatti sa'aatii walakkaa qofa yoo fudhate ni ilaaltaa?” Achiis yeroo inni filatutti daqiiqaa 15 qofa gaafadhu.",
    ti: '«ግዜ የብለይን»\nግዜ ንኹሉ ሓጺር እዩ፤ ኣይትኻራኸሩ። በሉ፦ «ይርደኣኒ እዩ። ኣብ መዓልቲ ፍርቂ ሰዓት ጥራይ እንተዝወስድ ምረኣኹምዎ ዶ?» ድሕሪኡ ኣብ ዝመረጽዎ ሰዓት 15 ደቒቕ ጥራይ ሕተቱ።',
  },
  money: {
    am: '«ገንዘብ የለኝም»\nአይጫኑ፣ ተበድረው እንዲገቡም አይምከሩ። ይጠይቁ፦ «የሚያሳስብዎ መጠኑ ነው ወይስ ዋጋ እንዳለው ገና እርግጠኛ አይደሉም?» መጠኑ ከሆነ ትንሹን መጀመሪያ ያሳዩ ወይም ጊዜ ይስጡ፤ እርግጠኛ ካልሆኑ ገለፃውን አብራችሁ እንደገና እዩት።',
    en: '“I have no money”\nDo not press, and never advise anybody to borrow for it. Ask: “Is it the amount, or are you not sure yet that it is worth it?” If it is the amount, show the smallest beginning, or give it time; if they are not sure, look at the presentation again together.',
    om: "“Qarshii hin qabu”\nHin dhiibin, akka liqeeffatus hin gorsin. Gaafadhu: “Kan si yaaddessu hanga isaati moo gatii qabaachuu isaa ammallee hin mirkaneeffanne?” Hanga isaa yoo ta'e jalqaba xiqqaa agarsiisi yookaan yeroo kenni; yoo hin mirkaneeffanne dhiyeessicha waliin irra deebi'aa ilaalaa.",
    ti: '«ገንዘብ የብለይን»\nኣይትጽቀጡ፣ ተለቂሖም ክኣትዉ እውን ኣይትምከሩ። ሕተቱ፦ «ዘሻቕለኩም መጠኑ ድዩ ወይስ ዋጋ ከም ዘለዎ ገና ርግጸኛ ኣይኮንኩምን?» መጠኑ እንተኾይኑ ነቲ ዝነኣሰ መጀመርታ ኣርእዩ ወይ ግዜ ሃቡ፤ ርግጸኛ እንተዘይኮይኖም ነቲ መግለጺ ብሓባር እንደገና ርኣይዎ።',
  },
  pyramid: {
    am: '«ይህ ፒራሚድ ነው?»\nተገቢ ጥያቄ ነው፤ ያመስግኑ። ምን እንደሚሸጥ፣ በስንት እንደሚሸጥና ገቢው በትክክል ከየት እንደሚመጣ ያሳዩ። የኩባንያውን ወረቀቶች ይስጡና ራሳቸው እንዲያጣሩ ይፍቀዱ። ስለ ገቢ ቃል አይግቡ፤ የማያውቁትን ከሊደርዎ ጋር ይመልሱ።',
    en: '“Is this a pyramid scheme?”\nA fair question: say thank you for it. Show what is sold, at what price, and where exactly the income comes from. Give them the company’s papers, and let them check for themselves. Promise no income, and answer what you do not know together with your leader.',
    om: '“Kun piraamidii dhaa?”\nGaaffii sirriidha; galateeffadhu. Maaltu akka gurguramu, gatii meeqaan akka gurguramuufi galiin sirriitti eessaa akka dhufu agarsiisi. Waraqaalee dhaabbatichaa kenniitii ofii isaaniitii akka qulqulleessan hayyami. Galii waadaa hin galin; waan hin beekne hogganaa kee waliin deebisi.',
    ti: '«እዚ ፒራሚድ ድዩ?»\nቅኑዕ ሕቶ እዩ፤ ኣመስግኑ። እንታይ ከም ዝሽየጥ፣ ብክንደይ ከም ዝሽየጥን እቶት ብልክዕ ካበይ ከም ዝመጽእን ኣርእዩ። ወረቓቕቲ ትካል ሃቡ እሞ ባዕሎም ከጻርዩ ፍቐዱ። ብዛዕባ እቶት ቃል ኣይትእተዉ፤ ንዘይትፈልጥዎ ምስ መራሒኹም መልሱ።',
  },
  think: {
    am: '«ላስብበት»\nይበሉ፦ «በእርግጥ። ይበልጥ ማሰብ የሚፈልጉት ስለ ስራው፣ ስለ ወጪው ወይስ ስለ ጊዜው ነው?» ያንን አንድ ነጥብ ብቻ ይመልሱና በሁለት ቀን ውስጥ የምትነጋገሩበትን ሰዓት አሁኑኑ ይያዙ።',
    en: '“I must think about it”\nSay: “Of course. What do you want to think about most: the work, the cost or the time?” Answer that one point, and agree now on when you will talk again, within two days.',
    om: '“Itti yaaduun qaba”\nJedhi: “Dhuguma. Caalaatti kan itti yaaduu barbaaddu hojicha, baasii isaa moo yeroo isaati?” Qabxii sana qofa deebisiitii guyyaa lama keessatti yeroo irra deebitanii haasoftan ammuma qabadhaa.',
    ti: '«ክሓስበሉ»\nበሉ፦ «ብርግጽ። ዝያዳ ክትሓስቡሉ እትደልዩ ብዛዕባ ስራሕ፣ ወጻኢ ወይስ ግዜ እዩ?» ነታ ሓንቲ ነጥቢ ጥራይ መልሱ እሞ ኣብ ውሽጢ ክልተ መዓልቲ እትዘራረቡሉ ሰዓት ሕጂ ሓዙ።',
  },
  selling: {
    am: '«መሸጥ አልችልም»\nይጠይቁ፦ «በቅርቡ ስለ ጥሩ ምግብ ቤት ወይም ፊልም ለጓደኛዎ ነግረው ያውቃሉ?» «መጀመሪያ ላይ ይኸው ነው፦ ራስዎ የወደዱትን መንገር። ሌላውን አብረን እንማራለን፤ በመጀመሪያዎቹ ውይይቶች እኔም አብሬ እገኛለሁ።»',
    en: '“I cannot sell”\nAsk: “Have you told a friend about a good restaurant or film lately?” “That is all it is at first: telling what you like yourself. We learn the rest together, and I come along to the first talks.”',
    om: "“Gurguruu hin danda'u”\nGaafadhu: “Dhiyeenya kana mana nyaataa yookaan fiilmii gaarii hiriyaa keetti himteettaa?” “Jalqaba irratti kanuma: waan ofii jaallatte himuu. Kan hafe waliin baranna; haasaa jalqabaa irratti anis si waliin nan argama.”",
    ti: '«ምሻጥ ኣይክእልን»\nሕተቱ፦ «ኣብ ቀረባ ግዜ ብዛዕባ ጽቡቕ ቤት ምግቢ ወይ ፊልም ንዓርክኹም ነጊርኩም ዶ?» «ኣብ መጀመርታ እዚ እዩ፦ ባዕልኹም ዝፈተኹምዎ ምንጋር። ነቲ ካልእ ብሓባር ክንመሃሮ ኢና፤ ኣብተን ቀዳሞት ዕላላት ኣነ እውን ክርከብ እየ።»',
  },
  people: {
    am: '«ሰው አላውቅም»\nአብራችሁ ስልኩን ክፈቱ፦ «ትናንት ማን ደወለልዎ? ባለፈው በዓል ማንን አገኙ?» በ10 ደቂቃ አስር ስም ይገኛል። ገና ማንንም መጠየቅ የለባቸውም፤ መጻፍ ብቻ።',
    en: '“I know nobody”\nOpen the phone together: “Who called you yesterday? Whom did you meet at the last holiday?” Ten names come in ten minutes. Nobody has to be asked yet, only written down.',
    om: '“Nama hin beeku”\nBilbila waliin banaa: “Kaleessa eenyutu siif bilbile? Ayyaana darbe eenyuun argite?” Daqiiqaa 10 keessatti maqaan kudhan ni argama. Ammaaf eenyunuu gaafachuun hin barbaachisu, barreessuu qofa.',
    ti: '«ሰብ ኣይፈልጥን»\nነቲ ስልኪ ብሓባር ክፈቱ፦ «ትማሊ መን ደዊሉልኩም? ኣብ ዝሓለፈ በዓል ንመን ረኺብኩም?» ኣብ 10 ደቒቕ ዓሰርተ ስም ይርከብ። ገና ንዝኾነ ሰብ ምሕታት ኣየድልን፤ ምጽሓፍ ጥራይ።',
  },
  family: {
    am: '«ቤተሰቤ አይስማሙም»\nቤተሰቡ ሳያውቅ ምንም አይጀምሩ። ይበሉ፦ «መጠየቃቸው ትክክል ነው። ለሁለታችሁም በአንድ ላይ ላስረዳ፤ መቼ ቤት ናችሁ?» የገለፃውን ሊንክ አብረው እንዲያዩት ይላኩ።',
    en: '“My family is against it”\nNever go around the family. Say: “They are right to ask. May I explain it to you together? When are you both at home?” Send the presentation link, so that they can watch it together.',
    om: '“Maatiin koo hin deeggaru”\nMaatii bira hin darbin. Jedhi: “Gaafachuun isaanii sirriidha. Lachuu keessaniif waliin haa ibsu; yoom mana jirtu?” Akka waliin ilaalaniif liinkii dhiyeessaa ergi.',
    ti: '«ስድራይ ኣይሰማምዑን»\nስድራኦም ከይፈለጡ ዋላ ሓንቲ ኣይትጀምሩ። በሉ፦ «ምሕታቶም ቅኑዕ እዩ። ንኽልቴኹም ብሓባር ከረድእ፤ መዓስ ኣብ ገዛ ኣለኹም?» ብሓባር ክርእይዎ ሊንክ መግለጺ ስደዱ።',
  },
} satisfies Record<string, Words>;

/** The titles of the tasks that the coach adds, and what stands below them. */
export const tasks = {
  call: { am: 'ለ{name} ደውል', en: 'Call {name}', om: 'Bilbili: {name}', ti: 'ን{name} ደውል' },
  member: {
    am: 'ሪፖርታቸው ወይም ስራቸው ቆሟል። ምን እንደሚረዳቸው ይጠይቁ።',
    en: 'Their reports or their work have stopped. Ask what would help.',
    om: 'Gabaasni yookaan hojiin isaanii dhaabbateera. Maaltu akka gargaaru gaafadhu.',
    ti: 'ሪፖርቶም ወይ ስርሖም ደው ኢሉ ኣሎ። እንታይ ከም ዝሕግዞም ሕተቱ።',
  },
  goal: {
    am: 'የሳምንቱን ግብ አስቀምጥ',
    en: 'Set a goal for this week',
    om: "Kaayyoo torban kanaa kaa'i",
    ti: 'ናይዚ ሰሙን ዕላማ ኣቐምጥ',
  },
  lesson: { am: 'ትምህርት፦ {lesson}', en: 'Lesson: {lesson}', om: 'Barnoota: {lesson}', ti: 'ትምህርቲ፦ {lesson}' },
  lessonWhy: {
    am: 'ቀጣዩ ትምህርትዎ ተከፍቷል።',
    en: 'Your next lesson is open.',
    om: 'Barnoonni kee itti aanu banameera.',
    ti: 'ዝቕጽል ትምህርትኹም ተኸፊቱ።',
  },
  names: {
    am: 'ሁለት አዲስ ፕሮስፔክት መዝግብ',
    en: 'Add two new prospects',
    om: 'Prospect haaraa lama galmeessi',
    ti: 'ክልተ ሓድሽ ፕሮስፔክት መዝግብ',
  },
} satisfies Record<string, Words>;

/** What to practise after having asked about it. */
export const practice = {
  objections: {
    am: 'ለአንድ ተቃውሞ የሚሰጡትን መልስ ከሊደርዎ ጋር ይለማመዱ',
    en: 'Practise your answer to one objection with your leader',
    om: 'Deebii mormii tokkoof qabdu hogganaa kee waliin shaakali',
    ti: 'ንሓደ ተቓውሞ መልስኹም ምስ መራሒኹም ተለማመዱ',
  },
  scripts: {
    am: 'የራስዎን የጥሪ ስክሪፕት ይጻፉና ጮክ ብለው ያንብቡ',
    en: 'Write your own script for a call, and read it aloud',
    om: 'Iskiriiptii bilbilaa mataa keetii barreessiitii sagalee ol kaasii dubbisi',
    ti: 'ናይ ገዛእ ርእስኹም ስክሪፕት ጻውዒት ጽሓፉ እሞ ዓው ኢልኩም ኣንብቡ',
  },
  closing: {
    am: 'አንድ ሰው ለመጀመር ምን እንደጎደለው ጠይቅ',
    en: 'Ask one prospect what is still missing to begin',
    om: "Prospect tokko jalqabuuf maaltu akka hir'atu gaafadhu",
    ti: 'ንሓደ ፕሮስፔክት ንምጅማር እንታይ ከም ዝጎደሎ ሕተት',
  },
  time: {
    am: 'ለጥሪ ብቻ የ45 ደቂቃ ሰዓት ምረጥ',
    en: 'Choose 45 minutes of the day for calls alone',
    om: 'Guyyaa keessaa daqiiqaa 45 bilbila qofaaf filadhu',
    ti: 'ንጻውዒት ጥራይ 45 ደቒቕ ምረጽ',
  },
} satisfies Record<string, Words>;
