/*
 * Drives the goal and life goal screens' state objects against a test server and its database,
 * without drawing anything. The first test only calls the shared rules; the others log in first,
 * because the requests and `stored` depend on who `apiClient` has as its user. A lost connection
 * is imitated by replacing the global `fetch`, which is put back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { buildLocalGoalAnalysis } from '../../../common/growth/goalAnalysis';
import { parseGoalTargets, percentReached } from '../../../common/growth/goals';
import { lifeAreas } from '../../../common/growth/lifeAreas';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient, apiPost } from '../../core/api';
import { Edit } from '../../core/Edit';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { GoalSettingScreenState } from './GoalSettingScreen.state';
import { GoalsScreenState } from './GoalsScreen.state';

const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;
/**
 * Taken before any spy stands in its place, so that `breakCalls` can pass other calls on without
 * calling itself.
 */
const { fetch } = globalThis;
afterEach(() => void vi.restoreAllMocks());

/**
 * Only addresses that contain `path` fail: with 'goals/save' the list can still be read.
 */
const breakCalls = (path: string) =>
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    // `fetch` itself rejects with a TypeError when the network fails, so the app's code meets the
    // same kind of error here.
    if (String(url).includes(path)) throw new TypeError('No connection');
    return fetch(url, request);
  });
/**
 * Each call makes a state with a page of its own, which lets one test play a second phone or a
 * restarted app. A failed load doesn't throw here; it stands in `state.loading`.
 */
async function open() {
  const state = createState(GoalsScreenState, new Page({}));
  await state.start();
  return state;
}
/**
 * Reads the rows past the API; the fixed order lets two readings be compared.
 */
const stored = () =>
  database.rows(sql`select * from goals where member_id = ${apiClient.currentUser?.id ?? 0} order by period`);
/**
 * This name is not 32 hex digits and .jpg, so `keepScreenshot` gives each picture a new one, and
 * two picks get different addresses.
 */
const picture = () => new File([Buffer.from('ffd8ffe000104a46494600010100000100010000ffd9', 'hex')], 'proof.jpg');

test('the analysis by rules tells those who are behind from those who are on track', () => {
  // Gives the percentages of the summary, then the first 16 letters of each recommendation, so
  // that the rest of the wording may change.
  const analyse = (sales: number, target: number, prospects: number, income = 2) => {
    const actuals = { sales, points: 5, prospects, recruits: 0 };
    const { summary, recommendations } = buildLocalGoalAnalysis({ sales: target, income }, actuals, 'en');
    return [summary.match(/\d+%/g)?.join(' '), ...recommendations.map((text) => text.slice(0, 16))];
  };
  // This call and the next stand on either side of the limits: 49.6 of 100 shows as 50% and 49.4
  // as 49%, and 5 prospects are enough where 4 are few. The 5 points against an income goal of 2
  // give the 250%.
  expect(analyse(49.6, 100, 5)).toEqual(['50% 250%', 'Your sales are g', 'Your flow of pro']);
  expect(analyse(49.4, 100, 4)).toEqual(['49% 250%', 'Your sales are b', 'You have few pro']);
  // Of what has no goal nothing is said.
  expect(analyse(10, 0, 0, 20)).toEqual(['25%', 'You have few pro', 'Build on the poi']);
  expect(analyse(10, 20, 0, 0)).toEqual(['50%', 'Your sales are g', 'You have few pro']);
  const nothing = { sales: 0, points: 0, prospects: 0, recruits: 0 };
  expect(buildLocalGoalAnalysis({ sales: 0, income: 0 }, nothing, 'en').recommendations).toEqual([
    expect.stringMatching(/^Set a target/),
  ]);
  // A target of 0 gives 0, and 5 of 2 stops at 100, unlike the 250% in the summary above.
  expect([percentReached(5, 0), percentReached(5, 2), percentReached(1, 4)]).toEqual([0, 100, 25]);
  expect(parseGoalTargets({ rank: 'Gold', income: 7.9 })).toMatchObject({ rank: 'Diamond', income: 7.9, awards: '' });
});

test('what could not be loaded is never saved over', async () => {
  await login('ibo', 'demo1234');
  const before = await stored();
  breakCalls('goals/list');
  const state = await open();
  expect(state.loading).toMatchObject({ done: false, error: expect.stringMatching(/./) });
  // The goals here are still the empty defaults, so a save that went through would replace the
  // member's stored rows.
  state.goals.weekly.edit();
  await state.saveGoalWithProof(state.goals.weekly);
  expect(await stored()).toEqual(before);
});

