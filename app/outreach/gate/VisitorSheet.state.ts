import { wallClock } from '../../../common/clock';
import { dateText, timeText } from '../../../common/dates';
import type { Channel } from '../../../common/phones';
import { asRead } from '../../core/asRead';
import { combineDateAndTime } from '../../core/dates';
import { Form } from '../../core/Form';
import { Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { showFailure, showFloatingSnack } from '../../core/snack';
import { unlessGone } from '../../core/unlessGone';
import { noMoment } from '../../ui/MomentChoice';
import type { PresentationGateScreenState } from './PresentationGateScreen.state';
import { visitorText as text } from './VisitorSheet.texts';
import { followupOf, type GateVisitor, postToGate } from './visitors';

interface Props {
  list: PresentationGateScreenState;
  opened: GateVisitor;
  close: () => void;
}

export class VisitorSheetState {
  /** How the member goes on, as far as it is not saved. */
  readonly form: Form<{ status: string; followup: typeof noMoment; notes: string }>;
  /** That a question is answered. */
  readonly answering = new Saving();
  /** Of a payment. */
  readonly deciding = new Saving();
  /** Of taking the visitor off the list. */
  readonly removing = new Saving();

  private latest: GateVisitor | undefined = undefined;

  constructor(readonly page: Page<Props>) {
    const { opened } = page.props;
    const date = followupOf(opened);
    const first = {
      status: opened.status,
      followup: date ? { date: dateText(date), time: timeText(date) } : noMoment,
      notes: opened.notes,
    };
    this.form = new Form(`visitor_${opened.id}`, first, ({ status, followup, notes }) => {
      const date = combineDateAndTime(followup.date, followup.time);
      return { status, next_followup: date ? wallClock(date).replace('T', ' ') : '', notes: notes.trim() };
    });
  }

  /** As the list has it now. */
  get visitor(): GateVisitor {
    const { list, opened } = this.page.props;
    return list.visitors.find(({ id }) => id === opened.id) ?? this.latest ?? opened;
  }
  /** What was done may have taken them out of a list of those who wait for it. */
  private async readAgain() {
    const { list, opened } = this.page.props;
    await list.fetchGateVisitors();
    const latest = await list.visitorNow(opened.id);
    if (latest) this.latest = latest;
  }

  contact(channel: Channel, message?: string) {
    return this.page.props.list.contactVisitor(this.visitor, channel, message);
  }

  /** Throws when the server did not take it. */
  saveVisitorFollowup() {
    const { id } = this.visitor;
    return this.form.send((changes) => postToGate('status', { ...changes, id }));
  }

  followupSaved() {
    const { list, close } = this.page.props;
    close();
    showFloatingSnack(text('saved'));
    void list.fetchGateVisitors();
  }

  async questionAnswered() {
    const { id, question } = this.visitor;
    await this.answering.run(() => postToGate('answered', { id, question }));
    await this.readAgain();
  }

  /** Where the receipt is. */
  async openOrder() {
    await navigator.push('outreach/PresentationOrdersScreen', { orderId: this.visitor.order_id });
    void this.readAgain();
  }

  /** What somebody says to have paid, or would have to pay for all that they have chosen. */
  get expectedSum(): number {
    const { pay_status, pay_amount, price } = this.visitor;
    return pay_status === 'pending' ? pay_amount : price;
  }

  /** For what asks the member first. Throws when the server did not take it. */
  decidingPayment() {
    const { id, order_id, pay_amount: amount, pay_ref } = this.visitor;
    return asRead({ order_id, amount, pay_ref }, async (answer: { ok: false } | { ok: true; amount: number }, was) => {
      try {
        await postToGate('pay_confirm', { id, ...answer, was });
      } finally {
        // Also when somebody else was quicker.
        void this.readAgain();
      }
    });
  }

  paymentConfirmed() {
    this.paymentDecided(text('pay_confirmed'), { label: text('undo'), run: this.undoVisitorPayment });
  }

  async rejectVisitorPayment(decide = this.decidingPayment()) {
    if (await this.deciding.run(() => decide({ ok: false }))) this.paymentDecided(text('pay_cancelled'));
    else this.tellIfLeft(this.deciding);
  }

  /** The sheet shows itself why something failed; who has closed it believes that it is done. */
  private tellIfLeft({ error }: Saving) {
    if (!this.page.shown) showFailure(`${this.visitor.full_name}: ${error}`);
  }

  private paymentDecided(message: string, action?: { label: string; run: () => unknown }) {
    showFloatingSnack(message, action && { seconds: 8, action });
    // What was written beside it stays.
    if (this.page.shown && !this.form.isChanged) this.page.props.close();
  }

  /** As long as nothing was built on it; also when the sheet has closed since. */
  async undoVisitorPayment() {
    const { opened } = this.page.props;
    const isUndone = await this.deciding.run(() => postToGate('pay_undo', { id: opened.id }));
    void this.readAgain();
    if (isUndone) showFloatingSnack(text('pay_undone'));
    else this.tellIfLeft(this.deciding);
  }

  async deleteGateVisitor() {
    const { list, close } = this.page.props;
    const { id } = this.visitor;
    const removed = await this.removing.run(() => unlessGone(postToGate('visitor_delete', { id })));
    if (!removed) return this.tellIfLeft(this.removing);
    if (this.page.shown) close();
    list.dropVisitor(id);
    showFloatingSnack(text('deleted'));
  }
}
