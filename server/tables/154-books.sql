create table books (
  id int generated always as identity primary key,
  -- Who sent it in.
  member_id int references members on delete set null,
  title text not null,
  author text not null default '',
  category text not null default '',
  -- As somebody wrote it: "Amharic", "አማርኛ".
  language text not null default '',
  description text not null default '',
  cover_url text not null,
  -- The whole book as a private file, where there is one.
  file text not null default '',
  is_featured boolean not null default false,
  review_status text not null default 'pending' check (review_status in ('pending', 'approved', 'rejected')),
  review_note text not null default '',
  -- Another one each time the book is sent in, so that nobody approves what has changed since it was read.
  submission serial unique
);
create index on books (member_id);
create index on books (cover_url);
create index on books (file);

create table book_chapters (
  book_id int not null references books on delete cascade,
  place int not null,
  title text not null,
  content text not null,
  primary key (book_id, place)
);

-- Covers come before the book that names them, and go when none does any more.
create table book_covers (
  path text primary key,
  member_id int references members on delete set null,
  named_at timestamptz not null default now()
);
