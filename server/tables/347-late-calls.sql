-- When a member last said how something is to stand: what a phone could not send before then is old.
create table last_words (
  member_id int not null references members on delete cascade,
  thing text not null,
  at timestamptz not null,
  primary key (member_id, thing)
);
create index on last_words (at);
alter table chat_members drop column changed_at;

-- A prospect's appointment, and a covenant, may be newer than what a phone could not send at once.
alter table prospects add planned_at timestamptz;
alter table mental_banks alter column signed_on type timestamptz using signed_on::timestamp at time zone 'Africa/Addis_Ababa';
alter table mental_banks rename column signed_on to signed_at;
