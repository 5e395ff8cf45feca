-- A member's ninety days: what they want to reach, and since when they are under way.
create table journeys (
  member_id int primary key references members on delete cascade,
  -- The first day, from which the others are counted; none before the start.
  started_on date,
  -- In the order in which they were marked.
  completed_days int[] not null default '{}',
  material_ready boolean not null default false,
  schedule_set boolean not null default false,
  target_bonus text not null default '',
  target_rank text not null default '',
  target_sales text not null default '',
  target_ibo text not null default '',
  target_reward text not null default '',
  signature text not null default ''
);
create index on journeys (started_on);

-- What a member does every day of the journey. Saved once, and locked from then on.
create table journey_routines (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  place int not null,
  routine_key text not null,
  name text not null,
  icon_key text not null,
  color_key text not null,
  target_count int not null,
  unique (member_id, place)
);

create table journey_counts (
  routine_id int not null references journey_routines on delete cascade,
  -- Of the journey, 1 to 90.
  day int not null,
  count int not null,
  primary key (routine_id, day)
);
