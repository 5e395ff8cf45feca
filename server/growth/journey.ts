import { isDeepStrictEqual } from 'node:util';
import { group, list, namesOf } from '../../common/fields';
import { journeyDays, journeyFields, type ListedJourney } from '../../common/growth/journey';
import { type JourneyRoutine, parseJourneyRoutine, routineFields } from '../../common/growth/routines';
import * as shared from '../../common/sharedWords';
import { isChangedSince, recordAfter } from '../core/changes';
import type { Connection } from '../core/database';
import { today } from '../core/days';
import {
  dayIn,
  fieldsIn,
  flagIn,
  idIn,
  objectIn,
  recordIn,
  type Sent,
  unreadable,
  wholeIn,
  wrongField,
} from '../core/fields';
import { type Call, get, post, Refusal } from '../core/http';
import { dayOfTap } from '../core/late';
import { assigned, columns, sql, valuesOf } from '../core/sql';

const dayNow = sql`${today} - started_on + 1`;
/** The journey's day that the calendar shows; after the last it stays there. Null before the start. */
const currentDay = sql`(case when ${dayNow} > ${journeyDays}::int then ${journeyDays}::int else ${dayNow} end)`;
const names = namesOf(journeyFields);

async function journeyOf(db: Connection, member: number): Promise<ListedJourney> {
  const own = await db.row<Omit<ListedJourney, 'total_participants'>>(sql`
    select started_on is not null as is_locked, started_on as start_date, coalesce(${currentDay}, 1) as current_day,
      ${columns(names)}
    from journeys where member_id = ${member}`);
  const all = await db.row(sql`
    select count(*)::int as total_participants
    from journeys join members m on m.id = member_id
    where started_on > ${today} - ${journeyDays}::int and m.status <> 'blocked'`);
  const none = { is_locked: false, start_date: null, current_day: 1, ...recordIn({}, journeyFields) };
  return { ...(own ?? none), total_participants: all?.total_participants };
}

get('/v1/journey/get.php', async ({ db, me }) => ({ success: true, data: await journeyOf(db, me.id) }));

/**
 * Stores what was written and marked. It starts on the day on which it is locked for the first time, and nothing takes that
 * back. A phone that sends no first day does not know of a running journey: it changes nothing and reads in the answer how
 * things are. Only whoever starts it once more and knows how it stands (`was`) puts something right: the first answer was
 * lost. The routines come with the start where they were not locked before.
 */
post('/v1/journey/save.php', async (call) => {
  const { db, me, body } = call;
  const hasRoutines = 'routines' in body;
  if (hasRoutines) await saveRoutines(call);
  await db.rows(sql`select from members where id = ${me.id} for update`); // the first save has no row of its own to hold
  const kept = await db.row(sql`select ${columns(names)} from journeys where member_id = ${me.id} for update`);
  const { completed_days, ...fields } = kept ? recordAfter(kept, body, journeyFields) : recordIn(body, journeyFields);
  const days = [...new Set(completed_days)].filter(Boolean);
  // Days that another phone has marked stay, unless this one has seen them.
  const { seen_days = null } = fieldsIn(body, { seen_days: journeyFields.completed_days });
  const startsAgain = flagIn(body, 'is_locked') && 'was' in body && !isChangedSince(objectIn(body, 'was'), kept ?? {});
  const texts = Object.keys(fields);
  await db.rows(sql`
    insert into journeys as kept (member_id, started_on, completed_days, ${columns(texts)})
    values (${me.id}, case when ${flagIn(body, 'is_locked')} then ${dayOfTap(body)} end, ${days}::int[], ${valuesOf(fields, texts)})
    on conflict (member_id) do update set
      started_on = coalesce(kept.started_on, excluded.started_on),
      completed_days = excluded.completed_days || array(
        select day from unnest(kept.completed_days) day
        where day <> all (${seen_days}::int[]) and day <> all (excluded.completed_days)),
      ${assigned(fields)}
    where kept.started_on is null or ${dayIn(body, 'start_date') !== null}
      or ${startsAgain}`);
  return {
    success: true,
    data: await journeyOf(db, me.id),
    ...(hasRoutines && { routines: await routinesOf(db, me.id) }),
  };
});

const routineNames = namesOf(routineFields);

/** The counts of the current day, and those of later days for who has worked ahead. */
async function routinesOf(db: Connection, member: number) {
  const routines = await db.rows<JourneyRoutine>(sql`
    select id, ${columns(routineNames)}, place as sort_order, true as is_locked
    from journey_routines where member_id = ${member} order by place`);
  const counts = await db.rows(sql`
    select day, day = ${currentDay} as today, json_object_agg(routine_id, count) as counts
    from journey_counts join journey_routines r on r.id = routine_id join journeys using (member_id)
    where member_id = ${member} and day >= ${currentDay} group by day, started_on`);
  const today = counts.find((each) => each.today);
  return {
    routines,
    is_locked: routines.length > 0,
    day_number: today?.day,
    today_completions: today?.counts ?? {},
    later_completions: Object.fromEntries(counts.filter((each) => !each.today).map((each) => [each.day, each.counts])),
  };
}

