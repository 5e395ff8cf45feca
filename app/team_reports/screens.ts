export const screens = {
  FourLegsReportScreen: () => import('./legs/FourLegsReportScreen'),
  LegDetailScreen: () => import('./legs/LegDetailScreen'),
  TeamMemberReportScreen: () => import('./member/TeamMemberReportScreen'),
  TraineeHubReportScreen: () => import('./hub/TraineeHubReportScreen'),
};
