/*
 * Holds the words of the permissions sheet and its sound test in four languages, looked up by key
 * through `permissionsText`. Some keys are not written out where they are used: the sheet takes
 * the label of each row by the permission's own key from `permissionKeys`. The state uses the
 * `snd_` words for the titles and the body of the test notifications, and for the messages around
 * them. Several texts are joined with others or describe what the code does, so a change here has
 * to be checked against the sheet and its state.
 */
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

/**
 * Every key in `permissionKeys` needs an entry of the same name here, or its row has no label.
 * `on` carries no tick, because the row draws an icon beside it and the button puts its own tick
 * in front; `done` stands alone and brings its tick along. `snd_denied` ends in a colon since
 * `snd_where` follows it on the next line, and `snd_where` is also shown by itself. The 3 in
 * `snd_testing` is the number of notifications that the test sends, and `snd_body` is the body of
 * all three, so it must suit a message, a call and an alarm alike.
 */
export const permissionsText = textTable({
  title: { am: '🔐 ፈቃዶች', en: '🔐 Permissions', om: '🔐 Hayyamoota', ti: '🔐 ፍቓዳት' },
  sub: {
    am: 'ደወሎቹና ማሳወቂያዎቹ ሳይቋረጡ እንዲደርሱዎት',
    en: 'So rings and notifications always reach you',
    om: "Yaadachiisni fi beeksisni yeroo hunda akka si ga'uuf",
    ti: 'መዘኻኸርታትን መፍለጢታትን ኩሉ ግዜ ምእንቲ ክበጽሑኹም',
  },
  all: { am: '✅ ሁሉንም ፍቀድ', en: '✅ Allow all', om: '✅ Hunda hayyami', ti: '✅ ኩሉ ፍቐድ' },
  done: { am: '✅ ሁሉም ተፈቅዷል', en: '✅ All allowed', om: '✅ Hundi hayyamameera', ti: '✅ ኩሉ ተፈቒዱ' },
  later: shared.later,
  notification: { am: '🔔 ማሳወቂያ', en: '🔔 Notifications', om: '🔔 Beeksisa', ti: '🔔 መፍለጢ' },
  alarm: {
    am: '⏰ ትክክለኛ ሰዓት ደወል',
    en: '⏰ Exact-time alarms',
    om: "⏰ Alaarmii sa'aatii sirrii",
    ti: '⏰ ኣላርም ብልክዕ ሰዓት',
  },
  battery: {
    am: '🔋 ባትሪ ቆጣቢው እንዳያቆመው',
    en: '🔋 Not stopped by battery saver',
    om: '🔋 Qusataan baatirii akka hin dhaabne',
    ti: '🔋 ቆጣቢ ባትሪ ከየቋርጾ',
  },
  camera: { am: '📷 ካሜራ', en: '📷 Camera', om: '📷 Kaameraa', ti: '📷 ካሜራ' },
  mic: { am: '🎙️ ማይክ (ድምፅ መቅጃ)', en: '🎙️ Microphone', om: '🎙️ Maayikii', ti: '🎙️ ማይክ' },
  on: { am: 'ተፈቅዷል', en: 'Allowed', om: 'Hayyamameera', ti: 'ተፈቒዱ' },
  off: { am: 'አልተፈቀደም', en: 'Not allowed', om: 'Hin hayyamamne', ti: 'ኣይተፈቕደን' },
  unknown: { am: 'አይታወቅም', en: 'Unknown', om: 'Hin beekamu', ti: 'ኣይፍለጥን' },
  prompt: {
    am: 'የዕለት ሪፖርትና የTo-Do ደወሎች፣ መልእክቶችና ማሳወቂያዎች እንዲደርሱዎት ሁሉንም በአንድ ጊዜ ይፍቀዱ። ስልክዎ ለእያንዳንዱ «ፍቀድ» ብሎ ይጠይቃል።',
    en: 'Allow everything at once so daily-report and to-do rings, messages and notifications reach you. Your phone will ask "Allow" for each.',
    om: "Yaadachiisni gabaasa guyyaa fi To-Do, ergaawwan fi beeksisoonni akka si ga'aniif hunda al tokkotti hayyami. Bilbilli kee tokkoo tokkoof “Hayyami” jedhee si gaafata.",
    ti: 'መዘኻኸሪ ዕለታዊ ሪፖርትን To-Doን፣ መልእኽትታትን መፍለጢታትን ምእንቲ ክበጽሑኹም ንኹሉ ብሓንሳብ ፍቐዱ። ስልክኹም ንነፍሲ ወከፍ «ፍቐድ» ኢሉ ክሓትት እዩ።',
  },
  still: {
    am: 'አንዳንዱ ገና አልተፈቀደም — ቁልፉን ዳግም ይንኩ ወይም ከስልኩ ቅንብር ይፍቀዱ።',
    en: 'Some are still not allowed — tap the button again or allow them in phone settings.',
    om: "Tokko tokko ammallee hin hayyamamne — irra deebi'ii tuqi yookaan qindaa'ina bilbilaa keessaa hayyami.",
    ti: 'ገሊኡ ገና ኣይተፈቕደን — ደጊምኩም ጠውቑ ወይ ካብ ቅጥዕታት ስልኪ ፍቐዱ።',
  },
  snd_test: {
    am: '🔊 ድምፅ ሞክር (መልእክት · ጥሪ · አላርም)',
    en: '🔊 Test sounds (message · call · alarm)',
    om: '🔊 Sagalee yaali (ergaa · bilbila · alaarmii)',
    ti: '🔊 ድምጺ ፈትን (መልእኽቲ · ጻውዒት · ኣላርም)',
  },
  snd_testing: {
    am: '🔊 3 ሙከራዎች እየመጡ ነው — ያዳምጡ…',
    en: '🔊 3 tests are coming — listen…',
    om: '🔊 Yaaliin 3 dhufaa jira — dhaggeeffadhu…',
    ti: '🔊 3 ፈተነ ይመጽእ ኣሎ — ስምዑ…',
  },
  snd_denied: {
    am: 'ማሳወቂያ ስላልተፈቀደ ምንም አይደውልም። እዚህ ይፍቀዱ፦',
    en: 'Nothing rings, because notifications are not allowed. Allow them here:',
    om: "Beeksisni waan hin hayyamamneef wanti dhagaa'amu hin jiru. Asitti hayyami:",
    ti: 'መፍለጢ ስለ ዘይተፈቕደ ዋላ ሓንቲ ኣይትድውልን። ኣብዚ ፍቐዱ፦',
  },
  snd_msg: {
    am: '💬 የመልእክት ድምፅ ሙከራ',
    en: '💬 Message sound test',
    om: '💬 Yaalii sagalee ergaa',
    ti: '💬 ፈተነ ድምጺ መልእኽቲ',
  },
  snd_call: {
    am: '📞 የጥሪ ደወል ሙከራ',
    en: '📞 Call ring test',
    om: '📞 Yaalii sagalee bilbilaa',
    ti: '📞 ፈተነ ድምጺ ጻውዒት',
  },
  snd_alarm: { am: '⏰ የአላርም ሙከራ', en: '⏰ Alarm test', om: '⏰ Yaalii alaarmii', ti: '⏰ ፈተነ ኣላርም' },
  snd_body: {
    am: 'ይህ ሙከራ ነው — ድምፅ ሰምተዋል?',
    en: 'This is a test — did you hear a sound?',
    om: 'Kun yaalii dha — sagalee dhageessee?',
    ti: 'እዚ ፈተነ እዩ — ድምጺ ሰሚዕኩም ዶ?',
  },
  snd_tip: {
    am: 'ስልኩ ንዝረት ወይም ድምፅ አልባ ላይ ከሆነ መልእክትና ጥሪ እንደማንኛውም አፕ ንዝረት ብቻ ያሰማሉ — አላርሙ ግን ይደውላል። ሙከራው ድምፅ ከሌለው፦ የስልኩ Settings → Apps → Quorvella Pro → Notifications → እያንዳንዱን ምድብ «Sound» ላይ ያድርጉ።',
    en: 'If the phone is on vibrate or silent, messages and calls only vibrate like any app — the alarm still rings. If the test is silent: phone Settings → Apps → Quorvella Pro → Notifications → set each category to «Sound».',
    om: "Bilbilli kee yoo hollannaa yookaan cal'isa irra jiraate, ergaa fi bilbilli akka appii kamiiyyuu hollannaa qofa kennu — alaarmiin garuu ni dhagaa'ama. Yaaliin yoo sagalee hin qabaanne: Settings → Apps → Quorvella Pro → Notifications → gosa hunda “Sound” irra kaa'i.",
    ti: 'ስልኪ ኣብ ንዝረት ወይ ስቕታ እንተኾይኑ መልእኽትን ጻውዒትን ከም ዝኾነ ኣፕ ንዝረት ጥራይ ኣለዎም — ኣላርም ግና ይድውል። እቲ ፈተነ ድምጺ እንተዘይብሉ፦ Settings → Apps → Quorvella Pro → Notifications → ንነፍሲ ወከፍ ምድብ ኣብ «Sound» ግበሩ።',
  },
  snd_settings: {
    am: '⚙️ የአፑ የማሳወቂያ ቅንብር',
    en: '⚙️ App notification settings',
    om: "⚙️ Qindaa'ina beeksisa appichaa",
    ti: '⚙️ ቅጥዕታት መፍለጢ ናይዚ ኣፕ',
  },
  /** Where a browser does not let the app open them. */
  snd_where: {
    am: 'በብራውዘሩ ሜኑ ውስጥ፦ Settings → Site settings → Notifications',
    en: "In the browser's menu: Settings → Site settings → Notifications",
    om: 'Menuu biraawzarii keessatti: Settings → Site settings → Notifications',
    ti: 'ኣብ ሜኑ ናይቲ ብራውዘር፦ Settings → Site settings → Notifications',
  },
});
