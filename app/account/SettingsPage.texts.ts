/*
 * Holds the texts of the settings page in four languages, along with each language's own name.
 * `settingsText` takes a key and, where a text has a placeholder, the values to fill in. Some
 * entries are taken whole from the shared words, while others spread a shared entry and replace
 * just its Amharic. `SettingsPageState` draws its errors, confirmations and the labels of the name
 * sheet from here.
 */
import { agreementsTitle } from '../../common/account/agreements';
import * as shared from '../../common/sharedWords';
import type { Language } from '../../common/words';
import { textTable } from '../core/language';

/** Each language in itself. */
export const languageNames: Record<Language, string> = {
  am: 'አማርኛ',
  en: 'English',
  ti: 'ትግርኛ',
  om: 'Afaan Oromoo',
};

/**
 * Where a shared entry is spread, `am` has to come after it; placed before, the shared Amharic
 * would overwrite it. `{language}` must stay in all four versions of `languageDone`:
 * `chooseLanguage` fills it from `languageNames`, so `en` reads "Language changed to English". In
 * Oromo the ending `tti` joins the name without a space. The 3 in `handleShort` repeats the limit
 * checked in `changeHandle`, and the two must change together. The 8 in `passwordNew` is likewise
 * plain text, while the check itself is made by `newPasswordProblem`.
 */
