/*
 * Lists the ticket orders of an event and lets its leader approve or refuse them, pay money back
 * and send tickets. `EventScreenState` holds the orders, the filter, the busy marks and the chosen
 * ids. `Actions` picks the buttons for an order from its status and from what is owed; each
 * decision is sent and the event page is loaded again, so a card changes through fresh data and
 * not by hand. Single and joint refusals share one form, `askReason`, and differ in the function
 * they give it.
 */
import { observable } from 'mobx';
import { refusalFields } from '../../../common/events/order';
import { typedCode } from '../../../common/events/ticketWords';
import type { FieldsOf } from '../../../common/fields';
import { fileExtensionOf } from '../../../common/fileNames';
import { dialable, phoneMatchKey } from '../../../common/phones';
import { ask } from '../../core/ask';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { openFileOrUrl } from '../../core/openFileOrUrl';
import { showFloatingSnack } from '../../core/snack';
import { openLink } from '../../platform/links';
import { copyText } from '../../platform/sharing';
import { Button } from '../../ui/Button';
import { Field } from '../../ui/Field';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import { openForm } from '../../ui/openForm';
import { Pills } from '../../ui/Pills';
import { Receipt } from '../../ui/Receipt';
import { attendanceLabel, priceText, timeAgoText, untilClock } from '../display';
import {
  approveTicketOrder,
  eventClock,
  rejectingTicketOrder,
  rejectingTicketOrders,
  type TicketEvent,
  type TicketOrder,
  tellPaidBack,
} from '../events';
import css from './EventOrders.module.css';
import { payMethodText, ordersText as text } from './EventOrders.texts';
import type { EventScreenState } from './EventScreen.state';
import { offerToSendTicket, sendTicketByWhatsApp } from './sendTicket';

interface Props {
  state: EventScreenState;
  event: TicketEvent;
}
type OrderProps = Props & { order: TicketOrder };

/**
 * Goes by the file extension. The preview on the card and `openReceipt` both ask here, so they
 * agree on the kind of file.
 */
const isPdf = ({ receipt_url }: TicketOrder) => fileExtensionOf(receipt_url) === 'pdf';

const openReceipt = (order: TicketOrder) =>
  isPdf(order)
    ? openFileOrUrl(order.receipt_url, `${text('receipt')}.pdf`)
    : navigator.push('messenger/PhotoViewerPage', { address: order.receipt_url, title: order.buyer_name });

/** Approving twice changes nothing, and the buyer is told once. */
export async function approveOrderFromCard({ state, event, order }: OrderProps) {
  // The order's id is the key under which `act` marks the work as busy, and `Actions` looks up the
  // same id for its button.
  const message = await state.act(order.id, () => approveTicketOrder(order), order.buyer_name);
  // Also when it was refused: somebody else may have decided meanwhile.
  void state.loadEventPage();
  // No message means that the approval did not go through, so there is no ticket to offer.
  if (message === undefined) return;
  showFloatingSnack(message);
  await offerToSendTicket(event, order);
}

/**
 * `reject` gets the finished refusal and does the sending; `paysBack` is just the first position
 * of the switch, which the leader can change.
 */
interface RefusalProps {
  reject: (refusal: FieldsOf<typeof refusalFields>) => Promise<unknown>;
  /** There is no ticket to be had for a payment that has arrived. */
  paysBack: boolean;
}

/**
 * Asks for the reason of a refusal and whether the money goes back, and hands both to `reject`.
 * The result is that of the form, which `rejectChosen` uses to see whether it was carried out.
 */
function askReason({ reject, paysBack }: RefusalProps) {
  // `typed` stays undefined until the leader touches the field, and that differs from an emptied
  // field.
  const fields = observable({ pays_back: paysBack, typed: undefined as string | undefined });
  // Untouched, the reason follows the switch: turning it on swaps the usual sentence for the one
  // that promises the money back. Once something is typed it stays, even an empty text, as `??`
  // does not replace ''.
  const reason = () => fields.typed ?? text(fields.pays_back ? 'back_reason' : 'usual_reason');
  return openForm({
    title: text('reject_title'),
    content: () => (
      <>
        <Field
          label={text('reason')}
          lines={2}
          maxLength={refusalFields.reason.longest}
          value={reason()}
          onText={(typed) => (fields.typed = typed)}
        />
        <label class={css.choose}>
          <input
            type="checkbox"
            class={look.switch}
            checked={fields.pays_back}
            onChange={({ currentTarget }) => (fields.pays_back = currentTarget.checked)}
          />
          {text('pays_back')}
        </label>
      </>
    ),
    label: text('reject_yes'),
    kind: 'danger',
    draft: fields,
    // Takes `reason()` and not `typed`, so a standard sentence left as it was is sent too.
    save: () => reject({ reason: reason().trim(), pays_back: fields.pays_back }),
  });
}

/**
 * A cancelled event can take no approvals and sends no tickets, but refusing and paying back stay
 * possible.
 */
