import { makeAutoObservable } from 'mobx';
import { Loading } from '../core/loading';
import type { Page } from '../core/page';
import { today } from '../core/today';
import { fetchTraineeDailyReports, traineeDoneCount } from '../daily_work/traineeReports';

/** A trainee's report of today. */
export class TraineeTodayState {
  /** How many of the day's six tasks it marks as done; none while there is no report. */
  todayDoneCount: number | undefined = undefined;
  private day = '';
  readonly loading: Loading;

  constructor(page: Page<any, any>) {
    this.loading = new Loading(page);
    makeAutoObservable(this, {}, { autoBind: true });
  }

  /** What was read yesterday says nothing about today. */
  get isKnown(): boolean {
    return this.loading.done && this.day === today();
  }

  async load() {
    const day = today();
    await this.loading.run(
      () => fetchTraineeDailyReports('today'),
      ([report]) => {
        this.day = day;
        const counted = report?.done_count;
        this.todayDoneCount = report && (typeof counted === 'number' ? Math.trunc(counted) : traineeDoneCount(report));
      },
    );
  }
}
