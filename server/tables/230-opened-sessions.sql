-- A session that another one has opened, as the app opens the pages under /admin/, ends with it.
alter table sessions add column opened_by bytea references sessions on delete cascade;
create index on sessions (opened_by) where opened_by is not null;
