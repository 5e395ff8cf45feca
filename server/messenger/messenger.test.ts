import { expect, test } from 'vitest';
import type { Row } from '../core/database';
import { sql } from '../core/sql';
import { startPushService } from '../core/testPhones';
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

test('what was overtaken by several stands above them all once it is there', async () => {
  const room = await chatOf(leader, ibo);
  await say(leader, room, 'text', { client_id: 'text', behind: ['film', 'photo'] });
  await say(leader, room, 'photo', { client_id: 'photo', behind: ['film'] });
  await say(leader, room, 'film', { client_id: 'film' });
  expect((await follow(ibo, room)).texts().slice(-3)).toEqual(['film', 'photo', 'text']);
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

  // What comes while the phone has no network is not in what its member deletes.
  const { last_id } = await inRoom(leader, room);
  const { id } = await say(ibo, room, 'newest');
  await leader.post(rooms, { action: 'delete', id: room, last_id });
  expect((await follow(leader, room)).texts()).toEqual(['newest']);
  expect(await inRoom(leader, room)).toMatchObject({ last_text: 'newest', unread: 1 });
  // What the member has taken away before does not hold up the chat.
  await leader.post(msgs, { action: 'delete', id });
  await leader.post(rooms, { action: 'delete', id: room, last_id });
  expect((await roomsOf(leader)).some(({ id }) => id === room)).toBe(false);

  // What was waiting in the chat may have arrived just before.
  await say(leader, room, 'unheard', { client_id: 'unheard' });
  await leader.post(rooms, { action: 'clear', id: room });
  await leader.post(msgs, { action: 'delete', client_id: 'unheard', for_all: true });
  expect((await follow(ibo, room)).texts()).not.toContain('unheard');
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
  const badge = async () => (await trainee.get(`${rooms}?action=unread_total`)).unread_total;
  const before = await badge();
  await say(ibo, room, 'Jirtaa?');
  expect(await badge()).toBe(before + 1);
  const archive = async () => (await trainee.get(`${rooms}?action=list`)).archived_unread;
  for (const [action, unread] of [
    ['mute', 0],
    ['archive', 1],
  ]) {
    await trainee.post(rooms, { action, id: room, value: true });
    expect([await badge(), await archive()]).toEqual([before, unread]);
    await trainee.post(rooms, { action, id: room, value: false });
  }
  for (const [action, flag] of [
    ['pin', 'pinned'],
    ['mute', 'muted'],
    ['archive', 'archived'],
  ]) {
    await ibo.post(rooms, { action, id: room, value: true });
    expect(await inRoom(ibo, room)).toMatchObject({ [flag as string]: true });
  }
  for (const where of ['&archived=1', '']) {
    const found = await ibo.get(`${rooms}?action=list${where}&search=chaltu`);
    expect([found.rooms.map(({ id }: Row) => id), found.archived_count]).toEqual([[room], 1]);
  }
  expect((await roomsOf(ibo)).map(({ id }) => id)).not.toContain(room);
  expect(await inRoom(trainee, room)).toMatchObject({ pinned: false, muted: false, archived: false });
});

test('a new message reaches the phones of the others, without its words, unless they have muted the chat', async () => {
  const { phone } = await startPushService();
  const [room, group] = [await chatOf(leader, ibo), await groupOf(leader)];
  const phones = { leader: phone('/leader'), ibo: phone('/ibo') };
  await leader.post('/notifications/register_token.php', { token: phones.leader.token });
  await ibo.post('/notifications/register_token.php', { token: phones.ibo.token });
  const first = await say(leader, room, 'Secret');
  await ibo.post(rooms, { action: 'mute', id: room, value: true });
  await say(leader, room, 'Quiet');
  const second = await say(leader, group, '@ዳዊት አለሙ', { mentions: [ibo.id] });
  const common = { to: ibo.id, type: 'chat', link_type: 'chat', body: '' };
  await expect
    .poll(() => phones.ibo.read().sort((one, other) => one.msg_id - other.msg_id))
    .toEqual([
      { ...common, link_id: room, msg_id: first.id, title: '💬 ሰላማዊት ተስፋዬ' },
      { ...common, link_id: group, msg_id: second.id, title: '💬 ሰላማዊት ተስፋዬ mentioned you · ንስር ቡድን' },
    ]);
  expect(phones.leader.read()).toEqual([]);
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
  expect(
    await database.rows(sql`select from chat_members where room_id = ${room} and member_id = ${stranger.id}`),
  ).toEqual([]);
});

