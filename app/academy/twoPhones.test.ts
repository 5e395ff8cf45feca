/*
 * Runs two phones, signed in as the same leader, against one test server, to show what happens
 * when both change the same thing. In each test both phones read first and then write one after
 * the other, so the second writes from what it read before the first had saved. The tests share
 * the server and its data, and what one saves is there for the next.
 */
import { expect, test } from 'vitest';
import { startTestServer } from '../../server/core/testServer';
import { startPhone } from '../core/testPhone';

const { address } = await startTestServer();
/**
 * The modules are loaded inside the callback and reached through the phone that it makes, so that
 * a test can say whose state it means, as with other.snack.
 */
const leader = () =>
  startPhone(address, 'leader', async () => ({
    ...(await import('../account/profile_hub/profileHub')),
    ...(await import('./coaching/bookings')),
    ...(await import('./coaching/CoachingDashboard.state')),
    ...(await import('./coaching/CoachingDaysOffEditor')),
    ...(await import('./coaching/CoachingHoursEditor.state')),
    ...(await import('./coaching/CoachingServicesEditor.state')),
    ...(await import('./coaching/CoachingSettingsForm')),
    ...(await import('./coaching/PayoutAccountsEditor')),
    ...(await import('../core/page')),
    ...(await import('../core/snack')),
  }));
const [one, other] = [await leader(), await leader()];
type Phone = typeof one;
/**
 * Reads the profile hub afresh from the server at each call, through the first phone.
 */
const offer = async () => one.readCoaching((await one.fetchProfileHub()).json);

/** Both phones open the same section of the coaching; then one saves it, and the other. */
async function inTurn<State>(
  open: (phone: Phone, now: Awaited<ReturnType<typeof offer>>) => Promise<State>,
  ...changes: ((state: State) => unknown)[]
) {
  // One reading serves both phones, and both are open before anything is saved. Opening the second
  // one later would let it see the first change, and there would be nothing left to reconcile.
  const now = await offer();
  const states = [await open(one, now), await open(other, now)];
  // The first change goes to phone one, the second to the other. Each is awaited, so the second
  // save starts when the first has ended.
  for (const [place, change] of changes.entries()) await change(states[place] as State);
}

// In each section the two phones touch different parts, and both parts must be there at the end.
// The account numbers are compared as an exact list, so this test counts on the accounts that the
// server starts with.
test('two phones that change the offer of one coach keep what both have done', async () => {
  await inTurn(
    (phone, { pay_accounts }) => phone.open(phone.PayoutAccountsEditorState, { accounts: pay_accounts }),
    (state) => {
      Object.assign(state.accounts[0] as object, { number: '0922000000' });
      return state.editing.postHubAction();
    },
    (state) => {
      state.add();
      Object.assign(state.accounts.at(-1) as object, { name: 'M-Pesa', number: '0700' });
      return state.editing.postHubAction();
    },
  );
  await inTurn(
    (phone, { services }) => phone.open(phone.CoachingServicesEditorState, { services }),
    (state) => {
      // Both phones change the same service here, one its price and the other its title, so a save
      // must not write back the old value of a field that its phone left alone.
      Object.assign(state.drafts[0] as object, { price: '999' });
      state.add();
      Object.assign(state.drafts.at(-1) as object, { title: 'New' });
      return state.save();
    },
    (state) => {
      Object.assign(state.drafts[0] as object, { title: 'Renamed' });
      return state.save();
    },
  );
  await inTurn(
    (phone, { availability }) =>
      phone.open(phone.CoachingHoursEditorState, { availability, noticeHours: 6, daysAhead: 21 }),
    (state) => {
      // The other phone still holds 6 hours of notice when it saves its 30 days, yet the 48
      // written here has to survive, just as the 21 days sent from here must not win.
      state.notice = '48';
      state.remove(state.slots[0] as (typeof state.slots)[0]);
      return state.save();
    },
    (state) => {
      state.ahead = '30';
      state.slots.push({ weekday: 7, start: '05:00', end: '06:00' });
      return state.save();
    },
  );
  // The two dates become two changes, so the first phone blocks 1 February and the other 2
  // February.
  await inTurn(
    (phone, { blocked }) => phone.open(phone.CoachingDaysOffEditorState, { blocked }),
    ...['2031-02-01', '2031-02-02'].map((day) => (state: InstanceType<Phone['CoachingDaysOffEditorState']>) => {
      state.add(day);
      return state.editing.postHubAction();
    }),
  );
  await inTurn(
    (phone, { editable }) => phone.open(phone.CoachingSettingsFormState, { editable }),
    (state) => {
      state.enabled = false;
      return state.editing.postHubAction();
    },
    (state) => {
      state.texts.coaching_topic = 'Calm';
      return state.editing.postHubAction();
    },
  );
  // Read again after the last save, since the states of the phones hold what each of them knew.
  // The last check covers two sections at once: the hours and the settings both end up in
  // editable.
  const { pay_accounts, services, availability, blocked, editable } = await offer();
  expect(pay_accounts.map(({ number }) => number)).toEqual(['0922000000', '1000123456789', '0700']);
  expect(services[0]).toMatchObject({ title: 'Renamed', price: 999 });
  expect(services.map(({ title }) => title)).toContain('New');
  expect(availability).toContainEqual({ weekday: 7, start: '05:00', end: '06:00' });
  expect(blocked.map(({ day }) => day)).toEqual(expect.arrayContaining(['2031-02-01', '2031-02-02']));
  expect(editable).toMatchObject({
    coaching_enabled: false,
    coaching_topic: 'Calm',
    coaching_notice_hours: 48,
    coaching_days_ahead: 30,
  });
});

