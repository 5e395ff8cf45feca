import { afterEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { ask } from '../../core/ask';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import type { ChatMessage, GroupMember } from '../chatRecords';
import { ChatRoomScreenState } from '../conversation/ChatRoomScreen.state';
import { fetchRooms, openDirectRoom } from '../messengerApi';
import { ComposerState } from './Composer.state';
import { categories, quickGroups, splitEmojiClusters } from './emoji';

vi.mock('../../core/ask', () => ({ ask: vi.fn(async () => undefined) }));

const server = await startTestServer();
apiClient.base = `${server.address}/api`;
await login('leader@example.org', 'demo1234');
const { id: peer } = await server.signIn('ibo@example.org');
const room = await openDirectRoom(peer);

const open: Page<any>[] = [];
afterEach(() => {
  for (const page of open.splice(0)) page.closed();
});
async function openComposer(values: Partial<typeof room> = {}) {
  const chatPage = new Page({ room: { ...room, ...values } });
  const chat = createState(ChatRoomScreenState, chatPage);
  const page = new Page({ chat });
  const composer = createState(ComposerState, page);
  open.push(page, chatPage);
  await chat.start();
  composer.start();
  const write = (text: string) => {
    composer.caret = text.length;
    composer.onDraftChanged(text);
  };
  const texts = () => chat.messages.slice(-2).map(({ text }) => text);
  return { chat, composer, write, texts };
}

test('a change keeps its text until the server has it, and what was begun before it comes back', async () => {
  const { chat, composer, write, texts } = await openComposer();
  write('frist');
  composer.sendDraft();
  await expect.poll(() => texts().at(-1)).toBe('frist');
  write('begun');
  const [message] = chat.messages.slice(-1);
  if (!message) throw new Error('nothing was sent');
  chat.startEdit(message);
  expect(composer.text).toBe('frist');
  write('first');
  const offline = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  composer.sendDraft();
  await expect.poll(() => composer.saving.error).not.toBe('');
  expect([composer.text, chat.editing?.id]).toEqual(['first', message.id]);
  expect(chat.page.beforeBack?.()).toBe(true);
  expect(ask).toHaveBeenCalledTimes(1);
  offline.mockRestore();
  composer.sendDraft();
  await expect.poll(() => texts().at(-1)).toBe('first');
  expect([composer.text, chat.editing]).toEqual(['begun', undefined]);
  expect(chat.page.beforeBack?.()).toBe(false);
  // A ready phrase is a message of its own, whatever stands in the field.
  chat.startEdit(message);
  composer.sendPhrase('Thanks!');
  await expect.poll(texts).toEqual(['first', 'Thanks!']);
  expect(composer.text).toBe('begun');
  // Who is in the middle of a correction finishes it before an answer.
  const corrected = chat.messageOf(message.id) as ChatMessage;
  chat.startEdit(corrected);
  chat.startReply(corrected);
  expect(chat.editing).toBeUndefined();
  chat.startEdit(corrected);
  write('first of all');
  chat.startReply(corrected);
  composer.sendDraft();
  await expect.poll(() => chat.messageOf(message.id)?.text).toBe('first of all');
  expect([composer.text, chat.editing, chat.replyTo?.id]).toEqual(['begun', undefined, message.id]);
  // It waits for the next time.
  expect((await openComposer()).composer.text).toBe('begun');
});

test('the second tap on "Send" or on a ready phrase does nothing', async () => {
  const { chat, composer, write } = await openComposer();
  write('once');
  composer.sendDraft();
  // The microphone stands there by now.
  composer.voice.press();
  expect(composer.voice.starting).toBe(false);
  composer.sendPhrase('Thanks!');
  composer.sendPhrase('Thanks!');
  await expect.poll(() => chat.messages.at(-1)?.text).toBe('Thanks!');
  expect(chat.shownMessages.slice(-2).map(({ text }) => text)).toEqual(['once', 'Thanks!']);
});

test('a pasted text that has lost its end says so', async () => {
  const { write } = await openComposer();
  write('x'.repeat(4999));
  write('x'.repeat(5000));
  expect(snack.message).not.toContain('5,000');
  write('');
  write('x'.repeat(5000));
  expect(snack.message).toContain('5,000');
  write('');
});

test('in groups, who was chosen behind an "@" and still stands in the text is told', async () => {
  const group = (await fetchRooms()).rooms.find(({ title }) => title === 'ንስር ቡድን');
  const { chat, composer, write } = await openComposer(group);
  await expect.poll(() => chat.members.length).toBeGreaterThan(1);
  const offered = (text: string) => {
    write(text);
    return composer.mentionCandidates;
  };
  expect(offered('mail@bek')).toEqual([]);
  const [chaltu] = offered('Hi @BEK') as [GroupMember];
  composer.insertMention(chaltu);
  expect(composer.text).toBe('Hi @Chaltu Bekele ');
  const [dawit] = offered(`${composer.text}and @`).filter(({ id }) => id !== chaltu.id) as [GroupMember];
  composer.insertMention(dawit);
  write(composer.text.replace(dawit.name, 'all'));
  const fetch = vi.spyOn(globalThis, 'fetch');
  composer.sendDraft();
  const sent = () => fetch.mock.calls.map(([, request]) => JSON.parse(String(request?.body ?? '{}')));
  const message = { text: 'Hi @Chaltu Bekele and @all', mentions: [chaltu.id] };
  await expect.poll(sent).toContainEqual(expect.objectContaining(message)); // behind what was written before
  fetch.mockRestore();
});

test('an emoji of several signs is one, to pick and to delete', async () => {
  const emoji = ['❤️', '🇪🇹', '#️⃣', '👍🏽', '👨‍👩‍👧‍👦', 'ሀ'];
  expect(splitEmojiClusters(emoji.join(''))).toEqual(emoji);
  expect(categories.map(([, all]) => splitEmojiClusters(all).length)).toEqual([
    105, 129, 49, 174, 113, 63, 122, 196, 181,
  ]);
  expect(quickGroups.map(([, all]) => splitEmojiClusters(all).length)).toEqual(Array(6).fill(24));
  const { composer } = await openComposer();
  composer.put(`a${emoji.join('')}`);
  for (const _ of emoji) await composer.deleteEmojiBackward();
  expect(composer.text).toBe('a');
  composer.put('');
});
