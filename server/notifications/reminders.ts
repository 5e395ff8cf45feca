import alarm from '../../app/assets/sounds/qvl_alarm.wav?url&no-inline';
import { reportReminder } from '../../common/daily_work/reportRules';
import { ethiopianClock } from '../../common/dates';
import type { Database, Row } from '../core/database';
import { startOf, today } from '../core/days';
import { get } from '../core/http';
import { everyMinutes } from '../core/jobs';
import { type Sql, sql } from '../core/sql';
import { type Notice, notifyFromJob } from './notify';

/** The app reads "1" as on, and everything but the switches leniently. */
get('/v1/notifications/settings.php', async ({ db }) => {
  const reminders = await db.rows(sql`select * from reminders`);
  const settingsOf = (kind: string, prefix: string, enabled: string) => {
    const row = reminders.find((each) => each.kind === kind) as Row;
    return {
      [enabled]: row.enabled ? '1' : '0',
      [`${prefix}_sound_url`]: row.sound_url ?? alarm,
      [`${prefix}_ring_duration`]: row.ring_minutes,
      [`${prefix}_ring_interval`]: row.every_minutes,
      [`${prefix}_start_eth`]: ethiopianClock(row.starts),
      [`${prefix}_end_eth`]: ethiopianClock(row.ends),
    };
  };
  return {
    success: true,
    settings: {
      ...settingsOf('daily', 'daily_report', 'daily_report_enabled'),
      ...settingsOf('todo', 'todo', 'todo_reminder_enabled'),
    },
  };
});

interface Ring {
  /** True for the members `m` who still have it to do today. */
  open: Sql;
  /** True for those whose own phones have just planned to say the same: they are rung the next time. */
  told?: Sql;
  notice: Notice;
}
const rings: Record<'todo' | 'daily', Ring> = {
  daily: {
    open: sql`m.role in ('trainee', 'ibo', 'leader')
      and not exists (select 1 from daily_reports r where r.member_id = m.id and r.day = ${today})`,
    told: sql`exists (select 1 from planned_notifications p
      where p.member_id = m.id and p.number = ${reportReminder} and p.at between now() - interval '10 minutes' and now())`,
    notice: {
      type: 'daily_report_ring',
      link_type: 'daily_report',
      title: {
        am: '📝 የዕለት ሪፖርት ሰዓት ደርሷል!',
        en: '📝 It is time for the daily report!',
        om: "📝 Yeroon gabaasa guyyaa ga'eera!",
        ti: '📝 ሰዓት ዕለታዊ ሪፖርት ኣኺሉ!',
      },
      message: {
        am: 'እባክዎ የዛሬውን ሪፖርት አሁን ያስገቡ',
        en: "Please send today's report now",
        om: "Maaloo gabaasa har'aa amma ergi",
        ti: 'በጃኹም ናይ ሎሚ ሪፖርት ሕጂ ስደዱ',
      },
    },
  },
  todo: {
    open: sql`exists (select 1 from tasks t
      where t.member_id = m.id and t.completed_at is null and t.due_at < ${startOf(sql`${today} + 1`)})`,
    notice: {
      type: 'todo_ring',
      link_type: 'todo',
      title: {
        am: '📋 የዛሬ ስራዎችዎ ይጠብቁዎታል!',
        en: "📋 Today's tasks are waiting for you!",
        om: "📋 Hojiiwwan har'aa si eegaa jiru!",
        ti: '📋 ናይ ሎሚ ዕማማት ይጽበዩኹም ኣለዉ!',
      },
      message: { am: 'To-Do ይክፈቱ', en: 'Open your To-Do', om: 'To-Do kee bani', ti: 'To-Do ክፈቱ' },
    },
  },
};

/** What a member `m` has nothing left to do of today, for the phones on which it was not done. */
export const doneToday = sql`
  jsonb_build_object('todo', not (${rings.todo.open}), 'daily', not (${rings.daily.open}))`;

/** Of a notification `n` of the member `m`: a ring is read, too, once its work is done, or its day is over. */
const isPast = ({ notice, open }: Ring) => sql`
  n.type = ${notice.type} and (n.created_at < ${startOf(today)} or not (${open}))`;
export const isRead = sql`(n.is_read or ${isPast(rings.todo)} or ${isPast(rings.daily)})`;

/** Rings what is due. A server that stood still at the time makes up for it within the reminder's hours, never at night. */
export async function ringReminders(database: Database): Promise<void> {
  const due = await database.rows(sql`
    update reminders set rung_at = now()
    where enabled and (now() at time zone 'Africa/Addis_Ababa')::time >= starts
      and (now() at time zone 'Africa/Addis_Ababa')::time < ends
      and (rung_at is null or rung_at > now()
        or rung_at <= now() - every_minutes * interval '1 minute' + interval '30 seconds')
    returning kind, every_minutes`);
  for (const { kind, every_minutes } of due) {
    const { open, told = sql`false`, notice } = rings[kind as keyof typeof rings];
    const members = await database.rows(sql`
      select m.id from members m where m.status = 'active' and ${open} and not ${told}`);
    const ids = members.map((member) => member.id);
    // Only the last ring stays in the inbox.
    await database.rows(sql`delete from notifications where type = ${notice.type} and member_id = any(${ids}::int[])`);
    await notifyFromJob(database, ids, {
      ...notice,
      openly: true,
      push: { urgent: true, seconds: every_minutes * 60 },
    });
  }
}
everyMinutes(1, 'ring for open reports and tasks', ringReminders);
