-- A photo arrives after the text that was written behind it, and stands above that text: this is the number with which it
-- came. Whoever has read up to a lower one has not seen it.
alter table chat_messages add column came_id int;
create index on chat_messages (room_id, came_id) where came_id is not null;
