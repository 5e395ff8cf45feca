-- What a member wants to reach in a year, a month and a week. Sums are in dollars, as in the daily reports.
create table goals (
  member_id int not null references members on delete cascade,
  period text not null check (period in ('yearly', 'monthly', 'weekly')),
  income int not null default 0,
  sales int not null default 0,
  -- New IBOs.
  recruits int not null default 0,
  rank text not null default 'Diamond',
  awards text not null default '',
  bonus_earned int not null default 0,
  -- The path of the picture that proves the bonus.
  bonus_screenshot text,
  primary key (member_id, period)
);
