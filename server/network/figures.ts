import type { Connection } from '../core/database';
import { today } from '../core/days';
import type { Me } from '../core/http';
import { isBelow, legUnder, seesEverybody } from '../core/members';
import { settings } from '../core/settings';
import { type Sql, sql } from '../core/sql';

/**
 * The figures of a network. Every screen that counts a leader's people, prospects, sales or performance takes them from
 * here, so that they agree.
 *
 * - People: the trainees, IBOs and leaders below a member; for administrators, all there are. The active ones count.
 * - Reports, performance and sales are those of the last 30 days. A member's performance is the average of the reports
 *   that were sent; a team's is the average of its members, where somebody without a report counts 0.
 * - A team's prospects and sales include those of the member it belongs to.
 */

/** SQL that is true for the people `m` in the network of this member, whatever their status. */
export const inNetwork = (me: Me): Sql =>
  sql`(m.role in ('trainee', 'ibo', 'leader') and ${seesEverybody(me) ? sql`m.id <> ${me.id}` : isBelow(me.id)})`;

/** SQL for what each member reported in the last 30 days. */
export const recentWork = sql`(
  select member_id, count(*)::int as reports, round(avg(performance))::int as performance,
    round(sum(sales_actual_usd) * ${settings.birrPerDollar})::float8 as sales
  from daily_reports where day > ${today} - 30 and day <= ${today} group by member_id)`;

/** SQL for how many prospects each member has. */
export const prospectCounts = sql`(select owner_id, count(*)::int as prospects from prospects group by owner_id)`;

interface LegFigures {
  /** 1 to 4, 5 for the trainee hub, 0 for people who stand in no leg under this member. */
  leg: number;
  /** Everybody active: IBOs, trainees and leaders. */
  members: number;
  ibo: number;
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
  /** Who stands directly under this member, the first ones. */
  names: string | null;
}

export async function legFigures(db: Connection, me: Me): Promise<LegFigures[]> {
  return db.rows<LegFigures>(sql`
    with people as (
      select m.id, m.role, m.status, m.full_name, m.rank_level, m.sponsor_id, m.created_at,
        coalesce(${legUnder(me.id)}, 0) as leg, m.status = 'active' as active
      from members m where ${inNetwork(me)})
    select leg,
      count(*) filter (where active)::int as members,
      count(*) filter (where active and role = 'ibo')::int as ibo,
      count(*) filter (where active and role = 'trainee')::int as trainees,
      count(*) filter (where active and role = 'leader')::int as leaders,
      count(*) filter (where role = 'trainee' and status not in ('active', 'blocked'))::int as trainees_inactive,
      coalesce(sum(prospects) filter (where active), 0)::int as prospects,
      coalesce(sum(sales) filter (where active), 0)::float8 as sales,
      coalesce(round(sum(reports) filter (where active) / nullif(count(*) filter (where active), 0)::numeric), 0)::int
        as reports,
      coalesce(round(sum(performance) filter (where active) / nullif(count(*) filter (where active), 0)::numeric), 0)::int
        as performance,
      coalesce(round(100.0 * count(reported) filter (where active) / nullif(count(*) filter (where active), 0)), 0)::int
        as progress,
      coalesce(max(rank_level) filter (where active and role <> 'trainee'), 0) as best_rank,
      (array_to_string((array_agg(full_name order by created_at) filter (where active and sponsor_id = ${me.id}))[1:3], ' · '))
        as names
    from people
    left join ${recentWork} w on w.member_id = people.id
    left join ${prospectCounts} p on p.owner_id = people.id
    left join (select member_id as reported from daily_reports where day = ${today}) d on reported = people.id
    group by leg order by leg`);
}

export interface Totals {
  ibo: number;
  trainees: number;
  trainees_inactive: number;
  leaders: number;
  members: number;
  prospects: number;
  sales: number;
}

/** The sums over all legs, and the member's own prospects and sales. */
export async function networkTotals(db: Connection, me: Me, legs: LegFigures[]): Promise<Totals> {
  const own = await db.row(sql`
    select (select count(*)::int from prospects where owner_id = ${me.id}) as prospects,
      (select sales from ${recentWork} w where w.member_id = ${me.id}) as sales`);
  const sum = (key: keyof Totals) => legs.reduce((total, leg) => total + leg[key], 0);
  return {
    ibo: sum('ibo'),
    trainees: sum('trainees'),
    trainees_inactive: sum('trainees_inactive'),
    leaders: sum('leaders'),
    members: sum('members'),
    prospects: sum('prospects') + own?.prospects,
    sales: sum('sales') + (own?.sales ?? 0),
  };
}
