/*
 * Plays two phones of one member against a test server with its own database, and checks what
 * becomes of a save that starts from outdated data. In most tests both pages are opened first;
 * then one phone saves, and the other follows without having seen it. Changes to different fields
 * are merged, while a clash over the same one is refused once and may be repeated knowingly.
 * Server, phones and member are shared by all tests, so what one leaves in the database is there
 * for the next; some begin by deleting rows for that reason.
 */
import { expect, test, vi } from 'vitest';
import type { Row } from '../../server/core/database';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';

// Answers every question with yes, as nobody is there to tap a button and a waiting question would
// hold up the test.
vi.mock('../core/ask', () => ({ ask: async () => true }));

const { address, database } = await startTestServer();
/**
 * Everything a test uses of the app is taken from the phone it belongs to, as `one.Page` or
 * `other.snack`. Where two of these modules export the same name, the later spread wins.
 */
const phone = (name = 'ibo') =>
  startPhone(address, name, async () => ({
    ...(await import('./mental_bank/MentalBankScreen.state')),
    ...(await import('./mental_bank/mentalBank')),
    ...(await import('./goals/GoalsScreen.state')),
    ...(await import('./goals/GoalSettingScreen.state')),
    ...(await import('./dreams/DreamForm.state')),
    ...(await import('./journey/Journey90Screen.state')),
    ...(await import('./habits/HabitsScreen.state')),
    ...(await import('../core/Edit')),
    ...(await import('../core/page')),
    ...(await import('../core/api')),
    ...(await import('../core/snack')),
  }));
/**
 * Both take the default name, so they are signed in as the same member; that is what makes their
 * saves meet.
 */
const [one, other] = [await phone(), await phone()];
const me = one.apiClient.currentUser?.id ?? 0;
/**
 * Turns a rejection into its message. Work that succeeds gives its own result instead, so an
 * expected refusal that doesn't come fails the assertion.
 */
const message = async (work: () => Promise<unknown>) => work().catch((error: Error) => error.message);

test('a day that two phones close counts once, unless its member closes it once more knowingly', async () => {
  await database.rows(sql`delete from mental_bank_records where member_id = ${me} and day >= current_date - 1`);
  // Both must be opened before either closes the day; a page opened later would already know of
  // the other's record.
  const [here, there] = [
    await one.open(one.MentalBankScreenState, {}),
    await other.open(other.MentalBankScreenState, {}),
  ];
  for (const state of [here, there]) {
    state.write({ today_goal: 'Call' });
    state.setActivityHours(0, '1');
  }
  // Counts by the goal's text, whatever the day or the phone, so a second record from `there`
  // would show here.
  const closed = async () =>
    (await database.row(sql`select count(*) from mental_bank_records where member_id = ${me} and today_goal = 'Call'`))
      ?.count;
  await here.lockTodaySession();
  await there.lockTodaySession();
  // The second phone's close adds no record and leaves its day open, with the typed goal still in
  // it.
  expect([await closed(), there.locked, there.record.today_goal]).toEqual([1, false, 'Call']);
  // The same call once more is the knowing repetition: the count goes from 1 to 2.
  await there.lockTodaySession();
  expect([await closed(), there.locked]).toEqual([2, true]);

  // The covenant, signed anew on both.
  const sign = async (state: typeof here) => {
    Object.assign(state, { isAgreed: true, signatureStrokes: [[{ x: 1, y: 1 }]] });
    await state.saveCovenant();
  };
  // The phones change different places of the seven activities, 6 and 5, so a merge by place keeps
  // both. A merge of the list as a whole would lose 'Sing' or 'Run'.
  here.writeCovenant({ future_target: '900000', activities: here.covenant.activities.with(6, 'Sing') });
  there.writeCovenant({ additional_goal: 'A car', activities: there.covenant.activities.with(5, 'Run') });
  await sign(here);
  await sign(there);
  expect(there.bank?.covenant).toMatchObject({ future_target: '900000', additional_goal: 'A car' });
  expect(there.bank?.covenant.activities.slice(5)).toEqual(['Run', 'Sing']);
  // Typed before the covenant is deleted from the first phone. Signing must then bring back the
  // whole covenant, with the 900000 that was not typed anew, rather than only the changed field.
  there.writeCovenant({ additional_goal: 'A house' });
  await one.deleteMentalBankOnServer();
  await sign(there);
  expect(there.bank?.covenant).toMatchObject({ future_target: '900000', additional_goal: 'A house' });
});

