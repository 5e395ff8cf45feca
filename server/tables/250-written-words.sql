-- A mark of the words that were stored last: the same again change nothing, and get what has become of them.
alter table written add words text not null default '';
