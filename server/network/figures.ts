import { seesEverybody } from '../../common/leaders';
import { legScore } from '../../common/network/legScore';
import type { Connection } from '../core/database';
import { dayOf, startOf, today } from '../core/days';
import type { Me } from '../core/http';
import { everyDayAt } from '../core/jobs';
import { isBelow, legUnder } from '../core/members';
import { settings } from '../core/settings';
import { type Sql, sql } from '../core/sql';

/**
 * The figures of a network. Every screen that counts a leader's people, prospects, sales or performance takes them from
 * here, so that they agree.
 *
 * - People: the trainees, IBOs and leaders below a member; for administrators, all there are. The active ones count.
 * - Reports, performance and sales are those of the last 30 days; the table `member_figures` keeps them for each member.
 *   A member's performance is the average of the reports that were sent; a team's is the average of its members, where
 *   who sent none counts 0.
 * - Newcomers have days to begin, and stay out of every average until then (`isRated`). Where there is nobody else, a team
 *   has none yet: that is null, not 0.
 * - A team's prospects and sales include those of the member it belongs to.
 */

/** SQL that is true for the people `m` in the network of this member, whatever their status. */
export const inNetwork = (me: Me): Sql =>
  sql`(m.role in ('trainee', 'ibo', 'leader') and ${seesEverybody(me) ? sql`m.id <> ${me.id}` : isBelow(me.id)})`;

/** SQL for where a member `m` stands under this one: in a leg (1 to 4), as a trainee in the hub (5), or in none yet (0). */
export const placeUnder = (me: Me): Sql =>
  sql`coalesce(nullif(${legUnder(me.id)}, case when m.role <> 'trainee' then 5 end), 0)`;

/** SQL that is true for who stands there. */
export const standsIn = (me: Me, leg: number): Sql => sql`(${placeUnder(me)} = ${leg})`;

/** SQL for a reported sum of dollars in birr. */
export const inBirr = (dollars: Sql): Sql => sql`coalesce(round(${dollars} * ${settings.birrPerDollar}), 0)::float8`;
/** The same for the sales of a row `f` of `member_figures`. */
export const salesInBirr = inBirr(sql`f.sales_usd`);

const joinedOn = dayOf(sql`m.created_at`);
const daysSince = (day: Sql) => sql`(${today} - greatest(${day}, ${joinedOn}))`;
/** SQL for how many days a member `m` with figures `f` has sent no report; a newcomer's begin with the first day. */
export const silentDays = daysSince(sql`f.last_report`);

/** So many days may pass without a report, and so many has a newcomer to begin. */
const graceDays = 3;

/**
 * SQL for why a leader should call an active member `m` today: 'report' after days without one, 'work' after a week in
 * which nothing was done. Null when all is well.
 */
export const callReason = sql`
  case when m.status <> 'active' then null when ${silentDays} >= ${graceDays}::int then 'report'
    when ${daysSince(sql`f.last_work`)} >= 7 then 'work' end`;

/** SQL that is true for the members `m` who count in averages: all who are active, except newcomers. */
export const isRated = sql`(m.status = 'active' and ${today} - ${joinedOn} >= ${graceDays}::int)`;

/** A sum over the members who count in averages as their average; null where there is nobody. */
export const averageOf = (sum: number, rated: number): number | null => (rated ? Math.round(sum / rated) : null);

/** SQL for how many days in a row were reported. Who has yet to report today has not lost them. */
export const streak = sql`
  case when f.last_report >= ${today} - 1 then f.last_report - f.streak_from + 1 else 0 end`;

/**
 * SQL for when a member `m` became a new IBO: as for ranks, only people who have begun count. Who begins later counts on
 * that day, and so is lost to nobody.
 */
const newIboAt = sql`case when m.begun_at is not null then greatest(m.ibo_since, m.begun_at) end`;

/** SQL that selects how many IBOs each sponsor has won from one day to another, both included: those who are active. */
export const newIbos = (from: Sql, to: Sql): Sql => sql`
  select sponsor_id, count(*) as new_ibos from members m
  where role in ('ibo', 'leader') and status = 'active'
    and ${newIboAt} >= ${startOf(from)} and ${newIboAt} < ${startOf(sql`${to} + 1`)}
  group by sponsor_id`;

everyDayAt('00:00', 'let the oldest day leave the figures', (database) =>
  database.rows(sql`select refresh_figures(array(select id from members))`),
);

export interface LegFigures {
  /** 1 to 4, 5 for the trainee hub, 0 for people who stand in no leg under this member. */
  leg: number;
  /** Everybody active: IBOs, trainees and leaders. */
  members: number;
  ibo: number;
  /** Of those, who became one in the last 30 days and has begun. */
  new_ibo: number;
  trainees: number;
  leaders: number;
  trainees_inactive: number;
  prospects: number;
  sales: number;
  /** Those who count in averages. */
  rated: number;
  /** Daily reports for each of them: 30 when all sent theirs every day since they joined. */
  reports: number;
  performance: number | null;
  /** How the leg does, out of 100. */
  score: number | null;
  /** The highest level of the app's ladder in this leg, of those who have begun; 0 without any. */
  best_rank: number;
  /** Who stands directly under this member, the first three. */
  names: string | null;
  /** Of those who are rated: with a performance, at 70 % or more, with a performance, sales or prospects, and the sum. */
  performing: number;
  strong: number;
  working: number;
  performance_sum: number;
}

