-- Ready messages with which members invite people.
create table sales_script_folders (
  id int generated always as identity primary key,
  place int not null default 0,
  icon text not null default '📁',
  color text not null default '#D4AF37' check (color ~ '^#[0-9A-Fa-f]{6}$')
);

create table sales_script_folder_texts (
  folder_id int not null references sales_script_folders on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  name text not null default '',
  description text not null default '',
  primary key (folder_id, language)
);

create table sales_scripts (
  id int generated always as identity primary key,
  folder_id int references sales_script_folders on delete set null,
  -- Who wrote it; the organisation's own have none, and are for everybody.
  owner_id int references members on delete cascade,
  -- For the owner's whole team too.
  is_global boolean not null default false,
  use_count int not null default 0
);
create index on sales_scripts (folder_id);
create index on sales_scripts (owner_id);

-- The organisation's have a text in each language; a member's have the one in which they were written.
create table sales_script_texts (
  script_id int not null references sales_scripts on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  title text not null default '',
  content text not null default '',
  primary key (script_id, language)
);
