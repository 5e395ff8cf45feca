-- Whom a group has removed: its link no longer lets them in, until somebody there adds them again.
alter table chat_rooms add column removed int[] not null default '{}';
