create table applauds (
  sender_id int not null references members on delete cascade,
  recipient_id int not null references members on delete cascade,
  day date not null,
  created_at timestamptz not null default now(),
  primary key (sender_id, recipient_id, day)
);
create index on applauds (recipient_id);

-- Whether a leader's whole team sees the organisation's main content of an area.
create table content_access (
  leader_id int not null references members on delete cascade,
  area text not null check (area in ('academy', 'presentation', 'docs')),
  status text not null check (status in ('requested', 'approved', 'rejected', 'revoked')),
  note text not null default '',
  requested_at timestamptz not null default now(),
  decided_at timestamptz,
  decided_by int references members on delete set null,
  primary key (leader_id, area)
);

-- Visits to the public page of a member.
create table profile_views (
  member_id int not null references members on delete cascade,
  day date not null,
  views int not null,
  primary key (member_id, day)
);

create index on prospects (created_at, owner_id);
