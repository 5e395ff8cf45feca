import { reaction } from 'mobx';
import { type Json, toIntOrZero, toText } from '../../core/json';
import { formatThousands } from '../../core/language';
import type { Page } from '../../core/page';
import { phoneIncludes } from '../../core/phones';
import { today } from '../../core/today';
import { parseTeamMember } from '../../network/members/members';
import { myLegs } from '../../network/myLegs';
import { PeopleList } from '../../network/PeopleList';
import { legAdviceRule } from './legAdvice';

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
  period: Period = 30;
  search = '';
  private readonly lists: Record<Period, PeopleList<HubMember>>;

  constructor(readonly page: Page) {
    const listOf = (days: Period) =>
      new PeopleList(page, `/v1/network/member_reports.php?action=leg&leg=5&days=${days}`, readTrainee);
    this.lists = { 1: listOf(1), 8: listOf(8), 30: listOf(30), 365: listOf(365) };
  }

  start() {
    this.page.onClose(reaction(today, this.loadLegData));
    return this.loadLegData();
  }

  get list(): PeopleList<HubMember> {
    return this.lists[this.period];
  }

  loadLegData() {
    return this.list.load();
  }

  choosePeriod(days: Period) {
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
      performance: toIntOrZero(performance),
      /** Trainees in the legs. */
      elsewhere: toIntOrZero(elsewhere),
    };
  }

  get advice() {
    return legAdviceRule(myLegs().nameOf(5), { ...this.totals, sales: formatThousands(this.totals.sales) });
  }

  get shownMembers(): HubMember[] {
    const query = this.search.trim().toLowerCase();
    return this.list.people.filter(
      (member) => member.full_name.toLowerCase().includes(query) || phoneIncludes(member.phone, query),
    );
  }
}