// Here both phones change the same field, so one value has to give way: the first attempt of the
// second phone fails and names the number that stands, and sending again puts its own in place.
test('an account that both phones change is refused with its number, then replaced knowingly', async () => {
  const numbers = async () => (await offer()).pay_accounts.map(({ number }) => number);
  // The other accounts are read here rather than written out, so this test does not depend on
  // which of them the one before has left.
  const [, ...others] = await numbers();
  const change = (number: string) => (state: InstanceType<Phone['PayoutAccountsEditorState']>) => {
    Object.assign(state.accounts[0] as object, { number });
    return state.editing.postHubAction();
  };
  await inTurn(
    (phone, { pay_accounts }) => phone.open(phone.PayoutAccountsEditorState, { accounts: pay_accounts }),
    change('0933000000'),
    async (state) => {
      // The first attempt must leave 0933000000 on the server. The second call sends the same
      // state without typing anything again, and then 0944000000 stands.
      await change('0944000000')(state);
      expect(state.editing.saving.error).toContain('0933000000');
      expect(await numbers()).toEqual(['0933000000', ...others]);
      await state.editing.postHubAction();
    },
  );
  expect(await numbers()).toEqual(['0944000000', ...others]);
});

// The second phone still shows the booking as unpaid when it cancels, so that first attempt must
// only warn and refresh its list.
test('a booking that is paid by now is not cancelled unseen', async () => {
  const open = async ({ CoachingDashboardState, Page }: Phone) => {
    const state = new CoachingDashboardState(new Page({}), () => {});
    await state.chooseScope('pending');
    return state;
  };
  // Both lists are loaded before the payment is entered, which makes the one on the second phone
  // out of date.
  const [here, there] = [await open(one), await open(other)];
  // A free booking has no payment that could change. Without a payable one among the pending, the
  // test stops with an error instead of passing emptily.
  const [shown] = there.list.items.filter(({ pay_status }) => pay_status !== 'free');
  if (!shown) throw new Error('the demo has one');
  await here.updateBooking(shown, { pay: 'paid' });
  await there.updateBooking(shown, { status: 'cancelled' });
  expect(other.snack.message).toContain('⚠️');
  // Looks the booking up by its id each time, because shown keeps the state from before the
  // payment.
  const stands = () => there.list.items.find(({ id }) => id === shown.id);
  expect(stands()).toMatchObject({ status: 'pending', pay_status: 'paid' });
  // Now the booking is passed as it stands, paid, and the cancelling goes through. It then leaves
  // the list, which holds pending bookings.
  await there.updateBooking(stands() as typeof shown, { status: 'cancelled' });
  expect(stands()).toBeUndefined();
});
