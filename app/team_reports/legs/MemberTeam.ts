import { makeAutoObservable } from 'mobx';
import { isObject, toIntOrZero, toText } from '../../../common/json';
import { prospectBuckets } from '../../../common/prospects/buckets';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import { TeamMembers } from './TeamMembers';
import { TeamProspects } from './TeamProspects';
import { type ReportedMember, readStats } from './teamRecords';

/** By group, the prospects of all these members. */
const countsOf = (members: ReportedMember[]) =>
  Object.fromEntries(
    prospectBuckets.map((bucket) => [
      bucket,
      members.reduce((sum, { stats }) => sum + toIntOrZero(stats.by_status[bucket]), 0),
    ]),
  );

/** Everybody below a member, and the prospects of both: read when a tab first shows them. */
export class MemberTeam {
  /** The member's and everybody's below together. */
  stats = readStats({});
  /** On both, too. */
  advice = '';
  readonly people = new TeamMembers();
  readonly own: TeamProspects;
  readonly below: TeamProspects;
  readonly loading: Loading;

  constructor(
    page: Page<any, any>,
    private readonly userId: number,
  ) {
    this.own = new TeamProspects(page, { user_id: userId });
    this.below = new TeamProspects(page, { user_id: userId, team: 1 });
    this.loading = new Loading(page);
    makeAutoObservable<this, 'userId'>(this, { userId: false }, { autoBind: true });
  }

  load() {
    const path = `/v1/network/leg_report.php?action=member&user_id=${this.userId}`;
    return readAgain(this.loading, path, (answer) => {
      this.stats = readStats(answer.team_stats);
      this.advice = toText(answer.advice);
      this.people.take(answer.team, answer);
      this.own.take(answer.prospects, readStats(isObject(answer.member) && answer.member.stats).by_status);
      this.below.take(answer.team_prospects, countsOf(this.people.all));
    });
  }
}
