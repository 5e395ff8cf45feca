/** What leaders read of their network. What several of these screens share stands in `legs/`. */
export const screens = {
  /** "Team analysis": each leg's last 30 days against the leader's goals, and which leg needs them most. */
  TeamReportsScreen: () => import('./team_analysis/TeamReportsScreen'),
  /** The four legs side by side, as they stand today. */
  FourLegsReportScreen: () => import('./legs/FourLegsReportScreen'),
  /** One of them, with its members and their prospects. */
  LegDetailScreen: () => import('./legs/LegDetailScreen'),
  /** The trainees who stand in no leg yet, but in the hub (leg 5). */
  TraineeHubReportScreen: () => import('./trainee_hub/TraineeHubReportScreen'),
  /** One member, with the people below, and what to say to them. */
  TeamMemberReportScreen: () => import('./member/TeamMemberReportScreen'),
};
