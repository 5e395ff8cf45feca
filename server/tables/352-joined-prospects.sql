-- Who had signed up below members that had their number in the list still stood there as somebody to invite.
with joined as (
  select distinct on (p.id) p.id, p.status, m.id as member_id, m.created_at
  from prospects p join members m on p.owner_id = any(m.upline) and p.phone_key = m.phone_key
  where length(m.phone_key) = 9 and m.created_at > p.created_at
    and p.status not in ('joined', 'activated', 'customer', 'ibo', 'not_joined')
  order by p.id, m.id
), told as (
  insert into prospect_entries (prospect_id, author_id, type, detail, created_at)
  select id, member_id, 'status', jsonb_build_object('from', status, 'to', 'joined'), created_at from joined
)
update prospects p set status = 'joined', reached = '', updated_at = now(),
  done_from = case when p.next_at is not null then coalesce(p.done_from, p.status) end
from joined where joined.id = p.id;
