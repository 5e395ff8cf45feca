-- A booking keeps the price of what was booked, though two services may have one name.
alter table coaching_bookings add service_id int references coaching_services on delete set null;
create index on coaching_bookings (service_id);