get('/v1/journey90/routines.php', async ({ db, me }) => ({ success: true, data: await routinesOf(db, me.id) }));

const noRoutine = shared.chooseRoutine;

const savedElsewhere = {
  am: 'የዕለት ተግባሮችዎ በሌላ ስልክ ተቀምጠዋል። አሁን የሚታዩት እነሱ ናቸው።',
  en: 'Your daily routines were saved on another phone. You see those now.',
  om: "Hojiiwwan guyyaa kee bilbila biraa irratti olkaa'amaniiru. Amma kan argitu isaan dha.",
  ti: 'መዓልታዊ ዕማማትኩም ኣብ ካልእ ስልኪ ተዓቂቦም ኣለዉ። ሕጂ ትርእይዎም ንሳቶም እዮም።',
};

const routinesIn = (sent: Sent) =>
  recordIn(sent, { routines: list(50, group(routineFields)) }).routines.map((routine, place) => {
    const { id: _, ...own } = parseJourneyRoutine(routine);
    return { place, ...own };
  });

/**
 * Saving locks the routines; whoever saves the same again is answered with those that stand. A phone that knows of others
 * or none (`was`) is told. Who knows those that stand has heard late that they had arrived, and can put them right until
 * they are counted.
 */
async function saveRoutines({ db, me, body }: Call): Promise<void> {
  const rows = routinesIn(body);
  if (!rows.length) throw wrongField('routines', noRoutine);
  await db.rows(sql`select pg_advisory_xact_lock(134, ${me.id}::int)`);
  const standing = await db.rows(sql`
    select place, ${columns(routineNames)} from journey_routines where member_id = ${me.id} order by place`);
  const isStanding = (routines: object[]) => isDeepStrictEqual(standing, routines);
  if ('was' in body && standing.length && !isStanding(rows)) {
    const isOwn = isStanding(routinesIn(objectIn(body, 'was')));
    const counted = await db.row(sql`
      select from journey_counts join journey_routines r on r.id = routine_id where member_id = ${me.id} limit 1`);
    if (!isOwn || counted) throw new Refusal(409, savedElsewhere);
    await db.rows(sql`delete from journey_routines where member_id = ${me.id}`);
  }
  await db.rows(sql`
    insert into journey_routines (member_id, place, ${columns(routineNames)})
    select ${me.id}::int, place, ${columns(routineNames)}
    from jsonb_populate_recordset(null::journey_routines, ${JSON.stringify(rows)}::jsonb)
    where not exists (select from journey_routines where member_id = ${me.id})`);
}
post('/v1/journey90/routines.php?action=save', async (call) => {
  await saveRoutines(call);
  return { success: true, data: await routinesOf(call.db, call.me.id) };
});

const notFound = {
  am: 'ይህ ተግባር አልተገኘም።',
  en: 'This routine was not found.',
  om: 'Hojiin guyyaa kun hin argamne.',
  ti: 'እዚ ዕማም ኣይተረኽበን።',
};

/** `by` is a step up or down; apps from before send the day's new total as `count`. */
async function logRoutine({ db, me, body }: Call) {
  const day = wholeIn(body, 'day_number', 1, journeyDays);
  const count = wholeIn(body, 'count');
  const by = wholeIn(body, 'by', -20, 20);
  if (day === null || (by ?? count) === null) throw new Refusal(400, unreadable);
  const data = await db.row(sql`
    insert into journey_counts (routine_id, day, count)
    select id, ${day}::int, least(greatest(${by ?? count}::int, 0), target_count) from journey_routines
    where id = ${idIn(body, 'routine_id')} and member_id = ${me.id}
    on conflict (routine_id, day) do update set count = case when ${by}::int is null then excluded.count else least(
      greatest(journey_counts.count + ${by}::int, 0),
      (select target_count from journey_routines where id = excluded.routine_id)) end
    returning routine_id, day as day_number, count`);
  if (!data) throw new Refusal(404, notFound);
  return { success: true, data };
}
/** Steps that come again, however late, are counted already. */
async function countOf({ db, body }: Call) {
  const data = await db.row(sql`
    select routine_id, day as day_number, count from journey_counts
    where routine_id = ${idIn(body, 'id')} and day = ${wholeIn(body, 'day_number')}`);
  if (!data) throw new Refusal(404, notFound);
  return { success: true, data };
}
post('/v1/journey90/routines.php?action=log', logRoutine, {
  makes: { id: ({ data }) => data.routine_id, change: countOf },
});
