-- What a member wants to reach in ten, five and two years, in each part of life.
create table life_goals (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  area text not null,
  title text not null,
  why text not null default '',
  -- Years from the day on which it was set.
  horizon int not null,
  -- 1 is high, 3 is low.
  priority int not null default 2,
  -- In percent; at 100 the goal is reached.
  progress int not null default 0 check (progress between 0 and 100),
  target_date date not null,
  created_at timestamptz not null default now()
);
create index on life_goals (member_id);
