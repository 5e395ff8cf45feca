-- A member's own names, colours and pictures for the legs (1 to 4) and the trainee hub (5).
create table leg_settings (
  member_id int not null references members on delete cascade,
  leg int not null check (leg between 1 and 5),
  team_name text not null default '',
  color text not null default '' check (color ~ '^(#[0-9A-F]{6})?$'),
  photo text,
  primary key (member_id, leg)
);

alter table members
  -- The app's own ladder, 1 to 6. It never goes down.
  add column rank_level int not null default 1 check (rank_level between 1 and 6),
  add column rank_since timestamptz not null default now(),
  -- The code of the company's rank, and the picture that proved it.
  add column company_rank text,
  add column company_rank_proof text;

create table rank_requests (
  id int generated always as identity primary key,
  member_id int not null references members on delete cascade,
  old_rank text,
  new_rank text not null,
  proof text not null,
  status text not null default 'pending' check (status in ('pending', 'approved', 'rejected')),
  note text not null default '',
  reviewer_id int references members on delete set null,
  created_at timestamptz not null default now(),
  reviewed_at timestamptz
);
create index on rank_requests (member_id, created_at desc);
create index on rank_requests (created_at) where status = 'pending';
