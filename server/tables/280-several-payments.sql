-- Who pays for two things has two orders.
drop index presentation_orders_visitor_id_idx;
create index on presentation_orders (visitor_id) where status in ('pending', 'forwarded', 'expired');
