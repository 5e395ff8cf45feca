-- What visitors have bought. An order keeps all that it was made of, whatever becomes of its visitor and the prices.
create table presentation_orders (
  id int generated always as identity primary key,
  ref text generated always as ('P-' || 10000 + id) stored,
  -- Whose link brought the buyer.
  member_id int not null references members on delete cascade,
  visitor_id int references presentation_visitors on delete set null,
  -- Of the browser that it was sent from, which alone shows it.
  key_hash bytea not null,
  full_name text not null,
  phone text not null,
  email text not null default '',
  country text not null default '',
  -- By language.
  item jsonb not null,
  amount numeric not null,
  -- The account that they say they paid to.
  paid_to text not null default '',
  -- A private file.
  receipt text not null default '',
  status text not null default 'pending' check (status in ('pending', 'forwarded', 'approved', 'rejected', 'expired')),
  hold_minutes int not null,
  held_until timestamptz not null,
  -- The branch's name, by language.
  sent_to jsonb,
  -- The company's, which says that it has checked the payment.
  secret_code text not null default '',
  reject_reason text not null default '',
  decided_by int references members on delete set null,
  decided_at timestamptz,
  created_at timestamptz not null default now()
);
create index on presentation_orders (member_id, created_at desc);
create index on presentation_orders (key_hash);
-- A visitor pays for one thing at a time.
create unique index on presentation_orders (visitor_id) where status in ('pending', 'forwarded', 'expired');
create index on presentation_orders (held_until) where status in ('pending', 'forwarded');
