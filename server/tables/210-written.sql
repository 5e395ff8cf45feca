-- What forms have added, by the id that each keeps until it is answered: what comes again is still the same thing.
create table written (
  member_id int not null,
  client_id text not null,
  path text not null,
  record_id bigint,
  at timestamptz not null default now(),
  primary key (member_id, client_id, path)
);
create index on written (at);
