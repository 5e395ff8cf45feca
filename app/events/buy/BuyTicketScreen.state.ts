import { mostKept, mostTickets, type TicketHolder } from '../../../common/events/order';
import { phoneDigits } from '../../../common/phones';
import { choosePicture, forReading } from '../../core/choosePicture';
import { Edit } from '../../core/Edit';
import { KeptPicture } from '../../core/KeptPicture';
import { keepForm } from '../../core/keepForm';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { copyText } from '../../platform/sharing';
import {
  buyTickets,
  fetchPublicEvent,
  isTicketTypeOnSale,
  orderDraft,
  type PublicEventView,
  shownOf,
  type TicketType,
  ticketOrder,
} from '../events';
import { buyText } from './BuyTicketScreen.texts';

interface Props {
  /** The event, where it has been loaded, with the member who buys. */
  view?: PublicEventView;
  me?: TicketHolder;
  /** Else its code. */
  code?: string;
}

type Shown = ReturnType<typeof shownOf>;

const nobody: TicketHolder = { name: '', phone: '' };

/** Closes with true when tickets were ordered. */
export class TicketPurchaseState {
  view: PublicEventView | undefined = undefined;
  me: TicketHolder;
  typeId: number | undefined = undefined;
  /** One ticket each. */
  holders: TicketHolder[] = [{ ...nobody }];
  /** The first ticket is the member's own. */
  isForMe = true;
  payReference = '';
  readonly receipt: KeptPicture;
  /** Of one ticket, as it was when the member chose it. */
  seenPrice = 0;
  /** The event's day and place, as the form was opened. */
  private shown: Shown | undefined = undefined;
  /** One order until it is answered, also when the phone closes the app meanwhile. */
  private readonly edit = new Edit(() => ticketOrder(this.typeId, this.holders, this.payReference));
  private kept: ReturnType<typeof keepForm> | undefined = undefined;
  /** So many places are kept for this member until the payment is found. */
  keeps = mostKept.member;
  /** What became of the order. */
  order: Awaited<ReturnType<typeof buyTickets>> | undefined = undefined;
  /** What keeps the order from being sent, and where: "name 0" and "phone 0" are the first holder's. */
  wrong: { at: string; text: string } | undefined = undefined;
  /** The tickets were on sale as the form was opened. */
  private hasBegun = false;
  readonly loading: Loading;
  readonly saving = new Saving();

  constructor(readonly page: Page<Props, true>) {
    const { view, me } = page.props;
    this.loading = new Loading(page);
    this.receipt = new KeptPicture(page);
    this.me = me ?? nobody;
    if (view) {
      this.begin(view);
      this.loading.done = true;
    }
  }

  start() {
    if (this.view) this.keep();
    // Who pays leaves the app for it, perhaps until the next morning: the sale may have ended.
    onSeenAgain(this.page, () => this.saving.busy || this.order || this.loadPurchaseEvent());
    // What was read with the other events knows neither what this form has ordered nor how many places are kept.
    return this.loadPurchaseEvent();
  }

  loadPurchaseEvent() {
    return this.loading.run(
      () => fetchPublicEvent(this.code, this.edit.clientId),
      ({ me, keeps, ...view }) => {
        this.me = me;
        this.keeps = keeps;
        if (this.view) this.view = view;
        else {
          this.begin(view);
          // What its form has ordered already is not in this answer.
          this.keep();
          if (this.kept?.isBack) void this.loadPurchaseEvent();
        }
      },
    );
  }

  private begin(view: PublicEventView) {
    this.view = view;
    this.shown = shownOf(view.event);
    const first = view.event.types.find(isTicketTypeOnSale);
    this.typeId = first?.id;
    this.hasBegun = view.open && first !== undefined;
    this.seenPrice = first?.price ?? 0;
    this.holders[0] = { ...this.me };
  }
  /** Who pays leaves the app for it, and the phone may close it meanwhile: what was entered waits until it is sent. */
  private keep() {
    const { receipt } = this;
    this.kept = keepForm<TicketPurchaseState, Edit['kept']>(this.page, {
      name: orderDraft(this.code),
      edit: this.edit,
      saving: this.saving,
      state: this,
      fields: ['choice', 'holders', 'isForMe', 'payReference'],
      files: { receipt: { hold: () => [receipt.file], take: receipt.show } },
      outlives: () => !this.order,
    });
  }

  private get code(): string {
    return this.view?.event.code ?? this.page.props.code ?? '';
  }

