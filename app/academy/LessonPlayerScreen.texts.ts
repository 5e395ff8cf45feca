/*
 * Gives the lesson player its wording in Amharic, English, Oromo and Tigrinya. Words that other
 * parts of the program can use as well come from the shared table, and the rest is written out
 * here. The player's state object and its components look a text up by key and pass the values for
 * its placeholders.
 */
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

/**
 * The keys 'tomorrow' and 'module_done' are also the values of the state's endMessage, so renaming
 * one here means renaming it there. A placeholder must keep its name in all four languages: {s}
 * takes the countdown's seconds, {m} the minutes left, rounded up. A lesson of "8 MIN" asks for
 * 408 seconds, 85 percent of 480; after 60 of them 348 are left, shown as 6.
 */
export const lessonPlayerText = textTable({
  video: shared.video,
  audio: shared.audio,
  notes: shared.lessonNotes,
  attachment: shared.attachment,
  mark_done: { am: 'ጨርሻለሁ ✓', en: 'Mark as done ✓', om: 'Xumureera ✓', ti: 'ወዲአ ✓' },
  completed: { am: 'ተጠናቋል ✓', en: 'Completed ✓', om: 'Xumurame ✓', ti: 'ተወዲኡ ✓' },
  next_in: { am: 'ቀጣዩ በ{s} ሰከንድ…', en: 'Next in {s}s…', om: 'Kan itti aanu {s}…', ti: 'ዝቕጽል ኣብ {s}…' },
  next: { am: 'ቀጣዩ ትምህርት', en: 'Next lesson', om: 'Barnoota itti aanu', ti: 'ዝቕጽል ትምህርቲ' },
  cancel: { am: 'አቁም', en: 'Cancel', om: 'Dhiisi', ti: 'ኣቋርጽ' },
  play_next: { am: 'ቀጣዩን ጀምር', en: 'Play next', om: 'Kan itti aanu', ti: 'ዝቕጽል ጀምር' },
  module_done: {
    am: '🎉 ይህን ስልጠና አጠናቀዋል!',
    en: '🎉 You completed this training!',
    om: '🎉 Leenjii kana xumurtaniittu!',
    ti: '🎉 እዚ ስልጠና ወዲእኩም!',
  },
  tomorrow: {
    am: '📅 ቀጣዩ ቀን ነገ ይከፈታል — ዛሬ የተማሩትን ይተግብሩ',
    en: "📅 The next day unlocks tomorrow — apply today's lesson",
    om: '📅 Guyyaan itti aanu boru banama',
    ti: '📅 እቲ ዝቕጽል መዓልቲ ጽባሕ ይኽፈት',
  },
  open_youtube: shared.openInYouTube,
  open_page: shared.openPage,
  lessons: {
    am: 'የዚህ ስልጠና ትምህርቶች',
    en: 'Lessons in this training',
    om: 'Barnoota leenjii kanaa',
    ti: 'ትምህርትታት እዚ ስልጠና',
  },
  back_to_journey: { am: 'ወደ ጉዞው ተመለስ', en: 'Back to journey', om: 'Gara imalaatti', ti: 'ናብ ጉዕዞ ተመለስ' },
  no_skip: {
    am: '⏩ ወደ ፊት ማሳለፍ አይቻልም — እስከ መጨረሻ ይመልከቱ',
    en: '⏩ Skipping ahead is disabled — watch to the end',
    om: "⏩ Darbanii fuulduratti deemuun hin danda'amu",
    ti: '⏩ ንቕድሚት ምሕላፍ ኣይከኣልን — ክሳብ መወዳእታ ርኣዩ',
  },
  yt_wait: {
    am: '⏳ ቪድዮውን ሲጨርሱ ይከፈታል ({m} ደቂቃ)',
    en: '⏳ Unlocks after you finish the video ({m} min)',
    om: '⏳ Viidiyoo yeroo xumurtan banama (daqiiqaa {m})',
    ti: '⏳ ቪድዮ ምስ ወዳእኩም ይኽፈት ({m} ደቒቕ)',
  },
  yt_first: {
    am: 'መጀመሪያ ቪድዮውን ይክፈቱ ▶️',
    en: 'Open the video first ▶️',
    om: 'Dura viidiyoo banaa ▶️',
    ti: 'ቅድም ቪድዮ ክፈቱ ▶️',
  },
  not_translated: {
    am: '🌍 ይህ ትምህርት ገና በእርስዎ ቋንቋ አልተዘጋጀም — በአማርኛ ይታያል',
    en: '🌍 This lesson is not in your language yet — showing it in Amharic',
    om: "🌍 Barnoonni kun ammallee afaan keessaniin hin qophoofne — Amaariffaan mul'ata",
    ti: '🌍 እዚ ትምህርቲ ገና ብቋንቋኹም ኣይተዳለወን — ብኣምሓርኛ ይርአ',
  },
  copy: shared.copy,
  copied: shared.signedCopied,
  gone: {
    am: 'ይህ ትምህርት አሁን የለም',
    en: 'This lesson is no longer there',
    om: 'Barnoonni kun kana booda hin jiru',
    ti: 'እዚ ትምህርቲ ሕጂ የለን',
  },
});
