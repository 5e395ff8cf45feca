import { expect, test, vi } from 'vitest';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { type ChatMessage, type ChatRoom, parseChatMessage } from '../chatRecords';
import { knownPage } from '../lastSeen';
import { clearRoom, createChatPoll, deleteMessage, fetchMessages, fetchRoom, openDirectRoom } from '../messengerApi';
import { outbox } from '../outbox';
import { ChatRoomScreenState } from './ChatRoomScreen.state';
import { entriesOf } from './messageActions';

const server = await startTestServer();
apiClient.base = `${server.address}/api`;
const ibo = await server.signIn('ibo@example.org');
await login('leader@example.org', 'demo1234');
const msgs = '/messenger/msgs.php';
const chat = await openDirectRoom(ibo.id);
const hear = (text: string) =>
  ibo.post(msgs, { action: 'send', room_id: chat.id, type: 'text', text }).then(({ data }) => data.id as number);

async function open(room: ChatRoom = chat, messageId?: number) {
  const page = new Page({ room, ...(messageId && { messageId }) });
  const state = createState(ChatRoomScreenState, page);
  await state.start();
  return state;
}
const texts = (state: ChatRoomScreenState) => state.shownMessages.map(({ text }) => text);
const last = (state: ChatRoomScreenState) => state.messages.at(-1) as ChatMessage;

test('what both write stands once in each conversation, in the order of the server, also when a poll is overtaken', async () => {
  const state = await open();
  // The other one's message is stored first; the own one is known first.
  await hear('first');
  outbox.send({ room: chat, text: 'second' });
  await expect.poll(() => last(state).text).toBe('second');
  await state.syncTick();
  await expect.poll(() => texts(state).slice(-2)).toEqual(['first', 'second']);
  await state.syncTick();
  expect(texts(state).filter((text) => text === 'second')).toHaveLength(1);

  expect(state.readersOf(last(state).id)).toBe(0);
  await ibo.post(msgs, { action: 'read', room_id: chat.id, last_id: last(state).id });
  await state.syncTick();
  expect(state.readersOf(last(state).id)).toBe(1);
  state.page.closed();

  // It opens with that, before the server has answered, and what a phone can't store would be lost with the app.
  expect(structuredClone(knownPage(chat.id))?.messages).toEqual(state.messages);
  const again = createState(ChatRoomScreenState, new Page({ room: chat }));
  const started = again.start();
  expect(texts(again)).toEqual(texts(state));
  await started;
  again.page.closed();
});

test('a text that overtakes a photo stays below it on both phones, and the photo still counts as news', async () => {
  const state = await open();
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation((url, request) =>
    String(url).includes('media.php') ? Promise.reject(new TypeError('No connection')) : fetch(url, request),
  );
  outbox.send({ room: chat, type: 'file', text: 'the plan', file: new File(['Sunday'], 'plan.txt') });
  outbox.send({ room: chat, text: 'read it' });
  await expect.poll(() => last(state).text).toBe('read it');
  expect(texts(state).slice(-2)).toEqual(['the plan', 'read it']);
  const theirs = () => ibo.get(`${msgs}?room_id=${chat.id}`);
  const unread = async () => (await ibo.get(`/messenger/rooms.php?action=get&id=${chat.id}`)).room.unread;
  const before = await theirs();
  await ibo.post(msgs, { action: 'read', room_id: chat.id, last_id: last(state).id });
  expect(await unread()).toBe(0);
  await expect.poll(() => outbox.messagesOf(chat)[0]?.failed).toBe(true);

  vi.restoreAllMocks();
  outbox.retry(outbox.messagesOf(chat)[0]?.client_id ?? '');
  await expect.poll(() => outbox.messagesOf(chat)).toEqual([]);
  expect(texts(state).slice(-2)).toEqual(['the plan', 'read it']);
  const { messages } = await theirs();
  expect(messages.slice(-2).map(({ text }: ChatMessage) => text)).toEqual(['the plan', 'read it']);
  const photo = messages.at(-2);
  const sync = `${msgs}?action=sync&room_id=${chat.id}&since=${before.server_time}`;
  expect((await ibo.get(sync)).changed).toMatchObject([{ id: photo.id }]);
  expect([await unread(), state.readersOf(photo.came_id)]).toEqual([1, 0]);
  await ibo.post(msgs, { action: 'read', room_id: chat.id, last_id: photo.came_id });
  expect(await unread()).toBe(0);
  state.page.closed();
});

