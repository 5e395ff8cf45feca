/*
 * Holds what the orders screen shows and carries out what its cards ask for. Each tab, own or
 * team, has an `OrderList` of its own, and `reloadPresentationOrders` fills it together with
 * counts, branches and the order that a notification is about. Approving, rejecting, undoing and
 * forwarding go through `act`, so the list is read again after a failure as well as after a
 * success. An order just approved is held apart and put back into its place at each reading until
 * the member chooses a tab or undoes it.
 */
import { makeAutoObservable } from 'mobx';
import type { OrderBranch } from '../../../common/outreach/order';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import { oneTap } from '../../core/oneTap';
import { openFileOrUrl } from '../../core/openFileOrUrl';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { copyText } from '../../platform/sharing';
import { contactProspect } from '../../prospects/contacting';
import {
  approvingPresentationOrder,
  fetchPresentationOrder,
  fetchPresentationOrders,
  forwardPresentationOrder,
  isOrderOpen,
  type OrderTab,
  type PresentationOrder,
  rejectingPresentationOrder,
  undoPresentationOrder,
} from './orders';
import { ordersText as text } from './orders.texts';
import { askOrderText, pickOrderBranch, showTelegramSteps } from './sheets';

/** The orders of one tab, as far as they have been read. */
class OrderList {
  orders: PresentationOrder[] = [];
  readonly loading: Loading;

  constructor(
    page: Page<any>,
    readonly tab: OrderTab,
    readonly team: boolean,
  ) {
    // `makeAutoObservable` comes last, as MobX makes observable only the fields that exist when it
    // is called.
    this.loading = new Loading(page);
    makeAutoObservable(this);
  }
}

export class PresentationOrdersAdminScreenState {
  list: OrderList;
  /** None before they are read. */
  counts: Record<OrderTab, number> | undefined = undefined;
  /**
   * Filled by the list's answer and by that of the single order, whichever comes later.
   */
  branches: OrderBranch[] = [];
  /** The member may work on the orders of their team. */
  canTeam = false;
  /** The order that a notification is about, until it is decided. */
  focusId: number;
  /**
   * As last read, even when it is in the list too; `pinned` decides whether it is shown apart.
   */
  private focused: PresentationOrder | undefined = undefined;
  /** Just approved, and to be called now: it stays in its place until the member goes on. */
  private approved: PresentationOrder | undefined = undefined;
  /** Moves on every second while an order counts down. */
  now = Date.now();
  /** The orders for which the server is asked. */
  readonly busy = new Set<number>();

  constructor(readonly page: Page<{ orderId?: number | undefined }>) {
    // The screen opens with the member's own waiting orders; 0 stands for no order in focus.
    this.list = new OrderList(page, 'wait', false);
    this.focusId = page.props.orderId ?? 0;
  }

  start() {
    // These methods are handed over without their object, so they must be bound to it before
    // `start` runs. The timer lives until the page closes.
    const timer = setInterval(this.tickOrderCountdown, 1000);
    this.page.onClose(() => clearInterval(timer));
    onSeenAgain(this.page, this.reloadPresentationOrders);
    return this.reloadPresentationOrders();
  }

  private tickOrderCountdown() {
    // `now` stands still while the page is covered or no order is open, and then nothing is
    // redrawn. The pinned order counts too, as it is not among the list's.
    if (!this.page.covered && [...this.list.orders, ...(this.pinned ? [this.pinned] : [])].some(isOrderOpen))
      this.now = Date.now();
  }

  async reloadPresentationOrders() {
    // Taken before the request: when another tab is chosen meanwhile, the late answer still goes
    // into the list that it was asked for.
    const { list, focusId } = this;
    const { tab, team } = list;
    const keep = (answer: Awaited<ReturnType<typeof fetchPresentationOrders>>) => {
      const { counts, branches, can_team } = answer;
      // A copy, since the approved order may be put into it and the answer itself should stay as
      // it came.
      const orders = [...answer.orders];
      const { approved } = this;
      // Finds where the approved order stood before this reading. If it was third, it is put back
      // at index 2 of the new orders, or at the end if these have become fewer. An order that was
      // pinned and not in the list gives -1 and is not put in.
      const place = list.orders.findIndex(({ id }) => id === approved?.id);
      if (approved && place >= 0) orders.splice(place, 0, approved);
      Object.assign(list, { orders });
      Object.assign(this, { counts, branches, canTeam: can_team, now: Date.now() });
    };
    // Both are read side by side. The key names tab and scope, so that the answers of different
    // lists are kept apart; without a focus the second entry is just 0.
    await Promise.all([
      readAgain(list.loading, `/v1/orders/list.php?${tab}${team}`, keep, () => fetchPresentationOrders(tab, team)),
      focusId && this.loadPinnedOrder(focusId),
    ]);
  }

  private async loadPinnedOrder(id: number) {
    // A failure leaves the earlier order and the list as they are, since the list can do without
    // it.
    const answer = await fetchPresentationOrder(id).catch(() => undefined);
    if (!answer || !this.page.shown) return;
    this.focused = answer.order;
    this.branches = answer.branches;
  }

