/*
 * Checks the 90-day journey from its figures up to the saves, with the real screen state talking
 * to a test server and its database. A test signs in, opens a state, acts on it as taps would,
 * then compares the state with the stored row. Replaced versions of the global fetch delay calls
 * or let them fail. Server, database and the queue of unanswered saves are shared by the whole
 * file, so the tests depend on their order: the one that shifts the start by four days needs the
 * journey started in the test before it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { sendLeft } from '../../core/leftSaves';
import { createState, Page } from '../../core/page';
import { unanswered } from '../../core/saves';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { withoutAnswers } from '../../core/testPhone';
import { askForCustomTask } from './AddTaskDialog';
import { Journey90ScreenState } from './Journey90Screen.state';
import {
  dayState,
  journeyMomentumLabel,
  journeyScore,
  milestoneState,
  phaseState,
  projection,
  routineCompletionRate,
} from './progress';

// Vitest lifts this above the imports, so the state gets the replaced dialog. A test supplies the
// typed name itself.
vi.mock('./AddTaskDialog', () => ({ askForCustomTask: vi.fn() }));

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;
/**
 * The real fetch, taken before a spy covers it. The replacements below call this one; through
 * globalThis they would call themselves without end.
 */
const { fetch } = globalThis;
// Some tests end with their spy still in place; without this the next one would start with broken
// or delayed calls.
afterEach(() => void vi.restoreAllMocks());

/**
 * Opens the screen afresh, with a new page and state, so a second call plays another phone or a
 * restarted app.
 */
async function open() {
  const state = createState(Journey90ScreenState, new Page({}));
  await state.start();
  return state;
}
/**
 * The sorted array bears the name of the column it replaces, so tests can compare days without
 * regard to the order in which they were completed.
 */
const stored = async () =>
  database.row(sql`
    select *, array(select unnest(completed_days) order by 1) as completed_days
    from journeys where member_id = ${apiClient.currentUser?.id ?? 0}`);
/** No call of which this is true gets through. */
const breakCalls = (fails: (url: string) => boolean) =>
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    // A TypeError is what fetch itself rejects with when there is no connection.
    if (fails(String(url))) throw new TypeError('No connection');
    return fetch(url, request);
  });

test('figures follow from the completed days and what is done today', () => {
  const routines = [
    { count: 5, target: 3 },
    { count: 0, target: 1 },
  ];
  // Of the 5 done only the 3 asked for count, so it is 3 of 4; the surplus doesn't help the second
  // routine.
  expect(routineCompletionRate(routines)).toBe(0.75);
  // No routines means a target of 0, which gives 0 and not a division by zero.
  expect(routineCompletionRate([])).toBe(0);
  // Half of today's routines and no days give 0.5 × 0.25 × 100 = 12.5.
  expect([journeyScore(0, 0.5), journeyScore(90, 1)]).toEqual([12.5, 100]);
  const labels = [24, 25, 49, 50, 74, 75].map(journeyMomentumLabel);
  expect(labels).toEqual(['STARTING', 'BUILDING', 'BUILDING', 'STRONG', 'STRONG', 'ELITE']);
  const month = Array.from({ length: 30 }, (_, place) => place + 1);
  expect([0, 1, 2].map((phase) => phaseState(phase, 31, month))).toEqual(['COMPLETED', 'ACTIVE', 'UPCOMING']);
  // On day 90 the first two phases are over with one day done in each, 30 and 31, so neither is
  // completed. Day 30 still belongs to the first phase.
  expect([0, 1, 2].map((phase) => phaseState(phase, 90, [30, 31]))).toEqual(['PASSED', 'PASSED', 'ACTIVE']);
  // With 9 days done, milestone 10 is due on day 10 and locked on day 9; with 10 done the calendar
  // no longer matters.
  expect([milestoneState(10, 10, 12), milestoneState(10, 9, 10), milestoneState(10, 9, 9)]).toEqual([
    'DONE',
    'NOW',
    'LOCKED',
  ]);
  // Day 5 is completed too, but being the current day comes first. Day 7 lies ahead and still
  // shows as completed.
  const days = [5, 3, 4, 6, 7].map((day) => dayState(day, 5, [3, 5, 7]));
  expect(days).toEqual(['CURRENT', 'COMPLETED', 'OPEN', 'FUTURE', 'COMPLETED']);
  // 45 of 90 days is half the target. An empty target reads as 0, an unreadable one gives no
  // figure.
  expect([projection('100,000', 45), projection('', 45), projection('many', 45)]).toEqual([50000, 0, undefined]);
});

test('what could not be loaded is never saved over', async () => {
  await login('leader', 'demo1234');
  const before = await stored();
  // Only the reading fails. A save would get through, so its absence below shows that the state
  // never tried one.
  const calls = breakCalls((url) => url.includes('journey/get'));
  const state = await open();
  expect(state.loading).toMatchObject({ done: false, error: expect.stringMatching(/./) });
  await state.flipCheck('material_ready');
  state.written.enter({ target_rank: 'Silver' });
  await state.saveJourney();
  expect(calls.mock.calls.some(([url]) => String(url).includes('save'))).toBe(false);
  expect(await stored()).toEqual(before);
});

