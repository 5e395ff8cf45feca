-- Branches, support contacts and useful links.
create table info_items (
  id int generated always as identity primary key,
  kind text not null check (kind in ('branch', 'support', 'link')),
  -- The leader who gives it to their team; the organisation's own have none, and are for everybody.
  owner_id int references members on delete cascade,
  phone text not null default '',
  email text not null default '',
  url text not null default '',
  map_url text not null default ''
);
create index on info_items (owner_id);

-- The organisation's can have a text in each language; a leader's have the one in which they were written.
create table info_item_texts (
  item_id int not null references info_items on delete cascade,
  language text not null check (language in ('am', 'en', 'om', 'ti')),
  title text not null default '',
  subtitle text not null default '',
  hours text not null default '',
  primary key (item_id, language)
);
