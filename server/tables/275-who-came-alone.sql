-- The status that a prospect reached by what they did themselves, while nobody had called them.
alter table prospects add reached text not null default '';

-- Payments made their buyers "joined", whom nobody had registered. Who was told so by their member stays.
with buyers as (
  select p.id, max(v.before_paid->>'status') as before from prospects p join presentation_visitors v on v.prospect_id = p.id
  where p.status = 'customer' and v.pay_status = 'paid' and not exists (
    select from prospect_entries where prospect_id = p.id and type = 'status' and detail->>'to' = 'customer')
  group by p.id
)
update prospects p set updated_at = now(),
  status = case when buyers.before in ('nbo', 'hp', 'registered') then buyers.before else 'progress' end
from buyers where p.id = buyers.id;
update presentation_visitors v set before_paid = jsonb_set(before_paid, '{became}', to_jsonb(p.status))
from prospects p where p.id = v.prospect_id and before_paid->>'became' = 'customer' and p.status <> 'customer';
update prospects p set presentation = presentation || '{"paid": true}'
from presentation_visitors v where v.prospect_id = p.id and v.pay_status = 'paid' and p.presentation is not null;

update prospects p set updated_at = now(), reached = 'progress'
where status = 'progress' and contact_count = 0
  and exists (select from presentation_visitors where prospect_id = p.id)
  and not exists (
    select from prospect_entries where prospect_id = p.id and type = 'status' and detail->>'to' = 'progress');