export async function legFigures(db: Connection, me: Me): Promise<LegFigures[]> {
  const legs = await db.rows<Omit<LegFigures, 'performance' | 'score'>>(sql`
    with people as (
      select ${placeUnder(me)} as leg, m.status = 'active' as active, m.status, m.role, m.full_name,
        m.rank_level, m.begun_at, m.sponsor_id, m.created_at, ${newIboAt} as new_at, f.prospects, f.reports, f.performance,
        ${salesInBirr} as sales, ${isRated} as rated,
        least(30, ${today} - ${joinedOn} + 1) as days
      from members m
      left join member_figures f on f.member_id = m.id
      where ${inNetwork(me)}),
    sums as (
      select leg,
        count(*) filter (where active)::int as members,
        count(*) filter (where active and role = 'ibo')::int as ibo,
        count(*) filter (where active and role = 'ibo' and new_at >= ${startOf(sql`${today} - 29`)})::int as new_ibo,
        count(*) filter (where active and role = 'trainee')::int as trainees,
        count(*) filter (where active and role = 'leader')::int as leaders,
        count(*) filter (where role = 'trainee' and status not in ('active', 'blocked'))::int as trainees_inactive,
        coalesce(sum(prospects) filter (where active), 0)::int as prospects,
        coalesce(sum(sales) filter (where active), 0) as sales,
        count(*) filter (where rated)::int as rated,
        coalesce(round(30.0 * sum(reports) filter (where rated) / sum(days) filter (where rated)), 0)::int as reports,
        coalesce(sum(performance) filter (where rated), 0)::int as performance_sum,
        count(*) filter (where rated and performance > 0)::int as performing,
        count(*) filter (where rated and performance >= 70)::int as strong,
        count(*) filter (where rated and (performance > 0 or sales > 0 or prospects > 0))::int as working,
        coalesce(max(rank_level) filter (where active and role <> 'trainee' and begun_at is not null), 0) as best_rank,
        array_agg(full_name order by created_at) filter (where active and sponsor_id = ${me.id}) as names
      from people group by leg)
    select leg, members, ibo, new_ibo, trainees, leaders, trainees_inactive, prospects, sales, best_rank,
      rated, reports, performing, strong, working, performance_sum, array_to_string(names[1:3], ' · ') as names
    from sums order by leg`);
  return legs.map((leg) => {
    const performance = averageOf(leg.performance_sum, leg.rated);
    return { ...leg, performance, score: performance === null ? null : legScore({ ...leg, performance }) };
  });
}

/** How many stand in no leg. Trainees don't count: the hub has them all. */
export function inNoLeg(legs: LegFigures[]): number {
  const nowhere = legs.find(({ leg }) => leg === 0);
  return nowhere ? nowhere.members - nowhere.trainees : 0;
}

type Totals = Pick<
  LegFigures,
  'members' | 'ibo' | 'trainees' | 'leaders' | 'trainees_inactive' | 'prospects' | 'sales'
>;

/** The sums over all legs, and the member's own prospects and sales. */
export async function networkTotals(db: Connection, me: Me, legs: LegFigures[]): Promise<Totals> {
  const own = await db.row(sql`
    select f.prospects, ${salesInBirr} as sales from member_figures f where f.member_id = ${me.id}`);
  const sum = (key: keyof Totals) => legs.reduce((total, leg) => total + leg[key], 0);
  return {
    members: sum('members'),
    ibo: sum('ibo'),
    trainees: sum('trainees'),
    leaders: sum('leaders'),
    trainees_inactive: sum('trainees_inactive'),
    prospects: sum('prospects') + (own?.prospects ?? 0),
    sales: sum('sales') + (own?.sales ?? 0),
  };
}

type Performances = Pick<LegFigures, 'members' | 'rated' | 'performing' | 'strong' | 'working' | 'performance_sum'>;

/**
 * What the home says of a whole team, each out of 100. Activity: half the performance of those who work at all, half
 * their share of the team. Health: 60 for everybody who performs, 40 for everybody at 70 % or more. Newcomers are no part
 * of the team yet.
 */
export function teamScores(legs: Performances[]) {
  const sum = (key: keyof Performances) => legs.reduce((total, leg) => total + leg[key], 0);
  const [rated, performing, strong, working] = [sum('rated'), sum('performing'), sum('strong'), sum('working')];
  const share = (part: number, whole: number) => averageOf(part, whole) ?? 0;
  const activity = Math.round((share(sum('performance_sum'), working) + share(working * 100, rated)) / 2);
  return {
    activity: rated ? Math.min(100, activity) : null,
    health: averageOf(performing * 60 + strong * 40, rated),
    members: sum('members'),
    performing,
    strong,
  };
}
