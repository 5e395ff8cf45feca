-- Who has a ticket hears what becomes of it.
alter table events
  drop constraint events_status_check,
  add constraint events_status_check check (status in ('draft', 'published', 'closed', 'cancelled'));

alter table ticket_orders
  -- When and where the event was to be as it was ordered: pages tell buyers of another day or place.
  add for_time timestamptz,
  add for_venue text,
  -- Refused though the payment has arrived: it goes back.
  add pays_back boolean not null default false,
  -- What the buyer has got back, for whatever reason.
  add paid_back numeric not null default 0 check (paid_back >= 0);
update ticket_orders o set for_time = e.starts_at, for_venue = e.venue from events e where e.id = o.event_id;
-- What was cancelled before is settled.
update ticket_orders o set paid_back = o.price * (select count(*) from tickets where order_id = o.id and is_void)
where status = 'approved';

-- On duty at the door beside the leaders: they scan the tickets of this event.
create table event_doors (
  event_id int not null references events on delete cascade,
  member_id int not null references members on delete cascade,
  primary key (event_id, member_id)
);
create index on event_doors (member_id);
