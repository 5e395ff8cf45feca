import { afterEach, expect, test, vi } from 'vitest';
import { dayOf } from '../../../common/clock';
import { dateOfDay } from '../../../common/dayNames';
import { hourlyValue } from '../../../common/growth/deposit';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { ask } from '../../core/ask';
import { afterEthiopianYear, gregorianToEthiopianJdn } from '../../core/ethiopianDates';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { covenantDateText } from './covenantDates';
import { MentalBankScreenState } from './MentalBankScreen.state';

vi.mock('../../core/ask', () => ({ ask: vi.fn() }));

const { address, database } = await startTestServer();
const online = () => Object.assign(apiClient, { base: `${address}/api`, reachable: true });
const offline = () => Object.assign(apiClient, { base: 'http://127.0.0.1:9/api' });
afterEach(() => void setAppLanguage('am'));

async function open() {
  const page = new Page({});
  const state = createState(MentalBankScreenState, page);
  await state.start();
  return { state, page };
}
test('a member signs, closes a day, and finds the next one open with the balance carried over once', async () => {
  online();
  await login('trainee', 'demo1234');
  const first = await open();
  expect(first.state.view).toBe('onboarding');
  first.state.view = 'goalSetup';
  first.state.writeCovenant({ last_year_income: '200000', future_target: '500,00' });
  first.state.validateGoalSetup();
  expect([first.state.view, snack.message]).toEqual(['goalSetup', 'እባክዎ ግቦችን በትክክል ይሙሉ!']);
  first.state.writeCovenant({ future_target: '500000', activities: ['a', 'b', 'c', 'd', 'e', 'f', 'g'] });
  first.page.closed();

  // What was typed is still there when the page opens again.
  const { state, page } = await open();
  state.validateGoalSetup();
  for (const [missing, then] of [
    ['እባክዎ ሙሉ ስምዎን ያስገቡ', () => state.writeCovenant({ full_name: 'Chaltu', decisive_activity_index: 1 })],
    ['እባክዎ የስምምነት ሳጥኑን ይጫኑ', () => (state.isAgreed = true)],
    ['እባክዎ በእጅዎ ይፈርሙ', () => (state.signatureStrokes = [[{ x: 1, y: 1 }]])],
  ] as const) {
    await state.saveCovenant();
    expect([state.view, snack.message]).toEqual(['covenant', missing]);
    then();
  }
  await state.saveCovenant();
  expect([state.view, snack.message]).toEqual(['ledger', '✓ ውልዎ በተሳካ ሁኔታ ተቀምጧል!']);

  state.continueToEveningRecord();
  expect(state.view).toBe('ledger');
  state.write({ today_goal: 'ግብ', cash_deduction: '2,50' });
  state.setActivityHours(0, '1');
  state.setActivityHours(1, '2');
  expect(state).toMatchObject({ rates: [800, 1600, 800, 800, 800, 800, 800], finalRemainingBalance: 4000 });
  state.continueToEveningRecord();
  expect([state.view, snack.message]).toEqual(['ledger', 'ትክክለኛ ቁጥር ያስገቡ']);
  state.write({ cash_deduction: '2,500' });
  state.setActivityHours(2, '21.5');
  state.continueToEveningRecord();
  expect([state.view, snack.message]).toEqual(['ledger', 'አንድ ቀን 24 ሰዓት ብቻ ነው። ሰዓቶቹን ያስተካክሉ።']);
  state.setActivityHours(2, '');
  state.continueToEveningRecord();
  offline();
  await state.lockTodaySession();
  expect(state).toMatchObject({ view: 'eveningReflection', locked: false, record: { today_goal: 'ግብ' } });
  online();
  // What is read meanwhile may be older than the closed day.
  await Promise.all([state.loadMentalBank(), state.lockTodaySession()]);
  expect(state).toMatchObject({ locked: true, finalRemainingBalance: 1500, bank: { streakDays: 1 } });

  // A second work day on the same date goes on from there.
  await state.startNewWorkDay();
  expect(state).toMatchObject({ view: 'ledger', locked: false, previousBalance: 1500, record: { today_goal: '' } });
  state.setActivityHours(0, '21.5');
  expect(state.problem).toContain('24');
  state.setActivityHours(0, '1');
  await state.lockTodaySession();
  expect(state).toMatchObject({ previousBalance: 1500, finalRemainingBalance: 2300, bank: { streakDays: 1 } });
  page.closed();

  // As if the clock had moved on.
  await database.rows(sql`
    update mental_bank_records set day = day - 1 where member_id = ${apiClient.currentUser?.id ?? 0}`);
  const next = (await open()).state;
  expect(next).toMatchObject({ view: 'ledger', locked: false, previousBalance: 2300, bank: { streakDays: 1 } });
  expect(next.record.hours).toEqual(['', '', '', '', '', '', '']);

  // The phone ends the app while the signed covenant is being changed.
  next.writeCovenant({ additional_goal: 'A car' });
  await new Promise((resolve) => setTimeout(resolve, 300));
  const again = await open();
  expect(again.state).toMatchObject({ view: 'goalSetup', covenant: { additional_goal: 'A car', full_name: 'Chaltu' } });
  again.page.closed();
  expect((await open()).state).toMatchObject({ view: 'ledger', covenant: { additional_goal: '' } });
});

