import { seesEverybody } from '../../common/leaders';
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
 * - A team's prospects and sales include those of the member it belongs to.
 */

/** SQL that is true for the people `m` in the network of this member, whatever their status. */
export const inNetwork = (me: Me): Sql =>
  sql`(m.role in ('trainee', 'ibo', 'leader') and ${seesEverybody(me) ? sql`m.id <> ${me.id}` : isBelow(me.id)})`;

/** SQL for a reported sum of dollars in birr. */
export const inBirr = (dollars: Sql): Sql => sql`coalesce(round(${dollars} * ${settings.birrPerDollar}), 0)::float8`;
/** The same for the sales of a row `f` of `member_figures`. */
export const salesInBirr = inBirr(sql`f.sales_usd`);

const daysSince = (day: Sql) => sql`(${today} - greatest(${day}, ${dayOf(sql`m.created_at`)}))`;
/** SQL for how many days a member `m` with figures `f` has sent no report; a newcomer's begin with the first day. */
export const silentDays = daysSince(sql`f.last_report`);
/**
 * SQL for why a leader should call an active member `m` today: 'report' after three days without one, 'work' after a week
 * in which nothing was done. Null when all is well.
 */
export const callReason = sql`
  case when m.status <> 'active' then null when ${silentDays} >= 3 then 'report'
    when ${daysSince(sql`f.last_work`)} >= 7 then 'work' end`;

/** SQL for how many days in a row were reported. Who has yet to report today has not lost them. */
export const streak = sql`
  case when f.last_report >= ${today} - 1 then f.last_report - f.streak_from + 1 else 0 end`;

/** SQL that selects how many IBOs each sponsor has won from one day to another, both included: those who are active. */
export const newIbos = (from: Sql, to: Sql): Sql => sql`
  select sponsor_id, count(*) as new_ibos from members
  where role in ('ibo', 'leader') and status = 'active'
    and ibo_since >= ${startOf(from)} and ibo_since < ${startOf(sql`${to} + 1`)}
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
  /** Of those, who became one in the last 30 days. */
  new_ibo: number;
  trainees: number;
  leaders: number;
  trainees_inactive: number;
  prospects: number;
  sales: number;
  /** Daily reports for each member: 30 when all sent theirs every day. */
  reports: number;
  performance: number;
  /** How many in a hundred have sent today's report. */
  progress: number;
  /** The highest level of the app's ladder in this leg; 0 without an IBO. */
  best_rank: number;
  /** Who stands directly under this member, the first three. */
  names: string | null;
  /** Members with a performance, those at 70 % or more, those with a performance, sales or prospects, and the sum. */
  performing: number;
  strong: number;
  working: number;
  performance_sum: number;
}

export async function legFigures(db: Connection, me: Me): Promise<LegFigures[]> {
  return db.rows<LegFigures>(sql`
    with people as (
      select coalesce(${legUnder(me.id)}, 0) as leg, m.status = 'active' as active, m.status, m.role, m.full_name,
        m.rank_level, m.sponsor_id, m.created_at, m.ibo_since, f.prospects, f.reports, f.performance, f.last_report,
        ${salesInBirr} as sales
      from members m
      left join member_figures f on f.member_id = m.id
      where ${inNetwork(me)}),
    sums as (
      select leg,
        count(*) filter (where active)::int as members,
        count(*) filter (where active and role = 'ibo')::int as ibo,
        count(*) filter (where active and role = 'ibo' and ibo_since >= ${startOf(sql`${today} - 29`)})::int as new_ibo,
        count(*) filter (where active and role = 'trainee')::int as trainees,
        count(*) filter (where active and role = 'leader')::int as leaders,
        count(*) filter (where role = 'trainee' and status not in ('active', 'blocked'))::int as trainees_inactive,
        coalesce(sum(prospects) filter (where active), 0)::int as prospects,
        coalesce(sum(sales) filter (where active), 0) as sales,
        coalesce(sum(reports) filter (where active), 0) as reports,
        coalesce(sum(performance) filter (where active), 0)::int as performance_sum,
        count(*) filter (where active and performance > 0)::int as performing,
        count(*) filter (where active and performance >= 70)::int as strong,
        count(*) filter (where active and (performance > 0 or sales > 0 or prospects > 0))::int as working,
        count(*) filter (where active and last_report = ${today}) as reported,
        coalesce(max(rank_level) filter (where active and role <> 'trainee'), 0) as best_rank,
        array_agg(full_name order by created_at) filter (where active and sponsor_id = ${me.id}) as names
      from people group by leg)
    select leg, members, ibo, new_ibo, trainees, leaders, trainees_inactive, prospects, sales, best_rank,
      performing, strong, working, performance_sum,
      round(reports::numeric / greatest(members, 1))::int as reports,
      round(performance_sum::numeric / greatest(members, 1))::int as performance,
      round(100.0 * reported / greatest(members, 1))::int as progress,
      array_to_string(names[1:3], ' · ') as names
    from sums order by leg`);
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

type Performances = Pick<LegFigures, 'members' | 'performing' | 'strong' | 'working' | 'performance_sum'>;

/**
 * What the home says of a whole team, each out of 100. Activity: half the performance of those who work at all, half
 * their share of the team. Health: 60 for everybody who performs, 40 for everybody at 70 % or more.
 */
export function teamScores(legs: Performances[]) {
  const sum = (key: keyof Performances) => legs.reduce((total, leg) => total + leg[key], 0);
  const [members, performing, strong, working] = [sum('members'), sum('performing'), sum('strong'), sum('working')];
  const share = (part: number, whole: number) => (whole ? Math.round(part / whole) : 0);
  return {
    activity: Math.min(100, Math.round((share(sum('performance_sum'), working) + share(working * 100, members)) / 2)),
    health: share(performing * 60 + strong * 40, members),
    members,
    performing,
    strong,
  };
}
