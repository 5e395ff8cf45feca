import { toObjects } from '../../../common/json';
import { isLeader } from '../../../common/leaders';
import { textIncludes } from '../../../common/letters';
import { phoneIncludes } from '../../../common/phones';
import { apiClient } from '../../core/api';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { share } from '../../core/share';
import { showFloatingSnack } from '../../core/snack';
import { copyText } from '../../platform/sharing';
import { gateLink } from '../links';
import { gateText as text } from './gate.texts';
import {
  type GateFilter,
  type GateVisitor,
  gateEndpoint,
  gateFilters,
  inFunnelOrder,
  isReadyToBuy,
  parseGateVisitor,
} from './visitors';

export class PresentationGateScreenState {
  static readonly replaced = ['visitors', 'sought'] as const;
  visitors: GateVisitor[] = [];
  /** Whom a notification was about. */
  sought: GateVisitor | undefined = undefined;
  filter: GateFilter = 'all';
  mineOnly = false;
  search = '';
  readonly loading: Loading;

  constructor(readonly page: Page<{ visitorId?: number | undefined }>) {
    this.loading = new Loading(page);
  }

  /** They have the visitors of their team here, too. */
  get isLeader(): boolean {
    return isLeader(apiClient);
  }

  async start() {
    onSeenAgain(this.page, this.fetchGateVisitors);
    await this.fetchGateVisitors();
    this.sought = this.visitors.find(({ id }) => id === this.page.props.visitorId);
  }

  fetchGateVisitors() {
    return readAgain(this.loading, `${gateEndpoint}?action=visitors`, ({ data }) => {
      this.visitors = inFunnelOrder(toObjects(data).map(parseGateVisitor));
    });
  }

  get scope(): GateVisitor[] {
    return this.mineOnly ? this.visitors.filter(({ is_mine }) => is_mine) : this.visitors;
  }

  get gateCounters() {
    const count = (test: (visitor: GateVisitor) => boolean) => this.scope.filter(test).length;
    return {
      opened: this.scope.length,
      finished: count(gateFilters.done),
      prepared: count(isReadyToBuy),
      payers: count(gateFilters.paid),
    };
  }

  get shownVisitors(): GateVisitor[] {
    const sought = this.search.trim();
    return this.scope.filter(
      (visitor) =>
        gateFilters[this.filter](visitor) &&
        (textIncludes(`${visitor.full_name}\n${visitor.address}`, sought) ||
          visitor.phone.includes(sought) ||
          phoneIncludes(visitor.phone, sought)),
    );
  }

  async copyGateLink() {
    const link = gateLink();
    showFloatingSnack((await copyText(link)) ? text('copied') : link);
  }

  shareGateLink(invitation: 'invite' | 'invite_first' = 'invite') {
    return share(`${text(invitation)}\n\n${gateLink()}`);
  }

  dropVisitor(id: number) {
    this.visitors = this.visitors.filter((visitor) => visitor.id !== id);
  }
}
