import { toObjects, toText } from '../../../common/json';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenLater } from '../../core/seenAgain';
import { TeamMembers } from './TeamMembers';
import { TeamProspects } from './TeamProspects';
import { type ReportedMember, readMember, readStats } from './teamRecords';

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
  /** Who has the most prospects. */
  busiest: ReportedMember[] = [];
  readonly members: TeamMembers;
  readonly prospects: TeamProspects;
  readonly loading: Loading;

  constructor(readonly page: Page<Props>) {
    this.tab = page.props.tab ?? 'report';
    this.members = new TeamMembers(page, `leg=${page.props.legNumber}`);
    this.prospects = new TeamProspects(page, `leg=${page.props.legNumber}`);
    this.loading = new Loading(page);
  }

  start() {
    onSeenLater(this.page, this.refresh);
    return this.refresh();
  }

  /** What isn't in view is read when it is shown next. */
  refresh() {
    this.members.growOld();
    this.prospects.growOld();
    return Promise.all([this.loadLegDetail(), this.tab !== 'report' && this[this.tab].load()]);
  }

  loadLegDetail() {
    const path = `/v1/network/leg_report.php?action=leg&leg=${this.page.props.legNumber}&brief=1`;
    return readAgain(this.loading, path, (answer) => {
      this.stats = readStats(answer.stats);
      this.advice = toText(answer.advice);
      this.busiest = toObjects(answer.busiest).map(readMember);
      this.members.take(this.stats.members, answer);
    });
  }

  openTab(tab: Tab) {
    this.tab = tab;
    if (tab !== 'report') this[tab].open();
  }

  openCalls() {
    this.members.onlyToCall = true;
    this.openTab('members');
  }

  compareLegs() {
    return this.page.props.compared ? this.page.close() : navigator.push('team_reports/FourLegsReportScreen');
  }
}
