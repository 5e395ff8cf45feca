import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

export const contentAccessText = textTable({
  academy: shared.academy,
  presentation: shared.presentation,
  docs: shared.documents,
  own: {
    am: 'የራስዎን {a} ይፍጠሩ — ወይም ዋናውን {a} ({m}) ለቡድንዎ ለመጠቀም ፈቃድ ይጠይቁ።',
    en: 'Create your own {a} — or request permission to use the main {a} ({m}) for your team.',
    om: '{a} kee uumi — yookaan {a} ijoo ({m}) garee keetiif fayyadamuuf hayyama gaafadhu.',
    ti: 'ናይ ገዛእ ርእስኹም {a} ፍጠሩ — ወይ ነቲ ቀንዲ {a} ({m}) ንጉጅለኹም ክትጥቀሙሉ ፍቓድ ሕተቱ።',
  },
  ask: { am: '🔐 ፈቃድ ጠይቅ', en: '🔐 Request access', om: '🔐 Hayyama gaafadhu', ti: '🔐 ፍቓድ ሕተት' },
  note: {
    am: 'ማስታወሻ ለአስተዳዳሪው (አማራጭ)',
    en: 'Note to the admin (optional)',
    om: 'Yaadannoo bulchaaf (filannoo)',
    ti: 'መዘኻኸሪ ንኣመሓዳሪ (ኣማራጺ)',
  },
  send: shared.send,
  requested: {
    am: '⏳ ጥያቄዎ ለአስተዳዳሪው ደርሷል — ሲፀድቅ ማሳወቂያ ይደርስዎታል',
    en: '⏳ Your request reached the admin — you will be notified when approved',
    om: "⏳ Gaaffiin kee bulchaa bira ga'eera — yeroo mirkanaa'u si beeksifna",
    ti: '⏳ ሕቶኹም ናብ ኣመሓዳሪ በጺሑ — ምስ ጸደቐ ክንሕብረኩም ኢና',
  },
  rejected: {
    am: 'ጥያቄው አልፀደቀም — እንደገና መጠየቅ ይችላሉ',
    en: 'The request was not approved — you can ask again',
    om: 'Gaaffiin hin mirkanoofne — irra deebitee gaafachuu dandeessa',
    ti: 'እቲ ሕቶ ኣይጸደቐን — ደጊምኩም ክትሓቱ ትኽእሉ',
  },
  sent: { am: '✓ ጥያቄው ተልኳል', en: '✓ Request sent', om: '✓ Gaaffiin ergameera', ti: '✓ ሕቶ ተሰዲዱ' },
});
