/*
 * Runs the states of the coaching pages against a real test server and its database, without
 * drawing anything. Most tests open a page with given props, change the state as the fields would,
 * save, and read the hub again to see what was stored. The tests share one database and one
 * session, so they see what earlier ones saved. The last one signs in as others, and a test added
 * after it has to sign in for itself.
 */
import { expect, test } from 'vitest';
import type { CoachingBooking } from '../../../common/academy/coachingBooking';
import type { Row } from '../../../server/core/database';
import { sql } from '../../../server/core/sql';
import { startTestServer } from '../../../server/core/testServer';
import { fetchProfileHub } from '../../account/profile_hub/profileHub';
import { apiClient, apiPost } from '../../core/api';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import { hoursText, readCoaching } from './bookings';
import { CoachingDashboardState } from './CoachingDashboard.state';
import { CoachingDaysOffEditorState } from './CoachingDaysOffEditor';
import { CoachingHoursEditorState } from './CoachingHoursEditor.state';
import { CoachingServicesEditorState } from './CoachingServicesEditor.state';
import { CoachingSettingsFormState } from './CoachingSettingsForm';
import { PayoutAccountsEditorState } from './PayoutAccountsEditor';

const { address, database } = await startTestServer();
// Must be set before the login, which already needs the server.
apiClient.base = `${address}/api`;
await login('leader', 'demo1234');
/**
 * Asks the server afresh each time, so it shows what was stored and not what a state still holds.
 */
const read = async () => readCoaching((await fetchProfileHub()).json);

/** A page that tells what its opener was given. */
function open<Props>(props: Props) {
  // `closed` stays empty while the page is open and becomes [true] after an accepted save, which
  // tells a refusal from a success.
  const closed: unknown[] = [];
  return { closed, page: new Page<Props, true>(props, (answer) => closed.push(answer)) };
}

test('a service needs a price that can be read; an empty one is free, and what has no name is left out', async () => {
  const { page, closed } = open({ services: (await read()).services });
  const state = createState(CoachingServicesEditorState, page);
  const [first, second] = state.drafts;
  if (!first || !second) throw new Error('the demo has three');
  // "2,50" can't be read as a sum, while "2,500" below is read as 2500.
  second.price = '2,50';
  await state.save();
  // The refused save leaves the page open, marks the price alone and shows a snack.
  expect([closed, second.errors, snack.message]).toEqual([[], { price: expect.any(String) }, expect.any(String)]);
  second.price = '2,500';
  // A blank price is no error and is stored as 0.
  first.price = ' ';
  // With the third draft gone, the two added ones stand at places 2 and 3. Just the first of them
  // gets a title, so the other must be missing from what is stored.
  state.remove(state.drafts[2] as (typeof state.drafts)[0]);
  state.add();
  state.add();
  // The empty duration falls back on the usual one, which comes back as 60, and the title comes
  // back trimmed.
  Object.assign(state.drafts[2] as object, { title: ' New ', duration: '' });
  await state.save();
  expect(closed).toEqual([true]);
  const { services } = await read();
  expect(services.map(({ id, title, duration, price }) => [id, title, duration, price])).toEqual([
    [first.id, first.title, 30, 0],
    [second.id, second.title, 60, 2500],
    [expect.any(Number), 'New', 60, 0],
  ]);
});

