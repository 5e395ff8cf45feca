import { randomUUID } from 'node:crypto';
import { type FocusFigures, sessionFields } from '../../common/daily_work/focusSession';
import { namesOf } from '../../common/fields';
import type { Connection } from '../core/database';
import { dayOf, daysInARow, today } from '../core/days';
import { cutTextIn, recordIn, wholeIn } from '../core/fields';
import { get, post } from '../core/http';
import { tappedAt } from '../core/late';
import { columns, sql, valuesOf } from '../core/sql';

/** What a member's sessions add up to. One that went over midnight belongs to the day on which it ended. */
async function focusFigures(db: Connection, member: number) {
  const data = await db.row<FocusFigures>(sql`
    with done as (
      select ${dayOf(sql`ended_at`)} as day, sum(actual_min)::int as minutes, count(*)::int as sessions
      from focus_sessions where member_id = ${member} group by 1
    ), week as (
      select ${today} - ago as date, coalesce(minutes, 0) as minutes, coalesce(sessions, 0) as sessions
      from generate_series(0, 6) ago left join done on day = ${today} - ago
    ), recent as (
      select task, to_char(started_at at time zone 'Africa/Addis_Ababa', 'YYYY-MM-DD HH24:MI:SS') as started_at,
        actual_min, completed
      from focus_sessions where member_id = ${member} order by ended_at desc limit 20
    )
    select
      (select json_build_object('minutes', minutes, 'sessions', sessions) from week where date = ${today}) as today,
      (select json_build_object('minutes', sum(minutes)) from week) as week,
      ${daysInARow(sql`select day from done`)} as streak,
      (select json_agg(json_build_object('date', date, 'minutes', minutes, 'sessions', sessions) order by date) from week) as days,
      (select coalesce(json_agg(recent), '[]') from recent) as recent`);
  return { success: true, data };
}

get('/v1/deep_work/sessions.php', ({ db, me }) => focusFigures(db, me.id));

const names = namesOf(sessionFields).filter((name) => name !== 'actual_min');

/**
 * Records a session, also one that ended long ago: phones' clocks differ, so each says how many seconds ago it began and
 * ended. No member has more minutes than there were: what does not fit beside the sessions around it is left out.
 */
post('/v1/deep_work/sessions.php', async ({ db, me, body }) => {
  // A phone can't mend what it has kept for long: too long a text is cut.
  const texts = (['key', 'task'] as const).map((name) => [name, cutTextIn(body, name, sessionFields[name].longest)]);
  const session = recordIn({ ...body, ...Object.fromEntries(texts) }, sessionFields);
  const minutes = session.actual_min ?? 0;
  session.key ||= randomUUID();
  session.planned_min ??= minutes;
  const ended = wholeIn(body, 'ended_ago') ?? 0; // before the tap, as what follows
  const began = wholeIn(body, 'began_ago') ?? ended + minutes * 60;
  await db.rows(sql`select pg_advisory_xact_lock(61, ${me.id}::int)`);
  await db.rows(sql`
    with sent as (
      select ${tappedAt(body)} - ${began}::int * interval '1 second' as began,
        ${tappedAt(body)} - ${ended}::int * interval '1 second' as ended
    ), room as (
      select began, ended, round(extract(epoch from least(
        ${minutes}::int * interval '1 minute',
        ended - began,
        greatest(ended, max(ended_at)) - least(began, min(started_at)) - coalesce(sum(actual_min), 0) * interval '1 minute'
      )) / 60)::int as minutes
      from sent left join focus_sessions on member_id = ${me.id} and started_at < ended and ended_at > began
      group by began, ended
    )
    insert into focus_sessions (member_id, started_at, ended_at, actual_min, ${columns(names)})
    select ${me.id}::int, began, ended, minutes, ${valuesOf(session, names)}
    from room where minutes > 0
    on conflict do nothing`);
  return focusFigures(db, me.id);
});
