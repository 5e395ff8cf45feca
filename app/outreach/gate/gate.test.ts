/*
 * Tests first the functions that read a visitor and derive stage, hint and messages from it, then
 * the states of the list and the sheet against a test server with its database. One server and one
 * database serve all tests here, so rows that a test adds or changes are there for the tests after
 * it. `open` logs a member in and starts a list; `openSheet` puts a sheet on one visitor of that
 * list. Titles are compared in English, which is set once at the top.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { dateText } from '../../../common/dates';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { postProspectActivity } from '../../prospects/prospects';
import { noMoment } from '../../ui/MomentChoice';
import { PresentationGateScreenState } from './PresentationGateScreen.state';
import { VisitorSheetState } from './VisitorSheet.state';
import {
  type GateFilter,
  gateAmountText,
  gateFilters,
  parseGateVisitor,
  visitorAgoText,
  visitorDateText,
  visitorReadyMessages,
  visitorStage,
  visitorStatusHint,
} from './visitors';

vi.mock('./VisitorSheet', () => ({ showVisitorSheet: vi.fn() }));
const { address, database } = await startTestServer();
apiClient.base = `${address}/api`;
setAppLanguage('en');
// Two tests freeze the clock. Left frozen, it would stop the timers on which the later tests wait.
afterEach(() => void vi.useRealTimers());

const day = 86_400_000;
/**
 * Whole days from now, so `at(-1)` falls on yesterday and `at(2)` on the day after tomorrow at
 * whatever hour the tests run.
 */
const at = (days: number) => new Date(Date.now() + days * day).toISOString();

// A row holds the server's fields, the stage, the kind of hint and the messages in their order;
// `undefined` leaves the messages unchecked. Several rows hold two reasons at once to fix which
// one wins: a pending payment with a follow-up of yesterday is stage 0 and not 1, and a plan in
// two days beats the visitor's own appointment of two days ago, which gives 5.
test.each([
  [{}, 4, 'no_choice', ['finish', 'greeting']],
  [{ path: 'both', current_step_label: 'Who?' }, 4, 'stopped', ['finish', 'greeting']],
  [{ pay_status: 'pending', next_followup: at(-1) }, 0, 'pending', ['receipt', 'finish', 'greeting']],
  [{ pay_status: 'pending', has_receipt: true, completed: true }, 0, 'pending', ['checking', 'decide', 'greeting']],
  [{ next_followup: at(-7), completed: true }, 1, 'due', ['decide', 'greeting']],
  [
    { next_followup: at(2), appointment_at: at(-2), completed: true, decision: 'later' },
    5,
    'ahead',
    ['reminder', 'decide', 'greeting'],
  ],
  [{ decision: 'buy', completed: true }, 2, 'ready', ['payment', 'decide', 'greeting']],
  [{ completed: true }, 3, 'done', ['decide', 'greeting']],
  [{ completed: true, decision: 'later' }, 6, 'done', undefined],
  [{ completed: true, pay_status: 'paid', next_followup: at(-1) }, 7, 'paid', ['welcome', 'greeting']],
  [{ pay_status: 'paid' }, 4, 'paid', ['welcome', 'finish', 'greeting']],
  // Whoever has joined or refused is not pressed, whatever they had decided before.
  [{ status: 'joined', decision: 'buy', completed: true, next_followup: at(-1) }, 7, 'paid', ['greeting']],
  [{ status: 'not_interested', decision: 'buy' }, 6, 'refused', ['greeting']],
  [{ status: 'not_interested', next_followup: at(2) }, 5, 'ahead', ['reminder', 'greeting']],
])('%j stands at stage %i', (json, stage, kind, messages) => {
  // Fields missing from a row get their defaults here, so `{}` is a new visitor without payment,
  // path or date.
  const visitor = parseGateVisitor(json);
  expect([visitorStage(visitor), visitorStatusHint(visitor).kind]).toEqual([stage, kind]);
  const titles = { finish: 'To finish', greeting: 'Greeting', receipt: 'Ask for the receipt', welcome: 'Congrat' };
  const more = {
    checking: 'receipt has arrived',
    reminder: 'Appointment reminder',
    decide: 'Ask for the decision',
    payment: 'Payment details',
  };
  // Comparing the whole array checks number and order of the messages as well; the titles
  // themselves need to match only in part.
  const expected = messages?.map((key) => expect.stringContaining({ ...titles, ...more }[key] as string));
  if (expected) expect(visitorReadyMessages(visitor).map(({ title }) => title)).toEqual(expected);
});

test('a follow-up is due from its day on', () => {
  // At noon a follow-up for 23:59 of the same day is already due, stage 1, though its hour is
  // still ahead. One minute later it belongs to the next day and is stage 5: days are compared,
  // not hours.
  vi.useFakeTimers({ now: new Date('2026-03-05T12:00:00+03:00') });
  const stageAt = (next_followup: string) =>
    visitorStage(parseGateVisitor({ next_followup, completed: true, decision: 'later' }));
  expect([stageAt('2026-03-05 23:59:00'), stageAt('2026-03-06 00:00:00')]).toEqual([1, 5]);
});

