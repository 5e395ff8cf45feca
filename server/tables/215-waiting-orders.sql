-- Orders that wait keep their places for some hours; payments are known again by their number, and doors by their phone.
alter table ticket_orders
  -- Until then nobody else gets the places; nothing where none are kept.
  add held_until timestamptz,
  -- The network of a buyer without an account, until the order is decided.
  add sent_from text not null default '',
  -- However people write the same number.
  add pay_key text generated always as (upper(regexp_replace(pay_ref, '[[:space:]-]', '', 'g'))) stored;
update ticket_orders set held_until = now() + interval '3 hours' where status = 'pending';
create index on ticket_orders (pay_key) where pay_key <> '';

alter table coaching_bookings
  add pay_key text generated always as (upper(regexp_replace(pay_ref, '[[:space:]-]', '', 'g'))) stored;
create index on coaching_bookings (pay_key) where pay_key <> '';

alter table ticket_visits
  -- When the ticket was last let in, and by which session of a phone.
  add scanned_at timestamptz,
  add scanned_by bytea;
