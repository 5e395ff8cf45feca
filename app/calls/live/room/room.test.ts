import { makeAutoObservable } from 'mobx';
import { beforeEach, expect, test, vi } from 'vitest';
import { wallClock } from '../../../../common/clock';
import { sql } from '../../../../server/core/sql';
import { startTestServer } from '../../../../server/core/testServer';
import { apiClient } from '../../../core/api';
import { navigator } from '../../../core/navigator';
import { createState, Page } from '../../../core/page';
import { login } from '../../../core/session';
import { snack } from '../../../core/snack';
import type { MediaRoom } from '../../../platform/mediaRoom';
import { LiveHostPanelState, pollTemplates } from './LiveHostPanel.state';
import { LiveQuestionsState } from './LiveQuestions.state';
import { LiveRoomScreenState } from './LiveRoomScreen.state';

const { address, database, signIn } = await startTestServer();
apiClient.base = `${address}/api`;
vi.mock('../../../core/navigator', () => ({ navigator: { layers: [], dialog: vi.fn(async () => true) } }));
vi.mock('../../../platform/display', () => ({ keepScreenAwake: () => () => {} }));

/** Stands for the connection: what the server gave it, and what it was told to do. */
const rooms = vi.hoisted(() => [] as FakeRoom[]);
interface FakeRoom extends Pick<MediaRoom, 'state' | 'mayPublish'> {
  onHold: boolean;
  others: { identity: string; sends: boolean; lost?: boolean }[];
  token: string;
  on: string[];
  events: { onEnd: (why: string) => void };
}
vi.mock('../../../platform/mediaRoom', () => ({
  MediaRoom: class {
    state = 'connecting';
    mayPublish = false;
    onHold = false;
    others = [];
    token = '';
    on: string[] = [];
    constructor(readonly events: object) {
      makeAutoObservable(this);
    }
    async connect(_url: string, token: string) {
      this.token = token;
      const claims = Buffer.from(token.split('.')[1] as string, 'base64url').toString();
      this.mayPublish = JSON.parse(claims).video.canPublish;
      this.state = 'connected';
      rooms.push(this as never);
    }
    setSoundOnly() {}
    async listen() {}
    async setMicrophone() {
      this.on.push('microphone');
    }
    async setCamera() {
      this.on.push('camera');
    }
    disconnect() {
      this.state = 'ended';
    }
  },
}));
beforeEach(() => void rooms.splice(0));
const { setInterval } = globalThis;
globalThis.setInterval = ((run: () => void, time: number) =>
  setInterval(time === 3000 ? () => {} : run, time)) as typeof setInterval;

const [leader, ibo] = [await signIn('leader@example.org'), await signIn('ibo@example.org')];
const inRoom = (id: number, action: string, more = {}) =>
  leader.post('/live/room.php', { action, session_id: id, ...more });
const ofSession = (id: number, action: string) => leader.post('/live/sessions.php', { action, id });

async function plan(more = {}): Promise<number> {
  const scheduled_at = wallClock(new Date(Date.now() + 3_600_000));
  const body = { action: 'create', session_type: 'Broadcast', topic: 'Live', scheduled_at, ...more };
  return (await leader.post('/live/sessions.php', body)).session.id;
}
async function open(sessionId: number) {
  const close = vi.fn();
  const room = createState(LiveRoomScreenState, new Page({ sessionId }, close));
  await room.start();
  await vi.waitFor(() => expect(room.connecting).toBe(false));
  return { room, close };
}
/** As after the next three seconds, which pass only here, however slow the machine. */
async function next(room: LiveRoomScreenState): Promise<void> {
  await room.refreshLiveState();
  await vi.waitFor(() => expect(room.connecting).toBe(false));
}
const personOf = async (id: number) => {
  const { people } = await leader.get(`/live/room.php?action=state&session_id=${id}`);
  return people.find(({ role }: { role: string }) => role !== 'host').id as number;
};

