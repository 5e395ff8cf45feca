import { asking } from '../core/screens';

export const screens = {
  LegSettingsScreen: asking(() => import('./LegSettingsScreen'), '/v1/legs/get.php'),
  MyRankScreen: asking(() => import('./ranks/MyRankScreen'), '/v1/rank/me.php'),
  RankRequestsScreen: asking(() => import('./ranks/RankRequestsScreen'), '/v1/rank/requests.php'),
  MyTraineesScreen: asking(() => import('./trainees/MyTraineesScreen'), '/v1/trainee/my_trainees.php?limit=100'),
  NetworkMembersScreen: asking(
    () => import('./members/NetworkMembersScreen'),
    '/v1/network/members.php?list=1&limit=100',
  ),
};
