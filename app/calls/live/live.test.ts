/*
 * Runs the states of the live pages against a test server with its own database, while the
 * navigator is mocked to show where a page would lead. The tests share that server, the login and
 * the push mock, so each logs in as whom it needs, uses topics of its own and clears push before
 * counting its calls. The last two need no server and try only how odd input is read.
 */
import { expect, test, vi } from 'vitest';
import { wallClock } from '../../../common/clock';
import { dateText } from '../../../common/dates';
import { youtubeId } from '../../../common/youtube';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { navigator } from '../../core/navigator';
import { createState, Page } from '../../core/page';
import { login, logout } from '../../core/session';
import { snack } from '../../core/snack';
import { LiveSessionFormState } from './LiveSessionForm.state';
import { LiveSessionsScreenState, liveDateText } from './LiveSessionsScreen.state';
import { LiveWebPageState } from './LiveWebPage.state';
import { readLiveState } from './liveSessions';

const { address, database } = await startTestServer();
// The address is known only once the server is up, so this has to come before the first login.
apiClient.base = `${address}/api`;
// Vitest lifts this above the imports, so the states already get the mocked navigator. It has no
// replace, which openRoom calls for a logged-in member, so the web page can go into the room here
// only as a guest.
vi.mock('../../core/navigator', () => ({ navigator: { layers: [], push: vi.fn() } }));
const push = vi.mocked(navigator.push);

/**
 * The mocked close shows whether the form was closed, and with which session id.
 */
function openForm(props: ConstructorParameters<typeof LiveSessionFormState>[0]['props'] = { livekitAvailable: true }) {
  const close = vi.fn();
  return { form: createState(LiveSessionFormState, new Page(props, close)), close };
}
const list = async () => {
  const state = createState(LiveSessionsScreenState, new Page({}));
  await state.loadLiveSessions();
  return state;
};
/**
 * Searches by the beginning of the topic, so "Retried" also finds "Retried, and changed"; by id
 * the older one comes first.
 */
const stored = (topic: string) =>
  database.rows(sql`select id, status from live_sessions where topic like ${`${topic}%`} order by id`);

/** The server fails at the next calls with this action. */
function failAt(action: string, times: number): void {
  // Kept before the spy takes its place, so that the other calls still reach the server. The count
  // goes down only for a body with this action, because && stops before it otherwise: with 2, the
  // first two such calls get a 500 and the third goes through.
  const real = globalThis.fetch;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) =>
    String(init?.body).includes(`"action":"${action}"`) && times-- > 0
      ? new Response('{"success":false,"message":"Not now"}', { status: 500 })
      : real(input, init),
  );
}

// After the topic that is too short come three submits. The first creates a session and fails to
// start it, the second does the same with the changed topic, and the third starts what the second
// created. Two rows are left, and the form closes once.
test('when creating worked and starting failed, trying again starts the same session', async () => {
  await login('leader', 'demo1234');
  const { form, close } = openForm();
  form.topic = 'ab';
  await form.submitLiveSession();
  expect(form.topicError).toMatch(/^⚠️ ርዕስ/);
  form.topic = 'Retried';
  failAt('start', 2);
  await form.submitLiveSession();
  expect(form.saving.error).toBe('Not now');
  expect(close).not.toHaveBeenCalled();
  const [first] = await stored('Retried');

  // What was changed meanwhile is another session; the first would have been waiting for good.
  form.topic = 'Retried, and changed';
  await form.submitLiveSession();
  await form.submitLiveSession();
  const [, second] = await stored('Retried');
  expect(await stored('Retried')).toEqual([
    { id: first?.id, status: 'cancelled' },
    { id: second?.id, status: 'live' },
  ]);
  expect(close).toHaveBeenCalledExactlyOnceWith(second?.id);
  // Puts the real fetch back, since the spy sits on the global object that the other tests use
  // too.
  vi.mocked(globalThis.fetch).mockRestore();
});

test('the form begins with what it is opened for, and plans a session for later without opening it', async () => {
  await login('leader', 'demo1234');
  const typeOf = (leg: string) => {
    const { sessionType, targetLeg } = openForm({ livekitAvailable: true, leg }).form;
    return [sessionType, targetLeg];
  };
  // Leg_5 and x name no leg that the form takes, so both fall back to a broadcast with 1 as the
  // leg.
  expect([typeOf('Leg_3'), typeOf('Leg_5'), typeOf('x')]).toEqual([
    ['Leg Call', 3],
    ['Broadcast', 1],
    ['Broadcast', 1],
  ]);
  const { form, close } = openForm({ livekitAvailable: false });
  expect(form.videoMode).toBe('youtube');
  Object.assign(form, { topic: 'Planned', now: false, videoLink: 'https://youtu.be/abc_-123456' });
  // 86,400,000 ms are one day, so 18:05 on that date lies ahead at whatever hour the test runs.
  form.startTime = { date: dateText(new Date(Date.now() + 86_400_000)), time: '18:05' };
  await form.submitLiveSession();
  // Closed without an id, since a planned session has no room to go to yet.
  expect(close).toHaveBeenCalledExactlyOnceWith(undefined);
  const { mine } = await list();
  // The typed time is read in the machine's own zone, so the expected text goes through wallClock
  // too, with a blank in place of the T.
  expect(mine.find(({ topic }) => topic === 'Planned')).toMatchObject({
    ...{ status: 'scheduled', onYoutube: true, youtubeId: 'abc_-123456', isMine: true },
    scheduledAt: `${wallClock(new Date(`${form.startTime.date}T18:05`)).replace('T', ' ')}`,
  });
});

