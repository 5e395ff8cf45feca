import { asking } from '../core/screens';

export const screens = {
  ProspectIntakeScreen: () => import('./ProspectIntakeScreen'),
  ProspectsScreen: asking(
    () => import('./list/ProspectsScreen'),
    '/v1/prospect/list.php?status=all&limit=150&scope=own&order=list',
  ),
  ProspectFormScreen: () => import('./form/ProspectFormScreen'),
  ProspectDetailScreen: () => import('./detail/ProspectDetailScreen'),
};
