import { each, namesOf } from '../../../common/fields';
import {
  type HabitPlanFields,
  habitPlanFields,
  type ListedHabit,
  longestHabitText,
  type PendingStruggle,
  type TeamHabit,
} from '../../../common/growth/habit';
import * as shared from '../../../common/sharedWords';
import { say } from '../../../common/words';
import { refuseUnseen } from '../../core/changes';
import type { Database, Row } from '../../core/database';
import { today } from '../../core/days';
import { idIn, oneOfIn, recordIn, type Sent, textIn, wholeIn, wrongField } from '../../core/fields';
import { type Call, get, type Me, post, Refusal } from '../../core/http';
import { asCall, everyMinutes } from '../../core/jobs';
import { dayOfTap } from '../../core/late';
import { isBelow, notYours } from '../../core/members';
import { bounded, putInto, type Sql, sql } from '../../core/sql';
import { asItStands } from '../../core/writtenOnce';
import { noticeIsDone, notify, notifyOfAll } from '../../notifications/notify';
import { encouragementFor } from './encouragement';

const refused = {
  empty: shared.nothingWritten,
  day: {
    am: 'መመዝገብ የሚቻለው ዛሬንና ትናንትን ብቻ ነው።',
    en: 'Only today and yesterday can be logged.',
    om: "Kan galmeessuun danda'amu har'aa fi kaleessa qofa.",
    ti: 'ክምዝገብ ዝከኣል ናይ ሎምን ናይ ትማልን ጥራይ እዩ።',
  },
  replaced: {
    am: 'ይህን ልማድ በሌላ ተክተውታል። አሁን ያለው ይህ ነው።',
    en: 'You have begun another habit since. Here it is.',
    om: 'Amala kana kan biraatiin bakka buusteetta. Kan ammaa kunooti.',
    ti: 'ነዚ ልምዲ ብኻልእ ተኪእኩምዎ ኢኹም። ናይ ሕጂ እዚ እዩ።',
  },
  checked: {
    am: 'ይህ ቀን በሌላ ስልክ ተመዝግቧል።',
    en: 'This day was logged on another phone.',
    om: 'Guyyaan kun bilbila biraa irratti galmeeffameera.',
    ti: 'እዛ መዓልቲ ኣብ ካልእ ስልኪ ተመዝጊባ ኣላ።',
  },
  none: {
    am: 'ገና ልማድ አልጀመሩም።',
    en: 'You have not started a habit yet.',
    om: 'Ammallee amala hin jalqabne.',
    ti: 'ገና ልምዲ ኣይጀመርኩምን።',
  },
  answered: {
    am: 'ይህ መልእክት አሁን የእርስዎን መልስ አይጠብቅም።',
    en: 'This message is no longer waiting for your reply.',
    om: 'Ergaan kun kana booda deebii kee hin eegu.',
    ti: 'እዚ መልእኽቲ ሕጂ መልስኹም ኣይጽበን እዩ።',
  },
};
const told = {
  struggle: {
    am: '💬 {name} በልማድ ግንባታ ተቸግረዋል',
    en: '💬 {name} finds the new habit hard',
    om: '💬 {name} amala haaraa ijaaruun itti ulfaateera',
    ti: '💬 {name} ኣብ ምህናጽ ልምዲ ተጸጊሞም',
  },
  struggles: {
    am: '💬 የልማድ ጥያቄዎች እርስዎን ይጠብቃሉ፦ {n}',
    en: '💬 Questions about habits waiting for you: {n}',
    om: "💬 Gaaffiiwwan waa'ee amalaa si eegaa jiru: {n}",
    ti: '💬 ሕቶታት ልምዲ ይጽበዩኹም ኣለዉ፦ {n}',
  },
  reply: {
    am: '💬 {name} ስለ ልማድዎ መልሰውልዎታል',
    en: '💬 {name} replied to you about your habit',
    om: "💬 {name} waa'ee amala keetii deebii siif kennaniiru",
    ti: '💬 {name} ብዛዕባ ልምድኹም መሊሶምልኩም',
  },
};

function writtenIn(body: Sent, field: string): string {
  const text = textIn(body, field, longestHabitText);
  if (!text) throw wrongField(field, refused.empty);
  return text;
}