test('what is sent to a visitor is in their language, whatever the member reads', () => {
  // The member reads English and the visitor Oromo. So the title is English and the text Oromo,
  // and the training's name is left out of the text because it came in the member's language.
  const paid = { full_name: 'Liya Bekele', lang: 'om', pay_status: 'paid', training_title: 'First steps' };
  const [message] = visitorReadyMessages(parseGateVisitor(paid));
  expect(message?.title).toContain('Congratulations');
  expect(message?.text).toContain('Baga gammadde Liya! 🎉');
  expect(message?.text).not.toContain('First steps');
});

test('odd values are read, and money is rounded', () => {
  // Only a literal `true` counts as completed, so 1 does not. A zero date becomes no date, and a
  // percentage that is not a whole number becomes 0.
  expect(parseGateVisitor({ completed: 1, next_followup: '0000-00-00', progress_percent: '12.5' })).toMatchObject({
    completed: false,
    next_followup: undefined,
    progress_percent: 0,
    pay_status: 'none',
  });
  // The frozen moment and the dates are all read in the local zone, so the result does not depend
  // on the machine's zone. The year is written for 2026 and left out for 2027.
  vi.useFakeTimers({ now: new Date('2027-01-01T12:00') });
  const dates = ['2026-12-31 19:05', '2026-11-05 08:00', '2027-01-05 08:00'].map((text) => new Date(text));
  expect(dates.map(visitorDateText)).toEqual(['Dec 31, 2026 · 7:05 PM', 'Nov 5, 2026 · 8:00 AM', 'Jan 5 · 8:00 AM']);
  // From 19:05 to noon are 16 hours and 55 minutes, told as 16 h, so hours are cut and not
  // rounded. November 5 is more than 30 days back and is told as a date.
  expect(dates.slice(0, 2).map(visitorAgoText)).toEqual(['16 h ago', 'Nov 5, 2026']);
  expect([0, 2.5, 1_250_000].map(gateAmountText)).toEqual(['', '2.50 ETB', '1,250,000 ETB']);
});

/** Chooses `filter` before the first answer has come. */
async function open(member: string, filter: GateFilter = 'all') {
  await login(member, 'demo1234');
  const state = createState(PresentationGateScreenState, new Page({}));
  // Not awaited yet: the filter below is set while the first request is under way, and the list
  // must still end up right for it.
  const started = state.start();
  state.filter = filter;
  await started;
  return state;
}
/**
 * Leaving out `opened`, or passing `undefined` from a search that found nobody, takes the first
 * visitor, so this throws only for an empty list. `close` is a spy that tells whether the sheet
 * asked to be closed.
 */
function openSheet(list: PresentationGateScreenState, opened = list.visitors[0]) {
  if (!opened) throw new Error('the demo has visitors');
  const close = vi.fn();
  return { close, opened, sheet: createState(VisitorSheetState, new Page({ list, opened, close })) };
}

test('a leader sees the team or only their own, narrowed by filter and search', async () => {
  const state = await open('leader', 'done');
  expect([state.hasEverybody, state.shownVisitors.length]).toEqual([true, state.count('done')]);
  state.filter = 'all';
  const all = state.shownVisitors.length;
  expect(state.count('all')).toBe(all);
  state.mineOnly = true;
  const mine = state.shownVisitors;
  expect(mine.length).toBeLessThan(all);
  expect(mine.every(({ is_mine }) => is_mine)).toBe(true);
  // The spaces around the digits must not matter, and the end of a phone number is enough to find
  // its visitor.
  state.search = ` ${mine[0]?.phone.slice(-6)} `;
  expect(state.shownVisitors).toEqual([mine[0]]);
  // The count follows `mineOnly` but not the search: one visitor is shown while all of the
  // member's own are counted.
  expect(state.count('all')).toBe(mine.length);
  // Takes the filter that the visitor found does not fit. The search is still on, so nothing may
  // be left.
  state.filter = mine[0]?.completed ? 'stopped' : 'done';
  expect(state.shownVisitors).toEqual([]);
});

