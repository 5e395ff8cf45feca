import { type Json, toObjects } from '../../common/json';
import { apiGet } from '../core/api';

/** What trainees tick off each day. */
export const traineeTasks = ['training', 'workbook', 'mental_bank', 'prayer', 'reading', 'sport'] as const;

export const isTruthy = (value: unknown): boolean => value === true || value === 1 || value === '1';
export const traineeDoneCount = (report: Json): number => traineeTasks.filter((task) => isTruthy(report[task])).length;

/** The signed-in trainee's own reports, one for each day. */
export const fetchTraineeDailyReports = async (period: 'today' | '8days'): Promise<Json[]> =>
  toObjects((await apiGet('/v1/trainee/daily_report.php', { period })).data);
