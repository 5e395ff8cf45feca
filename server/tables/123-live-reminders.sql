-- When the host was reminded of a planned session.
alter table live_sessions add column reminded_at timestamptz;
