import { when } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { downloadStateFor } from '../core/downloads';
import { login, logout } from '../core/session';
import { pause } from '../platform/pause';
import { preferences } from '../platform/preferences';
import { fetchMessages, mediaUrl, openDirectRoom } from './messengerApi';
import { outbox } from './outbox';

const server = await startTestServer();
apiClient.base = `${server.address}/api`;
const signIn = (name: string) => login(`${name}@example.org`, 'demo1234');
const { id: peer } = await server.signIn('ibo@example.org');
await signIn('leader');
const room = await openDirectRoom(peer);

const unsent = () => outbox.messagesOf(room).map(({ text, failed }) => (failed ? `${text} ✗` : text));
const write = (...texts: string[]) => {
  for (const text of texts) outbox.send({ room, text });
};
const stored = async (count: number) => (await fetchMessages(room.id)).messages.slice(-count).map(({ text }) => text);

/** What becomes of the sending of a text: it never leaves, its answer never comes, or it arrives whatever the phone does. */
let fate: (text: string) => 'lost' | 'unanswered' | 'late' | undefined;
beforeEach(() => {
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    const body = typeof request?.body === 'string' ? JSON.parse(request.body) : {};
    const its = body.action === 'send' ? fate(body.text) : undefined;
    if (its === 'lost') throw new TypeError('No connection');
    if (its === 'late') return pause(300).then(() => fetch(url, { ...request, signal: null }));
    const answer = await fetch(url, request);
    if (its === 'unanswered') throw new TypeError('Connection lost');
    return answer;
  });
});
afterEach(() => void vi.restoreAllMocks());

test('what is written without a network goes out in its order, once, when there is one again', async () => {
  fate = () => 'lost';
  write('1', '2', '3');
  expect(unsent()).toEqual(['1', '2', '3']);
  await expect.poll(unsent).toEqual(['1 ✗', '2 ✗', '3 ✗']);
  // The next one reaches the server, which is not heard.
  fate = (text) => (text === '1' ? 'unanswered' : 'lost');
  write('4');
  await expect.poll(unsent).toEqual(['1 ✗', '2 ✗', '3 ✗', '4 ✗']);
  expect(outbox.messagesOf(room).some(({ refused }) => refused)).toBe(false);
  fate = () => undefined;
  apiClient.reachable = true;
  await expect.poll(unsent).toEqual([]);
  expect(await stored(4)).toEqual(['1', '2', '3', '4']);
});

test('what another window has left behind goes out as well', async () => {
  fate = () => 'lost';
  write('left behind');
  await expect.poll(unsent).toEqual(['left behind ✗']);
  const [own] = preferences.allWith('left behind');
  const id = outbox.messagesOf(room)[0]?.client_id ?? '';
  const [key = '', kept = ''] = own?.map((text) => text.replaceAll(id, 'theirs')) ?? [];
  outbox.discard(id);
  await expect.poll(unsent).toEqual([]);
  preferences.set(key, kept);
  fate = () => undefined;
  apiClient.reachable = false;
  apiClient.reachable = true;
  await expect.poll(() => stored(1)).toEqual(['left behind']);
  await expect.poll(() => preferences.text(key)).toBeUndefined();
});

test('it waits for its member alone, through sign-outs and a new start', async () => {
  fate = () => 'lost';
  write('mine');
  await expect.poll(unsent).toEqual(['mine ✗']);
  await logout();
  await signIn('ibo');
  expect(unsent()).toEqual([]);
  write('from another');
  await expect.poll(unsent).toEqual(['from another ✗']);
  await logout();
  fate = () => undefined;
  await signIn('leader');
  await expect.poll(() => stored(1)).toEqual(['mine']);
});

test('what apps from before have left on the phone goes out, but for what was taken back; what is old waits for a tap', async () => {
  fate = () => undefined;
  const left = (text: string, more = {}, created_at = new Date()) => ({
    message: { client_id: text, room_id: room.id, sender_id: apiClient.currentUser?.id, text, created_at },
    ...{ mentions: [], media_path: '', needsTap: false, window: 'outbox 1', ...more },
  });
  const begun = { ...room, id: -peer, last_id: 0 };
  const all = [
    left('from before'),
    left('begun before', { begun, message: { ...left('begun before').message, room_id: -peer } }),
    left('taken back', { isGone: true }),
    left('old', {}, new Date('2026-01-01')),
  ];
  const key = `unsent_messages_${apiClient.currentUser?.id}`;
  await logout();
  preferences.set(key, JSON.stringify(all));
  await signIn('leader');
  await expect.poll(unsent).toEqual(['old ✗']);
  expect(await stored(2)).toEqual(['from before', 'begun before']);
  outbox.retry('old');
  await expect.poll(() => stored(1)).toEqual(['old']);
});

