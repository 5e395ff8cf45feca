import { apiGet } from '../../core/api';
import { type Json, toObjects } from '../../core/json';
import { Loading } from '../../core/loading';
import type { Page } from '../../core/page';
import type { TraineeRecord } from './trainees';

export class TraineeDetailScreenState {
  static readonly replaced = ['reports'] as const;
  /** The last month's daily reports, the newest first. */
  reports: Json[] = [];
  readonly loading: Loading;

  constructor(readonly page: Page<{ trainee: TraineeRecord }>) {
    this.loading = new Loading(page);
  }

  start() {
    return this.loadTraineeMonthReports();
  }

  loadTraineeMonthReports() {
    const { id } = this.page.props.trainee;
    return this.loading.run(
      () => apiGet('/v1/trainee/daily_report.php', { period: 'month', trainee_id: id }),
      ({ data }) => (this.reports = toObjects(data)),
    );
  }
}
