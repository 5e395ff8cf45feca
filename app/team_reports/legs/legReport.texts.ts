/*
 * Holds the words of the leg reports in four languages, keyed am, en, om and ti, and hands them
 * out through the one lookup that textTable builds. A caller gives a key and, where a text has
 * names in braces, a value for each: rolesText passes ibo and trainees for people, and the
 * member's report passes n for see_all. Words that are also used elsewhere come from shared and
 * are entered here under the report's own keys, so a change to them there shows here as well.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * Names in braces have to be the same in all four languages and match what callers pass. Their
 * order may differ: first_of has n before total in English, but total before n in the other three,
 * so such a sentence can't be joined from pieces. The spread in no_prospects comes before its am,
 * because the later key wins; the other way round the shared am would replace it. Spans such as 7
 * days or 3 days+ are part of the words and don't follow a change in how the figures are counted.
 */
export const legText = textTable({
  four: { am: 'የ4ቱ ሌጎች ሪፖርት', en: 'Four legs report', om: 'Gabaasa legoota 4', ti: 'ሪፖርት 4 ሌግታት' },
  compare: { am: '4ቱን አነጻጽር', en: 'Compare the four', om: 'Afran wal bira qabi', ti: 'ነቶም 4 ኣነጻጽር' },

  members: { am: 'አባላት', en: 'Members', om: 'Miseensa', ti: 'ኣባላት' },
  prospects: { am: 'ፕሮስፔክት', en: 'Prospects', om: 'Prospect', ti: 'ፕሮስፔክት' },
  called: { am: 'ተደውሏል', en: 'Called', om: 'Bilbila', ti: 'ተደዊሉ' },
  joined: { am: 'ተቀላቅሏል', en: 'Joined', om: 'Makaman', ti: 'ተጸንቢሩ' },
  reports: { am: 'ሪፖርት', en: 'Reports', om: 'Gabaasa', ti: 'ሪፖርት' },
  reports_7d: {
    am: 'ሪፖርት የላኩ፣ 7 ቀን',
    en: 'Who reported, 7 days',
    om: 'Kan gabaasan, guyyaa 7',
    ti: 'ሪፖርት ዝሰደዱ፣ 7 መዓልቲ',
  },
  appointments_today: { am: 'የዛሬ ቀጠሮ', en: 'Appointments today', om: "Beellama har'aa", ti: 'ናይ ሎሚ ቆጸራ' },
  uncalled_over_3d: {
    am: 'ያልተደወለ፣ 3 ቀን+',
    en: 'Not called, 3 days+',
    om: 'Hin bilbilamne guyyaa 3+',
    ti: 'ዘይተደወለ፣ 3 መዓልቲ+',
  },
  overdue_followups: { am: 'የዘገየ ክትትል', en: 'Late follow-ups', om: 'Hordoffii yeroon isaa darbe', ti: 'ዝደንጐየ ክትትል' },

  people: {
    am: 'IBO {ibo} · ሰልጣኞች {trainees}',
    en: 'IBOs {ibo} · Trainees {trainees}',
    om: "IBO'wwan {ibo} · Leenjifamtoota {trainees}",
    ti: 'IBOታት {ibo} · ተመሃሮ {trainees}',
  },
  leaders: { am: 'ሊደሮች {n}', en: 'Leaders {n}', om: 'Hoggantoota {n}', ti: 'መራሕቲ {n}' },
  elsewhere: shared.inNoLeg,
  strongest: { am: '🏆 ጠንካራ', en: '🏆 Strongest', om: '🏆 Cimaa', ti: '🏆 ብርቱዕ' },
  weakest: { am: '⚠️ ትኩረት', en: '⚠️ Attention', om: '⚠️ Xiyyeeffannoo', ti: '⚠️ ኣቓልቦ' },

  tab_report: { am: 'ሪፖርት', en: 'Report', om: 'Gabaasa', ti: 'ሪፖርት' },

  call_today: shared.callToday,
  begin: { am: 'ከእነዚህ ይጀምሩ', en: 'Begin with them', om: 'Isaan kana irraa jalqabi', ti: 'ካብዚኦም ጀምሩ' },
  see_all: { am: 'ሁሉንም {n} እይ', en: 'See all {n}', om: 'Hunda {n} ilaali', ti: 'ንኩሎም {n} ርአ' },
  state: { am: 'የፕሮስፔክቶች ሁኔታ', en: 'Where prospects stand', om: 'Haala prospectootaa', ti: 'ኩነታት ፕሮስፔክታት' },
  most: { am: 'ብዙ ፕሮስፔክት ያላቸው', en: 'Most prospects', om: "Prospect baay'ee kan qaban", ti: 'ብዙሕ ፕሮስፔክት ዘለዎም' },
  nobody: {
    am: 'በዚህ ሌግ ገና አባል የለም',
    en: 'No members in this leg yet',
    om: 'Leg kana keessa ammallee miseensi hin jiru',
    ti: 'ኣብዚ ሌግ ገና ኣባል የለን',
  },

  level: { am: 'እርከን {n}', en: 'Level {n}', om: 'Sadarkaa {n}', ti: 'እርከን {n}' },
  under: { am: 'ከ{name} ስር', en: 'under {name}', om: '{name} jala', ti: 'ኣብ ትሕቲ {name}' },
  n_members: shared.countedMembers,
  n_prospects: shared.countedProspects,
  n_called: { am: '{n} ተደውሏል', en: '{n} called', om: '{n} bilbilameera', ti: '{n} ተደዊሉ' },
  n_uncalled: { am: '{n} ያልተደወለ', en: '{n} not called', om: '{n} hin bilbilamne', ti: '{n} ዘይተደወለ' },
  n_joined: { am: '{n} ተቀላቅሏል', en: '{n} joined', om: '{n} itti makame', ti: '{n} ተጸንቢሩ' },
  n_reports: { am: 'ሪፖርት {n}/7', en: '{n}/7 reports', om: 'Gabaasa {n}/7', ti: 'ሪፖርት {n}/7' },

  adviser: { am: 'AI አማካሪ', en: 'AI adviser', om: 'Gorsaa AI', ti: 'ኣማኻሪ AI' },
  new_advice: { am: 'አዲስ ምክር', en: 'New advice', om: 'Gorsa haaraa', ti: 'ሓድሽ ምኽሪ' },

  search: shared.searchMembers,
  owner: { am: 'የማን', en: 'Whose', om: 'Kan eenyuu', ti: 'ናይ መን' },
  everybody: shared.allMembers,
  order: { am: 'ቅደም ተከተል', en: 'Order', om: 'Tartiiba', ti: 'ቅደም ሰዓብ' },
  by_due: { am: '⏰ ዛሬ የሚጠበቁ', en: '⏰ Due first', om: "⏰ Kan har'aa", ti: '⏰ ናይ ሎሚ' },
  by_recent: { am: '🕒 አዲሶቹ', en: '🕒 Newest', om: '🕒 Haaraa', ti: '🕒 ሓደስቲ' },
  by_uncalled: { am: '📵 ያልተደወሉ', en: '📵 Not called', om: '📵 Hin bilbilamne', ti: '📵 ዘይተደወሉ' },
  by_appt: { am: '📅 ቀጠሮ ያላቸው', en: '📅 Appointment', om: '📅 Beellama', ti: '📅 ቆጸራ ዘለዎም' },
  no_prospects: { ...shared.noProspects, am: 'ምንም ፕሮስፔክት የለም' },
  first_of: {
    am: 'ከ{total} የመጀመሪያዎቹ {n}። ሌሎቹን ለማግኘት ይፈልጉ ወይም ይምረጡ።',
    en: 'The first {n} of {total}. Search or choose to find the others.',
    om: '{total} keessaa {n} jalqabaa. Kan biraa argachuuf barbaadi yookaan filadhu.',
    ti: 'ካብ {total} እቶም ቀዳሞት {n}። ንኻልኦት ንምርካብ ድለዩ ወይ ምረጹ።',
  },
});