const isOff = ({ status }: TicketEvent) => status === 'cancelled';

async function rejectOrderFromCard({ state, event, order }: OrderProps) {
  // The switch starts on when the payment came too late or the event is cancelled, as the buyer
  // then gets no ticket for the money. The sending function is made once, before the form opens,
  // and is the same for every press of save.
  await askReason({ reject: rejectingTicketOrder(order), paysBack: order.is_late || isOff(event) });
  await state.loadEventPage();
}

/**
 * Moves no money: the leader confirms having paid the buyer back, and that is what gets reported.
 * The question names sum and buyer, so that a wrong card is noticed.
 */
async function payBack({ state, order }: OrderProps) {
  const { id, buyer_name, owed, currency } = order;
  const isSure = await ask({
    title: text('paid_back_title', { sum: priceText(owed, currency), name: buyer_name }),
    no: text('cancel'),
    yes: text('paid_back'),
    kind: 'primary',
  });
  if (isSure) await state.act(id, () => tellPaidBack(order), buyer_name);
  // Also after a no, which brings the card up to date if somebody else has settled it.
  await state.loadEventPage();
}

/** Several are those that nobody has paid: money is promised to each buyer alone. */
async function rejectChosen(state: EventScreenState, ids: number[]) {
  // Ids are matched against the loaded orders; one that has left the list since it was ticked is
  // dropped.
  const orders = state.orders.items.filter(({ id }) => ids.includes(id));
  const reject = rejectingTicketOrders(orders);
  const isDone = await askReason({
    // The message appears once the refusal has been answered; if it fails, the error goes to the
    // form and no message is shown.
    reject: async (refusal) => showFloatingSnack(await reject(refusal), { seconds: 8 }),
    paysBack: false,
  });
  // Choosing ends only after the refusal was carried out. If the form was closed, the ticks remain
  // for another try.
  if (isDone) state.chooseOrders(undefined);
  await state.loadEventPage();
}

/**
 * The message depends on the result of copying, so it does not claim a copy that failed.
 */
async function copyTicketLink({ ticket_url }: TicketOrder) {
  if (await copyText(ticket_url)) showFloatingSnack(text('link_copied'));
}

/**
 * The order of the checks decides: a pending order is ticked or decided, then money owed comes
 * before anything else, and the ticket comes last. An approved order with money owed thus shows
 * the button for paying back, not the ones for sending.
 */
const Actions = observer((props: OrderProps) => {
  const { state, event, order } = props;
  const { chosen } = state;
  // While several are being chosen, a checkbox takes the place of both buttons, so that no single
  // order is decided by a slip. Orders that are not pending keep their buttons.
  if (order.status === 'pending' && chosen)
    return (
      <label class={css.choose}>
        <input
          type="checkbox"
          class={look.switch}
          checked={chosen.includes(order.id)}
          onChange={() => state.chooseOrder(order.id)}
        />
        {text('reject')}
      </label>
    );
  if (order.status === 'pending')
    return (
      <div class={css.decide}>
        <Button aria-label={`${text('reject')}: ${order.buyer_name}`} onClick={() => void rejectOrderFromCard(props)}>
          {text('reject')}
        </Button>
        {!isOff(event) && (
          <Button
            class={css.approve}
            aria-label={`${text('approve')}: ${order.buyer_name}`}
            busy={state.busy.has(order.id)}
            onClick={() => void approveOrderFromCard(props)}
          >
            {text('approve')}
          </Button>
        )}
      </div>
    );
  // Asked without regard to the status, since money can be owed on a refused order as well as on
  // one of a cancelled event.
  if (order.owed > 0)
    return (
      <Button kind="outline" busy={state.busy.has(order.id)} onClick={() => void payBack(props)}>
        {text('pay_back', { sum: priceText(order.owed, order.currency) })}
      </Button>
    );
  // Needs at least one code that is not empty: an order whose codes are all gone has no ticket to
  // send.
  if (order.status !== 'approved' || isOff(event) || !order.codes.some(Boolean)) return null;
  return (
    <div class={look.answers}>
      <Button class={css.approve} onClick={() => void sendTicketByWhatsApp(event, order)}>
        {text('send_ticket')}
      </Button>
      <Button onClick={() => void copyTicketLink(order)}>{text('link')}</Button>
    </div>
  );
});

/**
 * Every other status, pending among them, falls back to amber on the card.
 */
const statusColours: Record<string, string> = { approved: 'var(--green)', rejected: 'var(--red)' };

/**
 * Shows one order with what the leader needs for a decision: receipt, payment reference, people
 * and how long the places are kept. Each line appears only if its data is there.
 */
