/*
 * Handles what members do with messages that already stand in a chat. Each call first finds the
 * message through `messageFor` or `heldMessage`, or the room through `roomOf`, so that a member
 * reaches only what they may see, and then checks the message's type, sender or room. Changes that
 * others must see are made while the room is held and end with `noteChange`, which gives the
 * message a new `change_id`. Saving is a member's own mark and needs neither. Lists go through
 * `readMessages`, which sorts by id, so any other order is restored afterwards.
 */
import { messageFields } from '../../common/messenger/message';
import { changesOn } from '../core/changes';
import { flagIn, idIn, listIn, recordIn, textIn, wrongField } from '../core/fields';
import { get, post, Refusal } from '../core/http';
import { postSwitch } from '../core/late';
import { hasText } from '../core/search';
import { sql } from '../core/sql';
import { dropMedia } from './media';
import {
  addMessage,
  emptyMessage,
  heldMessage,
  isInHistory,
  messageFor,
  noteChange,
  readMessages,
  sentBefore,
} from './messages';
import { notifyOfMessage } from './notices';
import { checkMayAnswer, checkMayWrite, isManager, lockOf, newestFirst, type Room, roomOf, roomsOf } from './rules';

const words = {
  notYours: {
    am: 'ይህን ማድረግ የሚችሉት በራስዎ መልእክት ብቻ ነው።',
    en: 'You can only do this with your own messages.',
    om: 'Kana gochuu kan dandeessu ergaa kee irratti qofa.',
    ti: 'ነዚ ክትገብሩ እትኽእሉ ኣብ ናይ ገዛእ ርእስኹም መልእኽቲ ጥራይ እዩ።',
  },
  notThis: {
    am: 'በዚህ መልእክት ይህን ማድረግ አይቻልም።',
    en: 'This cannot be done with this message.',
    om: "Ergaa kanaan kana gochuun hin danda'amu.",
    ti: 'በዚ መልእኽቲ ነዚ ምግባር ኣይከኣልን እዩ።',
  },
};

post('/v1/messenger/msgs.php?action=edit', async ({ db, me, body }) => {
  // The room stays held until the call is done, because `noteChange` takes its number in a held
  // room.
  const { room, message } = await heldMessage(db, me.id, idIn(body, 'id'));
  if (message.sender_id !== me.id) throw new Refusal(403, words.notYours);
  // The `text` of an image is its caption, so that can be edited too. Unlike deletion for
  // everyone, editing is closed even to managers.
  if (!['text', 'image'].includes(message.type)) throw new Refusal(400, words.notThis);
  checkMayWrite(room);
  const { text } = recordIn(changesOn(message, body, messageFields), messageFields);
  if (!text) throw wrongField('text', emptyMessage);
  await db.rows(sql`update chat_messages set text = ${text}, edited = true where id = ${message.id}`);
  await noteChange(db, message);
  return { success: true };
});

/**
 * For everyone only its place remains; for oneself it is as if it had never been. A phone that was never told whether its
 * message has arrived names it by the `client_id`, also when its chat was cleared meanwhile.
 */
post('/v1/messenger/msgs.php?action=delete', async (call) => {
  const { db, me, body } = call;
  const clientId = textIn(body, 'client_id', 40);
  // A `client_id` wins over `id`. One that was never stored gives 0, and the next line then
  // reports success, as there is nothing to remove.
  const id = clientId ? ((await sentBefore(db, me.id, clientId)) ?? 0) : idIn(body, 'id');
  if (clientId && !id) return { success: true };
  const { room, message } = await heldMessage(db, me.id, id, clientId !== '');
  // Hiding also clears `saved_at`, since `messageFor` would otherwise still find the message
  // through its saved mark.
  if (!flagIn(body, 'for_all'))
    await db.rows(sql`
      insert into chat_marks (member_id, message_id, hidden) values (${me.id}, ${message.id}, true)
      on conflict (member_id, message_id) do update set hidden = true, saved_at = null`);
  else {
    if (message.type === 'system') throw new Refusal(400, words.notThis);
    // A manager of the room may remove other members' messages for everyone; others only their
    // own.
    if (message.sender_id !== me.id && !isManager(room)) throw new Refusal(403, words.notYours);
    // The row keeps its id, sender and `client_id`, so its place remains and `sentBefore` still
    // recognises the same message if it is sent again.
    await db.rows(sql`
      update chat_messages set type = 'deleted', text = '', media = null, file_name = '', file_size = 0, duration = 0,
        detail = null, reply_to_id = null, edited = false, forwarded = false
      where id = ${message.id}`);
    await db.rows(sql`delete from chat_reactions where message_id = ${message.id}`);
    await db.rows(sql`delete from chat_votes where message_id = ${message.id}`);
    // Bookmarks of all members go, or the emptied message would stay in their saved lists. Their
    // `hidden` marks are left as they are.
    await db.rows(sql`update chat_marks set saved_at = null where message_id = ${message.id}`);
    await db.rows(sql`update chat_rooms set pinned_id = null where id = ${room.id} and pinned_id = ${message.id}`);
    // This must follow the update: `dropMedia` spares a path that some message still holds, and
    // until then this one did. `message.media` is the path read before the update.
    await dropMedia(call, [message.media]);
  }
  await noteChange(db, message);
  return { success: true };
});