  /** For its draft: what was paid for stays chosen, also when it is no longer on sale by then. */
  get choice(): [typeId: number | undefined, seenPrice: number, hasPaid: boolean, shown?: Shown] {
    const hasPaid = this.payReference !== '' || this.receipt.file !== undefined;
    return [this.typeId, this.seenPrice, hasPaid, this.shown];
  }
  set choice([typeId, seenPrice, _, shown]) {
    [this.typeId, this.seenPrice, this.shown, this.hasBegun] = [typeId, seenPrice, shown, true];
  }

  get type(): TicketType | undefined {
    return this.view?.event.types.find((type) => type.id === this.typeId);
  }

  /** How many of the chosen kind can still be had. */
  get left(): number {
    return this.view?.open && this.type && isTicketTypeOnSale(this.type) ? this.type.available : 0;
  }

  get isOnSale(): boolean {
    return this.left >= this.holders.length;
  }

  /** Others have got the last ones, or the sale has ended, since the form was opened: who has paid meanwhile still says so. */
  get isLate(): boolean {
    return this.hasBegun && this.isPaid && !this.isOnSale;
  }

  get maxTicketsPerOrder(): number {
    if (!this.view || !this.type) return 1;
    return Math.min(mostTickets, Math.max(1, Math.min(this.view.event.max_per_order, this.type.available)));
  }

  get isPaid(): boolean {
    return (this.type?.price ?? 0) > 0;
  }

  get total(): number {
    return (this.type?.price ?? 0) * this.holders.length;
  }

  setTicketQuantity(wanted: number) {
    const quantity = Math.max(1, Math.min(wanted, this.maxTicketsPerOrder));
    while (this.holders.length < quantity) this.holders.push({ ...nobody });
    this.holders.length = quantity;
    this.wrong = undefined;
  }

  chooseType({ id, price }: TicketType) {
    this.typeId = id;
    this.seenPrice = price;
    this.setTicketQuantity(this.holders.length);
  }

  setForMe(on: boolean) {
    this.isForMe = on;
    this.holders[0] = { ...(on ? this.me : nobody) };
    this.wrong = undefined;
  }

  typeHolder(place: number, typed: Partial<TicketHolder>) {
    Object.assign(this.holders[place] ?? {}, typed);
    this.wrong = undefined;
  }

  typeReference(typed: string) {
    this.payReference = typed;
    this.wrong = undefined;
  }

  async copyPayPhone() {
    const phone = this.view?.event.pay_phone ?? '';
    showFloatingSnack((await copyText(phone)) ? buyText('copied') : phone);
  }

  async pickTicketReceipt() {
    const receipt = await choosePicture(forReading);
    if (!receipt || !this.page.shown) return;
    this.receipt.show(receipt);
    this.wrong = undefined;
  }

  errorAt(field: string): string | undefined {
    return this.wrong?.at === field ? this.wrong.text : undefined;
  }

  private findWrong(): typeof this.wrong {
    for (const [place, { name, phone }] of this.holders.entries()) {
      if (name.trim().length < 2) return { at: `name ${place}`, text: buyText('e_name', { n: place + 1 }) };
      if (phoneDigits(phone).length < 9)
        return { at: `phone ${place}`, text: buyText('e_phone', { n: place + 1, name: name.trim() }) };
    }
    if (!this.isPaid) return undefined;
    if (this.payReference.trim().length < 4) return { at: 'reference', text: buyText('e_reference') };
    return this.receipt.file ? undefined : { at: 'receipt', text: buyText('e_receipt') };
  }

  /** Whether the tickets are there at once; nothing when nothing was ordered. */
  async submitTicketPurchase(): Promise<'ready' | 'ordered' | undefined> {
    const { view, type, isPaid, edit } = this;
    if (!view || !type) return undefined;
    this.wrong = this.findWrong();
    if (this.wrong) {
      showFloatingSnack(this.wrong.text);
      return undefined;
    }
    const done = await this.saving.run(async () => {
      const receipt = isPaid ? this.receipt.file : undefined;
      this.order = await edit.add((order) =>
        buyTickets({ ...order, ...this.shown, e: view.event.code, price: this.seenPrice, told: edit.told }, receipt),
      );
    });
    if (done) {
      this.kept?.end();
      return this.order?.isReady ? 'ready' : 'ordered';
    }
    const { price, pay_ref } = this.saving.errors;
    if (price) this.wrong = { at: 'price', text: String(price) };
    else if (pay_ref) this.wrong = { at: 'reference', text: String(pay_ref) };
    // Others buy as well, and the price may be another by now.
    if (this.saving.status) void this.loadPurchaseEvent();
    return undefined;
  }
}