test('goals of a period, life goals and dreams keep what the other phone has changed', async () => {
  const [here, there] = [await one.open(one.GoalsScreenState, {}), await other.open(other.GoalsScreenState, {})];
  for (const { goals } of [here, there]) goals.weekly.edit();
  // Only `income` clashes, 70 against 90; `sales` and `recruits` are each entered on one phone.
  here.goals.weekly.enter({ sales: '777', income: '70' });
  there.goals.weekly.enter({ recruits: '5', income: '90' });
  await here.saveGoalWithProof(here.goals.weekly);
  await there.saveGoalWithProof(there.goals.weekly);
  // The refused form stays open with its own 90, and the error names the 70 it would replace.
  expect(there.goals.weekly).toMatchObject({
    form: { income: '90' },
    saving: { error: expect.stringContaining('70') },
  });
  await there.saveGoalWithProof(there.goals.weekly);
  // After the repetition the form is gone, and the targets are numbers: 777 from the first phone,
  // 5 and 90 from the second.
  expect(there.goals.weekly).toMatchObject({ form: undefined, targets: { sales: 777, recruits: 5, income: 90 } });

  const [list, later] = [
    await one.open(one.GoalSettingScreenState, {}),
    await other.open(other.GoalSettingScreenState, {}),
  ];
  const added = list.newLifeGoal('family');
  added.fields.title = 'A house';
  await list.createLifeGoal(added);
  const { id = 0 } = list.goals.at(-1) ?? {};
  // The edit is made while the fields still hold 2 and 0, and the changes are put in afterwards,
  // so they count as departures from those values. It is sent only when the returned function is
  // called, and a second call sends the same edit again.
  const change = (on: typeof one, state: typeof list, changes: Row) => {
    const fields = { priority: 2, progress: 0 };
    const edit = new on.Edit(() => fields);
    Object.assign(fields, changes);
    return () => state.editLifeGoal(id, edit);
  };
  // Made first but sent last: it still starts from progress 0 when the server already has 60. Its
  // priority is unchanged, so the 1 saved in between must survive.
  const late = change(other, later, { progress: 10 });
  await change(one, list, { progress: 60 })();
  await change(other, later, { priority: 1 })();
  expect(later.goals.at(-1)).toMatchObject({ priority: 1, progress: 60 });
  expect(await message(late)).toContain('60');
  await late();
  expect(later.goals.at(-1)).toMatchObject({ priority: 1, progress: 10 });

  const sheet = () => ({ sheet: new one.Page<object, any>({}) });
  const first = await one.open(one.DreamFormState, { dream: undefined, ...sheet() });
  Object.assign(first, { title: 'House', description: 'Blue', year: '2031' });
  await first.save();
  // Both forms start from the same saved dream and change different fields, so the second save
  // must not put back 'Blue' or 2031.
  const forms = [
    await one.open(one.DreamFormState, { dream: first.dream, ...sheet() }),
    await other.open(other.DreamFormState, { dream: first.dream, ...sheet() }),
  ] as const;
  Object.assign(forms[0], { description: 'Green', year: '2035' });
  Object.assign(forms[1], { title: 'Big house' });
  await forms[0].save();
  await forms[1].save();
  expect(forms[1].dream).toMatchObject({ title: 'Big house', description: 'Green', targetYear: '2035' });
});

test('the journey’s targets, checks, routines and counts are those of both phones', async () => {
  const [here, there] = [
    await one.open(one.Journey90ScreenState, {}),
    await other.open(other.Journey90ScreenState, {}),
  ];
  here.written.enter({ target_rank: 'Gold' });
  // No save is called for the rank typed above, yet the other phone is expected to learn of
  // 'Gold': a flipped check takes along what was written.
  await here.flipCheck('material_ready');
  there.written.enter({ target_bonus: '20' });
  await there.flipCheck('schedule_set');
  expect(there.journey).toMatchObject({
    written: { material_ready: true, schedule_set: true, target_rank: 'Gold', target_bonus: '20' },
  });
  here.written.enter({ target_rank: 'Crown' });
  await here.saveJourney();
  there.written.enter({ target_rank: 'Silver' });
  expect(await there.saveJourney()).toBe(false);
  expect(other.snack.message).toContain('Crown');
  expect(await there.saveJourney()).toBe(false); // the page saves by itself, too: only the member decides
  // Repeating the save is not enough here. Only the action offered in the message overrides
  // 'Crown'.
  expect(await other.snack.options.action?.run()).toBe(true);

  here.removeRoutine(0);
  await here.lockRoutineBlueprint();
  await there.lockRoutineBlueprint();
  expect(there.savingRoutines).toMatchObject({ status: 409 });
  // The refused phone takes over the routines of the other, which may happen after its own call
  // has settled, hence the waiting.
  await vi.waitFor(() => expect(there.routines).toEqual(here.routines));

  await here.loadJourney();
  for (const key of ['signature', 'target_ibo'] as const) here.written.enter({ [key]: '20' });
  await here.startJourney();
  await there.loadJourney();
  const [routine] = here.routines as [(typeof here.routines)[number]];
  await here.raiseRoutineCount(routine);
  await there.raiseRoutineCount(routine);
  // Each phone raises from 0. Sending the reached number would leave 1; the expected 2 shows that
  // raises add up.
  expect(there.countOf(routine)).toBe(2);
  await here.lowerRoutineCount(routine);
  // This phone last saw 1 after its own raise. Lowering takes one from the 2 on the server, so 1
  // remains and not 0.
  expect(here.countOf(routine)).toBe(1);
});

