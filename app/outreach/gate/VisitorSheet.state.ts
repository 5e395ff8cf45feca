import { wallClock } from '../../../common/clock';
import { dateText, timeText } from '../../../common/dates';
import type { Json } from '../../../common/json';
import { combineDateAndTime } from '../../core/dates';
import { Edit } from '../../core/Edit';
import { Saving } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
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
  readonly draft: { status: string; followup: typeof noMoment; notes: string };
  private readonly edit: Edit;
  /** That a question is answered. */
  readonly answering = new Saving();
  /** Of a payment. */
  readonly deciding = new Saving();
  /** Of taking the visitor off the list. */
  readonly removing = new Saving();

  constructor(readonly page: Page<Props>) {
    const { opened } = page.props;
    const date = followupOf(opened);
    this.draft = {
      status: opened.status,
      followup: date ? { date: dateText(date), time: timeText(date) } : noMoment,
      notes: opened.notes,
    };
    this.edit = new Edit(() => this.entered);
  }

  /** By the server's names. */
  private get entered(): Json {
    const { status, followup, notes } = this.draft;
    const date = combineDateAndTime(followup.date, followup.time);
    return { status, next_followup: date ? wallClock(date).replace('T', ' ') : '', notes: notes.trim() };
  }

  /** As the list has it now. */
  get visitor(): GateVisitor {
    const { list, opened } = this.page.props;
    return list.visitors.find(({ id }) => id === opened.id) ?? opened;
  }

  /** Throws when the server did not take it. */
  async saveVisitorFollowup() {
    const { id } = this.visitor;
    await this.edit.send((changes) => postToGate('status', { ...changes, id }));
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
    await this.page.props.list.fetchGateVisitors();
  }

  /** Where the receipt is. */
  async openOrder() {
    await navigator.push('outreach/PresentationOrdersScreen', { orderId: this.visitor.order_id });
    void this.page.props.list.fetchGateVisitors();
  }

  async confirmVisitorPayment(ok: boolean) {
    const { list, close } = this.page.props;
    const { id, order_id } = this.visitor;
    const isDecided = await this.deciding.run(() => postToGate('pay_confirm', { id, ok, order_id }));
    // Also when somebody else was quicker.
    void list.fetchGateVisitors();
    if (!isDecided) return;
    showFloatingSnack(text(ok ? 'pay_confirmed' : 'pay_cancelled'));
    // What was written beside it stays.
    if (this.page.shown && !this.edit.isChanged) close();
  }

  async deleteGateVisitor() {
    const { list, close } = this.page.props;
    const { id } = this.visitor;
    if (!(await this.removing.run(() => postToGate('visitor_delete', { id })))) return;
    if (this.page.shown) close();
    list.dropVisitor(id);
    showFloatingSnack(text('deleted'));
  }
}
