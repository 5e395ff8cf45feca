-- All that leaders' reports count of a prospect, so that they need not open the prospects themselves.
create index on prospects (owner_id) include (status, contact_count, created_at, next_at, done_from);
