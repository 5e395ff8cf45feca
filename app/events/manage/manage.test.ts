/*
 * Tests how events are made, sold and accounted for by driving the state classes without drawing
 * their screens. The requests go to a test server that is started once, with a leader logged in,
 * and its data is shared by the tests, so figures are compared with what was read before a change.
 * Questions and the session sheet are replaced by mocks whose answers the tests choose. Pages are
 * made through pageOf so that they are closed after the test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { dateText, timeText } from '../../../common/dates';
import { startTestServer } from '../../../server/core/testServer';
import { ApiException, apiClient } from '../../core/api';
import { ask } from '../../core/ask';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { CashTicketState } from '../event/CashTicketSheet';
import { approveOrderFromCard } from '../event/EventOrders';
import { EventScreenState } from '../event/EventScreen.state';
import { ExpenseState } from '../event/ExpenseSheet';
import {
  cashSale,
  fetchEvent,
  fetchEventReport,
  fetchEvents,
  issueManualTickets,
  parseTicketType,
  saveEvent,
  type TicketEvent,
  type TicketOrder,
  type TicketType,
} from '../events';
import { EventEditorState } from './EventEditorScreen.state';
import { EventsListState } from './EventsListScreen.state';
import { showSessionSheet } from './SessionSheet';

// Vitest lifts these mocks above the imports, so the state classes already receive them. A bare
// vi.fn() answers undefined, which means that a question is not confirmed unless a test says so.
vi.mock('../../core/ask', () => ({ ask: vi.fn() }));
vi.mock('../../core/askWhetherAnother', () => ({ askWhetherAnother: async () => false }));
vi.mock('./SessionSheet', () => ({ showSessionSheet: vi.fn() }));

/**
 * The address is known once the server runs, and login needs it, so this order must stay. English
 * is set because the tests compare English messages.
 */
const { address } = await startTestServer();
apiClient.base = `${address}/api`;
setAppLanguage('en');
await login('leader', 'demo1234');

const pages: Page<any, any>[] = [];
afterEach(() => {
  // splice(0) empties the list while handing over its pages, so a page is not closed again after
  // the next test.
  for (const page of pages.splice(0)) page.closed();
});
function pageOf<Props, Answer>(props: Props, close?: (answer?: Answer) => void) {
  const page = new Page<Props, Answer>(props, close);
  pages.push(page);
  return page;
}
/**
 * Opens the editor on a given event, or on a new one when there is none, with a mock as `close` to
 * catch what was saved.
 */
function edit(event?: TicketEvent) {
  const close = vi.fn<(saved?: TicketEvent) => void>();
  const state = createState(EventEditorState, pageOf(event ? { event } : {}, close));
  state.start();
  /** The saved event, read anew; nothing when it was not saved. */
  const submit = async () => {
    await state.submitEventEditor();
    const saved = close.mock.lastCall?.[0];
    return saved && fetchEvent(saved.id);
  };
  return { state, submit };
}
/**
 * Turns sessions into pairs of readable texts, such as 2030-05-10 18:00 and 2030-05-10 21:00, so
 * that a failing test shows dates and hours.
 */
const clocks = ({ sessions }: Pick<TicketEvent, 'sessions'>) =>
  sessions.map(({ starts_at, ends_at }) => [starts_at, ends_at].map((at) => `${dateText(at)} ${timeText(at)}`));

// One editor is submitted again and again, with one mistake mended at a time; what was typed
// before stays in the state.
test('a new event is ready to be filled in, and says what is missing', async () => {
  const { state, submit } = edit();
  expect(state.typeRows).toMatchObject([{ name: 'Regular', quantity: '100', price: '' }]);
  expect(state.startsAt).toEqual(state.sessions[0]?.starts_at);
  const [row] = state.typeRows;
  if (!row) throw new Error('no row');

  await submit();
  expect(state.wrong?.at).toBe('title');
  state.type('title', 'Evening of thanks');
  // A name of blanks counts as no name, which leaves the event without a ticket type.
  state.changeType(row, { name: ' ' });
  await submit();
  expect(snack.message).toContain('at least one ticket type');
  // The price has two letters O in place of zeros. The complaint points at the row object itself,
  // not at a field name.
  state.changeType(row, { name: 'Regular', price: '5OO' });
  await submit();
  expect(state.wrong?.at).toBe(row);
  // The price with its comma is read as 1500, and the emptied quantity is saved as 100. The phone
  // number of four digits holds up the saving until it is whole; blanks and a hyphen in it do no
  // harm.
  state.changeType(row, { price: '1,500', quantity: '' });
  state.type('pay_phone', '0911');
  await submit();
  expect(state.wrong?.at).toBe('pay_phone');
  state.type('pay_phone', '09 11-22 33 44');
  expect(await submit()).toMatchObject({
    title: 'Evening of thanks',
    status: 'published',
    types: [{ name: 'Regular', price: 1500, quantity: 100 }],
  });
});

