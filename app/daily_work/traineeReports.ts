/*
 * Reads the trainee's reports from the server and counts the tasks ticked in one.
 */
import type { ListedTraineeReport } from '../../common/daily_work/traineeReport';
import { traineeTasks } from '../../common/daily_work/traineeTasks';
import { type JsonOf, toObjects } from '../../common/json';
import { apiGet } from '../core/api';

/**
 * Other values count as not ticked, also 2 and 'true'.
 */
export const isTruthy = (value: unknown): boolean => value === true || value === 1 || value === '1';
/**
 * With sport true, prayer '1' and reading 0 the count is 2.
 */
export const traineeDoneCount = (report: JsonOf<ListedTraineeReport>): number =>
  traineeTasks.filter((task) => isTruthy(report[task])).length;

/** The signed-in trainee's own reports, one for each day. */
export const fetchTraineeDailyReports = async (period: 'today' | '8days'): Promise<JsonOf<ListedTraineeReport>[]> =>
  toObjects((await apiGet('/v1/trainee/daily_report.php', { period })).data);
