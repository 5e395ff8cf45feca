/*
 * Keeps the recognition wall's wording in Amharic, English, Oromo and Tigrinya behind one lookup
 * function. The page picks texts by key and supplies the values for the slots in braces. Words
 * taken from sharedWords can serve other screens too, as hallOfFame does in the side menu, so a
 * change to one of those reaches beyond the wall.
 */
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

/**
 * The short period names label the pills, and the longer phrases go onto the cards and into
 * emptyHint. There is no phrase for a whole day, because the page names a day through dayText. A
 * slot must keep its name in each language, since the caller fills it by that name: with wholeWeek
 * the English hint begins 'No performance data for This Week.', and points with n = 120 reads '120
 * PTS'.
 */
export const wallText = textTable({
  title: shared.hallOfFame,
  subtitle: {
    am: 'ለስራቸው እውቅና የተሰጣቸው',
    en: 'EXECUTIVE RECOGNITION',
    om: 'Warra hojii isaaniitiin beekaman',
    ti: 'ብስርሖም ኣፍልጦ ዝረኸቡ',
  },
  day: shared.day,
  week: { am: 'ሳምንት', en: 'Week', om: 'Torban', ti: 'ሰሙን' },
  month: shared.month,
  year: shared.year,
  wholeWeek: { am: 'በዚህ ሳምንት', en: 'This Week', om: 'Torban kana', ti: 'እዚ ሰሙን' },
  wholeMonth: { am: 'በዚህ ወር', en: 'This Month', om: "Ji'a kana", ti: 'እዚ ወርሒ' },
  wholeYear: { am: 'በዚህ ዓመት', en: 'This Year', om: 'Waggaa kana', ti: 'እዚ ዓመት' },
  empty: { am: 'ገና ደረጃ የወጣለት የለም', en: 'NO RANKINGS YET', om: 'Ammallee sadarkaan hin baane', ti: 'ገና ደረጃ የለን' },
  emptyHint: {
    am: '{period} የተመዘገበ ስራ የለም።\nበመድረኩ ላይ ለመታየት ሪፖርት መላክ ይጀምሩ።',
    en: 'No performance data for {period}.\nStart reporting to appear on the wall.',
    om: "{period}: hojiin galmaa'e hin jiru.\nWaltajjii irratti mul'achuuf gabaasuu jalqabi.",
    ti: '{period} ዝተመዝገበ ስራሕ የለን።\nኣብ መድረኽ ንምርኣይ ሪፖርት ምስዳድ ጀምሩ።',
  },
  wall: { am: 'ሌሎች ጀግኖች', en: 'RECOGNITION WALL', om: 'GOOTOTA BIROO', ti: 'ካልኦት ጀጋኑ' },
  next: {
    am: 'ቀጣዩ ስም የእርስዎ ይሆን?',
    en: 'Your Name Here Next?',
    om: 'Maqaan itti aanu kan keetii?',
    ti: 'ዝቕጽል ስም ናትኩም ዶ?',
  },
  nextHint: {
    am: 'ነጥብ የሚቆጠረው ወዲያው ነው። የዕለት ሪፖርት ይላኩ፣ ፕሮስፔክቶችን ይመዝግቡ፣ ሽያጭ ይፈጽሙ፤ ስምዎ እዚህ ይወጣል።',
    en: 'The Central Matrix evaluates mission accomplishments in real time. Submit daily reports, log prospects, and close sales to qualify for executive recognition.',
    om: "Qabxiin battaluma lakkaa'ama. Gabaasa guyyaa ergi, prospectoota galmeessi, gurgurtaa xumuri; maqaan kee asitti ba'a.",
    ti: 'ነጥቢ ብኡንብኡ ይቑጸር። ዕለታዊ ሪፖርት ስደዱ፣ ፕሮስፔክታት መዝግቡ፣ መሸጣ ፈጽሙ፤ ስምኩም ኣብዚ ክወጽእ እዩ።',
  },
  goals: { am: 'ግቦቼን አዘምን', en: 'UPDATE MY GOALS', om: 'Kaayyoo koo haaromsi', ti: 'ዕላማታተይ ሐድስ' },
  back: { am: 'ወደ መነሻ ተመለስ', en: 'BACK TO DASHBOARD', om: "Gara fuula duraatti deebi'i", ti: 'ናብ መበገሲ ተመለስ' },
  champion: { am: 'ሻምፒዮን', en: 'Champion', om: 'Shaampiyoonaa', ti: 'ሻምፕዮን' },
  points: { am: '{n} ነጥብ', en: '{n} PTS', om: 'Qabxii {n}', ti: '{n} ነጥቢ' },
  score: { am: 'ውጤት', en: 'EXCELLENCE SCORE', om: 'QABXII', ti: 'ውጽኢት' },
  period: { am: 'ጊዜ', en: 'PERIOD', om: 'YEROO', ti: 'ግዜ' },
  unverified: { am: 'ያልተረጋገጠ', en: 'unverified', om: 'hin mirkanoofne', ti: 'ዘይተረጋገጸ' },
  profile: { am: 'ሙሉውን እይ', en: 'VIEW FULL PROFILE', om: 'GUUTUU ILAALI', ti: 'ምሉእ ርአ' },
});
