/*
 * Holds the wording of the prospect list in four languages and turns an appointment into the text
 * that cards and the sheet show. The functions below the table build on listText, and
 * appointmentText adds lateText for what is overdue. Whether an appointment is today or late is
 * read from the record; only tomorrow is worked out here, from the clock.
 */
import { formatClockTime } from '../../../common/dates';
import { heatWords } from '../../../common/prospects/words';
import * as shared from '../../../common/sharedWords';
import { formatShortDateTime, plainMonthDay } from '../../core/dates';
import { textTable } from '../../core/language';
import type { ProspectRecord } from '../prospects';

export const listText = textTable({
  title: shared.prospects,
  search: {
    am: 'በስም፣ ስልክ ወይም ከተማ ፈልግ',
    en: 'Name, phone or city',
    om: 'Maqaa, bilbila, magaalaa',
    ti: 'ብስም፣ ስልኪ ወይ ከተማ ድለ',
  },
  add: { am: 'ፕሮስፔክት ጨምር', en: 'Add a prospect', om: 'Prospect dabali', ti: 'ፕሮስፔክት ወስኽ' },

  all: shared.all,
  today: shared.today,
  overdue: { am: 'ያለፉ', en: 'Overdue', om: 'Kan darban', ti: 'ዝሓለፉ' },
  hot: heatWords.hot,
  upcoming: shared.upcoming,
  done: { am: 'የተጠናቀቁ', en: 'Done', om: 'Xumuraman', ti: 'ዝተወድኡ' },
  filter_title: { am: 'ማጣሪያ', en: 'Filter', om: 'Calaltuu', ti: 'መጻረዪ' },

  menu: shared.menu,
  contact_fail: shared.contactsNotOpened,

  late_one: {
    am: '{n} ክትትል ጊዜው አልፏል',
    en: '{n} follow-up is overdue',
    om: 'Hordoffiin {n} yeroon isaa darbeera',
    ti: '{n} ክትትል ግዜኡ ሓሊፉ',
  },
  late_many: {
    am: '{n} ክትትል ጊዜው አልፏል',
    en: '{n} follow-ups are overdue',
    om: 'Hordoffiin {n} yeroon isaa darbeera',
    ti: '{n} ክትትል ግዜኡ ሓሊፉ',
  },
  late_see: {
    am: 'ሰዓቱ አልፏል — ለመመልከት ይንኩ',
    en: 'Their time has passed — tap to see',
    om: 'Yeroon darbeera — ilaaluuf tuqi',
    ti: 'ሰዓቱ ሓሊፉ — ንምርኣይ ጠውቑ',
  },
  late_follow: {
    am: 'ሰዓቱ አልፏል — አሁን ይከታተሉ',
    en: 'Their time has passed — follow up now',
    om: 'Yeroon darbeera — amma hordofi',
    ti: 'ሰዓቱ ሓሊፉ — ሕጂ ተኸታተሉ',
  },
  duplicates: {
    am: '{n} ተደጋጋሚ መዝገብ ({g} ቁጥር)',
    en: '{n} duplicate record{s} (numbers: {g})',
    om: "Irra deebi'ame {n} (lakkoofsa {g})",
    ti: '{n} ዝተደጋገመ መዝገብ ({g} ቁጽሪ)',
  },

  work: { am: 'የዛሬ ስራ', en: "Today's work", om: "Hojii har'aa", ti: 'ናይ ሎሚ ስራሕ' },
  q_today: { am: 'ዛሬ የቀሩ', en: 'Still today', om: "Har'a hafan", ti: 'ሎሚ ዝተረፉ' },
  q_late: { am: 'የዘገዩ', en: 'Late', om: 'Kan turan', ti: 'ዝደንጐዩ' },
  q_uncalled: { am: 'ያልተደወሉ', en: 'Not called', om: 'Hin bilbi\u00adlamne', ti: 'ዘይተደወሉ' },
  q_done: { am: 'ዛሬ የተገናኙ', en: 'Reached today', om: "Har'a quunnam\u00adne", ti: 'ሎሚ ዝተራኸቡ' },
  figures: { am: 'አሃዞች', en: 'Figures', om: 'Lakkoofsota', ti: 'ኣሃዛት' },
  links: { am: 'የኔ ሊንኮች', en: 'My links', om: 'Liinkii koo', ti: 'ሊንክታተይ' },

  none: shared.noProspects,
  none_yet: {
    am: 'የመጀመሪያዎን ፕሮስፔክት ለመጨመር + ይንኩ',
    en: 'Tap + to add your first prospect',
    om: 'Prospect kee jalqabaa dabaluuf + tuqi',
    ti: 'ናይ መጀመርታ ፕሮስፔክትኩም ንምውሳኽ + ጠውቑ',
  },
  none_here: {
    am: 'ከ{n} ፕሮስፔክት የሚስማማ አልተገኘም',
    en: 'None of your {n} prospects matches',
    om: 'Prospect {n} keessaa kan walsimu hin argamne',
    ti: 'ካብ {n} ፕሮስፔክት ዝሰማማዕ ኣይተረኽበን',
  },
  clear_filters: { am: 'ማጣሪያውን አጽዳ', en: 'Clear filters', om: 'Calaltuu qulqulleessi', ti: 'መጻረዪ ኣጽሪ' },

  no_name: shared.noName,
  no_date: { am: 'ቀጠሮ አልተያዘም', en: 'No appointment', om: 'Beellama hin qabu', ti: 'ቆጸራ የብሉን' },
  at_today: { am: 'ዛሬ {time}', en: 'Today, {time}', om: "Har'a, {time}", ti: 'ሎሚ {time}' },
  at_tomorrow: { am: 'ነገ {time}', en: 'Tomorrow, {time}', om: 'Boru, {time}', ti: 'ጽባሕ {time}' },
  late: { am: 'ዘግይቷል', en: 'late', om: 'tureera', ti: 'ደንጕዩ' },
  days_late: { am: '{n} ቀን ዘግይቷል', en: '{n} d late', om: 'guyyaa {n} tureera', ti: '{n} መዓልቲ ደንጕዩ' },
  detail: { am: 'ሙሉ ታሪክ', en: 'Full history', om: 'Seenaa guutuu', ti: 'ምሉእ ታሪኽ' },
});