test('what happens to a message reaches everybody who follows the room', async () => {
  const room = await groupOf(leader);
  const phone = await follow(trainee, room);
  const { id } = await say(leader, room, 'ነገ ስንት ሰዓት?');
  const answer = await say(ibo, room, '3:00', { reply_to_id: id });
  expect(answer.reply_to).toMatchObject({ id, sender_id: leader.id, text: 'ነገ ስንት ሰዓት?' });
  await phone.sync();

  await leader.post(msgs, { action: 'edit', id, text: 'ነገ በስንት ሰዓት?' });
  await ibo.post(msgs, { action: 'react', id, emoji: '👍' });
  await trainee.post(msgs, { action: 'react', id, emoji: '❤️' });
  expect((await trainee.post(msgs, { action: 'react', id, emoji: '👍' })).reactions).toEqual([
    { e: '👍', n: 2, mine: true },
  ]);
  await phone.sync();
  expect(phone.known.get(id)).toMatchObject({ text: 'ነገ በስንት ሰዓት?', edited: true, reactions: [{ e: '👍', n: 2 }] });
  expect((await trainee.post(msgs, { action: 'react', id, emoji: '👍' })).reactions).toMatchObject([{ n: 1 }]);
  for (const emoji of ['ok', '👍👍', ''])
    expect((await ibo.post(msgs, { action: 'react', id, emoji })).status).toBe(400);

  await trainee.post(msgs, { action: 'read', room_id: room, last_id: id });
  expect((await leader.get(`${msgs}?action=seen&id=${id}`)).users).toMatchObject([{ name: 'Chaltu Bekele' }]);

  await trainee.post(msgs, { action: 'save', id });
  await leader.post(msgs, { action: 'delete', id, for_all: true });
  await phone.sync();
  expect(phone.known.get(id)).toEqual({
    ...{ id, room_id: room, sender_id: leader.id, sender_name: 'ሰላማዊት ተስፋዬ', type: 'deleted', text: '' },
    created_at: expect.any(String),
  });
  expect((await trainee.get(`${msgs}?action=saved`)).messages.some((saved: Row) => saved.id === id)).toBe(false);
});

test('a message deleted for oneself is gone on all own phones, and for nobody else', async () => {
  const room = await chatOf(leader, trainee);
  const { id } = await say(leader, room, 'Barsiisaa');
  const [phone, other] = [await follow(trainee, room), await follow(trainee, room)];
  await trainee.post(msgs, { action: 'delete', id, for_all: false });
  for (const each of [phone, other]) expect((await each.sync()).removed).toEqual([id]);
  await leader.post(msgs, { action: 'react', id, emoji: '🔥' });
  expect((await phone.sync()).changed).toEqual([]);
  expect((await trainee.get(`${msgs}?action=search&room_id=${room}&q=BARSIIS`)).results).toEqual([]);
  expect((await trainee.post(msgs, { action: 'save', id })).status).toBe(404);
  expect((await leader.get(`${msgs}?action=search&room_id=${room}&q=BARSIIS`)).results).toMatchObject([{ id }]);
});

