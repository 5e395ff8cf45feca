-- Set when the current appointment is over, because it was ticked off or the prospect has decided: the status from before
-- that, which taking the tick back restores.
alter table prospects add done_from text;
update prospects p set done_from = coalesce(
  (select e.detail->>'from' from prospect_entries e
    where e.prospect_id = p.id and e.type = 'status' and e.detail->>'to' = p.status order by e.id desc limit 1),
  case p.status when 'contacted' then 'new' else 'progress' end)
where next_at is not null and status in ('contacted', 'joined', 'activated', 'customer', 'ibo', 'not_joined');
