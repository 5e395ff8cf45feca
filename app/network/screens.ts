export const screens = {
  LegSettingsScreen: () => import('./LegSettingsScreen'),
  MyRankScreen: () => import('./ranks/MyRankScreen'),
  RankRequestsScreen: () => import('./ranks/RankRequestsScreen'),
  MyTraineesScreen: () => import('./trainees/MyTraineesScreen'),
  NetworkMembersScreen: () => import('./members/NetworkMembersScreen'),
};
