import { askForAgenda } from './agenda/items';

export const screens = {
  TodoAgendaScreen: () => {
    askForAgenda();
    return import('./agenda/TodoAgendaScreen');
  },
  TraineeDailyReportScreen: () => import('./TraineeDailyReportScreen'),
};