test('a journey is prepared, signed and started, and each step is shown only when the server has it', async () => {
  await login('ibo', 'demo1234');
  const state = await open();
  // Hides the last message first, so that an old refusal can't pass for the new one.
  const refusal = async () => {
    snack.hide();
    await state.startJourney();
    return snack.message;
  };
  expect(await refusal()).toMatch('ዲጂታል ፊርማዎን');
  state.written.enter({ signature: 'ሃና' });
  // A blank counts as not filled in, so the refusal moves on from the signature to the targets.
  state.written.enter({ target_rank: ' ' });
  expect(await refusal()).toMatch('ዒላማ መሙላት');
  for (const key of ['target_rank', 'target_bonus', 'target_ibo'] as const) state.written.enter({ [key]: '20' });
  await state.flipCheck('material_ready');
  // The check was saved together with the targets typed before it; the second check is still open,
  // which the next refusal is about.
  expect(await stored()).toMatchObject({ material_ready: true, schedule_set: false, target_rank: '20' });
  expect(await refusal()).toMatch('checklist');
  await state.flipCheck('schedule_set');

  // The name of blanks adds nothing, the other is trimmed. The new routine follows the first
  // eight, at place 8, and is last again once the first is removed.
  for (const name of ['  ', ' ማንበብ ']) {
    vi.mocked(askForCustomTask).mockResolvedValueOnce(name);
    await state.addCustomRoutine();
  }
  state.changeTarget(8, -1);
  state.changeTarget(8, 1);
  state.removeRoutine(0);
  expect(state.routines.at(-1)).toMatchObject({ name: 'ማንበብ', target_count: 2 });
  // The phone has ended the app.
  await vi.waitFor(async () => expect((await open()).routines).toEqual(state.routines));

  // Opened before the start, so it goes on believing that the journey can still be prepared.
  const otherPhone = await open();
  breakCalls((url) => url.includes('save.php'));
  expect(await refusal()).toMatch('ማስቀመጥ አልተቻለም');
  // A failed save leaves the journey unstarted on the phone as well as on the server.
  expect([state.blueprintLocked, state.journey.isLocked, (await stored())?.started_on]).toEqual([false, false, null]);
  vi.restoreAllMocks();
  expect(await refusal()).toMatch('ተጀምሯል');
  expect(state.journey).toMatchObject({ isLocked: true, currentDay: 1 });
  expect(state.routines).toHaveLength(8);

  // The journey has started meanwhile, so this tap changes no check: the phone takes over the
  // journey and routines as the server has them.
  await otherPhone.flipCheck('material_ready');
  expect(otherPhone.journey).toEqual(state.journey);
  expect(otherPhone.routines).toEqual(state.routines);
});

test('days and counts follow each other to the server, however quickly they are tapped', async () => {
  await login('ibo', 'demo1234');
  // Four days back makes today day 5. This needs the start date set by the test before; without
  // one, the subtraction would yield null.
  await database.rows(
    sql`update journeys set started_on = started_on - 4 where member_id = ${apiClient.currentUser?.id}`,
  );
  const state = await open();
  expect(state.journey.currentDay).toBe(5);
  // The first save is the slowest.
  let pause = 300;
  // The pause is read when a call begins and dropped when the first wait ends, so calls begun
  // after that go at once.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    await new Promise((resolve) => setTimeout(resolve, pause));
    pause = 0;
    return fetch(url, request);
  });
  // Taps are not awaited. The second tap on day 2 takes it back, which leaves 1 and 3.
  for (const day of [1, 2, 3, 2]) state.completeJourneyDay(day);
  // The stored row is worth reading only when no save is waiting for its answer.
  const areSent = () => vi.waitFor(() => expect(unanswered.kept).toEqual([]));
  await areSent();
  expect((await stored())?.completed_days).toEqual([1, 3]);
  state.completeJourneyDay(6);
  expect(snack.message).toMatch('የወደፊት ቀን');

  // The first phone doesn't know of day 4. Its tap takes back day 1 alone; had it sent its whole
  // list, day 4 would be lost.
  const otherPhone = await open();
  otherPhone.completeJourneyDay(4);
  await areSent();
  state.completeJourneyDay(1);
  await areSent();
  expect(state.journey.completedDays.toSorted()).toEqual([3, 4]);
  // Takes day 4 back and completes day 1 again, so that 1 and 3 are left for the check further
  // down.
  state.completeJourneyDay(4);
  state.completeJourneyDay(1);

  const [invite] = state.routines as [(typeof state.routines)[number]];
  expect(invite.target_count).toBe(3);
  pause = 300;
  // Four quick raises stop at the target of 3, and one lowering leaves 2.
  await Promise.all([1, 2, 3, 4].map(() => state.raiseRoutineCount(invite)));
  await state.lowerRoutineCount(invite);
  expect(state.countOf(invite)).toBe(2);
  // Without a network they count, too, and each goes once.
  breakCalls((url) => url.includes('routines'));
  // From 2 up to 3 and down to 2 again. Were the lowering counted twice, 1 would be left.
  await state.raiseRoutineCount(invite);
  vi.restoreAllMocks();
  await withoutAnswers(() => state.lowerRoutineCount(invite));
  await state.loadJourney();
  expect(state.countOf(invite)).toBe(2);
  await sendLeft();
  expect([(await open()).countOf(invite), unanswered.kept]).toEqual([2, []]);
  await vi.waitFor(() => expect(state.countOf(invite)).toBe(2)); // what was answered late is read anew

  // A double tap completes day 5 once and moves on by one day, not two. The new day starts with
  // counts of 0.
  await Promise.all([state.completeCurrentDay(), state.completeCurrentDay()]);
  expect(snack.message).toMatch('ቀን 5 ተጠናቋል');
  expect([state.journey.currentDay, state.countOf(invite)]).toEqual([6, 0]);
  // Counts for day 6, which is why day 5 still has its 2 below.
  await state.raiseRoutineCount(invite);

  // The calendar has not moved on; what was done ahead is there when the day is.
  const later = await open();
  expect([later.journey.currentDay, later.countOf(invite)]).toEqual([5, 2]);
  expect(later.journey.completedDays.toSorted()).toEqual([1, 3, 5]);
  // Completing day 5 leads to day 6 again, with the 1 counted there ahead of time.
  await later.completeCurrentDay();
  expect(later.countOf(invite)).toBe(1);
});

