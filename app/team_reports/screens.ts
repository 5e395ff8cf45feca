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
  LegDetailScreen: asking(
    () => import('./legs/LegDetailScreen'),
    ({ legNumber }) => `/v1/network/leg_report.php?action=leg&leg=${legNumber}&brief=1`,
    ({ legNumber, tab }) => tab === 'members' && `/v1/network/leg_report.php?action=members&leg=${legNumber}`,
  ),
  /** The trainees who stand in no leg yet, but in the hub (leg 5). */
  TraineeHubReportScreen: asking(
    () => import('./trainee_hub/TraineeHubReportScreen'),
    '/v1/network/member_reports.php?action=leg&leg=5&days=30&limit=100',
  ),
  /** One member, with the people below, and what to say to them. */
  TeamMemberReportScreen: asking(
    () => import('./member/TeamMemberReportScreen'),
    ({ userId }) => `/v1/network/members.php?action=report&user_id=${userId}`,
    ({ userId, tab }) => tab === 'reports' && `/v1/network/member_reports.php?user_id=${userId}&days=30`,
  ),
};
