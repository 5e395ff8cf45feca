-- Every handle that a member has or had: links with it lead to them for good, and nobody else can take it.
create table handles (
  handle text primary key,
  member_id int not null references members on delete cascade
);
create index on handles (member_id);
insert into handles select handle, id from members where handle is not null;

create function keep_handle() returns trigger language plpgsql as $$
begin
  insert into handles values (new.handle, new.id) on conflict do nothing;
  if not exists (select from handles where handle = new.handle and member_id = new.id) then
    raise unique_violation using constraint = 'members_handle_key';
  end if;
  return null;
end $$;
create trigger keep_handle after insert or update of handle on members
  for each row when (new.handle is not null) execute function keep_handle();
