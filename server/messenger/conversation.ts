import { messageFields } from '../../common/messenger/message';
import { say } from '../../common/words';
import { idIn, listIn, oneOfIn, recordIn, textIn, wholeIn, wrongField } from '../core/fields';
import { type Call, get, post } from '../core/http';
import { getNews } from '../core/news';
import { sql } from '../core/sql';
import { sentFile } from './media';
import { addMessage, emptyMessage, isInHistory, readMessages, sentBefore } from './messages';
import { notifyOfMessage } from './notices';
import { checkMayWrite, heldRoom, lockOf, newestFirst, type Room, roomOf } from './rules';

/** What an open conversation shows around its messages. */
function surroundings(room: Room, { language }: Pick<Call, 'language'>) {
  const lock = lockOf(room);
  return {
    peer_read_id: Math.max(0, ...room.member_reads),
    ...(room.type === 'group' && { member_reads: room.member_reads, my_role: room.my_role }),
    cleared_id: room.cleared_id || undefined,
    pinned_id: room.pinned_id || undefined,
    typing: room.typing,
    online: room.online,
    last_seen: room.last_seen,
    can_send: !lock,
    locked_reason: lock && say(lock, language).replace('🔒 ', ''),
  };
}

/** The newest messages, or those before `before_id`. A jump far back takes more of them at once. */
get('/v1/messenger/msgs.php', async (call) => {
  const { db, me, query } = call;
  const room = await roomOf(db, me.id, idIn(query, 'room_id'));
  const before = wholeIn(query, 'before_id') || undefined;
  const most = Math.min(wholeIn(query, 'limit') || 40, 500);
  const found = await readMessages(
    call,
    sql`select m.* from chat_messages m where ${isInHistory(room, me.id, before)} ${newestFirst} limit ${most + 1}`,
  );
  return {
    success: true,
    messages: found.slice(-most),
    has_more: found.length > most,
    ...surroundings(room, call),
    server_time: String(room.change_id),
  };
});

/** So much news at once; the rest comes with the next questions. */
const mostNews = 300;

/**
 * What has happened in the room since `since`, the `server_time` of the last answer: without news this is one look at
 * the room. `after_id` counts for a phone that has no such answer yet. Whoever writes knows a number above the messages
 * that others wrote just before, so these are not asked for by the newest message.
 */
getNews('/v1/messenger/msgs.php?action=sync', {
  every: 2500,
  async topics({ db, me, query }) {
    const room = idIn(query, 'room_id');
    const peers = await db.rows(sql`
      select peer from chat_rooms, unnest(pair) peer where id = ${room} and peer <> ${me.id}`);
    return [`room ${room}`, ...peers.map(({ peer }) => `online ${peer}`)];
  },
  async look(call) {
    const { db, me, query } = call;
    const room = await roomOf(db, me.id, idIn(query, 'room_id'));
    const since = wholeIn(query, 'since') ?? wholeIn(query, 'after_id') ?? 0;
    const news =
      room.change_id > since
        ? await db.rows(sql`
            select m.id, m.change_id, coalesce(k.hidden, false) as hidden from chat_messages m
            left join chat_marks k on k.member_id = ${me.id} and k.message_id = m.id
            where m.room_id = ${room.id} and m.id > ${room.cleared_id} and m.change_id > ${since}
            order by m.change_id limit ${mostNews}`)
        : [];
    const idsOf = (hidden: boolean) => news.filter((each) => each.hidden === hidden).map(({ id }) => id);
    const shown = idsOf(false);
    const found = shown.length
      ? await readMessages(call, sql`select * from chat_messages where id = any(${shown}::int[])`)
      : [];
    const isAll = news.length < mostNews;
    const around = surroundings(room, call);
    return {
      answer: {
        success: true,
        messages: found.filter(({ id }) => id > since),
        changed: found.filter(({ id }) => id <= since),
        removed: idsOf(true),
        has_more: !isAll,
        ...around,
        // There may be more by now than when the room was looked at.
        server_time: String(Math.max(isAll ? room.change_id : 0, news.at(-1)?.change_id ?? 0)),
      },
      isNew: news.length > 0,
      // Whoever is online is seen again each minute.
      state: { ...around, last_seen: room.online || room.last_seen },
      lasts: room.typing ? 6000 : undefined,
    };
  },
});

post('/v1/messenger/msgs.php?action=read', async ({ db, me, body }) => {
  await db.rows(sql`
    update chat_members c set read_id = greatest(read_id, least(${wholeIn(body, 'last_id') ?? 0}::int, r.change_id))
    from chat_rooms r where r.id = c.room_id and c.room_id = ${idIn(body, 'room_id')} and c.member_id = ${me.id}`);
  return { success: true };
});

post('/v1/messenger/msgs.php?action=typing', async ({ db, me, body }) => {
  await db.rows(sql`
    update chat_members set typing_at = now() where room_id = ${idIn(body, 'room_id')} and member_id = ${me.id}`);
  return { success: true };
});

post('/v1/messenger/msgs.php?action=send', async (call) => {
  const { db, me, body } = call;
  const room = await heldRoom(db, me.id, idIn(body, 'room_id'));
  const clientId = textIn(body, 'client_id', 40);
  let id = await sentBefore(db, me.id, clientId);
  if (!id) {
    checkMayWrite(room);
    const type = oneOfIn(body, 'type', ['text', 'image', 'video', 'voice', 'file'], 'text');
    const { text } = recordIn(body, messageFields);
    if (type === 'text' && !text) throw wrongField('text', emptyMessage);
    const file = type === 'text' ? {} : await sentFile(call, type);
    const answered = idIn(body, 'reply_to_id');
    const isThere =
      answered &&
      (await db.row(sql`select from chat_messages m where id = ${answered} and ${isInHistory(room, me.id)}`));
    id = await addMessage(db, room.id, me.id, {
      type,
      text,
      ...file,
      client_id: clientId,
      reply_to_id: isThere ? answered : 0,
      behind: listIn(body, 'behind', 50, (sent, field) => textIn(sent, field, 40)),
    });
    await db.rows(sql`update chat_members set typing_at = null where room_id = ${room.id} and member_id = ${me.id}`);
    await notifyOfMessage(call, room, id, listIn(body, 'mentions', 500, idIn));
  }
  const [data] = await readMessages(call, sql`select * from chat_messages where id = ${id}`);
  return { success: true, data };
});
