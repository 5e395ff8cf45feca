/*
 * Keeps what the trainee hub shows: the open tab, the chosen period, the search and the lists
 * behind them. The list in use is looked up by the period, and the totals, the advice and the
 * shown members are worked out from that list at each reading, so nothing derived is stored.
 * `start` loads the first list and arranges for later refreshes; choosing a period loads another
 * list, and the prospects wait until their tab is opened.
 */
import { type Json, toIntOrZero, toText } from '../../../common/json';
import { textIncludes } from '../../../common/letters';
import { phoneIncludes } from '../../../common/phones';
import { PeopleList } from '../../core/PeopleList';
import type { Page } from '../../core/page';
import { onSeenLater } from '../../core/seenAgain';
import { readAverage } from '../../network/averages';
import { parseTeamMember } from '../../network/members/members';
import { myLegs } from '../../network/myLegs';
import { TeamProspects } from '../legs/TeamProspects';
import { legAdviceRule } from './hubAdvice';

/**
 * The fields set here come after the spread, so they win over any of the same name from the shared
 * member parser.
 */
const readTrainee = (json: Json) => ({
  ...parseTeamMember(json),
  sales: toIntOrZero(json.personal_sales),
  inviter: toText(json.sponsor_name),
});
export type HubMember = ReturnType<typeof readTrainee>;

/** Over how many days reports and sales are added up. */
export const hubPeriods = [1, 8, 30, 365] as const;
type Period = (typeof hubPeriods)[number];

export class TraineeHubReportScreenState {
  tab: 'trainees' | 'prospects' = 'trainees';
  period: Period = 30;
  search = '';
  /**
   * One list for each period, so what was read for one is never mixed with another. A new period
   * needs an entry here, in `hubPeriods` and a `period…` text.
   */
  private readonly lists: Record<Period, PeopleList<HubMember>>;

  /** Read when their tab is first opened. */
  readonly prospects: TeamProspects;

  constructor(readonly page: Page) {
    this.prospects = new TeamProspects(page, 'leg=5');
    // The lists differ only in `days`; this class asks just the chosen one to load.
    const listOf = (days: Period) =>
      new PeopleList(page, `/v1/network/member_reports.php?action=leg&leg=5&days=${days}`, readTrainee);
    this.lists = { 1: listOf(1), 8: listOf(8), 30: listOf(30), 365: listOf(365) };
  }

  start() {
    onSeenLater(this.page, this.refresh);
    return this.loadLegData();
  }

  get list(): PeopleList<HubMember> {
    return this.lists[this.period];
  }

  loadLegData() {
    return this.list.load();
  }

  /** Prospects that aren't in view are read when they are shown next. */
  refresh() {
    this.prospects.growOld();
    // On the trainees tab the second entry is plain `false`, which Promise.all takes as already
    // done, so the refresh then waits for the trainees alone.
    return Promise.all([this.loadLegData(), this.tab === 'prospects' && this.prospects.load()]);
  }

  openTab(tab: 'trainees' | 'prospects') {
    this.tab = tab;
    if (tab === 'prospects') this.prospects.open();
  }

  choosePeriod(days: Period) {
    // The period must be set before loading, because `loadLegData` finds its list through it; the
    // other way round the previous period would be read again.
    this.period = days;
    void this.loadLegData();
  }

  /** Of everybody here, whatever is searched for. */
  get totals() {
    const { members, reports, prospects, sales, performance, elsewhere } = this.list.summary;
    return {
      members: toIntOrZero(members),
      reports: toIntOrZero(reports),
      prospects: toIntOrZero(prospects),
      sales: toIntOrZero(sales),
      performance: readAverage(performance),
      /** Trainees in the legs. */
      elsewhere: toIntOrZero(elsewhere),
    };
  }

  get advice() {
    // The default replaces only an undefined average, so a real 0 stays 0 and gets the advice for
    // low performance, while -1 leads to the one for newcomers.
    const { performance = -1, ...totals } = this.totals;
    return legAdviceRule(myLegs.nameOf(5), { ...totals, performance });
  }

  get shownMembers(): HubMember[] {
    // Filters the people already in the list, by name or phone, without a request; the totals are
    // not touched by it.
    return this.list.people.filter(
      (member) => textIncludes(member.full_name, this.search) || phoneIncludes(member.phone, this.search),
    );
  }
}