test('what the server refuses holds nothing up, and waits for a tap', async () => {
  fate = () => undefined;
  const told = { sent: vi.fn(), refused: vi.fn() };
  const stop = outbox.follow(room, told);
  write('x'.repeat(5001), 'fine');
  await expect.poll(unsent).toEqual([`${'x'.repeat(5001)} ✗`]);
  expect(told.sent).toHaveBeenCalledTimes(1);
  expect(told.refused).toHaveBeenCalledTimes(1);
  const [refused] = outbox.messagesOf(room);
  expect(refused?.refused).toBe(true);
  outbox.retry(refused?.client_id ?? '');
  await expect.poll(() => told.refused.mock.calls.length).toBe(2);
  outbox.discard(refused?.client_id ?? '');
  expect(unsent()).toEqual([]);
  stop();
});

test('what was begun without a network stands before what follows in the chat that the server has by now', async () => {
  fate = () => 'lost';
  outbox.send({ room: { ...room, id: -peer }, text: 'begun' });
  await expect.poll(unsent).toEqual(['begun ✗']);
  fate = () => undefined;
  write('goes on');
  await expect.poll(unsent).toEqual([]);
  expect(await stored(2)).toEqual(['begun', 'goes on']);
});

test('what waits in a chat goes with its history, and stays when the server cannot clear it', async () => {
  fate = () => 'lost';
  write('waits');
  const failing = outbox.clear(room, () => Promise.reject(new TypeError('No connection')));
  await expect(failing).rejects.toThrow();
  await expect.poll(unsent).toEqual(['waits ✗']);
  write('is under way');
  await outbox.clear(room, async () => {});
  fate = () => undefined;
  write('next');
  await expect.poll(() => stored(2)).toEqual(['goes on', 'next']);
});

test('who takes back a message whose answer was lost takes it back from where it has arrived', async () => {
  fate = () => 'unanswered';
  write('wrong');
  await expect.poll(unsent).toEqual(['wrong ✗']);
  outbox.discard(outbox.messagesOf(room)[0]?.client_id ?? '');
  expect(unsent()).toEqual([]);
  const last = async () => (await fetchMessages(room.id)).messages.at(-1);
  await expect.poll(async () => (await last())?.type).toBe('deleted');

  // It was still on its way.
  fate = () => 'late';
  write('late');
  outbox.discard(outbox.messagesOf(room)[0]?.client_id ?? '');
  await expect.poll(async () => (await last())?.text).toBe('late');
  outbox.arrived((await fetchMessages(room.id)).messages);
  await expect.poll(async () => (await last())?.type).toBe('deleted');

  // It gets through while its chat is being deleted, as by another window.
  fate = () => 'unanswered';
  write('late');
  await expect.poll(async () => (await last())?.text).toBe('late');
  await outbox.clear(room, async () => outbox.arrived((await fetchMessages(room.id)).messages));
  await expect.poll(async () => (await last())?.type).toBe('deleted');
});

test('a message that a poll brings before its sending is answered is no longer unsent, and the list of chats has it', async () => {
  fate = () => 'unanswered';
  const list = { sent: vi.fn() };
  const stop = outbox.follow(undefined, list);
  write('early');
  await expect.poll(async () => (await stored(1))[0]).toBe('early');
  outbox.arrived((await fetchMessages(room.id)).messages);
  expect(unsent()).toEqual([]);
  expect(list.sent.mock.calls.map(([{ text }]) => text)).toEqual(['early']);
  stop();
});

test('a file arrives whole and is not sent a second time when only its message got lost; one that is taken back does not', async () => {
  fate = () => 'lost';
  const file = new File([new Uint8Array(5_000_000).map((_, place) => 65 + (place % 26))], 'ውል.txt');
  const pieces = () =>
    vi.mocked(fetch).mock.calls.filter(([, request]) => (request?.body as FormData)?.get?.('chunk')).length;
  outbox.send({ room, type: 'file', file });
  await expect.poll(unsent).toEqual([' ✗']);
  fate = () => undefined;
  outbox.retry(outbox.messagesOf(room)[0]?.client_id ?? '');
  await expect.poll(unsent).toEqual([]);
  expect(pieces()).toBe(3);
  const [message] = (await fetchMessages(room.id)).messages.slice(-1);
  expect(message).toMatchObject({ type: 'file', file_name: 'ውል.txt', file_size: 5_000_000 });
  const headers = { authorization: `Bearer ${apiClient.token}` };
  const arrived = await (await fetch(mediaUrl(message?.id ?? 0), { headers })).arrayBuffer();
  expect(Buffer.compare(Buffer.from(arrived), Buffer.from(await file.arrayBuffer()))).toBe(0);
  // It opens from the phone that has sent it.
  await expect.poll(() => downloadStateFor(mediaUrl(message?.id ?? 0)).status).toBe('done');

  outbox.send({ room, type: 'file', file });
  await when(() => [...outbox.progress.values()].some((part) => part > 0));
  outbox.discard(outbox.messagesOf(room)[0]?.client_id ?? '');
  await expect.poll(() => outbox.progress.size).toBe(0);
  expect([unsent(), (await fetchMessages(room.id)).messages.at(-1)?.id]).toEqual([[], message?.id]);
});
