import type { ListedMessage } from '../../common/messenger/message';
import type { ListedPoll } from '../../common/messenger/poll';
import * as shared from '../../common/sharedWords';
import { type Language, say, type Words } from '../../common/words';
import { beginsToTalk } from '../calls/voice/rules';
import type { Connection, Row } from '../core/database';
import { type Call, Refusal } from '../core/http';
import { nameIn } from '../core/privateFiles';
import { type Sql, selected, sql } from '../core/sql';
import { heldRoom, isBetween, newestFirst, type Room, roomOf } from './rules';

const notAnswered: Words = {
  am: '📞 {name} ደውለዋል · አልተነሳም',
  en: '📞 {name} called · No answer',
  om: '📞 {name} bilbilaniiru · Hin kaafamne',
  ti: '📞 {name} ደዊሎም · ኣይተላዕለን',
};

/** Lines that the chat itself writes; each reads them in the own language. */
const told = {
  created: {
    am: '{name} ግሩፑን ፈጥረዋል',
    en: '{name} created the group',
    om: '{name} garee kana uumaniiru',
    ti: '{name} ነዚ ግሩፕ ፈጢሮሞ',
  },
  added: {
    am: '{name} {names}ን ጨምረዋል',
    en: '{name} added {names}',
    om: '{name} {names} dabalaniiru',
    ti: '{name} ን{names} ወሲኾም',
  },
  joined: {
    am: '{name} ግሩፑን ተቀላቅለዋል',
    en: '{name} joined the group',
    om: '{name} garichatti makamaniiru',
    ti: '{name} ናብቲ ግሩፕ ተጸንቢሮም',
  },
  left: {
    am: '{name} ከግሩፑ ወጥተዋል',
    en: '{name} left the group',
    om: "{name} garicha keessaa ba'aniiru",
    ti: '{name} ካብቲ ግሩፕ ወጺኦም',
  },
  owns: {
    am: '{name} የግሩፑ ባለቤት ሆነዋል',
    en: '{name} is now the owner of the group',
    om: "{name} abbaa garichaa ta'aniiru",
    ti: '{name} ዋና እቲ ግሩፕ ኮይኖም',
  },
  removed: {
    am: '{name} {names}ን ከግሩፑ አስወጥተዋል',
    en: '{name} removed {names}',
    om: '{name} {names} garicha keessaa baasaniiru',
    ti: '{name} ን{names} ካብቲ ግሩፕ ኣውጺኦም',
  },
  renamed: {
    am: '{name} የግሩፑን ስም «{names}» ብለዋል',
    en: '{name} named the group “{names}”',
    om: '{name} maqaa garichaa “{names}” jedhaniiru',
    ti: '{name} ስም እቲ ግሩፕ «{names}» ኢሎሞ',
  },
  photo: {
    am: '{name} የግሩፑን ፎቶ ቀይረዋል',
    en: '{name} changed the group photo',
    om: '{name} suuraa garichaa jijjiiraniiru',
    ti: '{name} ስእሊ እቲ ግሩፕ ቀይሮም',
  },
  pinned: {
    am: '{name} 📌 መልእክት ሰክተዋል',
    en: '{name} pinned a message 📌',
    om: '{name} ergaa gubbaatti qabaniiru 📌',
    ti: '{name} መልእኽቲ ኣብ ላዕሊ ሒዞም 📌',
  },
  called: {
    am: '📞 {name} ደውለዋል · {names}',
    en: '📞 {name} called · {names}',
    om: '📞 {name} bilbilaniiru · {names}',
    ti: '📞 {name} ደዊሎም · {names}',
  },
  call_missed: notAnswered,
  call_declined: notAnswered,
  talks: beginsToTalk,
} satisfies Record<string, Words>;

/** What stands for a message without words, in lists. */
const kinds: Record<string, Words> = {
  image: shared.signedPhoto,
  video: shared.signedVideo,
  voice: shared.voiceMessage,
  deleted: shared.messageDeleted,
};

const textOf = ({ type, text, detail, sender_name }: Row, language: Language): string =>
  type === 'system'
    ? say(told[detail.event as keyof typeof told], language, { name: sender_name, names: detail.names })
    : text;

