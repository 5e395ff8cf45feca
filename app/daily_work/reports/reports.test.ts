/*
 * Drives the two daily report screen states against a test server with its own database, without
 * drawing a screen. A test signs in, which clears that member's reports, then opens a state on a
 * real page, enters fields, and saves or closes. What it expects is read from the form, the page's
 * close callback, the stored preferences or database rows. Server, preferences and API address are
 * shared by the tests, so a test that points the address elsewhere relies on the next sign-in to
 * put it back.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { toDate, wallClock } from '../../../common/clock';
import type { Json } from '../../../common/json';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { askToLeave } from '../../core/askToLeave';
import { createState, Page, type PageState } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { today } from '../../core/today';
import { pickPicture } from '../../platform/pictures';
import { preferences } from '../../platform/preferences';
import { isDoneToday, setDoneToday } from '../../services/reminders';
import { IboDailyReportScreenState } from './IboDailyReportScreen.state';
import { TraineeDailyReportScreenState } from './TraineeDailyReportScreen.state';

// The answer is "leave" unless a test sets another one for a single call.
vi.mock('../../core/askToLeave', () => ({ askToLeave: vi.fn(async () => true) }));
vi.mock('../../platform/pictures', () => ({ pickPicture: vi.fn() }));

const { address, database } = await startTestServer();

/**
 * The address is set first because login already goes there. The done mark is cleared so that a
 * later check for it proves that saving has set it.
 */
async function signIn(name: string) {
  apiClient.base = `${address}/api`;
  const { id } = await login(name, 'demo1234');
  await database.rows(sql`delete from daily_reports where member_id = ${id}`);
  await setDoneToday('daily', id, false);
  return id;
}

/**
 * Emptied after each test. A page that a test closed itself stays listed, so its closed() runs a
 * second time.
 */
const pages: Page[] = [];
// One that stays open reads its report anew, and decides about the draft.
afterEach(() => pages.splice(0).forEach((page) => void page.closed()));

/** Opens a screen as the navigator does, and waits for its first answer. */
async function open<State extends PageState>(Screen: new (page: Page<any, any>) => State) {
  // Stands in for the navigator's close, so a test can see whether the page closed and with what
  // result.
  const close = vi.fn();
  const page = new Page<any, any>({}, close);
  pages.push(page);
  const state = createState(Screen, page);
  await state.start?.();
  return { state, close, page };
}

test('a trainee’s ticks and words stay on the phone until the server has them', async () => {
  const id = await signIn('trainee');
  const first = await open(TraineeDailyReportScreenState);
  expect(first.state.form).toMatchObject({ isSent: false, isChanged: false });
  first.state.form.enter({ sport: true, prayer: true, question: 'ሰላም' });
  // Closed without saving: the next screen can only have these entries from the phone.
  first.page.closed();

  // No server is expected to answer here. The form must open all the same, while loading.done
  // stays false.
  apiClient.base = 'http://127.0.0.1:9/api';
  const offline = await open(TraineeDailyReportScreenState);
  expect(offline.state.form).toMatchObject({ isOpen: true, loading: { done: false } });
  offline.state.form.enter({ reading: true });
  // The failed save must not throw, and the entries must still count as unsent.
  await offline.state.saveTraineeDailyReport();
  expect(offline.state.form.isChanged).toBe(true);
  offline.page.closed();

  apiClient.base = `${address}/api`;
  apiClient.reachable = true;
  const { state, close } = await open(TraineeDailyReportScreenState);
  expect(state.form.fields).toMatchObject({ sport: true, prayer: true, reading: true, question: 'ሰላም' });
  // Sport, prayer and reading make 3; the question is no tick. Today's place in the last 8 days
  // still has no count, as that comes from sent reports and not from the draft.
  expect(state.traineeDoneCount).toBe(3);
  expect(state.last8Days.at(-1)).toMatchObject({ day: today(), count: undefined });
  await state.saveTraineeDailyReport();
  expect(close).toHaveBeenCalledExactlyOnceWith(true);
  expect(await isDoneToday('daily', id)).toBe(true);

  const { state: later } = await open(TraineeDailyReportScreenState);
  // A field that was not ticked comes back as false, not as missing.
  expect(later.form).toMatchObject({ isSent: true, isChanged: false, fields: { reading: true, training: false } });
  expect(later.last8Days.at(-1)?.count).toBe(3);

  // However long the answer takes, nobody finds an empty form in place of what was sent.
  apiClient.base = 'http://127.0.0.1:9/api';
  const { state: far } = await open(TraineeDailyReportScreenState);
  expect(far.form).toMatchObject({
    isSent: true,
    loading: { done: false },
    fields: { reading: true, training: false },
  });
});

