/*
 * Runs the agenda's state against a test server with its database, from loading and ticking to the
 * reminders planned on the phone. Only Date is faked, so requests and timers run as usual while
 * the clock stands at noon in Addis Ababa, and times are written as hours from there. Before each
 * test the member logs in and the rows of earlier tests are deleted. Some effects, such as a new
 * reminder plan, come after the awaited call has returned, hence vi.waitFor.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { dateText } from '../../../common/dates';
import type { Row } from '../../../server/core/database';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { createState, Page } from '../../core/page';
import { stage } from '../../core/saves';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { withoutAnswers } from '../../core/testPhone';
import { preferences } from '../../platform/preferences';
import { fetchProspects, prospectFromJson, updateProspect } from '../../prospects/prospects';
import { isDoneToday } from '../../services/reminders';
import { nextMorning, notificationIdFor } from '../reminders';
import { type TodoItem, toggleTask } from './items';
import { TodoAgendaScreenState, type TodoTab } from './TodoAgendaScreen.state';

const { address, database } = await startTestServer();
const hour = 3_600_000;
/** Noon in Addis Ababa: the days around it are clear. */
const noon = Math.floor(Date.now() / (24 * hour)) * 24 * hour + 9 * hour;
/**
 * Id of the member logged in before each test; the SQL helpers read it when they are called.
 */
let me = 0;
let pages: Page<object>[] = [];

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: noon });
  apiClient.base = `${address}/api`;
  // The login comes before the deletes, which need its id.
  me = (await login('ibo', 'demo1234')).id;
  // A plan left by an earlier test would otherwise turn up in planned().
  preferences.remove('notification_plan');
  await database.rows(sql`delete from tasks where member_id = ${me}`);
  await database.rows(sql`delete from prospects where owner_id = ${me}`);
  await database.rows(sql`delete from calendar_entries`);
});
afterEach(() => {
  for (const page of pages) page.closed();
  pages = [];
  vi.useRealTimers();
});

/**
 * A second call within a test stands for opening the app again: page and state are new, so only
 * what was kept outside them carries over. Each page is noted so that afterEach can close it.
 */
async function open(): Promise<TodoAgendaScreenState> {
  const page = new Page({});
  pages.push(page);
  const state = createState(TodoAgendaScreenState, page);
  await state.start();
  return state;
}
/** Hours from noon. */
const at = (hours: number) => new Date(noon + hours * hour).toISOString();
/**
 * Fields left out of a row arrive as null: no due time, not completed, and a priority that
 * coalesce turns into normal.
 */
const addTasks = (tasks: Row[]) =>
  database.rows(sql`
    insert into tasks (member_id, title, priority, due_at, completed_at)
    select ${me}, title, coalesce(priority, 'normal'), due_at, completed_at
    from jsonb_to_recordset(${JSON.stringify(tasks)}::jsonb) t (title text, priority text, due_at timestamptz, completed_at timestamptz)`);
/**
 * The second date, 50 hours from noon, lets a test see that moving the first leaves it alone.
 */
const addProspect = (name: string, due: number) =>
  database.rows(sql`
    insert into prospects (owner_id, full_name, phone, status, next_at, alt_at, meeting_type)
    values (${me}, ${name}, '+251911223344', 'registered', ${at(due)}, ${at(50)}, 'Virtual')`);
const titles = (state: TodoAgendaScreenState) => state.shownItems.map(({ title }) => title);
/**
 * Searches the items of all tabs, not just those shown. The tests call it anew before each action,
 * so that the action gets the item as it is by then.
 */
const itemOf = (state: TodoAgendaScreenState, title: string): TodoItem =>
  state.items.find((item) => item.title === title) as TodoItem;
/**
 * Requests fail from here until the test or the next beforeEach sets the base back.
 */
const offline = () => (apiClient.base = 'http://127.0.0.1:1/api');
/** What this phone will ring, by number. */
const planned = (): Record<number, number> =>
  Object.fromEntries(
    JSON.parse(preferences.text('notification_plan') ?? '[]').flatMap(({ number, scheduled }: Row) =>
      scheduled ? [[number, (scheduled.at - noon) / hour]] : [],
    ),
  );