test('a habit that was begun or answered on the other phone is not undone', async () => {
  await database.rows(sql`delete from habit_challenges where member_id = ${me}`);
  const [here, there] = [await one.open(one.HabitsScreenState, {}), await other.open(other.HabitsScreenState, {})];
  // A third page on which nothing is typed, to compare with `there`, whose plan has been filled
  // in.
  const idle = await other.open(other.HabitsScreenState, {});
  Object.assign(here.plan, { oldHabit: 'Late nights', newHabit: 'Read' });
  Object.assign(there.plan, { oldHabit: 'Sugar', newHabit: 'Walk' });
  await here.createHabitChallenge();
  await there.createHabitChallenge();
  await vi.waitFor(() => expect(there.challenge).toMatchObject({ newHabit: 'Read' }));
  idle.page.covered = true; // where nothing was written, the form gives way as soon as it is seen again
  idle.page.covered = false;
  await vi.waitFor(() => expect(idle).toMatchObject({ isPlanning: false, challenge: { newHabit: 'Read' } }));

  await here.checkInHabit(1, 'yes');
  await there.checkInHabit(1, 'no');
  // Day 1 keeps the first answer, 'yes', and the late 'no' doesn't break the streak of 1.
  await vi.waitFor(() => expect(there.challenge).toMatchObject({ currentStreak: 1, checkHistory: { 1: 'yes' } }));

  // What was typed is still there for whoever begins anew knowingly.
  await there.confirmHabitRestart();
  await there.createHabitChallenge();
  expect(there.challenge).toMatchObject({ newHabit: 'Walk' });
});

test('a page that begins with what it showed last merges what the other phone has done since', async () => {
  await database.rows(sql`delete from mental_bank_records where member_id = ${me}`);
  const pages = () => [one.MentalBankScreenState, one.GoalsScreenState, one.Journey90ScreenState] as const;
  // Opened once so that the first phone has something to begin with later. Everything the other
  // phone does below comes after this.
  for (const State of pages()) await one.open<object, void, object>(State, {});
  const [bank, goals, journey] = [
    await other.open(other.MentalBankScreenState, {}),
    await other.open(other.GoalsScreenState, {}),
    await other.open(other.Journey90ScreenState, {}),
  ];
  const closeDay = (state: typeof bank) => {
    state.write({ today_goal: 'Call' });
    state.setActivityHours(0, '1');
    return state.lockTodaySession();
  };
  await closeDay(bank);
  goals.goals.monthly.edit();
  goals.goals.monthly.enter({ sales: '31', income: '32' });
  await goals.saveGoalWithProof(goals.goals.monthly);
  journey.completeJourneyDay(1);
  await journey.saveJourney();
  const [routine] = journey.routines as [(typeof journey.routines)[number]];
  // Read before the raise, so the final count is this number plus one raise from each phone.
  const counted = journey.countOf(routine);
  await journey.raiseRoutineCount(routine);

  // Not a moment is waited for the newest.
  const begin = <State extends { start(): unknown; loading: { done: boolean } }>(
    Screen: new (page: InstanceType<typeof one.Page<object, void>>) => State,
  ) => {
    // `start` is called by hand and not awaited, so that `done` can be checked at once, before an
    // answer could have come.
    const state = one.createState(Screen as never, new one.Page({})) as unknown as State;
    const started = state.start();
    expect(state.loading.done).toBe(true);
    return { state, started };
  };
  const [day, month, days] = [
    begin(one.MentalBankScreenState),
    begin(one.GoalsScreenState),
    begin(one.Journey90ScreenState),
  ];
  // Edited while the page still shows the old goals. The untouched `sales` must later take up 31,
  // while the typed 33 stays.
  const { monthly } = month.state.goals;
  monthly.edit();
  monthly.enter({ income: '33' });
  const marked = days.state.completeJourneyDay(1);
  const raised = days.state.raiseRoutineCount(routine);
  await closeDay(day.state);
  // The loads and the changes made meanwhile have to settle together before anything is compared.
  await Promise.all([day.started, month.started, days.started, marked, raised, days.state.saveJourney()]);

  expect(day.state.saving).toMatchObject({ status: 409 });
  expect(day.state.record.today_goal).toBe('Call');
  expect(monthly.form).toMatchObject({ sales: '31', income: '33' });
  await month.state.saveGoalWithProof(monthly);
  // 33 was typed without knowing of 32, so even after the merge this first save is refused.
  expect(monthly.saving.error).toContain('32');
  await vi.waitFor(() => expect(days.state.countOf(routine)).toBe(counted + 2));
  // Both phones completed day 1; it is listed once, whereas the raises above count twice.
  expect(days.state.journey.completedDays).toEqual([1]);
});
