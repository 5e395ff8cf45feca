-- One member calls another. Those who talk say every few seconds that they are still there.
create table calls (
  id int generated always as identity primary key,
  room_id int not null references chat_rooms on delete cascade,
  caller_id int not null references members on delete cascade,
  callee_id int not null references members on delete cascade,
  kind text not null check (kind in ('voice', 'video')),
  status text not null default 'ringing'
    check (status in ('ringing', 'accepted', 'ended', 'declined', 'missed', 'busy', 'cancelled')),
  created_at timestamptz not null default now(),
  accepted_at timestamptz,
  ended_at timestamptz,
  caller_seen_at timestamptz not null default now(),
  callee_seen_at timestamptz,
  -- The session whose phone took the call: the member's others have no part in it.
  answered_by bytea
);
create index on calls (id) where ended_at is null;
-- A call's own record says whose phones ring.
drop table ringing_calls;
