/*
 * Gives the agenda its words in four languages and turns an item's due time into short text.
 * agendaText looks up a key and fills placeholders such as {n} with the values passed along; the
 * functions below it use it or the date helpers and keep no state. whenText compares with
 * Date.now() itself, while overdueAgeText is handed the time, so the age it gives follows the
 * caller's clock.
 */
import { formatClockTime } from '../../../common/dates';
import * as shared from '../../../common/sharedWords';
import { formatShortDateTime, isToday, plainMonthDay } from '../../core/dates';
import { textTable } from '../../core/language';
import type { TodoItem } from './items';

/**
 * Some keys double as values: the filters and the tile call agendaText with a slot or priority as
 * it is, so morning, high, normal and the like must keep the names of those values. A placeholder
 * has to be spelled alike in each language of an entry and in the caller's object. The caller
 * takes late_many for a count above 1 and late_one for 1, though only the English wording differs.
 */
export const agendaText = textTable({
  title: shared.todoList,
  subtitle: {
    am: 'ተግባራትና ቀጠሮዎች',
    en: "TODAY'S MISSION",
    om: 'Hojii fi beellama',
    ti: 'ዕማማትን ቆጸራታትን',
  },

  attention: { am: 'ትኩረት ያስፈልጋል!', en: 'Needs attention!', om: 'Xiyyeeffannoo barbaada!', ti: 'ኣቓልቦ የድሊ!' },
  well: { am: 'በጥሩ ሁኔታ ላይ ነህ!', en: 'You are doing well!', om: 'Haala gaarii irra jirta!', ti: 'ኣብ ጽቡቕ ኩነታት ኣለኹም!' },
  late_one: {
    am: '{n} ተግባር ጊዜው አልፏል',
    en: '{n} task is overdue',
    om: 'Hojiin {n} yeroon isaa darbeera',
    ti: '{n} ዕማም ግዜኡ ሓሊፉ',
  },
  late_many: {
    am: '{n} ተግባር ጊዜው አልፏል',
    en: '{n} tasks are overdue',
    om: 'Hojiin {n} yeroon isaa darbeera',
    ti: '{n} ዕማም ግዜኡ ሓሊፉ',
  },
  late_now: {
    am: 'ሰዓቱ አልፏል — አሁን ያከናውኑ',
    en: 'The time has passed — do it now',
    om: 'Yeroon darbeera — amma hojjedhu',
    ti: 'ሰዓቱ ሓሊፉ — ሕጂ ፈጽሙ',
  },
  late_none: {
    am: 'ጊዜው ያለፈ ተግባር የለም',
    en: 'Nothing is overdue',
    om: 'Hojiin darbe hin jiru',
    ti: 'ዝሓለፈ ዕማም የለን',
  },
  rate: { am: 'አፈጻጸም · 7 ቀን', en: 'Performance · 7 days', om: 'Raawwii · Guyyaa 7', ti: 'ኣፈጻጽማ · 7 መዓልቲ' },

  new: { am: 'አዲስ ተግባር', en: 'NEW TASK', om: 'Hojii haaraa', ti: 'ሓድሽ ዕማም' },
  new_hint: {
    am: 'ዛሬ ምን ይሰራሉ?',
    en: "What's your mission t...",
    om: "Har'a maal hojjetta?",
    ti: 'ሎሚ እንታይ ክትሰርሑ ኢኹም?',
  },
  add: shared.add,
  day: shared.date,
  time: shared.time,
  is_today: shared.today,
  is_tomorrow: shared.tomorrow,
  priority: shared.priority,
  high: { am: 'ከፍተኛ', en: 'High', om: 'Olaanaa', ti: 'ልዑል' },
  normal: shared.medium,
  low: shared.low,
  morning: { am: 'ጠዋት', en: 'Morning', om: 'Ganama', ti: 'ንግሆ' },
  afternoon: { am: 'ከሰዓት', en: 'Afternoon', om: 'Waaree booda', ti: 'ድሕሪ ቀትሪ' },
  evening: { am: 'ማታ', en: 'Evening', om: 'Galgala', ti: 'ምሸት' },
  e_title: {
    am: 'እባክዎ የተግባር ርዕስ ያስገቡ!',
    en: 'Please enter a task title!',
    om: 'Maaloo mata duree hojii galchi!',
    ti: 'በጃኹም ኣርእስቲ ዕማም ኣእትዉ!',
  },
  e_past: {
    am: '⚠️ ሰዓቱ አልፏል — ሌላ ሰዓት ወይም «ነገ» ይምረጡ',
    en: '⚠️ That time has passed — choose another or “Tomorrow”',
    om: '⚠️ Yeroon kun darbeera — yeroo biraa yookaan “Boru” filadhu',
    ti: '⚠️ እዚ ሰዓት ሓሊፉ — ካልእ ሰዓት ወይ «ጽባሕ» ምረጹ',
  },
  added: { am: '✓ ተጨምሯል', en: '✓ Added', om: '✓ Dabalameera', ti: '✓ ተወሲኹ' },
  added_later: {
    am: '✓ ተጨምሯል — «ቀጣይ» ውስጥ ይገኛል',
    en: '✓ Added — you find it under “Upcoming”',
    om: '✓ Dabalameera — “Itti aanu” keessatti argatta',
    ti: '✓ ተወሲኹ — ኣብ «ዝቕጽል» ትረኽብዎ',
  },

  tab_today: { am: 'ዛሬ ({n})', en: 'Today ({n})', om: "Har'a ({n})", ti: 'ሎሚ ({n})' },
  tab_upcoming: { am: 'ቀጣይ ({n})', en: 'Upcoming ({n})', om: 'Itti aanu ({n})', ti: 'ዝቕጽል ({n})' },
  tab_done: { am: '✔ ({n})', en: '✔ ({n})', om: '✔ ({n})', ti: '✔ ({n})' },
  filters: { am: 'ማጣሪያ', en: 'FILTERS', om: 'Calaltuu', ti: 'መጻረዪ' },
  all: shared.all,
  tasks: { am: 'ተግባሮች', en: 'Tasks', om: 'Hojiiwwan', ti: 'ዕማማት' },
  events: shared.events,
  appointments: shared.appointment,
  clear_filters: { am: 'ማጣሪያውን አጽዳ', en: 'Clear the filters', om: 'Calaltuu qulqulleessi', ti: 'መጻረዪ ኣጽሪ' },
  none: { am: 'ገና ምንም ተግባር የለም', en: 'NO TASKS YET', om: 'Ammaaf hojiin hin jiru', ti: 'ክሳብ ሕጂ ዕማም የለን' },
  none_hint: {
    am: 'የመጀመሪያ ተግባርዎን ከላይ ይጨምሩ',
    en: 'Add your first mission above',
    om: 'Hojii kee jalqabaa gubbaatti dabali',
    ti: 'ናይ መጀመርታ ዕማምኩም ኣብ ላዕሊ ወስኹ',
  },

  done: { am: 'ተጠናቋል', en: 'Done', om: 'Xumurameera', ti: 'ተወዲኡ' },
  overdue: { am: 'ያለፈ', en: 'OVERDUE', om: 'Kan darbe', ti: 'ዝሓለፈ' },
  minutes: shared.countedMinutes,
  hours: shared.countedHours,
  days: shared.countedDays,
  appointment_with: {
    am: 'ቀጠሮ፦ {name}',
    en: 'Appointment: {name}',
    om: 'Beellama: {name}',
    ti: 'ቆጸራ፦ {name}',
  },
  call: shared.call,

  ticked: {
    am: '✅ ተጠናቋል — ተቀምጧል',
    en: '✅ Done — saved',
    om: "✅ Xumurameera — olkaa'ameera",
    ti: '✅ ተወዲኡ — ተዓቂቡ',
  },
  unticked: {
    am: '↩️ ወደ ያልተጠናቀቀ ተመልሷል',
    en: '↩️ Back on the list',
    om: "↩️ Gara tarreetti deebi'eera",
    ti: '↩️ ናብ ዝርዝር ተመሊሱ',
  },
  moved: {
    am: '✓ ወደ {when} ተዛውሯል',
    en: '✓ Moved to {when}',
    om: '✓ Gara {when} darbeera',
    ti: '✓ ናብ {when} ተሰጋጊሩ',
  },
  edited: { am: '✓ ተስተካክሏል', en: '✓ Changed', om: '✓ Sirreeffameera', ti: '✓ ተኣሪሙ' },
  deleted: { am: '✓ ተግባሩ ተሰርዟል', en: '✓ Task deleted', om: '✓ Hojiin haqameera', ti: '✓ ዕማም ተደምሲሱ' },
  held: {
    am: '✓ ቀጠሮው ተወግዷል (Hold)',
    en: '✓ Appointment removed (on hold)',
    om: '✓ Beellamni haqameera (dhaabbateera)',
    ti: '✓ ቆጸራ ተወጊዱ (ደው ኢሉ)',
  },
});

