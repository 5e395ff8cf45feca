import type { Connection, Database, Row } from '../core/database';
import { cutTextIn, flagIn, listIn, momentIn, objectIn, type Sent, wholeIn } from '../core/fields';
import { post } from '../core/http';
import { everyMinutes, soon } from '../core/jobs';
import { sql } from '../core/sql';
import { sendPush } from './push';

/** After an outage nobody is told any more of what was due longer ago. */
const late = 2 * 3_600_000;

/** What a phone says of one number: what to show and when, or without a time that it is cancelled. */
function wordIn(sent: Sent, field: string): Row {
  const word = objectIn(sent, field);
  const at = momentIn(word, 'at');
  return {
    number: wholeIn(word, 'number', -1e15, 1e15) ?? 0,
    // Phones' clocks differ, so each says how long ago it was.
    ago: Math.max(0, wholeIn(word, 'ago', -1e15, 1e15) ?? 0),
    at,
    daily: flagIn(word, 'daily'),
    shown: at && {
      title: cutTextIn(word, 'title', 200),
      body: cutTextIn(word, 'body', 500),
      channel: cutTextIn(word, 'channel', 50),
      payload: cutTextIn(word, 'payload', 200),
      insistent: flagIn(word, 'insistent'),
      lasts: wholeIn(word, 'lasts'),
    },
  };
}

/** Takes over what a phone has planned and cancelled, and answers with the member's whole plan. */
post(
  '/v1/notifications/plan.php',
  async ({ db, me, body, later }) => {
    const words = listIn(body, 'words', 500, wordIn);
    if (words.length) await takeOver(db, me.id, words);
    // The job may come too late for those.
    if (words.some(({ at }) => at && Date.parse(at) < Date.now() + 60_000)) later(pushPlanned);
    const plan = await db.rows(sql`
      select number, at, daily, shown from planned_notifications
      where member_id = ${me.id} and (daily or at > now() - interval '1 day') order by at`);
    return { success: true, plan: plan.map(({ shown, ...planned }) => ({ ...planned, ...shown })) };
  },
  { limit: { times: 120, minutes: 10 } },
);

async function takeOver(db: Connection, member: number, words: Row[]): Promise<void> {
  await db.rows(sql`
    insert into planned_notifications (member_id, number, said_at, at, daily, open, shown)
    select distinct on (number) ${member}::int, number, now() - ago * interval '1 millisecond', at, daily,
      at is not null and (daily or at > now() - interval '1 day'), coalesce(shown, '{}')
    from jsonb_to_recordset(${JSON.stringify(words)}::jsonb)
      w (number bigint, ago float8, at timestamptz, daily boolean, shown jsonb)
    order by number, ago
    on conflict (member_id, number) do update
      set (said_at, at, daily, open, shown) = (excluded.said_at, excluded.at, excluded.daily, excluded.open, excluded.shown)
      where excluded.said_at > planned_notifications.said_at
        -- by a clock that ran ahead
        or planned_notifications.said_at > now() + interval '1 minute'`);
  // More than anybody plans.
  await db.rows(sql`
    delete from planned_notifications where member_id = ${member} and number in (
      select number from planned_notifications where member_id = ${member} order by said_at desc offset 2000)`);
}

let next: ReturnType<typeof setTimeout> | undefined;

/** Sends what is due to all phones of its members. Each phone shows it once, whether the own plan there came first or not. */
export async function pushPlanned(database: Database): Promise<void> {
  // What a phone is changing just now is left for the next look; of one member no more goes than anybody reads at once.
  const due = await database.rows(sql`
    with due as (
      update planned_notifications set open = daily, at = case when daily
        then at + (floor(extract(epoch from now() - at) / 86400) + 1) * interval '24 hours' else at end
      where (member_id, number) in (
        select member_id, number from planned_notifications where open and at <= now() for update skip locked)
      returning member_id, number, shown, case when daily then at - interval '24 hours' else at end as at
    )
    select member_id, number, shown, at from (
      select *, row_number() over (partition by member_id order by at desc, number) as place from due) due
    where place <= 20`);
  await sendPush(
    database,
    due
      .map(({ member_id, number, shown, at }) => ({ ...shown, to: member_id, number, at: Date.parse(at) }))
      .filter(({ at }) => Date.now() - at < late)
      // What comes later than this is made up for by the phone itself, as something that was missed.
      .map((planned) => ({ ...planned, type: 'planned', urgent: true, seconds: 900 })),
  );
  // Reminders are for a minute of the clock, and the job comes at any second.
  const row = await database.row(sql`
    select extract(epoch from min(at) - now()) * 1000 as wait from planned_notifications where open`);
  clearTimeout(next);
  if (row?.wait != null && row.wait < 120_000)
    next = soon(Math.max(1000, row.wait), 'Planned notifications', () => pushPlanned(database));
}
everyMinutes(1, 'send planned notifications', pushPlanned);
everyMinutes(60, 'forget old planned notifications', (database) =>
  database.rows(sql`
    delete from planned_notifications where not open and greatest(at, said_at) < now() - interval '30 days'`),
);
