import type { Connection, Row } from '../core/database';
import type { Me } from '../core/http';
import { sql } from '../core/sql';
import type { PushMessage } from '../notifications/push';
import { pushOfPrivate } from './notices';
import { directRooms } from './rooms';

interface Letter {
  to: number;
  text: string;
}

/**
 * Writes to many members, to each in their own chat with the sender, in a few statements however many they are. Whoever
 * calls has checked that this member may write to them. Returns the messages, and what the members' phones are to be told.
 */
export async function writeToEach(db: Connection, sender: Pick<Me, 'id' | 'full_name'>, letters: Letter[]) {
  const rooms = await directRooms(
    db,
    sender.id,
    letters.map(({ to }) => to),
  );
  // As for a single message: the numbers are given while the rooms are held.
  await db.rows(sql`select from chat_rooms where id = any(${[...rooms.values()]}::int[]) order by id for update`);
  const written = await db.rows(sql`
    with letters as materialized (
      select room_id, "to", text, nextval('chat_messages_id_seq')::int as id
      from jsonb_to_recordset(${JSON.stringify(letters.map((letter) => ({ ...letter, room_id: rooms.get(letter.to) })))}::jsonb)
        l (room_id int, "to" int, text text)
    ), noted as (
      update chat_rooms r set last_id = l.id, change_id = l.id from letters l where r.id = l.room_id
    ), added as (
      insert into chat_messages (id, change_id, room_id, sender_id, text) overriding system value
      select id, id, room_id, ${sender.id}::int, text from letters
    )
    select l.id, l.room_id, l."to", c.muted from letters l
    join chat_members c on c.room_id = l.room_id and c.member_id = l."to"`);
  return {
    messages: new Map<number, number>(written.map(({ to, id }: Row) => [to, id])),
    pushes: written
      .filter(({ muted }) => !muted)
      .map(({ to, room_id, id }): PushMessage => pushOfPrivate(to, sender.full_name, room_id, id)),
  };
}
