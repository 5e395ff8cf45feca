-- One report a day and member. A form sent again replaces its own columns.
create table daily_reports (
  member_id int not null references members on delete cascade,
  -- The day in Addis Ababa.
  day date not null,
  -- The form that was sent last: a trainee's six tasks, or the report of IBOs and leaders.
  form text not null check (form in ('trainee', 'ibo')),
  performance int not null default 0 check (performance between 0 and 100),

  training boolean not null default false,
  workbook boolean not null default false,
  mental_bank boolean not null default false,
  prayer boolean not null default false,
  reading boolean not null default false,
  sport boolean not null default false,
  workbook_note text not null default '',
  question text not null default '',

  -- What was done that day (`actual_data`), apart, because rankings and team figures add it up.
  prospects int not null default 0,
  invitations int not null default 0,
  presentations int not null default 0,
  followups int not null default 0,
  enabling int not null default 0,
  events int not null default 0,
  plan_data jsonb not null default '{}',
  plan_total int not null default 0,
  actual_total int not null default 0,
  social_data jsonb not null default '{}',
  rituals_data jsonb not null default '{}',
  categories jsonb not null default '[]',
  training_level text not null default '',
  challenges text not null default '',
  sales_target_usd numeric(12, 2) not null default 0,
  sales_actual_usd numeric(12, 2) not null default 0,
  bonus_target_usd numeric(12, 2) not null default 0,
  bonus_actual_usd numeric(12, 2) not null default 0,
  points int not null default 0,
  receipt_url text not null default '',
  ai_advice text not null default '',

  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  primary key (member_id, day)
);
-- Everything that figures add up, so that they need not open the reports themselves.
create index on daily_reports (day, member_id)
  include (form, performance, sales_actual_usd, prospects, invitations, presentations, followups, events);

create table tasks (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  title text not null,
  description text not null default '',
  priority text not null default 'normal' check (priority in ('high', 'normal', 'low')),
  due_at timestamptz,
  completed_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on tasks (member_id, due_at);
create index on tasks (completed_at);
