-- Figures begin on the day on which a member joined. Reports for days before are no longer taken; those that there were
-- are kept here, where nothing adds them up.
create table reports_before_joining (like daily_reports);
with early as (
  delete from daily_reports r using members m
  where m.id = r.member_id and r.day < (m.created_at at time zone 'Africa/Addis_Ababa')::date returning r.*)
insert into reports_before_joining select * from early;

-- A report is in time until the end of the day after: what was written before midnight may arrive after it.
create function is_in_time(day date, sent_at timestamptz) returns boolean immutable language sql as $$
  select sent_at < (day + 2)::timestamp at time zone 'Africa/Addis_Ababa'
$$;

-- The same figures, with streaks of reports that came in time; what comes late still counts for the sums of its day.
create or replace function refresh_figures(who int[]) returns void language plpgsql as $$
declare
  today date := (now() at time zone 'Africa/Addis_Ababa')::date;
begin
  insert into member_figures (member_id) select id from members where id = any (who) on conflict do nothing;
  -- Whoever changes the same member's rows at this moment has finished before the figures are counted.
  perform from member_figures where member_id = any (who) order by member_id for update;
  update member_figures f set reports = r.reports, performance = r.performance, sales_usd = r.sales_usd,
    last_report = r.last_report, last_work = r.last_work,
    streak_from = (
      select day from daily_reports first
      where member_id = f.member_id and day <= today and is_in_time(day, created_at) and not exists (
        select from daily_reports where member_id = f.member_id and day = first.day - 1 and is_in_time(day, created_at))
      order by day desc limit 1),
    prospects = (select count(*) from prospects where owner_id = f.member_id)
  from unnest(who) one, lateral (
    select count(*) filter (where day > today - 30) as reports,
      coalesce(round(avg(performance) filter (where day > today - 30)), 0) as performance,
      coalesce(sum(sales_actual_usd) filter (where day > today - 30), 0) as sales_usd,
      max(day) as last_report,
      max(day) filter (where performance > 0 or sales_actual_usd > 0) as last_work
    from daily_reports where member_id = one and day <= today) r
  where f.member_id = one;
end $$;

select refresh_figures(array(select id from members));