test('a question that was not sent goes with the page, if the trainee says so, and the ticks stay', async () => {
  await signIn('trainee');
  const { state, page, close } = await open(TraineeDailyReportScreenState);
  state.form.enter({ sport: true });
  // False lets the page go at once: ticks alone need no question. With an unsent question in the
  // form it is true, and the page waits for the member's answer.
  expect(page.beforeBack?.()).toBe(false);
  state.form.enter({ question: 'ሰላም' });
  // Undefined means that the member stays, so the question must still be in the form.
  vi.mocked(askToLeave).mockResolvedValueOnce(undefined);
  expect(page.beforeBack?.()).toBe(true);
  await Promise.resolve();
  expect(state.form.fields.question).toBe('ሰላም');
  // This time the mock's usual true is the answer: the page closes, and only the question is
  // dropped from the draft.
  page.beforeBack?.();
  await vi.waitFor(() => expect(close).toHaveBeenCalled());
  expect((await open(TraineeDailyReportScreenState)).state.form.entered).toEqual({ sport: true });
});

test('a trainee who forgot yesterday is led there, and one who has just begun is not', async () => {
  const id = await signIn('trainee');
  // 24 hours ago on the app's clock, cut to the date, its first ten characters.
  const yesterday = wallClock(new Date(Date.now() - 86_400_000)).slice(0, 10);
  const { state } = await open(TraineeDailyReportScreenState);
  expect(state.form.leftBehind).toBeUndefined();
  // An earlier report makes this someone who has already begun. If yesterday is the 9th, the row
  // is for the 7th; the 8th is missing too, but the form leads to the 9th.
  await database.rows(sql`
    insert into daily_reports (member_id, day, form) values (${id}, ${yesterday}::date - 2, 'trainee')`);
  await state.form.load();
  expect(state.form.leftBehind).toBe(yesterday);
  await state.form.open(yesterday);
  await state.saveTraineeDailyReport();
  await state.form.open(today());
  expect(state.form.leftBehind).toBeUndefined();
});

test('nothing is entered before the day’s report has been read', async () => {
  await signIn('ibo');
  // Not opened with open(), which waits for start(): the state has to be seen while the answer is
  // still on its way.
  const state = createState(IboDailyReportScreenState, new Page<object, true>({}));
  const answer = state.start();
  expect(state.form).toMatchObject({ isOpen: false, isReady: false });
  await answer;
  expect(state.form).toMatchObject({ isOpen: true, isReady: true });
});