test('hours end after they start, and new ones are for the day after the last', async () => {
  const availability = [
    { weekday: 3, start: '09:00', end: '12:00' },
    { weekday: 1, start: '14:00', end: '15:00' },
  ];
  await apiPost('/v1/profile/hub.php', { action: 'availability', slots: availability });
  const { page, closed } = open({ availability, noticeHours: 6, daysAhead: 21 });
  const state = createState(CoachingHoursEditorState, page);
  state.add();
  // Wednesday is the latest weekday though it stands first in the list, so the new slot is for
  // Thursday with Wednesday's hours. The words count the hours from six in the morning: 14:00
  // reads as 8:00 and 09:00 as 3:00.
  expect(state.sorted.map(hoursText)).toEqual([
    'ሰኞ ከቀኑ 8:00 – 9:00',
    'ረቡዕ ከጠዋቱ 3:00 – ከቀኑ 6:00',
    'ሐሙስ ከጠዋቱ 3:00 – ከቀኑ 6:00',
  ]);
  const [slot] = state.slots;
  // The slot now ends at 08:00 but starts at 09:00, so the save must leave the page open.
  if (slot) slot.end = '08:00';
  await state.save();
  expect(closed).toEqual([]);
  if (slot) Object.assign(slot, { weekday: 7, end: '10:00' });
  // The latest weekday is 7 by now, so the next slot wraps round to 1.
  state.add();
  state.notice = '';
  await state.save();
  const saved = await read();
  // The slots are stored in the order of the list, not sorted by weekday. The emptied notice is
  // saved as 6 hours.
  expect(saved.availability.map((hours) => hours.weekday)).toEqual([7, 1, 4, 1]);
  expect(saved.editable).toMatchObject({ coaching_notice_hours: 6, coaching_days_ahead: 21 });
});

test('hours in the night are rather those of the day, counted from six', () => {
  const state = createState(CoachingHoursEditorState, open({ availability: [], noticeHours: 6, daysAhead: 21 }).page);
  // inDaytime gives nothing when the hours can stay, which becomes an empty list here. Otherwise
  // its values are the proposed start and end, six hours later where they were moved.
  const meant = (start: string, end: string) => Object.values(state.inDaytime({ weekday: 1, start, end }) ?? {});
  expect(meant('03:00', '06:00')).toEqual(['09:00', '12:00']);
  expect(meant('02:00', '11:00')).toEqual(['08:00', '17:00']);
  // Only the beginning has been changed so far.
  expect(meant('02:30', '12:00')).toEqual(['08:30', '12:00']);
  // Hours that already lie in the day bring no proposal.
  expect(meant('09:00', '12:00')).toEqual([]);
});

test('days off stand once and in order, accounts are of a known kind', async () => {
  const blocked = [{ day: '2031-02-02', reason: 'A trip' }];
  await apiPost('/v1/profile/hub.php', { action: 'blocked', days: blocked });
  const days = open({ blocked });
  const state = createState(CoachingDaysOffEditorState, days.page);
  // Of the three, only the first is new: the second is already there and must keep its reason, and
  // the third is empty.
  for (const day of ['2031-02-01', '2031-02-02', '']) state.add(day);
  await state.editing.postHubAction();
  expect((await read()).blocked).toEqual([{ day: '2031-02-01', reason: '' }, ...blocked]);
  // This page isn't saved; it shows how the constructor reads an unknown method and a number that
  // isn't text.
  const { accounts } = createState(
    PayoutAccountsEditorState,
    open({ accounts: [{ method: 'gold', number: 12 }] }).page,
  );
  expect(accounts).toEqual([{ method: 'other', name: '', number: '12', holder: '' }]);
});

test('what was written is there again when the phone has ended the app meanwhile', async () => {
  // Each call builds a new page and state from the same props, as a restarted app would, so a
  // description can only come from what was kept.
  const begin = () => {
    const state = createState(CoachingSettingsFormState, open({ editable: { coaching_topic: 'Sales' } }).page);
    state.start();
    return state;
  };
  const { texts } = begin();
  texts.coaching_description = 'For beginners';
  // Polled with a fresh state each time, since the keeping need not be finished right after the
  // change.
  await expect.poll(() => begin().texts).toMatchObject({ ...texts });
});

