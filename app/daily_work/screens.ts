import { askForAgenda } from './agenda/calls';

export const screens = {
  TodoAgendaScreen: () => {
    askForAgenda();
    return import('./agenda/TodoAgendaScreen');
  },
  TraineeDailyReportScreen: () => import('./TraineeDailyReportScreen'),
};
