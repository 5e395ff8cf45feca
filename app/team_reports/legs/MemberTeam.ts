import { makeAutoObservable } from 'mobx';
import { toText } from '../../../common/json';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import { TeamMembers } from './TeamMembers';
import { TeamProspects } from './TeamProspects';
import { readStats } from './teamRecords';

/** Everybody below a member, and the prospects of both: each read when it is first shown. */
export class MemberTeam {
  /** The member's and everybody's below together. */
  stats = readStats({});
  /** On both, too. */
  advice = '';
  readonly people: TeamMembers;
  readonly own: TeamProspects;
  readonly below: TeamProspects;
  readonly loading: Loading;

  constructor(
    page: Page<any, any>,
    private readonly userId: number,
  ) {
    this.people = new TeamMembers(page, `user_id=${userId}`);
    this.own = new TeamProspects(page, `user_id=${userId}`);
    this.below = new TeamProspects(page, `user_id=${userId}&team=1`);
    this.loading = new Loading(page);
    makeAutoObservable<this, 'userId'>(this, { userId: false }, { autoBind: true });
  }

  growOld() {
    this.loading.old = true;
    for (const list of [this.people, this.own, this.below]) list.growOld();
  }

  load() {
    const path = `/v1/network/leg_report.php?action=member&user_id=${this.userId}&brief=1`;
    return readAgain(this.loading, path, (answer) => {
      this.stats = readStats(answer.team_stats);
      this.advice = toText(answer.advice);
      this.people.take(this.stats.members - 1, answer);
    });
  }
}
