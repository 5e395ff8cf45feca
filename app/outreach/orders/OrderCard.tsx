/*
 * Draws one order as a card: the head with its countdown, the buyer and what they pay for, and the
 * buttons that fit the order's status. The card changes nothing itself; its buttons call the
 * screen's state, which asks the server and reads the list again. The head is a separate observer
 * because it alone reads the state's ticking `now`, so a tick leaves the rest of the card undrawn.
 */
import { formatEtb } from '../../../common/money';
import { dialable } from '../../../common/phones';
import { durationText } from '../../core/dates';
import { observer } from '../../core/observer';
import { showFloatingSnack } from '../../core/snack';
import { openLink } from '../../platform/links';
import { copyText } from '../../platform/sharing';
import { Button } from '../../ui/Button';
import look from '../../ui/look.module.css';
import { Receipt } from '../../ui/Receipt';
import { shareSignUp, signUpText } from '../signUp';
import css from './OrderCard.module.css';
import { isOrderOpen, isOrderUndecided, orderTimeLeft, type PresentationOrder, shownStatus } from './orders';
import { ordersText as text } from './orders.texts';
import type { PresentationOrdersAdminScreenState } from './PresentationOrdersScreen.state';

/**
 * Looked up by the status that is shown, which can differ from the stored one as time passes. A
 * status without an entry is drawn in gold.
 */
const statusColours: Record<string, string> = {
  approved: '#22c55e',
  rejected: '#f87171',
  expired: '#f87171',
  forwarded: '#38bdf8',
};

/**
 * Shared by the card and its two parts, which take their order from the card and not from the
 * state.
 */
interface Props {
  state: PresentationOrdersAdminScreenState;
  order: PresentationOrder;
}

/** The only part of a card that is drawn every second. */
const Head = observer(({ state: { now }, order }: Props) => {
  // Worked out from `now` at each tick, so an order can turn to expired before the eyes of the
  // member, without a new answer from the server.
  const status = shownStatus(order, now);
  // Milliseconds become seconds. An order that is no longer open has 0 left, which hides both
  // clock and meter.
  const left = isOrderOpen(order) ? orderTimeLeft(order, now) / 1000 : 0;
  // The share of the holding time that is left: of 60 minutes with 900 seconds to go it is 900 /
  // 3600 = 0.25, a meter of 25% that is still gold, as red begins below a quarter. Without a
  // holding time nothing is divided, and more time than was held stays at a full meter.
  const part = order.hold_minutes ? Math.min(1, left / (order.hold_minutes * 60)) : 0;
  return (
    <>
      <header class={css.head}>
        <h2>{order.ref}</h2>
        <span class={look.state} style={{ '--c': statusColours[status] ?? 'var(--gold)' }}>
          {text.any(`s_${status}`)}
        </span>
        {left > 0 && <time>⏳ {durationText(left).padStart(5, '0')}</time>}
      </header>
      {left > 0 && (
        <i class={look.meter} style={{ '--v': `${part * 100}%`, '--c': part < 0.25 ? 'var(--red)' : 'var(--gold)' }} />
      )}
      {status === 'expired' && isOrderUndecided(order) && <p class={css.wrong}>{text('expired')}</p>}
    </>
  );
});

const Actions = observer(({ state, order }: Props) => {
  // An order that has a branch was sent to it. The emphasis then moves from sending to entering
  // the code, and sending becomes sending again.
  const isSent = order.branch_name !== '';
  // Forwarding and undoing run under `state.busy`, so their buttons show it, for this order alone.
  // Approving and rejecting ask for a text first and do their work while that is open.
  const isBusy = state.busy.has(order.id);
  return (
    <div class={css.actions}>
      {isOrderUndecided(order) && (
        <>
          <Button kind={isSent ? 'quiet' : 'primary'} busy={isBusy} onClick={() => void state.onForwardOrder(order)}>
            {text(isSent ? 'resend' : 'send')}
          </Button>
          <Button kind={isSent ? 'primary' : 'quiet'} onClick={() => void state.onApproveOrder(order)}>
            {text('code')}
          </Button>
        </>
      )}
      <Button onClick={() => void openLink(`tel:${dialable(order.phone)}`)}>{text('call')}</Button>
      {order.status === 'approved' && order.is_mine && (
        <Button kind="primary" onClick={() => void shareSignUp(order.full_name)}>
          {signUpText('link')}
        </Button>
      )}
      {order.can_undo && (
        <Button kind="link" busy={isBusy} onClick={() => void state.onUndoOrder(order)}>
          {text('undo')}
        </Button>
      )}
      {isOrderUndecided(order) && <Button onClick={() => void state.onRejectOrder(order)}>{text('reject')}</Button>}
    </div>
  );
});

/**
 * Lines whose text is empty are left out. The code shows only on an approved order and the reason
 * only on a rejected one, even if the order carries such a text in another status. The inviter is
 * named only in the team's list.
 */
export const OrderCard = observer(({ state, order }: Props) => {
  const {
    full_name,
    phone,
    country,
    email,
    item_title,
    pay_ref,
    used_in,
    inviter_name,
    branch_name,
    secret_code,
    reject_reason,
  } = order;
  // The order that a notification led to is set off from the others for as long as the state keeps
  // its id in `focusId`.
  return (
    <article class={order.id === state.focusId ? `${look.listed} ${css.focused}` : look.listed}>
      <Head state={state} order={order} />
      <div class={css.buyer}>
        {order.receipt_url && (
          <Receipt
            address={order.receipt_url}
            isPdf={order.receipt_is_pdf}
            label={text('receipt')}
            open={() => state.openOrderReceipt(order)}
          />
        )}
        <div class={look.grow}>
          <b>{full_name}</b>
          <p>{[`📞 ${phone}`, country && `🌍\u00a0${country}`].filter(Boolean).join(' · ')}</p>
          {email && <p>✉️ {email}</p>}
          <p>{item_title}</p>
          <p class={css.amount}>{formatEtb(order.amount, order.currency)}</p>
          {pay_ref && <p>🧾 {pay_ref}</p>}
          {used_in && <p class={css.wrong}>⚠️ {used_in}</p>}
          {state.list.team && inviter_name && (
            <p>
              🤝 {text('ibo')}: {inviter_name}
            </p>
          )}
          {branch_name && <p class={css.sent}>✈️ {text('sent_to', { b: branch_name })}</p>}
        </div>
      </div>
      {order.status === 'approved' && secret_code && (
        <p class={css.code}>
          <span class={look.grow}>
            🔑 {text('secret')}: <b>{secret_code}</b>
          </span>
          <Button
            kind="link"
            onClick={async () => (await copyText(secret_code)) && showFloatingSnack(`✓ ${text('copy')}`)}
          >
            {text('copy')}
          </Button>
        </p>
      )}
      {order.status === 'rejected' && reject_reason && (
        <p class={css.wrong}>
          {text('reason')}: {reject_reason}
        </p>
      )}
      <Actions state={state} order={order} />
    </article>
  );
});
