/*
 * Draws one coaching booking as a card: who booked, when, for which service, what was paid, and a
 * foot of buttons for what can be done now. Nothing is changed here. The buttons follow from the
 * booking's status, its payment and whether its hour has begun, and a tap either opens a link or
 * goes to the dashboard state. That state marks the booking as busy while a one-tap change is on
 * its way, and the foot then takes no input, so the same change can't be tapped twice.
 */
import type { ComponentChildren } from 'preact';
import { useEffect, useRef } from 'preact/hooks';
import type { CoachingBooking } from '../../../common/academy/coachingBooking';
import { dateText } from '../../../common/dates';
import type { Json } from '../../../common/json';
import { formatThousands } from '../../../common/money';
import { dialable } from '../../../common/phones';
import { clockInWords } from '../../core/dates';
import { resolveMediaUrl } from '../../core/media';
import { observer } from '../../core/observer';
import { openLink } from '../../platform/links';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { Spinner } from '../../ui/Spinner';
import css from './BookingCard.module.css';
import { bookedClock, hasStarted } from './bookings';
import type { CoachingDashboardState } from './CoachingDashboard.state';
import { coachingText as text, weekdayShortName } from './coaching.texts';

/**
 * A status without an entry here, such as 'cancelled' or 'no_show', gets the card's own fallback
 * '#fca5a5'.
 */
const colours: Record<string, string> = { confirmed: '#10b981', pending: '#fcd34d', completed: '#ffd86b' };
/**
 * Other payment states, 'pending' among them, fall back to the same yellow that a pending booking
 * has.
 */
const payColours: Record<string, string> = { paid: '#10b981', rejected: '#ef4444' };

function startText(booking: CoachingBooking): string {
  const start = bookedClock(booking);
  // Without a readable clock the stored text is shown as it is, which still tells more than a
  // broken date.
  if (!start) return booking.starts_at;
  // `getDay()` counts Sunday as 0, while the weekday names are asked for by 1 to 7. `|| 7` turns
  // that 0 into 7 and leaves Monday to Saturday as 1 to 6.
  return `${weekdayShortName(start.getDay() || 7)} ${dateText(start)} · ${clockInWords(start)}`;
}

/**
 * The card shows this only for a price above 0. The sum received stands before the price only when
 * it is paid and differs: 300 received for a price of 500 reads "300 / 500", and a full payment
 * just "500". What the leader gets and the fee appear only once it is paid.
 */
const Payment = ({ booking }: { booking: CoachingBooking }) => {
  const { currency, price, paid, pay_status, pay_method, pay_ref, used_in, leader_amount, platform_fee } = booking;
  return (
    <div class={css.payment}>
      <p class={look.row}>
        <b class={look.grow}>
          {currency} {pay_status === 'paid' && paid !== price && `${formatThousands(paid)} / `}
          {formatThousands(price)}
        </b>
        <span class={look.state} style={{ '--c': payColours[pay_status] ?? '#fcd34d' }}>
          {text.any(`pay_${pay_status}`)}
        </span>
      </p>
      {(pay_method || pay_ref) && (
        <p>
          {pay_method} · {text('ref')}: {pay_ref}
        </p>
      )}
      {used_in && <p class={css.used}>⚠️ {used_in}</p>}
      {pay_status === 'paid' && (
        <p class={css.share}>
          {text('you_get')}: {currency} {formatThousands(leader_amount)} · {text('pct')}:{' '}
          {formatThousands(platform_fee)}
        </p>
      )}
    </div>
  );
};

interface Props {
  state: CoachingDashboardState;
  booking: CoachingBooking;
}