// Seen from noon, today ends just before hour 12: Last minute, at 23:59, still belongs to it, and
// Midnight is already tomorrow's. Some day has no time and follows the timed items. Made up for
// was due yesterday but completed an hour ago, so it is listed under today as well as under done.
test('each tab holds what belongs to it, what is overdue before all else', async () => {
  await addTasks([
    { title: 'Tonight', due_at: at(7) },
    { title: 'Some day' },
    { title: 'Last minute', due_at: at(12 - 1 / 60) },
    { title: 'Midnight', due_at: at(12), priority: 'high' },
    { title: 'Last week', due_at: at(-100) },
    { title: 'Yesterday', due_at: at(-20) },
    { title: 'Made up for', due_at: at(-20), completed_at: at(-1) },
    { title: 'Done in time', due_at: at(-20), completed_at: at(-21) },
    { title: 'Done long ago', due_at: at(-240), completed_at: at(-240) },
  ]);
  await addProspect('Hawi', -1);
  const state = await open();
  const expected: Record<TodoTab, string[]> = {
    today: ['Last week', 'Yesterday', 'Hawi', 'Tonight', 'Last minute', 'Some day', 'Made up for'],
    upcoming: ['Midnight'],
    done: ['Made up for', 'Done in time', 'Done long ago'],
  };
  for (const [tab, expectedTitles] of Object.entries(expected)) {
    state.showTab(tab as TodoTab);
    expect(titles(state)).toEqual(expectedTitles);
  }
  // Today counts the six open items; Made up for is listed there but not counted. Overdue are Last
  // week, Yesterday and Hawi.
  expect(state.counts).toEqual({ today: 6, upcoming: 1, done: 3, overdue: 3 });
  // Five items were due within the last seven days: the three overdue ones, Made up for and Done
  // in time. Two of them are done, which makes 40%. Done long ago lies ten days back.
  expect(state.weekRate).toBe(40);

  state.tab = 'today';
  state.kind = 'appointment';
  expect(titles(state)).toEqual(['Hawi']);
  // At 20:00 Tonight, due at 19:00, has become overdue without a reload, which raises the count
  // from 3 to 4.
  state.now = noon + 8 * hour;
  state.clearFilters();
  expect(titles(state).slice(2, 5)).toEqual(['Hawi', 'Tonight', 'Last minute']);
  expect(state.counts.overdue).toBe(4);
});

test('a tick shows at once, goes back when it was not accepted, and the last of two quick taps holds', async () => {
  await addTasks([{ title: 'Call', due_at: at(2) }]);
  await addTasks([{ title: 'Later', due_at: at(4) }]);
  await addProspect('Hawi', 3);
  const state = await open();
  const isDone = (title: string) => itemOf(state, title).completed;
  const order = titles(state);
  for (const title of ['Call', 'Hawi', 'Later']) {
    const ticked = state.toggleTodoItem(itemOf(state, title));
    expect(isDone(title)).toBe(true);
    await ticked;
    expect(isDone(title)).toBe(true);
  }
  expect(titles(state)).toEqual(order); // nothing moves under the thumb
  // The reminders at 2, 3 and 4 hours must go. The limit of 12 leaves out the morning summary,
  // which comes 18 hours after noon.
  await vi.waitFor(() => expect(Object.values(planned()).filter((hours) => hours < 12)).toEqual([]));
  await vi.waitFor(async () => expect(await isDoneToday('todo', me)).toBe(true));

  offline();
  // Call is done, so this tap would reopen it. Without a connection it ends up done as before, and
  // the message names the task.
  await state.toggleTodoItem(itemOf(state, 'Call'));
  expect(isDone('Call')).toBe(true);
  expect(snack.message).toMatch(/^⚠️ Call — ግንኙነት የለም/);
  apiClient.base = `${address}/api`;

  // Each tap starts from what shows at that moment: Hawi goes from done to open and back to done,
  // and Call from done to open. Loading again afterwards checks what the server kept, not just
  // what the screen shows.
  const quick = [state.toggleTodoItem(itemOf(state, 'Hawi')), state.toggleTodoItem(itemOf(state, 'Hawi'))];
  await Promise.all([...quick, state.toggleTodoItem(itemOf(state, 'Call'))]);
  await state.loadAgenda();
  expect([isDone('Hawi'), isDone('Call')]).toEqual([true, false]);
  // One reopened task is enough to take back the day's done mark, and Call gets its reminder at
  // hour 2 again.
  await vi.waitFor(async () => expect(await isDoneToday('todo', me)).toBe(false));
  await vi.waitFor(() => expect(planned()[notificationIdFor('task', itemOf(state, 'Call').id)]).toBe(2));

  // What another phone has deleted goes here, too.
  await database.rows(sql`delete from tasks where title = 'Later'`);
  // The list still holds Later although its row is gone; the failed tick is what makes the item
  // disappear.
  await state.toggleTodoItem(itemOf(state, 'Later'));
  await vi.waitFor(() => expect(titles(state)).not.toContain('Later'));
});