test('a time in the night and a day that has passed are asked about', async () => {
  const { state, submit } = edit();
  state.type('title', 'Yesterday');
  // For 01:00 the state offers 19:00 in `evening`.
  state.pickEventTime('01:00');
  expect(state.evening && timeText(state.evening)).toBe('19:00');
  state.pickEventDate(dateText(new Date(Date.now() - 2 * 86_400_000)));
  // The mock of `ask` answers undefined here, so the past day is not confirmed and nothing is
  // saved.
  expect(await submit()).toBeUndefined();
  // Confirms one question; a second one would get undefined again.
  vi.mocked(ask).mockResolvedValueOnce(true);
  expect(await submit()).toMatchObject({ title: 'Yesterday' });
});

test('an event moves to another day with its sessions and its end', async () => {
  const created = edit();
  created.state.type('title', 'Two days in Adama');
  created.state.pickEventDate('2030-05-10');
  const event = await created.submit();
  if (!event) throw new Error('not saved');
  // The end is given with its offset, so it is the same moment in whichever time zone the test
  // runs.
  const { event: ending } = await saveEvent({ ...event, ends_at: new Date('2030-05-11T18:00+03:00') }, false);

  const { state, submit } = edit(ending);
  state.pickEventDate('2030-05-13');
  state.pickEventTime('08:30');
  const moved = await submit();
  expect(moved && clocks(moved)).toEqual([
    ['2030-05-13 08:30', '2030-05-13 12:30'],
    ['2030-05-13 13:30', '2030-05-13 17:30'],
  ]);
  // The move from 10 to 13 May is three days, so the end goes from 11 to 14 May and keeps its
  // hour.
  expect(moved?.ends_at).toEqual(new Date('2030-05-14T18:00+03:00'));
});

test('the usual sessions follow the time of the event; others stay, and what contradicts them is said before saving', async () => {
  const { state, submit } = edit();
  state.type('title', 'An evening');
  state.pickEventDate('2030-05-10');
  state.pickEventTime('18:00');
  // Starting at 18:00 the event has one evening session of three hours; at 14:00 it gets one that
  // ends at 17:30, with no clash.
  expect(clocks(state)).toEqual([['2030-05-10 18:00', '2030-05-10 21:00']]);
  state.pickEventTime('14:00');
  expect([clocks(state), state.clash]).toEqual([[['2030-05-10 14:00', '2030-05-10 17:30']], '']);
  // Also where the event was made in another language.
  Object.assign(state.sessions[0] as object, { title: '🌤 ከሰዓት' });
  // The Amharic title is still recognised as a usual one, and its replacement is Amharic too,
  // although the app is set to English.
  state.pickEventTime('18:00');
  expect([state.sessions[0]?.title, ...clocks(state)]).toEqual(['🌙 ማታ', ['2030-05-10 18:00', '2030-05-10 21:00']]);

  // Hours of the leader's own choice make the session no longer a usual one. Picking 18:00 then
  // leaves it at 15:00, and the contradiction is reported at the start time.
  const own = { starts_at: new Date('2030-05-10T15:00'), ends_at: new Date('2030-05-10T16:00') };
  vi.mocked(showSessionSheet).mockImplementation(async (session) => ({ ...session, ...own }));
  await state.editSession(state.sessions[0]);
  state.pickEventTime('18:00');
  expect([clocks(state), state.errorAt('starts_at')]).toEqual([
    [['2030-05-10 15:00', '2030-05-10 16:00']],
    '⚠️ The first session begins at 3:00 PM',
  ]);
  expect(await submit()).toBeUndefined();
  // The session moves by the three hours between 15:00 and 18:00 and keeps its length of one hour,
  // after which saving succeeds.
  state.moveSessions();
  const saved = await submit();
  expect([saved?.starts_at, saved && clocks(saved)]).toEqual([
    new Date('2030-05-10T18:00'),
    [['2030-05-10 18:00', '2030-05-10 19:00']],
  ]);
});

