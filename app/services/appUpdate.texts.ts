import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

export const updateText = textTable({
  title: { am: '🆕 አዲስ ስሪት', en: '🆕 New version', om: "🆕 Fooyya'insa haaraa", ti: '🆕 ሓድሽ ስሪት' },
  force_title: {
    am: '⛔ ማዘመን ያስፈልጋል',
    en: '⛔ Update required',
    om: '⛔ Haaromsuun barbaachisa',
    ti: '⛔ ምሕዳስ የድሊ',
  },
  now: { am: 'አሁን አዘምን', en: 'Update now', om: 'Amma haaromsi', ti: 'ሕጂ ሐድስ' },
  later: shared.later,
  force_sub: {
    am: 'ይህ ስሪት ከእንግዲህ አይሰራም። ለመቀጠል እባክዎ ያዘምኑ።',
    en: 'This version no longer works. Please update to continue.',
    om: "Fooyya'insi kun hin hojjetu. Itti fufuuf haaromsi.",
    ti: 'እዚ ስሪት ደጊም ኣይሰርሕን። ንምቕጻል ሐድሱ።',
  },
  new: { am: 'ምን አዲስ ነገር አለ', en: "What's new", om: 'Maaltu haaraa', ti: 'እንታይ ሓድሽ ኣሎ' },
  current: { am: 'የአሁኑ', en: 'Current', om: 'Ammaa', ti: 'ናይ ሕጂ' },
  downloading: shared.downloading,
  install: { am: 'ጫን', en: 'Install', om: "Fe'i", ti: 'ጽዓን' },
  failed: {
    am: 'ማውረድ አልተሳካም — እንደገና ይሞክሩ',
    en: 'Download failed — try again',
    om: 'Buusuun hin milkoofne',
    ti: 'ምውራድ ኣይሰለጠን',
  },
  allow: {
    am: 'መጫኛው ካልተከፈተ፦ Settings → «Install unknown apps» → Quorvella Pro → ፍቀድ',
    en: 'If the installer does not open: Settings → "Install unknown apps" → Quorvella Pro → Allow',
    om: 'Yoo hin banamne: Settings → "Install unknown apps" → Quorvella Pro → Hayyami',
    ti: 'እንተዘይተኸፊቱ፦ Settings → «Install unknown apps» → Quorvella Pro → ፍቐድ',
  },
  saved: {
    am: 'ፋይሉ ከወረዱ ፋይሎች ጋር ተቀምጧል። ለመጫን እዚያ ይክፈቱት።',
    en: 'The file is saved in your downloads. Open it there to install it.',
    om: "Faayilichi “Downloads” keessatti olkaa'ameera. Fe'uuf achitti bani.",
    ti: 'ፋይል ምስ ዝወረዱ ፋይላት ተዓቂቡ። ንምጽዓን ኣብኡ ክፈትዎ።',
  },
  browser: { am: 'በአሳሹ አውርድ', en: 'Download in browser', om: 'Barbaadaan buusi', ti: 'ብብራውዘር ኣውርድ' },
  latest: {
    am: '✅ የቅርብ ጊዜውን ስሪት እየተጠቀሙ ነው',
    en: '✅ You are on the latest version',
    om: "✅ Fooyya'insa dhumaa fayyadamaa jirta",
    ti: '✅ ናይ መወዳእታ ስሪት ትጥቀሙ ኣለኹም',
  },
  check: { am: 'ዝመናን ፈትሽ', en: 'Check for update', om: 'Haaromsa ilaali', ti: 'ምሕዳስ ፈትሽ' },
  safe: {
    am: '🔒 ውሂብዎ (login፣ ፋይሎች) አይጠፋም',
    en: '🔒 Your data (login, files) is kept',
    om: '🔒 Odeeffannoon kee hin badu',
    ti: '🔒 ሓበሬታኹም ኣይጠፍእን',
  },
});
