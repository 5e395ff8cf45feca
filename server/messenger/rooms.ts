import { textIncludes } from '../../common/letters';
import { say } from '../../common/words';
import type { Connection, Row } from '../core/database';
import { flagIn, idIn, type Sent, textIn, wholeIn } from '../core/fields';
import { type Call, get, post, Refusal } from '../core/http';
import { postSwitch, tappedAt } from '../core/late';
import { type Sql, sql } from '../core/sql';
import { previewOf } from './messages';
import {
  heldRoom,
  isBetween,
  isInReach,
  isNews,
  lockOf,
  newestFirst,
  newsAfter,
  type Room,
  roomOf,
  roomsOf,
} from './rules';

/** SQL for how many messages a member has not read in the room `r` of their place `c`; nobody counts beyond a thousand. */
const unread = sql`(
  select count(*)::int from (
    select 1 from chat_messages m
      where ${isBetween(sql`r.id`, newsAfter)} and m.sender_id is distinct from c.member_id and ${isNews}
    union all
    select 1 from chat_messages m
      where m.room_id = r.id and m.came_id > ${newsAfter} and m.id > c.cleared_id and m.id <= ${newsAfter}
      and m.sender_id is distinct from c.member_id and ${isNews}
    limit 1000) each)`;

/** How many new messages wait in the list of chats, or in the archive; muted ones make no noise about theirs. */
async function unreadIn({ db, me }: Pick<Call, 'db' | 'me'>, archived: boolean): Promise<number> {
  const row = await db.row(sql`
    select coalesce(sum(${unread}), 0)::int as total
    from chat_members c join chat_rooms r on r.id = c.room_id
    where c.member_id = ${me.id} and not c.muted and c.archived = ${archived} and r.change_id > ${newsAfter}`);
  return row?.total;
}

/** The home's badge says what the list of chats does. */
get('/v1/messenger/rooms.php?action=unread_total', async (call) => ({
  success: true,
  unread_total: await unreadIn(call, false),
}));

/** Rooms as the chat list shows them: pinned ones first, then by their last message. */
async function readRooms({ db, me, language }: Pick<Call, 'db' | 'me' | 'language'>, which: Sql): Promise<Row[]> {
  const rooms = await db.rows<Room & { unread: number; member_count: number; last: Row | null }>(sql`
    select r.*, to_jsonb(l) as last, ${unread} as unread
    from (${roomsOf(me.id, which)}) r
    join chat_members c on c.room_id = r.id and c.member_id = ${me.id}
    left join lateral (
      select m.id, m.sender_id, m.type, left(m.text, 200) as text, m.file_name, m.detail, m.created_at,
        (select full_name from members where id = m.sender_id) as sender_name
      from chat_messages m where ${isBetween(sql`r.id`, sql`r.cleared_id`)}
        and not exists (select from chat_marks where member_id = ${me.id} and message_id = m.id and hidden)
      ${newestFirst} limit 1) l on true
    order by r.pinned desc, r.last_id desc, r.id desc`);
  return rooms.map((room) => {
    const { last } = room;
    const lock = lockOf(room);
    const isMine = last?.sender_id === me.id && last.type !== 'system';
    return {
      id: room.id,
      type: room.type,
      title: room.title,
      photo: room.photo ?? '',
      description: room.description || undefined,
      peer_id: room.peer_id ?? undefined,
      peer_role: room.peer_role ?? undefined,
      online: room.online,
      last_seen: room.last_seen ?? undefined,
      typing: room.typing,
      last_id: last?.id ?? 0,
      last_text: last ? previewOf(last, language) : '',
      last_at: last?.created_at,
      last_mine: isMine,
      last_sender: room.type === 'group' && last && last.type !== 'system' ? last.sender_name : undefined,
      peer_read_id: Math.max(0, ...room.member_reads),
      unread: room.unread,
      pinned: room.pinned,
      muted: room.muted,
      archived: room.archived,
      can_send: !lock,
      locked_reason: lock && say(lock, language).replace('🔒 ', ''),
      ...(room.type === 'group' && { member_count: room.member_reads.length + 1, my_role: room.my_role }),
    };
  });
}

/** A chat that was removed from the list, or has no message yet, is not in it. */
const isListed = sql`r.last_id > c.removed_id`;

