/*
 * Holds the words of the trainee's home in four languages, `am`, `en`, `om` and `ti`, each found
 * by its key. Words that other screens use too come from the shared lists and the rest are written
 * out here. The grid in `TraineeTiles.tsx` looks up its tile names in this same table, so a tile's
 * name and its wording go together.
 */
import * as shared from '../../common/sharedWords';
import { same } from '../../common/words';
import { textTable } from '../core/language';

/**
 * In `report` and `mental` the spread has to stay first: the language written after it replaces
 * the one it brought, and the other way round the shared word would win. The tile list is typed by
 * the keys of this table, so renaming one that a tile uses stops that list from compiling.
 */
export const traineeHomeText = textTable({
  role: { am: '🎓 ሰልጣኝ', en: '🎓 Trainee', om: '🎓 Leenjifamaa', ti: '🎓 ተመሃራይ' },
  hello: { am: 'ሰላም', en: 'Hello', om: 'Akkam', ti: 'ሰላም' },
  today: { am: 'የዛሬ ሪፖርት', en: "Today's report", om: "Gabaasa har'aa", ti: 'ናይ ሎሚ ሪፖርት' },
  not_sent: {
    am: 'ዛሬ ገና ሪፖርት አልላኩም',
    en: "You have not sent today's report",
    om: 'Ammallee hin ergine',
    ti: 'ሎሚ ገና ሪፖርት ኣይሰደድኩምን',
  },
  not_loaded: {
    am: 'የዛሬውን ሪፖርት መጫን አልተቻለም',
    en: "Could not load today's report",
    om: "Gabaasa har'aa fe'uu hin dandeenye",
    ti: 'ናይ ሎሚ ሪፖርት ምጽዓን ኣይተኻእለን',
  },
  sent: { am: 'ዛሬ ተልኳል', en: 'Sent today', om: "Har'a ergameera", ti: 'ሎሚ ተሰዲዱ' },
  send_now: { am: 'አሁን ላክ', en: 'Send now', om: 'Amma ergi', ti: 'ሕጂ ስደድ' },
  edit: shared.edit,
  to_leaders: {
    am: 'ሪፖርትዎ ለጋባዥዎ፣ ለላይኞቹና ለሊደርዎ ይደርሳል',
    en: 'Your report goes to your inviter, upline and leader',
    om: "Gabaasni kee affeeraa, olaanoo fi hogganaa kee bira ga'a",
    ti: 'ሪፖርትኩም ናብ ዓዳሚኹም፣ ላዕለዎትኩምን መራሒኹምን ይበጽሕ',
  },
  grid: { am: 'የዕለት ስራ', en: 'Action grid', om: 'Hojii guyyaa', ti: 'መዓልታዊ ስራሕ' },
  report: { ...shared.dailyReport, en: 'Daily report' },
  todo: { am: 'To-Do', en: 'To-do', om: 'To-Do', ti: 'To-Do' },
  mental: { ...same('Mental Bank'), om: 'Baankii Sammuu' },
  habit: shared.habitBuilding,
  calendar: shared.calendar,
  docs: shared.documents,
  dream: shared.goalSetting,
  ztv: same('Zentrova'),
  settings: shared.settings,
  photo_up: {
    am: '⏳ ፎቶ በመጫን ላይ…',
    en: '⏳ Uploading photo…',
    om: "⏳ Suuraa olkaa'aa jira…",
    ti: '⏳ ስእሊ ይጽዓን ኣሎ…',
  },
  photo_ok: { am: '✅ ፎቶው ተቀይሯል', en: '✅ Photo updated', om: '✅ Suuraan jijjiirameera', ti: '✅ ስእሊ ተቐይሩ' },
  photo_err: {
    am: 'ፎቶውን መጫን አልተቻለም',
    en: 'Could not upload the photo',
    om: "Suuraa olkaa'uu hin dandeenye",
    ti: 'ስእሊ ምጽዓን ኣይተኻእለን',
  },
  link_err: {
    am: '⚠️ ሊንኩን መክፈት አልተቻለም',
    en: '⚠️ Could not open the link',
    om: '⚠️ Liinkii banuu hin dandeenye',
    ti: '⚠️ ሊንክ ምኽፋት ኣይተኻእለን',
  },
});
