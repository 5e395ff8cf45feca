/*
 * Ties screen names to the import that loads their code and to the API paths they ask for.
 */
import { asking } from '../core/screens';
import { today } from '../core/today';
import { todoPath } from './agenda/calls';

/**
 * A path with today's date is a function, so the day is taken when it is called and not when the
 * app starts. For the calendar, a day such as 2025-03-14 gives month=2025-03, and without an
 * entryId the first path is left out.
 */
export const screens = {
  DeepWorkScreen: asking(() => import('./focus/DeepWorkScreen'), '/v1/deep_work/sessions.php'),
  TodoAgendaScreen: asking(
    () => import('./agenda/TodoAgendaScreen'),
    () => `${todoPath('list')}?status=all`,
  ),
  IboDailyReportScreen: asking(
    () => import('./reports/IboDailyReportScreen'),
    () => `/v1/ibo/daily_report.php?period=${today()}`,
  ),
  TraineeDailyReportScreen: asking(
    () => import('./reports/TraineeDailyReportScreen'),
    '/v1/trainee/daily_report.php?period=8days',
  ),
  StrategicCalendarScreen: asking(
    () => import('./calendar/StrategicCalendarScreen'),
    ({ entryId }) => entryId && `/v1/calendar/list.php?id=${entryId}`,
    ({ day = today() }) => `/v1/calendar/list.php?month=${day.slice(0, 7)}`,
    ({ day = today() }) => `/v1/calendar/auto.php?month=${day.slice(0, 7)}`,
  ),
};
