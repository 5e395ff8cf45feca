import { beforeEach, expect, test, vi } from 'vitest';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { navigator } from '../../core/navigator';
import { createState, Page } from '../../core/page';
import { login, logout } from '../../core/session';
import { snack } from '../../core/snack';
import { postGroupAction } from '../../messenger/messengerApi';
import { usesText } from './GuestLinks';
import { type VoiceRoomArgs, VoiceRoomScreenState } from './VoiceRoomScreen.state';
import { VoiceWebPageState } from './VoiceWebPage.state';
import { createGuestLink, fetchVoiceBanner, postVoiceRoom } from './voice';

/** Stands for the sound, which only a browser has. */
const media = vi.hoisted(() => {
  class MediaRoom {
    state = 'connecting';
    mayPublish = false;
    constructor(readonly events: { onEnd: (why: string) => void }) {
      media.rooms.push(this);
    }
    async connect() {
      if (media.failures-- > 0) throw new Error('unreachable');
      this.state = 'connected';
    }
    disconnect() {
      if (this.state !== 'ended') media.steps.push('silent');
      this.state = 'ended';
    }
    end(why: string) {
      this.state = 'ended';
      this.events.onEnd(why);
    }
  }
  const media = { MediaRoom, rooms: [] as MediaRoom[], failures: 0, steps: [] as string[] };
  return media;
});
vi.mock('../../platform/mediaRoom', () => ({ MediaRoom: media.MediaRoom }));
vi.mock('../../platform/display', () => ({ keepScreenAwake: () => () => {} }));
vi.mock('../../core/navigator', () => ({ navigator: { layers: [], push: vi.fn(), sheet: vi.fn() } }));
const push = vi.mocked(navigator.push);

const { address } = await startTestServer();
apiClient.base = `${address}/api`;

const realFetch = globalThis.fetch;
let refused = 0;
beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    const { action } = JSON.parse(String(init?.body ?? '{}'));
    if (action) media.steps.push(action);
    if (action === 'start' && refused-- > 0)
      return new Response('{"success":false,"message":"Not now"}', { status: 500 });
    return realFetch(input, init);
  });
});

await login('leader', 'demo1234');
const newGroup = async () => (await postGroupAction('create', { title: 'Voices', member_ids: [] })).group?.id as number;

function open(props: VoiceRoomArgs) {
  const page: Page<VoiceRoomArgs> = new Page(props, () => page.closed());
  media.rooms.length = media.steps.length = 0;
  return createState(VoiceRoomScreenState, page);
}
async function enter(props: VoiceRoomArgs) {
  const state = open(props);
  await state.start();
  return state;
}

test('a start that has failed begins on the next try; whoever leaves is silent before the server knows', async () => {
  const roomId = await newGroup();
  refused = 1;
  const state = await enter({ roomId, start: true, startTitle: 'Plan' });
  expect([state.error, state.isConnected]).toEqual(['Not now', false]);
  await state.pingVoiceRoom();
  media.failures = 1;
  await state.joinVoiceRoom();
  expect(state.error).not.toBe('');
  await state.joinVoiceRoom();
  expect([state.error, state.isConnected, state.voice?.title]).toEqual(['', true, 'Plan']);
  expect(media.steps).toEqual(['start', 'start', 'silent', 'start']);

  state.leaveVoiceRoom();
  await expect.poll(async () => (await fetchVoiceBanner(roomId)).active).toBe(false);
  expect(media.steps.slice(-2)).toEqual(['silent', 'leave']);

  // Left before the server has answered: it is told as soon as there is something to leave.
  const hasty = open({ roomId, start: true });
  const started = hasty.start();
  hasty.leaveVoiceRoom();
  await started;
  await expect.poll(async () => (await fetchVoiceBanner(roomId)).active).toBe(false);
  expect(media.steps).toEqual(['start', 'leave']);
});

test('a lost connection comes back while the room is active, but not against another phone of the member', async () => {
  const roomId = await newGroup();
  const state = await enter({ roomId, start: true });
  media.rooms[0]?.end('lost');
  await expect.poll(() => [media.rooms.length, state.isConnected]).toEqual([2, true]);
  expect(media.steps).toEqual(['start', 'ping', 'join']);

  // The word has not reached the connection: the second time that shows, a new one brings it.
  await state.pingVoiceRoom();
  await state.pingVoiceRoom();
  expect(media.rooms).toHaveLength(3);

  media.rooms.at(-1)?.end('elsewhere');
  expect(state.page.shown).toBe(false);
  expect(media.steps).not.toContain('leave');
  expect((await fetchVoiceBanner(roomId)).active).toBe(true);

  const again = await enter({ roomId });
  await postVoiceRoom(roomId, 'end');
  media.rooms[0]?.end('removed');
  await expect.poll(() => again.page.shown).toBe(false);
  expect(snack.message).toBe('ቮይስ ቻቱ ተጠናቋል');
  expect(media.steps).toEqual(['join', 'end', 'ping']);
});

test('a guest link leads into the room, finds its guest again after a reload, and ends with the room', async () => {
  const roomId = await newGroup();
  await postVoiceRoom(roomId, 'start');
  const { url, links } = await createGuestLink(roomId, { max_uses: 1, can_speak: false, label: 'Coach' });
  expect(links.map(usesText)).toEqual(['Coach · 0/1 ገብተዋል · 🎧']);
  const { token } = apiClient;
  await logout();

  const follow = async () => {
    push.mockClear();
    const state = createState(VoiceWebPageState, new Page({ code: new URL(url).searchParams.get('code') as string }));
    await state.start();
    return state;
  };
  const first = await follow();
  expect([first.invitation?.groupTitle, push.mock.calls]).toEqual(['Voices', []]);
  await first.enter();
  expect(first.saving.error).toBe('ሙሉ ስም ያስፈልጋል');
  first.name = 'Abel';
  await first.enter();
  const opened = [['calls/VoiceRoomScreen', { roomId, roomTitle: 'Voices' }]];
  expect(push.mock.calls).toEqual(opened);
  first.page.closed();
  const reloaded = await follow();
  expect(push.mock.calls).toEqual(opened);

  apiClient.token = token;
  await login('leader', 'demo1234');
  await postVoiceRoom(roomId, 'end');
  await logout();
  await reloaded.load();
  expect([reloaded.invitation, reloaded.refusal]).toEqual([undefined, expect.stringContaining('ተጠናቋል')]);
});
