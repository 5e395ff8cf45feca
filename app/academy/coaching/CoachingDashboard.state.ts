import { makeAutoObservable } from 'mobx';
import { bookingFields, type CoachingBooking } from '../../../common/academy/coachingBooking';
import { dateText, timeText } from '../../../common/dates';
import { longestOf } from '../../../common/fields';
import { type Json, toObjects, toText } from '../../../common/json';
import { apiGet, apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { asRead } from '../../core/asRead';
import { fieldEdit } from '../../core/Edit';
import { Form } from '../../core/Form';
import { oneTap } from '../../core/oneTap';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { TabList } from '../../core/TabList';
import { showMomentSheet } from '../../ui/MomentSheet';
import { showPaidSheet } from '../../ui/PaidSheet';
import { showTextSheet } from '../../ui/TextSheet';
import { bookedClock, parseCoachingBooking } from './bookings';
import { coachingText } from './coaching.texts';

export type BookingScope = 'upcoming' | 'pending' | 'past';

/** What the leader decides by: the visitor may have corrected it since. */
const readOf = ({ status, pay_status, pay_method, pay_ref }: CoachingBooking) => ({
  status,
  pay_status,
  pay_method,
  pay_ref,
});

/** The coaching tab of the profile hub. It lives as long as the hub's page, which reads the record for it. */
export class CoachingDashboardState {
  list: TabList<CoachingBooking, BookingScope>;
  /** The bookings of which a change is on its way. */
  readonly busy = new Set<number>();

  constructor(
    readonly page: Page<{ bookingId?: number | undefined }>,
    private readonly loadProfileHub: () => unknown,
  ) {
    this.list = new TabList(page, 'upcoming');
    makeAutoObservable<this, 'loadProfileHub'>(this, { page: false, loadProfileHub: false }, { autoBind: true });
  }

  /** The booking that a notification was about stands in another list once its time has passed. */
  async start() {
    onSeenAgain(this.page, this.loadCoachingBookings); // the hub's page reads the offer
    const { bookingId } = this.page.props;
    for (const scope of ['upcoming', 'pending', 'past'] as const) {
      const isRead = await this.chooseScope(scope);
      const { tab, items } = this.list;
      if (!isRead || !bookingId || tab !== scope || items.some(({ id }) => id === bookingId)) return;
    }
  }

  loadCoachingBookings() {
    const { list } = this;
    return list.loading.run(
      () => apiGet('/v1/profile/hub.php', { action: 'bookings', scope: list.tab }),
      ({ bookings }) => (list.items = toObjects(bookings).map(parseCoachingBooking)),
    );
  }

  chooseScope(scope: BookingScope) {
    if (scope !== this.list.tab) this.list = new TabList(this.page, scope);
    return this.loadCoachingBookings();
  }

  private async postUpdate({ id }: CoachingBooking, changes: Json) {
    const { message } = await apiPost('/v1/profile/hub.php', { action: 'booking_update', id, ...changes });
    if (this.page.shown) showFloatingSnack(toText(message) || coachingText('saved'));
    void this.loadProfileHub();
  }
  /** For sheets: it throws when the server did not take it. */
  private async sendUpdate(booking: CoachingBooking, changes: Json) {
    await this.postUpdate(booking, changes);
    void this.loadCoachingBookings();
  }

  /** One tap on a button of a booking's card, which would offer the same again until the list is there. */
  updateBooking(booking: CoachingBooking, changes: Json) {
    const update = () => this.postUpdate(booking, { ...changes, was: readOf(booking) });
    return oneTap(
      this.busy,
      booking.id,
      booking.full_name,
      update,
      () => this.page.shown && this.loadCoachingBookings(),
    );
  }

  async confirmPayment(booking: CoachingBooking) {
    const { full_name: name, price: expected, pay_status } = booking;
    const isPaid = await showPaidSheet({
      name,
      expected,
      isClaimed: pay_status === 'pending',
      save: asRead(readOf(booking), (amount: number, was) => this.sendUpdate(booking, { pay: 'paid', amount, was })),
    });
    if (!isPaid) await this.loadCoachingBookings(); // it may have changed meanwhile
  }

  /** The visitor's hour goes to others at once, and there is no way back. */
  async endBooking(booking: CoachingBooking, status: 'completed' | 'cancelled') {
    const title = status === 'cancelled' ? coachingText('cancel_q') : `${coachingText('st_completed')}?`;
    if (await ask({ title, text: booking.full_name, no: coachingText('no'), yes: coachingText('yes') }))
      await this.updateBooking(booking, { status });
  }

  editBookingText(booking: CoachingBooking, field: keyof typeof bookingFields) {
    const name = `booking_${field}_${booking.id}`;
    const form = new Form(name, { text: booking[field] }, ({ text }) => ({ [field]: text.trim() }));
    const words = {
      title: booking.full_name,
      label: coachingText(field === 'note' ? 'note' : 'link'),
      send: coachingText('save'),
      longest: longestOf(bookingFields[field]),
      shortest: 0,
    };
    return showTextSheet(words, form, () => form.send((changes) => this.sendUpdate(booking, changes)));
  }

  editBookingStart(booking: CoachingBooking) {
    const save = fieldEdit('starts_at', booking.starts_at, (changes) => this.sendUpdate(booking, changes));
    return showMomentSheet(coachingText('move'), booking.full_name, {
      now: bookedClock(booking),
      save: (date) => save(`${dateText(date)} ${timeText(date)}:00`),
    });
  }
}
