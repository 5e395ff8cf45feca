-- A leader with 5,000 prospects and 300 tasks.
insert into prospects (owner_id, full_name, phone, city, created_at, next_at)
select m.id, 'Prospect ' || n, '+2519' || (20000000 + n), 'Adama', now() - n * interval '1 minute', now() + n * interval '1 hour'
from members m, generate_series(1, 5000) n where m.email = 'leader2@example.org';
insert into tasks (member_id, title, due_at, completed_at)
select m.id, 'Task ' || n, now() + n * interval '1 hour', case when n % 2 = 0 then now() end
from members m, generate_series(-150, 149) n where m.email = 'leader2@example.org';

-- The same leader and the admin have written to each other 10,000 times.
insert into chat_messages (room_id, sender_id, text, created_at)
select id, pair[1 + n % 2], 'Message ' || n || repeat(' እሺ እንገናኝ', n * 7919 % 23), now() - (10000 - n) * interval '5 minutes'
from chat_rooms, generate_series(1, 10000) n
where pair <@ (select array_agg(id) from members where email in ('leader2@example.org', 'admin@example.org'));
update chat_rooms r set last_id = m.last, change_id = m.last
from (select room_id, max(id) as last from chat_messages group by room_id) m where m.room_id = r.id;

analyze;
