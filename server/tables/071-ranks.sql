-- The legs A to D below a member: how many IBOs stand in each, and the highest level that anybody there has reached.
-- Whoever asks what a member has, or needs, or has earned takes it from here.
create function rank_legs(member int) returns table (leg int, ibo int, best int) stable language sql as $$
  select legs[array_position(upline, member)], count(*) filter (where role = 'ibo')::int, max(rank_level)
  from members
  where upline @> array[member] and role in ('ibo', 'leader') and status = 'active'
    and legs[array_position(upline, member)] between 1 and 4
  group by 1
$$;

-- Moves up whoever of these members has somebody of their own level in each leg. Nobody ever moves down.
create function raise_ranks(who int[]) returns void language plpgsql as $$
begin
  -- A level at a time: who has just risen to one counts for those above.
  for step in 1..5 loop
    update members m set rank_level = step + 1, rank_since = now()
    where id = any (who) and rank_level = step and role <> 'trainee'
      and (select count(*) from rank_legs(m.id) where best >= step) = 4;
  end loop;
end $$;

-- Ranks follow by themselves whoever joins, becomes active or an IBO, or is placed.
create function follow_joined() returns trigger language plpgsql as $$
begin
  perform raise_ranks(array(select distinct unnest(upline) from changed where role <> 'trainee' and status = 'active'));
  return null;
end $$;
create trigger follow_joined after insert on members
  referencing new table as changed for each statement execute function follow_joined();

create function follow_moved() returns trigger language plpgsql as $$
begin
  perform raise_ranks(new.upline || new.id);
  return null;
end $$;
-- Of a branch that moves, the one at its top is enough.
create trigger follow_moved after update of role, status, sponsor_id, leg on members for each row
  when (new.role <> 'trainee' and new.status = 'active'
    and (old.role, old.status, old.sponsor_id, old.leg) is distinct from (new.role, new.status, new.sponsor_id, new.leg))
  execute function follow_moved();

select raise_ranks(array(select id from members));

alter table members
  -- The level that the member knows of.
  add column rank_told int not null default 1,
  -- Nobody stands below themselves.
  add check (id <> all (upline));
update members set rank_told = rank_level;
create index on members (id) where rank_told < rank_level;

-- One request of a member waits at a time.
create unique index on rank_requests (member_id) where status = 'pending';
-- Decides where no leader does.
create index on members (id) where role = 'super_admin';
