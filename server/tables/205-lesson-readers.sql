-- Whom a lesson is for: trainees have a home, a menu and a report of their own, and no prospects. To IBOs count all others.
alter table academy_lessons add column readers text not null default 'all' check (readers in ('all', 'trainee', 'ibo'));
