import alarm from '../../app/assets/sounds/qvl_alarm.wav?url&no-inline';
import type { Row } from '../core/database';
import { get } from '../core/http';
import { sql } from '../core/sql';

/** The hour as Ethiopians count it, from six in the morning and from six in the evening: "21:30:00" is "3:30". */
const ethiopianClock = (time: string) => `${(Number(time.slice(0, 2)) + 6) % 12 || 12}${time.slice(2, 5)}`;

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
