-- Tells all servers on this database where there is news. They hold phones' questions open for it, and read it themselves.
create function tell_news() returns trigger language plpgsql as $$
begin
  perform pg_notify('news', tg_argv[0] || ' ' || (to_jsonb(coalesce(new, old)) ->> tg_argv[1]));
  return null;
end $$;

create trigger tell_room after update on chat_rooms
  for each row execute function tell_news('room', 'id');
create trigger tell_message after update of last_id on chat_rooms
  for each row when (new.last_id <> old.last_id) execute function tell_news('message', 'id');
create trigger tell_joined after insert on chat_members
  for each row execute function tell_news('member', 'member_id');
create trigger tell_left after delete on chat_members
  for each row execute function tell_news('room', 'room_id');
create trigger tell_place after update of role, read_id, cleared_id, typing_at on chat_members
  for each row when (new is distinct from old) execute function tell_news('room', 'room_id');
create trigger tell_notice after insert or update on notifications
  for each row execute function tell_news('member', 'member_id');
create trigger tell_call after insert or update of status on calls
  for each row execute function tell_news('member', 'callee_id');
create trigger tell_changed after update of full_name, role, profile_photo, handle, email, phone on members
  for each row when (new is distinct from old) execute function tell_news('member', 'id');
-- Who was seen within two minutes is online already.
create trigger tell_online after update of last_seen_at on members
  for each row when (new.last_seen_at > coalesce(old.last_seen_at, '-infinity') + interval '2 minutes')
  execute function tell_news('online', 'id');