test('the list has own sessions apart, and only leaders start one', async () => {
  await login('leader', 'demo1234');
  const { form } = openForm();
  form.topic = 'Listed';
  await form.submitLiveSession();
  const own = await list();
  const isListed = ({ topic }: { topic: string }) => topic === 'Listed';
  // For its host the running live stands under mine and not under liveNow; for the other member
  // below it is the other way round.
  expect([own.liveNow.some(isListed), own.mine.some(isListed), own.isLiveLeader]).toEqual([false, true, true]);
  await login('ibo', 'demo1234');
  const theirs = await list();
  expect([theirs.liveNow.some(isListed), theirs.mine.length, theirs.isLiveLeader]).toEqual([true, 0, false]);
  await login('leader', 'demo1234');
  await own.endOwnSession(own.mine.find(isListed) as never);
  // Nothing has the id 0, so ending it fails, and the message puts the topic before the reason.
  await own.endOwnSession({ id: 0, topic: 'Gone' } as never);
  expect(snack.message).toBe('⚠️ Gone: ይህ ላይቭ አልተገኘም።');
});

test('a code leads a guest into the room, and a reload finds them there', async () => {
  await login('leader', 'demo1234');
  const { form } = openForm();
  form.topic = 'With guests';
  await form.submitLiveSession();
  const { guestLink, id } = (await list()).mine.find(({ topic }) => topic === 'With guests') as never;
  await logout();

  const entrance = createState(LiveSessionsScreenState, new Page({ guestMode: true }));
  entrance.code = ' - ';
  entrance.joinLiveByCode();
  const code = new URL(guestLink).searchParams.get('code') as string;
  push.mockClear();
  // Written as people might type it: in lower case, with a dash after the third letter and blanks
  // around. The page must still be opened with the bare code from the link.
  entrance.code = ` ${code.slice(0, 3).toLowerCase()}-${code.slice(3)} `;
  entrance.joinLiveByCode();
  expect(push.mock.calls).toEqual([['calls/LiveWebPage', { code }]]);

  // Makes a new state with the same code each time, as a reload does, and forgets earlier calls so
  // that only those of this start are counted.
  const open = async () => {
    push.mockClear();
    const page = createState(LiveWebPageState, new Page({ code }));
    await page.start();
    return page;
  };
  const page = await open();
  // On the first visit the session is there but nobody has gone in, so start leaves the guest at
  // the form.
  expect([page.session?.topic, push.mock.calls]).toEqual(['With guests', []]);
  Object.assign(page, { name: 'Hana', phone: '0911 12 13 14' });
  await page.enter();
  expect(push.mock.calls).toEqual([['calls/LiveRoomScreen', { sessionId: id }]]);
  // Closing runs what start gave to onClose, and the guest token must be gone after it.
  page.page.closed();
  expect(apiClient.guestToken).toBe('');
  // Nothing is filled in this time: the server knows the guest, so start goes straight into the
  // room.
  await open();
  expect(push.mock.calls).toEqual([['calls/LiveRoomScreen', { sessionId: id }]]);
});

test('reads what is missing or odd as nothing', () => {
  expect(liveDateText('soon')).toBe('');
  expect(liveDateText('2025-03-14 18:05:00')).toMatch(/^ማርች 14 · .*\d:05/);
  // Only a real true counts as yes, so neither the text 'true' nor the number 1 does. The bare 5
  // drops out of the messages, 'abc' becomes the id 0, and a reaction without an emoji takes it
  // from its text. A closed poll and an empty quota read as undefined, and a text in place of a
  // list as an empty list.
  const state = readLiveState({
    me: { kicked: 'true', can_publish: 1 },
    messages: [{ id: '57' }, { id: 'abc', type: 'reaction', text: '🔥' }, 5],
    poll: { status: 'closed' },
    quota: {},
    people: 'none',
  });
  expect(state).toMatchObject({
    me: { kicked: false, canPublish: false },
    messages: [{ id: 57 }, { id: 0, emoji: '🔥' }],
    ...{ poll: undefined, quota: undefined, people: [], online: 0 },
  });
});

// The id is found in watch, live and short links, also without https. Another host or markup
// within the id yields nothing.
test.each([
  ['https://www.youtube.com/watch?v=abc_-123456&t=1', 'abc_-123456'],
  ['https://youtube.com/live/abc_-123456?feature=share', 'abc_-123456'],
  ['youtu.be/abc_-123456', 'abc_-123456'],
  ['https://youtu.be/abc"><script>', undefined],
  ['https://example.org/watch?v=abc_-123456', undefined],
  ['', undefined],
])('finds the film in %s', (link, id) => expect(youtubeId(link)).toBe(id));