/** How long an overdue appointment has been waiting. */
export const lateText = ({ daysOverdue }: ProspectRecord): string =>
  daysOverdue ? listText('days_late', { n: daysOverdue }) : listText('late');

/** `short` leaves out the hour of one that passed days ago. */
export function appointmentText(record: ProspectRecord, short = false): string {
  const { appointmentDate } = record;
  if (!appointmentDate) return listText('no_date');
  // Needs daysOverdue above 0. With 2, a card shows the plain day and "2 d late"; an overdue
  // appointment with 0 goes on below and keeps its hour.
  if (short && record.daysOverdue) return `${plainMonthDay(appointmentDate)} · ${lateText(record)}`;
  const time = formatClockTime(appointmentDate);
  const tomorrow = new Date();
  // setDate carries past the end of a month: on 31 January, day 32 becomes 1 February. It moves by
  // a calendar day, so a change of the clocks does not shift the result as adding 24 hours could.
  tomorrow.setDate(tomorrow.getDate() + 1);
  // toDateString leaves out the hour, so any time tomorrow matches, in the device's time zone.
  // Days other than today and tomorrow get the short date with its time.
  const text = record.isAppointmentToday
    ? listText('at_today', { time })
    : appointmentDate.toDateString() === tomorrow.toDateString()
      ? listText('at_tomorrow', { time })
      : formatShortDateTime(appointmentDate);
  // Overdue with daysOverdue 0 and still today, this gives "Today, …" followed by "late"; with 2
  // and `short` off, the date and time followed by "2 d late".
  return record.isAppointmentOverdue ? `${text} · ${lateText(record)}` : text;
}
