import { leads } from '../../common/leaders';
import type { Words } from '../../common/words';
import type { Connection, Database, Row } from '../core/database';
import { dayOf, startOf, today } from '../core/days';
import { idIn, pageIn } from '../core/fields';
import { type Call, get, type Me, post, Refusal } from '../core/http';
import { asCall, everyDayAt } from '../core/jobs';
import { notYours } from '../core/members';
import { type Sql, sql } from '../core/sql';
import { inNetwork, isRated, silentDays } from '../network/figures';
import { notify } from '../notifications/notify';

/** So many prospects are the second step. */
const target = 150;

/**
 * SQL that is true for a member `m` who has long begun. Who has all first steps behind them needs no card for the daily
 * report after three of them; and after twenty nobody is led by the hand any more, whatever was left out on the way. Who was
 * a trainee until now begins anew as an IBO.
 */
export const hasBegun = sql`(
  select count(*) >= case
    when exists (select from dreams where member_id = m.id) and exists (select from goals where member_id = m.id)
      and (select prospects from member_figures where member_id = m.id) >= ${target}::int then 3 else 20 end
  from (
    select from daily_reports where member_id = m.id and (form = 'trainee') = (m.role = 'trainee') limit 20) sent)`;

/**
 * Where the members `m` of `who` stand, from what they have really entered. The stage is the first step that is still to
 * be done. Who adds prospects every day is not stuck, however many are missing: the days count from the last step.
 * Newcomers have days to begin before anybody counts them as inactive.
 * Without `offset 0`, PostgreSQL would count everything anew for each use of the stage.
 */
const paths = (who: Sql): Sql => sql`
  select *,
    case when stage in ('daily', 'trainee') then silent
      else ${today} - ${dayOf(sql`greatest(created_at, ibo_since, dreamt_at, met_at)`)} end as stuck_days,
    reported or tasks_done or coalesce(greatest(dreamt_at, met_at) >= ${startOf(today)}, false) as active_today
  from (
    select *, case when role = 'trainee' then 'trainee' when begun then 'daily' when dreamt_at is null then 'dream'
      when prospects < ${target}::int then 'prospects' when not goal then 'goal' else 'daily' end as stage
    from (
      select m.id, m.role, m.full_name, m.profile_photo, m.created_at, m.ibo_since, ${hasBegun} as begun, ${silentDays} as silent,
        ${isRated} as rated,
        coalesce(f.prospects, 0) as prospects,
        (select max(created_at) from dreams where member_id = m.id) as dreamt_at,
        (select max(created_at) from prospects where owner_id = m.id) as met_at,
        exists (select from goals where member_id = m.id) as goal,
        r.day is not null as reported,
        coalesce(r.training, false)
          or exists (select from lesson_progress where member_id = m.id and completed_at >= ${startOf(today)}) as training,
        coalesce(r.mental_bank, false)
          or exists (select from mental_bank_records where member_id = m.id and day = ${today}) as mental,
        exists (select from tasks where member_id = m.id and completed_at >= ${startOf(today)}) as tasks_done,
        exists (select from tasks where member_id = m.id and completed_at is null
          and due_at < ${startOf(sql`${today} + 1`)}) as tasks_open,
        exists (select from first_step_reminders where member_id = m.id and day = ${today}) as reminded_today
      from members m left join member_figures f on f.member_id = m.id
      left join daily_reports r on r.member_id = m.id and r.day = ${today}
      where ${who} offset 0) counted offset 0) placed`;

const stepsOf = (path: Row) => ({
  dream: { done: path.dreamt_at !== null },
  prospects: { done: path.prospects >= target, count: path.prospects, target },
  goal: { done: path.goal },
  daily: { report: path.reported, todo: path.tasks_done && !path.tasks_open },
});

/** What a trainee has yet to do today. */
const missingOf = (path: Row) =>
  path.role === 'trainee'
    ? [!path.training && 'training', !path.reported && 'report', !path.mental && 'mental'].filter(Boolean)
    : [];

const summary = sql`json_build_object('members', count(*), 'dream', count(*) filter (where stage = 'dream'),
  'prospects', count(*) filter (where stage = 'prospects'), 'goal', count(*) filter (where stage = 'goal'),
  'daily', count(*) filter (where stage = 'daily'), 'trainee', count(*) filter (where stage = 'trainee'),
  'inactive_today', count(*) filter (where rated and not active_today))`;

const team = (me: Me) => sql`${inNetwork(me)} and m.status = 'active'`;

get('/v1/onboarding/status.php', async ({ db, me, query }) => {
  if ('team' in query) return teamAnswer(db, me, query);
  const path = await db.row(sql`
    select path.*, coalesce((select title from dreams where member_id = path.id
      order by completed_at is not null, created_at desc, id desc limit 1), '') as dream
    from (${paths(sql`m.id = ${me.id}`)}) path`);
  return {
    success: true,
    is_leader: leads(me),
    target,
    me: path && {
      role: path.role,
      stage: path.stage,
      has_begun: path.begun,
      steps: stepsOf(path),
      missing: missingOf(path),
      dream: path.dream,
    },
    // The home needs no more of a team than this.
    ...(leads(me) && {
      summary: (await db.row(sql`select ${summary} as summary from (${paths(team(me))}) path`))?.summary,
    }),
  };
});