/**
 * The name of an appointment is set into a phrase, so Hawi reads "Appointment: Hawi" in English; a
 * task or event keeps its title as it stands.
 */
export const titleText = ({ kind, title }: TodoItem): string =>
  kind === 'appointment' ? agendaText('appointment_with', { name: title }) : title;

/** Of today the hour alone; `short` leaves it out for what passed on another day. */
export function whenText({ due }: TodoItem, short = false): string {
  // Without a due time there is nothing to show, and the lines below need a real Date.
  if (!due) return '';
  // Today is tested first, so what passed this morning still shows its hour, even with short.
  if (isToday(due)) return formatClockTime(due);
  // On 5 March, something due on 3 March at 09:00 gives the month and day alone with short, and
  // the date with its time without it. What lies ahead keeps its time either way.
  return short && due.getTime() < Date.now() ? plainMonthDay(due) : formatShortDateTime(due);
}

/** How long ago it was due: "59m", "3h", "2d". */
export function overdueAgeText({ due }: TodoItem, now: number): string {
  // Dividing by 60,000 turns milliseconds into minutes, and the fraction is cut off: 59 minutes 50
  // seconds stay 59. A missing due time counts as 0. A time still ahead gives a number below zero
  // that ends in the minutes branch, so this is for items known to be late.
  const minutes = due ? Math.trunc((now - due.getTime()) / 60_000) : 0;
  if (minutes < 60) return agendaText('minutes', { n: minutes });
  // Larger units are cut off as well: 119 minutes are 1 hour and 1,439 are 23 hours. From 1,440, a
  // full day, days are counted, so 2,879 minutes are still 1 day.
  return minutes < 1440
    ? agendaText('hours', { n: Math.trunc(minutes / 60) })
    : agendaText('days', { n: Math.trunc(minutes / 1440) });
}
