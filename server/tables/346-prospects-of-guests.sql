-- The prospect that a guest's form has made: putting the number right changes no other one.
alter table live_people add prospect_id int references prospects on delete set null;
create index on live_people (prospect_id);
