-- What a member has promised for a year, and what an hour is reckoned by. Sums are in birr.
create table mental_banks (
  member_id int primary key references members on delete cascade,
  last_year_income bigint not null,
  future_target bigint not null,
  additional_goal text not null default '',
  activities text[] not null check (cardinality(activities) = 7),
  -- The place of the activity that counts double, from 0.
  decisive_activity_index int not null,
  full_name text not null,
  signed_on date not null
);

-- Work days that were closed; a date can have several.
create table mental_bank_records (
  id int generated always as identity primary key,
  member_id int not null references mental_banks on delete cascade,
  -- The phone's own name for the record: when no answer came, it is sent again, perhaps with changes.
  key text not null,
  day date not null,
  today_goal text not null,
  hours int[] not null check (cardinality(hours) = 7),
  -- What these hours were worth on that day.
  deposit bigint not null,
  cash_deduction bigint not null,
  earned_in_words text not null,
  affirmations text[] not null,
  reflection text not null,
  wealth_saving text not null,
  created_at timestamptz not null default now(),
  unique (member_id, key)
);
