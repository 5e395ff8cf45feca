import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { openCallFromPush } from '../calls/call/call';
import { apiClient } from '../core/api';
import { createState, Page } from '../core/page';
import { login } from '../core/session';
import { ChatRoomScreenState } from '../messenger/conversation/ChatRoomScreen.state';
import { openDirectRoom } from '../messenger/messengerApi';
import { pause } from '../platform/pause';
import { startInAppPoller, stopInAppPoller } from './inAppPoller';

vi.mock('../calls/call/call', () => ({ openCallFromPush: vi.fn() }));
vi.mock('./localNotifications', () => ({ showAppNotification() {} }));
vi.mock('../notifications/InAppBanner', () => ({ showInAppBanner() {}, hideInAppBanner() {} }));
// Before the app's files, which listen to it.
const phone = vi.hoisted(() => {
  globalThis.location = new URL('http://localhost') as never;
  const phone = { documentElement: {}, visibilityState: 'visible', hasFocus: () => true };
  return Object.assign((globalThis.document = new EventTarget() as Document), phone);
});

const server = await startTestServer();
apiClient.base = `${server.address}/api`;
const ibo = await server.signIn('ibo@example.org');
await login('leader@example.org', 'demo1234');
const chat = await openDirectRoom(ibo.id);
const say = (text: string) => ibo.post('/messenger/msgs.php', { action: 'send', room_id: chat.id, type: 'text', text });

const { fetch: send } = globalThis;
const asked = vi.fn(send);
const questions = () => asked.mock.calls.filter(([address]) => String(address).includes('action=sync')).length;
beforeEach(() => {
  asked.mockReset();
  vi.stubGlobal('fetch', asked);
});
afterAll(() => stopInAppPoller());

async function open() {
  const state = createState(ChatRoomScreenState, new Page({ room: chat }));
  await state.start();
  await pause(300); // the server holds its question
  return state;
}

test('an open chat shows a message at once, and asks no more than it must', async () => {
  const state = await open();
  await pause(3000);
  expect(questions()).toBe(2);
  await say('At once');
  await vi.waitFor(() => expect(state.messages.at(-1)?.text).toBe('At once'));
  await pause(1000);
  expect(questions()).toBeLessThan(6);
  state.page.closed();
});

test('in the background it lets go of its question, and back in front it asks anew', async () => {
  const state = await open();
  const turn = (visibilityState: 'hidden' | 'visible') => {
    phone.visibilityState = visibilityState;
    phone.dispatchEvent(new Event('visibilitychange'));
  };
  turn('hidden');
  const before = questions();
  await say('Meanwhile');
  await pause(3000);
  expect(questions()).toBe(before);
  expect(apiClient.reachable).toBe(true);
  turn('visible');
  await vi.waitFor(() => expect(state.messages.at(-1)?.text).toBe('Meanwhile'));
  state.page.closed();
});

test('once the session has ended it asks nothing more, until somebody signs in again', async () => {
  const state = await open();
  const { token } = apiClient;
  apiClient.token = '';
  phone.dispatchEvent(new Event('visibilitychange')); // lets go of the held question
  await pause(300);
  const before = questions();
  await pause(3000);
  expect(questions()).toBe(before);
  apiClient.token = token;
  await say('Back again');
  await vi.waitFor(() => expect(state.messages.at(-1)?.text).toBe('Back again'), 5000);
  state.page.closed();
});

test('where answers fail or always come at once, it asks no more often than its timer', async () => {
  const state = await open();
  const failing = new Response('{"success":false}', { status: 500 });
  const atOnce = new Response('{"success":true,"same":true,"mark":"other"}');
  for (const [answer, most] of [
    [failing, 3],
    [atOnce, 25],
  ] as const) {
    asked.mockClear();
    asked.mockImplementation(async () => answer.clone());
    phone.dispatchEvent(new Event('visibilitychange')); // lets go of the held question
    await pause(4000);
    expect(questions()).toBeLessThanOrEqual(most);
    expect(questions()).toBeGreaterThan(0);
  }
  asked.mockImplementation(send);
  state.page.closed();
});

test('an open app learns at once of a call', async () => {
  startInAppPoller();
  await pause(1000);
  const { call } = await ibo.post('/messenger/call.php?action=start', { room_id: chat.id, kind: 'voice' });
  await vi.waitFor(() => expect(openCallFromPush).toHaveBeenCalledWith(call.id));
});
