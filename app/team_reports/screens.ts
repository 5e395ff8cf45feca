export const screens = {
  FourLegsReportScreen: () => import('./legs/FourLegsReportScreen'),
  LegDetailScreen: () => import('./legs/LegDetailScreen'),
  TeamMemberReportScreen: () => import('./member/TeamMemberReportScreen'),
  TeamReportsScreen: () => import('./team_analysis/TeamReportsScreen'),
  TraineeHubReportScreen: () => import('./trainee_hub/TraineeHubReportScreen'),
};
