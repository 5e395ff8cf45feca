create table prospects (
  id int generated always as identity primary key,
  owner_id int not null references members on delete cascade,
  full_name text not null,
  phone text not null default '',
  phone_key text generated always as (right(regexp_replace(phone, '[^0-9]', '', 'g'), 9)) stored,
  email text not null default '',
  gender text not null default '',
  age int,
  country text not null default '',
  city text not null default '',
  profession text not null default '',
  education text not null default '',
  social_media text not null default '',
  dream text not null default '',
  challenge text not null default '',
  need text not null default '',
  want text not null default '',
  source text not null default 'other',
  status text not null default 'new',
  -- The one current appointment: every date that the app reads or writes of a prospect is this.
  next_at timestamptz,
  alt_at timestamptz,
  meeting_type text not null default 'Physical' check (meeting_type in ('Physical', 'Virtual')),
  -- Free notes, without the appointment marker that travels in front of them.
  notes text not null default '',
  -- What a stranger answered in the questionnaire.
  intake jsonb,
  -- Set by hand; otherwise it follows from the lead score.
  heat text check (heat in ('hot', 'warm', 'cold')),
  -- How far the presentation link was watched: progress (per cent), visits, last_seen, completed, decision.
  presentation jsonb,
  -- Both follow from the entries below.
  contact_count int not null default 0,
  last_contact_at timestamptz,
  -- The appointment of which the owner was told that it passed without a follow-up.
  reminded_for timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
create index on prospects (owner_id, created_at desc, id desc);
create index on prospects (owner_id, next_at);
create index on prospects (owner_id, phone_key);
create index on prospects (phone_key);

-- A prospect's timeline: contacts, outcomes, notes, changes of status, advice.
create table prospect_entries (
  id int generated always as identity primary key,
  prospect_id int not null references prospects on delete cascade,
  author_id int references members on delete set null,
  -- call, sms, whatsapp, telegram, email, outcome, note, coach (a note from above), ai, presentation, status or merge
  type text not null,
  -- One time that somebody spoke with the prospect or wrote; an outcome is none when its call stands here already.
  contact boolean not null default false,
  body text not null default '',
  -- What the words of the entry are made from, in the reader's language: result, next_at, from, to, message.
  detail jsonb,
  pinned boolean not null default false,
  created_at timestamptz not null default now(),
  edited_at timestamptz
);
create index on prospect_entries (prospect_id, created_at desc);
create index on prospect_entries (author_id, created_at desc);