test('an appointment has one time, wherever it is moved, and the phone rings for that one only', async () => {
  await addProspect('Hawi', 3);
  const state = await open();
  const { id } = itemOf(state, 'Hawi');
  const rings = () => [notificationIdFor('soon', id), notificationIdFor('appointment', id)].map((n) => planned()[n]);
  // The first reminder comes a quarter of an hour ahead, so an appointment at hour 3 rings at 2.75
  // and 3.
  expect(rings()).toEqual([2.75, 3]);

  // reschedule takes the item and gives back a function that takes the new time; removeTodoItem
  // likewise returns the function that does the work.
  await state.reschedule(itemOf(state, 'Hawi'))(new Date(at(30)));
  expect(snack.message).toMatch(/^✓ ወደ .* ተዛውሯል$/);
  await vi.waitFor(() => expect(rings()).toEqual([29.75, 30]));
  const inList = async () => (await fetchProspects()).map(prospectFromJson).find((prospect) => prospect.id === id);
  // What a move must leave as it was in the prospect's own record.
  const kept = { meetingType: 'Virtual', altDate: new Date(at(50)), status: 'registered' };
  expect(await inList()).toMatchObject({ ...kept, appointmentDate: new Date(at(30)) });

  // The change is made past this state, as another page lying over it would. Uncovering the page
  // has to bring in the new time and plan the reminders anew.
  state.page.covered = true;
  await updateProspect(id, { date: new Date(at(5)) });
  state.page.covered = false; // the page over it has closed
  await vi.waitFor(() => expect(itemOf(state, 'Hawi').due).toEqual(new Date(at(5))));
  await vi.waitFor(() => expect(rings()).toEqual([4.75, 5]));

  // Removing an appointment does not delete the prospect: the record stays with the status hold,
  // while the item and both reminders go.
  await state.removeTodoItem(itemOf(state, 'Hawi'))();
  expect(state.items).toEqual([]);
  expect(await inList()).toMatchObject({ status: 'hold' });
  await vi.waitFor(() => expect(rings()).toEqual([undefined, undefined]));
});

test('a tick that got through late shows on the page that was opened meanwhile', async () => {
  await addTasks([{ title: 'Call Hana' }]);
  const before = new Page({});
  stage.layers = [{ name: '', kind: 'page', page: before }];
  const state = await open();
  // toggleTask is called directly and not through the open state, and the page on the stage closes
  // before the answer is in. The open state must still learn of the tick.
  const ticked = toggleTask(itemOf(state, 'Call Hana').id, true);
  before.closed();
  await ticked;
  await vi.waitFor(() => expect(itemOf(state, 'Call Hana').completed).toBe(true));
});

