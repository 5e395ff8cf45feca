/*
 * Gives the trainee report screen its words in four languages, looked up by key through one
 * function. The screen chooses the key from the state of the form, such as `send`, `update` or
 * `sending` for the button, and from the number of tasks done for the line of encouragement.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * The keys from `training` to `sport` are looked up by the task's own name while the screen goes
 * through `traineeTasks`, so a new or renamed task needs its entry here as well. In `title` the
 * later `om` wins over the one spread in from the shared words. `p_good` is shown from 5 tasks
 * done, `p_mid` for 3 and 4, `p_low` below that. `none` stands for a day without a report; a
 * report with no task done shows 0 instead.
 */
export const traineeReportText = textTable({
  title: { ...shared.dailyReport, om: 'Gabaasa Guyyaa' },
  sub: {
    am: 'ለጋባዥዎ፣ ለላይኞቹና ለሊደርዎ ይደርሳል',
    en: 'Goes to your inviter, upline and leader',
    om: "Affeeraa, olaanoo fi hogganaa keetiif ni ga'a",
    ti: 'ናብ ዓዳሚኻ፣ ላዕለዋይን መራሒኻን ይበጽሕ',
  },
  today: { am: 'የዛሬ አፈጻጸም', en: "Today's performance", om: "Raawwii har'aa", ti: 'ናይ ሎሚ ኣፈጻጽማ' },
  tasks: shared.todaysTasks,
  week: { am: 'ያለፉት 8 ቀናት', en: 'Last 8 days', om: 'Guyyoota 8 darban', ti: 'ዝሓለፉ 8 መዓልታት' },
  training: { am: 'ስልጠና ወሰድኩ', en: 'Took training', om: 'Leenjii fudhadhe', ti: 'ስልጠና ወሲደ' },
  workbook: { am: 'ወርክቡክ ሞላሁ', en: 'Filled the workbook', om: 'Workbook guuteera', ti: 'ወርክቡክ መሊአ' },
  mental_bank: { am: 'ሜንታል ባንክ ሠራሁ', en: 'Did Mental Bank', om: 'Mental Bank hojjedhe', ti: 'ሜንታል ባንክ ሰሪሐ' },
  prayer: { am: 'ፀሎት አደረግኩ', en: 'Prayed', om: 'Kadhadheera', ti: 'ጸሊየ' },
  reading: { am: 'አነበብኩ', en: 'Read', om: 'Dubbiseera', ti: 'ኣንቢበ' },
  sport: { am: 'ስፖርት ሠራሁ', en: 'Exercised', om: 'Ispoortii hojjedhe', ti: 'ስፖርት ሰሪሐ' },
  note: {
    am: 'ወርክቡክ ሲሞሉ ምን አጋጠመዎት?',
    en: 'What happened while filling the workbook?',
    om: 'Workbook yeroo guuttu maaltu si mudate?',
    ti: 'ወርክቡክ ክትመልእ ከለኻ እንታይ ኣጋጠመካ?',
  },
  note_h: { am: 'ልምድ ወይም ችግር…', en: 'Experience or problem…', om: 'Muuxannoo ykn rakkoo…', ti: 'ተሞክሮ ወይ ጸገም…' },
  question: { am: 'ጥያቄ ካለዎት', en: 'Any question?', om: 'Gaaffii yoo qabaatte', ti: 'ሕቶ እንተሃልዩካ' },
  question_h: {
    am: 'ለጋባዥዎ/ለሊደርዎ ይጻፉ…',
    en: 'Write to your inviter/leader…',
    om: 'Affeeraa/hogganaa keetiif barreessi…',
    ti: 'ናብ ዓዳሚኻ/መራሒኻ ጽሓፍ…',
  },
  send: { am: 'ሪፖርቱን ላክ', en: 'Send report', om: 'Gabaasa ergi', ti: 'ሪፖርት ስደድ' },
  update: { am: 'ሪፖርቱን አዘምን', en: 'Update report', om: 'Gabaasa haaromsi', ti: 'ሪፖርት ኣሐድስ' },
  sending: shared.sending,
  sent: {
    am: '✓ ሪፖርትዎ ለጋባዥዎና ለሊደርዎ ተልኳል!',
    en: '✓ Your report was sent to your inviter and leader!',
    om: '✓ Gabaasni kee affeeraa fi hogganaa keetiif ergameera!',
    ti: '✓ ሪፖርትካ ናብ ዓዳሚኻን መራሒኻን ተሰዲዱ!',
  },
  already: {
    am: 'ዛሬ ልከዋል — ማስተካከል ይችላሉ',
    en: 'Sent today — you can still edit it',
    om: "Har'a ergiteetta — sirreessuu ni dandeessa",
    ti: 'ሎሚ ሰዲድካ — ክተዐሪ ትኽእል',
  },
  p_good: {
    am: 'በጣም ጥሩ! በዚህ ይቀጥሉ 🔥',
    en: 'Excellent! Keep going 🔥',
    om: "Baay'ee gaarii! Itti fufi 🔥",
    ti: 'ብጣዕሚ ጽቡቕ! ቀጽል 🔥',
  },
  p_mid: {
    am: 'ጥሩ ነው — ወጥነት ላይ ያተኩሩ',
    en: 'Good — focus on consistency',
    om: 'Gaarii — walitti fufiinsa irratti xiyyeeffadhu',
    ti: 'ጽቡቕ — ኣብ ቀጻልነት ኣተኩር',
  },
  p_low: {
    am: 'የቀሩትን ተግባሮች ይጨርሱ 💪',
    en: 'Finish the remaining tasks 💪',
    om: 'Hojiiwwan hafan xumuri 💪',
    ti: 'ዝተረፉ ዕማማት ወድእ 💪',
  },
  none: { am: '—', en: '—', om: '—', ti: '—' },
});
