-- The posts of events say when they begin in the reader's own language.
update posts p set description = regexp_replace(p.description, '^📅 \d\d/\d\d/\d{4} · \d\d:\d\d',
  '📅 [[AT:' || to_char(e.starts_at at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS"Z"') || ']]')
from events e where e.post_id = p.id;
