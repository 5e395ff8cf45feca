import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { startTestServer } from '../core/testServer';

const { database, signIn } = await startTestServer();
const [leader, ibo, trainee, stranger] = (await Promise.all(
  ['leader', 'ibo', 'trainee', 'leader2'].map((name) => signIn(`${name}@example.org`)),
)) as [Member, Member, Member, Member];
type Member = Awaited<ReturnType<typeof signIn>>;

const rooms = '/messenger/rooms.php';
const msgs = '/messenger/msgs.php';
const inRoom = async (member: Member, id: number): Promise<Row> =>
  (await member.get(`${rooms}?action=get&id=${id}`)).room;
const roomsOf = async (member: Member): Promise<Row[]> => (await member.get(`${rooms}?action=list`)).rooms;
const groupOf = async (member: Member): Promise<number> =>
  (await roomsOf(member)).find(({ title }) => title === 'ንስር ቡድን')?.id;
const chatOf = async (one: Member, other: Member): Promise<number> =>
  (await one.post(rooms, { action: 'open', peer_id: other.id })).room.id;
const say = async (member: Member, room: number, text: string, more: Row = {}): Promise<Row> =>
  (await member.post(msgs, { action: 'send', room_id: room, text, type: 'text', ...more })).data;

/** A phone with an open conversation, which asks for news as the app does. */
async function follow(member: Member, room: number) {
  const first = await member.get(`${msgs}?room_id=${room}`);
  const known = new Map<number, Row>(first.messages.map((message: Row) => [message.id, message]));
  let since = first.server_time;
  return {
    known,
    texts: () => [...known.values()].sort((one, other) => one.id - other.id).map(({ text }) => text),
    async sync() {
      const after = Math.max(0, ...known.keys());
      const news = await member.get(`${msgs}?action=sync&room_id=${room}&after_id=${after}&since=${since}`);
      since = news.server_time;
      for (const message of news.messages) known.set(message.id, message);
      for (const message of news.changed) if (known.has(message.id)) known.set(message.id, message);
      return news;
    },
  };
}

test('whoever follows a room misses nothing, however many write in the same instant', async () => {
  const room = await groupOf(leader);
  const phones = await Promise.all([leader, ibo, trainee].map((member) => follow(member, room)));
  const [first, second, third] = phones as [Phone, Phone, Phone];
  type Phone = (typeof phones)[number];
  let writing = true;
  const watching = (async () => {
    while (writing) await third.sync();
  })();
  const write = async (member: Member, phone: Phone, name: string) => {
    for (let n = 0; n < 25; n++) {
      // What a phone has written itself is known at once, with a number above what others wrote meanwhile.
      const sent = await say(member, room, `${name} ${n}`);
      phone.known.set(sent.id, sent);
      if (n % 3 === 0) await phone.sync();
    }
  };
  await Promise.all([write(leader, first, 'A'), write(ibo, second, 'B'), write(ibo, second, 'C')]);
  writing = false;
  await watching;
  for (const phone of phones) await phone.sync();
  const written = ['A', 'B', 'C'].flatMap((name) => Array.from({ length: 25 }, (_, n) => `${name} ${n}`));
  expect(third.texts().slice(-75).sort()).toEqual(written.sort());
  expect(first.texts()).toEqual(third.texts());
  expect(second.texts()).toEqual(third.texts());
  const quiet = await third.sync();
  expect([quiet.messages, quiet.changed]).toEqual([[], []]);
});

test('a message that is sent again is stored once, also when both arrive at the same time', async () => {
  const room = await chatOf(leader, ibo);
  const phone = await follow(ibo, room);
  const again = () => say(leader, room, 'እንደምን አደሩ?', { client_id: '17300000000000001234' });
  const sent = await Promise.all([again(), again(), again()]);
  sent.push(await again());
  expect(new Set(sent.map(({ id }) => id)).size).toBe(1);
  expect(sent[0]).toMatchObject({ client_id: '17300000000000001234', sender_id: leader.id });
  const { messages } = await phone.sync();
  expect(messages).toHaveLength(1);
  expect(messages[0].client_id).toBeUndefined();
});

test('a cleared history and a removed chat are gone for the one who did it, and stay so', async () => {
  const room = await chatOf(leader, ibo);
  await say(ibo, room, 'old');
  const [mine, theirs] = [await follow(leader, room), await follow(ibo, room)];
  await leader.post(rooms, { action: 'clear', id: room, value: true });
  mine.known.clear();
  await mine.sync();
  expect(mine.texts()).toEqual([]);
  expect((await leader.get(`${msgs}?room_id=${room}`)).messages).toEqual([]);
  expect(await inRoom(leader, room)).toMatchObject({ last_text: '', unread: 0 });
  expect((await follow(ibo, room)).texts()).toEqual(theirs.texts());

  await leader.post(rooms, { action: 'delete', id: room, value: true });
  expect((await roomsOf(leader)).some(({ id }) => id === room)).toBe(false);
  await say(ibo, room, 'new');
  await mine.sync();
  expect(mine.texts()).toEqual(['new']);
  expect((await roomsOf(leader)).find(({ id }) => id === room)).toMatchObject({ last_text: 'new', unread: 1 });
});

test('the list tells what each chat holds, and who has read it', async () => {
  const room = await chatOf(ibo, trainee);
  const { id } = await say(ibo, room, 'Akkam?');
  expect(await inRoom(trainee, room)).toMatchObject({ title: 'ዳዊት አለሙ', type: 'dm', unread: 1, online: true });
  expect((await trainee.get(`${rooms}?action=unread_total`)).unread_total).toBe(
    (await roomsOf(trainee)).reduce((sum, { unread }) => sum + unread, 0),
  );
  await trainee.post(msgs, { action: 'typing', room_id: room });
  await trainee.post(msgs, { action: 'read', room_id: room, last_id: id + 1000 });
  expect(await inRoom(ibo, room)).toMatchObject({ peer_read_id: id, typing: true, last_mine: true, last_id: id });
  expect(await inRoom(trainee, room)).toMatchObject({ unread: 0, typing: false });
  for (const [action, flag] of [
    ['pin', 'pinned'],
    ['mute', 'muted'],
    ['archive', 'archived'],
  ]) {
    await ibo.post(rooms, { action, id: room, value: true });
    expect(await inRoom(ibo, room)).toMatchObject({ [flag as string]: true });
  }
  const archived = await ibo.get(`${rooms}?action=list&archived=1&search=chaltu`);
  expect([archived.rooms.map((found: Row) => found.id), archived.archived_count]).toEqual([[room], 1]);
  expect(await inRoom(trainee, room)).toMatchObject({ pinned: false, muted: false, archived: false });
});

test('strangers neither read nor write nor learn that a room is there', async () => {
  const room = await groupOf(leader);
  const calls = [
    stranger.get(`${rooms}?action=get&id=${room}`),
    stranger.get(`${msgs}?room_id=${room}`),
    stranger.get(`${msgs}?action=sync&room_id=${room}&after_id=0`),
    stranger.post(msgs, { action: 'send', room_id: room, text: 'Hi', type: 'text' }),
    stranger.post(rooms, { action: 'clear', id: room, value: true }),
  ];
  expect((await Promise.all(calls)).map(({ status }) => status)).toEqual(calls.map(() => 404));
  expect((await stranger.post(rooms, { action: 'open', peer_id: ibo.id })).status).toBe(403);
  expect(await database.rows(sql`select 1 from chat_members where member_id = ${stranger.id}`)).toEqual([]);
});
