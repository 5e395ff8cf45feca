import { makeAutoObservable, observableRef } from 'mobx';
import { type Json, toIntOrZero, toObjects } from '../../../common/json';
import { PagedList } from '../../core/PagedList';
import type { Page } from '../../core/page';
import { type CallsDue, type ReportedMember, readCallsDue, readMember } from './teamRecords';

interface Placed {
  id: number;
  member: ReportedMember;
  /** How many stand between them and the top of the list. */
  depth: number;
}
const readPlaced = (data: unknown): Placed[] =>
  toObjects(data).map((json) => ({
    id: toIntOrZero(json.user_id),
    member: readMember(json),
    depth: toIntOrZero(json.place),
  }));

/** The members of a leg, or those below a member, as far as the reader has scrolled. */
export class TeamMembers {
  total = 0;
  toCall: CallsDue = { people: [], total: 0 };
  /** Shows only those who need a call today. */
  onlyToCall = false;
  /** Each below the sponsor; and those to call, the latest to fall silent first. */
  private readonly lists: Record<'all' | 'call', PagedList<Placed>>;

  /** `whose` names them as the server does. */
  constructor(page: Page<any, any>, whose: string) {
    const path = `/v1/network/leg_report.php?action=members&${whose}`;
    this.lists = {
      all: new PagedList(page, path, readPlaced),
      call: new PagedList(page, `${path}&call=1`, readPlaced),
    };
    makeAutoObservable<this, 'lists'>(this, { toCall: observableRef, lists: false }, { autoBind: true });
  }

  get list(): PagedList<Placed> {
    return this.lists[this.onlyToCall ? 'call' : 'all'];
  }

  /** What the page's report says. */
  take(total: number, answer: Json) {
    this.total = total;
    this.toCall = readCallsDue(answer);
    // The last one was called, and there is nothing to choose any more.
    if (this.onlyToCall && !this.toCall.total) this.show(false);
  }

  load() {
    return this.list.load();
  }

  /** Reads what has not been shown yet, or has grown old. */
  open() {
    if (this.list.loading.isDue) void this.load();
  }

  growOld() {
    for (const { loading } of Object.values(this.lists)) loading.old = true;
  }

  show(onlyToCall: boolean) {
    this.onlyToCall = onlyToCall;
    this.open();
  }
}
