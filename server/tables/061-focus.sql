create table focus_sessions (
  member_id int not null references members on delete cascade,
  -- Made by the phone when the session begins: however often it is sent, it counts once.
  key text not null,
  task text not null,
  -- From the first start to the end, pauses included.
  started_at timestamptz not null,
  ended_at timestamptz not null,
  planned_min int not null,
  actual_min int not null,
  -- False when it was finished early.
  completed boolean not null,
  primary key (member_id, key)
);
create index on focus_sessions (member_id, ended_at);
