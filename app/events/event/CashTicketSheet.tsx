import { observer } from 'mobx-react-lite';
import { holderFields, type TicketHolder } from '../../../common/events/order';
import { formatEtb } from '../../../common/money';
import { ApiException } from '../../core/api';
import { navigator } from '../../core/navigator';
import { isTapOver } from '../../core/openFileOrUrl';
import { block, type Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { Field } from '../../ui/Field';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { SaveRow } from '../../ui/SaveRow';
import { priceText } from '../display';
import { issueManualTickets, isTicketTypeOnSale, type TicketEvent, type TicketOrder, type TicketType } from '../events';
import { Stepper } from '../Stepper';
import css from './CashTicketSheet.module.css';
import { ordersText as text } from './EventOrders.texts';
import type { EventScreenState } from './EventScreen.state';
import { offerToSendTicket, sendTicketByWhatsApp } from './sendTicket';

interface SheetProps {
  event: TicketEvent;
  types: TicketType[];
  close: (order: TicketOrder) => void;
}

export class CashTicketState {
  type: TicketType;
  quantity = 1;
  /** Stays when the quantity goes down again. The first is the buyer. */
  readonly holders: TicketHolder[] = [{ name: '', phone: '' }];
  order: TicketOrder | undefined = undefined;

  constructor(readonly page: Page<SheetProps>) {
    this.type = page.props.types[0] as TicketType;
  }

  chooseType(id: number) {
    this.type = this.page.props.types.find((type) => type.id === id) ?? this.type;
    this.quantity = Math.min(this.quantity, this.type.available);
  }

  setQuantity(quantity: number) {
    this.quantity = quantity;
    while (this.holders.length < quantity) this.holders.push({ name: '', phone: '' });
  }

  async issue() {
    if ((this.holders[0] as TicketHolder).name.trim().length < 2) throw new ApiException(text('no_name'));
    const people = this.holders.slice(0, this.quantity);
    this.order = await issueManualTickets(this.page.props.event.id, this.type.id, people);
  }
}

const Holder = observer(({ holder, place }: { holder: TicketHolder; place: number }) => (
  <div class={css.holder}>
    <Field
      label={text('holder_name', { n: place + 1 })}
      autocomplete="off"
      maxLength={holderFields.name.longest}
      value={holder.name}
      onText={(name) => (holder.name = name)}
    />
    <Field
      label={text('phone')}
      type="tel"
      autocomplete="off"
      maxLength={holderFields.phone.longest}
      value={holder.phone}
      onText={(phone) => (holder.phone = phone)}
    />
  </div>
));

const CashTicketForm = block(CashTicketState, ({ state }) => {
  const { type, quantity, holders, page } = state;
  const { types, close } = page.props;
  return (
    <div class={look.dialog}>
      <h2>{text('by_hand')}</h2>
      <p class={look.soft}>{text('by_hand_hint')}</p>
      <Pills
        options={types.map(({ id, name, price }) => [id, `${name} · ${priceText(price)}`])}
        value={type.id}
        onValue={state.chooseType}
      />
      <Stepper label={text('quantity')} value={quantity} most={type.available} onValue={state.setQuantity} />
      <div class={css.holders}>
        {holders.slice(0, quantity).map((holder, place) => (
          <Holder key={place} holder={holder} place={place} />
        ))}
      </div>
      <b class={css.total}>{text('total', { sum: formatEtb(type.price * quantity) })}</b>
      <SaveRow
        label={text('create')}
        draft={holders}
        save={state.issue}
        close={() => state.order && close(state.order)}
      />
    </div>
  );
});

/** Tickets for somebody who pays at the door; the way to them is sent to the buyer's phone at once. */
export async function sellForCash(page: EventScreenState, event: TicketEvent): Promise<void> {
  const types = event.types.filter(isTicketTypeOnSale);
  if (!types.length) return showFloatingSnack(text('none_left'));
  const order = await navigator.sheet<TicketOrder>(text('by_hand'), (close) => (
    <CashTicketForm event={event} types={types} close={close} />
  ));
  if (!order) return;
  showFloatingSnack(text('created', { n: order.qty }));
  void page.loadEventPage();
  if (!order.buyer_phone) return;
  // A browser opens another app only soon after a tap.
  await (isTapOver() ? offerToSendTicket(event, order) : sendTicketByWhatsApp(event, order));
}
