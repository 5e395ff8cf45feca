import { isObject, toText } from '../../common/json';
import { apiGet, apiPost } from '../core/api';
import { Saving } from '../core/loading';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { showFloatingSnack } from '../core/snack';
import { contentAccessText } from './ContentAccessCard.texts';

export type ContentArea = 'academy' | 'presentation' | 'docs';

export class ContentAccessCardState {
  /** Where the leader's request stands; empty until the server has said that there is something to ask for. */
  status = '';
  masterName = '';
  readonly sending = new Saving();

  constructor(readonly page: Page<{ area: ContentArea }>) {}

  /** Whose team has the main content already sees no card. */
  get isShown(): boolean {
    return !['', 'owner', 'approved'].includes(this.status);
  }

  start() {
    onSeenAgain(this.page, this.loadContentAreas);
    return this.loadContentAreas();
  }

  async loadContentAreas() {
    const answer = await apiGet('/v1/content_access/index.php').catch(() => undefined);
    if (!this.page.shown || answer?.is_leader !== true || answer.ready !== true) return;
    this.masterName = toText(answer.master_name);
    this.status = isObject(answer.areas) ? toText(answer.areas[this.page.props.area]) : '';
  }

  /** True when the server has the request. */
  requestContentAccess(written: string): Promise<boolean> {
    const note = written.trim();
    return this.sending.run(async () => {
      const { area } = this.page.props;
      const { status } = await apiPost('/v1/content_access/index.php', {
        action: 'request',
        area,
        ...(note && { note }),
      });
      if (!this.page.shown) return;
      this.status = toText(status) || 'requested';
      showFloatingSnack(contentAccessText('sent'));
    });
  }
}
