/*
 * Supplies the calendar screen's wording in four languages: am, en, om and ti. Most entries spell
 * the four out here, while words used elsewhere too, such as undo or open, come from the shared
 * table and change everywhere at once when edited there. The screen calls calendarText with a key
 * and, where the wording has a placeholder in braces, an object whose property has the
 * placeholder's name. eventKindLabel sits on top of that table and turns the source of an
 * automatic entry into one of its keys. Nothing here holds state or depends on the order of calls.
 */
import * as shared from '../../../common/sharedWords';
import { textTable } from '../../core/language';

/**
 * Some keys are put together at run time, so a text search for them finds no caller: the screen
 * asks for the mode itself, for tag_ plus the mode and for also_ plus the mode. Gregorian and
 * Ethiopian must therefore keep the exact spelling of the mode values, and a further mode needs
 * all three entries. The also_ pair is named after the mode in use but carries the date of the
 * other calendar: also_Gregorian receives the Ethiopian date. Placeholders must keep their names
 * in all four languages. The tests match the beginning of the Amharic wording of failed and
 * not_updated, so rewording those breaks them.
 */
export const calendarText = textTable({
  title: { am: 'Quorvella ካላንደር', en: 'Quorvella Calendar', om: shared.calendar.om, ti: 'Quorvella ካለንደር' },
  subtitle: {
    am: 'ጊዜ · እቅድ · ተልዕኮ',
    en: 'TIME · PLANNING · MISSIONS',
    om: 'YEROO · KAROORA · ERGAMA',
    ti: 'ግዜ · መደብ · ተልእኾ',
  },
  mode: { am: 'የቀን አቆጣጠር', en: 'Calendar', om: 'Lakkoofsa guyyaa', ti: 'ኣቆጻጽራ ዕለት' },
  Gregorian: { am: 'ፈረንጅ', en: 'Greg', om: 'A.L.A', ti: 'ፈረንጂ' },
  Ethiopian: { am: 'ሐበሻ', en: 'Eth', om: 'A.L.I', ti: 'ግእዝ' },
  tag_Gregorian: {
    am: 'በፈረንጅ አቆጣጠር',
    en: 'ACTIVE MATRIX',
    om: 'AKKA LAKKOOFSA AWUROOPPAA',
    ti: 'ብኣቆጻጽራ ፈረንጂ',
  },
  tag_Ethiopian: { am: 'በኢትዮጵያ አቆጣጠር', en: 'APEX ERA', om: 'AKKA LAKKOOFSA ITOOPHIYAA', ti: 'ብኣቆጻጽራ ግእዝ' },
  also_Gregorian: {
    am: 'በኢትዮጵያ፦ {date}',
    en: 'Equivalent Eth: {date}',
    om: 'A.L.I: {date}',
    ti: 'ብግእዝ፦ {date}',
  },
  also_Ethiopian: {
    am: 'በፈረንጅ፦ {date}',
    en: 'Equivalent Greg: {date}',
    om: '{date}',
    ti: '{date}',
  },
  previous: { am: 'ያለፈው ወር', en: 'Previous month', om: "Ji'a darbe", ti: 'ዝሓለፈ ወርሒ' },
  next: { am: 'ቀጣዩ ወር', en: 'Next month', om: "Ji'a itti aanu", ti: 'ዝቕጽል ወርሒ' },
  failed: {
    am: '{month}፦ መጫን አልተቻለም።',
    en: '{month} could not be loaded.',
    om: "{month}: fe'uu hin dandeenye.",
    ti: '{month}፦ ምጽዓን ኣይተኻእለን።',
  },

  entries: { am: 'ተግባሮችና ዝግጅቶች', en: 'TASKS & EVENTS', om: 'HOJIIWWANII FI SAGANTAALEE', ti: 'ዕማማትን መደባትን' },
  none: {
    am: 'ለዚህ ቀን የተመዘገበ ነገር የለም',
    en: 'NO MISSIONS LOGGED',
    om: "Guyyaa kanaaf wanti galmaa'e hin jiru",
    ti: 'ንዚ መዓልቲ ዝተመዝገበ የለን',
  },
  add: { am: 'አዲስ ጨምር', en: 'ADD ENTRY', om: 'Haaraa dabali', ti: 'ሓድሽ ወስኽ' },
  task: { am: 'ተግባር', en: 'Task', om: 'Hojii', ti: 'ዕማም' },
  event: shared.event,
  global: { am: 'ለመላው ቡድን', en: 'Global Sync', om: 'Garee hundaaf', ti: 'ንመላእ ጉጅለ' },
  appointment: shared.appointment,
  followup: shared.followUp,
  live: shared.live,
  ticket: { am: 'ትኬት', en: 'Ticket', om: 'Tikeetii', ti: 'ቲኬት' },
  tot: { am: 'TOT', en: 'TOT', om: 'TOT', ti: 'TOT' },
  auto: { am: 'በራሱ የመጣ', en: 'Auto', om: 'Ofumaan kan dhufe', ti: 'ባዕሉ ዝመጸ' },
  reminds: { am: 'ያስታውሳል', en: 'Reminds you', om: 'Si yaadachiisa', ti: 'የዘኻኽረኩም' },
  done: { am: 'ተጠናቋል፦ {title}', en: 'Completed: {title}', om: 'Xumurameera: {title}', ti: 'ተወዲኡ፦ {title}' },
  delete: { am: 'አጥፋ፦ {title}', en: 'Delete: {title}', om: 'Haqi: {title}', ti: 'ደምስስ፦ {title}' },

  comes_by_itself: {
    am: 'ℹ️ ይህ በራሱ የመጣ ነው ({kind}) — ከዋናው ገጹ ያስተካክሉት',
    en: 'ℹ️ This came automatically ({kind}) — change it on its own page',
    om: 'ℹ️ Kun ofumaan dhufe ({kind}) — fuula isaa irratti sirreessi',
    ti: 'ℹ️ እዚ ባዕሉ ዝመጸ እዩ ({kind}) — ኣብ ቀንዲ ገጹ ኣዐርዩዎ',
  },
  open: shared.open,
  added: { am: '✓ "{title}" ተጨምሯል', en: '✓ "{title}" added', om: '✓ "{title}" dabalameera', ti: '✓ «{title}» ተወሲኹ' },
  deleted: {
    am: '🗑 "{title}" ተሰርዟል',
    en: '🗑 "{title}" deleted',
    om: '🗑 "{title}" haqameera',
    ti: '🗑 «{title}» ተደምሲሱ',
  },
  undo: shared.undo,
  not_created: {
    am: '⚠️ መጨመር አልተቻለም።',
    en: '⚠️ Could not create.',
    om: '⚠️ Dabaluu hin dandeenye.',
    ti: '⚠️ ምውሳኽ ኣይተኻእለን።',
  },
  not_deleted: {
    am: '⚠️ ማጥፋት አልተቻለም።',
    en: '⚠️ Could not delete.',
    om: '⚠️ Haquu hin dandeenye.',
    ti: '⚠️ ምድምሳስ ኣይተኻእለን።',
  },
  not_updated: {
    am: '⚠️ መቀየር አልተቻለም።',
    en: '⚠️ Could not update.',
    om: '⚠️ Jijjiiruu hin dandeenye.',
    ti: '⚠️ ምቕያር ኣይተኻእለን።',
  },

  period: { am: 'የተመረጠው ቀን', en: 'Selected Period', om: 'Guyyaa filatame', ti: 'ዝተመረጸ መዓልቲ' },
  day: { am: 'የቀኑ ስራ', en: 'Day Intelligence', om: 'Hojii guyyichaa', ti: 'ስራሕ መዓልቲ' },
  day_count: {
    am: '{n} ተግባር ተመዝግቧል',
    en: '{n} mission{s} identified',
    om: "Hojiin {n} galmaa'eera",
    ti: '{n} ዕማም ተመዝጊቡ',
  },
  reminders: { am: 'የወሩ አስታዋሾች', en: 'Active Reminders', om: "Yaadachiisa ji'aa", ti: 'መዘኻኸሪታት ወርሒ' },
  reminders_count: {
    am: '{n} አስታዋሽ ይጠብቃል',
    en: '{n} critical hooks',
    om: 'Yaadachiisni {n} eegaa jira',
    ti: '{n} መዘኻኸሪ ይጽበ ኣሎ',
  },

  sheet: { am: 'አዲስ መዝገብ', en: 'NEW LOG ENTRY', om: 'Galmee haaraa', ti: 'ሓድሽ መዝገብ' },
  entry_title: { am: 'ርዕስ', en: 'Title / Mission', om: 'Mata duree', ti: 'ኣርእስቲ' },
  entry_title_hint: {
    am: 'ለምሳሌ፦ የቡድን ስብሰባ',
    en: 'Command Title...',
    om: "Fakkeenyaaf: Walga'ii garee",
    ti: 'ንኣብነት፦ ኣኼባ ጉጅለ',
  },
  entry_time: { am: 'ሰዓት', en: 'Execute Time', om: "Sa'aatii", ti: 'ሰዓት' },
  entry_type: shared.type,
  entry_text: { am: 'መግለጫ', en: 'Strategic Description', om: 'Ibsa', ti: 'መግለጺ' },
  entry_text_hint: { am: 'ዝርዝር…', en: 'Tactical details...', om: "Bal'ina…", ti: 'ዝርዝር…' },
  entry_reminder: { am: 'አስታውሰኝ', en: 'Active Reminder Hook', om: 'Na yaadachiisi', ti: 'ኣዘኻኽረኒ' },
  reminder_on: {
    am: 'በሰዓቱ ማሳወቂያ ይመጣል',
    en: 'Notification Trigger ON',
    om: 'Yeroo isaatti beeksisni ni dhufa',
    ti: 'ኣብ ሰዓቱ መፍለጢ ይመጽእ',
  },
  reminder_off: {
    am: 'ማሳወቂያ አይመጣም',
    en: 'Notification Trigger OFF',
    om: 'Beeksisni hin dhufu',
    ti: 'መፍለጢ ኣይመጽእን',
  },
  for_team: { am: 'ለመላው ቡድኔ', en: 'For my whole team', om: 'Garee koo hundaaf', ti: 'ንመላእ ጉጅለይ' },
  for_team_text: {
    am: 'ከስርዎ ያሉ ሁሉ በካላንደራቸው ያዩታል፤ ሲያስቀምጡት ማሳወቂያ ይደርሳቸዋል',
    en: 'Everybody below you sees it in their calendar, and is told as you save it',
    om: "Miseensonni si jala jiran hundi kaalaandarii isaanii irratti ni argu; yeroo olkaa'amu beeksisni isaan ga'a",
    ti: 'ኣብ ትሕቴኹም ዘለዉ ኩሎም ኣብ ካለንደሮም ይርእይዎ፤ ምስ ዓቀብኩምዎ መፍለጢ ይበጽሖም',
  },
  for_all: { am: 'ለሁሉም አባላት', en: 'For all members', om: 'Miseensota hundaaf', ti: 'ንኹሎም ኣባላት' },
  for_all_text: {
    am: 'ሁሉም አባላት በካላንደራቸው ያዩታል፤ ሲያስቀምጡት ማሳወቂያ ይደርሳቸዋል',
    en: 'All members see it in their calendar, and are told as you save it',
    om: "Miseensonni hundi kaalaandarii isaanii irratti ni argu; yeroo olkaa'amu beeksisni isaan ga'a",
    ti: 'ኩሎም ኣባላት ኣብ ካለንደሮም ይርእይዎ፤ ምስ ዓቀብኩምዎ መፍለጢ ይበጽሖም',
  },
  save: { am: 'አስቀምጥ', en: 'AUTHORIZE ENTRY', om: "Olkaa'i", ti: 'ዓቅብ' },
  title_required: {
    am: '⚠️ ርዕስ ያስፈልጋል',
    en: '⚠️ A title is required',
    om: '⚠️ Mata dureen dirqama',
    ti: '⚠️ ኣርእስቲ ኣድላዪ እዩ',
  },
});

/**
 * Each of these words is at once a possible source of an entry and a key of calendarText, so a new
 * kind needs a line in both places. The const assertion keeps the words as literal types, which
 * lets the result of find serve as a key without a cast. The comparison is exact: 'live' gives the
 * shared word for live, whereas 'Live' or an unlisted source such as 'birthday' finds nothing and
 * falls back to 'auto', which reads 'Auto' in English. An unlisted source thus still gets a
 * readable label instead of a missing one.
 */
const kinds = ['appointment', 'followup', 'live', 'ticket', 'tot'] as const;
/** What an automatic entry came from. */
export const eventKindLabel = (source: string): string => calendarText(kinds.find((kind) => kind === source) ?? 'auto');