  /** Stands above the list when it is not in it. */
  get pinned(): PresentationOrder | undefined {
    const { focused, focusId } = this;
    // Comparing the ids hides the order as soon as `focusId` is set to 0, though `focused` still
    // holds it.
    return focused?.id === focusId && !this.list.orders.some(({ id }) => id === focusId) ? focused : undefined;
  }

  /**
   * What is left out stays as it is, so changing the tab keeps the scope. Choosing the same again
   * reads anew as well, and lets go of the approved order.
   */
  choose({ tab = this.list.tab, team = this.list.team }: { tab?: OrderTab; team?: boolean }) {
    if (this.approved?.id === this.focusId) this.focusId = 0;
    this.approved = undefined;
    if (tab !== this.list.tab || team !== this.list.team) this.list = new OrderList(this.page, tab, team);
    return this.reloadPresentationOrders();
  }

  /** When it fails, somebody else may have decided: the list then says so, too. */
  private async act<Result>(answer: Promise<Result>): Promise<Result> {
    try {
      // The `await` is needed: a promise returned as it is would fail outside this `try`, and the
      // list would not be read again.
      return await answer;
    } catch (error) {
      // Not awaited, so the caller hears of the error at once.
      void this.reloadPresentationOrders();
      throw error;
    }
  }

  async onApproveOrder(order: PresentationOrder) {
    // Made once before asking, so a second try after a wrong code goes through the same function.
    const approve = approvingPresentationOrder(order);
    const approved = await askOrderText({
      title: text('code_t'),
      hint: text('code_h'),
      label: text('ok'),
      field: 'code',
      save: async (code) => {
        // Set only when the server has agreed; an error goes on to the question instead.
        this.approved = await this.act(approve(code));
      },
    });
    if (!approved) return;
    // Looks up the approved order when it is tapped, not now, and falls back to the order as it
    // was.
    const action = { label: text('undo'), run: () => this.onUndoOrder(this.approved ?? order) };
    const told = order.is_mine ? text('approved_ok') : text('approved_team', { name: order.inviter_name });
    showFloatingSnack(told, this.approved?.can_undo ? { seconds: 8, action } : {});
    void this.reloadPresentationOrders();
  }

  /** Approved by mistake: it waits again, as long as nothing was built on it. */
  onUndoOrder(order: PresentationOrder) {
    return oneTap(this.busy, order.id, order.full_name, async () => {
      await this.act(undoPresentationOrder(order));
      // Must happen before the reading below, which would otherwise put the approved copy back
      // beside the order that waits again.
      if (this.approved?.id === order.id) this.approved = undefined;
      showFloatingSnack(text('pay_undone'));
      void this.reloadPresentationOrders();
    });
  }

  async onRejectOrder(order: PresentationOrder) {
    const reject = rejectingPresentationOrder(order);
    const rejected = await askOrderText({
      title: text('why_t'),
      hint: text('why_h'),
      label: text('reject'),
      kind: 'danger',
      field: 'reason',
      save: (reason) => this.act(reject(reason)),
    });
    if (!rejected) return;
    // A rejected order is done with, so it must not stay pinned above the list.
    if (order.id === this.focusId) this.focusId = 0;
    showFloatingSnack(text('rejected_ok'));
    void this.reloadPresentationOrders();
  }

  /** Sends an order to a branch of the company, which then answers with its code. */
  async onForwardOrder(order: PresentationOrder) {
    const { branches } = this;
    if (!branches.length) return showFloatingSnack(text('no_br'));
    // With a single branch there is nothing to ask. The page may have been left during the choice,
    // and then nothing is sent.
    const branch = branches.length > 1 ? await pickOrderBranch(branches) : branches[0];
    if (!branch || !this.page.shown) return;
    await oneTap(this.busy, order.id, order.full_name, async () => {
      const result = await this.act(forwardPresentationOrder(order, branch.id));
      // Copied even if the page has been left meanwhile, as the order is forwarded by then; only
      // the steps that follow need the page.
      const isCopied = await copyText(result.share_text);
      if (!this.page.shown) return;
      void this.reloadPresentationOrders();
      void showTelegramSteps(result, isCopied);
    });
  }

  /** It counts for the prospect who they are. */
  callBuyer({ prospect_id: id, full_name: fullName, phone, email }: PresentationOrder) {
    return contactProspect(this.page, { id, fullName, phone, email }, 'call');
  }

  openOrderReceipt({ receipt_url, receipt_is_pdf, ref }: PresentationOrder) {
    // A PDF is opened as a file named after the order; other receipts are shown as a picture
    // within the app.
    return receipt_is_pdf
      ? openFileOrUrl(receipt_url, `${ref}.pdf`)
      : navigator.push('messenger/PhotoViewerPage', { address: receipt_url, title: `${text('receipt')} · ${ref}` });
  }
}
