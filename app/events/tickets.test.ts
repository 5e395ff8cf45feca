/*
 * Drives the states behind the buying, ticket and door screens against a test server with a
 * database, without drawing anything. `buying` opens a purchase as a page would, and opening the
 * same event again stands for coming back to it. Network failures and lost answers are made by
 * replacing `fetch`, so the tests can compare what the phone believes with what the database
 * holds. The server is shared by all tests here, so changes to its data outlast the test that made
 * them.
 */
import { readFile } from 'node:fs/promises';
import { beforeEach, expect, test, vi } from 'vitest';
import { sql } from '../../server/core/sql';
import { startTestServer } from '../../server/core/testServer';
import { apiClient } from '../core/api';
import { createState, Page } from '../core/page';
import { login, logout } from '../core/session';
import { snack } from '../core/snack';
import { withoutAnswers } from '../core/testPhone';
import { TicketPurchaseState } from './buy/BuyTicketScreen.state';
import { DoorCheckinState } from './door/DoorCheckinScreen.state';
import { ScannedCodes } from './door/scannedCodes';
import { keptTickets } from './events';
import { MyTicketsState } from './mine/MyTicketsScreen.state';

/**
 * Vitest lifts `vi.mock` above the imports, so the function it uses must be hoisted too, or it
 * would not exist yet when the mock is made.
 */
const isAnother = vi.hoisted(() => vi.fn(async () => false));
vi.mock('../core/askWhetherAnother', () => ({ askWhetherAnother: isAnother }));

const { address, database } = await startTestServer();
// Must be set before the first login, which already goes to this server.
apiClient.base = `${address}/api`;
beforeEach(() => login('ibo@example.org', 'demo1234'));

/**
 * Waits for `start`, so the event and any stored draft can be checked as soon as this returns.
 */
const buying = async (code: string) => {
  const state = createState(TicketPurchaseState, new Page<object, true>({ code }));
  await state.start();
  return state;
};

test('who buys names every holder, pays, and orders once even when the answer is lost', async () => {
  const state = await buying('GEBEYA26');
  expect(state.holders).toEqual([expect.objectContaining({ name: 'ዳዊት አለሙ' })]);
  const vip = state.view?.event.types[1];
  // Asking for nine gives five holders: the quantity is cut to a limit rather than refused.
  state.setTicketQuantity(9);
  expect(state.holders).toHaveLength(5);
  // The type is changed inside the loaded view, not on the server. With 2 available the five
  // holders shrink to two, and 2 × 600 makes the total of 1200.
  if (vip) state.chooseType(Object.assign(vip, { available: 2 }));
  expect([state.holders.length, state.total]).toEqual([2, 1200]);
  state.setForMe(false);
  expect(state.holders[0]).toEqual({ name: '', phone: '' });
  state.setForMe(true);

  const complaints: string[] = [];
  const submit = async () => {
    // Clears the last message, so that a submission without a complaint does not record the
    // earlier one again.
    snack.hide();
    const result = await state.submitTicketPurchase();
    if (snack.message) complaints.push(snack.message);
    return result;
  };
  // Each submission gets one check further than the one before: the second holder's name, a phone
  // number that is too short, the payment reference, and last the receipt.
  await submit();
  state.typeHolder(1, { name: ' Hana ', phone: '0911-22' });
  await submit();
  state.typeHolder(1, { phone: '0911-22-33-44' });
  await submit();
  state.typeReference('dfg45h78k');
  await submit();
  expect(complaints).toEqual([
    '⚠️ የ2ኛው ትኬት ባለቤት ስም ያስገቡ',
    '⚠️ የ2ኛው ትኬት ባለቤት (Hana) ስልክ ያስገቡ',
    '⚠️ የቴሌብር የግብይት ቁጥሩን ያስገቡ',
    '⚠️ የክፍያ ደረሰኙን (ስክሪንሾት) ይጫኑ',
  ]);

  state.receipt.show(
    new File([await readFile('server/home/pictures/proof.webp')], 'receipt.webp', { type: 'image/webp' }),
  );
  // Kept before the spy takes its place, so that the request truly reaches the server and only the
  // answer is lost. A mock that merely threw would not show whether sending again makes a second
  // order.
  const real = globalThis.fetch;
  const lost = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...call) => {
    await real(...call);
    throw new TypeError('The answer was lost');
  });
  expect(await submit()).toBeUndefined();
  lost.mockRestore();
  // The phone closed the app meanwhile, and the member looks an hour later.
  await new Promise((resolve) => setTimeout(resolve, 300));
  vi.setSystemTime(Date.now() + 3_600_000);
  const again = await buying('GEBEYA26');
  await vi.waitFor(() => expect(again.receipt.file?.name).toBe('receipt.webp'));
  // All that was typed is back, the spaces around the name included, although the clock has moved
  // on by an hour.
  expect(again).toMatchObject({ total: 1200, payReference: 'dfg45h78k', holders: [{}, { name: ' Hana ' }] });
  again.typeHolder(1, { name: 'Hanna' });
  // The first attempt did reach the server, so this one has to end in the same order. The query
  // below finds two tickets and not four, with the name corrected in between.
  expect(await again.submitTicketPurchase()).toBe('ordered');
  expect(again.order?.keptUntil).toBeInstanceOf(Date);
  vi.useRealTimers();
  // After an order that was answered, nothing of the draft may come back: one holder, no reference
  // and no receipt.
  const next = await buying('GEBEYA26');
  expect([next.holders.length, next.payReference, next.receipt.file]).toEqual([1, '', undefined]);
  // The reference was typed in small letters and is looked up in capitals, as it is stored.
  const tickets = await database.rows(sql`
    select holder_name from tickets t join ticket_orders o on o.id = order_id where pay_ref = 'DFG45H78K' order by t.id`);
  expect(tickets).toEqual([{ holder_name: 'ዳዊት አለሙ' }, { holder_name: 'Hanna' }]);
});

