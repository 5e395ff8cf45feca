/*
 * Holds the labels of the team analysis in Amharic, English, Oromo and Tigrinya. The screen and
 * the printed leg report read them through the same table, so both call a figure by the same name.
 * Words used elsewhere too come from the shared words instead of being written out again.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * Several keys double as data keys. legGoals yields sales, newIbo, prospects and reports, and its
 * callers pass them straight to this table; the card for all legs does the same with ibo,
 * trainees, prospects and reports. Renaming one here means renaming it there. The {at} in made is
 * filled with the moment of printing by exportLegPdf.
 */
export const analysisText = textTable({
  title: { am: 'የቡድን ትንተና', en: 'Team analysis', om: 'Xiinxala garee', ti: 'ትንተና ጉጅለ' },
  period: { am: 'ያለፉት 30 ቀናት', en: 'Last 30 days', om: 'Guyyoota 30 darban', ti: 'ዝሓለፉ 30 መዓልታት' },
  actions: { am: 'ምን ይደረግ', en: 'What to do', om: 'Maaltu godhamu qaba', ti: 'እንታይ ይገበር' },
  strengths: { am: 'ጠንካራ ጎኖች', en: 'Strengths', om: 'Cimina', ti: 'ብርቱዕ ሸነኻት' },
  improve: { am: 'መሻሻል ያለባቸው', en: 'To improve', om: "Kan fooyya'uu qabu", ti: 'ክመሓየሽ ዘለዎ' },
  figures: { am: 'ግብና ውጤት', en: 'Goals and results', om: "Kaayyoo fi bu'aa", ti: 'ዕላማን ውጽኢትን' },

  ibo: shared.ibos,
  trainees: shared.trainees,
  leaders: shared.leaders,
  performance: { am: 'አማካይ አፈጻጸም', en: 'Average performance', om: 'Giddugaleessa raawwii', ti: 'ማእከላይ ኣፈጻጽማ' },
  sales: shared.salesInBirr,
  newIbo: {
    am: 'አዲስ IBOዎች (ከ3 ሪፖርት በኋላ)',
    en: 'New IBOs (after 3 reports)',
    om: "IBO'wwan haaraa (gabaasa 3 booda)",
    ti: 'ሓደስቲ IBOታት (ድሕሪ 3 ሪፖርት)',
  },
  prospects: shared.prospects,
  reports: { am: 'ሪፖርቶች፣ 7 ቀን', en: 'Reports, 7 days', om: 'Gabaasa, guyyaa 7', ti: 'ሪፖርታት፣ 7 መዓልቲ' },
  noGoal: { am: 'ግብ የለም', en: 'no goal', om: 'kaayyoo hin qabu', ti: 'ዕላማ የለን' },
  setGoal: { am: 'ግብ አስቀምጥ', en: 'Set a goal', om: "Kaayyoo kaa'i", ti: 'ዕላማ ኣቐምጥ' },

  tree: { am: 'የቡድን ዛፍ', en: 'Team tree', om: 'Muka garee', ti: 'ገረብ ጉጅለ' },
  all: { am: '4ቱ ሌጎች አብረው', en: 'All four legs', om: 'Legoota 4 waliin', ti: 'ኩሎም 4 ሌግታት' },
  byLeg: { am: 'ሽያጭ በየሌጉ', en: 'Sales by leg', om: 'Gurgurtaa leg leggaan', ti: 'መሸጣ በብሌግ' },
  pdf: { am: 'PDF አጋራ', en: 'Share as PDF', om: 'PDF qoodi', ti: 'PDF ኣካፍል' },
  nobody: {
    am: 'በሌጎችዎ ውስጥ ገና ማንም የለም። የመጀመሪያውን ሰው ይጋብዙ።',
    en: 'Nobody is in your legs yet. Invite the first person.',
    om: 'Ammallee legoota kee keessa namni hin jiru. Nama jalqabaa affeeri.',
    ti: 'ኣብ ሌግታትኩም ገና ሰብ የለን። ነቲ ቀዳማይ ሰብ ዓድሙ።',
  },

  figure: { am: 'መለኪያ', en: 'Figure', om: 'Safartuu', ti: 'መለክዒ' },
  goal: shared.goal,
  result: { am: 'ውጤት', en: 'Result', om: "Bu'aa", ti: 'ውጽኢት' },
  reached: { am: 'የተደረሰው', en: 'Reached', om: 'Kan gahame', ti: 'ዝተበጽሐ' },
  summary: shared.summary,
  made: { am: 'የተዘጋጀው፦ {at}', en: 'Made: {at}', om: "Kan qophaa'e: {at}", ti: 'ዝተዳለወ፦ {at}' },
  page: { am: 'ገጽ', en: 'Page', om: 'Fuula', ti: 'ገጽ' },
});
