-- When a member last said how something is to stand: what a phone could not send before then is old.
create table last_words (
  member_id int not null references members on delete cascade,
  thing text not null,
  at timestamptz not null,
  primary key (member_id, thing)
);
create index on last_words (at);

-- Servers from before run beside the new ones while they are replaced in turn: what only they use, as `signed_on`, stays.
-- A prospect's appointment, and a covenant, may be newer than what a phone could not send at once.
alter table prospects add planned_at timestamptz;
alter table mental_banks add signed_at timestamptz not null default now(), alter signed_on set default current_date;
update mental_banks set signed_at = signed_on::timestamp at time zone 'Africa/Addis_Ababa';
