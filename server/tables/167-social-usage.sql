-- What members have set for themselves; the app knows the usual limits.
create table social_limits (
  member_id int not null references members on delete cascade,
  platform text not null,
  minutes int not null,
  primary key (member_id, platform)
);

create table social_sessions (
  member_id int not null references members on delete cascade,
  -- Made by the phone: however often a session is sent, it counts once.
  key text not null,
  platform text not null,
  minutes int not null,
  ended_at timestamptz not null,
  primary key (member_id, key)
);
create index on social_sessions (member_id, ended_at);
