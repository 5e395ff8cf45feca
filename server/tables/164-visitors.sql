-- Whoever registered on a member's presentation page: one row for each number.
create table presentation_visitors (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  -- Theirs is the next follow-up, too.
  prospect_id int references prospects on delete set null,
  full_name text not null,
  phone text not null,
  phone_key text generated always as (right(regexp_replace(phone, '[^0-9]', '', 'g'), 9)) stored,
  email text not null default '',
  country text not null default '',
  lang text not null check (lang in ('am', 'en', 'om', 'ti')),
  path text not null default '' check (path in ('', 'personal', 'business', 'both')),
  -- Per cent, as far as they ever came.
  progress int not null default 0,
  step_id int references presentation_steps on delete set null,
  films_watched int not null default 0,
  completed boolean not null default false,
  visits int not null default 1,
  training_id int references presentation_offers,
  package_id int references presentation_offers,
  decision text not null default '' check (decision in ('', 'buy', 'later')),
  appointment_at timestamptz,
  -- Pending: they say that they have paid.
  pay_status text not null default 'none' check (pay_status in ('none', 'pending', 'paid')),
  pay_amount numeric,
  paid_at timestamptz,
  -- The member's own.
  status text not null default 'new' check (status in ('new', 'interested', 'thinking', 'joined', 'not_interested')),
  notes text not null default '',
  last_seen timestamptz not null default now(),
  created_at timestamptz not null default now(),
  unique (member_id, phone_key)
);
create index on presentation_visitors (prospect_id);

-- Where a visitor is on the page. Each browser has its own place: a phone number alone opens nobody else's.
create table presentation_places (
  -- Of the key that the browser keeps.
  key_hash bytea primary key,
  visitor_id int not null references presentation_visitors on delete cascade,
  path text not null default '' check (path in ('', 'personal', 'business', 'both')),
  -- Steps that they have gone on from, and of which they have watched the film.
  seen int[] not null default '{}',
  watched int[] not null default '{}',
  appointment_at timestamptz,
  last_seen timestamptz not null default now()
);
create index on presentation_places (visitor_id);
