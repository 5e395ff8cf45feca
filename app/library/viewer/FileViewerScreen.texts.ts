/*
 * Holds the words of the file viewer in am, en, om and ti. Several belong together: not_played is
 * a title explained by not_played_text, and not_opened is explained by unread or by the error of
 * the loading. The words for a page and for YouTube come as a text with its button, and the screen
 * picks one of the two pairs by the link. `cancelled` is thrown as an error by the state when a
 * download ends with neither content nor an error, and so appears under not_opened.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * A place in braces must keep its name in each language, since the screen fills it by that name.
 * With n as 10 the English too_large says "> 10 MB". In `unshown` the dot belongs to the text, so
 * ext comes without one: zip gives ".zip", and a file without an extension gives ".?".
 */
export const viewerText = textTable({
  save: shared.saveToPhone,
  other_app: shared.openElsewhere,
  again: shared.tryAgain,
  stop: shared.cancel,
  speed: shared.speed,
  not_played: {
    am: 'በአፑ ውስጥ መጫወት አልቻለም',
    en: 'The app could not play this',
    om: 'Appichi kana taphachiisuu hin dandeenye',
    ti: 'እቲ ኣፕ ነዚ ከጻውቶ ኣይከኣለን',
  },
  not_played_text: {
    am: 'ኢንተርኔትዎን ያረጋግጡ። አንዳንድ ቪድዮዎች (ለምሳሌ የiPhone .MOV) በአፑ ማጫወቻ አይሰሩም፤ በስልክዎ ማጫወቻ ይክፈቷቸው።',
    en: 'Check your internet. Some videos, such as .MOV from an iPhone, do not play here: open them in your phone’s own player.',
    om: 'Interneetii kee ilaali. Viidiyoowwan tokko tokko (fakkeenyaaf .MOV kan iPhone) asitti hin taphatan: taphachiiftuu bilbila keetiitiin bani.',
    ti: 'ኢንተርነትኩም ኣረጋግጹ። ገለ ቪድዮታት (ንኣብነት ናይ iPhone .MOV) ኣብዚ ኣይጻወቱን፤ ብመጻወቲ ስልክኹም ክፈትዎም።',
  },
  not_opened: {
    am: 'ፋይሉን መክፈት አልተቻለም',
    en: 'The file could not be opened',
    om: "Faayilicha banuun hin danda'amne",
    ti: 'ነቲ ፋይል ምኽፋት ኣይተኻእለን',
  },
  unread: {
    am: 'አፑ ይህን ፋይል ማንበብ አልቻለም፤ ተበላሽቶ ሊሆን ይችላል።',
    en: 'The app could not read this file. It may be damaged.',
    om: "Appichi faayilii kana dubbisuu hin dandeenye. Miidhamee ta'uu danda'a.",
    ti: 'እቲ ኣፕ ነዚ ፋይል ከንብቦ ኣይከኣለን፤ ተበላሽዩ ክኸውን ይኽእል።',
  },
  cancelled: {
    am: 'ማውረዱ ተቋርጧል።',
    en: 'The download was cancelled.',
    om: 'Buusuun addaan citeera.',
    ti: 'እቲ ምውራድ ተቋሪጹ።',
  },
  unshown: {
    am: 'ይህ የፋይል አይነት (.{ext}) በአፑ ውስጥ አይታይም። በስልክዎ ሌላ አፕ ይክፈቱት።',
    en: 'The app does not show this kind of file (.{ext}). Open it in another app on your phone.',
    om: 'Appichi gosa faayilii kana (.{ext}) hin agarsiisu. Appii biraa bilbila kee irra jiruun bani.',
    ti: 'እዚ ዓይነት ፋይል (.{ext}) ኣብቲ ኣፕ ኣይረአን። ኣብ ስልክኹም ብዘሎ ካልእ ኣፕ ክፈትዎ።',
  },
  too_large: {
    am: 'ፋይሉ በአፑ ውስጥ ለመታየት በጣም ትልቅ ነው (> {n} MB)። በሌላ አፕ ይክፈቱት።',
    en: 'The file is too large for the app to show (> {n} MB). Open it in another app.',
    om: "Faayilichi appii keessatti mul'achuuf baay'ee guddaadha (> {n} MB). Appii biraatiin bani.",
    ti: 'እቲ ፋይል ኣብቲ ኣፕ ንክረአ ኣዝዩ ዓቢ እዩ (> {n} MB)። ብኻልእ ኣፕ ክፈትዎ።',
  },
  page_text: {
    am: 'በብሮውዘር ውስጥ ይከፈታል።',
    en: 'It opens in your browser.',
    om: 'Biraawzarii keessatti banama.',
    ti: 'ኣብ ብራውዘር ይኽፈት።',
  },
  page_open: shared.openPage,
  youtube_text: {
    am: 'በYouTube ውስጥ ይከፈታል።',
    en: 'It opens in YouTube.',
    om: 'YouTube keessatti banama.',
    ti: 'ኣብ YouTube ይኽፈት።',
  },
  youtube_open: shared.openInYouTube,
  empty: { am: '(ባዶ ፋይል)', en: '(Empty file)', om: '(Faayilii duwwaa)', ti: '(ባዶ ፋይል)' },
  long: {
    am: '… (ፋይሉ ረጅም ነው — ሙሉውን ለማየት በሌላ አፕ ይክፈቱት)',
    en: '… (The file is long: open it in another app to see all of it)',
    om: '… (Faayilichi dheeraadha: guutuu isaa ilaaluuf appii biraatiin bani)',
    ti: '… (እቲ ፋይል ነዊሕ እዩ፤ ምሉእ ንምርኣይ ብኻልእ ኣፕ ክፈትዎ)',
  },
  more_rows: { am: 'ተጨማሪ ረድፎች', en: 'More rows', om: 'Sararoota dabalataa', ti: 'ተወሳኺ መስርዓት' },
});