const names = namesOf(habitPlanFields);
/** The column of "oldHabit" is "old_habit". */
const columnOf = (name: string) => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

/** SQL for the habit `h` that a member `m` is building, with the number of its present day. */
const currentHabit = sql`
  join lateral (
    select *, ${today} - started_on + 1 as number from habit_challenges
    where member_id = m.id order by created_at desc, id desc limit 1
  ) h on true`;

/** SQL for its days done in a row: the most ever, and those until today, or until yesterday while today is open. */
const streaks = sql`
  cross join lateral (
    select coalesce(max(days), 0)::int as best_streak,
      coalesce(max(days) filter (where last >= h.started_on + least(h.number, h.total_days) - 2 and not exists (
        select from habit_days where challenge_id = h.id and not done and day > last)), 0)::int as current_streak
    from (
      select count(*) as days, max(day) as last
      from (select day, day - (row_number() over (order by day))::int as run
        from habit_days where challenge_id = h.id and done) done
      group by run) runs
  ) streaks`;

/** The caller's own habit with all its figures; nothing without one. A day is missed once it can't be answered any more. */
async function habitOf({ db, me, language }: Call): Promise<ListedHabit | null> {
  const habit = await db.row(sql`
    select h.*, streaks.*, logged.*, reply.*
    from members m ${currentHabit} ${streaks}
    cross join lateral (
      select count(*) filter (where done)::int as yes, count(*) filter (where not done)::int as no,
        least(greatest(h.number - 2, 0), h.total_days) - count(*) filter (where day < ${today} - 1)::int as missed,
        coalesce(json_object_agg(day - h.started_on + 1, case when done then 'yes' else 'no' end), '{}') as history
      from habit_days where challenge_id = h.id
    ) logged
    left join lateral (
      -- One that came late, when the next habit had begun, is still to be read.
      select coalesce(full_name, '') as "from", text as challenge, reply as text
      from habit_struggles join habit_challenges c on c.id = challenge_id left join members on members.id = replied_by
      where c.member_id = m.id and reply is not null and (c.id = h.id or replied_at >= h.created_at)
      order by replied_at desc limit 1
    ) reply on true
    where m.id = ${me.id}`);
  if (!habit) return null;
  const encouragement = encouragementFor({ ...habit, day: habit.number });
  return {
    id: habit.id,
    ...(each(names, (name) => habit[columnOf(name)]) as HabitPlanFields),
    startDate: habit.started_on,
    dayIndex: habit.number,
    totalDays: habit.total_days,
    currentStreak: habit.current_streak,
    bestStreak: habit.best_streak,
    totalYes: habit.yes,
    totalNo: habit.no,
    missed: habit.missed,
    checkHistory: habit.history,
    lastEncouragement: encouragement ? say(encouragement[0], language, encouragement[1]) : null,
    leaderReply: habit.text === null ? null : { from: habit.from, challenge: habit.challenge, text: habit.text },
  };
}
const answer = async (call: Call) => ({ success: true, data: await habitOf(call) });

get('/v1/habits/get.php', answer);

/** The new habit takes the place of the one before: of `habit_id`, as the phone knows it, or 0 for none. */
post(
  '/v1/habits/create.php',
  async (call) => {
    const { db, me, body } = call;
    const plan = recordIn(body, habitPlanFields);
    for (const name of ['oldHabit', 'newHabit'] as const) if (!plan[name]) throw wrongField(name, refused.empty);
    for (const name of ['oldHabitActions', 'newHabitActions'] as const) plan[name] = plan[name].filter(Boolean);
    await db.rows(sql`select pg_advisory_xact_lock(136, ${me.id}::int)`);
    const current = await db.row(sql`select h.id from members m ${currentHabit} where m.id = ${me.id}`);
    // One that another has replaced since is as good as gone.
    const begun = idIn(body, 'id') === current?.id && current?.id;
    const replaced = begun || idIn(body, 'habit_id');
    if ((begun || 'habit_id' in body) && replaced !== (current?.id ?? 0)) throw new Refusal(409, refused.replaced);
    const columnsOfPlan = Object.fromEntries(names.map((name) => [columnOf(name), plan[name]]));
    const started_on = dayOfTap(body);
    await db.rows(putInto('habit_challenges', begun, { member_id: me.id }, columnsOfPlan, { started_on }));
    return answer(call);
  },
  { makes: { id: ({ data }) => data.id }, limit: { times: 30, minutes: 60 } },
);

