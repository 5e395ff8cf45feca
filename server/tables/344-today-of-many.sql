-- Who has learnt today, and what was opened in a week, is found without reading all that ever was.
create index on lesson_progress (completed_at);
create index on document_uses (document_id, day);
drop index document_uses_document_id_idx;
