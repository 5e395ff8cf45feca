/*
 * Checks what a member finds when the app has ended with saves still unanswered. A test starts a
 * phone, lets requests hang or lose their answers, and starts another one from what the first has
 * stored; sendLeft then delivers what was left over. `other` is signed in as the same member and
 * serves as a second phone and as a direct look at the server. All tests share that member, so
 * several first delete the rows that an earlier one may have left.
 */
import { expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { startPhone, storeAfterEnd, withoutAnswers } from '../core/testPhone';

// Questions of the app are answered with yes at once, so no test waits for a tap.
vi.mock('../core/ask', () => ({ ask: async () => true }));

const { address, database, signIn } = await startTestServer();
const start = (store?: object) =>
  startPhone(
    address,
    'ibo',
    async () => ({
      ...(await import('../core/leftSaves')),
      ...(await import('../core/saves')),
      ...(await import('./habits/HabitsScreen.state')),
      ...(await import('./journey/Journey90Screen.state')),
      ...(await import('./mental_bank/MentalBankScreen.state')),
    }),
    store,
  );
type Phone = Awaited<ReturnType<typeof start>>;
const other = await signIn('ibo');

const startAgain = async (phone: Phone) => start(await storeAfterEnd(phone));
/** What these phones save meanwhile never leaves, but for the paths or words that do without an answer. */
const holdSaves = (arrives = /^$/) => {
  // The real fetch has to be taken before the spy replaces it, or the spy would call itself. Reads
  // pass as usual; a save that may arrive reaches the server, but its promise never settles, which
  // is how a lost answer looks to the phone.
  const { fetch } = globalThis;
  return vi.spyOn(globalThis, 'fetch').mockImplementation(async (url, request) => {
    if (request?.method !== 'POST') return fetch(url, request);
    if (arrives.test(String(request.body))) await fetch(url, request);
    return new Promise(() => {});
  });
};

test('days and steps of the journey arrive once, days later, and undo nothing that another phone has done since', async () => {
  await database.rows(sql`
    insert into journeys (member_id, started_on, completed_days) values (${other.id}, current_date - 5, '{1}')
    on conflict (member_id) do update set started_on = excluded.started_on, completed_days = excluded.completed_days`);
  const before = await start();
  const journey = await before.open(before.Journey90ScreenState, {});
  if (!journey.blueprintLocked) await journey.lockRoutineBlueprint();
  const [routine] = journey.routines as [(typeof journey.routines)[number]];
  const countOf = () => database.row(sql`select count from journey_counts where routine_id = ${routine.id}`);
  // One step arrives without an answer, the next one never leaves; nor do the days.
  const network = holdSaves(/"log"/);
  // Not awaited, as these saves get no answer while the network is held.
  for (let step = 0; step < 2; step++) void journey.raiseRoutineCount(routine);
  // Day 4 is tapped twice, so it ends as not done; days 2 and 3 are done.
  for (const day of [2, 3, 4, 4]) journey.completeJourneyDay(day);
  await vi.waitFor(async () => expect(await countOf()).toEqual({ count: 1 }));
  network.mockRestore();

  // The second phone has meanwhile taken back day 1 and done 4 and 5. Of these, the late taps may
  // change only their own days: 2 and 3 are added, 4 goes, 5 stays and 1 does not return.
  await database.rows(sql`update journeys set completed_days = '{4,5}' where member_id = ${other.id}`);
  // Without these rows the server cannot know a repeated save by its earlier answer. The step that
  // had arrived must still count once, so the sum is 2 and not 3.
  await database.rows(sql`delete from answers`); // as after some days
  const after = await startAgain(before);
  await after.sendLeft();
  expect(await countOf()).toEqual({ count: 2 });
  const { completedDays } = (await after.open(after.Journey90ScreenState, {})).journey;
  expect(completedDays.toSorted()).toEqual([2, 3, 5]);
  expect(after.unanswered.kept).toEqual([]);
});

test('what was typed while an earlier save was on its way is there again, and takes its place', async () => {
  await database.rows(sql`delete from journeys`);
  const before = await start();
  const journey = await before.open(before.Journey90ScreenState, {});
  const network = holdSaves();
  journey.written.enter({ target_rank: 'Silver' });
  // This save takes Silver along with the check. Gold is typed afterwards and is in no request
  // yet, so the new start has to bring it back from the phone's store.
  void journey.flipCheck('material_ready');
  journey.written.enter({ target_rank: 'Gold' });
  network.mockRestore();
  const after = await startAgain(before);
  await after.sendLeft();
  const target = async () => (await other.get('/journey/get.php')).data.target_rank;
  // sendLeft delivers the save as it was made; Gold reaches the server only with saveJourney
  // below.
  expect(await target()).toBe('Silver');
  const again = await after.open(after.Journey90ScreenState, {});
  expect(again.written.fields).toMatchObject({ material_ready: true, target_rank: 'Gold' });
  expect(await again.saveJourney()).toBe(true);
  expect(await target()).toBe('Gold');
});

test('a habit whose answer was lost has begun, and none that another phone has begun since gives way unasked', async () => {
  const write = async (phone: Phone, newHabit: string) => {
    const state = await phone.open(phone.HabitsScreenState, {});
    // A challenge that is running has to give way before a new plan can be written.
    if (state.challenge) await state.confirmHabitRestart();
    Object.assign(state.plan, { oldHabit: 'Late', newHabit });
    return state;
  };
  const before = await start();
  const state = await write(before, 'Read');
  // The server begins the habit, but the phone does not hear of it and still has the save to
  // repeat.
  await withoutAnswers(state.createHabitChallenge);
  const after = await startAgain(before);
  await after.sendLeft();
  expect(await after.open(after.HabitsScreenState, {})).toMatchObject({
    isPlanning: false,
    challenge: { newHabit: 'Read' },
  });

  // This plan is written but not sent, so it comes back after the new start as a plan, beside the
  // habit that `other` begins next.
  await write(after, 'Sing');
  const last = await startAgain(after);
  await other.post('/habits/create.php', { oldHabit: 'Sugar', newHabit: 'Walk' });
  const planned = await last.open(last.HabitsScreenState, {});
  expect(planned).toMatchObject({ isPlanning: true, plan: { newHabit: 'Sing' } });
  // The plan was made without knowing of Walk, so it must not replace it; the screen shows Walk
  // instead.
  await planned.createHabitChallenge();
  await vi.waitFor(() => expect(planned).toMatchObject({ isPlanning: false, challenge: { newHabit: 'Walk' } }));
});

test('a first covenant that is on its way still stands there after a new start, and is signed once it has arrived', async () => {
  await database.rows(sql`delete from mental_banks where member_id = ${other.id}`);
  const before = await start();
  const bank = await before.open(before.MentalBankScreenState, {});
  const activities = Array(7).fill('Call');
  bank.writeCovenant({ last_year_income: '9', future_target: '2,500', activities, full_name: 'Hana' });
  Object.assign(bank, { isAgreed: true, signatureStrokes: [[{ x: 1, y: 1 }]] });
  const network = holdSaves();
  void bank.saveCovenant();
  // The phone has to have noted the save before its store is taken, or the next start would know
  // nothing of it.
  await vi.waitFor(() => expect(before.unanswered.kept).toHaveLength(1));
  network.mockRestore();
  const after = await startAgain(before);
  // The second start cannot deliver either, so the covenant is still under way when the screen
  // opens and shows the form with what was typed.
  const stillHeld = holdSaves();
  void after.sendLeft();
  const again = await after.open(after.MentalBankScreenState, {});
  expect([again.view, again.form.fields.future_target]).toEqual(['onboarding', '2,500']);
  stillHeld.mockRestore();
  const last = await startAgain(after);
  await last.sendLeft();
  const { view, form } = await last.open(last.MentalBankScreenState, {});
  // Once delivered, the ledger takes the form's place, and nothing in the form counts as unsaved
  // any more.
  expect([view, form.isChanged]).toEqual(['ledger', false]);
});

test('a start whose answer was lost, with another routine and rank since, is one start with what was chosen last', async () => {
  await database.rows(sql`delete from journey_counts`);
  await database.rows(sql`delete from journey_routines`);
  await database.rows(sql`delete from journeys`);
  const phone = await start();
  const journey = await phone.open(phone.Journey90ScreenState, {});
  for (const key of ['signature', 'target_rank', 'target_bonus', 'target_ibo'] as const)
    journey.written.enter({ [key]: '20' });
  journey.written.enter({ material_ready: true, schedule_set: true });
  await withoutAnswers(() => journey.startJourney(), 'journey');
  // The server has the journey by now, while this phone still takes it for not begun.
  expect(journey.journey.isLocked).toBe(false);
  journey.removeRoutine(0);
  const { length } = journey.routines;
  journey.written.enter({ target_rank: 'Gold' });
  await journey.startJourney();
  expect([journey.journey.isLocked, journey.journey.written.target_rank]).toEqual([true, 'Gold']);
  // The routines of the first start are not added to those of the second: there are as many rows
  // as the screen had left after the removal.
  expect(await database.rows(sql`select from journey_routines where member_id = ${other.id}`)).toHaveLength(length);
});

test('a work day of yesterday that was on its way when the phone ended the app is closed, and not offered again', async () => {
  const before = await start();
  const bank = await before.open(before.MentalBankScreenState, {});
  const report_date = new Date(Date.now() - 86_400_000).toISOString().slice(0, 10);
  bank.write({ report_date, today_goal: 'Two calls' });
  const network = holdSaves();
  void bank.lockTodaySession();
  await vi.waitFor(() => expect(before.unanswered.kept).toHaveLength(1));
  network.mockRestore();
  const after = await startAgain(before);
  await after.sendLeft();
  const { record } = await after.open(after.MentalBankScreenState, {});
  // The screen offers an empty record for a later day. Dates written as year, month and day
  // compare rightly as text.
  expect([record.today_goal, record.report_date > report_date]).toEqual(['', true]);
});
