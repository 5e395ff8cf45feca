export const screens = {
  TraineeDailyReportScreen: () => import('./TraineeDailyReportScreen'),
};
