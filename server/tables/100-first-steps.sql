-- The last day on which a member was reminded of the first steps: one reminder a day, whoever sends it.
create table first_step_reminders (
  member_id int primary key references members on delete cascade,
  day date not null
);
