create table document_folders (
  id int generated always as identity primary key,
  owner_id int not null references members on delete cascade,
  name text not null,
  description text not null default '',
  icon text not null default '📁',
  color text not null default '#D4AF37' check (color ~ '^#[0-9A-F]{6}$'),
  -- For everybody; otherwise for the owner's team.
  is_global boolean not null default false,
  audience text not null default 'ibo' check (audience in ('all', 'trainee', 'ibo', 'leader')),
  show_in_pres boolean not null default false,
  -- The place of a company rank; 0 is every rank.
  min_rank int not null default 0,
  updated_at timestamptz not null default now()
);
create index on document_folders (owner_id);

create table documents (
  id int generated always as identity primary key,
  folder_id int not null references document_folders on delete cascade,
  uploader_id int references members on delete set null,
  -- With its ending.
  name text not null,
  -- Of a private file; or an address on the web.
  path text not null,
  extension text not null default '',
  kind text not null,
  bytes bigint not null default 0,
  lang text not null check (lang in ('am', 'en', 'om', 'ti', 'all')),
  -- The stored file is gone.
  is_missing boolean not null default false,
  created_at timestamptz not null default now()
);
create index on documents (folder_id, lang);
create index on documents (path);

-- Who opened and took what on which day.
create table document_uses (
  member_id int not null references members on delete cascade,
  document_id int not null references documents on delete cascade,
  day date not null,
  views int not null default 0,
  downloads int not null default 0,
  last_at timestamptz not null default now(),
  primary key (member_id, document_id, day)
);
create index on document_uses (document_id);
