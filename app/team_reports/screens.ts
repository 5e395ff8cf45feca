export const screens = {
  TeamMemberReportScreen: () => import('./member/TeamMemberReportScreen'),
};
