create table notifications (
  -- Grows: the app announces what lies above the last one it has seen.
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  type text not null,
  -- One text, or the text in each language.
  title jsonb not null,
  message jsonb not null,
  link_type text,
  link_id int,
  -- Names from the app's own sets; without one the type decides.
  icon text,
  color text,
  is_read boolean not null default false,
  created_at timestamptz not null default now()
);
create index on notifications (member_id, id desc);
create index on notifications (member_id) where not is_read;

-- The device behind a session, where push messages reach it; it goes with the session.
create table push_tokens (
  session_hash bytea primary key references sessions on delete cascade,
  member_id int not null references members on delete cascade,
  platform text not null,
  device_name text not null,
  endpoint text not null unique,
  p256dh text not null,
  auth text not null,
  created_at timestamptz not null default now()
);
create index on push_tokens (member_id);

-- One row: this server's name towards push services, the same for all its processes.
create table push_keys (
  only_one boolean primary key default true check (only_one),
  public_key text not null,
  private_key text not null
);

-- When members are reminded, by the clock in Addis Ababa: again and again while the thing isn't done.
create table reminders (
  kind text primary key check (kind in ('todo', 'daily')),
  enabled boolean not null default true,
  starts time not null,
  ends time not null,
  every_minutes int not null default 30,
  ring_minutes int not null default 5,
  -- Without one the app's own alarm sounds.
  sound_url text,
  rung_at timestamptz
);
insert into reminders (kind, starts, ends) values ('todo', '11:00', '12:30'), ('daily', '21:30', '23:00');
