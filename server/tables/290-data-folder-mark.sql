-- What DATA_DIR carries, too: under another database no file in it is cleared. It goes with a copy of the database.
create table data_folder (mark text not null);
insert into data_folder values (gen_random_uuid());
