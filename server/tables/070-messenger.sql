-- Messages and all changes to them are numbered from one sequence, while their room's row is held: whoever has seen the
-- room up to a number asks for what lies above it.
alter table chat_rooms
  add column last_id int not null default 0,
  add column change_id int not null default 0,
  -- The two of a direct chat, the lower id first.
  add column pair int[] unique,
  add column post_policy text not null default 'all' check (post_policy in ('all', 'admins')),
  add column invite_code text unique,
  add column pinned_id int;

alter table chat_members
  add column typing_at timestamptz,
  -- Out of this member's list until there is a message above this one.
  add column removed_id int not null default 0;

alter table chat_messages
  drop column deleted_at,
  add column change_id int not null default 0,
  -- Made by the phone: a message that is sent again is stored once.
  add column client_id text,
  add column reply_to_id int,
  -- The path of a private file, which forwarded messages share.
  add column media text,
  add column file_name text not null default '',
  add column file_size bigint not null default 0,
  add column duration int not null default 0,
  -- The options of a poll; what a system line tells.
  add column detail jsonb,
  add column edited boolean not null default false,
  add column forwarded boolean not null default false;
create index on chat_messages (room_id, change_id);
create unique index on chat_messages (sender_id, client_id) where client_id is not null;
create index on chat_messages (media) where media is not null;

create table chat_reactions (
  message_id int not null references chat_messages on delete cascade,
  member_id int not null references members on delete cascade,
  emoji text not null,
  at timestamptz not null default now(),
  primary key (message_id, member_id)
);

create table chat_votes (
  message_id int not null references chat_messages on delete cascade,
  member_id int not null references members on delete cascade,
  choice int not null,
  primary key (message_id, member_id, choice)
);

-- What one member has done with a message for themselves alone.
create table chat_marks (
  member_id int not null references members on delete cascade,
  message_id int not null references chat_messages on delete cascade,
  saved_at timestamptz,
  hidden boolean not null default false,
  primary key (member_id, message_id)
);
create index on chat_marks (message_id);

update chat_messages set change_id = id;
update chat_rooms r set
  last_id = coalesce((select max(id) from chat_messages where room_id = r.id), 0),
  change_id = coalesce((select max(id) from chat_messages where room_id = r.id), 0),
  pair = case when type = 'dm' then (select array_agg(member_id order by member_id) from chat_members where room_id = r.id) end;