test('sessions are named, stand in their order, and the event begins with the first', async () => {
  const { state } = edit();
  state.pickEventDate('2030-05-10');
  // The mock hands back the session it is given, so the test sees what the editor itself proposes
  // for a third one.
  const edited = vi.mocked(showSessionSheet).mockImplementation(async (session) => session);
  await state.editSession();
  expect(clocks(state)[2]).toEqual(['2030-05-10 18:30', '2030-05-10 21:30']);
  expect(state.sessions[2]?.title).toBe('Session 3');
  // The second session now starts at 07:00, before the first. It has to come to the front, and the
  // start of the event has to follow it.
  edited.mockImplementation(async (session) => ({ ...session, starts_at: new Date('2030-05-10T07:00') }));
  await state.editSession(state.sessions[1]);
  expect(state.startsAt).toEqual(new Date('2030-05-10T07:00'));
  expect(state.sessions[0]?.title).toBe('🌤 Afternoon');
});

test('cash tickets and approved orders are in the list, the orders and among the participants', async () => {
  const list = createState(EventsListState, pageOf({}));
  await list.start();
  // Needs an event in the server's data with orders still waiting for approval.
  const waiting = list.events.find(({ stats }) => stats.pending);
  if (!waiting) throw new Error('no event has orders');
  const state = createState(EventScreenState, pageOf({ id: waiting.id }));
  await state.start();
  const [order] = state.orders.items as [TicketOrder];
  // Kept from before the sale; the later totals are counted from these figures.
  const before = state.event as TicketEvent;

  const close = vi.fn();
  const openSheet = () => {
    const sheet = createState(CashTicketState, pageOf({ event: before, types: before.types, close }));
    sheet.start();
    return sheet;
  };
  const sheet = openSheet();
  sheet.setQuantity(3);
  await expect(sheet.issue()).rejects.toThrow("Enter the buyer's name");
  // The blank after the name is dropped in the order, and the third holder, who gets no name,
  // becomes 'Almaz #3'.
  Object.assign(sheet.holders[0] as object, { name: 'Almaz ', phone: '0911223344' });
  Object.assign(sheet.holders[1] as object, { name: 'Biruk' });
  // The real fetch is held before the spy replaces it; otherwise the mock would call itself. The
  // request does reach the server and only then fails, so the sale is made while the sheet
  // believes there was no connection.
  const real = globalThis.fetch;
  const lost = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...call) => {
    await real(...call);
    throw new TypeError('The answer was lost');
  });
  await expect(sheet.issue()).rejects.toThrow('No connection');
  lost.mockRestore();
  // Opened again, the sheet still has the sale; corrected, it is the same one.
  sheet.page.closed();
  const again = openSheet();
  expect(again.quantity).toBe(3);
  Object.assign(again.holders[1] as object, { name: 'Biruk T.' });
  // Issues the sale a second time with a corrected name. The total must rise by 3, not by 6, and
  // the order must carry the new name.
  await again.issue();
  await state.showTab('attendees');
  expect(state.counts.total).toBe(before.stats.sold + 3);
  expect(again.order).toMatchObject({ qty: 3, attendee_names: ['Almaz', 'Biruk T.', 'Almaz #3'] });
  again.page.closed();
  // After a sale that succeeded nothing is kept, so a fresh sheet starts with one ticket.
  expect(openSheet().quantity).toBe(1);

  // The same order is approved twice at once, as by a double tap. Its tickets must be counted
  // once: sold before, plus 3, plus the quantity of the order.
  await Promise.all([1, 2].map(() => approveOrderFromCard({ state, event: before, order })));
  await state.loadEventPage();
  expect(state.orders.items.map(({ id }) => id)).not.toContain(order.id);
  expect(state.event?.stats.sold).toBe(before.stats.sold + 3 + order.qty);
  expect(state.counts.total).toBe(state.event?.stats.sold);
  state.search = 'almaz';
  await state.reloadAttendees();
  // Sorted because the order of the answer is not what is tested. The search ignores case and
  // leaves out 'Biruk T.'.
  expect(state.attendees.items.map(({ holder_name }) => holder_name).sort()).toEqual(['Almaz', 'Almaz #3']);
});

