-- The question of a trainee's report that somebody above has answered. One that was changed since waits again.
alter table daily_reports add answered text;