test.each([
  ['while the tap is on its way', 100, 500],
  ['after the tap was answered', 500, 100],
])('a reading from before a tap that comes %s does not undo it with the next tap', async (_, reading, saving) => {
  await login('ibo', 'demo1234');
  // Earlier tests left completed days on this member, and a tap on one of those would take it
  // back.
  await database.rows(sql`update journeys set completed_days = '{}' where member_id = ${apiClient.currentUser?.id}`);
  const state = await open();
  const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    // The server answers before the wait, so a delayed reading carries the days as they were
    // before the tap.
    const answer = await fetch(url, request);
    await pause(request?.method === 'POST' ? saving : reading);
    return answer;
  });
  const read = state.loadJourney();
  await pause(50); // it has been answered, and is on its way
  state.completeJourneyDay(1);
  await pause(300);
  // At about 350 ms the old reading has arrived in the first case and is still under way in the
  // second. Both must end with days 1 and 2.
  state.completeJourneyDay(2);
  await read;
  await vi.waitFor(() => expect(unanswered.kept).toEqual([]));
  expect((await stored())?.completed_days).toEqual([1, 2]);
  expect(state.journey.completedDays.toSorted()).toEqual([1, 2]);
});

test('the last day is saved like the others, and nobody is congratulated for days that were not done', async () => {
  await login('ibo', 'demo1234');
  // A start 89 days ago makes today day 90, the last one.
  const become = (days: string) =>
    database.rows(sql`
      update journeys set started_on = current_date - 89, completed_days = ${days}::int[]
      where member_id = ${apiClient.currentUser?.id ?? 0}`);
  const finish = async () => {
    const state = await open();
    await state.completeCurrentDay();
    return snack.message;
  };
  await become('{1,2}');
  // The two stored days and today make 3.
  expect(await finish()).toMatch('ከ90 ቀን 3 ሰርተዋል');
  expect((await stored())?.completed_days).toEqual([1, 2, 90]);
  // An array in a template is joined with commas, which gives the list form Postgres reads. Days 1
  // to 89 and today are all 90.
  await become(`{${Array.from({ length: 89 }, (_, place) => place + 1)}}`);
  expect(await finish()).toMatch('🎉');
});

test('what was written is saved on the way out, and follows when there was no network', async () => {
  await login('trainee', 'demo1234');
  const state = await open();
  state.changeTarget(0, 1);
  expect(state.page.beforeBack?.()).toBe(false); // until they are locked, the routines stay on the phone
  state.written.enter({ target_reward: 'ቤት' });
  // Everything fails from here on, readings too, so what the reopened screen shows comes from the
  // phone.
  const calls = breakCalls(() => true);
  expect(state.page.beforeBack?.()).toBe(true);
  // Once the save has failed and is kept for later, nothing holds up the way back any more.
  await vi.waitFor(() => expect([state.page.beforeBack?.(), unanswered.left.length]).toEqual([false, 1]));
  state.page.closed();
  const { written, routines } = await open();
  expect([written.fields.target_reward, routines[0]?.target_count]).toEqual(['ቤት', 4]);
  calls.mockRestore();
  await sendLeft();
  expect((await stored())?.target_reward).toBe('ቤት');
});
