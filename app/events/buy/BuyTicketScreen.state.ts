import { mostKept, mostTickets, type TicketHolder } from '../../../common/events/order';
import { phoneDigits } from '../../../common/phones';
import { choosePicture, forReading } from '../../core/choosePicture';
import { Draft } from '../../core/Draft';
import { Edit } from '../../core/Edit';
import { KeptPicture } from '../../core/KeptPicture';
import { Loading, Saving } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { staysWhileSaving } from '../../core/staysWhileSaving';
import { copyText } from '../../platform/sharing';
import {
  buyTickets,
  fetchPublicEvent,
  isTicketTypeOnSale,
  type PublicEventView,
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

const nobody: TicketHolder = { name: '', phone: '' };

/** Closes with true when tickets were ordered. */
export class TicketPurchaseState {
  view: PublicEventView | undefined = undefined;
  me: TicketHolder;
  private typeId: number | undefined = undefined;
  /** One ticket each. */
  holders: TicketHolder[] = [{ ...nobody }];
  /** The first ticket is the member's own. */
  isForMe = true;
  payReference = '';
  readonly receipt: KeptPicture;
  /** Of one ticket, as it was when the member chose it. */
  private seenPrice = 0;
  /** One order until it is answered, also when the phone closes the app meanwhile. */
  private readonly edit = new Edit(() => ticketOrder(this.typeId, this.holders, this.payReference));
  /** So many places are kept for this member until the payment is found. */
  keeps = mostKept.member;
  /** What became of the order. */
  order: Awaited<ReturnType<typeof buyTickets>> | undefined = undefined;
  /** What keeps the order from being sent, and where: "name 0" and "phone 0" are the first holder's. */
  wrong: { at: string; text: string } | undefined = undefined;
  readonly loading: Loading;
  readonly saving = new Saving();

  constructor(readonly page: Page<Props, true>) {
    const { view, me } = page.props;
    this.loading = new Loading(page);
    this.receipt = new KeptPicture(page);
    this.me = me ?? nobody;
    if (view) {
      this.applyPurchaseEvent(view);
      this.loading.done = true;
    }
    page.beforeBack = () => staysWhileSaving(this.saving);
  }

  start() {
    // Who pays leaves the app for it, perhaps until the next morning: the sale may have ended.
    onSeenAgain(this.page, () => this.saving.busy || this.order || this.loadPurchaseEvent());
    // What was read with the other events knows neither what this form has ordered nor how many places are kept.
    return this.loadPurchaseEvent();
  }

  loadPurchaseEvent() {
    const { clientId } = this.draft.read()?.edit ?? this.edit;
    return this.loading.run(
      () => fetchPublicEvent(this.code, clientId),
      ({ me, keeps, ...view }) => {
        this.me = me;
        this.keeps = keeps;
        this.applyPurchaseEvent(view);
      },
    );
  }

  private applyPurchaseEvent(view: PublicEventView) {
    const isFirst = !this.view;
    this.view = view;
    if (isFirst) this.begin(view);
  }

  /** Who pays leaves the app for it, and the phone may close it meanwhile: what was entered waits until it is sent. */
  private begin({ event }: PublicEventView) {
    const first = event.types.find(isTicketTypeOnSale);
    this.typeId = first?.id;
    this.seenPrice = first?.price ?? 0;
    this.holders[0] = { ...this.me };
    const { edit, ...typed } = this.draft.read() ?? {};
    Object.assign(this, typed);
    if (edit) this.edit.resume(edit);
    void this.receipt.find(`${this.draft.key}_receipt`, !!edit);
  }

  private get code(): string {
    return this.view?.event.code ?? this.page.props.code ?? '';
  }

  private get draft() {
    return new Draft<Partial<typeof this.typed> & { edit?: Edit['kept'] }>('ticket_order', this.code.toUpperCase());
  }
  private get typed() {
    const { typeId, seenPrice, holders, isForMe, payReference } = this;
    return { typeId, seenPrice, holders, isForMe, payReference };
  }
  private keep() {
    this.draft.keep({ ...this.typed, edit: this.edit.kept });
  }

  private edited() {
    this.wrong = undefined;
    this.keep();
  }

  /** Nothing once the chosen one is sold out: another has another price. */
  get type(): TicketType | undefined {
    return this.view?.event.types.find((type) => type.id === this.typeId && isTicketTypeOnSale(type));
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
    this.edited();
  }

  chooseType({ id, price }: TicketType) {
    this.typeId = id;
    this.seenPrice = price;
    this.setTicketQuantity(this.holders.length);
  }

  setForMe(on: boolean) {
    this.isForMe = on;
    this.holders[0] = { ...(on ? this.me : nobody) };
    this.edited();
  }

  typeHolder(place: number, typed: Partial<TicketHolder>) {
    Object.assign(this.holders[place] ?? {}, typed);
    this.edited();
  }

  typeReference(typed: string) {
    this.payReference = typed;
    this.edited();
  }

  async copyPayPhone() {
    const phone = this.view?.event.pay_phone ?? '';
    showFloatingSnack((await copyText(phone)) ? buyText('copied') : phone);
  }

  async pickTicketReceipt() {
    const receipt = await choosePicture(forReading);
    if (!receipt || !this.page.shown) return;
    this.receipt.put(receipt);
    this.edited();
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
      this.order = await edit.add((order) => {
        this.keep();
        return buyTickets({ ...order, e: view.event.code, price: this.seenPrice, told: edit.told }, receipt);
      });
    });
    if (done) {
      this.draft.forget();
      this.receipt.sent();
      return this.order?.isReady ? 'ready' : 'ordered';
    }
    this.keep(); // with what was lost
    const { price, pay_ref } = this.saving.errors;
    if (price) this.wrong = { at: 'price', text: String(price) };
    else if (pay_ref) this.wrong = { at: 'reference', text: String(pay_ref) };
    // Others buy as well, and the price may be another by now.
    if (this.saving.status) void this.loadPurchaseEvent();
    return undefined;
  }
}
