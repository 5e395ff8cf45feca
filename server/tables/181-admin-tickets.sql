-- Lead whoever is signed in in the app into the pages under /admin/: once, and within a minute.
create table admin_tickets (
  ticket_hash bytea primary key,
  session_hash bytea not null references sessions on delete cascade,
  expires_at timestamptz not null
);
create index on admin_tickets (session_hash);