/**
 * The answer is for the habit that the phone shows, and `was` says what it shows for the day: another phone may have
 * begun the next, or answered already. With "open" the answer is taken back.
 */
post('/v1/habits/check.php', async (call) => {
  const { db, me, body } = call;
  const number = wholeIn(body, 'dayIndex') ?? 0;
  const status = oneOfIn(body, 'status', ['yes', 'no', 'open']);
  const shown = wholeIn(body, 'habit_id');
  await db.rows(sql`select pg_advisory_xact_lock(136, ${me.id}::int)`);
  const dayNow = sql`${dayOfTap(body)} - h.started_on + 1`;
  const habit = await db.row(sql`
    select h.id, h.started_on + ${number}::int - 1 as day,
      ${number} between greatest(1, ${dayNow} - 1) and least(${dayNow}, h.total_days) as is_open,
      case when done then 'yes' when not done then 'no' end as status
    from members m ${currentHabit} left join habit_days on challenge_id = h.id and day = h.started_on + ${number}::int - 1
    where m.id = ${me.id}`);
  if (habit && shown !== null && habit.id !== shown) throw new Refusal(409, refused.replaced);
  if (!habit?.is_open) throw new Refusal(409, refused.day);
  if (habit.status && habit.status !== status) refuseUnseen(habit, body, refused.checked);
  await db.rows(
    status === 'open'
      ? sql`delete from habit_days where challenge_id = ${habit.id} and day = ${habit.day}`
      : sql`
        insert into habit_days (challenge_id, day, done) values (${habit.id}, ${habit.day}, ${status === 'yes'})
        on conflict (challenge_id, day) do update set done = excluded.done, logged_at = now()`,
  );
  return answer(call);
});

/** SQL for who helps a member `m`: the nearest above who is no trainee. */
const mentor = sql`(
  select id from members where id = any (m.upline) and role <> 'trainee' and status = 'active'
  order by cardinality(upline) desc limit 1)`;

/** Tells mentors of what waits for their reply. Until there is one, its `replied_by` is who has been told. */
async function tellMentors(call: Pick<Call, 'db' | 'later'>, which: Sql): Promise<Row[]> {
  const waiting = await call.db.rows(sql`
    update habit_struggles s set replied_by = ${mentor} from habit_challenges h, members m, habit_struggles before
    where h.id = s.challenge_id and m.id = h.member_id and before.id = s.id and s.reply is null and m.status <> 'blocked'
      and ${which} and s.replied_by is distinct from ${mentor}
    returning s.id, s.replied_by as mentor, before.replied_by as former, s.text, m.full_name as name`);
  for (const { id, former } of waiting)
    if (former) await noticeIsDone(call.db, former, { type: 'habit_struggle', link_id: id });
  const news = waiting.map(({ id, mentor, former, ...values }) => ({
    to: mentor,
    type: 'habit_struggle',
    title: told.struggle,
    message: '{text}',
    values,
    link_type: 'habit_struggle',
    link_id: id,
  }));
  await notifyOfAll(call, news, { title: told.struggles, line: '{name} · {text}' });
  return waiting;
}

/** The mentor may have been blocked, or the member moved, since they were told. */
export const tellNextMentors = (database: Database) =>
  asCall(database, (call) => tellMentors(call, sql`s.replied_by is not null`));
everyMinutes(10, 'tell who helps with habits now', tellNextMentors);

