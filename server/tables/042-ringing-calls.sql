-- Whose phones ring for a call, and until when: then what they show is replaced.
create table ringing_calls (
  call_id int not null,
  member_id int not null references members on delete cascade,
  -- The conversation that a missed call leads to.
  room_id int not null,
  caller text not null,
  until timestamptz not null,
  primary key (call_id, member_id)
);
create index on ringing_calls (until);
