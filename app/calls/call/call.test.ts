import pg from 'pg';
import { expect, inject, test, vi } from 'vitest';
import { settings } from '../../../server/core/settings';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { createPostgresDatabase } from '../../../tools/postgres';
import { apiClient } from '../../core/api';
import { runningTimeText } from '../../core/dates';
import { setAppLanguage } from '../../core/language';
import { navigator } from '../../core/navigator';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { openDirectRoom } from '../../messenger/messengerApi';
import { phoneCall } from '../../platform/phoneCall';
import { CallScreenState } from './CallScreen.state';
import { fetchCallState, openCallFromPush } from './call';

/** What the phone does with sound and pictures, in its order. */
const media: string[] = [];
let connected = async () => {};
let refuses = false;
vi.mock('../../platform/mediaRoom', () => ({
  MediaRoom: class {
    others = [];
    goBeforeOthers() {}
    async listen() {}
    async connect() {
      media.push('connect');
      await connected();
    }
    async setMicrophone() {
      media.push('microphone');
      if (refuses) throw new Error('refused');
    }
    async setCamera() {
      throw new Error('refused');
    }
    disconnect() {
      media.push('off');
    }
  },
}));
vi.mock('../../core/navigator', () => ({ navigator: { push: vi.fn() } }));
vi.mock('../../platform/display', () => ({ keepScreenAwake: () => () => {} }));
vi.mock('../../platform/sounds', () => ({ sounds: {}, vibrate() {}, playSound: () => ({ stop() {} }) }));

const server = await startTestServer();
apiClient.base = `${server.address}/api`;
setAppLanguage('en');
const [ibo, tablet, trainee] = await Promise.all(['ibo', 'leader', 'trainee'].map((name) => server.signIn(name)));
await login('leader@example.org', 'demo1234');
const room = await openDirectRoom(ibo?.id as number);
const path = '/messenger/call.php';

function open(props: { roomId?: number; callId?: number; kind?: 'video' }) {
  media.length = 0;
  const close = vi.fn(() => page.closed());
  const page = new Page({ kind: 'voice' as const, ...props, peerName: 'Dawit', peerPhoto: '' }, close);
  const state = createState(CallScreenState, page);
  return { state, page, started: state.start() };
}
const idOf = async (): Promise<number> => (await ibo?.get('/notifications/list.php'))?.ringing_call;
const status = async (id: number) => (await fetchCallState(id)).status;
/** Dawit calls this phone. */
const ringHere = async (): Promise<number> => (await ibo?.post(path, { action: 'start', room_id: room.id }))?.call.id;

test('a call is connected once the other has accepted, and hanging up switches the microphone off first', async () => {
  const { state, page, started } = open({ roomId: room.id });
  await started;
  expect([state.state, phoneCall.isOpen]).toEqual(['ringing', true]);
  const id = await idOf();
  await ibo?.post(path, { action: 'accept', id });
  await Promise.all([state.pollCallStatus(), state.pollCallStatus()]);
  await expect.poll(() => state.state).toBe('live');
  expect(media).toEqual(['connect', 'microphone']);
  page.close();
  expect([media.at(-1), phoneCall.isOpen]).toEqual(['off', false]);
  await expect.poll(() => status(id)).toBe('ended');
});

test.skipIf(!inject('postgres'))(
  'where nothing carries calls the caller reads it at once, and no phone rings',
  async () => {
    settings.databaseUrl = await createPostgresDatabase(inject('postgres'), 'several');
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    const other = new pg.Client(settings.databaseUrl);
    await other.connect();
    await other.query("select pg_advisory_lock_shared(hashtext('servers'))");
    const { state, started } = open({ roomId: room.id });
    await started;
    expect([state.state, state.endReason]).toEqual(['ended', '⚠️ The call service is not set up yet']);
    expect(await idOf()).toBeUndefined();
    await other.end();
    settings.databaseUrl = '';
    log.mockRestore();
  },
);

test('who hangs up before the server has answered, or before the connection stands, has hung up', async () => {
  const early = open({ roomId: room.id });
  early.page.close();
  await early.started;
  await expect.poll(idOf).toBeUndefined();

  const calls = async () => (await server.database.row(sql`select count(*) as n from calls`))?.n;
  const before = await calls();
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  const unheard = open({ roomId: room.id });
  await expect.poll(() => away.mock.calls.length).toBe(1);
  unheard.page.close();
  away.mockRestore();
  await unheard.started;
  expect(await calls()).toBe(before);

  const id = await ringHere();
  const late = open({ callId: id });
  let arrive = () => {};
  connected = () => new Promise((resolve) => (arrive = resolve));
  late.state.acceptCall();
  late.state.acceptCall();
  await expect.poll(() => media).toEqual(['connect']);
  late.page.close();
  arrive();
  await expect.poll(() => status(id)).toBe('ended');
  expect(media).toEqual(['connect', 'off']);
});

test('a call that was declined without a network rings here no more, and the caller soon reads it', async () => {
  const id = await ringHere();
  await openCallFromPush(id);
  const { page } = open({ callId: id });
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  page.close();
  await expect.poll(() => away.mock.calls.length).toBeGreaterThan(3); // by then what nobody waits for has given up
  away.mockRestore();
  await openCallFromPush(id);
  expect(navigator.push).toHaveBeenCalledOnce();
  await expect.poll(() => status(id)).toBe('declined');
});

test('who lets the app use neither microphone nor camera reads of both', async () => {
  refuses = true;
  connected = async () => {};
  const id = await ringHere();
  const { state, page } = open({ callId: id, kind: 'video' });
  state.acceptCall();
  await expect.poll(() => snack.message).toBe('⚠️ Microphone permission needed\n⚠️ Camera permission needed');
  refuses = false;
  page.close();
  await expect.poll(() => status(id)).toBe('ended');
});

test('a connection that fails leaves nobody waiting', async () => {
  const id = await ringHere();
  const { state, page } = open({ callId: id });
  connected = () => Promise.reject(new Error('no way through'));
  state.acceptCall();
  await expect.poll(() => state.state).toBe('ended');
  expect(state.endReason).toBe('⚠️ Could not connect');
  await expect.poll(() => status(id)).toBe('ended');
  await expect.poll(() => page.shown).toBe(false);
});

test('a call that was answered on the other phone stops ringing here, and goes on there', async () => {
  const id = await ringHere();
  const { state, page } = open({ callId: id });
  await state.pollCallStatus();
  expect(state.state).toBe('incoming');
  await tablet?.post(path, { action: 'accept', id });
  await state.pollCallStatus();
  expect(page.shown).toBe(false);
  expect(await status(id)).toBe('accepted');

  // Meanwhile somebody else calls.
  const { room: other } = (await trainee?.post('/messenger/rooms.php', { action: 'open', peer_id: ibo?.id })) ?? {};
  await login('trainee@example.org', 'demo1234');
  const busy = open({ roomId: other.id });
  await busy.started;
  expect([busy.state.state, busy.state.endReason]).toEqual(['ended', 'On another call']);
});

test.each([
  [65, '01:05'],
  [3725, '1:02:05'],
])('%i seconds are %s', (seconds, text) => {
  expect(runningTimeText(seconds)).toBe(text);
});
