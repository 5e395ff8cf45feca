-- A bonus, with its proof, is that of the week, month or year in which it was entered: the day tells which one that is.
alter table goals add column bonus_on date not null default (now() at time zone 'Africa/Addis_Ababa')::date;
