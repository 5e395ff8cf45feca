import type { FieldsOf } from '../../common/fields';
import type { groupFields } from '../../common/messenger/group';
import * as shared from '../../common/sharedWords';
import type { Words } from '../../common/words';
import type { Connection } from '../core/database';
import { Refusal } from '../core/http';
import { type Sql, sql } from '../core/sql';

/**
 * SQL that is true for the members `m` whom this one may write to: everybody above and below in the tree, and whoever is
 * in a group with them where all may write: an announcement to thousands makes no acquaintances.
 */
export const isInReach = (id: number): Sql => sql`(m.id <> ${id} and m.status <> 'blocked' and (
  m.upline @> array[${id}::int] or m.id = any ((select upline from members where id = ${id})::int[]) or exists (
    select from chat_members mine join chat_rooms common on common.id = mine.room_id and common.post_policy = 'all'
        and common.type = 'group'
      join chat_members theirs on theirs.room_id = common.id and theirs.member_id = m.id
    where mine.member_id = ${id})))`;

/** Whoever was seen within two minutes. */
export const isOnline = (seenAt: Sql): Sql => sql`coalesce(${seenAt} > now() - interval '2 minutes', false)`;

/**
 * SQL for the message after which a member `c` of a room has news. Newcomers have not read what is older, but it does not
 * wait for them either.
 */
export const newsAfter = sql`greatest(c.read_id, c.cleared_id, c.removed_id)`;

/** A room as one of its members stands in it. */
export interface Room extends FieldsOf<typeof groupFields> {
  id: number;
  type: 'dm' | 'group';
  photo: string | null;
  invite_code: string | null;
  pinned_id: number | null;
  last_id: number;
  change_id: number;
  my_role: 'owner' | 'admin' | 'member';
  read_id: number;
  cleared_id: number;
  pinned: boolean;
  muted: boolean;
  archived: boolean;
  /** The other one of a direct chat. */
  peer_id: number | null;
  peer_role: string | null;
  online: boolean;
  last_seen: string | null;
  in_reach: boolean;
  peer_blocked: boolean;
  /** What the others have read up to, and whether one of them is writing. */
  member_reads: number[];
  typing: boolean;
}

/** The rooms of a member; `which` is SQL about the room `r` and the member's place `c` in it. */
export const roomsOf = (id: number, which: Sql): Sql => sql`
  select r.id, r.type, r.description, r.post_policy, r.invite_code, r.pinned_id, r.last_id, r.change_id,
    c.role as my_role, c.read_id, c.cleared_id, c.pinned, c.muted, c.archived,
    case r.type when 'dm' then coalesce(m.full_name, '') else r.title end as title,
    case r.type when 'dm' then m.profile_photo else r.photo end as photo,
    m.id as peer_id, m.role as peer_role, ${isOnline(sql`m.last_seen_at`)} as online, m.last_seen_at as last_seen,
    case when m.id is null then false else ${isInReach(id)} end as in_reach,
    m.status is not distinct from 'blocked' as peer_blocked, others.*
  from chat_members c join chat_rooms r on r.id = c.room_id
  left join members m on m.id = any (r.pair) and m.id <> c.member_id
  cross join lateral (
    select coalesce(array_agg(read_id), '{}') as member_reads,
      coalesce(bool_or(typing_at > now() - interval '6 seconds'), false) as typing
    from chat_members where room_id = r.id and member_id <> c.member_id) others
  where c.member_id = ${id} and ${which}`;

const endless = 2 ** 31 - 1;
/**
 * SQL that is true for the messages `m` of a room above the id `from`, and below `to`. Room and id are compared as one: on
 * its own, the id leads the database backwards through all that the server holds until it meets one of a quiet room.
 */
export const isBetween = (room: Sql, from: Sql, to = endless): Sql => sql`
  (m.room_id, m.id) > (${room}, ${from}) and (m.room_id, m.id) < (${room}, ${to}::int)`;
