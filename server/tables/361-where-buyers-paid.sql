-- The seller's number as it was ordered: whoever takes over the event, or changes the number, looks for the payment there.
alter table ticket_orders add paid_to text not null default '';
update ticket_orders o set paid_to = e.pay_phone from events e where e.id = o.event_id and pay_method = 'telebirr';
