-- What a leader offers as a coach on their public page, and when.
create table coaching_offers (
  member_id int primary key references members on delete cascade,
  enabled boolean not null default false,
  topic text not null default '',
  description text not null default '',
  mode text not null default 'online' check (mode in ('online', 'in_person', 'both')),
  meet_link text not null default '',
  location text not null default '',
  notice_hours int not null default 6,
  days_ahead int not null default 21,
  -- Objects with weekday (1 Monday to 7 Sunday), start and end ("09:00").
  hours jsonb not null default '[]',
  -- Objects with day ("2026-03-05") and reason.
  days_off jsonb not null default '[]',
  -- Where visitors pay the leader: objects with method, name, number and holder.
  accounts jsonb not null default '[]'
);

create table coaching_services (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  place int not null,
  title text not null,
  description text not null,
  duration int not null check (duration > 0),
  price numeric not null check (price >= 0),
  mode text not null check (mode in ('online', 'in_person', 'both')),
  active boolean not null
);
create index on coaching_services (member_id, place);

-- What a visitor has booked, as the service was then.
create table coaching_bookings (
  id int generated always as identity primary key,
  leader_id int not null references members on delete cascade,
  -- Of the key in the visitor's own link to the booking.
  key_hash bytea not null unique,
  full_name text not null,
  phone text not null,
  message text not null,
  service text not null,
  mode text not null check (mode in ('online', 'in_person')),
  starts_at timestamptz not null,
  ends_at timestamptz not null,
  status text not null default 'pending' check (status in ('pending', 'confirmed', 'completed', 'no_show', 'cancelled')),
  price numeric not null,
  platform_fee numeric not null,
  leader_amount numeric generated always as (price - platform_fee) stored,
  -- Pending: the visitor says that they have paid.
  pay_status text not null check (pay_status in ('free', 'unpaid', 'pending', 'paid', 'rejected')),
  pay_method text not null default '',
  pay_ref text not null default '',
  -- A private file.
  receipt text not null default '',
  meet_link text not null default '',
  note text not null default '',
  created_at timestamptz not null default now()
);
create index on coaching_bookings (leader_id, starts_at);
