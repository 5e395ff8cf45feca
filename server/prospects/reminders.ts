/*
 * Once a day this claims appointments that passed over two days ago without a later contact, and
 * sends each owner a single notification covering them. The query both selects and marks the rows,
 * so a later run finds only what is newly due.
 */
import type { Database } from '../core/database';
import { asCall, everyDayAt } from '../core/jobs';
import { sql } from '../core/sql';
import { notify } from '../notifications/notify';
import { isSilent, openAppointment } from './rules';

const one = {
  am: '⏰ የ{name} ቀጠሮ ካለፈ 2 ቀን ሆኖታል',
  en: '⏰ The appointment with {name} passed 2 days ago',
  om: "⏰ Beellamni {name} erga darbee guyyaa 2 ta'eera",
  ti: '⏰ ናይ {name} ቆጸራ ካብ ዝሓልፍ 2 መዓልቲ',
};
const several = {
  am: '⏰ {n} ቀጠሮ ካለፈ 2 ቀን ሆኖታል',
  en: '⏰ {n} appointments passed 2 days ago',
  om: "⏰ Beellamoonni {n} erga darbanii guyyaa 2 ta'eera",
  ti: '⏰ {n} ቆጸራ ካብ ዝሓልፍ 2 መዓልቲ',
};
const message = {
  am: '{names} — ዛሬ ደውለው አዲስ ቀጠሮ ይያዙ።',
  en: '{names} — call today and make a new appointment.',
  om: "{names} — har'a bilbiliitii beellama haaraa qabadhu.",
  ti: '{names} — ሎሚ ደዊልኩም ሓድሽ ቆጸራ ሓዙ።',
};

/** Tells each member once of the appointments that passed two days ago and led to nothing. */
export const remindOfMissed = (database: Database): Promise<void> =>
  asCall(database, async (call) => {
    // Copying `next_at` into `reminded_for` stops a second reminder for the same date, while a
    // rescheduled appointment differs again and can qualify. `is distinct from` also lets a null
    // `reminded_for` through, which `<>` would not.
    const missed = await call.db.rows(sql`
      with missed as (
        update prospects p set reminded_for = next_at
        where next_at < now() - interval '2 days' and next_at > now() - interval '30 days'
          and ${openAppointment} and not ${isSilent} and reminded_for is distinct from next_at
          and (last_contact_at is null or last_contact_at < next_at)
        returning id, owner_id, full_name)
      select owner_id, array_agg(full_name order by id) as names, min(id) as id from missed group by owner_id`);
    // With seven names the title counts 7 and the message lists the first five. Only a single name
    // gets a `link_id`, as `min(id)` is then that prospect's.
    for (const { owner_id, names, id } of missed)
      await notify(call, owner_id, {
        type: 'prospect_overdue',
        title: names.length > 1 ? several : one,
        message,
        values: { n: names.length, name: names[0], names: names.slice(0, 5).join(', ') },
        link_type: 'prospect',
        ...(names.length === 1 && { link_id: id }),
      });
  });
everyDayAt('08:30', 'appointments without follow-up', remindOfMissed, '21:00');
