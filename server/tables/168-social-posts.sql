-- What members have written for other platforms. They post it there themselves.
create table social_posts (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  platform text not null,
  text text not null,
  status text not null default 'pending' check (status in ('pending', 'sent')),
  created_at timestamptz not null default now()
);
create index on social_posts (member_id, status, id);
