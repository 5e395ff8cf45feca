-- Each member's own figures, kept ready because every home adds them up over whole teams. They follow the reports and
-- the prospects by themselves; a job takes the oldest day out at midnight.
create table member_figures (
  member_id int primary key references members on delete cascade,
  -- The reports of the last 30 days: how many, their average performance, their sales.
  reports int not null default 0,
  performance int not null default 0,
  sales_usd numeric(14, 2) not null default 0,
  last_report date,
  prospects int not null default 0
);

create function refresh_figures(who int[]) returns void language plpgsql as $$
declare
  today date := (now() at time zone 'Africa/Addis_Ababa')::date;
begin
  insert into member_figures (member_id) select id from members where id = any (who) on conflict do nothing;
  -- Whoever changes the same member's rows at this moment has finished before the figures are counted.
  perform from member_figures where member_id = any (who) order by member_id for update;
  update member_figures f set reports = r.reports, performance = r.performance, sales_usd = r.sales_usd,
    last_report = r.last_report, prospects = (select count(*) from prospects where owner_id = f.member_id)
  from unnest(who) one, lateral (
    select count(*) filter (where day > today - 30) as reports,
      coalesce(round(avg(performance) filter (where day > today - 30)), 0) as performance,
      coalesce(sum(sales_actual_usd) filter (where day > today - 30), 0) as sales_usd,
      max(day) as last_report
    from daily_reports where member_id = one and day <= today) r
  where f.member_id = one;
end $$;

create function follow_reports() returns trigger language plpgsql as $$
begin
  perform refresh_figures(array(select distinct member_id from changed));
  return null;
end $$;
create trigger follow_added after insert on daily_reports
  referencing new table as changed for each statement execute function follow_reports();
create trigger follow_changed after update on daily_reports
  referencing new table as changed for each statement execute function follow_reports();

create function follow_prospects() returns trigger language plpgsql as $$
begin
  perform refresh_figures(array(select distinct owner_id from changed));
  return null;
end $$;
create trigger follow_added after insert on prospects
  referencing new table as changed for each statement execute function follow_prospects();
create trigger follow_removed after delete on prospects
  referencing old table as changed for each statement execute function follow_prospects();

select refresh_figures(array(select id from members));
