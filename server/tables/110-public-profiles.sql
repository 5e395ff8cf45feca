-- What a member's public page shows beside the name, photo, phone and place of the account.
create table public_profiles (
  member_id int primary key references members on delete cascade,
  cover text not null default '',
  profile_title text not null default '',
  tagline text not null default '',
  profession text not null default '',
  bio text not null default '',
  -- An uploaded recording, or an address on the web.
  voice_intro_url text not null default '',
  intro_video_url text not null default '',
  whatsapp text not null default '',
  telegram text not null default '',
  tiktok text not null default '',
  youtube text not null default '',
  facebook text not null default '',
  instagram text not null default '',
  linkedin text not null default '',
  website text not null default '',
  -- Years of experience and people trained, as the member writes them.
  years text not null default '',
  trainees text not null default '',
  show_phone boolean not null default false,
  profile_public boolean not null default true,
  lead_form_enabled boolean not null default true,
  lead_form_title text not null default '',
  hidden_sections text[] not null default '{}'
);

create table portfolio_items (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  -- Its place among the member's items of this kind.
  place int not null,
  kind text not null check (kind in
    ('experience', 'book', 'company', 'training', 'product', 'award', 'media', 'family', 'photo', 'video', 'post')),
  title text not null default '',
  subtitle text not null default '',
  description text not null default '',
  album text not null default '',
  start_year text not null default '',
  end_year text not null default '',
  is_current boolean not null default false,
  visible boolean not null default true,
  image text not null default '',
  images text[] not null default '{}',
  -- An uploaded film, or an address on the web.
  video text not null default '',
  -- Objects with label and url.
  links jsonb not null default '[]'
);
create index on portfolio_items (member_id, kind, place);

create table testimonials (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  kind text not null check (kind in ('text', 'audio', 'video')),
  status text not null check (status in ('pending', 'approved', 'rejected', 'deleted')),
  author_name text not null,
  author_title text not null default '',
  author_phone text not null default '',
  author_photo text not null default '',
  rating int not null default 5 check (rating between 1 and 5),
  body text not null default '',
  media text not null default '',
  created_at timestamptz not null default now()
);
create index on testimonials (member_id, status, created_at);

-- How many visitors left their name and number on the page that day.
alter table profile_views add column leads int not null default 0;
