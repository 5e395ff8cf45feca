import { expect, test } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { createState, Page } from '../core/page';
import { login, logout } from '../core/session';
import { openDirectRoom, setRoomFlag, fetchRoom, fetchRooms, deleteMessage } from './messengerApi';
import { outbox } from './outbox';
import { preferences } from '../platform/preferences';
import { ChatRoomScreenState } from './conversation/ChatRoomScreen.state';

const server = await startTestServer();
apiClient.base = `${server.address}/api`;
const ibo = await server.signIn('ibo@example.org');
await login('leader@example.org', 'demo1234');
const msgs = '/messenger/msgs.php';
const open = async (room: any) => { const s = createState(ChatRoomScreenState, new Page({ room })); await s.start(); return s; };
const shown = (s: ChatRoomScreenState) => s.shownMessages.slice(-4).map((m) => [m.id, m.type, m.text, m.reply_to?.text, m.failed]);

test('quotes after deletion', async () => {
  const chat = await openDirectRoom(ibo.id);
  const s = await open(chat);
  const secret = (await ibo.post(msgs, { action: 'send', room_id: chat.id, text: 'password is 1234' })).data;
  await ibo.post(msgs, { action: 'send', room_id: chat.id, text: 'answer', reply_to_id: secret.id });
  await s.syncTick();
  await ibo.post(msgs, { action: 'delete', id: secret.id, for_all: true });
  await s.syncTick();
  console.log('after deletion', JSON.stringify(shown(s)));
  // saved ticks etc.
  s.page.closed();
});
test('next member on the phone', async () => {
  const chat = await openDirectRoom(ibo.id);
  const { fetch } = globalThis;
  // no network
  globalThis.fetch = async () => { throw new TypeError('offline'); };
  outbox.send({ room_id: chat.id, text: 'from leader offline' });
  await new Promise((r) => setTimeout(r, 300));
  await Promise.race([logout(), new Promise((r) => setTimeout(r, 500))]);
  globalThis.fetch = fetch;
  await login('ibo@example.org', 'demo1234');
  await new Promise((r) => setTimeout(r, 2500));
  const asIbo = await ibo.get(`${msgs}?room_id=${chat.id}`);
  console.log('ibo sees', JSON.stringify(asIbo.messages.slice(-2).map((m: any) => [m.sender_id, m.text])), 'outbox', outbox.messagesOf(chat.id).length);
  await logout();
  await login('leader@example.org', 'demo1234');
  await expect.poll(async () => (await ibo.get(`${msgs}?room_id=${chat.id}`)).messages.at(-1).text, { timeout: 20000 }).toBe('from leader offline');
  console.log('arrives as leader', (await ibo.get(`${msgs}?room_id=${chat.id}`)).messages.at(-1).sender_id, apiClient.currentUser?.id);
}, 40000);