test('who listens is connected when the live starts, takes the stage when invited, and leaves it again', async () => {
  await login('ibo', 'demo1234');
  const id = await plan();
  const { room, close } = await open(id);
  expect([room.isHost, room.media, room.stageText]).toEqual([false, undefined, 'ስርጭቱ ሲጀመር በራሱ ይገናኛል…']);
  await ofSession(id, 'start');
  await next(room);
  expect([room.isConnected, room.isInvited, room.publishing]).toEqual([true, false, false]);
  expect(room.isHostAway).toBe(true);
  const seeHost = (sends: boolean) => ((rooms[0] as FakeRoom).others = [{ identity: `u${leader.id}`, sends }]);
  seeHost(false); // in a call, say
  expect([room.isHostAway, room.stageText]).toEqual([true, 'አዘጋጁ የሉም']);
  seeHost(true);
  expect(room.isHostAway).toBe(false);
  (rooms[0] as FakeRoom).others = [{ identity: `u${leader.id}`, sends: true, lost: true }];
  expect([room.isHostAway, room.stageText]).toEqual([true, expect.stringContaining('ተቋርጧል')]);
  seeHost(true);

  const person = { participant_id: await personOf(id) };
  await inRoom(id, 'stage', { ...person, on: true });
  await next(room);
  expect([room.isInvited, room.publishing]).toEqual([true, false]);
  (rooms[0] as FakeRoom).mayPublish = true; // as the media server tells it
  await room.takeStage();
  expect([room.isInvited, room.publishing, rooms.length, rooms[0]?.on]).toEqual([false, true, 1, []]);
  await room.toggle('camera');
  rooms[0]?.events.onEnd('lost');
  await vi.waitFor(() => expect(rooms[1]?.on).toEqual(['camera'])); // and no microphone that was off
  rooms.shift();
  (rooms[0] as FakeRoom).onHold = true; // a call comes in: what it switched off stays off
  rooms[0]?.events.onEnd('lost');
  await vi.waitFor(() => expect([rooms.length, room.connecting]).toEqual([2, false]));
  expect(rooms[1]?.on).toEqual([]);
  rooms.shift();

  // The connection has not heard that the word was taken back.
  await inRoom(id, 'stage', { ...person, on: false });
  await next(room);
  expect([room.publishing, rooms.length]).toEqual([false, 1]);
  await next(room);
  expect([rooms.length, rooms[0]?.state, rooms[1]?.mayPublish]).toEqual([2, 'ended', false]);

  rooms[1]?.events.onEnd('lost');
  await vi.waitFor(() => expect(rooms.length).toBe(3));
  await inRoom(id, 'kick', person);
  rooms[2]?.events.onEnd('removed');
  await vi.waitFor(() => expect(close).toHaveBeenCalled());
  expect([rooms.length, snack.message]).toEqual([3, 'አዘጋጁ ከዚህ ላይቭ አውጥተውዎታል።']);
  room.page.closed();
  const again = await open(id);
  expect([again.room.roomState, again.room.joining.error, rooms.length]).toEqual([undefined, snack.message, 3]);
  again.room.page.covered = true; // the back button would leave a badge behind
  expect(again.close).toHaveBeenCalled();
});

test('the host is on the air from the start; a live that did not end stays open, and one taken over closes', async () => {
  await login('leader', 'demo1234');
  const id = await plan();
  const { room, close } = await open(id);
  expect([room.isHost, room.publishing, rooms[0]?.on]).toEqual([true, true, ['microphone', 'camera']]);
  await room.startLiveSession();
  expect(room.roomState?.session.status).toBe('live');

  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('{"message":"Not now"}', { status: 500 }));
  await room.endLiveSession();
  expect([close.mock.calls.length, snack.message, rooms[0]?.state]).toEqual([0, '⚠️ Not now', 'connected']);

  // The same member comes in on another phone.
  rooms[0]?.events.onEnd('elsewhere');
  expect([close.mock.calls.length, rooms.length]).toEqual([1, 1]);
  room.page.closed();

  const other = await open(id);
  await other.room.endLiveSession();
  expect([other.close.mock.calls.length, rooms.at(-1)?.state, other.room.ended]).toEqual([1, 'ended', true]);
  expect(vi.mocked(navigator.dialog)).toHaveBeenCalledTimes(2);
});

