-- What a visitor has asked and nobody has answered yet.
alter table presentation_visitors add column question text not null default '';
