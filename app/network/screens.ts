export const screens = {
  LegSettingsScreen: () => import('./LegSettingsScreen'),
  NetworkMembersScreen: () => import('./members/NetworkMembersScreen'),
};
