import type { Call, Words } from '../core/http';
import { sql } from '../core/sql';
import { sendPush } from '../notifications/push';
import type { Room } from './rules';

const from = (name: string, group: string): Words => (group ? `💬 ${name} · ${group}` : `💬 ${name}`);
const mentioned = (name: string, group: string): Words => ({
  am: `💬 ${name} ጠቅሰውዎታል · ${group}`,
  en: `💬 ${name} mentioned you · ${group}`,
  om: `💬 ${name} maqaa kee dha'aniiru · ${group}`,
  ti: `💬 ${name} ጠቒሶምኹም · ${group}`,
});

/**
 * Tells the others in a room of a new message, on their phones alone: the inbox is for what is rarer. Whoever has muted
 * the room hears nothing.
 */
export async function notifyOfMessage(
  { db, me, later }: Pick<Call, 'db' | 'me' | 'later'>,
  room: Room,
  id: number,
  mentions: number[] = [],
): Promise<void> {
  const others = await db.rows<{ member_id: number }>(sql`
    select member_id from chat_members where room_id = ${room.id} and member_id <> ${me.id} and not muted`);
  const group = room.type === 'group' ? room.title : '';
  later((database) =>
    sendPush(
      database,
      others.map(({ member_id }) => ({
        to: member_id,
        type: 'chat',
        title: (group && mentions.includes(member_id) ? mentioned : from)(me.full_name, group),
        link_type: 'chat',
        link_id: room.id,
        msg_id: id,
        urgent: true,
        // A phone that was away is told of each chat once.
        topic: `chat-${room.id}`,
      })),
    ),
  );
}
