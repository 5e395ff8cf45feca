-- The same ranks, with fewer teams counted: below a long line of members each join had counted the whole team of each.
drop function raise_ranks(int[]);

-- Moves up whoever of these members has somebody of their own level in each leg, after people up to the level `highest`
-- have come to stand below them. Nobody ever moves down.
create function raise_ranks(who int[], highest int) returns void language plpgsql as $$
begin
  -- A level at a time: who has just risen to one counts for those above.
  for step in 1..5 loop
    -- Whom nobody new of their own level has joined is where they were.
    exit when step > highest;
    update members m set rank_level = step + 1, rank_since = now()
    where id = any (who) and rank_level = step and role <> 'trainee'
      and case when (select count(distinct leg) from members where sponsor_id = m.id and leg between 1 and 4) = 4
        then (select count(*) from rank_legs(m.id) where best >= step) = 4 end;
    if found then highest := greatest(highest, step + 1); end if;
  end loop;
end $$;

create or replace function follow_joined() returns trigger language plpgsql as $$
begin
  perform raise_ranks(array_agg(distinct above), max(rank_level))
  from changed, unnest(upline) above where role <> 'trainee' and status = 'active';
  return null;
end $$;

create or replace function follow_moved() returns trigger language plpgsql as $$
begin
  perform raise_ranks(new.upline || new.id, max(rank_level))
  from members where id = new.id or upline @> array[new.id];
  return null;
end $$;
