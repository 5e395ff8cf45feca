-- Tells every server on this database: what a session has opened there ends with it.
create function tell_ended() returns trigger language plpgsql as $$
begin
  notify sessions;
  return null;
end $$;
create trigger tell_ended after delete on sessions for each statement execute function tell_ended();

-- Where a LiveKit server carries calls and rooms: with which session somebody last came into one.
create table media_places (
  room text not null,
  identity text not null,
  session_hash bytea not null,
  at timestamptz not null default now(),
  primary key (room, identity)
);
