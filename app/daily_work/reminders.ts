import { textTable } from '../core/language';
import { buildNotificationPayload } from '../notifications/payload';
import { cancelNotification, type Scheduled, scheduleNotification } from '../services/scheduledNotifications';

const text = textTable({
  appointment: {
    am: '📞 የቀጠሮ ሰዓት — {name}',
    en: '📞 Time for your appointment — {name}',
    om: "📞 Yeroon beellamaa ga'eera — {name}",
    ti: '📞 ሰዓት ቆጸራ ኣኺሉ — {name}',
  },
  call: { am: 'ደውለው ያግኙ', en: 'call them now', om: 'bilbiliitii dubbisi', ti: 'ደዊልኩም ርኸቡ' },
  soon: {
    am: '⏰ በ15 ደቂቃ ውስጥ ቀጠሮ',
    en: '⏰ Appointment in 15 minutes',
    om: '⏰ Beellama daqiiqaa 15 keessatti',
    ti: '⏰ ኣብ ውሽጢ 15 ደቒቕ ቆጸራ',
  },
  task: {
    am: 'የተግባር ሰዓት ደርሷል',
    en: 'It is time for this task',
    om: "Yeroon hojii kanaa ga'eera",
    ti: 'ሰዓት ናይዚ ዕማም ኣኺሉ',
  },
  morning: {
    am: '🌅 እንደምን አደሩ! የዛሬ ቱዱ ሊስት ይመልከቱ',
    en: "🌅 Good morning! Look at today's to-do list",
    om: "🌅 Akkam bulte! Tarree To-Do har'aa ilaali",
    ti: '🌅 ከመይ ሓዲርኩም! ናይ ሎሚ ዝርዝር To-Do ርኣዩ',
  },
  appointments: {
    am: '📅 {n} ቀጠሮ · ',
    en: '📅 Appointments: {n} · ',
    om: '📅 Beellama {n} · ',
    ti: '📅 {n} ቆጸራ · ',
  },
  counts: {
    am: '✅ {n} ተግባር · ⚠️ {late} ያለፈ',
    en: '✅ Tasks: {n} · ⚠️ Overdue: {late}',
    om: '✅ Hojii {n} · ⚠️ Kan darbe {late}',
    ti: '✅ {n} ዕማም · ⚠️ {late} ዝሓለፈ',
  },
  plan: {
    am: 'ቀንዎን አሁን ያቅዱ',
    en: 'Plan your day now',
    om: 'Guyyaa kee amma karoorsi',
    ti: 'መዓልትኹም ሕጂ ውጠኑ',
  },
});

/** The place in this list is part of the number, on every phone: new kinds go to its end. */
const kinds = ['task', 'appointment', 'soon'] as const;

/** Each thing has a number of its own for each kind of reminder, above the few that are fixed (up to 99999). */
export const notificationIdFor = (kind: (typeof kinds)[number], id: number): number =>
  100_000 + id * 8 + kinds.indexOf(kind);

const agenda = buildNotificationPayload('todo', 'todo');

/** Plans it in place of an earlier one; without a time there is none. By its type the phone counts what was missed. */
function remind(type: string, number: number, at: Date | undefined, shown: Pick<Scheduled, 'title' | 'body'>): void {
  const payload = buildNotificationPayload(type, 'todo');
  if (at) scheduleNotification({ number, at: at.getTime(), channel: 'appointment_channel', payload, ...shown });
  else cancelNotification(number);
}

interface Task {
  id: number;
  title: string;
  due?: Date | undefined;
  completed: boolean;
}
/** To be told whenever a task has changed. One that was deleted counts as completed. */
export const remindOfTask = ({ id, title, due, completed }: Task): void =>
  remind('task', notificationIdFor('task', id), completed ? undefined : due, {
    title: `⏰ ${title}`,
    body: text('task'),
  });

interface Appointment {
  fullName: string;
  phone: string;
  appointmentDate: Date | undefined;
  isAppointmentOpen: boolean;
}
/** To be told whenever a prospect's appointment may have changed; of one that was deleted nothing but the id. */
export function remindOfAppointment(id: number, prospect?: Appointment): void {
  const { fullName: name = '', phone = '' } = prospect ?? {};
  const at = prospect?.isAppointmentOpen ? prospect.appointmentDate : undefined;
  remind('appointment', notificationIdFor('appointment', id), at, {
    title: text('appointment', { name }),
    body: [phone, text('call')].filter(Boolean).join(' — '),
  });
  remind('appointment_soon', notificationIdFor('soon', id), at && new Date(at.getTime() - 15 * 60_000), {
    title: text('soon'),
    body: [name, phone].filter(Boolean).join(' — '),
  });
}

const day = 86_400_000;
/** The next time that it is six in the morning in Addis Ababa. */
export const nextMorning = (now: number): Date => new Date(Math.ceil((now - day / 8) / day) * day + day / 8);

/** What stands in the list that morning. */
export interface MorningCounts {
  appointments: number;
  open: number;
  overdue: number;
}
/** Its figures hold for the next morning; on those after it, until the agenda has been read again, none are told. */
export function remindOfMorning(at: Date, { appointments, open, overdue }: MorningCounts): void {
  const shown = { title: text('morning'), channel: 'qvl_alarm_v2', payload: agenda } as const;
  const counts = `${appointments ? text('appointments', { n: appointments }) : ''}${text('counts', { n: open, late: overdue })}`;
  scheduleNotification({ ...shown, number: 99_999, at: at.getTime(), body: open || overdue ? counts : text('plan') });
  scheduleNotification({ ...shown, number: 99_998, at: at.getTime() + day, daily: true, body: text('plan') });
}
