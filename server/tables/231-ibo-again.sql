-- Whoever was an IBO, became a trainee by mistake or for a while, and is an IBO again, is no new one. A role that was given
-- by mistake, and taken back within a day, leaves no date behind.
alter table members add column former_ibo_since timestamptz;

create or replace function follow_role() returns trigger language plpgsql as $$
begin
  if new.role = 'trainee' then
    if tg_op = 'UPDATE' and old.ibo_since < now() - interval '1 day' then new.former_ibo_since = old.ibo_since; end if;
    new.ibo_since = null;
  elsif tg_op = 'INSERT' then new.ibo_since = coalesce(new.ibo_since, new.created_at);
  elsif old.role = 'trainee' then new.ibo_since = coalesce(new.ibo_since, new.former_ibo_since, now());
  end if;
  return new;
end $$;
