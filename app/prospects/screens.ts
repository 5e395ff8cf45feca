import { openOwnProspects } from './prospects';

export const screens = {
  ProspectIntakeScreen: () => import('./ProspectIntakeScreen'),
  ProspectsScreen: () => {
    openOwnProspects().catch(() => {}); // asked for while the script arrives; the screen asks again
    return import('./list/ProspectsScreen');
  },
  ProspectFormScreen: () => import('./form/ProspectFormScreen'),
  ProspectDetailScreen: () => import('./detail/ProspectDetailScreen'),
};
