import { reaction } from 'mobx';
import { toText } from '../../../common/json';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { today } from '../../core/today';
import { TeamMembers } from './TeamMembers';
import { TeamProspects } from './TeamProspects';
import { readStats } from './teamRecords';

interface Props {
  /** 1 to 4 for the legs A to D. */
  legNumber: number;
  tab?: Tab;
  /** Opened out of the comparison of the legs. */
  compared?: boolean;
}
type Tab = 'report' | 'members' | 'prospects';

export class LegDetailScreenState {
  tab: Tab;
  stats = readStats({});
  advice = '';
  readonly members = new TeamMembers();
  readonly prospects: TeamProspects;
  readonly loading: Loading;

  constructor(readonly page: Page<Props>) {
    this.tab = page.props.tab ?? 'report';
    this.prospects = new TeamProspects(page, { leg: page.props.legNumber });
    this.loading = new Loading(page);
  }

  start() {
    this.page.onClose(reaction(today, this.loadLegDetail));
    return this.loadLegDetail();
  }

  loadLegDetail() {
    const path = `/v1/network/leg_report.php?action=leg&leg=${this.page.props.legNumber}`;
    return readAgain(this.loading, path, (answer) => {
      this.stats = readStats(answer.stats);
      this.advice = toText(answer.advice);
      this.members.take(answer.members, answer);
      this.prospects.take(answer.prospects, this.stats.by_status);
    });
  }

  openCalls() {
    this.members.onlyToCall = true;
    this.tab = 'members';
  }

  compareLegs() {
    return this.page.props.compared ? this.page.close() : navigator.push('team_reports/FourLegsReportScreen');
  }
}
