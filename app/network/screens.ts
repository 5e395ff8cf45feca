export const screens = {
  LegSettingsScreen: () => import('./LegSettingsScreen'),
  MyTraineesScreen: () => import('./trainees/MyTraineesScreen'),
  NetworkMembersScreen: () => import('./members/NetworkMembersScreen'),
};
