import { entryFields, type ListedEntry } from '../../common/daily_work/calendarEntry';
import { timeInWords } from '../../common/dates';
import { namesOf } from '../../common/fields';
import { isLeader } from '../../common/leaders';
import * as shared from '../../common/sharedWords';
import { mayJoin } from '../calls/live/rules';
import type { Connection, Database, Row } from '../core/database';
import { momentInWords, startOf, today } from '../core/days';
import { dayIn, flagIn, idIn, momentIn, recordIn, type Sent, textIn, wrongField } from '../core/fields';
import { type Call, get, type Me, post, Refusal, tooOften, withinLimit } from '../core/http';
import { asCall, everyMinutes } from '../core/jobs';
import { postSwitch } from '../core/late';
import { bounded, columns, putInto, type Sql, sql } from '../core/sql';
import { endOf, standsInCalendar } from '../events/figures';
import { noticeIsDone, notify } from '../notifications/notify';
import { isSilent } from '../prospects/rules';

const refusals = {
  title: shared.titleNeeded,
  broadcast: {
    am: 'ለሁሉም ማስተላለፍ የሚችሉት ሊደሮች ብቻ ናቸው።',
    en: 'Only leaders can broadcast an entry.',
    om: "Hundaaf dabarsuu kan danda'an hoggantoota qofa.",
    ti: 'ንኹሉ ከመሓላልፉ ዝኽእሉ መራሕቲ ጥራይ እዮም።',
  },
  notFound: {
    am: 'ይህ በካላንደርዎ ውስጥ አልተገኘም።',
    en: 'This was not found in your calendar.',
    om: 'Kun kaalaandarii kee keessatti hin argamne.',
    ti: 'እዚ ኣብ ካለንደርኩም ኣይተረኽበን።',
  },
};

/**
 * True for an entry `e` by `author` that stands in the calendar of a member `m`. What was over before they joined is none
 * of theirs. What somebody has broadcast goes when they are blocked: nobody else could take it back.
 */
const standsWith = sql`
  (e.member_id = m.id or e.is_global and e.at >= m.created_at and author.status <> 'blocked'
    and (author.role = 'super_admin' or m.upline @> array[e.member_id]))`;

/** Date and time are one moment, `at`; all else stands under its own name. */
const names = namesOf(entryFields).filter((name) => name !== 'date' && name !== 'time');

/** What members wrote: this one's own entries, and those that were broadcast to them. */
const written = (me: Me) => sql`
  select e.id, ${columns(names, 'e')}, e.at, e.member_id = m.id as is_mine, '' as source, null::int as link_id,
    exists (select from calendar_ticks where entry_id = e.id and member_id = m.id) as completed
  from members m, calendar_entries e join members author on author.id = e.member_id
  where m.id = ${me.id} and (e.member_id = ${me.id} or e.is_global) and ${standsWith}`;

/**
 * What stands there by itself, read where it lives. Another feature's dates join with `union all`; `source` says what
 * they are, and `link_id` which one.
 */
const automatic = (me: Me) => sql`
  select 'prospect-' || p.id as id, p.full_name as title, p.phone as description, p.next_at as at, true as is_event,
    true as reminder, false as is_global, false as is_mine,
    case when (select e.detail->>'result' from prospect_entries e where e.prospect_id = p.id and e.type = 'outcome'
      order by e.created_at desc, e.id desc limit 1) <> 'appointment' then 'followup' else 'appointment' end as source,
    p.id as link_id, p.done_from is not null as completed
  from prospects p where p.owner_id = ${me.id} and p.next_at is not null and p.status <> 'hold' and not ${isSilent}
  union all
  select 'live-' || s.id, s.topic, h.full_name, s.scheduled_at, true, true, false, false, 'live', s.id, s.status = 'ended'
  from members m cross join live_sessions s join members h on h.id = s.host_id
  left join live_people p on p.session_id = s.id and p.member_id = m.id
  where m.id = ${me.id} and s.status <> 'cancelled' and ${mayJoin}
  union all
  select 'ticket-' || e.id, e.title, e.venue, e.starts_at, true, true, false, false, 'ticket', e.id, ${endOf} <= now()
  from members m cross join events e where m.id = ${me.id} and ${standsInCalendar(me)}`;

/** `which` chooses, orders and limits. */
const eventsOf = (db: Connection, entries: Sql, which: Sql): Promise<ListedEntry[]> =>
  db.rows(
    bounded(sql`
      select id, ${columns(names)}, to_char(at at time zone 'Africa/Addis_Ababa', 'YYYY-MM-DD') as date,
        to_char(at at time zone 'Africa/Addis_Ababa', 'HH24:MI') as time, completed, is_mine, source, link_id
      from (${entries}) entries where ${which}`),
  );

/** The entries of the month that is asked for, or of all time, the latest first. */
function eventsIn(db: Connection, entries: Sql, query: Sent): Promise<ListedEntry[]> {
  const month = textIn(query, 'month', 20);
  const first = dayIn({ month: month && `${month}-01` }, 'month');
  const next = sql`${first}::date + interval '1 month'`;
  return eventsOf(
    db,
    entries,
    first
      ? sql`at >= ${startOf(sql`${first}::date`)} and at < ${startOf(next)} order by at, id limit 2000`
      : sql`true order by at desc, id desc limit 2000`,
  );
}

get('/v1/calendar/list.php', async ({ db, me, query }) => ({
  success: true,
  events: 'id' in query ? [await eventOf(db, me, idIn(query, 'id'))] : await eventsIn(db, written(me), query),
}));

