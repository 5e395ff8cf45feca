/*
 * Lets two phones, a leader's and an admin's, work on the same data of one test server. Both open
 * a form or sheet on the same saved state, one of them saves, and the other then saves from what
 * has grown stale; the outcome is read back from the server or the sheet. The phones and the first
 * event are shared by the tests, so the prices and the status that the first test leaves are what
 * later ones start from.
 */
import { expect, test } from 'vitest';
import { dateText } from '../../common/dates';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';

const { address } = await startTestServer();
const phone = (name: string) =>
  startPhone(address, name, async () => ({
    ...(await import('./events')),
    ...(await import('./manage/EventEditorScreen.state')),
    ...(await import('./event/ExpenseSheet')),
    ...(await import('./event/CashTicketSheet')),
  }));
const [leader, admin] = [await phone('leader'), await phone('admin')];
const [first] = await leader.fetchEvents();
const id = first?.id ?? 0;
/**
 * Each form fetches the event for itself, so no two of them work on the same object.
 */
const form = async (of: typeof leader) => of.open(of.EventEditorState, { event: await of.fetchEvent(id) });

test('a hall that is changed leaves the prices, types and sale that somebody else has set meanwhile', async () => {
  // All three forms are open before anything is saved, so `here` and `late` still hold the old
  // prices, status and venue when their turn comes.
  const [here, there, late] = [await form(leader), await form(admin), await form(admin)];
  const [type] = there.typeRows;
  const [same] = late.typeRows;
  if (!type || !same) throw new Error('no type');
  there.changeType(type, { price: '999' });
  there.addTicketTypeRow();
  there.changeType(there.typeRows.at(-1) as typeof type, { name: 'Late', price: '50' });
  await there.submitEventEditor();
  await admin.setEventStatus(id, 'closed');

  here.type('venue', 'Ghion Hotel');
  here.removeSession(here.sessions[0] as (typeof here.sessions)[0]);
  await here.submitEventEditor();
  // The sessions have to be exactly those left in `here`, as toMatchObject also compares the
  // length of an array, while the types may include others besides these two.
  const both = {
    status: 'closed',
    venue: 'Ghion Hotel',
    sessions: here.sessions.map((session) => expect.objectContaining({ title: session.title })),
    types: expect.arrayContaining([
      expect.objectContaining({ id: type.id, price: 999 }),
      expect.objectContaining({ name: 'Late' }),
    ]),
  };
  expect(await leader.fetchEvent(id)).toMatchObject(both);

  // A price that both have changed is refused with what it is now; saved again, it is the latter's.
  late.changeType(same, { price: '500' });
  late.type('venue', 'Skylight');
  await late.submitEventEditor();
  expect([late.errorAt('types'), late.errorAt('venue')]).toEqual([
    expect.stringContaining('999'),
    expect.stringContaining('Ghion Hotel'),
  ]);
  // The refusal is for the whole form: not even the venue or the price has been written.
  expect(await leader.fetchEvent(id)).toMatchObject(both);
  // Nothing is typed in between. The 500 now replaces the 999, and the 50 of the row that `late`
  // had not seen when it opened stays.
  await late.submitEventEditor();
  const after = await leader.fetchEvent(id);
  expect(after).toMatchObject({ status: 'closed', venue: 'Skylight' });
  expect(after.types.map(({ price }) => price)).toEqual(expect.arrayContaining([500, 50]));
});

test('a poster that somebody else has put there stays until it was seen', async () => {
  // Saved with id 0, the event becomes a copy with an id of its own, so the posters do not touch
  // the shared one.
  const { event } = await leader.saveEvent({ ...(await leader.fetchEvent(id)), id: 0 }, false);
  const put = (of: typeof leader, seen: string) =>
    of.uploadEventCover(event.id, new File([Buffer.from('GIF89a\x02\0\x02\0', 'latin1')], 'a.gif'), seen);
  const { cover_url: theirs } = await put(admin, '');
  // The leader still claims to have seen no poster, which stopped being true with the admin's
  // upload. Naming that poster's address below lets the new one through.
  await expect(put(leader, '')).rejects.toThrow();
  expect((await leader.fetchEvent(event.id)).cover_url).toBe(theirs);
  expect((await put(leader, theirs)).cover_url).not.toBe(theirs);
});

test('an expense keeps the sum that somebody else has put right', async () => {
  const { expense_items } = await leader.saveExpense(id, { category: 'food', title: 'Tea', amount: 600 });
  const [expense] = expense_items;
  const sheet = (of: typeof leader) => of.open(of.ExpenseState, { eventId: id, expense });
  const [here, there] = [await sheet(leader), await sheet(admin)];
  there.form.fields.amount = '650';
  await there.save();
  // The amount in this sheet is still the old 600, but only the note was changed here, so the 650
  // has to survive.
  here.form.fields.note = 'With cake';
  expect((await here.save()).expense_items[0]).toMatchObject({ title: 'Tea', amount: 650, note: 'With cake' });
});

test('an order that the buyer has corrected is rejected by the second tap, as the first one has told it', async () => {
  const waiting = (await leader.fetchEvents()).find(({ stats }) => stats.pending);
  const [order] = (await leader.fetchTicketOrders(waiting?.id ?? 0, 'pending')).items;
  if (!order) throw new Error('no order');
  // The changed reference stands for what the leader read before the correction. Both taps go
  // through this one function: the first is refused with the present reference, the second
  // succeeds with the same arguments.
  const reject = leader.rejectingTicketOrder({ ...order, pay_ref: 'AS-READ' });
  const refusal = { reason: 'Not found', pays_back: false };
  await expect(reject(refusal)).rejects.toThrow(order.pay_ref);
  expect(await reject(refusal)).toMatchObject({ success: true });
});

test('sessions are not added for the day from which another phone has moved the event', async () => {
  const { event } = await leader.saveEvent({ ...(await leader.fetchEvent(id)), id: 0, sessions: [] }, false);
  const formOf = (of: typeof leader) => of.open(of.EventEditorState, { event });
  const [here, there] = [await formOf(leader), await formOf(admin)];
  here.pickEventDate(dateText(new Date(event.starts_at.getTime() - 2 * 86_400_000)));
  await here.submitEventEditor();
  // This form still has the old day, two days after the one just saved, so its default sessions
  // would lie on the wrong date.
  there.applyDefaultSessions();
  await there.submitEventEditor();
  expect(there.errorAt('sessions')).toContain('አሁን የሚጀምረው');
  expect((await leader.fetchEvent(event.id)).sessions).toEqual([]);
});

test('a cash sale shows the price that it asks for, once another phone has changed it', async () => {
  const event = await leader.fetchEvent(id);
  const [type] = event.types;
  if (!type) throw new Error('no type');
  const sheet = await leader.open(leader.CashTicketState, { event, types: event.types, close: () => {} });
  Object.assign(sheet.holders[0] as object, { name: 'Almaz' });
  const there = await form(admin);
  const price = type.price + 100;
  there.changeType(there.typeRows[0] as (typeof there.typeRows)[0], { price: String(price) });
  await there.submitEventEditor();
  await expect(sheet.issue()).rejects.toThrow(`${price} ብር`);
  expect(sheet.type.price).toBe(price);
  // The refused try has put the new price into the sheet, so the second one sells a single ticket
  // at 100 more than at first.
  await sheet.issue();
  expect(sheet.order).toMatchObject({ qty: 1, amount: price });
});
