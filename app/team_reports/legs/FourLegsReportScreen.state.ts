import { type Json, toIntOrZero, toObjects, toText } from '../../../common/json';
import { readAgain } from '../../core/lastAnswers';
import { Loading } from '../../core/loading';
import { navigator } from '../../core/navigator';
import type { Page } from '../../core/page';
import { onSeenLater } from '../../core/seenAgain';
import { readAverage } from '../../network/averages';
import { readCallsDue, readStats } from './teamRecords';

const readLeg = (json: Json) => ({
  leg: toIntOrZero(json.leg),
  /** Out of a hundred, as the home rates legs. */
  score: readAverage(json.score),
  stats: readStats(json.stats),
});
export type ReportedLeg = ReturnType<typeof readLeg>;

export class FourLegsReportScreenState {
  legs: ReportedLeg[] = [];
  totals = readStats({});
  /** Members who stand in none of the legs. */
  elsewhere = 0;
  toCall = readCallsDue({});
  advice = '';
  private strongest = 0;
  private weakest = 0;
  readonly loading: Loading;

  constructor(readonly page: Page) {
    this.loading = new Loading(page);
  }

  start() {
    onSeenLater(this.page, this.loadLegsOverview);
    return this.loadLegsOverview();
  }

  loadLegsOverview() {
    return readAgain(this.loading, '/v1/network/leg_report.php?action=overview', (answer) => {
      this.legs = toObjects(answer.legs).map(readLeg);
      this.totals = readStats(answer.totals);
      this.elsewhere = toIntOrZero(answer.elsewhere);
      this.toCall = readCallsDue(answer);
      this.advice = toText(answer.advice);
      this.strongest = toIntOrZero(answer.strongest);
      this.weakest = toIntOrZero(answer.weakest);
    });
  }

  /** Whether a leg stands out; one that does in both ways is the strongest. */
  markOf({ leg }: ReportedLeg): 'strongest' | 'weakest' | undefined {
    if (leg === this.strongest) return 'strongest';
    return leg === this.weakest ? 'weakest' : undefined;
  }

  openLeg(leg: number) {
    return navigator.push('team_reports/LegDetailScreen', { legNumber: leg, compared: true });
  }

  openCalls() {
    return navigator.push('network/NetworkMembersScreen', { filter: 'call' });
  }
}