get('/v1/calendar/auto.php', async ({ db, me, query }) => ({
  success: true,
  events: await eventsIn(db, automatic(me), query),
}));

/** What was written for today and for the time ahead, which the agenda shows beside tasks and appointments. */
export const entriesAhead = (db: Connection, me: Me): Promise<ListedEntry[]> =>
  eventsOf(db, written(me), sql`at >= ${startOf(today)} order by at, id limit 200`);

async function eventOf(db: Connection, me: Me, id: number): Promise<ListedEntry> {
  const [event] = await eventsOf(db, written(me), sql`id = ${id}`);
  if (!event) throw new Refusal(404, refusals.notFound);
  return event;
}

/** SQL for the members `m` in whose calendar an entry `e` stands. */
const readersOf = (id: number) => sql`
  select m.id from calendar_entries e join members author on author.id = e.member_id join members m on ${standsWith}
  where e.id = ${id}`;
const idsOf = (members: Row[]): number[] => members.map(({ id }) => id);

async function writeEntry(call: Call) {
  const { db, me, body } = call;
  const id = idIn(body, 'id');
  const before = await db.row(sql`
    select is_global, title, at from calendar_entries where id = ${id} and member_id = ${me.id} for update`);
  if (id && !before) throw new Refusal(404, refusals.notFound);
  const { date, time, ...entry } = recordIn(body, entryFields);
  if (!entry.title) throw wrongField('title', refusals.title);
  if (entry.is_global && !isLeader(me)) throw new Refusal(403, refusals.broadcast);
  entry.is_event ||= entry.is_global;
  const at = momentIn({ date: `${date}T${time ?? '12:00'}` }, 'date');
  const readers = before?.is_global ? idsOf(await db.rows(readersOf(id))) : [];
  const isMoved = before?.at !== at;
  const row = { ...entry, at, ...(isMoved && { reminded_at: null }) };
  const written = await db.row(putInto('calendar_entries', id, { member_id: me.id }, row));
  const isAsTold = before?.is_global && entry.is_global && before.title === entry.title && before.at === written?.at;
  // What the team was told of it is no longer true.
  if (readers.length && !isAsTold)
    await db.rows(sql`
      delete from notifications where member_id = any(${readers}::int[]) and type = 'calendar' and link_id = ${id}`);
  // It stands in many calendars, and rings on many phones.
  if (entry.is_global && !isAsTold && !(await withinLimit(db, `broadcasts ${me.id}`, 30, 24 * 60)))
    throw new Refusal(429, tooOften);
  if (entry.is_global && !isAsTold && Date.parse(written?.at) > Date.now())
    await notify(call, idsOf(await db.rows(sql`${readersOf(written?.id)} and m.id <> ${me.id}`)), {
      type: 'calendar',
      title: '📅 {title}',
      message: '{when} · {name}',
      values: { title: entry.title, when: momentInWords(written?.at), name: me.full_name },
      link_type: 'calendar',
      link_id: written?.id,
      icon: 'event',
      openly: true,
    });
  return { success: true, event: await eventOf(db, me, written?.id) };
}
post('/v1/calendar/create.php', writeEntry, { makes: { id: ({ event }) => event.id } });

postSwitch('/v1/calendar/update.php', async ({ db, me, body }) => {
  const id = idIn(body, 'id');
  await eventOf(db, me, id);
  await db.rows(
    flagIn(body, 'completed')
      ? sql`insert into calendar_ticks (entry_id, member_id) values (${id}, ${me.id}) on conflict do nothing`
      : sql`delete from calendar_ticks where entry_id = ${id} and member_id = ${me.id}`,
  );
  return { success: true, event: await eventOf(db, me, id) };
});

/** Its author takes it back, from everybody whom it was broadcast to. */
post('/v1/calendar/delete.php', async ({ db, me, body }) => {
  const id = idIn(body, 'id');
  const readers = idsOf(await db.rows(readersOf(id)));
  const gone = await db.row(sql`delete from calendar_entries where id = ${id} and member_id = ${me.id} returning id`);
  if (!gone) throw new Refusal(404, refusals.notFound);
  await noticeIsDone(db, readers, { type: 'calendar', link_id: id });
  return { success: true };
});

/** Reminds everybody in whose calendar an entry stands and who has not ticked it off. */
export const remindOfEntries = (database: Database): Promise<void> =>
  asCall(database, async (call) => {
    // The job comes once a minute: half of it early, half late. What is long over is not told any more.
    const due = await call.db.rows(sql`
      update calendar_entries set reminded_at = now()
      where reminder and reminded_at is null and at <= now() + interval '30 seconds'
        and at > greatest(created_at, now() - interval '2 hours')
      returning id, title, description, to_char(at at time zone 'Africa/Addis_Ababa', 'HH24:MI') as time`);
    for (const { id, title, description, time } of due) {
      const members = await call.db.rows(sql`
        ${readersOf(id)} and not exists (select from calendar_ticks where entry_id = e.id and member_id = m.id)`);
      await notify(call, idsOf(members), {
        type: 'calendar',
        title: '⏰ {title}',
        message: description ? '{time} · {description}' : '{time}',
        values: { title, time: timeInWords(time), description },
        link_type: 'calendar',
        link_id: id,
        icon: 'event',
        push: { urgent: true, seconds: 2 * 3600 },
      });
    }
  });
everyMinutes(1, 'remind of calendar entries', remindOfEntries);
