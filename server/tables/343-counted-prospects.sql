-- All that leaders' reports count of a prospect, again, so that they need not open the prospects themselves.
drop index prospects_owner_id_status_contact_count_created_at_next_at__idx;
create index on prospects (owner_id)
  include (status, contact_count, created_at, next_at, done_from, reached, no_contact, phone_key);
-- Who wants no calls, by whatever record of theirs says so: few among all who have a number.
create index on prospects (owner_id, phone_key) where no_contact;
