-- Trainings and events that leaders sell tickets for.
create table events (
  id int generated always as identity primary key,
  -- Opens the event for whoever buys: letters and digits.
  code text not null unique,
  leader_id int not null references members on delete cascade,
  kind text not null check (kind in ('training', 'event')),
  title text not null,
  description text not null,
  venue text not null,
  starts_at timestamptz not null,
  ends_at timestamptz,
  -- Where buyers pay the leader.
  pay_phone text not null,
  pay_name text not null,
  pay_note text not null,
  max_per_order int not null check (max_per_order > 0),
  status text not null check (status in ('draft', 'published', 'closed')),
  -- Path of an uploaded picture.
  cover text,
  announced_at timestamptz,
  -- What the channel says of it.
  post_id int references posts on delete set null,
  reminded_at timestamptz,
  created_at timestamptz not null default now()
);
create index on events (leader_id);
create index on events (starts_at);

create table event_sessions (
  id int generated always as identity primary key,
  event_id int not null references events on delete cascade,
  title text not null,
  starts_at timestamptz not null,
  ends_at timestamptz not null check (ends_at > starts_at),
  -- Stands for the whole of an event that has no sessions.
  is_whole boolean not null default false,
  -- One that the leader has removed stays for those who were there.
  is_active boolean not null default true,
  -- By the first scan, or by hand.
  started_at timestamptz,
  -- By hand; otherwise it ends by the clock.
  ended_at timestamptz
);
create index on event_sessions (event_id, starts_at);

create table ticket_types (
  id int generated always as identity primary key,
  event_id int not null references events on delete cascade,
  place int not null,
  name text not null,
  description text not null,
  price numeric not null check (price >= 0),
  quantity int not null check (quantity >= 0),
  -- One that the leader has removed stays for those who bought it.
  is_active boolean not null
);
create index on ticket_types (event_id, place);

create table ticket_orders (
  id int generated always as identity primary key,
  event_id int not null references events on delete cascade,
  type_id int not null references ticket_types on delete cascade,
  -- In the address of the page with its tickets.
  key text not null unique,
  -- Nobody where a stranger bought, or a leader sold for cash.
  member_id int references members on delete set null,
  -- Whose link sold it.
  ref_id int references members on delete set null,
  buyer_name text not null,
  buyer_phone text not null,
  -- Of one ticket, as it was then.
  price numeric not null,
  pay_method text not null check (pay_method in ('telebirr', 'cash', 'free')),
  pay_ref text not null default '',
  -- A private file.
  receipt text not null default '',
  status text not null check (status in ('pending', 'approved', 'rejected')),
  reject_reason text not null default '',
  decided_by int references members on delete set null,
  decided_at timestamptz,
  created_at timestamptz not null default now()
);
create index on ticket_orders (event_id, created_at desc);
create index on ticket_orders (type_id);
create index on ticket_orders (member_id);
create index on ticket_orders (ref_id);
create index on ticket_orders (receipt) where receipt <> '';

-- From the order on, so that its page has its address; they are valid once the order is approved.
create table tickets (
  id int generated always as identity primary key,
  order_id int not null references ticket_orders on delete cascade,
  -- What the QR code says. "C": found by its beginning, too.
  code text collate "C" not null unique,
  holder_name text not null,
  holder_phone text not null,
  -- The member whose number this was when the ticket was bought.
  holder_id int references members on delete set null,
  is_void boolean not null default false
);
create index on tickets (order_id, id);
create index on tickets (holder_id);

-- When a ticket's holder was there.
create table ticket_visits (
  ticket_id int not null references tickets on delete cascade,
  session_id int not null references event_sessions on delete cascade,
  in_at timestamptz not null default now(),
  -- Before the end, and did not come back.
  left_at timestamptz,
  primary key (ticket_id, session_id)
);
create index on ticket_visits (session_id);

create table event_expenses (
  id int generated always as identity primary key,
  event_id int not null references events on delete cascade,
  category text not null,
  title text not null,
  amount numeric not null check (amount > 0),
  note text not null,
  spent_on date not null
);
create index on event_expenses (event_id, spent_on);
