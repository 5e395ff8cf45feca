export const screens = {
  ProspectIntakeScreen: () => import('./ProspectIntakeScreen'),
};
