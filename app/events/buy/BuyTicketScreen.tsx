/*
 * Lets a buyer order tickets for one event: pick a type and a quantity, fill in a card for each
 * ticket and, when the order costs something, add a payment reference and receipt. The parts read
 * the shared purchase state and hand input straight back to it, so none keeps a copy. The button
 * at the foot submits through that state. If an order comes of it, a dialog tells the result, and
 * the page closes once that is answered.
 */
import { useEffect } from 'preact/hooks';
import AddPhoto from '~icons/ic/round-add-a-photo';
import ContentCopy from '~icons/ic/round-content-copy';
import { holderFields, holdHours, paymentFields } from '../../../common/events/order';
import { formatEtb } from '../../../common/money';
import { momentInWords } from '../../core/dates';
import { smallPictureUrl } from '../../core/media';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { screen } from '../../core/page';
import { showMissing } from '../../core/showMissing';
import { Button } from '../../ui/Button';
import { ErrorNote } from '../../ui/ErrorNote';
import { Field } from '../../ui/Field';
import { Loaded } from '../../ui/Loaded';
import look from '../../ui/look.module.css';
import { PageFrame } from '../../ui/PageFrame';
import { Picture } from '../../ui/Picture';
import { SavingNote } from '../../ui/SavingNote';
import { keptText, priceText } from '../display';
import type { TicketEvent, TicketType } from '../events';
import { Stepper } from '../Stepper';
import css from './BuyTicketScreen.module.css';
import { TicketPurchaseState } from './BuyTicketScreen.state';
import { buyText as text } from './BuyTicketScreen.texts';

interface Props {
  state: TicketPurchaseState;
}

/**
 * The picture and the venue line are left out when the event has none.
 */
const EventHeader = ({ event }: { event: TicketEvent }) => (
  <header class={css.event}>
    {event.cover_url && <Picture src={smallPictureUrl(event.cover_url, 80)} />}
    <div class={look.grow}>
      <h2>{event.title}</h2>
      <p>
        📅 {momentInWords(event.starts_at)}
        {event.venue && (
          <>
            <br />📍 {event.venue}
          </>
        )}
      </p>
    </div>
  </header>
);

/**
 * The chosen tile is found by id, so the mark holds even if the types come again as new objects.
 * With 0 available the tile is disabled and says sold out; 1 to 10 shows how few are left, and 11
 * shows no count.
 */
const TypeTile = observer(({ state, type }: Props & { type: TicketType }) => {
  const { name, description, available, price } = type;
  return (
    <button
      type="button"
      class={css.type}
      aria-pressed={state.type?.id === type.id}
      disabled={available < 1}
      onClick={() => state.chooseType(type)}
    >
      <span class={look.grow}>
        <b>{name}</b>
        {description && <small>{description}</small>}
        {available < 1 && <em>{text('soldOut')}</em>}
        {available >= 1 && available <= 10 && <em>{text('fewLeft', { n: available })}</em>}
      </span>
      <b class={css.price}>{priceText(price)}</b>
    </button>
  );
});

/**
 * The place counts from 0 and is shown from 1; the same number is in the error keys, so place 1 is
 * card 2 and looks up "name 1". Just the first card can be the buyer's own. Its name is locked
 * while the switch is on and the buyer's name is known; with an empty name it stays open for
 * typing, as the phone does either way.
 */
