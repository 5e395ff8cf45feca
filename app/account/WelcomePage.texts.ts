import { textTable } from '../core/language';

const same = (text: string) => ({ am: text, en: text, om: text, ti: text });

export const welcomeText = textTable({
  eyebrow: {
    am: 'በ AI የተደገፈ የንግድ ኔትወርክ',
    en: 'AI-POWERED BUSINESS NETWORK',
    om: "NETWORK DALDALA AI'N",
    ti: 'ብ AI ዝተደገፈ ኔትወርክ ንግዲ',
  },
  title: same('Quorvella Pro'),
  subtitle: {
    am: 'ዲጂታል የንግድ ስርዓት',
    en: 'Digital Business Operating System',
    om: 'SISTEMA DALDALA DIJITAALAA',
    ti: 'ዲጂታል ስርዓት ንግዲ',
  },
  description: {
    am: 'መሪዎች እና IBOዎች ኔትወርካቸውን ለማደራጀት፣ ፕሮስፔክቶችን ለማስተዳደር፣ የዕለት እንቅስቃሴ ለመገንባት፣ ስልጠና ለማግኘት እና በሚለካ የስራ ፍሰት ለማደግ አንድ የተደራጀ መድረክ።',
    en: 'One structured platform for Leaders and IBOs to organize their network, manage prospects, build daily activity, access training, and grow with measurable workflows.',
    om: "Waltajjii qindaawaa hoggantoota fi IBO'wwaniif network isaanii qindeessuuf, prospectoota bulchuuf, sochii guyyaa ijaaruuf, leenjii argachuuf fi adeemsa hojii safaramaa ta'een guddisuuf.",
    ti: 'መራሕትን IBOታትን ኔትወርኮም ንምድራው፣ ፕሮስፔክታት ንምሕዳር፣ መዓልታዊ ንጥፈት ንምህናጽ፣ ስልጠና ንምርካብን ብዝልከ ፍሰት ስራሕ ንምዕባይን ዝኸውን ሓደ ዝተዳረገ መድረኽ።',
  },
  becomeMember: { am: 'አባል ይሁኑ', en: 'Become a Member', om: "Miseensa Ta'i", ti: 'ኣባል ኩን' },
  signIn: { am: 'ይግቡ', en: 'Sign In', om: 'Seeni', ti: 'እቶ' },
  feature1Title: {
    am: 'የመሪ ወርክስፔስ',
    en: 'Leader Workspace',
    om: 'Waltajjii Hogganaa',
    ti: 'ወርክስፔስ መራሒ',
  },
  feature1Body: {
    am: 'የራስዎን ኔትወርክ፣ የIBO ማመልከቻዎች፣ ፕሮስፔክቶች፣ ክትትሎች፣ እንቅስቃሴዎች፣ ሪፖርቶች እና የንግድ ስራዎች ያስተዳድሩ።',
    en: 'Manage your own network, IBO applications, prospects, follow-ups, activities, reports and business operations.',
    om: 'Network kee, iyyannoo IBO, prospectoota, hordoffii, sochii, gabaasa fi hojii daldalaa bulchi.',
    ti: 'ናይ ርእስኻ ኔትወርክ፣ ማመልከቻታት IBO፣ ፕሮስፔክታት፣ ክትትላት፣ ንጥፈታት፣ ሪፖርታትን ስራሕ ንግድን ኣማሓድር።',
  },
  feature2Title: { am: 'የ IBO ወርክስፔስ', en: 'IBO Workspace', om: 'Waltajjii IBO', ti: 'ወርክስፔስ IBO' },
  feature2Body: {
    am: 'ለተፈቀዱ IBOዎች ለዕለታዊ ስራ፣ ፕሮስፔክቶች፣ ክትትሎች፣ እንቅስቃሴዎች እና ስልጠና ያተኮረ አካባቢ ይስጧቸው።',
    en: 'Give approved IBOs a focused environment for daily work, prospects, follow-ups, activities and training.',
    om: "IBO'wwan mirkanaa'aniif hojii guyyaa, prospectoota, hordoffii, sochii fi leenjii irratti xiyyeeffate kenni.",
    ti: 'ንዝተፈቕዱ IBOታት ንመዓልታዊ ስራሕ፣ ፕሮስፔክታት፣ ክትትላት፣ ንጥፈታትን ስልጠናን ዝተወሰነ ሃዋህው ሃቦም።',
  },
  feature3Title: same('AI Tessaryn'),
  feature3Body: {
    am: 'የንግድ መሳሪያዎችን፣ ይዘቶችን፣ ስልጠናን እና የኔትወርክ እንቅስቃሴን ወደ አንድ ወጥ የአሰራር ልምድ ያምጡ።',
    en: 'Bring business tools, content, training and network activity into one consistent operating experience.',
    om: 'Meeshaalee daldalaa, qabiyyee, leenjii fi sochii network gara muuxannoo tokkotti fidi.',
    ti: 'መሳርሒታት ንግዲ፣ ትሕዝቶታት፣ ስልጠናን ንጥፈት ኔትወርክን ናብ ሓደ ወጥ ተሞክሮ ኣምጽእ።',
  },
});
