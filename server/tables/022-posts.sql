-- The organisation's official channel.
create table posts (
  id int generated always as identity primary key,
  author_id int references members on delete set null,
  title text not null,
  -- May hold [[TKT:code]], the event that the post sells tickets for.
  description text not null default '',
  badge text not null default 'ANNOUNCEMENT',
  -- Path of an uploaded picture or video.
  media text,
  created_at timestamptz not null default now()
);
create index on posts (created_at desc, id desc);

create table post_reactions (
  post_id int not null references posts on delete cascade,
  member_id int not null references members on delete cascade,
  type text not null default 'like',
  created_at timestamptz not null default now(),
  primary key (post_id, member_id)
);

create table post_comments (
  id int generated always as identity primary key,
  post_id int not null references posts on delete cascade,
  author_id int not null references members on delete cascade,
  content text not null,
  created_at timestamptz not null default now()
);
create index on post_comments (post_id, created_at);

-- Who has received a post; each member counts once.
create table post_views (
  post_id int not null references posts on delete cascade,
  member_id int not null references members on delete cascade,
  primary key (post_id, member_id)
);