test('a new task needs a title alone, and stays typed until the server has it', async () => {
  const state = await open();
  expect(await state.addTodoTask()).toBe(false);
  expect(state.adding.error).toBe('እባክዎ የተግባር ርዕስ ያስገቡ!');

  state.typeTitle(' Send the link ');
  // The failed add must leave the title as it was typed, spaces included; the task is later found
  // without them.
  offline();
  expect(await state.addTodoTask()).toBe(false);
  expect(state.adding.error).toMatch(/^ግንኙነት የለም/);
  const [now, tomorrow] = [0, 24].map((hours) => dateText(new Date(noon + hours * hour))) as [string, string];
  state.chooseWhen({ date: tomorrow });
  state.choosePriority('high');
  const chosen = { newTitle: ' Send the link ', newPriority: 'high', newMoment: { date: tomorrow } };
  // Real time passes here, as setTimeout is not faked, so the draft can be stored before a new
  // page reads it.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(await open()).toMatchObject(chosen); // also after the app was closed
  vi.setSystemTime(noon + 48 * hour);
  state.now = Date.now(); // it lay open over night
  // Dates written year first compare as text in order of time. The chosen day has passed by now,
  // so both the open page and a new one must offer a later day.
  for (const { newMoment } of [state, await open()]) expect(newMoment.date > tomorrow).toBe(true);
  vi.setSystemTime(noon);
  state.now = noon;
  state.chooseWhen({ date: now });
  apiClient.base = `${address}/api`;
  // Taken before the add, so that the task is compared with the moment the form offered when it
  // was sent.
  const { date, time } = state.newMoment;
  expect(await state.addTodoTask()).toBe(true);
  expect(state.newTitle).toBe('');
  const task = itemOf(state, 'Send the link');
  expect(task.due).toEqual(new Date(`${date}T${time}`));
  expect(task.due?.getTime()).toBeGreaterThan(noon);
  expect(planned()[notificationIdFor('task', task.id)]).toBeGreaterThan(0);

  state.typeTitle('Arrived');
  // The first try reports failure, yet the same title sent again must leave a single Arrived in
  // the list, so repeating an add whose answer was lost makes no second task.
  expect(await withoutAnswers(state.addTodoTask)).toBe(false);
  await state.loadAgenda();
  expect(await state.addTodoTask()).toBe(true);
  expect([titles(state).filter((title) => title === 'Arrived'), state.newTitle]).toEqual([['Arrived'], '']);

  state.typeTitle('Too late');
  // One minute past midnight is long gone at noon, so the add is refused while the form asks for
  // that time today.
  state.newWhen = { date: dateText(new Date(noon)), time: '00:01' };
  expect(await state.addTodoTask()).toBe(false);
  state.newWhen.date = '';
  expect(await state.addTodoTask()).toBe(true);
  // The add itself switches to the tab where the new task belongs; nothing in the test chose it.
  expect(state.tab).toBe('upcoming');
  expect(titles(state)).toEqual(['Too late']);
});

test('no two reminders share a number, and the morning comes at six in Addis Ababa', async () => {
  // Small, middling and large ids in three kinds make twelve numbers. They must differ, stay above
  // 99,999, the number of the morning summary, and fit the signed 32-bit integer that Android
  // takes as a notification id.
  const numbers = [1, 2, 12_500, 20_000_000].flatMap((id) =>
    (['task', 'appointment', 'soon'] as const).map((kind) => notificationIdFor(kind, id)),
  );
  expect(new Set(numbers).size).toBe(numbers.length);
  expect(Math.min(...numbers)).toBeGreaterThan(99_999);
  expect(Math.max(...numbers)).toBeLessThan(2 ** 31);
  // Before six the same day is meant; one second after it, the next day.
  for (const [now, next] of [
    ['2026-03-05T05:00+03:00', '2026-03-05T06:00+03:00'],
    ['2026-03-05T06:00:01+03:00', '2026-03-06T06:00+03:00'],
    ['2026-03-05T23:30+03:00', '2026-03-06T06:00+03:00'],
  ] as const)
    expect(nextMorning(Date.parse(now))).toEqual(new Date(next));

  // From noon, hours 17, 19 and 20 are 05:00, 07:00 and 08:00 tomorrow, so one of these tasks is
  // already late when the summary rings at six and two are not.
  await addTasks([
    { title: 'Late', due_at: at(-1) },
    ...[17, 19, 20].map((hours) => ({ title: 'T', due_at: at(hours) })),
  ]);
  await addProspect('Hawi', 22);
  const summary = () =>
    JSON.parse(preferences.text('notification_plan') ?? '[]').find(({ number }: Row) => number === 99_999).scheduled;
  vi.setSystemTime(noon + 1); // the plan of the test before may still be on its way, and goes by when it was changed
  await open();
  // At hour 18, Late and the task of hour 17 are overdue, which gives 2. The 4 fits the three T
  // and Hawi, all due on that day; Late is not among them.
  expect(summary()).toMatchObject({ at: noon + 18 * hour, body: '📅 1 ቀጠሮ · ✅ 4 ተግባር · ⚠️ 2 ያለፈ' });
  // The app has stayed open since, and nothing has changed in the list.
  vi.setSystemTime(noon + 24 * hour);
  await open();
  // By hour 42 all five have passed, and nothing is due on that day, so the tasks come to 0 and
  // the part about appointments is left out.
  expect(summary()).toMatchObject({ at: noon + 42 * hour, body: '✅ 0 ተግባር · ⚠️ 5 ያለፈ' });
});
