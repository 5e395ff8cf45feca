/*
 * Runs the focus state and its log against a test server and a real database table, with dialogs
 * and notifications replaced by mocks. Time is moved by hand, and a reload is played by closing
 * one page and opening a state on another. The tests share the server, the log and the mocks, so
 * the set-up before each test clears the table and signs in anew.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, clearSession } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { cancelNotification, type Scheduled, scheduleNotification } from '../../services/scheduledNotifications';
import { DeepWorkScreenState } from './DeepWorkScreen.state';
import { askToLeaveFocus, askToStopFocus, showFocusDone } from './dialogs';
import { focusLog } from './focusLog';

vi.mock('./dialogs', () => ({ askToLeaveFocus: vi.fn(), askToStopFocus: vi.fn(), showFocusDone: vi.fn() }));
vi.mock('../../services/scheduledNotifications', () => ({
  cancelNotification: vi.fn(),
  scheduleNotification: vi.fn(),
}));

const { address, database } = await startTestServer();
const minute = 60_000;
/**
 * The moment for which the notification is planned, or undefined once it has been cancelled.
 */
let ring: number | undefined;

beforeEach(async () => {
  // Only these are faked. setTimeout stays real, so work that relies on it, such as a request, is
  // not held up.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'] });
  // Calls would otherwise add up across tests, and two of them check how often this was called.
  vi.mocked(showFocusDone).mockClear();
  vi.mocked(scheduleNotification).mockImplementation(({ at }: Scheduled) => void (ring = at));
  vi.mocked(cancelNotification).mockImplementation(() => void (ring = undefined));
  apiClient.base = `${address}/api`;
  await database.rows(sql`delete from focus_sessions`);
  await login('ibo', 'demo1234');
});
afterEach(() => void vi.useRealTimers());

/**
 * A new page with a new state stands for a reload: what the session knows afterwards comes from
 * storage.
 */
async function open(page = new Page({})) {
  const state = createState(DeepWorkScreenState, page);
  await state.start();
  return state;
}
const recorded = () => database.rows(sql`select task, planned_min, actual_min, completed from focus_sessions`);

test('a session outlives pauses and reloads, and one whose end has passed is completed once', async () => {
  const first = await open();
  first.task = ' Calls ';
  first.selectFocusLength(15);
  first.addFiveFocusMinutes();
  first.startFocus();
  // Has no effect, because the length is fixed once there is a session.
  first.selectFocusLength(90);
  vi.advanceTimersByTime(5 * minute);
  // 15 and 5 minutes make 1200 seconds; after 300 of them 900 are left, and 1 - 900 / 1200 is
  // 0.25.
  expect([first.remainingSeconds, first.progress, ring]).toEqual([900, 0.25, Date.now() + 15 * minute]);
  first.pauseFocus();
  expect(ring).toBeUndefined();
  // The pause does not count: the next start sets the end 900 seconds ahead of the new now.
  vi.advanceTimersByTime(10 * minute);
  first.startFocus();
  first.page.closed();

  vi.setSystemTime(Date.now() + 5 * minute);
  const second = await open();
  expect([second.task, second.running, second.remainingSeconds]).toEqual([' Calls ', true, 600]);
  second.page.closed();
  // Closing the page has to stop the ticker.
  expect(vi.getTimerCount()).toBe(0);

  // This is exactly the end, so the first tick on opening completes the session.
  vi.setSystemTime(Date.now() + 10 * minute);
  const third = await open();
  expect(showFocusDone).toHaveBeenCalledExactlyOnceWith(20);
  // The rest returns to the chosen 15 minutes, without the five that were added, while the task
  // stays.
  expect([third.session, third.remainingSeconds, third.task]).toEqual([undefined, 900, ' Calls ']);
  expect(focusLog.figures).toMatchObject({ minutes: 20, sessions: 1, week: 20 });
  await focusLog.server.load(); // the server knows the streak once it has the session
  expect(focusLog.figures).toMatchObject({ minutes: 20, sessions: 1, week: 20, streak: 1 });
  // Opening once more must not record the session again.
  await open();
  expect(await recorded()).toEqual([{ task: 'Calls', planned_min: 20, actual_min: 20, completed: true }]);
});

test('a session that ends while its member is signed out waits for them', async () => {
  const state = await open();
  state.startFocus();
  const { currentUser } = apiClient;
  apiClient.currentUser = undefined;
  vi.advanceTimersByTime(26 * minute);
  // The time is up after 25 minutes, but a tick finishes only a session that belongs to the
  // signed-in member.
  expect(state.running).toBe(true);
  apiClient.currentUser = currentUser;
  await vi.advanceTimersByTimeAsync(1000);
  await vi.waitFor(async () => expect(await recorded()).toMatchObject([{ actual_min: 25, completed: true }]));
});

test('finished early it counts from five minutes on, and whoever stays goes on where the clock stood', async () => {
  const state = await open();
  const finishAfter = async (seconds: number) => {
    state.startFocus();
    vi.advanceTimersByTime(seconds * 1000);
    vi.mocked(askToStopFocus).mockResolvedValueOnce(true);
    await state.finishDeepWorkSession();
  };
  // 299 seconds round down to 4 minutes and leave no row; 300 give 5, the least that is recorded.
  await finishAfter(299);
  await finishAfter(300);
  await vi.waitFor(async () =>
    expect(await recorded()).toEqual([{ task: '', planned_min: 25, actual_min: 5, completed: false }]),
  );
  expect(showFocusDone).not.toHaveBeenCalled();

  state.startFocus();
  vi.advanceTimersByTime(minute);
  // The mock has no answer left and gives undefined, which counts as staying, so the clock goes on
  // from 24 minutes.
  await state.finishDeepWorkSession();
  expect([state.running, state.remainingSeconds]).toEqual([true, 24 * 60]);
  // True holds the page open while the question is asked.
  expect(state.page.beforeBack?.()).toBe(true);
  await vi.waitFor(() => expect(askToLeaveFocus).toHaveBeenCalled());
  expect(state.running).toBe(true);
  vi.mocked(askToLeaveFocus).mockResolvedValueOnce(true);
  await state.confirmLeaveDeepWork();
  expect([ring, state.page.beforeBack?.(), (await open()).session]).toEqual([undefined, false, undefined]);
});

test('what could not be sent waits on the phone for its own member, and counts in the figures meanwhile', async () => {
  const state = await open();
  // Nothing is expected to answer here, so the record fails and has to wait.
  apiClient.base = 'http://127.0.0.1:9';
  state.startFocus();
  vi.advanceTimersByTime(25 * minute);
  await vi.waitFor(() => expect(snack.message).toContain('⚠️'));
  expect(focusLog.figures).toMatchObject({ minutes: 25, sessions: 1, week: 25 });
  state.page.closed();

  clearSession();
  apiClient.base = `${address}/api`;
  await login('trainee', 'demo1234');
  expect(focusLog.waiting).toEqual([]);
  await open();
  // Another member's visit must not send the waiting session under the wrong name.
  expect(await recorded()).toEqual([]);
  await login('ibo', 'demo1234');
  expect(focusLog.waiting).toHaveLength(1);
  await open();
  expect(focusLog.waiting).toEqual([]);
  expect(await recorded()).toHaveLength(1);
  expect(focusLog.figures).toMatchObject({ minutes: 25, sessions: 1 });
});
