-- What members' phones plan to show later: reminders of appointments and tasks, the morning summary. It lies here as
-- well, so that they come while the app is closed, and on each of the member's phones.
create table planned_notifications (
  member_id int not null references members on delete cascade,
  -- Chosen by the app: the same number again takes the place of the earlier one.
  number bigint not null,
  -- When the phone planned or cancelled it, for of two phones the newest word holds.
  said_at timestamptz not null,
  -- The next time; none once it is cancelled.
  at timestamptz,
  daily boolean not null,
  -- Still to be sent to the phones.
  open boolean not null,
  -- As phones show it: title, body, channel …
  shown jsonb not null,
  primary key (member_id, number)
);
create index on planned_notifications (at) where open;
