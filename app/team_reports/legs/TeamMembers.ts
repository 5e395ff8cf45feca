import { makeAutoObservable, observableRef } from 'mobx';
import { type Json, toObjects } from '../../../common/json';
import { type CallsDue, type Placed, type ReportedMember, readCallsDue, readMember, sponsorTree } from './teamRecords';

/** The members of a leg, or those below a member. */
export class TeamMembers {
  all: ReportedMember[] = [];
  toCall: CallsDue = { people: [], total: 0 };
  /** Shows only those who need a call today. */
  onlyToCall = false;

  constructor() {
    makeAutoObservable(this, { all: observableRef, toCall: observableRef }, { autoBind: true });
  }

  /** What the page's report says. */
  take(members: unknown, answer: Json) {
    this.all = toObjects(members).map(readMember);
    this.toCall = readCallsDue(answer);
  }

  /** As the sponsors' tree; or, of those to call, the latest to fall silent first. */
  get shown(): Placed[] {
    if (!this.onlyToCall) return sponsorTree(this.all);
    const due = this.all.filter((member) => member.call_for);
    const latestFirst = due.sort((one, other) => one.silentDays - other.silentDays);
    return latestFirst.map((member) => ({ member, depth: 0 }));
  }

  /** The five with the most prospects. */
  get busiest(): ReportedMember[] {
    const working = this.all.filter(({ stats }) => stats.prospects > 0);
    return working.sort((one, other) => other.stats.prospects - one.stats.prospects).slice(0, 5);
  }
}
