-- Trainings, in the order in which members take them.
create table academy_modules (
  id int generated always as identity primary key,
  -- The leader who made it for their team; the organisation's main academy has none.
  owner_id int references members on delete cascade,
  place int not null default 0,
  code text not null default '',
  icon text not null default '🎓',
  color text not null default '#D4AF37' check (color ~ '^#[0-9A-Fa-f]{6}$'),
  cover_url text not null default '',
  -- In order: a lesson opens when the one before it is done. Daily: and no more than one a day.
  unlock_mode text not null default 'order' check (unlock_mode in ('order', 'daily')),
  -- The code of the company rank from which on it is open.
  min_rank text,
  -- What must be finished first.
  prereq_id int references academy_modules on delete set null check (prereq_id <> id)
);
create index on academy_modules (owner_id);

-- Where a language is missing, another one is shown: Amharic, if there is.
create table academy_module_texts (
  module_id int not null references academy_modules on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  title text not null default '',
  subtitle text not null default '',
  description text not null default '',
  primary key (module_id, language)
);

create table academy_lessons (
  id int generated always as identity primary key,
  module_id int not null references academy_modules on delete cascade,
  place int not null default 0,
  -- It has to be watched to the end.
  no_skip boolean not null default true,
  thumbnail_url text not null default ''
);
create index on academy_lessons (module_id, place);

-- Titles and descriptions are shown in another language one by one, all the rest only together.
create table academy_lesson_texts (
  lesson_id int not null references academy_lessons on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  title text not null default '',
  description text not null default '',
  -- As it is shown: "12:30", "8 MIN".
  duration text not null default '',
  -- Addresses: of a file here ("/uploads/…") or on the web.
  video_url text not null default '',
  audio_url text not null default '',
  -- The notes.
  content text not null default '',
  attachment_url text not null default '',
  attachment_name text not null default '',
  primary key (lesson_id, language)
);

create table lesson_progress (
  member_id int not null references members on delete cascade,
  lesson_id int not null references academy_lessons on delete cascade,
  -- In seconds.
  position int not null default 0,
  duration int not null default 0,
  completed_at timestamptz,
  primary key (member_id, lesson_id)
);
create index on lesson_progress (lesson_id);

-- Files that came for trainings and lessons. They come before what names them, and go when nothing does any more.
create table academy_files (
  path text primary key,
  member_id int references members on delete set null,
  named_at timestamptz not null default now()
);
