import { appLanguage } from '../core/language';
import { asking } from '../core/screens';

export const screens = {
  ProspectIntakeScreen: () => import('./ProspectIntakeScreen'),
  ProspectsScreen: asking(
    () => import('./list/ProspectsScreen'),
    '/v1/prospect/list.php?status=all&limit=150&scope=own&order=list',
  ),
  ProspectFormScreen: asking(
    () => import('./form/ProspectFormScreen'),
    ({ prospect }) => prospect && !prospect.isWhole && `/v1/prospect/activity.php?id=${prospect.id}`,
  ),
  ProspectDetailScreen: asking(
    () => import('./detail/ProspectDetailScreen'),
    ({ id }) => `/v1/prospect/activity.php?id=${id}`,
    ({ id }) => `/v1/prospect/activity.php?action=templates&id=${id}&lang=${appLanguage.code}`,
  ),
};
