-- The files of public pages: what members bring for theirs, and what visitors leave there. They come before what names
-- them, and go when nothing does any more.
create table profile_files (
  path text primary key,
  -- Whose page it is.
  member_id int references members on delete set null,
  named_at timestamptz not null default now()
);
