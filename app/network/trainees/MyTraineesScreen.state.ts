import { toIntOrZero } from '../../../common/json';
import { textIncludes } from '../../../common/letters';
import { phoneIncludes } from '../../../common/phones';
import { contactMember } from '../../core/contacting';
import { navigator } from '../../core/navigator';
import { PeopleList } from '../../core/PeopleList';
import type { Page } from '../../core/page';
import { readAverage } from '../averages';
import { parseTraineeRecord, type TraineeRecord } from './trainees';

const isActive = ({ status }: TraineeRecord) => status === 'active';
export const traineeFilters = {
  all: isActive,
  question: (trainee) => isActive(trainee) && trainee.question !== '',
  not: (trainee) => isActive(trainee) && !trainee.today,
  sent: (trainee) => isActive(trainee) && trainee.today !== undefined,
  inactive: (trainee) => !isActive(trainee),
} satisfies Record<string, (trainee: TraineeRecord) => boolean>;
export type TraineeFilter = keyof typeof traineeFilters;

export class MyTraineesScreenState {
  filter: TraineeFilter = 'all';
  search = '';
  readonly list: PeopleList<TraineeRecord>;

  constructor(readonly page: Page) {
    this.list = new PeopleList(page, '/v1/trainee/my_trainees.php', parseTraineeRecord);
  }

  start() {
    return this.list.follow();
  }

  loadMyTrainees() {
    return this.list.load();
  }

  /** Of everybody, whatever is searched for. */
  get summary() {
    const { total, reported_today, avg_30 } = this.list.summary;
    return { total: toIntOrZero(total), sent: toIntOrZero(reported_today), average: readAverage(avg_30) };
  }
  countOf(filter: TraineeFilter): number {
    return this.list.people.filter(traineeFilters[filter]).length;
  }
  get filters(): TraineeFilter[] {
    const all = Object.keys(traineeFilters) as TraineeFilter[];
    return all.filter((filter) => filter !== 'inactive' || this.countOf(filter));
  }

  get shownTrainees(): TraineeRecord[] {
    const query = this.search.trim();
    return this.list.people.filter(
      (trainee) =>
        // Whoever is searched for is found, active or not.
        (traineeFilters[this.filter](trainee) || (this.filter === 'all' && query)) &&
        (textIncludes(trainee.full_name, query) || phoneIncludes(trainee.phone, query)),
    );
  }

  call(trainee: TraineeRecord) {
    return contactMember(trainee, 'call');
  }

  openTrainee({ id, full_name: name, phone }: TraineeRecord) {
    return navigator.push('team_reports/TeamMemberReportScreen', { userId: id, name, phone, tab: 'reports' });
  }
}
