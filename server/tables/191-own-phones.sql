-- Nobody takes a number that another member has. Who shared one before keeps it until they change it.
create function keep_phone() returns trigger language plpgsql as $$
begin
  if length(new.phone_key) < 9 or (tg_op = 'UPDATE' and old.phone_key = new.phone_key) then return null; end if;
  -- Of two who take the same number at once, the second waits here.
  perform pg_advisory_xact_lock(4, new.phone_key::int);
  if exists (select from members where phone_key = new.phone_key and id <> new.id) then
    raise unique_violation using constraint = 'members_phone_key';
  end if;
  return null;
end $$;
create trigger keep_phone after insert or update of phone on members for each row execute function keep_phone();
