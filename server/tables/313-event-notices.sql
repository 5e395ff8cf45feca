-- What a team was told of an event follows it when it is changed.
create index on notifications (link_id) where type = 'event' and link_type = 'tickets';