/** One line that tells what a message holds. */
export function previewOf(message: Row, language: Language): string {
  const { type, file_name } = message;
  const text = textOf(message, language);
  if (type === 'poll') return `📊 ${text}`;
  if (type === 'file') return `📎 ${text || file_name}`;
  const kind = kinds[type] && say(kinds[type], language);
  return kind && text && type !== 'voice' ? `${kind} · ${text}` : (kind ?? text);
}

/** Messages as the app reads them, the oldest first; `which` selects them from `chat_messages`. */
export async function readMessages(
  { db, me, language }: Pick<Call, 'db' | 'me' | 'language'>,
  which: Sql,
): Promise<ListedMessage[]> {
  const rows = await db.rows(sql`
    select m.*, coalesce(s.full_name, '') as sender_name,
      exists (select from chat_marks where member_id = ${me.id} and message_id = m.id and saved_at is not null) as saved,
      (select jsonb_build_object('id', q.id, 'sender_id', q.sender_id, 'sender_name', w.full_name, 'type', q.type,
          'text', left(case when q.type = 'file' and q.text = '' then q.file_name else q.text end, 200))
        from chat_messages q left join members w on w.id = q.sender_id where q.id = m.reply_to_id) as reply_to,
      (select jsonb_agg(jsonb_build_object('e', emoji, 'n', n, 'mine', mine) order by since) from (
        select emoji, count(*) as n, bool_or(member_id = ${me.id}) as mine, min(at) as since
        from chat_reactions where message_id = m.id group by emoji) each) as reactions,
      case when m.type = 'poll' then ${pollOf(me.id)} end as poll,
      case when m.type = 'image' then (select first_look from files where name = ${nameIn(sql`m.media`)}) end as first_look
    from (${which}) m left join members s on s.id = m.sender_id order by m.id`);
  return rows.map((row) => ({
    id: row.id,
    came_id: row.came_id ?? undefined,
    room_id: row.room_id,
    sender_id: row.sender_id ?? 0,
    sender_name: row.sender_name,
    type: row.type,
    text: textOf(row, language),
    created_at: row.created_at,
    client_id: row.sender_id === me.id ? (row.client_id ?? undefined) : undefined,
    has_media: row.media !== null || undefined,
    first_look: row.first_look || undefined,
    file_name: row.file_name || undefined,
    file_size: row.file_size || undefined,
    duration: row.duration || undefined,
    reply_to: row.reply_to ?? undefined,
    edited: row.edited || undefined,
    forwarded: row.forwarded || undefined,
    reactions: row.reactions ?? undefined,
    poll: row.poll ?? undefined,
    saved: row.saved || undefined,
  }));
}

/** SQL for the poll of a message `m`, with its votes. */
const pollOf = (me: number) => sql`(
  select to_jsonb(p) from (
    select ${selected<ListedPoll>({
      multi: sql`m.detail->'multi'`,
      closed: sql`false`,
      voters: sql`(select count(distinct member_id) from chat_votes where message_id = m.id)`,
      options: sql`
        jsonb_agg(jsonb_build_object('t', t, 'n', coalesce(v.n, 0), 'mine', coalesce(v.mine, false)) order by place)`,
    })}
    from jsonb_array_elements_text(m.detail->'options') with ordinality o (t, place)
    left join (
      select choice, count(*) as n, bool_or(member_id = ${me}) as mine from chat_votes where message_id = m.id group by choice
    ) v on v.choice = place - 1) p)`;

/** SQL that is true for the messages `m` of a room that are in this member's history. */
export const isInHistory = ({ id, cleared_id }: Room, me: number, before?: number): Sql => sql`(
  ${isBetween(sql`${id}::int`, sql`${cleared_id}::int`, before)}
  and not exists (select from chat_marks where member_id = ${me} and message_id = m.id and hidden))`;

export const emptyMessage = {
  am: 'መልእክቱ ባዶ ነው።',
  en: 'The message is empty.',
  om: 'Ergaan duwwaadha.',
  ti: 'እቲ መልእኽቲ ባዶ እዩ።',
};

