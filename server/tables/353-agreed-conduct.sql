-- Newcomers agree at sign-up. Who becomes an IBO later has agreed to what trainees keep to, and does so again then.
alter table members add column conduct_agreed_at timestamptz;