const HolderCard = observer(({ state, place }: Props & { place: number }) => {
  const { holders, isForMe, me } = state;
  const isMe = place === 0 && isForMe;
  return (
    <div class={`${look.card} ${look.column}`}>
      <div class={look.row}>
        <b class={look.grow}>
          🎫 {place + 1} · {text(isMe ? 'me' : 'participant')}
        </b>
        {place === 0 && (
          <label class={css.forMe}>
            {text('forMe')}
            <input
              type="checkbox"
              role="switch"
              class={look.switch}
              checked={isForMe}
              aria-checked={isForMe}
              onChange={({ currentTarget }) => state.setForMe(currentTarget.checked)}
            />
          </label>
        )}
      </div>
      <Field
        label={text('name')}
        value={holders[place]?.name ?? ''}
        error={state.errorAt(`name ${place}`)}
        onText={(name) => state.typeHolder(place, { name })}
        readOnly={isMe && me.name !== ''}
        autocomplete="off"
        maxLength={holderFields.name.longest}
      />
      <Field
        label={text('phone')}
        placeholder="09…"
        type="tel"
        value={holders[place]?.phone ?? ''}
        error={state.errorAt(`phone ${place}`)}
        onText={(phone) => state.typeHolder(place, { phone })}
        autocomplete="off"
        maxLength={holderFields.phone.longest}
      />
    </div>
  );
});

/**
 * A late order hides where to send money and how much, but keeps the reference and receipt fields,
 * so that a payment already made can still be reported.
 */
const Payment = observer(({ state, event }: Props & { event: TicketEvent }) => {
  const { pay_phone, pay_name, pay_note } = event;
  return (
    <>
      {!state.isLate && (
        <div class={css.pay}>
          <small>{text('sendHere')}</small>
          <div class={css.number}>
            <strong>{pay_phone}</strong>
            <Button kind="outline" icon={<ContentCopy />} onClick={() => void state.copyPayPhone()}>
              {text('copy')}
            </Button>
          </div>
          {pay_name && <span>👤 {pay_name}</span>}
          {pay_note && <p>{pay_note}</p>}
          <div class={css.total}>
            {text('total')} <b>{formatEtb(state.total)}</b>
          </div>
        </div>
      )}
      <Field
        label={text('reference')}
        placeholder="DFG45H78K"
        value={state.payReference}
        error={state.errorAt('reference')}
        onText={state.typeReference}
        style={{ textTransform: 'uppercase' }}
        autoCapitalize="characters"
        autocomplete="off"
        spellcheck={false}
        maxLength={paymentFields.pay_ref.longest}
      />
      <button
        type="button"
        class={css.receipt}
        aria-invalid={state.errorAt('receipt') ? true : undefined}
        onClick={() => void state.pickTicketReceipt()}
      >
        {state.receipt.address ? <img src={state.receipt.address} alt="" /> : <AddPhoto />}
        <span class={look.grow}>{text(state.receipt.file ? 'chosen' : 'receipt')}</span>
      </button>
    </>
  );
});

/**
 * The result word also picks the explanation: "ordered" leads to "ordered_h". A late message takes
 * the place of that explanation, and also drops the lines on how long places are kept and on the
 * other holders, which are for orders that are neither ready nor late.
 */
function PurchaseResult({ order, isForOthers, close }: ResultProps & { close: () => void }) {
  const { isReady, keptUntil, stands, late } = order;
  const result = isReady ? 'ready' : 'ordered';
  return (
    <div class={look.dialog}>
      <h2>{text(result)}</h2>
      {stands && <p>{stands}</p>}
      {late ? <p>{late}</p> : <p>{text(`${result}_h`)}</p>}
      {!isReady && !late && <p>{keptText(keptUntil)}</p>}
      {!isReady && !late && isForOthers && <p>{text('others')}</p>}
      <Button kind="primary" onClick={close}>
        {text('ok')}
      </Button>
    </div>
  );
}

/**
 * The order is non-null here, so callers check for it before they show the result.
 */
interface ResultProps {
  order: NonNullable<TicketPurchaseState['order']>;
  isForOthers: boolean;
}
/**
 * The wrapper around close drops the click event that the button passes, which would otherwise
 * become the dialog's answer. The promise lets the caller wait until the dialog is gone.
 */
const showPurchaseResult = ({ order, isForOthers }: ResultProps) =>
  navigator.dialog(text(order.isReady ? 'ready' : 'ordered'), (close) => (
    <PurchaseResult order={order} isForOthers={isForOthers} close={() => close()} />
  ));