test('of very many visitors the server counts all, and finds the same as the page does where it has them', async () => {
  // Read before the rows are added, this state holds everybody and is the measure for the partial
  // one.
  const whole = await open('leader');
  const stages = whole.visitors.map(visitorStage);
  // `toSorted` compares as text, which is also the order of numbers here, as stages are single
  // digits from 0 to 7.
  expect(stages).toEqual(stages.toSorted());
  const extra = 400;
  // Of the 400 rows every fourth is completed, so 100 are done and 300 stopped; the latter is the
  // number expected below. They belong to `ibo`, not to the leader.
  await database.rows(sql`
    insert into presentation_visitors (member_id, full_name, phone, lang, completed, last_seen)
    select id, 'Many ' || n, '+2519' || 70000000 + n, 'am', n % 4 = 0, now() - interval '3 years'
    from members, generate_series(1, ${extra}::int) n where handle = 'ibo'`);
  const part = await open('leader');
  expect(part.hasEverybody).toBe(false);
  expect(part.count('all')).toBe(whole.visitors.length + extra);
  expect(part.count('stopped')).toBe((whole.count('stopped') as number) + 300);
  // With `mineOnly` the added rows drop out for the leader, so the server's choice must equal, in
  // ids and order, what the filter functions pick from the whole list. Looping over the keys
  // covers a new filter as well.
  for (const filter of Object.keys(gateFilters) as GateFilter[]) {
    Object.assign(part, { filter, mineOnly: true });
    Object.assign(whole, { filter, mineOnly: true });
    await part.fetchGateVisitors();
    expect(
      part.shownVisitors.map(({ id }) => id),
      filter,
    ).toEqual(whole.shownVisitors.map(({ id }) => id));
    expect(part.count(filter)).toBe(whole.shownVisitors.length);
  }
  // Matches "Many 39" and "Many 390" to "Many 399", which makes 11, whatever the case of the
  // letters.
  Object.assign(part, { filter: 'all', mineOnly: false, search: 'many 39' });
  // What was typed asks by itself, too: on a busy machine its answer may be the one that counts.
  await vi.waitFor(() => expect(part.shownVisitors).toHaveLength(11), 5000);
  const own = await open('ibo', 'done');
  expect([own.hasEverybody, own.list.total]).toEqual([false, own.count('done')]);
  // The tests below share this database and expect the demo's visitors at the head of the list.
  await database.rows(sql`delete from presentation_visitors where full_name like 'Many %'`);
});

test('a follow-up is saved with its notes, and goes again when it is cleared', async () => {
  const list = await open('ibo');
  const { sheet, opened } = openSheet(list);
  const date = dateText(new Date(Date.now() + 3 * day));
  Object.assign(sheet.form.fields, {
    status: 'thinking',
    notes: ' Asks her husband ',
    followup: { date, time: '16:30' },
  });
  await sheet.saveVisitorFollowup();
  // The sheet is compared after the list has been read again, so the values have gone to the
  // server and back; the notes return trimmed.
  await list.fetchGateVisitors();
  expect(sheet.visitor).toMatchObject({
    status: 'thinking',
    notes: 'Asks her husband',
    next_followup: new Date(`${date}T16:30`),
  });
  sheet.form.fields.followup = noMoment;
  await sheet.saveVisitorFollowup();
  await list.fetchGateVisitors();
  expect(list.visitors.find(({ id }) => id === opened.id)?.next_followup).toBeUndefined();
  // So does what is told of them after a call.
  const next = new Date(`${date}T11:00`);
  const outcome = { action: 'outcome', result: 'thinking', next_at: next.toISOString() };
  // Goes by the prospect's id and not the visitor's. Nothing is fetched by hand afterwards: the
  // open sheet has to learn the new date by itself.
  await postProspectActivity({ ...outcome, id: opened.prospect_id });
  await vi.waitFor(() => expect(sheet.visitor.next_followup).toEqual(next));
});

test('a payment is confirmed once, and taken back; what was written beside it stays', async () => {
  const list = await open('ibo');
  const { sheet, close } = openSheet(
    list,
    list.visitors.find(({ pay_status }) => pay_status === 'pending'),
  );
  sheet.form.fields.notes = 'not saved yet';
  // Kept from before the confirmation: 900 is confirmed below, and taking it back must restore
  // this sum.
  const { expectedSum } = sheet;
  await sheet.decidingPayment()({ ok: true, amount: 900 });
  sheet.paymentConfirmed();
  await vi.waitFor(() => expect(sheet.visitor).toMatchObject({ pay_status: 'paid', pay_amount: 900, can_undo: true }));
  expect(close).not.toHaveBeenCalled();
  // A second confirmation has to fail, not pass silently as a repetition.
  await expect(sheet.decidingPayment()({ ok: true, amount: 900 })).rejects.toThrow();
  // Undoes through the action that the snack offers, as a member would. Without an action nothing
  // runs, and the wait below fails.
  await snack.options.action?.run();
  await vi.waitFor(() => expect(sheet.visitor).toMatchObject({ pay_status: 'pending', pay_amount: expectedSum }));
  await sheet.rejectVisitorPayment();
  await vi.waitFor(() => expect(sheet.visitor.pay_status).toBe('none'));
  await sheet.deleteGateVisitor();
  expect(close).toHaveBeenCalledOnce();
  expect(list.visitors).not.toContainEqual(expect.objectContaining({ id: sheet.page.props.opened.id }));
});
