-- Chosen by the phone for each new post, so that one that is sent again after a lost answer stays one.
alter table posts add draft text;
create unique index on posts (author_id, draft);
