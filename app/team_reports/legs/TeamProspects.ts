import { makeAutoObservable, observableRef, reaction } from 'mobx';
import { type Json, toIntOrZero, toObject, toObjects, toText } from '../../../common/json';
import { textIncludes } from '../../../common/letters';
import { phoneIncludes } from '../../../common/phones';
import { type BucketCounts, bucketCountTotal } from '../../../common/prospects/buckets';
import type { ProspectOrder } from '../../../common/team_reports/prospectOrders';
import { apiGet } from '../../core/api';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import { onTyped } from '../../core/typing';

/** What a leader looks for among a team's prospects. */
interface Wish {
  bucket: string | undefined;
  /** A member's id; empty for everybody's. */
  owner: string;
  search: string;
  order: ProspectOrder;
}

const compare = (one: unknown, other: unknown) => toText(one).localeCompare(toText(other));
const orders: Record<ProspectOrder, (one: Json, other: Json) => number> = {
  due: () => 0, // as they came
  recent: (one, other) => compare(other.created_at, one.created_at),
  uncalled: (one, other) => Number(one.called === true) - Number(other.called === true),
  appt: (one, other) => compare(one.appointment, other.appointment) || one.id - other.id,
};

/** The same choice that the server makes where not all prospects are here. */
export function chooseProspects(prospects: Json[], { bucket, owner, search, order }: Wish): Json[] {
  return prospects
    .filter(
      (prospect) =>
        (!bucket || prospect.bucket === bucket) &&
        (!owner || toText(prospect.owner_id) === owner) &&
        (order !== 'appt' || toText(prospect.appointment) !== '') &&
        (textIncludes(toText(prospect.full_name), search) || phoneIncludes(toText(prospect.phone), search)),
    )
    .sort(orders[order]);
}

const path = '/v1/network/leg_report.php?action=prospects';

/** The prospects of a leg, a member or a member's team: the first, and where there are more, what the server finds. */
export class TeamProspects implements Wish {
  bucket: string | undefined = undefined;
  owner = '';
  search = '';
  order: ProspectOrder = 'due';
  /** Of all there are, by group. */
  counts: BucketCounts = {};
  /** Who has the most of them. */
  owners: { id: string; name: string }[] = [];
  private first: Json[] = [];
  private found = { query: '', prospects: [] as Json[], total: 0 };
  readonly loading: Loading;
  readonly finding: Loading;

  constructor(
    page: Page<any, any>,
    /** As the server names them. */
    private readonly whose: string,
  ) {
    this.loading = new Loading(page);
    this.finding = new Loading(page);
    makeAutoObservable<this, 'first' | 'found' | 'whose'>(
      this,
      { first: observableRef, found: observableRef, counts: observableRef, owners: observableRef, whose: false },
      { autoBind: true },
    );
    page.onClose(reaction(() => [this.bucket, this.owner, this.order], this.find));
    onTyped(page, () => this.search, this.find);
  }

  /** The choice stays. */
  load() {
    return readAgain(this.loading, `${path}&${this.whose}&choices=1`, this.take);
  }

  /** Reads them when they are first shown, or have grown old. */
  open() {
    if (this.loading.isDue) void this.load();
  }

  growOld() {
    this.loading.old = true;
  }

  take({ prospects, by_status, owners }: Json) {
    this.first = toObjects(prospects);
    this.counts = toObject(by_status);
    this.owners = toObjects(owners).map((each) => ({ id: toText(each.user_id), name: toText(each.full_name) }));
    // Who has none any more can't be chosen, nor taken back.
    if (!this.owners.some(({ id }) => id === this.owner)) this.owner = '';
    this.find();
  }

  private get query() {
    const { bucket, owner, search, order } = this;
    return { bucket, owner_id: owner || undefined, search: search.trim() || undefined, order };
  }
  private get total(): number {
    return bucketCountTotal(this.counts);
  }
  private get isAllHere(): boolean {
    return this.first.length >= this.total;
  }
  private get isUnchosen(): boolean {
    return !this.bucket && !this.owner && !this.search.trim() && this.order === 'due';
  }

  find() {
    if (this.isAllHere || this.isUnchosen) return;
    const { query } = this;
    void this.finding.run(
      () => apiGet(`${path}&${this.whose}`, query),
      ({ prospects, total }) =>
        (this.found = { query: JSON.stringify(query), prospects: toObjects(prospects), total: toIntOrZero(total) }),
    );
  }

  /** Nothing while the server is still choosing. */
  get chosen(): { prospects: Json[]; total: number } | undefined {
    if (this.isAllHere) {
      const prospects = chooseProspects(this.first, this);
      return { prospects, total: prospects.length };
    }
    if (this.isUnchosen) return { prospects: this.first, total: this.total };
    return this.found.query === JSON.stringify(this.query) ? this.found : undefined;
  }
}