/**
 * There must be an emoji sign, and the whole text must be one visible character: 👍🏽 passes
 * although it is two code points, while 👍👍 and a plain 5 do not.
 */
const isEmoji = (text: string) =>
  /\p{Extended_Pictographic}|\p{RI}|\u20e3/u.test(text) && [...new Intl.Segmenter().segment(text)].length === 1;

/**
 * An emoji takes the place of the one that the member has given; with `value` false it is taken back. Apps that don't say
 * which mean the other of both.
 */
postSwitch('/v1/messenger/msgs.php?action=react', async (call) => {
  const { db, me, body } = call;
  const { room, message } = await heldMessage(db, me.id, idIn(body, 'id'));
  checkMayAnswer(room);
  const emoji = textIn(body, 'emoji', 40);
  if (['system', 'deleted'].includes(message.type) || !isEmoji(emoji)) throw new Refusal(400, words.notThis);
  const own = sql`message_id = ${message.id} and member_id = ${me.id}`;
  const before = await db.row(sql`select emoji from chat_reactions where ${own}`);
  // Without `value`, a member who has given 👍 takes it back by sending 👍, and changes it by
  // sending ❤️.
  const isGiven = 'value' in body ? flagIn(body, 'value') : before?.emoji !== emoji;
  // When giving, whatever stood there goes. When taking back, only the named emoji goes, so taking
  // back 👍 leaves a ❤️ that has replaced it.
  await db.rows(sql`delete from chat_reactions where ${own} and (${isGiven} or emoji = ${emoji})`);
  if (isGiven)
    await db.rows(sql`
      insert into chat_reactions (message_id, member_id, emoji) values (${message.id}, ${me.id}, ${emoji})`);
  await noteChange(db, message);
  const [changed] = await readMessages(call, sql`select * from chat_messages where id = ${message.id}`);
  return { success: true, reactions: changed?.reactions ?? [] };
});

postSwitch('/v1/messenger/msgs.php?action=save', async ({ db, me, body }) => {
  const { message } = await messageFor(db, me.id, idIn(body, 'id'));
  if (['system', 'deleted'].includes(message.type)) throw new Refusal(400, words.notThis);
  // Apps that don't say which mean the other of both.
  const value = 'value' in body ? flagIn(body, 'value') : null;
  // A null `value` is settled inside the statement: saved if `saved_at` was null, otherwise not.
  // Saving again keeps the first time, so the message doesn't move up in the saved list. The row
  // may already exist because the message was hidden.
  const mark = await db.row(sql`
    insert into chat_marks as k (member_id, message_id, saved_at)
    values (${me.id}, ${message.id}, case when ${value ?? true} then now() end)
    on conflict (member_id, message_id) do update set saved_at =
      case when coalesce(${value}::boolean, k.saved_at is null) then coalesce(k.saved_at, now()) end
    returning saved_at`);
  return { success: true, saved: Boolean(mark?.saved_at) };
});

