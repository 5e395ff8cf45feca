-- What was said about the figures of a day, also before its report is sent. It goes when they change.
create table report_advice (
  member_id int not null references members on delete cascade,
  day date not null,
  -- The figures that it speaks of.
  about jsonb not null,
  advice text not null,
  is_ai boolean not null,
  primary key (member_id, day)
);
alter table daily_reports drop column ai_advice;
