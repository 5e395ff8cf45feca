import * as shared from '../../common/sharedWords';
import type { Connection } from '../core/database';
import { today } from '../core/days';
import { dayIn, flagIn, idIn, listIn, objectIn, textIn, unreadable, wholeIn, wrongField } from '../core/fields';
import { get, post, Refusal } from '../core/http';
import { sql } from '../core/sql';

/** The journey's day that the calendar shows; after the ninetieth it stays there. */
const currentDay = sql`(case when ${today} - started_on >= 90 then 90 else ${today} - started_on + 1 end)`;

async function journeyOf(db: Connection, member: number) {
  const own = await db.row(sql`
    select started_on is not null as is_locked, started_on as start_date, coalesce(${currentDay}, 1) as current_day,
      completed_days, material_ready, schedule_set,
      target_bonus, target_rank, target_sales, target_ibo, target_reward, signature
    from journeys where member_id = ${member}`);
  const all = await db.row(sql`
    select count(*)::int as total_participants
    from journeys join members m on m.id = member_id
    where started_on > ${today} - 90 and m.status <> 'blocked'`);
  return { is_locked: false, start_date: null, current_day: 1, completed_days: [], ...own, ...all };
}

get('/v1/journey/get.php', async ({ db, me }) => ({ success: true, data: await journeyOf(db, me.id) }));

/**
 * Stores the whole journey. It starts today when it is locked for the first time, and nothing takes that back. A phone
 * that sends no first day does not know of a running journey: it changes nothing and reads in the answer how things are.
 */
post('/v1/journey/save.php', async ({ db, me, body }) => {
  const daysIn = (field: string) => listIn(body, field, 90, (sent, each) => wholeIn(sent, each, 1, 90)).filter(Boolean);
  const days = daysIn('completed_days');
  // Days that another phone has marked stay, unless this one has seen them.
  const seen = 'seen_days' in body ? daysIn('seen_days') : null;
  const text = (field: string) => textIn(body, field, 200);
  await db.rows(sql`
    insert into journeys as kept (member_id, started_on, completed_days, material_ready, schedule_set,
      target_bonus, target_rank, target_sales, target_ibo, target_reward, signature)
    values (${me.id}, case when ${flagIn(body, 'is_locked')} then ${today} end, ${[...new Set(days)]}::int[],
      ${flagIn(body, 'material_ready')}, ${flagIn(body, 'schedule_set')}, ${text('target_bonus')}, ${text('target_rank')},
      ${text('target_sales')}, ${text('target_ibo')}, ${text('target_reward')}, ${text('signature')})
    on conflict (member_id) do update set
      started_on = coalesce(kept.started_on, excluded.started_on),
      completed_days = excluded.completed_days || array(
        select day from unnest(kept.completed_days) day
        where day <> all (${seen}::int[]) and day <> all (excluded.completed_days)),
      material_ready = excluded.material_ready, schedule_set = excluded.schedule_set,
      target_bonus = excluded.target_bonus, target_rank = excluded.target_rank, target_sales = excluded.target_sales,
      target_ibo = excluded.target_ibo, target_reward = excluded.target_reward, signature = excluded.signature
    where kept.started_on is null or ${dayIn(body, 'start_date') !== null}`);
  return { success: true, data: await journeyOf(db, me.id) };
});

/** The counts of the current day, and those of later days for who has worked ahead. */
async function routinesOf(db: Connection, member: number) {
  const routines = await db.rows(sql`
    select id, routine_key, name, icon_key, color_key, target_count, place as sort_order, true as is_locked
    from journey_routines where member_id = ${member} order by place`);
  const counts = await db.rows(sql`
    select day, day = ${currentDay} as today, json_object_agg(routine_id, count) as counts
    from journey_counts join journey_routines r on r.id = routine_id join journeys using (member_id)
    where member_id = ${member} and day >= ${currentDay} group by day, started_on`);
  return {
    routines,
    is_locked: routines.length > 0,
    today_completions: counts.find((each) => each.today)?.counts ?? {},
    later_completions: Object.fromEntries(counts.filter((each) => !each.today).map((each) => [each.day, each.counts])),
  };
}

get('/v1/journey90/routines.php', async ({ db, me }) => ({ success: true, data: await routinesOf(db, me.id) }));

const noRoutine = shared.chooseRoutine;

/** Saving locks the routines; whoever saves again is answered with those that stand. */
post('/v1/journey90/routines.php?action=save', async ({ db, me, body }) => {
  const sent = listIn(body, 'routines', 50, objectIn);
  if (!sent.length) throw wrongField('routines', noRoutine);
  const routines = sent.map((routine, place) => ({
    place,
    routine_key: textIn(routine, 'routine_key', 60) || 'custom',
    name: textIn(routine, 'name', 200) || 'Task',
    icon_key: textIn(routine, 'icon_key', 60) || 'task',
    color_key: textIn(routine, 'color_key', 60) || 'gold',
    target_count: wholeIn(routine, 'target_count', 1, 20) ?? 1,
  }));
  await db.rows(sql`select pg_advisory_xact_lock(134, ${me.id}::int)`);
  await db.rows(sql`
    insert into journey_routines (member_id, place, routine_key, name, icon_key, color_key, target_count)
    select ${me.id}::int, r.* from jsonb_to_recordset(${JSON.stringify(routines)}::jsonb)
      r (place int, routine_key text, name text, icon_key text, color_key text, target_count int)
    where not exists (select from journey_routines where member_id = ${me.id})`);
  return { success: true, data: await routinesOf(db, me.id) };
});

const notFound = {
  am: 'ይህ ተግባር አልተገኘም።',
  en: 'This routine was not found.',
  om: 'Hojiin guyyaa kun hin argamne.',
  ti: 'እዚ ዕማም ኣይተረኽበን።',
};

/** `count` is the day's new total. */
post('/v1/journey90/routines.php?action=log', async ({ db, me, body }) => {
  const day = wholeIn(body, 'day_number', 1, 90);
  const count = wholeIn(body, 'count');
  if (day === null || count === null) throw new Refusal(400, unreadable);
  const data = await db.row(sql`
    insert into journey_counts (routine_id, day, count)
    select id, ${day}::int, least(${count}::int, target_count) from journey_routines
    where id = ${idIn(body, 'routine_id')} and member_id = ${me.id}
    on conflict (routine_id, day) do update set count = excluded.count
    returning routine_id, day as day_number, count`);
  if (!data) throw new Refusal(404, notFound);
  return { success: true, data };
});
