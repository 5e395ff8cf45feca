-- Who changes the tree waits for each other before any row is touched: so two who join different legs in the same
-- instant both count, and nobody waits in a circle.
create function wait_for_tree() returns trigger language plpgsql as $$
begin
  perform pg_advisory_xact_lock(3);
  return null;
end $$;
create trigger wait_for_tree before insert or update of role, status, sponsor_id, leg on members
  for each statement execute function wait_for_tree();
