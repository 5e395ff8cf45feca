/*
 * Holds what a leader reads while managing a lesson, in Amharic, English, Oromo and Tigrinya.
 * Words that other screens share come from the common table, so a change there shows here too.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * Names in braces are filled by the caller and must be spelled alike in all four languages:
 * removeLesson gives title to sure and n to learners. It joins learners and lost into one message,
 * learners first, so each has to read well as its own paragraph.
 */
export const lessonText = textTable({
  words: { am: '✏️ ርዕስና ማስታወሻ', en: '✏️ Title and notes', om: '✏️ Mata duree fi yaadannoo', ti: '✏️ ኣርእስትን መዘኻኸርን' },
  up: { am: '⬆️ ወደ ላይ', en: '⬆️ Move up', om: '⬆️ Gara ol', ti: '⬆️ ናብ ላዕሊ' },
  down: { am: '⬇️ ወደ ታች', en: '⬇️ Move down', om: '⬇️ Gara gadi', ti: '⬇️ ናብ ታሕቲ' },
  remove: { am: '🗑️ ትምህርቱን አጥፋ', en: '🗑️ Delete lesson', om: '🗑️ Barnoota haqi', ti: '🗑️ ትምህርቲ ደምስስ' },
  sure: {
    am: '«{title}» ይጥፋ?',
    en: 'Delete “{title}”?',
    om: '“{title}” haqamuu?',
    ti: '«{title}» ይደምሰስ?',
  },
  lost: {
    am: 'ቪድዮው፣ ኦዲዮውና ማስታወሻዎቹ አብረው ይጠፋሉ። መልሶ ማምጣት አይቻልም።',
    en: 'Its video, audio and notes are deleted too. They cannot be brought back.',
    om: "Viidiyoon, sagaleen fi yaadannoon isaas ni haqamu. Deebisuun hin danda'amu.",
    ti: 'ቪድዮ፣ ኦድዮን መዘኻኸርን እውን ይድምሰሱ። ክምለሱ ኣይክእሉን እዮም።',
  },
  learners: {
    am: '👥 {n} ሰው ጀምሮታል፦ እዚህ የሰሩት ከሂደታቸው ይጠፋል።',
    en: '👥 {n} have begun it: what they have done here goes from their progress.',
    om: '👥 Namoota {n}tu jalqabe: wanti asitti hojjetan adeemsa isaanii irraa ni bada.',
    ti: '👥 {n} ሰብ ጀሚሮምዎ፦ ኣብዚ ዝሰርሕዎ ካብ ገስጋሶም ይጠፍእ።',
  },
  removed: { am: '✓ ትምህርቱ ተሰርዟል', en: '✓ Lesson deleted', om: '✓ Barnoonni haqameera', ti: '✓ ትምህርቲ ተደምሲሱ' },
  language: { am: 'ቋንቋ', en: 'Language', om: 'Afaan', ti: 'ቋንቋ' },
  notes: shared.lessonNotes,
  saved: shared.saved,
  cancel: shared.cancel,
  delete: shared.delete,
});
