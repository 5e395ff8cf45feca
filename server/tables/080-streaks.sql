alter table member_figures
  -- The last day on which anything was done, and the day with which the last reports in a row begin.
  add column last_work date,
  add column streak_from date;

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
      select day from daily_reports first where member_id = f.member_id and day <= today and not exists (
        select from daily_reports where member_id = f.member_id and day = first.day - 1)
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
