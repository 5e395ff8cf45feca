-- People talk in a group. Only what runs stands here: at its end all of it goes, and its guests with it.
create table voice_rooms (
  id int generated always as identity primary key,
  room_id int not null unique references chat_rooms on delete cascade,
  title text not null,
  -- Who may speak without having been given the word.
  mic_policy text not null default 'admins' check (mic_policy in ('open', 'admins'))
);

-- Let people in who are not in the group.
create table voice_links (
  id int generated always as identity primary key,
  voice_id int not null references voice_rooms on delete cascade,
  code text not null unique,
  label text not null,
  max_uses int not null,
  can_speak boolean not null
);
create index on voice_links (voice_id);

create table voice_people (
  id int generated always as identity primary key,
  voice_id int not null references voice_rooms on delete cascade,
  member_id int references members on delete cascade,
  -- By which link a guest has come. Who has no account gives a name, and is known by a token.
  link_id int references voice_links on delete cascade,
  guest_name text not null default '',
  token_hash bytea,
  -- The group's admins always may.
  can_speak boolean not null,
  hand_at timestamptz,
  seen_at timestamptz,
  unique (voice_id, member_id),
  unique (voice_id, token_hash)
);
create index on voice_people (link_id);
create index on voice_people (member_id);
