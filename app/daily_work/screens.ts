import { askForAgenda } from './agenda/calls';

export const screens = {
  DeepWorkScreen: () => import('./focus/DeepWorkScreen'),
  TodoAgendaScreen: () => {
    askForAgenda();
    return import('./agenda/TodoAgendaScreen');
  },
  IboDailyReportScreen: () => import('./reports/IboDailyReportScreen'),
  TraineeDailyReportScreen: () => import('./reports/TraineeDailyReportScreen'),
  StrategicCalendarScreen: () => import('./calendar/StrategicCalendarScreen'),
};
