export const screens = {
  TeamMemberReportScreen: () => import('./member/TeamMemberReportScreen'),
  TraineeHubReportScreen: () => import('./hub/TraineeHubReportScreen'),
};
