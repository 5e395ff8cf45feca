-- For ranks count people who have really begun: those who sent the reports of three days in time. An address is quickly
-- invented, three days are not.
alter table members add column begun_at timestamptz;
update members m set begun_at = (
  select created_at from daily_reports where member_id = m.id and is_in_time(day, created_at)
  order by created_at offset 2 limit 1);

-- The same legs, where only who has begun makes a level.
create or replace function rank_legs(member int) returns table (leg int, ibo int, best int) stable language sql as $$
  select legs[array_position(upline, member)], count(*) filter (where role = 'ibo')::int,
    max(rank_level) filter (where begun_at is not null)
  from members
  where upline @> array[member] and role in ('ibo', 'leader') and status = 'active'
    and legs[array_position(upline, member)] between 1 and 4
  group by 1
$$;

-- Nobody has begun on joining, so that lifts nobody.
drop trigger follow_joined on members;
drop function follow_joined();

create or replace function follow_moved() returns trigger language plpgsql as $$
begin
  perform raise_ranks(new.upline || new.id, coalesce(max(rank_level), 0))
  from members where (id = new.id or upline @> array[new.id]) and begun_at is not null;
  return null;
end $$;

-- Whoever begins lifts those above who have earned it.
create function follow_beginners() returns trigger language plpgsql as $$
declare
  beginners int[] := array(
    select id from members m where id in (select member_id from added) and begun_at is null and (
      select count(*) = 3 from (
        select from daily_reports where member_id = m.id and is_in_time(day, created_at) limit 3) sent));
begin
  if beginners = '{}' then return null; end if;
  -- As wherever the tree changes: of two who begin in the same instant, both count.
  perform pg_advisory_xact_lock(3);
  update members set begun_at = now() where id = any (beginners);
  perform raise_ranks(array_agg(distinct above), max(rank_level))
  from members, unnest(upline) above where id = any (beginners) and role <> 'trainee' and status = 'active';
  return null;
end $$;
-- By its name it comes before the member's figures are locked, which others need who hold the tree.
create trigger begin_members after insert on daily_reports
  referencing new table as added for each statement execute function follow_beginners();
