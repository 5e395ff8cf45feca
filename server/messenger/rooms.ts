import { get } from '../core/http';
import { sql } from '../core/sql';

get('/v1/messenger/rooms.php?action=unread_total', async ({ db, me }) => ({
  success: true,
  ...(await db.row(sql`
    select count(*)::int as unread_total
    from chat_members c join chat_messages m on m.room_id = c.room_id and m.id > greatest(c.read_id, c.cleared_id)
    where c.member_id = ${me.id} and m.sender_id is distinct from ${me.id}::int and m.deleted_at is null`)),
}));
