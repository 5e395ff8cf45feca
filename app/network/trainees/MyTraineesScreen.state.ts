import { reaction } from 'mobx';
import { toIntOrZero } from '../../../common/json';
import { phoneIncludes } from '../../../common/phones';
import { contactMember } from '../../core/contacting';
import { navigator } from '../../core/navigator';
import { PeopleList } from '../../core/PeopleList';
import type { Page } from '../../core/page';
import { today } from '../../core/today';
import { parseTraineeRecord, type TraineeRecord } from './trainees';

export const traineeFilters = {
  all: () => true,
  question: (trainee) => trainee.question !== '',
  not: (trainee) => !trainee.today && trainee.status === 'active',
  sent: (trainee) => trainee.today !== undefined,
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
    this.page.onClose(reaction(today, this.loadMyTrainees));
    return this.loadMyTrainees();
  }

  loadMyTrainees() {
    return this.list.load();
  }

  /** Of everybody, whatever is searched for. */
  get summary() {
    const { total, reported_today, avg_30 } = this.list.summary;
    return { total: toIntOrZero(total), sent: toIntOrZero(reported_today), average: toIntOrZero(avg_30) };
  }
  /** As the home counts them: the active ones. */
  countOf(filter: TraineeFilter): number {
    return this.list.people.filter((trainee) => trainee.status === 'active' && traineeFilters[filter](trainee)).length;
  }

  get shownTrainees(): TraineeRecord[] {
    const query = this.search.trim().toLowerCase();
    return this.list.people.filter(
      (trainee) =>
        traineeFilters[this.filter](trainee) &&
        (trainee.full_name.toLowerCase().includes(query) || phoneIncludes(trainee.phone, query)),
    );
  }

  call(trainee: TraineeRecord) {
    return contactMember(trainee, 'call');
  }

  openTrainee({ id, full_name: name, phone }: TraineeRecord) {
    return navigator.push('team_reports/TeamMemberReportScreen', { userId: id, name, phone, tab: 'reports' });
  }
}
