/*
 * Holds the requests of one tab and sends the member's decisions on them. Approval passes through
 * a question and rejection through a reason, and both end in `decideRankRequest`, which drops the
 * request from the list on success and passes a failure on to its caller.
 */
import { toIntOrZero, toObjects } from '../../../common/json';
import { apiGet, apiPost } from '../../core/api';
import { ask } from '../../core/ask';
import { oneTap } from '../../core/oneTap';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { showFloatingSnack } from '../../core/snack';
import { soughtFirst } from '../../core/soughtFirst';
import { TabList } from '../../core/TabList';
import { showDeclineDialog } from './DeclineDialog';
import { rankRequestsText as text } from './RankRequestsScreen.texts';
import { parseRankRequest, type RankRequest } from './ranks';

/** What waits for the member's decision, or what the member has decided. */
type RequestsTab = 'pending' | 'done';

export class RankRequestsScreenState {
  list: TabList<RankRequest, RequestsTab>;
  pendingCount = 0;
  /** The requests whose decision is on its way. */
  readonly busy = new Set<number>();

  /** Notifications lead to the request that they are about. */
  constructor(readonly page: Page<{ requestId?: number | undefined }>) {
    this.list = new TabList(page, 'pending');
  }

  start() {
    onSeenAgain(this.page, this.loadRankRequests);
    return this.loadRankRequests();
  }

  loadRankRequests() {
    // Taken before the request goes out: switching tabs replaces `this.list`, and a late answer
    // for the old tab must fill the old list, not the new one.
    const { list } = this;
    return list.loading.run(
      () => apiGet('/v1/rank/requests.php', list.tab === 'done' ? { tab: 'done' } : {}),
      ({ items, pending_count }) => {
        const { requestId } = this.page.props;
        list.items = soughtFirst(toObjects(items).map(parseRankRequest), ({ id }) => id === requestId);
        this.pendingCount = toIntOrZero(pending_count);
      },
    );
  }

  async switchRequestsTab(tab: RequestsTab) {
    if (tab === this.list.tab) return;
    // A new list, so that items of the previous tab are not shown under this one.
    this.list = new TabList(this.page, tab);
    await this.loadRankRequests();
  }

  async reviewRankRequest(request: RankRequest, approve: boolean) {
    // A rejection does not enter `busy`; the dialog gets its promise and so learns of the end or
    // the failure.
    if (!approve) return showDeclineDialog((note) => this.decideRankRequest(request, 'reject', note));
    const sure = await ask({
      title: text('confirm', { n: request.name, c: request.new.code }),
      text: text('confirm_sub'),
      no: text('cancel'),
      yes: text('approve'),
      kind: 'primary',
    });
    if (sure) await oneTap(this.busy, request.id, request.name, () => this.decideRankRequest(request, 'approve'));
  }

  async decideRankRequest({ id, name }: RankRequest, decision: 'approve' | 'reject', note = '') {
    try {
      // An empty note is left out of the body, which is the case for approvals.
      const answer = await apiPost('/v1/rank/requests.php', { id, decision, ...(note && { note }) });
      this.list.items = this.list.items.filter((item) => item.id !== id);
      this.pendingCount = toIntOrZero(answer.pending_count);
      if (this.page.shown) showFloatingSnack(text(decision === 'approve' ? 'ok_approved' : 'ok_rejected', { n: name }));
    } catch (error) {
      // Somebody may have decided it already, or the member has sent another proof.
      if (this.page.shown) void this.loadRankRequests();
      // Without this, the dialog and `oneTap` would take a failed decision for a stored one.
      throw error;
    }
  }
}
