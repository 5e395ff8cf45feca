create table chat_rooms (
  id int generated always as identity primary key,
  type text not null check (type in ('dm', 'group')),
  title text not null default '',
  description text not null default '',
  photo text,
  created_at timestamptz not null default now()
);

create table chat_members (
  room_id int not null references chat_rooms on delete cascade,
  member_id int not null references members on delete cascade,
  role text not null default 'member' check (role in ('owner', 'admin', 'member')),
  -- The last message that this member has read, and the last one removed from this member's history.
  read_id int not null default 0,
  cleared_id int not null default 0,
  pinned boolean not null default false,
  muted boolean not null default false,
  archived boolean not null default false,
  joined_at timestamptz not null default now(),
  primary key (room_id, member_id)
);
create index on chat_members (member_id);

create table chat_messages (
  id int generated always as identity primary key,
  room_id int not null references chat_rooms on delete cascade,
  sender_id int references members on delete set null,
  type text not null default 'text',
  text text not null default '',
  created_at timestamptz not null default now(),
  deleted_at timestamptz
);
create index on chat_messages (room_id, id);
