import { askForAgenda } from './agenda/calls';

export const screens = {
  DeepWorkScreen: () => import('./focus/DeepWorkScreen'),
  TodoAgendaScreen: () => {
    askForAgenda();
    return import('./agenda/TodoAgendaScreen');
  },
  IboDailyReportScreen: () => import('./IboDailyReportScreen'),
  TraineeDailyReportScreen: () => import('./TraineeDailyReportScreen'),
  StrategicCalendarScreen: () => import('./StrategicCalendarScreen'),
};
