-- The films that every member finds in the library.
create table video_folders (
  id int generated always as identity primary key,
  place int not null default 0,
  icon text not null default '📁',
  color text not null default '#D4AF37' check (color ~ '^#[0-9A-Fa-f]{6}$')
);

-- Where a language is missing, another one is shown: Amharic, if there is.
create table video_folder_texts (
  folder_id int not null references video_folders on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  name text not null default '',
  primary key (folder_id, language)
);

create table videos (
  id int generated always as identity primary key,
  folder_id int references video_folders,
  place int not null default 0
);
create index on videos (folder_id);

create table video_texts (
  video_id int not null references videos on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  title text not null default '',
  category text not null default '',
  -- As it is shown: "12:30".
  duration text not null default '',
  -- A file here ("/uploads/…") or an address on the web.
  url text not null default '',
  primary key (video_id, language)
);