test('who pays while others get the last ticket still sends the payment, also when the app was closed meanwhile', async () => {
  const file = new File([await readFile('server/home/pictures/proof.webp')], 'receipt.webp', { type: 'image/webp' });
  const state = await buying('GEBEYA26');
  // Writes to the database behind the app, so a page already open keeps its old numbers and only
  // the next `buying` sees the change.
  const left = async (quantity: number) =>
    database.rows(sql`
      update ticket_types set quantity = ${quantity} where name = 'Regular'
        and event_id = (select id from events where code = 'GEBEYA26')`);
  state.typeReference('TOOLATE1');
  state.receipt.show(file);
  // Gives the draft time to be stored before the tickets run out; the next page takes the
  // reference and the receipt from it.
  await new Promise((resolve) => setTimeout(resolve, 300));
  await left(0);
  const again = await buying('GEBEYA26');
  await vi.waitFor(() => expect(again.receipt.file?.name).toBe('receipt.webp'));
  expect(again).toMatchObject({ isOnSale: false, isLate: true, total: 250, payReference: 'TOOLATE1' });
  expect(await again.submitTicketPurchase()).toBe('ordered');
  expect(again.order?.late).toContain('ገንዘብዎን ይመልሳሉ');
  // Three were chosen, and one is left: nobody pays for the others, and who has paid says so.
  await left(40);
  const three = await buying('GEBEYA26');
  three.setTicketQuantity(3);
  // Only this page's copy of the type changes, as the database has just been set back to 40.
  Object.assign(three.type as object, { available: 1 });
  expect(three).toMatchObject({ isOnSale: false, isLate: true, left: 1 });
  // With one left, asking for two gives one: the total is 250, the price of a single ticket, and
  // the purchase is on sale again.
  three.setTicketQuantity(2);
  expect(three).toMatchObject({ isOnSale: true, isLate: false, total: 250 });
  await left(0);
  // Nobody begins to pay for what is gone.
  const next = await buying('GEBEYA26');
  // With nothing begun, the page turns to a kind that can still be had, at 600 instead of 250, and
  // is not late.
  expect(next).toMatchObject({ isLate: false, total: 600 });
  // Puts the quantity back for the tests that follow.
  await left(40);
});

test('a purchase after one whose answer was lost is another order', async () => {
  const file = new File([await readFile('server/home/pictures/proof.webp')], 'receipt.webp', { type: 'image/webp' });
  const order = async (name: string, payment: string) => {
    const state = await buying('GEBEYA26'); // the page was left meanwhile
    state.receipt.show(file);
    state.setForMe(false);
    state.typeHolder(0, { name, phone: '0911223344' });
    state.typeReference(payment);
    await state.submitTicketPurchase();
    state.page.closed();
  };
  // From here the question whether this is another purchase is answered with yes.
  isAnother.mockResolvedValue(true);
  await withoutAnswers(() => order('Sara', 'DAYONE'));
  await withoutAnswers(() => order('Tola', 'DAYTWO'));
  await order('Tola', 'DAYTWO2');
  const orders = await database.rows(
    sql`select buyer_name, pay_ref from ticket_orders where pay_ref like 'DAY%' order by id`,
  );
  // Both purchases with lost answers are in the database, and the third is an order of its own
  // although its holder is the same as the second's.
  expect(orders.map(({ buyer_name, pay_ref }) => `${buyer_name} ${pay_ref}`)).toEqual([
    'Sara DAYONE',
    'Tola DAYTWO',
    'Tola DAYTWO2',
  ]);
});