test('an IBO’s days each keep their own figures, sent or not', async () => {
  const id = await signIn('ibo');
  const { state, close } = await open(IboDailyReportScreenState);
  const { form } = state;
  const yesterday = wallClock(new Date(Date.now() - 86_400_000)).slice(0, 10);
  form.enter({ plan_prospect: '7', actual_prospect: '5', sport: true, prayer: true, reading: true, telegram: true });
  expect(state.performance).toBe(57);
  // The first three are no valid counts, so total and performance stay at 5 and 57 while the text
  // stays as typed. The sales figure may have a thousands comma: 1,500 gives 225,000 birr, which
  // is 150 for each one.
  form.enter({ actual_invitation: '1.5', actual_events: '1,00', actual_followUp: '-4', sales_actual: '1,500' });
  expect(state).toMatchObject({ actualTotal: 5, performance: 57 });
  expect(form.fields).toMatchObject({ actual_invitation: '1.5', actual_events: '1,00', sales_actual: '1,500' });
  state.chooseLevel('Green');
  expect(state.inBirr('sales_actual')).toBe('= 225,000 ብር');
  form.enter({ sales_actual: '150' });

  // Figures, ticks and receipt belong to a day and start empty here, but the chosen level is
  // carried over.
  await form.open(yesterday);
  expect(state).toMatchObject({ performance: 0, receiptPicture: '' });
  expect(form.fields).toMatchObject({ sport: false, actual_invitation: '', training_level: 'Green' });
  form.enter({ actual_enabling: '2' });
  const png = new File([Buffer.from('89504e470d0a1a0a0000000d49484452', 'hex')], 'receipt.png');
  // The picker hands over this file once, so yesterday's draft has a receipt besides its figure.
  vi.mocked(pickPicture).mockResolvedValueOnce(png);
  await state.pickReceiptImage();

  // Another day's answer that comes late changes nothing.
  await Promise.all([form.open(yesterday), form.open(today())]);
  expect(form.fields).toMatchObject({ actual_enabling: '', actual_prospect: '5', sales_actual: '150' });
  // The advice must name the same 57% that the form shows.
  await state.analyzeIboReport();
  expect(form.fields).toMatchObject({ ai_advice: expect.stringContaining('57%'), is_ai: false });
  // The three invalid counts are still in the form, so nothing is saved until they are emptied.
  await state.saveIboDailyReport();
  expect([state.saved, snack.message]).toEqual([false, 'ትክክለኛ ቁጥር ያስገቡ']);
  form.enter({ actual_invitation: '', actual_events: '', actual_followUp: '' });
  // Another day does not open under the answer of this one.
  await Promise.all([state.saveIboDailyReport(), form.open(yesterday)]);
  expect([state.saved, form.day]).toEqual([true, today()]);
  // The page may close a little after the save has been answered, hence the wait.
  await vi.waitFor(() => expect(close).toHaveBeenCalledExactlyOnceWith(true));
  expect(await isDoneToday('daily', id)).toBe(true);
  const plan: Json[] = JSON.parse(preferences.text('notification_plan') ?? '[]');
  // With today's report done, the reminder must be planned for 21:30 tomorrow: today's time plus
  // 24 hours.
  const reminder = toDate(`${today()} 21:30`)?.getTime() ?? 0;
  expect(plan.find((line) => line.number === 88888)?.scheduled.at).toBe(reminder + 86_400_000);

  const { state: again } = await open(IboDailyReportScreenState);
  // Entered as 150, the amount comes back from the server as 150.0, and that must not count as a
  // change.
  expect(again.form).toMatchObject({ isSent: true, isChanged: false, fields: { sales_actual: '150.0', sport: true } });
  expect(again.form.leftBehind).toBe(yesterday);
  await again.form.open(yesterday);
  expect(again.form).toMatchObject({ isSent: false, fields: { actual_enabling: '2', training_level: 'Green' } });
  // The kept picture may arrive after the fields of its day.
  await vi.waitFor(() => expect(again.receipt.file?.name).toBe('receipt.png'));

  // A refused report leaves the form as it is, and its receipt is not uploaded again.
  again.form.enter({ challenges: 'x'.repeat(5001) });
  await again.saveIboDailyReport();
  expect(again).toMatchObject({ saved: false, form: { isChanged: true, saving: { error: 'ይህ ጽሑፍ በጣም ረጅም ነው።' } } });
  again.form.enter({ challenges: '' });
  await again.saveIboDailyReport();
  // Two saves were tried, yet there must be exactly one file, the one the report points to. The
  // query is not limited to this member, so a receipt left by another test would break it.
  const files = await database.rows(sql`select name from files where owner = 'receipt'`);
  const [report] = await database.rows(
    sql`select receipt_url from daily_reports where member_id = ${id} and day = ${yesterday}`,
  );
  expect(files.map(({ name }) => `/api/v1/files/${name}`)).toEqual([report?.receipt_url]);
});
