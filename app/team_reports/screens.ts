export const screens = {
  FourLegsReportScreen: () => import('./legs/FourLegsReportScreen'),
  LegDetailScreen: () => import('./legs/LegDetailScreen'),
  TeamMemberReportScreen: () => import('./member/TeamMemberReportScreen'),
  TeamReportsScreen: () => import('./analysis/TeamReportsScreen'),
  TraineeHubReportScreen: () => import('./hub/TraineeHubReportScreen'),
};