get('/v1/messenger/rooms.php?action=list', async (call) => {
  const { db, me, query } = call;
  const search = textIn(query, 'search', 200);
  const inArchive = flagIn(query, 'archived');
  // A search finds what was put away, too.
  const rooms = await readRooms(
    call,
    sql`${isListed} and (c.archived = ${inArchive} or ${search !== '' && !inArchive})`,
  );
  const archived = await db.row(sql`
    select count(*)::int as count from chat_members c join chat_rooms r on r.id = c.room_id
    where c.member_id = ${me.id} and c.archived and ${isListed}`);
  const found = ({ title, last_text }: Row) => textIncludes(`${title}\n${last_text}`, search);
  return {
    success: true,
    rooms: rooms.filter(found),
    archived_count: archived?.count,
    archived_unread: archived?.count ? await unreadIn(call, true) : 0,
  };
});

const readRoom = async (call: Call, id: number): Promise<Row | undefined> =>
  (await readRooms(call, sql`r.id = ${id}`))[0];

get('/v1/messenger/rooms.php?action=get', async (call) => {
  const { id } = await roomOf(call.db, call.me.id, idIn(call.query, 'id'));
  return { success: true, room: await readRoom(call, id) };
});

const outOfReach = {
  am: 'ለዚህ አባል መጻፍ አይችሉም።',
  en: 'You cannot message this member.',
  om: 'Miseensa kanaaf barreessuu hin dandeessu.',
  ti: 'ነዚ ኣባል ክትጽሕፉ ኣይትኽእሉን ኢኹም።',
};

/** The direct chats of one member with others, made where there are none yet. */
export async function directRooms(db: Connection, one: number, others: number[]): Promise<Map<number, number>> {
  const pairs = sql`
    select other, array[least(other, ${one}::int), greatest(other, ${one}::int)] as pair
    from unnest(${others}::int[]) other order by other`;
  await db.rows(sql`
    insert into chat_rooms (type, pair) select 'dm', pair from (${pairs}) p on conflict (pair) do nothing`);
  const rooms = await db.rows(sql`select p.other, r.id from (${pairs}) p join chat_rooms r on r.pair = p.pair`);
  await db.rows(sql`
    insert into chat_members (room_id, member_id)
    select id, unnest(pair) from chat_rooms where id = any(${rooms.map(({ id }) => id)}::int[]) order by id
    on conflict do nothing`);
  return new Map(rooms.map(({ other, id }) => [other, id]));
}

export const directRoom = async (db: Connection, one: number, other: number): Promise<number> =>
  (await directRooms(db, one, [other])).get(other) as number;

post('/v1/messenger/rooms.php?action=open', async (call) => {
  const { db, me, body } = call;
  const peer = idIn(body, 'peer_id');
  // What was written stays to be read, also when the two can no longer reach each other.
  const may = await db.row(sql`
    select from members m where m.id = ${peer} and (${isInReach(me.id)} or exists (
      select from chat_rooms where pair = array[least(m.id, ${me.id}), greatest(m.id, ${me.id})]))`);
  if (!may) throw new Refusal(403, outOfReach);
  return { success: true, room: await readRoom(call, await directRoom(db, me.id, peer)) };
});

/**
 * SQL for the last message that goes with a history: what others have written since the member saw `last_id` as the newest
 * stays, and so does what the member has written since the tap. Apps that don't say it mean all that there is now.
 */
const goneUpTo = (body: Sent) => sql`coalesce((
  select min(m.id) - 1 from chat_messages m
  where ${isBetween(sql`r.id`, sql`greatest(c.cleared_id, coalesce(${wholeIn(body, 'last_id')}::int, r.last_id))`)}
    and (m.sender_id is distinct from c.member_id or m.created_at > ${tappedAt(body)}) and ${isNews}
    and not exists (select from chat_marks where member_id = c.member_id and message_id = m.id and hidden)), r.last_id)`;

/** What a member changes in a room for themselves alone. */
const changes: Record<string, (body: Sent) => Sql> = {
  '/v1/messenger/rooms.php?action=pin': (body) => sql`pinned = ${flagIn(body, 'value')}`,
  '/v1/messenger/rooms.php?action=mute': (body) => sql`muted = ${flagIn(body, 'value')}`,
  '/v1/messenger/rooms.php?action=archive': (body) => sql`archived = ${flagIn(body, 'value')}`,
  '/v1/messenger/rooms.php?action=clear': (body) => sql`cleared_id = ${goneUpTo(body)}`,
  '/v1/messenger/rooms.php?action=delete': (body) =>
    sql`cleared_id = ${goneUpTo(body)}, removed_id = ${goneUpTo(body)}, pinned = false, archived = false`,
};
for (const [path, change] of Object.entries(changes))
  postSwitch(path, async ({ db, me, body }) => {
    const { id } = await heldRoom(db, me.id, idIn(body, 'id'));
    await db.rows(sql`
      update chat_members c set ${change(body)} from chat_rooms r
      where r.id = c.room_id and r.id = ${id} and c.member_id = ${me.id}`);
    return { success: true };
  });
