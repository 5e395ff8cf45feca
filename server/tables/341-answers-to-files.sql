-- What a call said beside its files: by it a repeat is known that doesn't bring them again.
alter table answers add column words_hash bytea;
