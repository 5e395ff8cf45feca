-- Everybody sees it, also where the leader was not given the main academy.
alter table academy_modules add column is_for_all boolean not null default false;
-- So it is with the trainings that came with the app and teach its own work.
update academy_modules set is_for_all = true where owner_id is null and code <> '';
