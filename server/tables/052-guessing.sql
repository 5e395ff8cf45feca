-- Several at once: whoever asks for codes in a member's name, or tries some, spoils none that the member has asked for.
drop table reset_codes;
create table reset_codes (
  member_id int not null references members on delete cascade,
  -- Only the phone that has asked for the code has this key; its tries are counted apart from all others.
  key_hash bytea not null,
  code_hash bytea not null,
  wrong_tries int not null default 0,
  others_tries int not null default 0,
  expires_at timestamptz not null,
  primary key (member_id, key_hash)
);

-- Where members have signed in before: there they can do so again while others guess passwords from the same address.
create table known_phones (
  member_id int not null references members on delete cascade,
  key_hash bytea not null,
  seen_at timestamptz not null default now(),
  primary key (member_id, key_hash)
);