test('a goal is saved with its proof, and moves with the report of the day', async () => {
  await login('ibo', 'demo1234');
  const state = await open();
  const { weekly, monthly } = state.goals;
  // `enter` changes nothing until `edit` has made a form. The monthly goal is changed too but not
  // saved, to show that saving the weekly one leaves it alone.
  weekly.edit();
  weekly.enter({ sales: '1000', income: '', awards: ' Dubai ' });
  monthly.edit();
  monthly.enter({ sales: '7' });
  weekly.keepScreenshot(picture());

  breakCalls('goals/save');
  // The form and the picture are cleared only after an answer, so the later tries need no second
  // pick.
  await state.saveGoalWithProof(weekly);
  expect(snack.message).toMatch('ማስቀመጥ አልተሳካም');
  vi.restoreAllMocks();
  // A sum that can't be read stops the save before anything is sent; '1,000' is read as 1000.
  weekly.enter({ sales: '1.000' });
  await state.saveGoalWithProof(weekly);
  expect(snack.message).toMatch('1,500');
  weekly.enter({ sales: '1,000' });
  await state.saveGoalWithProof(weekly);
  expect([weekly.form, weekly.record.isChanged, monthly.form?.sales]).toEqual([undefined, false, '7']);
  expect(weekly.targets).toMatchObject({
    sales: 1000,
    income: 0,
    awards: 'Dubai',
    screenshotUrl: expect.stringMatching(/jpg$/),
  });

  // The phone has ended the app.
  await vi.waitFor(async () => expect((await open()).goals.monthly).toMatchObject({ form: { sales: '7' } }));

  const { sales } = state.actuals.weekly;
  await apiPost('/v1/ibo/daily_report.php', { report_date: '', sales_actual_usd: 5000 });
  const later = await open();
  expect(later.actuals.weekly.sales).toBeGreaterThan(sales);

  // Another phone, which still shows the older proof, leaves the newer one.
  weekly.edit();
  // `later` was loaded before this pick, so it still holds the older address when it saves below.
  weekly.keepScreenshot(picture());
  await state.saveGoalWithProof(weekly);
  later.goals.weekly.edit();
  await later.saveGoalWithProof(later.goals.weekly);
  expect(later.goals.weekly.form).toBe(undefined);
  const proof = later.goals.weekly.proofPicture;
  expect(proof).toBe(weekly.proofPicture);
  expect((await fetch(proof, { headers: { cookie: `files=${apiClient.token}` } })).headers.get('content-type')).toBe(
    'image/jpeg',
  );

  // One that has picked its own by then replaces it once that was said.
  later.goals.weekly.edit();
  later.goals.weekly.keepScreenshot(picture());
  weekly.edit();
  weekly.keepScreenshot(picture());
  await state.saveGoalWithProof(weekly);
  // Loading brings the newer proof into the targets, while the picture picked on this phone stays.
  // The first save after that is refused with 409, and the same call again goes through.
  await later.loadGoals();
  await later.saveGoalWithProof(later.goals.weekly);
  expect(later.goals.weekly.saving.status).toBe(409);
  await later.saveGoalWithProof(later.goals.weekly);
  expect(later.goals.weekly.form).toBe(undefined);

  const url = later.goals.weekly.targets.screenshotUrl;
  await login('leader', 'demo1234');
  // Another member's token doesn't open the picture, nor can that member store its address as
  // their own proof.
  expect((await fetch(`${address}${url}?t=${apiClient.token}`)).status).toBe(404);
  await expect(apiPost('/v1/goals/save.php', { goal_type: 'weekly', bonus_screenshot: url })).rejects.toThrow();
});

test('without the server the phone analyses the figures that it has', async () => {
  await login('ibo', 'demo1234');
  const state = await open();
  await state.runGoalAnalysis();
  const { analysis } = state;
  expect(analysis?.summary).toMatch(/\d%/);
  breakCalls('goal_analysis');
  await state.runGoalAnalysis();
  expect(state.analysis).toEqual(analysis);
});

test('a new life goal stands in its area and time frame, and is changed there', async () => {
  await login('leader', 'demo1234');
  const state = createState(GoalSettingScreenState, new Page({}));
  await state.start();
  const [health, family] = lifeAreas as [(typeof lifeAreas)[number], (typeof lifeAreas)[number]];
  const form = state.newLifeGoal('family');
  Object.assign(form.fields, { horizon: 2, priority: 1, title: 'A house ' });
  await state.createLifeGoal(form);
  expect(state.horizon).toBe(2);
  expect([state.goalsIn(health), state.goalsIn(family)]).toMatchObject([[], [{ title: 'A house' }]]);

  const { id } = state.goals[0] as (typeof state.goals)[number];
  const fields = { priority: 1, progress: 0 };
  // The edit reads `fields` through a function, so values set after it was made are still sent. A
  // progress of 100 makes the goal done.
  const edit = new Edit(() => fields);
  Object.assign(fields, { priority: 3, progress: 100 });
  await state.editLifeGoal(id, edit);
  expect(state.goalsIn(family)).toMatchObject([{ priority: 3, done: true }]);
  const { goals } = state;
  for (const shown of [goals, goals]) {
    state.goals = shown; // the second time as on another phone, which doesn't know that it is gone
    await state.deleteLifeGoal(id);
    expect(state.goals).toEqual([]);
  }
});
