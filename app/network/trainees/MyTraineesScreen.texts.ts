import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/** For the list of trainees and for one trainee's month. */
export const traineesText = textTable({
  title: { am: 'የኔ ሰልጣኞች', en: 'My Trainees', om: 'Leenjifamtoota koo', ti: 'ተመሃሮይ' },
  sub: {
    am: 'ሪፖርታቸው በ6ቱ የዕለት ተግባሮች',
    en: 'Reports by the 6 daily tasks',
    om: 'Gabaasa hojii guyyaa 6',
    ti: 'ሪፖርታቶም ብ6 መዓልታዊ ዕማማት',
  },
  total: shared.total,
  today: { am: 'ዛሬ ላኩ', en: 'Sent today', om: "Har'a ergan", ti: 'ሎሚ ሰዲዶም' },
  avg: { am: 'አማካይ 30 ቀን', en: '30-day avg', om: 'Giddugala guyyaa 30', ti: 'ማእከላይ 30 መዓልቲ' },
  f_all: shared.all,
  f_sent: { am: '✅ ዛሬ ላኩ', en: '✅ Sent today', om: "✅ Har'a ergan", ti: '✅ ሎሚ ሰዲዶም' },
  f_not: { am: '⚠️ አልላኩም', en: '⚠️ Not sent', om: '⚠️ Hin ergine', ti: '⚠️ ኣይሰደዱን' },
  f_question: { am: '❓ ጥያቄዎች', en: '❓ Questions', om: '❓ Gaaffilee', ti: '❓ ሕቶታት' },
  search: {
    am: 'ስም ወይም ስልክ ፈልግ…',
    en: 'Search name or phone…',
    om: 'Maqaa yookaan bilbila barbaadi…',
    ti: 'ስም ወይ ስልኪ ድለ…',
  },
  empty: {
    am: 'ገና ሰልጣኝ የለዎትም። ሊንክዎን ያጋሩ!',
    en: 'No trainees yet. Share your link!',
    om: 'Ammallee leenjifamaa hin qabdu. Liinkii kee qoodi!',
    ti: 'ገና ተመሃራይ የብልኩምን። ሊንክኩም ኣካፍሉ!',
  },
  none: shared.nothingFound,
  copy_link: {
    am: 'የሰልጣኝ ሊንክ ኮፒ',
    en: 'Copy trainee link',
    om: 'Liinkii leenjifamaa garagalchi',
    ti: 'ሊንክ ተመሃራይ ቅዳሕ',
  },
  no_report: { am: 'ዛሬ ሪፖርት አልላከም', en: 'No report today', om: "Har'a gabaasa hin ergine", ti: 'ሎሚ ሪፖርት ኣይሰደደን' },
  via: shared.via,
  pending: shared.waiting,
  training: shared.training,
  workbook: shared.workbook,
  mental_bank: shared.mentalBank,
  prayer: shared.prayer,
  reading: shared.reading,
  sport: shared.sport,
  affirmation: shared.affirmation,
  question: shared.question,
  asked_today: { am: 'ዛሬ', en: 'today', om: "har'a", ti: 'ሎሚ' },
  asked_yesterday: { am: 'ትናንት', en: 'yesterday', om: 'kaleessa', ti: 'ትማሊ' },
  asked_before: { am: 'ከ{n} ቀን በፊት', en: '{n} day{s} ago', om: 'guyyaa {n} dura', ti: 'ቅድሚ {n} መዓልቲ' },
  note: shared.workbook,
});
