-- One message of a member to many people.
create table campaigns (
  id int generated always as identity primary key,
  owner_id int not null references members on delete cascade,
  channel text not null check (channel in ('inapp', 'whatsapp', 'telegram', 'sms', 'email')),
  text text not null,
  -- planned: waits for its time; sending: the server is delivering it; open: delivered, or for the member to send.
  state text not null check (state in ('planned', 'sending', 'open', 'cancelled')),
  scheduled_at timestamptz,
  created_at timestamptz not null default now()
);
create index on campaigns (owner_id, id);
create index on campaigns (state) where state in ('planned', 'sending');

create table campaign_deliveries (
  id int generated always as identity primary key,
  campaign_id int not null references campaigns on delete cascade,
  member_id int references members on delete set null,
  prospect_id int references prospects on delete set null,
  -- Stays in the history when the person is gone.
  name text not null,
  -- dnc: a prospect who does not want to be contacted.
  status text not null default 'pending' check (status in ('pending', 'sent', 'skipped', 'failed', 'dnc')),
  -- Why it did not go out.
  note text not null default '',
  -- The message in the chat with the member.
  message_id int
);
create index on campaign_deliveries (campaign_id, id);
create index on campaign_deliveries (member_id);
create index on campaign_deliveries (prospect_id);

alter table prospects add column no_contact boolean not null default false;