test('an emoji is there at once, outlives a poll that was asked before, and goes again when the server refuses it', async () => {
  const state = await open();
  await hear('well done');
  await state.syncTick();
  const emojis = () => last(state).reactions.map(({ e, n, mine }) => `${e}${n}${mine ? ' mine' : ''}`);
  await ibo.post(msgs, { action: 'react', id: last(state).id, emoji: '❤️' });

  const { fetch } = globalThis;
  let arrive = () => {};
  const late = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    const answer = await fetch(url, request);
    if (String(url).includes('action=sync')) await late;
    return answer;
  });
  const poll = state.syncTick();
  await vi.waitFor(() => expect(globalThis.fetch).toHaveBeenCalled());
  const reacting = state.toggleReaction(last(state), '👍');
  expect(emojis()).toEqual(['👍1 mine']);
  await reacting;
  arrive();
  await poll;
  expect(emojis()).toEqual(['❤️1', '👍1 mine']);
  vi.restoreAllMocks();

  await state.toggleReaction(last(state), 'not an emoji');
  expect(emojis()).toEqual(['❤️1', '👍1 mine']);
  expect(snack.message).toContain('⚠️');
  state.page.closed();
});

test('a vote is there at once, and stays after a double tap', async () => {
  await createChatPoll({ room_id: chat.id, question: 'Where?', options: ['Adama', 'Hawassa'] });
  const state = await open();
  const votes = () => last(state).poll?.options.map(({ n, mine }) => `${n}${mine ? ' mine' : ''}`);
  for (const [index, then] of [
    ['1 mine', '0'],
    ['0', '1 mine'],
  ].entries()) {
    const taps = [0, 0].map(() => state.votePollOption(last(state), index));
    expect(votes()).toEqual(then);
    await Promise.all(taps);
    expect(votes()).toEqual(then);
  }

  // Of two votes the last one counts, though the first takes longer to get through; what fails is as it was.
  const { fetch } = globalThis;
  const sending = vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...request) => {
    await new Promise((resolve) => setTimeout(resolve, 300));
    return fetch(...request);
  });
  await Promise.all([0, 1].map((index) => state.votePollOption(last(state), index)));
  const stored = (await fetchMessages(chat.id)).messages.at(-1)?.poll?.options.map(({ mine }) => mine);
  expect([votes(), stored]).toEqual([
    ['0', '1 mine'],
    [false, true],
  ]);
  sending.mockImplementation(async () => Response.json({ success: false, message: 'no' }, { status: 400 }));
  await Promise.all([0, 1].map((index) => state.votePollOption(last(state), index)));
  expect(votes()).toEqual(['0', '1 mine']);
  sending.mockRestore();
  state.page.closed();
});

test('a message from long ago is found and glows; a cleared history stays away', async () => {
  const old = await hear('long ago');
  await server.database.rows(sql`
    insert into chat_messages (room_id, sender_id, text) select ${chat.id}, ${ibo.id}, 'line ' || n from generate_series(1, 1200) n`);
  const state = await open(chat, old);
  expect(state.highlightedId).toBe(old);
  expect(state.place).toEqual({ messageId: old });
  const ids = state.messages.map(({ id }) => id);
  expect(ids).toEqual([...new Set(ids)].sort((one, other) => one - other));

  await clearRoom(chat.id, 'clear', last(state).id);
  state.dropMessages([], last(state).id);
  await hear('new');
  await state.syncTick();
  expect(texts(state)).toEqual(['new']);
  expect(await state.loadOlderMessages()).toBe(false);
  // One that was saved, or is quoted: nobody is sent up to look for it.
  await state.jumpToMessage(old);
  expect(snack.message).toBe('ይህ መልእክት አልተገኘም።');
  state.page.closed();
});

