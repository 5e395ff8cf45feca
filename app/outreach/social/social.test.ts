/*
 * Runs the social media page, its usage counter and the post composer against a test server with a
 * database, while sheets, questions, links and sharing are mocked. The clock is faked and moved by
 * hand through `later`, so minutes pass at once; `open` gives a started page state, and `recorded`
 * reads the rows that the server stored. The tests share one server and the module-wide
 * `socialUsage` and `apiClient`, so the hooks set login, address and sessions anew before each
 * test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { ask } from '../../core/ask';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { openLink } from '../../platform/links';
import { PostComposerState } from './PostComposer';
import { SocialMediaScreenState, type SocialPost, socialHandleLabel } from './SocialMediaScreen.state';
import { openDailyLimitEditor, showTimeUp } from './sheets';
import { platformForName, socialUsage } from './usage';

// By default the member does not choose to end the session when asked, so it goes on after the
// question.
vi.mock('./sheets', () => ({ openDailyLimitEditor: vi.fn(), showTimeUp: vi.fn(async () => undefined) }));
vi.mock('../../core/ask', () => ({ ask: vi.fn() }));
vi.mock('../../platform/links', () => ({ openLink: vi.fn(() => true) }));
vi.mock('../../platform/sharing', () => ({ copyText: async () => true, shareText: async () => 'shared' }));

const { address, database, signIn } = await startTestServer();
const online = `${address}/api`;
const minute = 60_000;
const facebook = platformForName('Facebook');
const telegram = platformForName('TELEGRAM');

beforeEach(async () => {
  // Only the clock and the intervals are faked. `setTimeout` stays real for whatever waits on the
  // server, and `setSystemTime` fires no interval, so the tests call the limit check themselves.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  // Some tests point this at a port where nothing listens; setting it here keeps one that failed
  // midway from cutting off the next.
  apiClient.base = online;
  setAppLanguage('en');
  await database.rows(sql`delete from social_sessions`);
  await login('ibo', 'demo1234');
});
afterEach(() => {
  vi.useRealTimers();
  // Forgets the calls, on which the exactly-once checks depend, but keeps an implementation that a
  // test has set.
  vi.clearAllMocks();
});

async function open() {
  const state = createState(SocialMediaScreenState, new Page({}));
  await state.start();
  return state;
}
const recorded = () => database.rows(sql`select platform, minutes from social_sessions`);
const later = (milliseconds: number) => vi.setSystemTime(Date.now() + milliseconds);

// The last part of a link becomes the handle, while a bare host or a phone number stays as it is.
// `100%` ends in a percent sign that starts no valid escape, on which `decodeURIComponent` would
// throw.
test.each([
  ['facebook', 'https://example.com/john/', '@john'],
  ['facebook', 'https://example.com', 'example.com'],
  ['instagram', '@john', '@john'],
  ['linkedin', 'in/john', '@john'],
  ['telegram', 't.me/john', '@john'],
  ['whatsapp', '+251 911 23 45 67', '+251 911 23 45 67'],
  ['tiktok', '', ''],
  ['telegram', 'https://t.me/100%/', '@100%'],
])('the link of %s, "%s", is shown as "%s"', (platform, link, label) =>
  expect(socialHandleLabel(platformForName(platform), link)).toBe(label),
);

test('a session counts from its start, asks once when the time is up, and its minutes stay', async () => {
  const state = await open();
  expect([state.usedTotal, state.limitTotal]).toEqual([0, 140]);
  for (const _ of ['a', 'double tap']) state.openSocialProfile(facebook);
  expect(openLink).toHaveBeenCalledExactlyOnceWith('https://www.facebook.com/');
  // 19 min 59 s: rounded up, this would already be the limit of 20, so the check must not take a
  // started minute for a full one.
  later(20 * minute - 1000);
  state.checkSocialTimeLimit();
  expect(showTimeUp).not.toHaveBeenCalled();
  // The phone slept, and its timers with it.
  later(10 * minute);
  state.checkSocialTimeLimit();
  state.checkSocialTimeLimit();
  // 29 min 59 s have passed. The question names the 29 full minutes; the record below says 30, as
  // `minutesBetween` rounds up.
  expect(showTimeUp).toHaveBeenCalledExactlyOnceWith(facebook, 29);

  // Another platform ends it; one that does not open begins none.
  vi.mocked(openLink).mockReturnValueOnce(false);
  state.openSocialProfile(telegram);
  expect(state.session).toBeUndefined();
  await vi.waitFor(() => expect(snack.message).toBe('✓ Recorded · Facebook 30 min'));
  state.openSocialProfile(telegram);
  // 61 seconds count as 2 minutes, which with Facebook's 30 make the 32 below.
  later(61_000);
  await state.endSocialSession();
  state.page.closed();
  const again = await open();
  expect([again.usedTotal, socialUsage.minutesOn(facebook), socialUsage.minutesOn(telegram)]).toEqual([32, 30, 2]);
});

test('minutes that could not be sent say so, count on the phone, and go out once', async () => {
  const state = await open();
  state.openSocialProfile(telegram);
  later(5 * minute);
  // Taken before the spy is in place, as the mock would otherwise call itself. The mock passes the
  // request on and only then fails: the server has the minutes, but the phone cannot know.
  const { fetch } = globalThis;
  const lost = vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    await fetch(url, request);
    throw new TypeError('No connection');
  });
  await state.endSocialSession();
  expect(snack.message).toContain('Not recorded yet');
  expect(socialUsage.minutesOn(telegram)).toBe(5);
  lost.mockRestore();
  // The server may now get the same entry a second time. Its `key` makes it count once, so the sum
  // stays 5 and does not become 10.
  await state.loadSocialMedia();
  expect(socialUsage.minutesOn(telegram)).toBe(5);
  expect(await recorded()).toEqual([{ platform: 'telegram', minutes: 5 }]);
});

test('platforms can be opened without the server, with the links that were read before', async () => {
  await login('leader', 'demo1234');
  const whatsapp = platformForName('whatsapp');
  const offline = async () => {
    apiClient.base = 'http://127.0.0.1:1/api';
    const { page, loading, linkOf } = await open();
    page.closed();
    apiClient.base = online;
    expect([loading.done, loading.error]).toEqual([true, expect.stringMatching(/./)]);
    return linkOf(whatsapp);
  };
  expect(await offline()).toBe('');
  (await open()).page.closed();
  expect(await offline()).toContain('+251');
});

test('a session lasts until a closed app starts again, and ends unrecorded with a page that the member has left', async () => {
  const first = await open();
  first.openSocialProfile(telegram);
  later(3 * minute);
  // Puts the start of the app 1 ms before the present, 3 minutes into the session.
  // `endLeftSession` takes that start as the session's end, so the hour that follows is not
  // counted: 3 minutes, not 63.
  const origin = vi.spyOn(performance, 'timeOrigin', 'get').mockReturnValue(Date.now() - 1);
  later(60 * minute);
  socialUsage.endLeftSession();
  origin.mockReturnValue(Date.now());
  const second = await open();
  expect(second.session).toBeUndefined();
  // `endLeftSession` does not hand back the promise of its request, so the row has to be waited
  // for.
  await vi.waitFor(async () => expect(await recorded()).toEqual([{ platform: 'telegram', minutes: 3 }]));
  second.openSocialProfile(telegram);
  later(3 * minute);
  second.page.closed();
  // A restart after the page was closed must find no kept session; a second row would mean that it
  // did.
  origin.mockReturnValue(Date.now());
  await open();
  expect(await recorded()).toHaveLength(1);
  origin.mockRestore();
  first.page.closed();
});

test('minutes of the other phone are there when the page is seen again', async () => {
  const state = await open();
  state.page.covered = true;
  await (await signIn('ibo')).post('/social/usage.php', { action: 'add', account_id: 'tiktok', minutes: 12 });
  // A covered page does not fetch the 12 minutes; uncovering it does.
  expect(state.usedTotal).toBe(0);
  state.page.covered = false;
  await vi.waitFor(() => expect(state.usedTotal).toBe(12));
});

test('an open page begins the next day with no minutes', async () => {
  const state = await open();
  state.openSocialProfile(facebook);
  later(24.5 * minute);
  await state.endSocialSession();
  expect(state.usedTotal).toBe(25);
  // No reload is needed for this: `minutesOn` leaves out minutes whose day is no longer `today()`.
  later(24 * 60 * minute);
  expect(state.usedTotal).toBe(0);
});

test('a limit holds once it is stored', async () => {
  const state = await open();
  vi.mocked(openDailyLimitEditor).mockImplementation(async (platform) => {
    apiClient.base = 'http://127.0.0.1:1/api';
    await expect(socialUsage.setSocialDailyLimit(platform, 45)).rejects.toThrow();
    expect(socialUsage.limitOf(platform)).toBe(20);
    apiClient.base = online;
    await socialUsage.setSocialDailyLimit(platform, 45);
    return true;
  });
  await state.changeLimit(facebook);
  await state.loadSocialMedia();
  expect([socialUsage.limitOf(facebook), socialUsage.limitOf(telegram)]).toEqual([45, 20]);
});

test('a post is drafted, saved, and moves to the others when the member has posted it', async () => {
  const composer = createState(PostComposerState, new Page({}));
  await expect(composer.savePostDraft()).rejects.toThrow('Enter text');
  composer.topic = ' ab ';
  await composer.generateAiDraft();
  expect(composer.writing.error).toContain('About what?');
  Object.assign(composer, { topic: 'My garden', tone: 'educate' });
  composer.draft.platform = 'linkedin';
  await composer.generateAiDraft();
  expect(composer.draft.text).toMatch(/^My garden: 3 things.*\n\n#MyGarden #/s);
  expect(composer.writer).toBe('by_rules');
  const { text } = composer.draft;
  await composer.savePostDraft();

  const state = await open();
  const [post] = state.pending as [SocialPost];
  expect(post).toMatchObject({ text, platform: { label: 'LinkedIn' } });
  await state.sharePostAndCheckIn(post);
  // `ask` is a bare mock up to here and gives undefined, which counts as not posted.
  expect([state.pending.length, state.sentTotal]).toEqual([1, 0]);
  vi.mocked(ask).mockResolvedValue(true);
  await state.sharePostAndCheckIn(post);
  expect([state.pending.length, state.sent[0]?.id, state.sentTotal]).toEqual([0, post.id, 1]);

  await login('leader', 'demo1234');
  // The post belongs to the login before, so for this one it does not exist, even though `ask`
  // still answers true.
  await (await open()).sharePostAndCheckIn(post);
  expect(snack.message).toContain('no longer there');
});