test('a booking is confirmed once it is paid, and then counts as earned', async () => {
  let reloads = 0;
  // The callback counts how often the dashboard asks its opener to reload.
  const state = new CoachingDashboardState(new Page({}), () => reloads++);
  await state.chooseScope('pending');
  // Looks into the list again at each call, so the checks see the booking as it is after the last
  // update.
  const paying = () => state.list.items.find((booking) => booking.price > 0) as CoachingBooking;
  const before = await read();
  await state.updateBooking(paying(), { status: 'confirmed' });
  // Confirming an unpaid booking is refused: its status stays and nothing is reloaded.
  expect([paying().status, reloads]).toEqual(['pending', 0]);
  await state.updateBooking(paying(), { pay: 'paid', amount: 300 });
  // Of the 300 paid, a tenth is kept as the fee, which leaves 270 for the leader.
  expect(paying()).toMatchObject({ pay_status: 'paid', paid: 300, leader_amount: 270, can_undo: true });
  await state.updateBooking(paying(), { pay: 'undone' });
  expect(paying()).toMatchObject({ pay_status: 'pending', can_undo: false });
  // Without an amount this time, unlike the 300 before.
  await state.updateBooking(paying(), { pay: 'paid' });
  await state.updateBooking(paying(), { status: 'confirmed' });
  // Four updates were accepted: paid, undone, paid again and confirmed. The refused one at the
  // beginning doesn't count.
  expect(reloads).toBe(4);
  await expect.poll(() => state.list.items.filter((booking) => booking.price > 0)).toEqual([]);
  const after = await read();
  // What was undone has left no trace in the earnings, and confirming doesn't change the number of
  // upcoming bookings.
  expect([after.earned - before.earned, after.upcoming]).toEqual([450, before.upcoming]);

  // Moved onto another one, it stays where it was.
  await state.chooseScope('upcoming');
  const [first, second] = state.list.items as [CoachingBooking, CoachingBooking];
  await state.updateBooking(second, { starts_at: first.starts_at });
  // The message says that the leader has another appointment at this time.
  expect(snack.message).toBe(`⚠️ ${second.full_name}: በዚህ ሰዓት ሌላ ቀጠሮ አለዎት።`);
  await state.updateBooking(second, { meet_link: 'zoom.example.org/j/1' });
  // Cancelling the first frees its time, so the same move that was refused now succeeds.
  await state.updateBooking(first, { status: 'cancelled' });
  await state.updateBooking(second, { starts_at: first.starts_at });
  // The link was entered without a scheme and comes back with https in front.
  await expect
    .poll(() => state.list.items[0])
    .toMatchObject({ id: second.id, starts_at: first.starts_at, meet_link: 'https://zoom.example.org/j/1' });
});

test('a notification leads to its booking, also to one whose time has passed without an answer', async () => {
  // The pending booking with the lowest id is moved into the past, from two hours ago to one hour
  // ago.
  const booking = await database.row(sql`
    update coaching_bookings set starts_at = now() - interval '2 hours', ends_at = now() - interval '1 hour'
    where id = (select min(id) from coaching_bookings where status = 'pending') returning id`);
  // With a booking id in its props, `start` must choose the tab by itself and list just that
  // booking.
  const state = new CoachingDashboardState(new Page({ bookingId: booking?.id }), () => {});
  await state.start();
  expect(state.list).toMatchObject({ tab: 'pending', items: [{ id: booking?.id }] });
});

test('only the leader changes their bookings, and only leaders offer coaching', async () => {
  const [booking] = await database.rows(sql`select id, full_name from coaching_bookings where status = 'pending'`);
  const state = new CoachingDashboardState(new Page({}), () => {});
  await login('leader2', 'demo1234');
  // The booking belongs to another leader, and the answer is that it was not found.
  await state.updateBooking(booking as Row as CoachingBooking, { status: 'cancelled' });
  expect(snack.message).toBe(`⚠️ ${booking?.full_name}: ይህ ቀጠሮ አልተገኘም።`);
  await login('ibo', 'demo1234');
  const { editing } = createState(PayoutAccountsEditorState, open({ accounts: [] }).page);
  await editing.postHubAction();
  // The member is no leader, so even an empty list is refused, and the reason stands in the
  // sheet's saving state.
  expect(editing.saving.error).toBe('ኮቺንግ ማቅረብ የሚችሉት ሊደሮች ብቻ ናቸው።');
});
