export const screens = {
  LegSettingsScreen: () => import('./LegSettingsScreen'),
};