test('participants come in parts, counted in whole, and a search that is being typed does not mix with them', async () => {
  // Id 0 makes a new event from the fields of an existing one, with 230 tickets for exactly 230
  // guests.
  const { event } = await saveEvent(
    {
      ...(await fetchEvents())[0],
      id: 0,
      types: [parseTicketType({ name: 'Regular', quantity: 230 })],
      sessions: [],
    } as never,
    false,
  );
  const people = Array.from({ length: 230 }, (_, n) => ({ name: `Guest ${n}`, phone: '' }));
  await issueManualTickets(event.id, cashSale(event.types[0] as TicketType, people));
  const state = createState(EventScreenState, pageOf({ id: event.id }));
  await state.reloadAttendees();
  const { attendees } = state;
  expect([attendees.items.length, attendees.answer?.total, attendees.isWhole]).toEqual([100, 230, false]);
  // Set but not yet applied: loadMore goes on with the list as it was begun, so the parts of 100,
  // 100 and 30 make up 230 different people.
  state.search = 'guest 11';
  while (!attendees.isWhole) await attendees.loadMore();
  expect(new Set(attendees.items.map(({ id }) => id)).size).toBe(230);
  await state.reloadAttendees();
  // 'guest 11' fits Guest 11 and Guest 110 to 119, which makes 11, while the count of the whole
  // event stays 230.
  expect([attendees.items.length, attendees.answer?.total, state.counts.total]).toEqual([11, 11, 230]);
});

test('each order is decided for itself, and a failure is told also to who has left the page', async () => {
  const state = createState(EventScreenState, pageOf({ id: 1 }));
  // Gets the reject function once act runs the work, so the test can decide when the first action
  // fails.
  let fail = (_: Error) => {};
  const waiting = state.act(1, () => new Promise((_, reject) => (fail = reject)), 'Almaz');
  // While order 1 is busy a second action on it gives undefined, but order 2 goes ahead.
  expect([await state.act(1, async () => 'again'), await state.act(2, async () => 'done')]).toEqual([
    undefined,
    'done',
  ]);
  state.page.closed();
  fail(new ApiException('Sold out'));
  // act settles without throwing. The failure is told in the snack together with the name, and the
  // order is no longer busy.
  await waiting;
  expect([snack.message, state.busy.size]).toEqual(['⚠️ Almaz: Sold out', 0]);
});

test('the participants that could not be read come with their figures once there is a network', async () => {
  const [event] = await fetchEvents();
  const state = createState(EventScreenState, pageOf({ id: event?.id ?? 0 }));
  const { base } = apiClient;
  // Nothing is expected to answer there, so the reading fails and the figures stay unknown.
  apiClient.base = 'http://127.0.0.1:1/api';
  await state.reloadAttendees();
  expect([state.attendees.loading.error === '', state.counts.total]).toEqual([false, undefined]);
  apiClient.base = base;
  // A different request succeeds, and that is enough: the participants are read again without the
  // test asking for it, hence the waiting.
  await fetchEvents();
  await vi.waitFor(() => expect(state.attendees.loading.error).toBe(''));
  expect(state.counts.total).toBe(state.attendees.answer?.total);
});

test('an expense that is saved stands in the accounts; without an amount it is not sent', async () => {
  const [event] = await fetchEvents();
  if (!event) throw new Error('no event');
  const before = await fetchEventReport(event.id);
  const sheet = createState(ExpenseState, pageOf({ eventId: event.id, expense: undefined }));
  Object.assign(sheet.form.fields, { title: 'Banner', amount: '' });
  await expect(sheet.save()).rejects.toThrow('the amount');
  // A point before three digits is refused with a hint, while 1,250.5 is read as 1250.5. The
  // expenses rise by that amount and the net falls by it.
  sheet.form.fields.amount = '1.500';
  await expect(sheet.save()).rejects.toThrow('Write it like 1,500');
  sheet.form.fields.amount = '1,250.5';
  const report = await sheet.save();
  expect(report.expenses).toBe(before.expenses + 1250.5);
  expect(report.net).toBe(before.net - 1250.5);
  expect(report.expense_items[0]).toMatchObject({ title: 'Banner', category: 'hall', amount: 1250.5 });
});
