import { expect, test, vi } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';
import type { ChatMessage, ChatRoom } from './chatRecords';

const { address, signIn } = await startTestServer();
const phone = () =>
  startPhone(address, 'leader', async () => ({
    ...(await import('../core/Edit')),
    ...(await import('../core/leftSaves')),
    ...(await import('../platform/preferences')),
    ...(await import('./messengerApi')),
    ...(await import('./outbox')),
  }));
const [one, other] = [await phone(), await phone()];
const { group } = await one.postGroupAction('create', { title: 'Sunday', description: '' });
const id = group?.id ?? 0;
const write = (text: string) => one.sendMessage({ room_id: id, text, type: 'text', client_id: text });
const read = async (sent: ChatMessage) => (await one.fetchMessages(id)).messages.find((each) => each.id === sent.id);

test('a group keeps the name of one phone and the description of the other', async () => {
  const form = ({ Edit, postGroupAction }: typeof one) => {
    const fields = { title: 'Sunday', description: '' };
    const edit = new Edit(() => fields);
    return { fields, save: () => edit.send((changes) => postGroupAction('update', { ...changes, id })) };
  };
  const [here, there] = [form(one), form(other)];
  there.fields.description = 'At seven';
  await there.save();
  here.fields.title = 'Monday';
  await here.save();
  expect(await one.fetchGroupInfo(id)).toMatchObject({ title: 'Monday', description: 'At seven' });
});

test('stars, emojis and votes are what was wanted, also from a phone that has not heard of the other', async () => {
  const message = await write('Welcome');
  for (const { setMessageSaved, reactToMessage } of [one, other]) {
    await setMessageSaved(message.id, true);
    await reactToMessage(message.id, '👍', true);
  }
  expect(await read(message)).toMatchObject({ saved: true, reactions: [{ e: '👍', n: 1, mine: true }] });
  await one.reactToMessage(message.id, '🎉', true);
  for (const { setMessageSaved, reactToMessage } of [one, other]) {
    await setMessageSaved(message.id, false);
    await reactToMessage(message.id, '👍', false);
  }
  expect(await read(message)).toMatchObject({ saved: false, reactions: [{ e: '🎉', n: 1, mine: true }] });

  const options = ['Adama', 'Hawassa', 'Jimma'];
  const poll = await one.createChatPoll({ room_id: id, question: 'Where?', options, multi: true } as never);
  await one.voteChatPoll(poll.id, [0], []);
  const voted = await other.voteChatPoll(poll.id, [2], []);
  expect(voted?.options.map(({ mine }) => mine)).toEqual([true, false, true]);
});

test('a message that was changed elsewhere meanwhile is replaced only knowingly, and another pin stays', async () => {
  const [message, next] = [await write('At seven'), await write('At the hall')];
  const form = ({ Edit, editMessage }: typeof one) => {
    const fields = { text: 'At seven' };
    const edit = new Edit(() => fields);
    return { fields, save: () => edit.send((changes) => editMessage(message.id, changes)) };
  };
  const [here, there] = [form(one), form(other)];
  there.fields.text = 'At eight';
  await there.save();
  here.fields.text = 'At nine';
  await expect(here.save()).rejects.toThrow('At eight');
  await here.save();
  expect(await read(message)).toMatchObject({ text: 'At nine' });

  await one.postGroupAction('pin', { id, message_id: next.id });
  const unpin = (pinned_id: number) => other.postGroupAction('pin', { id, message_id: 0, was: { pinned_id } });
  await expect(unpin(message.id)).rejects.toMatchObject({ statusCode: 409 });
  expect((await unpin(next.id)).group?.pinned).toBeUndefined();
});

test('what was done in the list of chats is done when the phone ends the app before, unless it was changed since', async () => {
  const leader = await signIn('leader');
  const rooms = (await one.fetchRooms()).rooms.filter(({ pinned, muted }) => !pinned && !muted);
  const [gone, quiet, loose] = rooms as [ChatRoom, ChatRoom, ChatRoom];
  const before = await phone();
  const network = vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  before.outbox.send({ room: gone, text: 'Never mind' });
  void before.outbox.clear(gone, () => before.clearRoom(gone.id, 'delete', gone.last_id));
  before.outbox.send({ room: gone, text: 'After all' });
  void before.setRoomFlag(quiet.id, 'mute');
  void before.setRoomFlag(loose.id, 'pin');
  const left = ['"thing"', '"unsentOf"'].flatMap(before.preferences.allWith);
  network.mockRestore();

  for (const value of [true, false]) await leader.post('/messenger/rooms.php', { action: 'pin', id: loose.id, value });
  const after = await phone();
  const earlier = (text: string) => text.replace(/"at":(\d+)/g, (_, at) => `"at":${at - 60_000}`);
  for (const [name, value] of left) after.preferences.set(name, earlier(value));
  after.apiClient.reachable = false;
  after.apiClient.reachable = true; // the outbox looks for what was left
  await vi.waitFor(() => expect(after.preferences.allWith('"unsentOf"')).toEqual([]));
  await after.sendLeft();
  // Of two that were late together each counts, though the seconds that phones tell are round.
  await leader.post('/messenger/rooms.php', { action: 'pin', id: quiet.id, value: true, ago: 61 });
  expect((await one.fetchMessages(gone.id)).messages.map(({ text }) => text)).toEqual(['After all']);
  const stands = (await one.fetchRooms()).rooms.filter(({ id }) => [quiet.id, loose.id].includes(id));
  expect(stands.map(({ muted, pinned }) => [muted, pinned])).toEqual([
    [true, true],
    [false, false],
  ]);
});
