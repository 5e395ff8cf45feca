/*
 * Sells tickets by hand to somebody who pays in cash. `sellForCash` opens a sheet with the ticket
 * types that are on sale, and the form in it writes what is typed into one `CashTicketState`.
 * Saving runs `issue`, which sends the sale through an `Edit` and keeps the order that comes back.
 * `close` then hands that order to `sellForCash`, which reloads the event page and sends the
 * ticket, offers to send it or shows its codes. When the sheet ends without an order, the page is
 * still reloaded.
 */
import { holderFields, type TicketHolder } from '../../../common/events/order';
import { typedCode } from '../../../common/events/ticketWords';
import { toNumber } from '../../../common/json';
import { formatEtb } from '../../../common/money';
import { ApiException } from '../../core/api';
import { Edit } from '../../core/Edit';
import { keepForm } from '../../core/keepForm';
import { navigator } from '../../core/navigator';
import { observer } from '../../core/observer';
import { isTapOver } from '../../core/openFileOrUrl';
import { block, type Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { Field } from '../../ui/Field';
import { typedIn } from '../../ui/fieldsIn';
import look from '../../ui/look.module.css';
import { Pills } from '../../ui/Pills';
import { SaveRow } from '../../ui/SaveRow';
import { priceText } from '../display';
import {
  cashSale,
  issueManualTickets,
  isTicketTypeOnSale,
  type TicketEvent,
  type TicketOrder,
  type TicketType,
} from '../events';
import { Stepper } from '../Stepper';
import css from './CashTicketSheet.module.css';
import { ordersText as text } from './EventOrders.texts';
import type { EventScreenState } from './EventScreen.state';
import { offerToSendTicket, sendTicketByWhatsApp } from './sendTicket';

/**
 * `close` ends the sheet with an order; `sellForCash` awaits exactly that value, or nothing when
 * the sheet was dismissed.
 */
interface SheetProps {
  event: TicketEvent;
  types: TicketType[];
  close: (order: TicketOrder) => void;
}

/**
 * A pattern to be copied with a spread for each new holder. Pushed as it is, it would be one
 * shared object, and typing one name would fill in all the others.
 */
const nobody: TicketHolder = { name: '', phone: '' };

/** Nobody knows whether a sale without an answer has arrived: it waits here, also when the sheet was closed. */
export class CashTicketState {
  /**
   * Copies, because `issue` writes a new price into them and the event's own types must not change
   * with it.
   */
  readonly types: TicketType[];
  typeId: number;
  quantity = 1;
  /** Stays when the quantity goes down again. The first is the buyer. */
  holders: TicketHolder[] = [{ ...nobody }];
  /**
   * Undefined until a sale has succeeded, and the form closes with it only then.
   */
  order: TicketOrder | undefined = undefined;
  private readonly edit: Edit;

  constructor(readonly page: Page<SheetProps>) {
    this.types = page.props.types.map((type) => ({ ...type }));
    this.typeId = this.types[0]?.id ?? 0;
    // The sale is given as a function, so it reads the type and holders of the moment. Holders
    // beyond the quantity stay out: with 3 typed and a quantity of 2, the third is not sold to.
    this.edit = new Edit(() => cashSale(this.type, this.holders.slice(0, this.quantity)));
  }

  start() {
    // The name holds the event's id, so what was typed for one event does not turn up in the sheet
    // of another.
    const { edit, page } = this;
    keepForm(page, {
      name: `cash_sale_${page.props.event.id}`,
      edit,
      state: this,
      fields: ['typeId', 'quantity', 'holders'],
      // An unanswered sale must outlive its sheet: the seller could otherwise type it anew and
      // sell the same places twice.
      outlives: () => edit.isUnanswered,
    });
  }

  /**
   * The id may come from a kept form and no longer be among the types on sale; then the first type
   * stands in. The cast holds because `sellForCash` opens no sheet without types.
   */
  get type(): TicketType {
    const { types } = this;
    return (types.find(({ id }) => id === this.typeId) ?? types[0]) as TicketType;
  }

  /**
   * The new type may have fewer tickets left: a quantity of 5 becomes 3 when 3 are available. The
   * names of the other two stay in `holders`.
   */
  chooseType(id: number) {
    this.typeId = id;
    this.quantity = Math.min(this.quantity, this.type.available);
  }

  /**
   * Adds empty holders but takes none away. From 1 to 3 it pushes two; back to 2 and up to 3
   * again, the third name is still there.
   */
  setQuantity(quantity: number) {
    this.quantity = quantity;
    while (this.holders.length < quantity) this.holders.push({ ...nobody });
  }

  /**
   * Needs a buyer's name of at least two characters without outer spaces, checked before anything
   * is sent; the other names are not checked here. A refusal that tells the current price puts it
   * into the chosen type, so the total on the sheet changes before the seller taps again.
   */
  async issue() {
    if ((this.holders[0] as TicketHolder).name.trim().length < 2) throw new ApiException(text('no_name'));
    const { edit, page } = this;
    try {
      this.order = await edit.add((sale) => issueManualTickets(page.props.event.id, { ...sale, told: edit.told }));
    } catch (error) {
      // The next tap agrees to what the sheet shows.
      if (error instanceof ApiException && error.stands?.price !== undefined)
        this.type.price = toNumber(error.stands.price);
      // Thrown on in every case, so that a refused sale does not pass for a saved one; `order`
      // stays as it was.
      throw error;
    }
  }
}

const Holder = observer(({ holder, place }: { holder: TicketHolder; place: number }) => (
  <div class={css.holder}>
    <Field
      label={text('holder_name', { n: place + 1 })}
      autocomplete="off"
      maxLength={holderFields.name.longest}
      {...typedIn(holder, 'name')}
    />
    <Field
      label={text('phone')}
      type="tel"
      autocomplete="off"
      maxLength={holderFields.phone.longest}
      {...typedIn(holder, 'phone')}
    />
  </div>
));

const CashTicketForm = block(CashTicketState, ({ state }) => {
  const { types, type, quantity, holders, page } = state;
  const { close } = page.props;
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

/** Tickets for somebody who pays at the door; the way to them is sent to the buyer's phone at once, or can be shared. */
export async function sellForCash(page: EventScreenState, event: TicketEvent): Promise<void> {
  // Filtered once on opening. With nothing on sale the seller gets a message and no sheet.
  const types = event.types.filter(isTicketTypeOnSale);
  if (!types.length) return showFloatingSnack(text('none_left'));
  const order = await navigator.sheet<TicketOrder>(text('by_hand'), (close) => (
    <CashTicketForm event={event} types={types} close={close} />
  ));
  // A sale whose answer was lost may have arrived.
  if (!order) return void page.loadEventPage();
  const made = text('created', { n: order.qty });
  // Not awaited, so the seller sees the result without waiting for the page.
  void page.loadEventPage();
  if (!order.buyer_phone) {
    const action = { label: text('send_ticket'), run: () => sendTicketByWhatsApp(event, order) };
    // Who has no phone says the code at the door.
    return showFloatingSnack(`${made}: ${order.codes.map(typedCode).join(', ')}`, { seconds: 10, action });
  }
  showFloatingSnack(made);
  // A browser opens another app only soon after a tap.
  await (isTapOver() ? offerToSendTicket(event, order) : sendTicketByWhatsApp(event, order));
}
