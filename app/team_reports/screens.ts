import { asking } from '../core/screens';

/** What leaders read of their network. What several of these screens share stands in `legs/`. */
export const screens = {
  /** "Team analysis": each leg's last 30 days against the leader's goals, and which leg needs them most. */
  TeamReportsScreen: asking(
    () => import('./team_analysis/TeamReportsScreen'),
    '/v1/network/leg_report.php?action=overview',
    '/v1/goals/list.php',
  ),
  /** The four legs side by side, as they stand today. */
  FourLegsReportScreen: asking(
    () => import('./legs/FourLegsReportScreen'),
    '/v1/network/leg_report.php?action=overview',
  ),
  /** One of them, with its members and their prospects. */
  LegDetailScreen: () => import('./legs/LegDetailScreen'),
  /** The trainees who stand in no leg yet, but in the hub (leg 5). */
  TraineeHubReportScreen: asking(
    () => import('./trainee_hub/TraineeHubReportScreen'),
    '/v1/network/member_reports.php?action=leg&leg=5&days=30&limit=100',
  ),
  /** One member, with the people below, and what to say to them. */
  TeamMemberReportScreen: () => import('./member/TeamMemberReportScreen'),
};