test('nothing is written over a bank that could not be read, and it is gone only when the server says so', async () => {
  online();
  await login('ibo', 'demo1234');
  offline();
  const { state } = await open();
  expect(state.loading).toMatchObject({ done: false, error: expect.stringMatching(/./) });
  online();
  await state.loadMentalBank();
  expect(state).toMatchObject({ view: 'ledger', bank: { streakDays: 16, rank: 'achiever' } });

  vi.mocked(ask).mockResolvedValue(true);
  offline();
  await state.deleteAllMentalBank();
  expect([state.view, snack.message[0]]).toEqual(['ledger', '⚠']);
  online();
  await state.deleteAllMentalBank();
  expect([state.view, snack.message]).toEqual(['onboarding', '✓ ሁሉም መረጃዎች ከዳታቤዝ ጠፍተዋል!']);
});

test('a record that was left open for three weeks is finished first, and then comes today', async () => {
  online();
  await login('leader', 'demo1234');
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 21 * 86_400_000 });
  await database.rows(sql`delete from mental_bank_records where day >= current_date - 21`);
  const evening = { ...(await open()), at: new Date() };
  evening.state.write({ today_goal: 'ግብ' });
  evening.page.closed();
  vi.useRealTimers();

  const { state } = await open();
  expect(state).toMatchObject({ isEarlier: true, record: { today_goal: 'ግብ' } });
  state.continueToEveningRecord();
  await state.lockTodaySession();
  expect(state).toMatchObject({ view: 'ledger', locked: false, isEarlier: false, record: { today_goal: '' } });
  expect(await database.row(sql`select today_goal from mental_bank_records where day = ${dayOf(evening.at)}`)).toEqual({
    today_goal: 'ግብ',
  });

  // Changed goals are not lost without a question.
  state.view = 'goalSetup';
  const target = state.covenant.future_target;
  state.writeCovenant({ future_target: '7' });
  for (const [answer, view, now] of [
    [undefined, 'goalSetup', '7'],
    [true, 'ledger', target],
  ] as const) {
    vi.mocked(ask).mockResolvedValueOnce(answer);
    expect(state.page.beforeBack?.()).toBe(true);
    await vi.waitFor(() => expect([state.view, state.covenant.future_target]).toEqual([view, now]));
  }
});

test('an hour’s worth, and a year in the Ethiopian calendar', () => {
  expect([-1, 0, 50_000, 99_999, 100_000, 200_000].map(hourlyValue)).toEqual([0, 0, 100, 199, 400, 800]);
  const later = (day: string) => gregorianToEthiopianJdn(afterEthiopianYear(dateOfDay(day))).text.split(' ')[0];
  expect(['2023-09-11', '2023-09-10', '2023-09-12', '2026-01-05'].map(later)).toEqual([
    ...['5/13/2016', '5/13/2016', '1/1/2017', '27/4/2019'],
  ]);
  setAppLanguage('om');
  expect(covenantDateText(dateOfDay('2026-01-05'))).toBe('Muddee 27, 2018 A.L.I');
});
