-- The member has switched off what tells of live sessions on this phone.
alter table push_tokens add column live_alerts_disabled boolean not null default false;
