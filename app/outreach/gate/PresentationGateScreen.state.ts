import { reaction } from 'mobx';
import { toIntOrZero, toObject, toObjects } from '../../../common/json';
import { isLeader } from '../../../common/leaders';
import { textIncludes } from '../../../common/letters';
import { type Channel, phoneIncludes } from '../../../common/phones';
import { apiClient, apiGet } from '../../core/api';
import type { Loading } from '../../core/loading';
import { PagedList } from '../../core/PagedList';
import type { Page } from '../../core/page';
import { onSeenAgain } from '../../core/seenAgain';
import { share } from '../../core/share';
import { showFloatingSnack } from '../../core/snack';
import { onTyped } from '../../core/typing';
import { copyText } from '../../platform/sharing';
import { contactProspect } from '../../prospects/contacting';
import { onProspectAction } from '../../prospects/prospects';
import { gateLink } from '../links';
import { gateText as text } from './gate.texts';
import { type GateFilter, type GateVisitor, gateEndpoint, gateFilters, parseGateVisitor } from './visitors';

const visitorsPath = `${gateEndpoint}?action=visitors`;
const everybodyPath = `${visitorsPath}&filter=all`;
const readVisitors = (data: unknown): GateVisitor[] => toObjects(data).map(parseGateVisitor);

export class PresentationGateScreenState {
  static readonly replaced = ['sought'] as const;
  /** Everybody or, where they are more than come at once, those whom the member looks for: as far as they have been read. */
  list: PagedList<GateVisitor>;
  /** Whom a notification was about. */
  sought: GateVisitor | undefined = undefined;
  filter: GateFilter = 'all';
  mineOnly = false;
  search = '';

  constructor(readonly page: Page<{ visitorId?: number | undefined }>) {
    this.list = new PagedList(page, everybodyPath, readVisitors);
  }

  /** They have the visitors of their team here, too. */
  get isLeader(): boolean {
    return isLeader(apiClient);
  }

  async start() {
    onSeenAgain(this.page, this.fetchGateVisitors);
    // What came of a call is told over this page, and stands in the list, too.
    this.page.onClose(onProspectAction(this.fetchGateVisitors));
    // Until the first answer it is not known who chooses; what was chosen meanwhile counts then.
    const choose = () => this.hasEverybody || this.isFirst || this.fetchGateVisitors();
    this.page.onClose(reaction(() => `${this.filter} ${this.mineOnly}`, choose));
    onTyped(this.page, () => this.search, choose);
    await this.fetchGateVisitors();
    const { visitorId } = this.page.props;
    if (visitorId) this.sought = await this.visitorNow(visitorId);
  }

  get loading(): Loading {
    return this.list.loading;
  }
  get visitors(): GateVisitor[] {
    return this.list.items;
  }
  /** Then they are chosen from at once, and without a network. */
  get hasEverybody(): boolean {
    return this.list.path === everybodyPath && this.list.isWhole && this.loading.done;
  }

  private get isFirst(): boolean {
    return this.list.path === everybodyPath && this.loading.busy && !this.loading.done;
  }
  /** What the server is asked for where it chooses. */
  private get chosenPath(): string {
    const search = this.search.trim();
    const query = new URLSearchParams({
      filter: this.filter,
      ...(this.mineOnly && { mine: '1' }),
      ...(search && { search }),
    });
    return `${visitorsPath}&${query}`;
  }

  /** A late answer of another search finds a list that is no longer shown. */
  async fetchGateVisitors(): Promise<void> {
    const { chosenPath } = this;
    if (!this.hasEverybody && !this.isFirst && chosenPath !== this.list.path) {
      const { summary } = this.list;
      this.list = new PagedList(this.page, chosenPath, readVisitors);
      this.list.summary = summary;
    }
    const { list } = this;
    const hasCome = await list.load();
    // They may be too many to come at once, or have become so: then the server chooses.
    const isPart = list === this.list && list.path === everybodyPath && !list.isWhole;
    if (hasCome && isPart && this.chosenPath !== everybodyPath) await this.fetchGateVisitors();
  }

  /** Also when the list has not come so far, or leaves them out by now. */
  async visitorNow(id: number): Promise<GateVisitor | undefined> {
    const listed = this.visitors.find((visitor) => visitor.id === id);
    if (listed || this.hasEverybody) return listed;
    return apiGet(visitorsPath, { id }).then(
      ({ data }) => readVisitors(data)[0],
      () => undefined,
    );
  }

  private get scope(): GateVisitor[] {
    return this.mineOnly ? this.visitors.filter(({ is_mine }) => is_mine) : this.visitors;
  }

  /** How many there are, whoever is looked for; nothing as long as that is not known. */
  count(filter: GateFilter): number | undefined {
    if (this.hasEverybody) return this.scope.filter(gateFilters[filter]).length;
    const counts = this.list.summary[this.mineOnly ? 'mine' : 'team'];
    return counts === undefined ? undefined : toIntOrZero(toObject(counts)[filter]);
  }

  get shownVisitors(): GateVisitor[] {
    if (!this.hasEverybody) return this.visitors;
    const sought = this.search.trim();
    return this.scope.filter(
      (visitor) =>
        gateFilters[this.filter](visitor) &&
        (textIncludes(`${visitor.full_name} ${visitor.address}`, sought) ||
          visitor.phone.includes(sought) ||
          phoneIncludes(visitor.phone, sought)),
    );
  }

  /** It counts for the prospect who they are. */
  contactVisitor({ prospect_id: id, full_name: fullName, phone, email }: GateVisitor, channel: Channel, message = '') {
    return contactProspect(this.page, { id, fullName, phone, email }, channel, message);
  }

  async copyGateLink() {
    const link = gateLink();
    showFloatingSnack((await copyText(link)) ? text('copied') : link);
  }

  shareGateLink(invitation: 'invite' | 'invite_first' = 'invite') {
    return share(`${text(invitation)}\n\n${gateLink()}`);
  }

  dropVisitor(id: number) {
    this.list.items = this.visitors.filter((visitor) => visitor.id !== id);
    if (!this.hasEverybody) void this.fetchGateVisitors();
  }
}
