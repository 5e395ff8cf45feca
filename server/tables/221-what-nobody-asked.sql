-- How to meet a prospect is open until somebody says it: on members' pages nobody was asked.
alter table prospects alter meeting_type set default '';
alter table prospects drop constraint prospects_meeting_type_check;
alter table prospects add constraint prospects_meeting_type_check check (meeting_type in ('', 'Physical', 'Virtual'));
update prospects set meeting_type = '' where meeting_type = 'Physical' and source in ('gate_page', 'landing_page');

-- Visitors who had watched all or wanted to buy stood among those whom nobody knows yet.
update prospects p set updated_at = now(), status = case
    when exists (select from presentation_orders where visitor_id = v.id and status = 'approved') then 'customer'
    else 'progress' end
from presentation_visitors v
where v.prospect_id = p.id and p.status = 'new' and (v.completed or v.decision = 'buy' or v.pay_status = 'paid');
