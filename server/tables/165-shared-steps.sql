-- Shown on every member's page, also where the leader was not given the main presentation.
alter table presentation_steps add column is_for_all boolean not null default true;