test('an open conversation follows what is done elsewhere: pinned, deleted, cleared, a new role, and the member removed', async () => {
  const groups = '/messenger/groups.php';
  const { group } = await ibo.post(groups, {
    action: 'create',
    title: 'Sunday',
    member_ids: [apiClient.currentUser?.id],
  });
  const state = await open((await fetchRoom(group.id)) as ChatRoom);
  const say = (text: string) => ibo.post(msgs, { action: 'send', room_id: group.id, text });
  const [one] = [await say('one'), await say('two')];
  await ibo.post(groups, { action: 'pin', id: group.id, message_id: one.data.id });
  await state.syncTick();
  await expect.poll(() => state.pinned?.text).toBe('one');
  await ibo.post(groups, { action: 'pin', id: group.id, message_id: 0 });
  await state.syncTick();
  await expect.poll(() => state.pinned).toBeUndefined();

  await ibo.post(groups, { action: 'set_role', id: group.id, user_id: state.me, role: 'admin' });
  await state.syncTick();
  await expect.poll(() => state.room.my_role).toBe('admin');

  await ibo.post('/messenger/voice.php', { action: 'start', room_id: group.id });
  await state.syncTick();
  await expect.poll(() => state.voice.active).toBe(true);

  const three = await say('three');
  await state.syncTick();
  state.startReply(last(state));
  await ibo.post(msgs, { action: 'delete', id: three.data.id, for_all: true });
  await state.syncTick();
  expect(state.replyTo).toBeUndefined();

  const written = () => state.messages.filter(({ type }) => type === 'text').map(({ text }) => text);
  await deleteMessage(one.data.id, false);
  await state.syncTick();
  await expect.poll(written).toEqual(['two']);
  await clearRoom(group.id, 'clear', last(state).id);
  await state.syncTick();
  await expect.poll(() => state.messages).toEqual([]);

  await ibo.post(groups, { action: 'remove', id: group.id, user_id: state.me });
  expect(state.canSend).toBe(true);
  await state.syncTick();
  expect(state.canSend).toBe(false);
  state.page.closed();
});

test('after a long absence nothing is missing, and nobody reads in an answer what was deleted for all', async () => {
  const state = await open();
  const first = await hear('a secret');
  await ibo.post(msgs, { action: 'send', room_id: chat.id, text: 'an answer', reply_to_id: first });
  await state.syncTick();
  expect(last(state).reply_to?.text).toBe('a secret');
  await ibo.post(msgs, { action: 'delete', id: first, for_all: true });
  await state.syncTick();
  expect(last(state).reply_to).toMatchObject({ type: 'deleted', text: '' });

  const liked = await hear('liked later');
  await server.database.rows(sql`
    with numbers as materialized (select nextval('chat_messages_id_seq') as id from generate_series(1, 320)),
      added as (insert into chat_messages (id, room_id, sender_id, text, change_id) overriding system value
        select id, ${chat.id}, ${ibo.id}, 'line', id from numbers returning id)
    update chat_rooms set change_id = (select max(id) from added) where id = ${chat.id}`);
  await ibo.post(msgs, { action: 'react', id: liked, emoji: '👍' });
  for (let round = 0; round < 3; round++) await state.syncTick();
  expect(state.messages.find(({ id }) => id === liked)?.reactions).toHaveLength(1);
  expect(texts(state).filter((text) => text === 'line')).toHaveLength(320);
  state.page.closed();
});

test('a menu offers what this member can do with this message', async () => {
  const group = (await fetchRoom(1)) as ChatRoom;
  const state = await open(group);
  const offered = (json: object, room: Partial<ChatRoom> = {}) => {
    state.room = { ...group, my_role: 'member', ...room };
    state.canSend = room.can_send ?? true;
    const message = parseChatMessage({ id: 9, sender_id: ibo.id, text: 'x', ...json });
    return entriesOf(state, message).map(({ name }) => name);
  };
  const mine = { sender_id: state.me };
  const other = ['reply', 'copy', 'forward', 'save', 'translate', 'smart', 'del_me'];
  expect(offered({})).toEqual(other);
  expect(offered({}, { my_role: 'admin' })).toEqual([...other.slice(0, -1), 'pin_msg', 'del_me', 'del_all']);
  expect(offered({}, { can_send: false })).toEqual(['copy', 'forward', 'save', 'translate', 'del_me']);
  expect(offered({ type: 'poll' })).toEqual(['reply', 'copy', 'save', 'del_me']);
  expect(offered({ ...mine, type: 'image', text: '' })).toEqual([
    ...['reply', 'edit', 'forward', 'save', 'seen_by', 'del_me', 'del_all'],
  ]);
  expect(offered({ ...mine, type: 'voice', text: '', saved: true }, { type: 'dm' })).toEqual([
    ...['reply', 'forward', 'unsave', 'del_me', 'del_all'],
  ]);
  state.page.closed();
});
