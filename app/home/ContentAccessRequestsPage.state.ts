import { toDate } from '../../common/clock';
import { type Json, toIntOrZero, toObjects, toText } from '../../common/json';
import * as shared from '../../common/sharedWords';
import { apiGet, apiPost } from '../core/api';
import { textOf } from '../core/language';
import { oneTap } from '../core/oneTap';
import type { Page } from '../core/page';
import { onSeenAgain } from '../core/seenAgain';
import { showFloatingSnack } from '../core/snack';
import { TabList } from '../core/TabList';
import { contentAccessAdminText } from './ContentAccessRequestsPage.texts';

export interface AccessRequest {
  /** One leader asks once for each area. */
  key: string;
  area: string;
  leader_id: number;
  leader_name: string;
  phone: string;
  requested_at: Date | undefined;
  note: string;
  status: string;
}

const readRequest = (json: Json): AccessRequest => ({
  key: `${json.area}_${json.leader_id}`,
  area: toText(json.area),
  leader_id: toIntOrZero(json.leader_id),
  leader_name: toText(json.leader_name),
  phone: toText(json.phone),
  requested_at: toDate(json.requested_at),
  note: toText(json.note),
  status: toText(json.status),
});

/** "5m", "3h", "2d", each in the reader's words. */
export function requestAgeText(asked: Date | undefined, now = new Date()): string {
  if (!asked) return '';
  const minutes = Math.trunc((now.getTime() - asked.getTime()) / 60_000);
  if (minutes < 60) return textOf(shared.countedMinutes, { n: Math.max(1, minutes) });
  return minutes < 1440
    ? textOf(shared.countedHours, { n: Math.trunc(minutes / 60) })
    : textOf(shared.countedDays, { n: Math.trunc(minutes / 1440) });
}

/** The requests that wait, or all there ever were. */
type RequestsTab = 'pending' | 'all';

export class ContentAccessRequestsPageState {
  list: TabList<AccessRequest, RequestsTab>;
  /** The requests whose decision is on its way. */
  readonly busy = new Set<string>();

  constructor(readonly page: Page) {
    this.list = new TabList(page, 'pending');
  }

  start() {
    onSeenAgain(this.page, this.load);
    return this.load();
  }

  load() {
    const { list } = this;
    return list.loading.run(
      () => apiGet('/v1/content_access/index.php', { action: list.tab }),
      ({ items }) => (list.items = toObjects(items).map(readRequest)),
    );
  }

  async select(tab: RequestsTab) {
    if (tab !== this.list.tab) this.list = new TabList(this.page, tab);
    await this.load();
  }

  decideContentAccess({ key, area, leader_id, leader_name, status }: AccessRequest, approve: boolean) {
    const decide = async () => {
      await apiPost('/v1/content_access/index.php', { action: 'decide', area, leader_id, approve, was: { status } });
      if (this.page.shown) showFloatingSnack(contentAccessAdminText('done'));
    };
    return oneTap(this.busy, key, leader_name, decide, () => this.page.shown && this.load());
  }
}
