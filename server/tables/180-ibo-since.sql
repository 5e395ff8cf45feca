-- When a member became an IBO: on joining, or later as a trainee who goes on. What counts new IBOs goes by this.
alter table members add column ibo_since timestamptz;
update members set ibo_since = created_at where role <> 'trainee';

create function follow_role() returns trigger language plpgsql as $$
begin
  if new.role = 'trainee' then new.ibo_since = null;
  elsif tg_op = 'INSERT' then new.ibo_since = coalesce(new.ibo_since, new.created_at);
  elsif old.role = 'trainee' then new.ibo_since = coalesce(new.ibo_since, now());
  end if;
  return new;
end $$;
create trigger follow_role before insert or update of role on members for each row execute function follow_role();