test('what was typed stays until it is sent, and a hand that was not raised is not shown as raised', async () => {
  await login('ibo', 'demo1234');
  const id = await plan();
  await ofSession(id, 'start');
  const { room } = await open(id);
  const failOnce = () =>
    vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('{"message":"Not now"}', { status: 500 }));

  room.chat.text = ' Selam ';
  failOnce();
  await room.chat.send();
  expect([room.chat.text, snack.message]).toEqual([' Selam ', '⚠️ Not now']);
  await room.chat.send();
  expect(room.chat.text).toBe('');
  await Promise.all([room.refreshLiveState(), room.refreshLiveState()]);
  expect(room.messages.filter(({ text }) => text === 'Selam')).toHaveLength(1);

  failOnce();
  await room.toggleLiveHand();
  expect([room.roomState?.me.hand, snack.message]).toEqual([false, '⚠️ Not now']);
  await room.toggleLiveHand();
  expect([room.roomState?.me.hand, snack.message]).toEqual([true, '✋ እጅዎ ተነስቷል — ሊደሩ ይጠራዎታል']);
  await room.sendLiveInterest();
  expect(room.roomState?.me.interested).toBe(true);

  await inRoom(id, 'react', { emoji: '🔥' });
  await database.rows(sql`
    insert into live_messages (session_id, type, text) select ${id}, 'chat', to_jsonb(n::text) from generate_series(1, 90) n`);
  await room.refreshLiveState();
  expect([room.floatingReactions.map(({ emoji }) => emoji), room.messages.at(-1)?.text]).toEqual([['🔥'], '90']);
  for (let n = 0; n < 30; n++) room.sendLiveReaction('👏');
  expect(room.floatingReactions).toHaveLength(25);
  room.page.closed();
});

test('the host asks, pins and answers from the panel', async () => {
  await login('leader', 'demo1234');
  const id = await plan();
  const { room } = await open(id);
  const panel = createState(LiveHostPanelState, new Page({ room }));
  panel.options = ['', '', '', 'Fourth'];
  panel.applyPollTemplate(pollTemplates[1] as never);
  expect([panel.options.length, panel.options[3]]).toEqual([4, 'Fourth']);
  Object.assign(panel, { question: ' Start? ', options: ['Yes', ' '] });
  await panel.publishPoll();
  expect([room.roomState?.poll, panel.question]).toEqual([undefined, ' Start? ']);
  panel.options.push(' No ');
  await panel.publishPoll();
  expect(room.roomState?.poll).toMatchObject({ question: 'Start?', options: [{ text: 'Yes' }, { text: 'No' }] });

  panel.choosePinKind('join');
  panel.choosePinKind('profile');
  expect(panel.pinLink).toBe(room.inviteLink);
  panel.pinTitle = 'Join us';
  await panel.publishPin();
  panel.callToAction = 'Now!';
  await panel.showCallToAction(true);
  expect(room.roomState?.session).toMatchObject({ cta: 'Now!', pinned: { kind: 'profile', url: room.inviteLink } });
  expect(createState(LiveHostPanelState, new Page({ room }))).toMatchObject({
    pinTitle: 'Join us',
    callToAction: 'Now!',
  });
  await panel.unpin();
  await panel.showCallToAction(false);
  expect(room.roomState?.session).toMatchObject({ cta: '', pinned: undefined });

  await ibo.post('/live/room.php', { action: 'join', session_id: id });
  await ibo.post('/live/questions.php', { action: 'ask', session_id: id, text: 'When?' });
  const questions = createState(LiveQuestionsState, new Page({ sessionId: id, isHost: true }));
  await questions.start();
  const [question] = questions.questions;
  await questions.voteQuestion(question as never);
  await questions.answerQuestion(question as never, { answer_text: 'Today' });
  await questions.reloadQuestions();
  expect(questions.questions).toMatchObject([{ text: 'When?', votes: 1, isAnswered: true, answerText: 'Today' }]);
  room.page.closed();
});
