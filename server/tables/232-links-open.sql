-- Every link opens now, however long nobody has used it.
alter table members drop column link_used_at;