test('a poll counts members and lets them change their mind', async () => {
  const room = await groupOf(leader);
  const ask = (options: string[], multi = false) =>
    leader.post(msgs, { action: 'poll_create', room_id: room, question: 'መቼ እንገናኝ?', options, multi });
  expect((await ask(['ቅዳሜ', ' '])).status).toBe(400);
  const { id, poll } = (await ask(['ቅዳሜ', 'እሁድ', 'ሰኞ'])).data;
  expect(poll.options.map(({ t }: Row) => t)).toEqual(['ቅዳሜ', 'እሁድ', 'ሰኞ']);
  const vote = (member: Member, options: number[], message = id) =>
    member.post(msgs, { action: 'poll_vote', id: message, options });
  await vote(ibo, [0]);
  await vote(ibo, [1]);
  expect((await vote(trainee, [1])).poll).toEqual({
    ...{ multi: false, closed: false, voters: 2 },
    options: [
      { t: 'ቅዳሜ', n: 0, mine: false },
      { t: 'እሁድ', n: 2, mine: true },
      { t: 'ሰኞ', n: 0, mine: false },
    ],
  });
  expect((await vote(ibo, [])).poll).toMatchObject({ voters: 1 });
  for (const wrong of [[0, 1], [3], [-1]]) expect((await vote(ibo, wrong)).status).toBe(400);
  const several = (await ask(['A', 'B'], true)).data.id;
  expect((await vote(ibo, [0, 1], several)).poll).toMatchObject({ voters: 1, options: [{ n: 1 }, { n: 1 }] });
});

test('a saved message is kept apart, in the order of saving; forwarding reaches the chats where one may write', async () => {
  const [group, direct] = [await groupOf(leader), await chatOf(leader, ibo)];
  const first = await say(ibo, direct, 'first');
  const second = await say(ibo, group, 'second');
  for (const { id } of [second, first]) expect((await leader.post(msgs, { action: 'save', id })).saved).toBe(true);
  await leader.post(rooms, { action: 'clear', id: direct, value: true });
  const saved = async () => (await leader.get(`${msgs}?action=saved`)).messages.slice(0, 2);
  expect(await saved()).toMatchObject([
    { id: first.id, text: 'first', room_title: 'ዳዊት አለሙ', saved: true, cleared: true },
    { id: second.id, room_title: 'ንስር ቡድን', cleared: false },
  ]);
  expect((await leader.post(msgs, { action: 'save', id: first.id })).saved).toBe(false);
  expect((await saved())[0]).toMatchObject({ id: second.id });

  const strange = await chatOf(stranger, await signIn('admin@example.org'));
  const answer = await leader.post(msgs, {
    action: 'forward',
    id: second.id,
    room_ids: [group, direct, direct, strange],
  });
  expect(answer.sent).toBe(2);
  // The answer was lost: the same forwarding, for which other chats are chosen, reaches each once.
  const again = { action: 'forward', id: second.id, client_id: 'f'.repeat(32) };
  for (const room_ids of [[direct], [group, direct]]) await leader.post(msgs, { ...again, room_ids });
  const texts = (await ibo.get(`${msgs}?room_id=${direct}`)).messages.map(({ text }: Row) => text);
  expect(texts.slice(-3)).toEqual(['first', 'second', 'second']);
  expect((await ibo.get(`${msgs}?room_id=${direct}`)).messages.at(-1)).toMatchObject({
    ...{ text: 'second', forwarded: true, sender_id: leader.id },
  });
});

test('nobody changes what is not theirs', async () => {
  const room = await groupOf(leader);
  const { id } = await say(leader, room, 'mine');
  const theirs = (await say(ibo, room, 'theirs')).id;
  const refused = async (member: Member, status: number, ...bodies: Row[]) => {
    for (const body of bodies) expect([body, (await member.post(msgs, body)).status]).toEqual([body, status]);
  };
  await refused(trainee, 403, { action: 'edit', id, text: 'x' }, { action: 'delete', id, for_all: true });
  expect((await trainee.get(`${msgs}?action=seen&id=${id}`)).status).toBe(403);
  await refused(
    ...([stranger, 404] as const),
    ...[
      { action: 'edit', id, text: 'x' },
      { action: 'delete', id },
      { action: 'react', id, emoji: '👍' },
    ],
    ...[
      { action: 'save', id },
      { action: 'forward', id, room_ids: [room] },
      { action: 'poll_vote', id, options: [0] },
    ],
  );
  // Whoever looks after the group may take away what others wrote.
  expect((await leader.post(msgs, { action: 'delete', id: theirs, for_all: true })).success).toBe(true);
});