export const settingsText = textTable({
  title: { am: 'ቅንብር', en: 'Operations Hub', om: "Qindaa'ina", ti: 'ቅጥዕታት' },
  subtitle: {
    am: 'አካውንት · ቋንቋ · ማሳወቂያ',
    en: 'SYSTEM CONFIGURATION',
    om: 'Herrega · afaan · beeksisa',
    ti: 'ኣካውንት · ቋንቋ · መፍለጢ',
  },
  nameTitle: { am: 'ስም ቀይር', en: 'Edit name', om: 'Maqaa jijjiiri', ti: 'ስም ቀይር' },
  nameHint: {
    am: 'ሙሉ ስምዎን ያስገቡ',
    en: 'Enter your full name',
    om: 'Maqaa kee guutuu galchi',
    ti: 'ምሉእ ስምኩም ኣእትዉ',
  },
  nameDone: {
    am: '✓ ስም በተሳካ ሁኔታ ተቀይሯል!',
    en: '✓ Your name was changed!',
    om: '✓ Maqaan kee jijjiirameera!',
    ti: '✓ ስምኩም ተቐዪሩ!',
  },
  agreements: agreementsTitle,
  cancel: { ...shared.cancel, am: 'ሰርዝ' },
  save: shared.save,

  language: { ...shared.language, am: 'ቋንቋ (Language)' },
  languageChoose: {
    am: 'የመተግበሪያውን ቋንቋ ይምረጡ',
    en: "Choose the app's language",
    om: 'Afaan appichaa filadhu',
    ti: 'ቋንቋ ናይዚ ኣፕ ምረጹ',
  },
  languageWhat: {
    am: 'በመተግበሪያው ውስጥ ያሉ ጽሑፎች በሙሉ በተመረጠው ቋንቋ ይታያሉ።',
    en: 'All texts of the app appear in the language you choose.',
    om: "Barreeffamni appicha keessa jiru hundi afaan filatteen mul'ata.",
    ti: 'ኩሉ ጽሑፋት ናይዚ ኣፕ በቲ ዝመረጽኩምዎ ቋንቋ ይርአ።',
  },
  languageDone: {
    am: '✓ ቋንቋ ወደ {language} ተቀይሯል',
    en: '✓ Language changed to {language}',
    om: '✓ Afaan gara {language}tti jijjiirameera',
    ti: '✓ ቋንቋ ናብ {language} ተቐዪሩ',
  },

  handle: {
    am: 'የሊንክ መለያ ቅንብር',
    en: 'Link handle',
    om: 'Maqaa liinkii',
    ti: 'መለለዪ ሊንክ',
  },
  handleWhat: {
    am: 'የሪፈራል እና ማስተዋወቂያ ሊንክ መለያ',
    en: 'The handle of your referral and promotion links',
    om: 'Maqaa liinkii riferaalaa fi beeksisaa keetii',
    ti: 'መለለዪ ናይ ሪፈራልን መፋለጥን ሊንክታትኩም',
  },
  handleWhy: {
    am: 'በቀላሉ የሚታወስና የራስዎ ስም ያለበት አጭር መለያ እዚህ ያዘጋጁ።',
    en: 'Set a short handle here that is easy to remember and carries your name.',
    om: 'Maqaa gabaabaa salphaatti yaadatamuu fi maqaa kee qabu asitti qopheessi.',
    ti: 'ብቐሊሉ ዝዝከርን ስምኩም ዝሓዘን ሓጺር መለለዪ ኣብዚ ኣዳልዉ።',
  },
  handleNow: { am: 'የአሁኑ መለያ ስም', en: 'Current handle', om: 'Maqaa liinkii ammaa', ti: 'ናይ ሕጂ መለለዪ' },
  handleChange: { ...shared.change, am: 'መለያ ቀይር' },
  handleShort: {
    am: 'ቢያንስ 3 ቁምፊዎች ያስፈልጋሉ',
    en: 'At least 3 characters',
    om: 'Yoo xiqqaate qubee 3 barbaachisa',
    ti: 'እንተወሓደ 3 ፊደላት የድሊ',
  },
  handleDone: {
    am: '✓ ሊንኩ በተሳካ ሁኔታ ተቀይሯል!',
    en: '✓ Your link was changed!',
    om: '✓ Liinkiin kee jijjiirameera!',
    ti: '✓ ሊንክኩም ተቐዪሩ!',
  },
  handleFailed: {
    am: '⚠️ ሊንኩን ማስቀመጥ አልተቻለም',
    en: '⚠️ Could not save the link',
    om: "⚠️ Liinkii olkaa'uu hin dandeenye",
    ti: '⚠️ ሊንክ ምዕቃብ ኣይተኻእለን',
  },

  password: { ...shared.password, am: 'የይለፍ ቃል ማስተካከያ' },
  passwordChange: { am: 'የይለፍ ቃል ይቀይሩ', en: 'Change your password', om: 'Jecha darbii jijjiiri', ti: 'መሕለፊ ቃል ቀይሩ' },
  passwordWhat: {
    am: 'ለደህንነት ሲባል የይለፍ ቃል ሲቀይሩ ሁሉም መሣሪያዎች ይወጣሉ።',
    en: 'For your safety, changing the password signs out every device.',
    om: 'Nageenya keetiif, jecha darbii yoo jijjiirte meeshaalee hunda irraa ni baata.',
    ti: 'ንድሕነት ክበሃል መሕለፊ ቃል ምስ ቀየርኩም ካብ ኩሎም ስልክታት ትወጹ።',
  },
  passwordCurrent: {
    am: 'የአሁኑ የይለፍ ቃል',
    en: 'Current password',
    om: 'Jecha darbii ammaa',
    ti: 'ናይ ሕጂ መሕለፊ ቃል',
  },
  passwordNew: {
    am: 'አዲስ የይለፍ ቃል (ቢያንስ 8)',
    en: 'New password (at least 8)',
    om: 'Jecha darbii haaraa (yoo xiqqaate 8)',
    ti: 'ሓድሽ መሕለፊ ቃል (እንተወሓደ 8)',
  },
  passwordConfirm: {
    am: 'አዲስ የይለፍ ቃል ያረጋግጡ',
    en: 'Confirm the new password',
    om: 'Jecha darbii haaraa mirkaneessi',
    ti: 'ሓድሽ መሕለፊ ቃል ኣረጋግጹ',
  },
  passwordSave: shared.CHANGE,
  passwordDone: {
    am: '✓ የይለፍ ቃል ተቀይሯል! እንደገና ይግቡ።',
    en: '✓ Password changed! Please sign in again.',
    om: "✓ Jechi darbii jijjiirameera! Irra deebi'ii seeni.",
    ti: '✓ መሕለፊ ቃል ተቐዪሩ! እንደገና እተዉ።',
  },
  passwordMissing: {
    am: 'ሁሉንም መስኮች ይሙሉ!',
    en: 'Fill in every field!',
    om: 'Bakka hunda guuti!',
    ti: 'ኩሉ መስክታት ምልኡ!',
  },
  passwordsDiffer: {
    am: 'አዲሱ የይለፍ ቃል አይመሳሰልም!',
    en: 'The new passwords are not the same!',
    om: 'Jechoonni darbii haaraan wal hin fakkaatan!',
    ti: 'እቶም ሓደስቲ መሕለፊ ቃላት ኣይመሳሰሉን!',
  },

  live: {
    am: 'የቀጥታ ስርጭት ማሳወቂያዎች',
    en: 'Live broadcast notifications',
    om: 'Beeksisa tamsaasa kallattii',
    ti: 'መፍለጢታት ቀጥታዊ ፈነወ',
  },
  liveOn: {
    am: 'ክፍት ነው — ማሳወቂያዎች ይመጣሉ',
    en: 'On — notifications come',
    om: 'Banaadha — beeksisni ni dhufa',
    ti: 'ክፉት እዩ — መፍለጢታት ይመጹ',
  },
  liveOff: {
    am: 'ተዘግቷል — ማሳወቂያዎች አይመጡም',
    en: 'Off — no notifications come',
    om: 'Cufaadha — beeksisni hin dhufu',
    ti: 'ተዓጽዩ — መፍለጢታት ኣይመጹን',
  },

  alerts: { am: 'ማሳወቂያዎች', en: 'NEURAL INTERFACE', om: 'BEEKSISOOTA', ti: 'መፍለጢታት' },
  voice: { am: 'በድምፅ ማሳወቅ', en: 'Voice Protocol', om: 'Sagaleen beeksisuu', ti: 'ብድምጺ ምፍላጥ' },
  voiceOn: {
    am: 'ማሳወቂያዎች በድምፅ ይነበባሉ',
    en: 'AI Spoken Notifications ON',
    om: 'Beeksisni sagaleen ni dubbifama',
    ti: 'መፍለጢታት ብድምጺ ይንበቡ',
  },
  voiceOff: {
    am: 'ማሳወቂያዎች በድምፅ አይነበቡም',
    en: 'AI Spoken Notifications OFF',
    om: 'Beeksisni sagaleen hin dubbifamu',
    ti: 'መፍለጢታት ብድምጺ ኣይንበቡን',
  },
  safety: { am: 'ደህንነት', en: 'SECURITY & PRIVACY', om: 'NAGEENYA', ti: 'ድሕነት' },
  important: { am: 'አስፈላጊ ማሳወቂያዎች', en: 'Tactical Alerts', om: 'Beeksisoota barbaachisoo', ti: 'ኣገደስቲ መፍለጢታት' },
  always: { am: 'ሁልጊዜ ክፍት', en: 'ALWAYS ON', om: 'YEROO HUNDA', ti: 'ኩሉ ግዜ ክፉት' },

  logout: { am: 'ውጣ', en: 'AUTHORIZE LOGOUT', om: "BA'I", ti: 'ውጻእ' },
  logoutTitle: { am: 'ውጣ?', en: 'Log out?', om: "Ba'uu?", ti: 'ክትወጹ ዶ?' },
  logoutWhat: {
    am: 'እርግጠኛ ነዎት ከመለያዎ መውጣት ይፈልጋሉ?',
    en: 'Are you sure you want to log out of your account?',
    om: "Herrega kee keessaa ba'uu akka barbaaddu mirkanaa'aadhaa?",
    ti: 'ካብ ኣካውንትኩም ክትወጹ ርግጸኛ ዲኹም?',
  },
  logoutYes: { am: 'አዎ ውጣ', en: 'Yes, log out', om: "Eeyyee, ba'i", ti: 'እወ፣ ውጻእ' },
});