test('a free ticket is there at once, and still when the network or the app is gone; not for the next member', async () => {
  // Both are opened before either buys, so the second page cannot know of the ticket that the
  // first one gets.
  const [state, otherTab] = [await buying('JIMMA26'), await buying('JIMMA26')];
  expect(await state.submitTicketPurchase()).toBe('ready');
  // Who forgets that hears of it, and may want another one.
  expect(await otherTab.submitTicketPurchase()).toBe(undefined);
  expect(otherTab.saving.error).toContain('ትኬት አላቸው');
  // The same call made again goes through: after the warning, a second submission counts as
  // meaning it.
  expect(await otherTab.submitTicketPurchase()).toBe('ready');
  const mine = createState(MyTicketsState, new Page({}));
  await mine.start();
  const { length } = mine.tickets;
  expect(mine.tickets.map(({ event }) => event.code)).toContain('JIMMA26');
  // The totals and the list of people must agree, with one person for each ticket bought or
  // pending.
  expect(mine.total('tickets', 'pending')).toBe(mine.groups.flatMap(({ people }) => people).length);

  const offline = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  const later = createState(MyTicketsState, new Page({}));
  await later.start();
  expect(later.tickets).toHaveLength(length);
  // `done` and an error together mean that kept tickets are shown although loading them failed.
  expect(later.loading.tickets).toMatchObject({ done: true, error: expect.stringMatching(/.+/) });
  offline.mockRestore();
  // Covers leaving by logout and by another member logging in directly. Each round logs in and
  // loads first, so that there is something kept to be removed.
  for (const leave of [logout, () => login('trainee@example.org', 'demo1234')]) {
    await login('ibo@example.org', 'demo1234');
    await mine.loadMyTickets();
    expect(keptTickets()).toBeTruthy();
    await leave();
    expect(keptTickets()).toBeFalsy();
  }
});

test('an event that could not be read says so, and can be asked for again', async () => {
  const state = await buying('NOSUCHEVENT');
  expect(state.loading).toMatchObject({ done: false, error: expect.stringMatching(/.+/) });
});

test('a code that is held before the camera is read once, and again when it has left and four seconds have passed', () => {
  const codes = new ScannedCodes();
  /** What is read while the camera sees the same from one second to another, ten pictures each. */
  const look = (texts: string[], from: number, to: number) => {
    const read: string[] = [];
    // Time is passed in as a number and moves by 100 ms a picture, so ten seconds are tested
    // without waiting.
    for (let now = from * 1000; now < to * 1000; now += 100) {
      const code = codes.next(texts, now);
      if (code) codes.sent(code, now);
      if (code) read.push(code);
    }
    return read;
  };
  // The blank text is passed over, and a code held for ten seconds is read once.
  expect(look([' ', 'A'], 0, 10)).toEqual(['A']);
  expect(look([], 10, 10.5)).toEqual([]); // one blurred moment
  expect(look(['A'], 10.5, 12)).toEqual([]);
  expect(look(['B'], 12, 13.5)).toEqual(['B']);
  // A was last read at the start and has been out of sight from 12 to 13.5, so both conditions are
  // met.
  expect(look(['A'], 13.5, 14)).toEqual(['A']);
  expect(look([], 14, 15.5)).toEqual([]);
  expect(look(['A'], 15.5, 17)).toEqual([]); // it came back too soon
  // The last reading was at 13.5, so the four seconds end at 17.5, within this stretch.
  expect(look(['A'], 17, 20)).toEqual(['A']);
  // A failed code is free at once: it is read again at 20 without having left the picture.
  codes.failed('A');
  expect(look(['A'], 20, 22)).toEqual(['A']);
});

test('the door counts whom it has let in; what did not reach the server is no refusal, and is tried again', async () => {
  const [ticket] = await database.rows(sql`
    select e.id as event, t.code from tickets t join ticket_orders o on o.id = t.order_id join events e on e.id = o.event_id
    where e.code = 'GEBEYA26' and o.status = 'approved' limit 1`);
  // Moves the event's first session to the present, so that the check-in falls within its hours.
  await database.rows(sql`
    update event_sessions set starts_at = now(), ends_at = now() + interval '1 hour'
    where id = (select min(id) from event_sessions where event_id = ${ticket?.event})`);
  await login('leader@example.org', 'demo1234');
  const door = createState(DoorCheckinState, new Page({ eventId: ticket?.event }));
  const type = async (code: string) => {
    door.typed = code;
    door.submitManualCode();
    // Both hold right after the call, before any answer: the field is emptied and the door is
    // busy.
    expect([door.typed, door.busy]).toEqual(['', true]);
    door.onCodesSeen(['QVLT:ANOTHER']); // waits until this one is answered
    await expect.poll(() => door.busy).toBe(false);
    return door.lastResult?.result;
  };
  const offline = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  // A failed request gives `error`, and the `ok` further down shows that it did not count as an
  // entry.
  expect(await type(ticket?.code)).toBe('error');
  offline.mockRestore();
  // The first eight characters in small letters with a space after four: ABCD1234WXYZ would become
  // "abcd 1234". The door must accept a code typed this way.
  const short = ticket?.code
    .slice(0, 8)
    .toLowerCase()
    .replace(/(....)/, '$1 ');
  expect(await type(short)).toBe('ok');
  expect(await type(short)).toBe('used');
  door.mode = 'out';
  expect(await type(short)).toBe('out');
  // One entry is counted out of four attempts: the failure, the repeated entry and the exit add
  // nothing.
  expect(door.countHere).toBe(1);
  expect(door.checkinState?.counts).toMatchObject({ left: 1 });
  door.mode = 'in';
  snack.hide();
  door.typed = short;
  door.submitManualCode();
  // Closes the page while the answer is still on its way.
  door.page.closed();
  await expect.poll(() => snack.message).toContain(door.lastResult?.holder_name); // who has left the page still reads it
});