const TicketOrderCard = (props: OrderProps) => {
  const { order } = props;
  const { attendee_names, codes, reject_reason, status, held_until, used_in } = order;
  // Names are listed from two on. With a single one the card shows the buyer as its heading and
  // leaves the name out.
  const names = attendee_names.length > 1 ? attendee_names : [];
  // Names and codes belong together by position, so neither list may be sorted or filtered alone.
  // With two names and an empty second code, the second name is followed by the label for a void
  // ticket. Without codes the names stand by themselves.
  const people = codes.length
    ? codes.map((code, place) => `${names[place] ?? ''} ${typedCode(code) || attendanceLabel('void')}`)
    : names;
  // The number paid to is shown only if it differs from the event's present one, compared by match
  // key so that another spelling of the same number does not count. `held_until` is compared
  // directly with `eventClock()`, so both must keep the same form; once it has passed, the text
  // turns to late or not kept.
  return (
    <article class={`${look.listed} ${css.card}`} style={{ '--c': statusColours[status] ?? 'var(--amber)' }}>
      <div class={css.about}>
        {order.receipt_url && (
          <Receipt
            address={order.receipt_url}
            isPdf={isPdf(order)}
            label={text('receipt')}
            open={() => openReceipt(order)}
          />
        )}
        <div class={look.grow}>
          <b>{order.buyer_name}</b>
          {order.buyer_phone && (
            <button type="button" class={css.phone} onClick={() => void openLink(`tel:${dialable(order.buyer_phone)}`)}>
              📞 {order.buyer_phone}
            </button>
          )}
          <p>
            🎟️ {order.qty} × {order.type_name} · {priceText(order.amount, order.currency)}
          </p>
          {order.pay_ref && <p>🧾 Ref: {order.pay_ref}</p>}
          {order.pay_ref && order.paid_to && phoneMatchKey(order.paid_to) !== phoneMatchKey(props.event.pay_phone) && (
            <p>{text('paid_to', { phone: order.paid_to })}</p>
          )}
          {used_in && <p class={css.used}>⚠️ {used_in}</p>}
          {people.length > 0 && (
            <p>
              {codes.length ? '🎫' : '👥'} {people.join(', ')}
            </p>
          )}
          <p class={look.soft}>{[payMethodText(order.pay_method), timeAgoText(order.created_at)].join(' · ')}</p>
          {status === 'pending' && !isOff(props.event) && (
            <p class={order.is_late ? css.used : look.soft}>
              {held_until && held_until > eventClock()
                ? text('kept', { time: untilClock(held_until) })
                : text(order.is_late ? 'late' : 'not_kept')}
            </p>
          )}
          {status === 'rejected' && reject_reason && (
            <p class={css.why}>
              {order.pays_back ? '↩️' : '❌'} {reject_reason}
            </p>
          )}
        </div>
      </div>
      <Actions {...props} />
    </article>
  );
};

/** For a leader to whom somebody has sent many orders that were never paid. */
const Choosing = observer(({ state }: Pick<Props, 'state'>) => {
  // Undefined means that nobody is choosing, an empty list that choosing has begun with nothing
  // ticked. Testing the length alone would mix the two up.
  const { chosen } = state;
  // Covers the orders loaded so far, so choosing all does not reach those further down that have
  // not been fetched.
  const waiting = state.orders.items.filter(({ status }) => status === 'pending').map(({ id }) => id);
  // Offered from two pending orders on; a single one is refused from its own card.
  if (!chosen) return waiting.length > 1 && <Button onClick={() => state.chooseOrders([])}>{text('several')}</Button>;
  return (
    <div class={look.answers}>
      <Button onClick={() => state.chooseOrders(undefined)}>{text('cancel')}</Button>
      {chosen.length ? (
        <Button kind="danger" onClick={() => void rejectChosen(state, chosen)}>
          {text('reject_chosen', { n: chosen.length })}
        </Button>
      ) : (
        <Button onClick={() => state.chooseOrders(waiting)}>{text('choose_all')}</Button>
      )}
    </div>
  );
});

/**
 * The values are also keys of `ordersText`. `filtersOf` puts 'owed' in front while money is owed,
 * and keeps it while it is chosen: with the last debt settled, the selected pill would otherwise
 * vanish.
 */
const orderStatusFilters = ['pending', 'approved', 'rejected', 'all'] as const;

/** While there is somebody to pay back, they are the first to see. */
const filtersOf = ({ stats }: TicketEvent, chosen: string) =>
  stats.owed > 0 || chosen === 'owed' ? (['owed', ...orderStatusFilters] as const) : orderStatusFilters;

/** What was bought, and what waits for the leader's word. */
export const EventOrders = observer(({ state, event }: Props) => (
  <>
    <div class={look.above}>
      <Pills
        options={filtersOf(event, state.orders.filter).map((status) => [status, text(status)])}
        value={state.orders.filter}
        onValue={state.showOrders}
      />
      <Choosing state={state} />
    </div>
    <LongList
      of={state.orders.loading}
      retry={state.reloadOrders}
      items={state.orders.items}
      row={(order) => <TicketOrderCard key={order.id} state={state} event={event} order={order} />}
      empty={!state.orders.loading.error && <Empty icon={null} title={text('none')} />}
      isWhole={state.orders.isWhole}
      more={state.orders.loadMore}
      chosenBy={state.orders.filter}
    />
  </>
));