/** What was saved last comes first. */
get('/v1/messenger/msgs.php?action=saved', async (call) => {
  const { db, me } = call;
  const saved = await db.rows(sql`
    select message_id, room_id from chat_marks k join chat_messages m on m.id = k.message_id
    where k.member_id = ${me.id} and saved_at is not null order by saved_at desc limit 500`);
  const rooms = await db.rows<Room>(roomsOf(me.id, sql`r.id = any(${saved.map(({ room_id }) => room_id)}::int[])`));
  const places = new Map(rooms.map((room) => [room.id, room]));
  const found = await readMessages(
    call,
    sql`select * from chat_messages where id = any(${saved.map(({ message_id }) => message_id)}::int[])`,
  );
  // `readMessages` returns them by id; looking them up here lets the answer follow `saved`, the
  // latest saved first.
  const messages = new Map(found.map((message) => [message.id, message]));
  return {
    success: true,
    messages: saved.flatMap(({ message_id, room_id }) => {
      const room = places.get(room_id);
      // Messages in rooms that `roomsOf` does not return for this member are left out.
      if (!room) return [];
      // Its conversation no longer shows it.
      const cleared = message_id <= room.cleared_id;
      return { ...messages.get(message_id), room_title: room.title, cleared };
    }),
  };
});

/** The newest first. */
get('/v1/messenger/msgs.php?action=search', async (call) => {
  const { db, me, query } = call;
  const room = await roomOf(db, me.id, idIn(query, 'room_id'));
  const asked = textIn(query, 'q', 200);
  // Fewer than two characters find nothing, and no search is run.
  if (asked.length < 2) return { success: true, results: [] };
  const found = await readMessages(
    call,
    sql`select m.* from chat_messages m
      where ${isInHistory(room, me.id)} and type not in ('system', 'deleted')
        and ${hasText(sql`text || ' ' || file_name`, asked)}
      ${newestFirst} limit 100`,
  );
  // The query picks the newest 100 matches, but `readMessages` hands them over oldest first.
  return { success: true, results: found.reverse() };
});

get('/v1/messenger/msgs.php?action=seen', async ({ db, me, query }) => {
  const { room, message } = await messageFor(db, me.id, idIn(query, 'id'));
  if (message.sender_id !== me.id) throw new Refusal(403, words.notYours);
  // A message put in a kept place has an id lower than the number it came with. With id 50 and
  // `came_id` 70, a member who has read up to 60 has not seen it yet.
  const users = await db.rows(sql`
    select m.full_name as name, coalesce(m.profile_photo, '') as photo from chat_members c join members m on m.id = c.member_id
    where c.room_id = ${room.id} and c.read_id >= ${message.came_id ?? message.id} and m.id <> ${me.id} order by m.full_name`);
  return { success: true, users };
});

/**
 * Tells how many chats it has reached: those where this member cannot write are left out. What comes again, because its answer
 * was lost, reaches only those that don't have it yet.
 */
post('/v1/messenger/msgs.php?action=forward', async (call) => {
  const { db, me, body } = call;
  const id = idIn(body, 'id');
  const wanted = listIn(body, 'room_ids', 10, idIn);
  // Its own room as well: a message that is being deleted goes nowhere any more.
  await db.rows(sql`
    select from chat_rooms where id = any(${wanted}::int[] || (select room_id from chat_messages where id = ${id}))
    order by id for update`);
  // Read only after the rooms are locked, so a deletion that finished meanwhile shows as type
  // `deleted` and is refused below.
  const { message } = await messageFor(db, me.id, id);
  if (['poll', 'system', 'deleted'].includes(message.type)) throw new Refusal(400, words.notThis);
  const rooms = await db.rows<Room>(roomsOf(me.id, sql`r.id = any(${wanted}::int[])`));
  const open = rooms.filter((room) => !lockOf(room));
  const { type, text, media, file_name, file_size, duration } = message;
  const forwarding = textIn(body, 'client_id', 32);
  for (const room of open) {
    // `sentBefore` looks by sender and `client_id` without the room, so each copy needs its own:
    // `abc` sent to rooms 7 and 9 becomes `abc7` and `abc9`. Without a `client_id` it stays empty,
    // and a repeated call adds new copies.
    const client_id = forwarding && `${forwarding}${room.id}`;
    if (await sentBefore(db, me.id, client_id)) continue;
    // The copy shares the path of the file, and carries no reply or `detail`.
    const id = await addMessage(db, room.id, me.id, {
      ...{ client_id, type, text, media, file_name, file_size, duration },
      forwarded: true,
    });
    await notifyOfMessage(call, room, id);
  }
  // Rooms skipped because they already had the message count too, so a repeated call doesn't
  // report fewer for that reason.
  return { success: true, sent: open.length };
});
