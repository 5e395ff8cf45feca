import { today } from '../core/days';
import { get } from '../core/http';
import { legUnder } from '../core/members';
import { sql } from '../core/sql';
import { inNetwork, prospectCounts, recentWork } from './figures';
import { rankName } from './ranks';

/**
 * Everybody in the caller's network, at any depth, top down. The team of a member is the member and everybody below.
 */
get('/v1/network/members.php', async ({ db, me, query, language }) => {
  const leg = Number(query.leg_id) || 0;
  const rows = await db.rows(sql`
    with people as materialized (
      select m.id, m.full_name, m.phone, m.email, m.country, m.role, m.status, m.profile_photo, m.sponsor_id, m.upline,
        m.rank_level, m.created_at, coalesce(${legUnder(me.id)}, 0) as leg,
        coalesce(cardinality(m.upline) - array_position(m.upline, ${me.id}::int) + 1, 1) as depth,
        coalesce(w.reports, 0) as reports, coalesce(w.performance, 0) as performance, coalesce(w.sales, 0) as sales,
        coalesce(p.prospects, 0) as prospects
      from members m
      left join ${recentWork} w on w.member_id = m.id
      left join ${prospectCounts} p on p.owner_id = m.id
      where ${inNetwork(me)}),
    below as (
      select above, count(*) as members, count(*) filter (where role = 'ibo') as ibo,
        count(*) filter (where role = 'trainee') as trainees, count(*) filter (where sponsor_id = above) as direct,
        sum(reports) as reports, sum(performance) as performance, sum(sales) as sales, sum(prospects) as prospects
      from people, unnest(upline) above where status = 'active' group by above)
    select people.id as user_id, people.full_name, people.phone, people.email, people.country, people.role,
      people.status, people.profile_photo, people.leg as leg_number, people.depth, people.rank_level,
      people.created_at as joined_at, people.sponsor_id, people.sponsor_id as sponsor_user_id,
      sponsor.full_name as sponsor_name,
      people.performance, people.prospects, people.sales,
      people.performance as personal_performance, people.prospects as personal_prospects,
      people.sales as personal_sales, people.reports as personal_reports,
      coalesce(direct, 0)::int as sub_members, coalesce(below.ibo, 0)::int as ibo,
      coalesce(below.trainees, 0)::int as trainees,
      (people.reports + coalesce(below.reports, 0))::int as team_reports,
      (people.prospects + coalesce(below.prospects, 0))::int as team_prospects,
      people.sales + coalesce(below.sales, 0) as team_sales,
      round((people.performance + coalesce(below.performance, 0)) / (1 + coalesce(below.members, 0)))::int
        as team_performance
    from people
    left join below on above = people.id
    left join members sponsor on sponsor.id = people.sponsor_id
    where (${query.role ?? 'all'} in ('all', people.role)) and (${query.status ?? 'all'} in ('all', people.status))
      and ${leg}::int in (0, people.leg)
    order by people.depth, people.created_at, people.id`);
  return {
    success: true,
    data: rows.map(({ rank_level, ...row }) => ({
      ...row,
      leg_char: 'ABCD'[row.leg_number - 1] ?? '',
      level_name: rankName(rank_level, language),
    })),
  };
});

/**
 * What the people in the network reported, the newest first. A large team sends more in a month than a phone can take,
 * so at most the 3,000 newest travel; figures over longer times are added up in `figures.ts`.
 */
get('/v1/network/member_reports.php', async ({ db, me, query }) => {
  const days = Math.min(Math.max(Math.trunc(Number(query.days)) || 30, 1), 365);
  return {
    success: true,
    data: await db.rows(sql`
      select r.member_id as user_id, r.day as date, r.performance, r.prospects, r.sales_actual_usd::float8 as sales_actual_usd,
        r.training, r.workbook, r.challenges,
        r.prayer or coalesce(r.rituals_data ->> 'prayer', '') = 'true' as prayer,
        r.mental_bank or coalesce(r.rituals_data ->> 'mentalBank', '') = 'true' as "mentalBank",
        coalesce(r.rituals_data ->> 'affirmation', '') = 'true' as affirmation
      from daily_reports r join members m on m.id = r.member_id
      where r.day > ${today} - ${days}::int and r.day <= ${today} and ${inNetwork(me)} and m.status = 'active'
      order by r.day desc, r.member_id limit 3000`),
  };
});
