import { type Json, toIntOrZero, toObject, toObjects } from '../../../common/json';
import { apiGet } from '../../core/api';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { loadPart } from '../../core/loadPart';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenLater } from '../../core/seenAgain';
import { readAverage } from '../../network/averages';
import { myLegs } from '../../network/myLegs';
import { readMember, readStats } from '../legs/teamRecords';
import { type AnalyzedLeg, analyzeLeg, goalsOfLeg, type LegAdvice, monthGoal } from './legAnalysis';

function readLeg(json: Json, goals: Json): AnalyzedLeg {
  const { members, rated, rated_ibo, ibo, trainee, leader, prospects, reports_7d } = readStats(json.stats);
  return {
    leg: toIntOrZero(json.leg),
    score: readAverage(json.score),
    lookAfter: toObjects(json.look_after).map(readMember),
    members,
    rated,
    ibo,
    newIbo: toIntOrZero(json.new_ibo),
    trainees: trainee,
    leaders: leader,
    prospects,
    reports: reports_7d,
    performance: readAverage(json.performance),
    sales: toIntOrZero(json.sales),
    ...goalsOfLeg(goals, { rated, rated_ibo }),
  };
}

export class TeamReportsScreenState {
  legs: AnalyzedLeg[] = [];
  /** For all legs together, in birr. */
  salesGoal = 0;
  /** The leg that needs the leader most; 0 where none stands back. */
  weakest = 0;
  /** The leg in view, once the leader has chosen one. */
  chosen = 0;
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    onSeenLater(this.page, this.loadTeamAnalysis);
    return this.loadTeamAnalysis();
  }

  loadTeamAnalysis() {
    const ask = async () => {
      const [overview, { data }] = await Promise.all([
        apiGet('/v1/network/leg_report.php?action=overview'),
        apiGet('/v1/goals/list.php'),
      ]);
      return { overview, goals: toObject(data) };
    };
    return readAgain(
      this.loading,
      '/v1/goals/list.php?legs',
      ({ overview, goals }) => {
        this.legs = toObjects(overview.legs).map((leg) => readLeg(leg, goals));
        this.salesGoal = monthGoal(goals, 'sales_birr');
        const weakest = toIntOrZero(overview.weakest);
        this.weakest = weakest === toIntOrZero(overview.strongest) ? 0 : weakest;
      },
      ask,
    );
  }

  get leg(): AnalyzedLeg | undefined {
    const inView = this.chosen || this.weakest;
    return this.legs.find(({ leg }) => leg === inView) ?? this.legs.find(({ members }) => members) ?? this.legs[0];
  }

  sum(figure: 'members' | 'ibo' | 'trainees' | 'prospects' | 'reports' | 'sales'): number {
    return this.legs.reduce((total, leg) => total + leg[figure], 0);
  }

  adviceOn(leg: AnalyzedLeg): LegAdvice {
    return analyzeLeg(leg, myLegs.nameOf(leg.leg));
  }

  openTree({ leg }: AnalyzedLeg) {
    return navigator.push('team_reports/LegDetailScreen', { legNumber: leg, tab: 'members' });
  }

  openGoals() {
    return navigator.push('growth/GoalsScreen');
  }

  async exportTeamReportPdf(leg: AnalyzedLeg) {
    const part = await loadPart(() => import('./exportLegPdf'));
    await part?.exportLegPdf(leg);
  }
}