/** A message that this member can see, also one that was saved before the history was cleared, and its room. */
export async function messageFor(
  db: Connection,
  me: number,
  id: number,
  findRoom = roomOf,
  evenCleared = false,
): Promise<{ room: Room; message: Row }> {
  const where = await db.row(sql`select room_id from chat_messages where id = ${id}`);
  if (!where) throw new Refusal(404, shared.messageNotFound);
  const room = await findRoom(db, me, where.room_id);
  const message = await db.row(sql`
    select m.* from chat_messages m where m.id = ${id} and (${evenCleared} or ${isInHistory(room, me)} or exists (
      select from chat_marks where member_id = ${me} and message_id = m.id and saved_at is not null))`);
  if (!message) throw new Refusal(404, shared.messageNotFound);
  return { room, message };
}

/** The same, held until the call is done. */
export const heldMessage = (db: Connection, me: number, id: number, evenCleared?: boolean) =>
  messageFor(db, me, id, heldRoom, evenCleared);

/** Gives a change in a held room its number: nobody who follows the room sees a later one before it. */
async function nextNumber(db: Connection, room: number): Promise<number> {
  const row = await db.row<{ change_id: number }>(sql`
    update chat_rooms set change_id = nextval('chat_messages_id_seq') where id = ${room} returning change_id`);
  return (row as { change_id: number }).change_id;
}

/** Everybody who follows the room reads the message anew. */
export const noteChange = async (db: Connection, { id, room_id }: Row) =>
  db.rows(sql`update chat_messages set change_id = ${await nextNumber(db, room_id)} where id = ${id}`);

/** The same message again, whenever and with whatever key it comes, is the one that is stored already. */
export const sentBefore = async (db: Connection, sender: number, clientId: string): Promise<number | undefined> =>
  clientId
    ? (await db.row(sql`select id from chat_messages where sender_id = ${sender} and client_id = ${clientId}`))?.id
    : undefined;

interface NewMessage {
  type: string;
  text?: string;
  client_id?: string;
  reply_to_id?: number | null;
  media?: string;
  file_name?: string;
  file_size?: number;
  duration?: number;
  detail?: Row;
  forwarded?: boolean;
  created_at?: string;
  /** By their `client_id`: what its writer had begun to send before it, and stands above it once it is there. */
  behind?: string[];
}

/**
 * The place that was kept for a message, with the time of what was written behind it: of several the uppermost, which stands
 * above them all. Nobody looks far up for news, and what a reader has cleared away stays so: then it comes last.
 */
const keptPlace = (db: Connection, room: number, sender: number, clientId = '') =>
  db.row<{ id: number; created_at: string }>(sql`
    select (detail->'places'->>${clientId}::text)::int as id, created_at from (
      select m.* from chat_messages m
      where ${isBetween(sql`${room}::int`, sql`(select max(cleared_id) from chat_members where room_id = ${room})`)}
      ${newestFirst} limit 20) m
    where sender_id = ${sender} and detail->'places' ? ${clientId}::text order by 1 limit 1`);

/** Adds a message to a held room. */
export async function addMessage(db: Connection, room: number, sender: number, message: NewMessage): Promise<number> {
  const kept = await keptPlace(db, room, sender, message.client_id);
  const places: Record<string, number> = {};
  for (const clientId of message.behind ?? []) places[clientId] = await nextNumber(db, room);
  const came = await nextNumber(db, room);
  const id = kept?.id ?? came;
  const detail = message.behind?.length ? { places } : message.detail;
  await db.rows(sql`
    insert into chat_messages (id, change_id, came_id, room_id, sender_id, type, text, client_id, reply_to_id, media,
      file_name, file_size, duration, detail, forwarded, created_at)
    overriding system value
    values (${id}, ${came}, ${kept ? came : null}::int, ${room}, ${sender}, ${message.type}, ${message.text ?? ''}, ${message.client_id || null},
      ${message.reply_to_id || null}, ${message.media || null}, ${message.file_name ?? ''}, ${message.file_size ?? 0},
      ${message.duration ?? 0}, ${detail ? JSON.stringify(detail) : null}::jsonb,
      ${message.forwarded ?? false}, coalesce(${message.created_at ?? kept?.created_at ?? null}::timestamptz, now()))`);
  await db.rows(sql`update chat_rooms set last_id = greatest(last_id, ${id}) where id = ${room}`);
  return id;
}

/** A line of the chat itself about what one of its members has done. */
export const tell = (db: Connection, room: number, who: number, event: keyof typeof told, names = '') =>
  addMessage(db, room, who, { type: 'system', detail: { event, names } });
