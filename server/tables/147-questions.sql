-- What members ask their leaders. What is not public stays between the one who asked and `leader_id`.
create table questions (
  id int generated always as identity primary key,
  user_id int not null references members on delete cascade,
  question text not null,
  category text not null,
  is_public boolean not null,
  status text not null default 'pending' check (status in ('pending', 'answered', 'closed')),
  -- Whom it is addressed to; nobody while nobody stands above the member.
  leader_id int references members on delete set null,
  answer text,
  answered_by int references members on delete set null,
  answered_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on questions (user_id);
create index on questions (leader_id);
create index on questions (id) where is_public;
create index on questions (id) where status = 'pending';
