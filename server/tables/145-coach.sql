-- What members have asked the AI coach, and its answers.
create table coach_messages (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  role text not null check (role in ('user', 'assistant')),
  content text not null,
  -- What the member thought of an answer.
  thumb text check (thumb in ('up', 'down')),
  created_at timestamptz not null default now()
);
create index on coach_messages (member_id, id);

-- How many questions a member has asked on a day.
create table coach_days (
  member_id int not null references members on delete cascade,
  day date not null,
  questions int not null,
  primary key (member_id, day)
);

-- The tasks that the coach has put into a member's list: the latest about each subject.
create table coach_tasks (
  member_id int not null references members on delete cascade,
  -- "prospect 12", "goal", "lesson 3", "member 5" or "talk objections".
  subject text not null,
  -- What it was for; another appointment or another week is a reason for another task.
  occasion text not null,
  task_id int references tasks on delete set null,
  primary key (member_id, subject)
);
create index on coach_tasks (task_id);