export default screen(TicketPurchaseState, ({ state }) => {
  const { view, left, isOnSale, isLate, isPaid, total, holders, maxTicketsPerOrder, saving, page, wrong } = state;
  // Runs after rendering, when the invalid fields already carry the attribute that is searched
  // for. The void keeps the effect from returning a value, which Preact would take for a cleanup
  // function.
  useEffect(() => void (wrong && showMissing('[aria-invalid]')), [wrong]);
  // The order is read from the state after the await, since a value taken while rendering would be
  // the one from before the purchase. Without an order the page stays open with what was typed.
  // The page may have been closed while the dialog was up, hence the check before closing it.
  const submit = async () => {
    await state.submitTicketPurchase();
    const { order } = state;
    if (!order) return;
    await showPurchaseResult({ order, isForOthers: holders.length > 1 });
    if (page.shown) page.close(true);
  };
  const canSend = isOnSale || isLate;
  // Matters just when nothing can be sent, no count is left to show and the event is not open.
  const ended = view?.event.status === 'cancelled' ? 'off' : 'closed';
  // The cases go from the most useful to the least. With sending possible, a paid order reads
  // "send" and a free one "take". Otherwise a left of 3 gives "fewLeft" with 3, while a left of 0
  // gives "noneLeft" if the event is open, or else why it ended.
  const label = canSend
    ? text(isPaid ? 'send' : 'take', { price: formatEtb(total) })
    : text(left ? 'fewLeft' : view?.open ? 'noneLeft' : ended, { n: left });
  // The foot waits for the view, so nothing can be submitted before the event has loaded. Its note
  // compares the quantity with what is kept: if keeps is 3, three holders are told the hold time
  // and four are told that places are not kept. Inactive types are filtered out here. The payment
  // section also appears for a late order, with a note that depends on whether any places are
  // left.
  return (
    <PageFrame
      title={text('title')}
      foot={
        view && (
          <>
            <SavingNote saving={saving} />
            <Button kind="primary" busy={saving.busy} disabled={!canSend} onClick={() => void submit()}>
              {label}
            </Button>
            {isPaid && isOnSale && (
              <p class={css.after}>
                {text('after')} {holders.length <= state.keeps ? text('keeps', { n: holdHours }) : text('notKept')}
              </p>
            )}
          </>
        )
      }
    >
      <Loaded of={state.loading} retry={state.loadPurchaseEvent}>
        {view && (
          <>
            <EventHeader event={view.event} />
            <section class={look.column}>
              <h2 class={look.title}>{text('type')}</h2>
              {view.event.types
                .filter((each) => each.is_active)
                .map((each) => (
                  <TypeTile key={each.id} state={state} type={each} />
                ))}
            </section>
            <section class={look.column}>
              <h2 class={look.title}>{text('quantity')}</h2>
              <Stepper
                label={text('most', { n: maxTicketsPerOrder })}
                value={holders.length}
                most={maxTicketsPerOrder}
                onValue={state.setTicketQuantity}
              />
            </section>
            <section class={look.column}>
              <h2 class={look.title}>{text('holders')}</h2>
              <small class={look.soft}>{text('holders_h')}</small>
              {holders.map((_, place) => (
                <HolderCard key={place} state={state} place={place} />
              ))}
            </section>
            {isPaid && canSend && (
              <section class={look.column}>
                <h2 class={look.title}>{text('pay')}</h2>
                {isLate && (
                  <p class={look.note}>{text(left ? 'tooFew' : 'tooLate', { n: left, host: view.host_name })}</p>
                )}
                <Payment state={state} event={view.event} />
              </section>
            )}
            {isOnSale && !isPaid && <b class={css.free}>{text('totalFree')}</b>}
            <ErrorNote>{state.errorAt('price')}</ErrorNote>
          </>
        )}
      </Loaded>
    </PageFrame>
  );
});
