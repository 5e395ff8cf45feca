create table members (
  id int generated always as identity primary key,
  full_name text not null,
  email text not null unique check (email = lower(email)),
  password text not null,
  phone text not null default '',
  -- Phones are the same when their last nine digits are.
  phone_key text generated always as (right(regexp_replace(phone, '[^0-9]', '', 'g'), 9)) stored,
  handle text unique check (handle ~ '^[a-z0-9_-]{3,}$'),
  referral_code text not null unique,
  role text not null check (role in ('trainee', 'ibo', 'leader', 'admin', 'super_admin')),
  status text not null default 'active',
  application_status text,
  business_id int,
  country text,
  city text,
  gender text,
  language text not null default 'am' check (language in ('am', 'en', 'om', 'ti')),
  timezone text not null default 'Africa/Addis_Ababa',
  profile_photo text,
  email_verified boolean not null default false,
  sponsor_id int references members,
  -- The place under the sponsor: 1 to 4 are the legs A to D, 5 is the trainee hub.
  leg int check (leg between 1 and 5),
  -- Everybody above, from the top down, and the leg under each of them.
  upline int[] not null default '{}',
  legs int[] not null default '{}',
  created_at timestamptz not null default now(),
  last_login_at timestamptz,
  last_seen_at timestamptz
);
create index on members using gin (upline);
create index on members (sponsor_id);
create index on members (phone_key);

create table sessions (
  token_hash bytea primary key,
  member_id int not null references members on delete cascade,
  device_name text not null default '',
  created_at timestamptz not null default now(),
  last_seen_at timestamptz not null default now()
);
create index on sessions (member_id);

-- The answers to calls that carried a key: a repeated call gets the first answer again.
create table answers (
  member_id int not null,
  key text not null,
  path text not null,
  body_hash bytea not null,
  status int,
  answer text,
  at timestamptz not null default now(),
  primary key (member_id, key)
);
create index on answers (at);

-- How often something was tried in a span of time, for the limits on calls.
create table tries (
  key text primary key,
  since timestamptz not null default now(),
  count int not null default 1
);

create table jobs (
  name text primary key,
  due_at timestamptz not null
);

create table reset_codes (
  member_id int primary key references members on delete cascade,
  code_hash bytea not null,
  wrong_tries int not null default 0,
  expires_at timestamptz not null
);

create table screen_views (
  member_id int not null references members on delete cascade,
  day date not null,
  screen text not null,
  views int not null,
  primary key (member_id, day, screen)
);

create table client_errors (
  id int generated always as identity primary key,
  at timestamptz not null default now(),
  message text not null,
  stack text not null,
  screen text not null,
  version text not null,
  platform text not null,
  user_id int not null
);
