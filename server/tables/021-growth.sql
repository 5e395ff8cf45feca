create table dreams (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  title text not null,
  description text not null default '',
  category text not null default 'others'
    check (category in ('family', 'car', 'house', 'travel', 'business', 'others')),
  target_date date,
  -- Paths of uploads, in the order in which they are shown.
  images text[] not null default '{}',
  video text,
  completed_at timestamptz,
  created_at timestamptz not null default now()
);
create index on dreams (member_id, created_at);

-- One old habit replaced by a new one over ninety days. A member's newest is the current one.
create table habit_challenges (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  old_habit text not null,
  old_habit_actions text[] not null default '{}',
  new_habit text not null,
  new_habit_actions text[] not null default '{}',
  started_on date not null,
  total_days int not null default 90,
  created_at timestamptz not null default now()
);
create index on habit_challenges (member_id, created_at desc);

create table habit_days (
  challenge_id int not null references habit_challenges on delete cascade,
  day date not null,
  done boolean not null,
  logged_at timestamptz not null default now(),
  primary key (challenge_id, day)
);
create index on habit_days (day);
