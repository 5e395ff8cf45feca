export const screens = {
  ProspectIntakeScreen: () => import('./ProspectIntakeScreen'),
  ProspectsScreen: () => import('./list/ProspectsScreen'),
};
