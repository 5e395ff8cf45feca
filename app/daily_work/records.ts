import { apiGet } from '../core/api';
import { type Json, toObjects } from '../core/json';

/** The signed-in trainee's own reports, one for each day. */
export const fetchTraineeDailyReports = async (period: 'today' | '8days'): Promise<Json[]> =>
  toObjects((await apiGet('/v1/trainee/daily_report.php', { period })).data);