const Actions = ({ state, booking }: Props) => {
  const { phone, receipt, price, pay_status, status, can_undo } = booking;
  const isPending = status === 'pending';
  const isConfirmed = status === 'confirmed';
  // A free booking is never unpaid, whatever its `pay_status` says, so it can be confirmed without
  // a payment step.
  const isUnpaid = price > 0 && pay_status !== 'paid';
  // Only a confirmed booking can be over. A pending one whose hour has passed still offers its
  // answer, a new time and cancelling.
  const isOver = isConfirmed && hasStarted(booking);
  /** The next step stands out: the payment, the answer, how it went, or a call. */
  const button = (label: ComponentChildren, run: () => unknown, isNext = false) => (
    <Button kind={isNext ? 'primary' : 'quiet'} class={css.action} onClick={() => void run()}>
      {label}
    </Button>
  );
  // Sends the fields on a single tap, whereas moving, the link and the note open a sheet first and
  // `endBooking` asks first.
  const change = (label: ComponentChildren, changes: Json, isNext = false) =>
    button(label, () => state.updateBooking(booking, changes), isNext);
  // The conditions for `isNext` exclude each other, so at most one button is primary. For a
  // confirmed booking of 500 whose payment is pending and whose hour is ahead, that is "paid", and
  // the call stays quiet. Once paid, the call takes over, and after the start "completed" does.
  // Completing before the start goes through `endBooking` and its question, afterwards it takes
  // one tap.
  return (
    <div class={css.actions}>
      {phone && button(text('call'), () => openLink(`tel:${dialable(phone)}`), isConfirmed && !isUnpaid && !isOver)}
      {receipt && button(text('receipt'), () => openLink(resolveMediaUrl(receipt)))}
      {isUnpaid && button(text('paid'), () => state.confirmPayment(booking), true)}
      {can_undo && change(text('pay_undo'), { pay: 'undone' })}
      {price > 0 && pay_status === 'pending' && change(text('pay_reject'), { pay: 'rejected' })}
      {isPending && !isUnpaid && change(text('confirm'), { status: 'confirmed' }, true)}
      {(isPending || isConfirmed) && (
        <>
          {button(text('move'), () => state.editBookingStart(booking))}
          {button(text('link'), () => state.editBookingText(booking, 'meet_link'))}
        </>
      )}
      {button(text('note'), () => state.editBookingText(booking, 'note'))}
      {isConfirmed && !isOver && button(text('st_completed'), () => state.endBooking(booking, 'completed'))}
      {isOver && change(text('st_completed'), { status: 'completed' }, !isUnpaid)}
      {isOver && change(text('st_no_show'), { status: 'no_show' })}
      {(isPending || isConfirmed) && button(text('cancel'), () => state.endBooking(booking, 'cancelled'))}
    </div>
  );
};

export const BookingCard = observer(({ state, booking }: Props) => {
  const { full_name, status, service, mode, message, price, meet_link, note, id } = booking;
  const colour = colours[status] ?? '#fca5a5';
  // The set holds booking ids, so a change to one booking leaves the buttons of the other cards
  // usable.
  const isBusy = state.busy.has(id);
  const card = useRef<HTMLElement>(null);
  // A notification was about it.
  const isSought = id === state.page.props.bookingId;
  // The empty list makes this run once, when the card is mounted, so later renders don't pull the
  // page back to it. `void` drops the result, as an effect may only return a cleanup function.
  useEffect(() => void (isSought && card.current?.scrollIntoView({ block: 'center' })), []);
  return (
    <article ref={card} class={css.card} style={{ '--c': colour }}>
      <div class={look.row}>
        <h3 class={look.grow}>{full_name}</h3>
        <span class={look.state} style={{ '--c': colour }}>
          {text.any(`st_${status}`)}
        </span>
      </div>
      <p>📅 {startText(booking)}</p>
      <p>
        {service} · {text(mode === 'in_person' ? 'in_person' : 'online')}
      </p>
      {message && <p class={look.soft}>💬 {message}</p>}
      {price > 0 && <Payment booking={booking} />}
      {meet_link && (
        <button type="button" class={css.link} onClick={() => void openLink(meet_link)}>
          🔗 {meet_link}
        </button>
      )}
      {note && <p class={look.soft}>📝 {note}</p>}
      <div class={css.foot} inert={isBusy}>
        <Actions state={state} booking={booking} />
        {isBusy && <Spinner size={32} />}
      </div>
    </article>
  );
});
