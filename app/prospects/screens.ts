export const screens = {
  ProspectIntakeScreen: () => import('./ProspectIntakeScreen'),
  ProspectsScreen: () => import('./list/ProspectsScreen'),
  ProspectFormScreen: () => import('./form/ProspectFormScreen'),
  ProspectDetailScreen: () => import('./detail/ProspectDetailScreen'),
};