/** Who is stuck stands first, the longest above. */
async function teamAnswer(db: Connection, me: Me, query: Call['query']) {
  if (!leads(me)) throw new Refusal(403, notYours);
  const answer = await db.row(sql`
    with path as (${paths(team(me))})
    select (select ${summary} from path) as summary, (
      select coalesce(json_agg(page), '[]') from (
        select * from path
        order by stage in ('daily', 'trainee'), active_today, stuck_days desc, full_name, id ${pageIn(query, 5000, 5000)}
      ) page) as members`);
  return {
    success: true,
    total: answer?.summary.members,
    summary: answer?.summary,
    members: answer?.members.map((path: Row) => ({
      id: path.id,
      name: path.full_name,
      photo: path.profile_photo ?? '',
      stage: path.stage,
      active_today: path.active_today,
      inactive_today: path.rated && !path.active_today,
      reminded_today: path.reminded_today,
      stuck_days: path.stuck_days,
      steps: stepsOf(path),
      missing: missingOf(path),
    })),
  };
}

const nextStep: Record<string, Words> = {
  dream: {
    am: '🌟 ቀጣዩ እርምጃዎ፦ ህልምዎን ያስገቡ',
    en: '🌟 Your next step: add your dream',
    om: '🌟 Tarkaanfii kee itti aanu: abjuu kee galchi',
    ti: '🌟 ዝቕጽል ስጉምትኹም፦ ሕልምኹም ኣእትዉ',
  },
  prospects: {
    am: '👥 ቀጣዩ እርምጃዎ፦ ፕሮስፔክቶችዎን ይጨምሩ',
    en: '👥 Your next step: add your prospects',
    om: '👥 Tarkaanfii kee itti aanu: prospect kee dabali',
    ti: '👥 ዝቕጽል ስጉምትኹም፦ ፕሮስፔክትኩም ወስኹ',
  },
  goal: {
    am: '🎯 ቀጣዩ እርምጃዎ፦ ግብዎን ያስቀምጡ',
    en: '🎯 Your next step: set your goals',
    om: "🎯 Tarkaanfii kee itti aanu: kaayyoo kee kaa'i",
    ti: '🎯 ዝቕጽል ስጉምትኹም፦ ዕላማኹም ኣቐምጡ',
  },
  daily: {
    am: '📊 የዛሬው ሪፖርትና To-Do ይጠብቁዎታል',
    en: "📊 Today's report and To-Do are waiting for you",
    om: "📊 Gabaasni har'aa fi To-Do si eegaa jiru",
    ti: '📊 ናይ ሎሚ ሪፖርትን To-Doን ይጽበዩኹም ኣለዉ',
  },
  trainee: {
    am: '🎓 የዛሬ ተግባሮችዎ ይጠብቁዎታል',
    en: "🎓 Today's tasks are waiting for you",
    om: "🎓 Hojiiwwan har'aa si eegaa jiru",
    ti: '🎓 ናይ ሎሚ ዕማማትኩም ይጽበዩኹም ኣለዉ',
  },
};
const reminder = {
  am: 'ከ{name} የተላከ ማስታወሻ',
  en: 'A reminder from {name}',
  om: 'Yaadachiisa {name} irraa',
  ti: 'መዘኻኸሪ ካብ {name}',
};

/** Marks the members as reminded today and returns those who had not been. */
async function notRemindedYet(db: Connection, members: number[]): Promise<number[]> {
  const rows = await db.rows(sql`
    insert into first_step_reminders as r (member_id, day) select id, ${today} from unnest(${members}::int[]) id
    on conflict (member_id) do update set day = excluded.day where r.day < excluded.day returning member_id`);
  return rows.map((row) => row.member_id);
}

post('/v1/onboarding/status.php?action=remind', async (call) => {
  const { db, me, body } = call;
  const path = leads(me) && (await db.row(paths(sql`m.id = ${idIn(body, 'user_id')} and ${team(me)}`)));
  if (!path) throw new Refusal(403, notYours);
  const members = await notRemindedYet(db, [path.id]);
  await notify(call, members, {
    type: 'onboarding',
    link_type: 'onboarding',
    title: nextStep[path.stage] as Words,
    message: reminder,
    values: { name: me.full_name },
  });
  return { success: true, is_new: members.length > 0 };
});

const evening = {
  am: '🌟 ዛሬ ለህልምዎ አንድ ትንሽ እርምጃ',
  en: '🌟 One small step for your dream today',
  om: "🌟 Har'a abjuu keetiif tarkaanfii xiqqoo tokko",
  ti: '🌟 ሎሚ ንሕልምኹም ሓንቲ ንእሽቶ ስጉምቲ',
};

/** Who is still beginning and has done nothing today hears of their own dream; who stays away for good is left in peace. */
export async function remindOfDreams(database: Database): Promise<void> {
  await asCall(database, async (call) => {
    const silent = await call.db.rows(sql`
      select path.id, d.title from (${paths(sql`m.status = 'active' and m.last_seen_at > now() - interval '14 days'`)}) path
      join lateral (select title from dreams where member_id = path.id and completed_at is null
        order by created_at desc, id desc limit 1) d on true
      where not begun and not active_today`);
    const open = new Set(
      await notRemindedYet(
        call.db,
        silent.map((member) => member.id),
      ),
    );
    for (const { id, title } of silent)
      if (open.has(id))
        await notify(call, id, { type: 'onboarding', link_type: 'onboarding', title: evening, message: title });
  });
}
everyDayAt('19:30', 'remind who is beginning of their dreams', remindOfDreams, '21:00');
