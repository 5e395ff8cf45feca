-- Files that only some may read: the feature named as owner says who.
create table files (
  name text primary key,
  owner text not null,
  member_id int references members on delete set null,
  file_name text not null,
  bytes bigint not null,
  -- Signs the addresses that are given to other apps for a while.
  link_key bytea not null,
  created_at timestamptz not null default now()
);