/** Tells the mentor that it got hard. */
post(
  '/v1/habits/challenge.php',
  async (call) => {
    const { db, me, body } = call;
    const text = writtenIn(body, 'challengeText');
    const earlier = idIn(body, 'id');
    if (earlier) {
      const added = sql`s.id as added, (select ${mentor} is not null from members m where m.id = ${me.id}) as mentor_notified`;
      const own = sql`s.id = ${earlier} and h.id = s.challenge_id and h.member_id = ${me.id}`;
      const changed = await db.row(sql`
        update habit_struggles s set text = ${text} from habit_challenges h
        where ${own} and s.reply is null returning ${added}`);
      const stands = sql`select ${added} from habit_struggles s, habit_challenges h where ${own}`;
      return { ...(await answer(call)), ...(changed ?? (await asItStands(call, stands))) };
    }
    const struggle = await db.row(sql`
      insert into habit_struggles (challenge_id, day, text)
      select h.id, h.number, ${text} from members m ${currentHabit} where m.id = ${me.id} returning id`);
    if (!struggle) throw new Refusal(409, refused.none);
    const isTold = (await tellMentors(call, sql`s.id = ${struggle.id}`)).length > 0;
    return { ...(await answer(call)), mentor_notified: isTold, added: struggle.id };
  },
  { makes: { id: ({ added }) => added }, limit: { times: 20, minutes: 60 } },
);

/** SQL that is true for a struggle `s` of a member `m` that waits for this one's reply. */
const waitsFor = (me: Me) => sql`(s.reply is null and ${isBelow(me.id)} and ${mentor} = ${me.id})`;

/** The habits that members below are building, those who stand nearest first, and who waits for a reply. */
async function teamOf({ db, me }: Call): Promise<Row> {
  if (me.role === 'trainee') throw new Refusal(403, notYours);
  const members = await db.rows<TeamHabit>(
    bounded(sql`
    select m.id, m.full_name as name, h.new_habit as "newHabit", h.number as "dayIndex",
      current_streak as "currentStreak", case when done then 'yes' when not done then 'no' end as today
    from members m ${currentHabit} ${streaks} left join habit_days on challenge_id = h.id and day = ${today}
    where ${isBelow(me.id)} and m.status = 'active' and h.number <= h.total_days
    order by cardinality(m.upline), m.full_name, m.id`),
  );
  const pending = await db.rows<PendingStruggle>(
    bounded(sql`
    select s.id, m.full_name as name, s.day, h.new_habit as habit, s.text
    from habit_struggles s join habit_challenges h on h.id = s.challenge_id join members m on m.id = h.member_id
    where ${waitsFor(me)} and m.status = 'active' order by s.id`),
  );
  const begun = await db.row(sql`
    select from habit_challenges join members m on m.id = member_id
    where ${isBelow(me.id)} and m.status = 'active' limit 1`);
  return { success: true, members, pending, has_begun: begun !== undefined };
}

get('/v1/habits/team.php', teamOf);

async function replyToStruggle(call: Call) {
  const { db, me, body } = call;
  const text = writtenIn(body, 'text');
  const struggle = await db.row(sql`
    update habit_struggles s set reply = ${text}, replied_by = ${me.id}, replied_at = now()
    from habit_challenges h join members m on m.id = h.member_id
    where s.id = ${idIn(body, 'challenge_id')} and h.id = s.challenge_id and ${waitsFor(me)}
    returning s.id, h.member_id`);
  if (!struggle) throw new Refusal(409, refused.answered);
  await noticeIsDone(db, me.id, { type: 'habit_struggle', link_id: struggle.id });
  await notify(call, struggle.member_id, {
    type: 'habit_reply',
    title: told.reply,
    message: '{text}',
    values: { name: me.full_name, text },
    link_type: 'habit_reply',
  });
  return { ...(await teamOf(call)), id: struggle.id };
}

/** Who never heard that the reply arrived may put it right: the member below then waits for these words. */
async function replyAnew(call: Call) {
  const { db, me, body, isRepeated } = call;
  const id = idIn(body, 'id');
  const replied = await db.row(sql`
    select from habit_struggles where id = ${id} and replied_by = ${me.id} and reply is not null`);
  if (replied && isRepeated) return { ...(await teamOf(call)), id };
  if (replied) {
    await db.rows(sql`
      delete from notifications n using habit_struggles s join habit_challenges h on h.id = s.challenge_id
      where s.id = ${id} and n.member_id = h.member_id and n.type = 'habit_reply' and n.created_at = s.replied_at`);
    await db.rows(sql`update habit_struggles set reply = null where id = ${id}`);
  }
  return replyToStruggle(call);
}

post('/v1/habits/team.php?action=reply', replyToStruggle, { makes: { id: ({ id }) => id, change: replyAnew } });
