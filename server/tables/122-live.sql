-- A host meets the whole team, one leg or one member, on the app's own media rooms or on YouTube.
create table live_sessions (
  id int generated always as identity primary key,
  host_id int not null references members on delete cascade,
  type text not null check (type in ('Broadcast', 'Leg Call', '1-on-1')),
  topic text not null,
  description text not null,
  -- One of the host's legs, or one member; without either it is for everybody below the host.
  leg int check (leg between 1 and 4),
  invited_id int references members on delete cascade,
  scheduled_at timestamptz not null,
  status text not null default 'scheduled' check (status in ('scheduled', 'live', 'ended', 'cancelled')),
  started_at timestamptz,
  ended_at timestamptz,
  -- The film there that is the picture.
  youtube_id text,
  -- What the host shows to all: kind, title, url; and a line that asks them to do something.
  pinned jsonb,
  cta text not null default '',
  created_at timestamptz not null default now()
);
create index on live_sessions (host_id);
create index on live_sessions (scheduled_at);
create index on live_sessions (status) where status in ('scheduled', 'live');

-- Who came into a session: members, and guests who have no account.
create table live_people (
  id int generated always as identity primary key,
  session_id int not null references live_sessions on delete cascade,
  member_id int references members on delete cascade,
  -- A guest's, until the session is over.
  guest_name text not null default '',
  guest_phone text not null default '',
  token_hash bytea unique,
  -- Whose invitation they followed, and the code of their own.
  inviter_id int references members on delete set null,
  code text unique,
  -- May be heard and seen.
  on_stage boolean not null,
  hand_at timestamptz,
  interested boolean not null default false,
  kicked boolean not null default false,
  seen_at timestamptz,
  media_seconds real not null default 0,
  unique (session_id, member_id)
);

-- Chat, reactions and what the room itself says, which is there in each language.
create table live_messages (
  id int generated always as identity primary key,
  session_id int not null references live_sessions on delete cascade,
  person_id int references live_people on delete cascade,
  type text not null check (type in ('chat', 'reaction', 'system')),
  text jsonb not null,
  created_at timestamptz not null default now()
);
create index on live_messages (session_id, id);

create table live_polls (
  id int generated always as identity primary key,
  session_id int not null references live_sessions on delete cascade,
  question text not null,
  options text[] not null,
  open boolean not null default true
);
create unique index on live_polls (session_id) where open;

create table live_votes (
  poll_id int not null references live_polls on delete cascade,
  person_id int not null references live_people on delete cascade,
  -- Counted from 0.
  option int not null,
  primary key (poll_id, person_id)
);

create table live_questions (
  id int generated always as identity primary key,
  session_id int not null references live_sessions on delete cascade,
  person_id int not null references live_people on delete cascade,
  text text not null,
  answer text,
  created_at timestamptz not null default now()
);
create index on live_questions (session_id);

create table live_question_votes (
  question_id int not null references live_questions on delete cascade,
  person_id int not null references live_people on delete cascade,
  primary key (question_id, person_id)
);
