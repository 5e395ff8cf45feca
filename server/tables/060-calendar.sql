-- What members write into their calendars, and what leaders broadcast.
create table calendar_entries (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  title text not null,
  description text not null default '',
  at timestamptz not null,
  is_event boolean not null,
  reminder boolean not null,
  -- Stands in the calendars of the author's whole downline; a super admin's in everybody's.
  is_global boolean not null,
  reminded_at timestamptz,
  created_at timestamptz not null default now()
);
create index on calendar_entries (member_id, at);
create index on calendar_entries (at) where is_global;
create index on calendar_entries (at) where reminder and reminded_at is null;

-- Who has ticked an entry off, each for themselves.
create table calendar_ticks (
  entry_id int not null references calendar_entries on delete cascade,
  member_id int not null references members on delete cascade,
  primary key (entry_id, member_id)
);
create index on calendar_ticks (member_id);