/** SQL for whether a message `m` waits to be read: what people write, and calls that they have missed. */
export const isNews = sql`(m.type not in ('system', 'deleted') or m.detail->>'event' = 'call_missed')`;
export const newestFirst = sql`order by m.room_id desc, m.id desc`;

const words = {
  noRoom: {
    am: 'ይህ ቻት አልተገኘም።',
    en: 'This chat was not found.',
    om: 'Haasaan kun hin argamne.',
    ti: 'እዚ ዕላል ኣይተረኽበን።',
  },
  notManager: {
    am: 'ይህን ማድረግ የሚችሉት የግሩፑ አስተዳዳሪዎች ብቻ ናቸው።',
    en: 'Only the admins of the group can do this.',
    om: "Kana gochuu kan danda'an bulchitoota garichaa qofa.",
    ti: 'ነዚ ክገብሩ ዝኽእሉ ኣመሓደርቲ እቲ ግሩፕ ጥራይ እዮም።',
  },
  notOwner: {
    am: 'ይህን ማድረግ የሚችለው የግሩፑ ባለቤት ብቻ ነው።',
    en: 'Only the owner of the group can do this.',
    om: "Kana gochuu kan danda'u abbaa garichaa qofa.",
    ti: 'ነዚ ክገብር ዝኽእል ዋና እቲ ግሩፕ ጥራይ እዩ።',
  },
};
/** The app closes its composer at the sign. */
const locks = {
  wall: shared.ownTeamOnly,
  blocked: {
    am: '🔒 የዚህ አባል አካውንት ተዘግቷል',
    en: "🔒 This member's account is closed",
    om: '🔒 Herregni miseensa kanaa cufameera',
    ti: '🔒 ኣካውንት እዚ ኣባል ተዓጽዩ እዩ',
  },
  admins: {
    am: '🔒 እዚህ የሚጽፉት አስተዳዳሪዎች ብቻ ናቸው',
    en: '🔒 Only admins write here',
    om: '🔒 Asitti kan barreessan bulchitoota qofa',
    ti: '🔒 ኣብዚ ዝጽሕፉ ኣመሓደርቲ ጥራይ እዮም',
  },
};

/** The room, for whoever is in it: others learn not even that it is there. */
export async function roomOf(db: Connection, me: number, id: number): Promise<Room> {
  const room = await db.row<Room>(roomsOf(me, sql`r.id = ${id}`));
  if (!room) throw new Refusal(404, words.noRoom);
  return room;
}

/** The same, held until the call is done: for everything that writes into the room. */
export async function heldRoom(db: Connection, me: number, id: number): Promise<Room> {
  await db.rows(sql`select from chat_rooms where id = ${id} for update`);
  return roomOf(db, me, id);
}

/** Why this member cannot write here, if so. */
export function lockOf(room: Room): Words | undefined {
  if (room.type === 'dm' && !room.in_reach) return room.peer_blocked ? locks.blocked : locks.wall;
  return room.post_policy === 'admins' && !isManager(room) ? locks.admins : undefined;
}

export function checkMayWrite(room: Room): void {
  const lock = lockOf(room);
  if (lock) throw new Refusal(403, lock);
}

/** Reactions and votes are everybody's, also where only admins write. */
export function checkMayAnswer(room: Room): void {
  const lock = lockOf(room);
  if (lock && lock !== locks.admins) throw new Refusal(403, lock);
}

/**
 * Owner and admins look after a group: its name, photo, link and rule, its members, what is pinned, and what others
 * wrote. Only the owner makes admins, removes them and closes the group.
 */
export const isManager = ({ type, my_role }: Room): boolean => type === 'group' && my_role !== 'member';

export async function managedGroup(db: Connection, me: number, id: number, asOwner = false): Promise<Room> {
  const room = await heldRoom(db, me, id);
  if (room.type !== 'group') throw new Refusal(404, words.noRoom);
  if (!isManager(room)) throw new Refusal(403, words.notManager);
  if (asOwner && room.my_role !== 'owner') throw new Refusal(403, words.notOwner);
  return room;
}
