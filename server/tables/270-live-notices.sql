-- A live session that is over says so in the inbox of whoever was told of it.
create index on notifications (link_id) where link_type = 'live';
update notifications n set is_read = true, message = case s.status
  when 'ended' then '{"am": "ስርጭቱ ተጠናቅቋል", "en": "This live has ended", "om": "Xumurameera", "ti": "ተወዲኡ"}'::jsonb
  else '{"am": "ተሰርዟል", "en": "Cancelled", "om": "Haqameera", "ti": "ተሰሪዙ"}' end
from live_sessions s where n.link_type = 'live' and n.link_id = s.id and s.status in ('ended', 'cancelled');
