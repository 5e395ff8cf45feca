alter table coaching_bookings
  -- Until then nobody else gets the hour of a booking that waits for its leader; nothing where it is not kept.
  add held_until timestamptz,
  -- The network that it was sent from.
  add sent_from text not null default '';
update coaching_bookings set held_until = now() + interval '24 hours' where status = 'pending';
