import type { Readable } from '../../common/words';
import type { Row } from '../core/database';
import { cut } from '../core/fields';
import type { Call } from '../core/http';
import { sql } from '../core/sql';
import { type PushMessage, sendPush } from '../notifications/push';
import { previewOf } from './messages';
import { isBetween, isNews, newestFirst, newsAfter, type Room } from './rules';

const from = (name: string, group: string): string => (group ? `💬 ${name} · ${group}` : `💬 ${name}`);
const mentioned = (name: string, group: string): Readable => ({
  am: `💬 ${name} ጠቅሰውዎታል · ${group}`,
  en: `💬 ${name} mentioned you · ${group}`,
  om: `💬 ${name} maqaa kee dha'aniiru · ${group}`,
  ti: `💬 ${name} ጠቒሶምኹም · ${group}`,
});

/** What a phone is told of a message in a chat. */
const pushOf = (to: number, title: Readable, room: number, id: number): PushMessage => ({
  to,
  type: 'chat',
  title,
  link_type: 'chat',
  link_id: room,
  msg_id: id,
  urgent: true,
  // A phone that was away is told of each chat once.
  topic: `chat-${room}`,
});
export const pushOfPrivate = (to: number, sender: string, room: number, id: number): PushMessage =>
  pushOf(to, from(sender, ''), room, id);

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
      others.map(({ member_id }) => {
        const title = (group && mentions.includes(member_id) ? mentioned : from)(me.full_name, group);
        return pushOf(member_id, title, room.id, id);
      }),
    ),
  );
}

/** The newest message that waits unread in a chat that is not muted: the open app announces it. */
export async function newestUnread({ db, me, language }: Pick<Call, 'db' | 'me' | 'language'>): Promise<Row | null> {
  const message = await db.row(sql`
    select m.*, s.full_name as sender_name, r.title as group_title
    from chat_members c join chat_rooms r on r.id = c.room_id and r.last_id > ${newsAfter}
    cross join lateral (
      select m.* from chat_messages m
      where ${isBetween(sql`r.id`, newsAfter)} and m.sender_id <> ${me.id}
        and ${isNews} ${newestFirst} limit 1) m
    join members s on s.id = m.sender_id
    where c.member_id = ${me.id} and not c.muted order by m.id desc limit 1`);
  if (!message) return null;
  const { id, room_id, sender_name, group_title } = message;
  return { id, room_id, title: from(sender_name, group_title), text: cut(previewOf(message, language), 200) };
}
